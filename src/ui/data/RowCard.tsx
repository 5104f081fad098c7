import type { ReactNode } from 'react'

import { AppButton } from '@/ui/controls/AppButton'
import { pressable } from '@/ui/controls/pressable'

type Props = {
  title: ReactNode
  /** Names the record to those who cannot see the card: `kelas X AKL 1`. */
  label: string
  badge?: ReactNode
  onOpen: () => void
  /** One line. */
  children?: ReactNode
}

/** A row of `Table` on a phone. A press anywhere opens the record. */
export const RowCard = ({ title, label, badge, onOpen, children }: Props) => (
  <div
    {...pressable(onOpen)}
    aria-label={`Lihat detail ${label}`}
    className="flex min-h-11 cursor-pointer items-center gap-3"
  >
    <div className="min-w-0 grow">
      <div className="flex flex-wrap items-center gap-x-2">
        <span className="font-semibold wrap-anywhere">{title}</span>
        {badge}
      </div>
      <div className="text-sm text-muted">{children}</div>
    </div>
    <AppButton
      variant="outline"
      size="sm"
      aria-label={typeof title === 'string' ? `Detail ${title}` : undefined}
      onClick={(event) => {
        event.stopPropagation() // the card has a click of its own
        onOpen()
      }}
    >
      Detail
    </AppButton>
  </div>
)
