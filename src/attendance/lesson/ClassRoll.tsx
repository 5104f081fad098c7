import clsx from 'clsx'

import { isUncounted, rowKeyOf, rowNameOf, type SesiAttendance } from './rules'

type Mark = { letter: string; label: string; look: string }

/** Who is there stays silent; whoever is not has his letter. */
const marks = {
  HADIR: { letter: '', label: 'Hadir', look: 'bg-green-soft' },
  TERLAMBAT: { letter: 'T', label: 'Terlambat', look: 'bg-purple-soft text-purple-ink' },
  SAKIT: { letter: 'S', label: 'Sakit', look: 'bg-amber-soft text-amber-ink' },
  IZIN: { letter: 'I', label: 'Izin', look: 'bg-blue-soft text-blue-ink' },
  DISPEN: { letter: 'D', label: 'Dispensasi', look: 'bg-cyan-soft text-cyan-ink' },
  ALPA: { letter: 'A', label: 'Alpa', look: 'bg-red-soft text-red-ink' },
} satisfies Record<string, Mark>
const uncounted: Mark = {
  letter: '?',
  label: 'Belum dipindai',
  look: 'border border-dashed border-line-strong text-muted',
}

export type RollStatus = keyof typeof marks

/** How a student's place in the roll is marked. A late one is present. */
export function markOf(row: SesiAttendance): Mark {
  if (isUncounted(row)) return uncounted
  return marks[row.status === 'HADIR' && row.is_terlambat ? 'TERLAMBAT' : (row.status as RollStatus)] ?? uncounted
}

/** The whole class at a glance: one cell for each student, and how many of each kind. */
export function ClassRoll({ rows }: { rows: SesiAttendance[] }) {
  const all = [...Object.values<Mark>(marks), uncounted]
  const counts = all
    .map((mark) => ({ mark, count: rows.filter((row) => markOf(row) === mark).length }))
    .filter(({ mark, count }) => count > 0 || mark === marks.HADIR)
  return (
    <div className="grid gap-2.5">
      <div aria-hidden className="grid grid-cols-[repeat(auto-fill,minmax(1.75rem,1fr))] gap-1 lg:flex lg:flex-wrap">
        {rows.map((row) => {
          const { letter, label, look } = markOf(row)
          return (
            <span
              key={rowKeyOf(row)}
              title={`${rowNameOf(row)}: ${label}`}
              className={clsx(
                'grid h-5.5 place-items-center rounded-sm text-xs font-semibold lg:size-5 lg:text-2xs',
                look,
              )}
            >
              {letter}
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
