import { memo, type MouseEvent, type ReactNode } from 'react'

import { AppButton } from '@/ui/controls/AppButton'
import { Checkbox } from '@/ui/controls/Checkbox'
import { pressable } from '@/ui/controls/pressable'
import { mergeClassNames } from '@/ui/theme/classNames'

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

const keep = (event: MouseEvent) => event.stopPropagation()

/** One record in a phone's list. */
export const CleanDeckCard = memo(function CleanDeckCard(props: Props) {
  const { title, subtitle, badge, avatar, detailLabel = 'Detail', onDetail, onClick = onDetail } = props
  const { selected = false, onSelect, showDetailButton = true, children, className } = props
  const open = onDetail ?? onClick
  const hasDetail = showDetailButton && !!open
  return (
    <div
      {...pressable(onClick)}
      className={mergeClassNames(
        'flex min-h-row items-center gap-3 card px-3 py-2.5 text-base',
        onClick && 'cursor-pointer transition hover:bg-hover active:scale-99',
        selected && 'border-pick bg-pick-soft ring-1 ring-pick',
        className,
      )}
    >
      {onSelect && (
        <Checkbox
          aria-label="Pilih item"
          checked={selected}
          onClick={(event) => {
            keep(event)
            onSelect(!selected)
          }}
        />
      )}
      {avatar}
      <div className="min-w-0 grow">
        <div className="flex flex-wrap items-center gap-x-2">
          <span className="font-semibold wrap-anywhere">{title}</span>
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
              onClick={(event) => {
                keep(event)
                open()
              }}
            >
              {detailLabel}
            </AppButton>
          )}
        </div>
      )}
    </div>
  )
})
