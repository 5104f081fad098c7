import clsx from 'clsx'
import type { LucideIcon } from 'lucide-react'
import { useRef, useState, type KeyboardEvent, type ReactNode } from 'react'

import type { ButtonProps } from '@/ui/controls/AppButton'
import { Floating } from '@/ui/controls/Floating'

/** Something that can be done, whether a button or a menu offers it. */
export type Action = {
  /** A verb: `Ubah`. */
  label: string
  icon: LucideIcon
  onClick: () => void
  isLoading?: boolean
  /** Read by pointing at it, where the label does not say all. */
  hint?: string
  /** Takes something away. */
  isDanger?: boolean
}

type Props = {
  label: string
  actions: Action[]
  /** Draws the button that opens the menu. */
  children: (opener: ButtonProps) => ReactNode
}

/** Actions behind one button, which is busy while one of them is. */
export function ActionMenu({ label: menuLabel, actions, children }: Props) {
  const [isOpen, open] = useState(false)
  const button = useRef<HTMLSpanElement>(null)
  const close = () => open(false)
  return (
    <span ref={button} className="inline-flex">
      {children({
        'aria-haspopup': 'menu',
        'aria-expanded': isOpen,
        isLoading: actions.some(({ isLoading }) => isLoading),
        onClick: () => open(!isOpen),
      })}
      {isOpen && (
        <Floating anchor={button} onClose={close} role="menu" aria-label={menuLabel} className="w-56 p-1">
          {actions.map(({ label, icon: Icon, onClick, isDanger, hint }, i) => (
            <button
              key={label}
              type="button"
              role="menuitem"
              title={hint}
              // oxlint-disable-next-line jsx-a11y/no-autofocus -- the menu was just opened
              autoFocus={i === 0}
              className={clsx(
                'flex min-h-control w-full items-center gap-2.5 rounded-md px-3 text-left text-base hover:bg-hover',
                isDanger && 'text-danger-ink',
              )}
              onKeyDown={moveAlong}
              onClick={() => {
                // A dialog that opens now returns the focus to the button.
                button.current?.querySelector('button')?.focus()
                close()
                onClick()
              }}
            >
              <Icon className="size-4 shrink-0" aria-hidden /> {label}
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
