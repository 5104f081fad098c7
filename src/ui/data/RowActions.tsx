import clsx from 'clsx'
import { EllipsisVertical } from 'lucide-react'

import { useIsMobile } from '@/core/breakpoints'
import { AppButton, IconButton } from '@/ui/controls/AppButton'

import { ActionMenu, type Action } from './ActionMenu'

export type RowAction = Action & {
  /** Phones need no button for it: their card offers it. */
  isOnCard?: boolean
  /** Its button stands out: something waits behind it. */
  isMarked?: boolean
  /** Written out: the row waits for it. */
  isWorded?: boolean
}

type Props = {
  /** The record, as its buttons name it. */
  name: string
  /** The most used first. What the user may not do is left out. */
  actions: (RowAction | false | undefined)[]
  /** How many of them are buttons on wide screens. */
  buttons?: number
}

/** What can be done with a row: two buttons, and a menu for the rest. A phone has the menu alone. */
export function RowActions({ name, actions, buttons = 2 }: Props) {
  const isMobile = useIsMobile()
  const offered = actions.filter((action) => !!action).filter(({ isOnCard }) => !isMobile || !isOnCard)
  const beside = isMobile ? 0 : buttons
  const inMenu = offered.slice(beside)
  return (
    <>
      {offered.slice(0, beside).map(({ label, icon, onClick, isLoading, isDanger, isMarked, isWorded, hint }) => {
        const named = { 'aria-label': `${label} ${name}`, title: hint ?? `${label} ${name}`, onClick }
        if (isWorded) {
          return (
            <AppButton key={label} {...named} variant="ecosystemSubtle" size="sm" isLoading={isLoading}>
              {label}
            </AppButton>
          )
        }
        return (
          <IconButton
            key={label}
            {...named}
            small
            label={`${label} ${name}`}
            icon={icon}
            // A column of red bins would speak louder than the rows.
            className={clsx(
              isDanger && 'hover:bg-danger-soft hover:text-danger-ink',
              isMarked && 'bg-warning-soft text-warning-ink',
            )}
            disabled={isLoading}
          />
        )
      })}
      {inMenu.length > 0 && (
        <ActionMenu label={`Aksi ${name}`} actions={inMenu}>
          {(opener) => <IconButton {...opener} small label={`Aksi lain ${name}`} icon={EllipsisVertical} />}
        </ActionMenu>
      )}
    </>
  )
}
