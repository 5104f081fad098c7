/*
 * Turns an import result into four labelled counters. The `counters` table pairs each label with a
 * function that picks its number, and the component walks through it in order.
 */
import { CircleCheck, CircleMinus, CircleX, RefreshCw, type LucideIcon } from 'lucide-react'

import { mergeClassNames } from '@/ui/theme/classNames'

/** What the server did with the rows of a spreadsheet. */
export type ImportResult = {
  created?: number
  updated?: number
  skipped?: number
  failed?: number
  /** One entry for each rejected row. */
  errors?: unknown[]
}

/**
 * `count` may return undefined, as the server can leave a number out; the component then shows 0.
 */
type Counter = { label: string; icon: LucideIcon; colour: string; count: (result: ImportResult) => number | undefined }

/**
 * A `failed` number from the server wins, even when it is 0. Only without one are the entries in
 * `errors` counted, so two errors give 2.
 */
const counters: Counter[] = [
  { label: 'Dibuat', icon: CircleCheck, colour: 'text-success-ink', count: ({ created }) => created },
  { label: 'Update', icon: RefreshCw, colour: 'text-info-ink', count: ({ updated }) => updated },
  { label: 'Tetap', icon: CircleMinus, colour: 'text-neutral-ink', count: ({ skipped }) => skipped },
  { label: 'Gagal', icon: CircleX, colour: 'text-danger-ink', count: ({ failed, errors }) => failed ?? errors?.length },
]

/**
 * Numbers are grouped the Indonesian way: 1234 appears as 1.234.
 */
export const ImportResultStats = ({ result, className }: { result: ImportResult; className?: string }) => (
  <dl className={mergeClassNames('grid grid-cols-2 gap-2 sm:grid-cols-4', className)}>
    {counters.map(({ label, icon: Icon, colour, count }) => (
      <div key={label} className="rounded-md bg-sunken px-3 py-2">
        <dt className={`flex items-center gap-1.5 text-2xs font-bold tracking-wide uppercase ${colour}`}>
          <Icon className="size-3.5" aria-hidden /> {label}
        </dt>
        <dd className="text-xl font-semibold">{(count(result) ?? 0).toLocaleString('id-ID')}</dd>
      </div>
    ))}
  </dl>
)
