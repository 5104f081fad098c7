import type { ReactNode } from 'react'

import { AppButton } from '@/ui/controls/AppButton'

import { openOnTap } from './tap'

type Props = {
  title: string
  /** Names the "Detail" button to those who cannot see the card. */
  label?: string
  /** A photo or logo. */
  avatar?: ReactNode
  /** Beside the title, for an exception. */
  badge?: ReactNode
  /** A line of further badges and buttons, which "Detail" then ends. */
  foot?: ReactNode
  onOpen: () => void
  /** One line. */
  children?: ReactNode
}

/** A row of `Table` on a phone. A tap anywhere opens the record. */
export function RowCard({ title, label = `Lihat detail ${title}`, avatar, badge, foot, onOpen, children }: Props) {
  const detail = (
    <AppButton variant="outline" size="sm" aria-label={label} onClick={onOpen}>
      Detail
    </AppButton>
  )
  return (
    <div {...openOnTap(onOpen)} className="cursor-pointer">
      <div className="flex min-h-11 items-center gap-2">
        {avatar}
        <div className="min-w-0 grow">
          <div className="flex flex-wrap items-center gap-x-2">
            <span className="font-semibold wrap-anywhere">{title}</span>
            {badge}
          </div>
          <div className="text-sm text-muted">{children}</div>
        </div>
        {!foot && detail}
      </div>
      {foot && (
        <div className="flex items-end gap-2">
          {foot}
          {detail}
        </div>
      )}
    </div>
  )
}
