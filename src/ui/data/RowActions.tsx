import clsx from 'clsx'
import { EllipsisVertical, type LucideIcon } from 'lucide-react'
import { useRef, useState, type KeyboardEvent } from 'react'

import { useIsMobile } from '@/core/breakpoints'
import { IconButton } from '@/ui/controls/AppButton'
import { Floating } from '@/ui/controls/Floating'

export type RowAction = {
  /** A verb: `Ubah`. */
  label: string
  icon: LucideIcon
  onClick: () => void
  isLoading?: boolean
  /** Takes something away. */
  isDanger?: boolean
  /** Phones need no button for it: their card does it when it is pressed. */
  isOnCard?: boolean
}

type Props = {
  /** The record, as its buttons name it. */
  name: string
  /** The most used first. What the user may not do is left out. */
  actions: (RowAction | false | undefined)[]
}

/** What can be done with a row: two or three buttons, or a menu behind the last of them. A phone has the menu alone. */
export function RowActions({ name, actions }: Props) {
  const isMobile = useIsMobile()
  const offered = actions.filter((action) => !!action).filter(({ isOnCard }) => !isMobile || !isOnCard)
  const beside = isMobile ? 0 : offered.length > 3 ? 2 : 3
  const inMenu = offered.slice(beside)
  return (
    <>
      {offered.slice(0, beside).map(({ label, icon, onClick, isLoading, isDanger }) => (
        <IconButton
          key={label}
          small
          label={`${label} ${name}`}
          icon={icon}
          variant={isDanger ? 'remove' : 'ghost'}
          disabled={isLoading}
          onClick={onClick}
        />
      ))}
      {inMenu.length > 0 && <Menu name={name} actions={inMenu} />}
    </>
  )
}

function Menu({ name, actions }: { name: string; actions: RowAction[] }) {
  const [isOpen, open] = useState(false)
  const button = useRef<HTMLSpanElement>(null)
  const close = () => open(false)
  return (
    <span ref={button}>
      <IconButton
        small
        label={`Aksi lain ${name}`}
        icon={EllipsisVertical}
        aria-haspopup="menu"
        aria-expanded={isOpen}
        isLoading={actions.some(({ isLoading }) => isLoading)}
        onClick={() => open(!isOpen)}
      />
      {isOpen && (
        <Floating anchor={button} onClose={close} role="menu" aria-label={`Aksi ${name}`} className="w-48 p-1">
          {actions.map(({ label, icon: Icon, onClick, isDanger }, i) => (
            <button
              key={label}
              type="button"
              role="menuitem"
              // oxlint-disable-next-line jsx-a11y/no-autofocus -- the menu was just opened
              autoFocus={i === 0}
              className={clsx(
                'flex h-control w-full items-center gap-2.5 rounded-md px-3 text-left text-base hover:bg-hover',
                isDanger && 'text-danger-ink',
              )}
              onKeyDown={moveAlong}
              onClick={() => {
                // A dialog that opens now returns the focus to the row.
                button.current?.querySelector('button')?.focus()
                close()
                onClick()
              }}
            >
              <Icon className="size-4" aria-hidden /> {label}
            </button>
          ))}
        </Floating>
      )}
    </span>
  )
}

const steps: Record<string, 'previousElementSibling' | 'nextElementSibling'> = {
  ArrowUp: 'previousElementSibling',
  ArrowDown: 'nextElementSibling',
}

function moveAlong(event: KeyboardEvent<HTMLElement>) {
  const step = steps[event.key]
  if (!step) return
  event.preventDefault()
  ;(event.currentTarget[step] as HTMLElement | null)?.focus()
}
