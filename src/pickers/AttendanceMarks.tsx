/*
 * Gives attendance letters, statuses and percentages their colours, and draws them as boxes,
 * coloured figures and a legend. A percentage goes through `attendanceBand` first, and the band
 * picks the ink or the badge, so the limits stay in the attendance rules. Letters and statuses
 * have tables of their own, which must be changed together to keep one colour for one meaning.
 */
import clsx from 'clsx'

import {
  attendanceBand,
  attendanceLabels,
  attendanceLetters,
  attendancePercent,
  daysCounted,
  type AttendanceCounts,
  type AttendanceStatus,
} from '@/attendance/rules'

// The colours of statuses and percentages, the same in every recap.

const letterLooks: Record<string, string> = {
  H: 'bg-present text-green-ink',
  T: 'bg-purple-soft font-semibold text-purple-ink',
  I: 'bg-blue-soft font-semibold text-blue-ink',
  S: 'bg-amber-soft font-semibold text-amber-ink',
  A: 'bg-red-soft font-semibold text-red-ink',
  D: 'bg-cyan-soft font-semibold text-cyan-ink',
}

/**
 * The table accepts any string as a key, so a letter missing from it is not noticed by the
 * compiler. It turns slate here.
 */
export const letterLook = (letter: string) => letterLooks[letter] ?? 'bg-slate-soft text-slate-ink'

/**
 * Here `satisfies` makes the compiler demand an ink for each status.
 */
export const statusInk = {
  HADIR: 'text-green-ink',
  TERLAMBAT: 'text-purple-ink',
  IZIN: 'text-blue-ink',
  SAKIT: 'text-amber-ink',
  ALPA: 'text-red-ink',
  DISPEN: 'text-cyan-ink',
} satisfies Record<AttendanceStatus, string>

const bandInk = { good: 'text-success-ink', warning: 'text-warning-ink', low: 'text-danger-ink' }
const bandBadges = { good: 'success', warning: 'warning', low: 'destructive' } as const

export const bandBadge = (percent: number) => bandBadges[attendanceBand(percent)]

/**
 * Expects a finished percentage and does not round: 92.5 is shown as 92.5%.
 */
export const Percent = ({ value }: { value: number }) => (
  <span className={clsx('font-semibold', bandInk[attendanceBand(value)])}>{value}%</span>
)

/** The same of these days, if any of them counts. */
export const Share = ({ of }: { of: AttendanceCounts }) =>
  daysCounted(of) ? <Percent value={attendancePercent(of)} /> : <span className="text-faint">-</span>

type BoxProps = { letter: string; title?: string; look?: string }

/**
 * A `look` that is passed in replaces the colours of the letter altogether.
 */
export const LetterBox = ({ letter, title, look = letterLook(letter) }: BoxProps) => (
  <span title={title} className={clsx('inline-grid size-5 place-items-center rounded-sm align-middle text-2xs', look)}>
    {letter}
  </span>
)

/**
 * Follows the keys of `attendanceLetters`, so a status added there appears here too. A recap that
 * colours its boxes differently must pass the same function as `lookOf`, or the legend explains
 * other colours.
 */
export const LetterLegend = ({ lookOf = letterLook }: { lookOf?: (letter: string) => string }) => (
  <p className="flex flex-wrap gap-x-3 gap-y-1 border-t px-gutter py-2 text-xs text-muted lg:px-3">
    {(Object.keys(attendanceLetters) as AttendanceStatus[]).map((status) => (
      <span key={status} className="flex items-center gap-1">
        <LetterBox letter={attendanceLetters[status]} look={lookOf(attendanceLetters[status])} />
        {attendanceLabels[status]}
      </span>
    ))}
  </p>
)
