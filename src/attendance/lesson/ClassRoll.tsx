/*
 * Draws a class's attendance as a grid of coloured cells with a line of totals beneath, both
 * derived from the same rows through markOf.
 */
import clsx from 'clsx'

import { allMarks, markOf, marks } from './rollMarks'
import { rowKeyOf, rowNameOf, type SesiAttendance } from './rules'

/** The whole class at a glance: one cell for each student, with a letter where he is not simply there. */
export function ClassRoll({ rows }: { rows: SesiAttendance[] }) {
  // Marks are compared by identity, so markOf must return the very objects that allMarks holds; a
  // copy would count as zero. HADIR is listed even at zero, the others only when somebody has
  // them.
  const counts = allMarks
    .map((mark) => ({ mark, count: rows.filter((row) => markOf(row) === mark).length }))
    .filter(({ mark, count }) => count > 0 || mark === marks.HADIR)
  // The grid is hidden from screen readers, which get the totals below it instead.
  return (
    <div className="grid gap-2.5">
      <div aria-hidden className="grid grid-cols-[repeat(auto-fill,minmax(1.75rem,1fr))] gap-1 lg:flex lg:flex-wrap">
        {rows.map((row) => {
          const mark = markOf(row)
          return (
            <span
              key={rowKeyOf(row)}
              title={`${rowNameOf(row)}: ${mark.label}`}
              className={clsx(
                'grid h-5.5 place-items-center rounded-sm text-xs font-semibold lg:size-5 lg:text-2xs',
                mark.look,
              )}
            >
              {mark !== marks.HADIR && mark.letter}
            </span>
          )
        })}
      </div>
      <p className="flex flex-wrap gap-x-4 gap-y-1 text-sm text-muted">
        {counts.map(({ mark, count }) => (
          <span key={mark.label}>
            {mark.label} <b className="font-semibold text-ink">{count}</b>
          </span>
        ))}
      </p>
    </div>
  )
}
export default ClassRoll
