/*
 * Lists names beside coloured squares, optionally with a value. The square is filled with the
 * current text colour, which is why a text class sets it.
 */
import type { ReactNode } from 'react'

import { mergeClassNames } from '@/ui/theme/classNames'

/**
 * Names are the React keys and must differ. A `value` of 0 is shown; `undefined` leaves it out.
 */
type Props = {
  /** `color` is a text colour: `text-green-solid`. */
  entries: readonly { name: string; color: string; value?: ReactNode }[]
  className?: string
}

/** What the colours of a chart stand for. */
export const Legend = ({ entries, className }: Props) => (
  <ul className={mergeClassNames('flex flex-wrap gap-x-4 gap-y-1 text-sm', className)}>
    {entries.map(({ name, color, value }) => (
      <li key={name} className="flex min-w-0 items-center gap-2">
        <span className={`size-2.5 shrink-0 rounded-sm bg-current ${color}`} />
        <span className="min-w-0 grow">{name}</span>
        {value !== undefined && <span className="font-semibold">{value}</span>}
      </li>
    ))}
  </ul>
)
