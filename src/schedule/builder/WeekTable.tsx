/*
 * Lays out the shared frame of a timetable: a header row made from `heads` and a body that the
 * caller fills with rows. The minimum width grows with the columns, which get 7.5rem each up to
 * seven and 4.6rem beyond, so 6 heads need 50rem and 8 need 41.8rem. `LineHead` serves both the
 * corner and the callers' row heads, which keeps them in one sticky column.
 */
import type { ComponentProps, ReactNode } from 'react'

import { mergeClassNames } from '@/ui/theme/classNames'

/**
 * The heads also serve as React keys, so they must differ from each other.
 */
type Props = { label: string; corner: string; heads: string[]; children: ReactNode }

/** The frame of a timetable. It scrolls sideways under its first column. */
export const WeekTable = ({ label, corner, heads, children }: Props) => (
  <div className="relative isolate overflow-x-auto">
    <table
      aria-label={label}
      className="h-px w-full table-fixed border-separate border-spacing-0 text-xs"
      style={{ minWidth: `${5 + heads.length * (heads.length > 7 ? 4.6 : 7.5)}rem` }}
    >
      <thead>
        <tr className="text-2xs text-muted">
          <LineHead scope="col" className="w-20 py-2">
            {corner}
          </LineHead>
          {heads.map((head) => (
            <th key={head} scope="col" className="border-b bg-sunken py-2 font-semibold">
              {head}
            </th>
          ))}
        </tr>
      </thead>
      <tbody>{children}</tbody>
    </table>
  </div>
)

/**
 * `scope` stands before the spread so that the corner can turn it into "col", while `className`
 * comes after it so that a caller's classes are merged with the sticky ones instead of replacing
 * them.
 */
export const LineHead = ({ className, ...head }: ComponentProps<'th'>) => (
  <th
    scope="row"
    {...head}
    className={mergeClassNames('sticky left-0 z-10 border-r border-b bg-sunken px-1.5 font-semibold', className)}
  />
)
