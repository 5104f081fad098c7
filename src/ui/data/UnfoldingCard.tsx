import clsx from 'clsx'
import { ChevronDown } from 'lucide-react'
import { useState, type ReactNode } from 'react'

type Props = {
  title: string
  /** Names the record to who cannot see what stands around the card. */
  label?: string
  /** Beside the title, for an exception. */
  badge?: ReactNode
  /** One line, always in view. */
  line?: ReactNode
  /** What a tap adds. */
  children: ReactNode
}

/** A row of `Table` on a phone, for a record without a page of its own that has more to tell than a line. */
export function UnfoldingCard({ title, label, badge, line, children }: Props) {
  const [isOpen, open] = useState(false)
  return (
    <div className="grid grid-cols-1">
      <button
        type="button"
        aria-expanded={isOpen}
        aria-label={label}
        className="flex min-h-11 items-center gap-2 text-left"
        onClick={() => open(!isOpen)}
      >
        <span className="min-w-0 grow">
          <span className="flex flex-wrap items-center gap-x-2">
            <span className="font-semibold wrap-anywhere">{title}</span>
            {badge}
          </span>
          <span className={clsx('block text-sm text-muted', !isOpen && 'truncate')}>{line}</span>
        </span>
        <ChevronDown aria-hidden className={clsx('size-4 shrink-0 text-muted', isOpen && 'rotate-180')} />
      </button>
      {isOpen && <div className="grid grid-cols-1 gap-2 py-2 text-sm">{children}</div>}
    </div>
  )
}
