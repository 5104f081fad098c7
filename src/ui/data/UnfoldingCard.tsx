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
  /** The one thing that the record waits for. A long text takes two lines, so that the name has room. */
  action?: ReactNode
  /** What a tap adds. */
  children: ReactNode
}

/** A row of `Table` on a phone, for a record without a page of its own that has more to tell than a line. */
export function UnfoldingCard({ title, label, badge, line, action, children }: Props) {
  const [isOpen, open] = useState(false)
  return (
    <div className="grid grid-cols-1">
      <div className="flex items-center gap-3">
        <button
          type="button"
          aria-expanded={isOpen}
          aria-label={label}
          className="flex min-h-11 min-w-0 grow items-center gap-2 text-left"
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
        {action && <span className="w-24 shrink-0 *:w-full *:text-sm">{action}</span>}
      </div>
      {isOpen && <div className="grid grid-cols-1 gap-2 py-2 text-sm">{children}</div>}
    </div>
  )
}
