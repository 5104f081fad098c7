/*
 * Draws one record as a card and decides which of its parts can be pressed. Two handlers come in,
 * one for the whole card and one for its detail, and each stands in when the other is absent. From
 * the pair follow the detail button, the tap on the card and whether the title becomes a button.
 * Selection stays with the caller: the checkbox only reports a change.
 */
import { memo, type ReactNode } from 'react'

import { AppButton } from '@/ui/controls/AppButton'
import { Checkbox } from '@/ui/controls/Checkbox'
import { mergeClassNames } from '@/ui/theme/classNames'

import { openOnTap } from './tap'

type Props = {
  title: ReactNode
  subtitle?: ReactNode
  badge?: ReactNode
  avatar?: ReactNode
  detailLabel?: string
  onDetail?: () => void
  /** Presses on the whole card; without it they open the detail. */
  onClick?: () => void
  selected?: boolean
  onSelect?: (selected: boolean) => void
  showDetailButton?: boolean
  /** At the right, before the detail button. */
  children?: ReactNode
  className?: string
}

/** One record in a phone's list. */
export const CleanDeckCard = memo(function CleanDeckCard(props: Props) {
  const { title, subtitle, badge, avatar, detailLabel = 'Detail', onDetail, onClick = onDetail } = props
  const { selected = false, onSelect, showDetailButton = true, children, className } = props
  // Given only `onClick`, the detail button runs that. Given both, the button runs `onDetail` and
  // the card `onClick`.
  const open = onDetail ?? onClick
  // With `onDetail` alone both handlers are the same, so the title stays plain text. Add
  // `showDetailButton={false}` and the title turns into a button, or the keyboard would have no
  // way in.
  const hasDetail = showDetailButton && !!open
  // Where no detail button does what a tap on the card does, the title is the control for it.
  const isTitlePressed = onClick && !(hasDetail && open === onClick)
  return (
    <div
      {...openOnTap(onClick)}
      className={mergeClassNames(
        'flex min-h-row items-center gap-3 card px-3 py-2.5 text-base',
        onClick && 'cursor-pointer transition hover:bg-hover active:scale-99',
        selected && 'border-pick bg-pick-soft ring-1 ring-pick',
        className,
      )}
    >
      {onSelect && <Checkbox aria-label="Pilih item" checked={selected} onCheckedChange={onSelect} />}
      {avatar}
      <div className="min-w-0 grow">
        <div className="flex flex-wrap items-center gap-x-2">
          {isTitlePressed ? (
            <button type="button" className="text-left font-semibold wrap-anywhere" onClick={() => onClick()}>
              {title}
            </button>
          ) : (
            <span className="font-semibold wrap-anywhere">{title}</span>
          )}
          {badge}
        </div>
        {subtitle && <div className="text-sm text-muted">{subtitle}</div>}
      </div>
      {(hasDetail || children) && (
        <div className="flex shrink-0 items-center gap-2">
          {children}
          {hasDetail && (
            <AppButton
              variant="outline"
              size="sm"
              aria-label={typeof title === 'string' ? `Detail ${title}` : 'Detail'}
              onClick={() => open()}
            >
              {detailLabel}
            </AppButton>
          )}
        </div>
      )}
    </div>
  )
})
