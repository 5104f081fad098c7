/*
 * Draws one row of a lesson's roll: the student's name, a line of facts and the means to mark him.
 * An unlocked row offers a button for each entry of `choices`, and a touch hands the row and the
 * status to `onChoose`. A locked row shows the label from `markOf` instead. Nothing is stored
 * here, so the pressed button changes only when the parent passes a changed row.
 */
import clsx from 'clsx'
import { memo } from 'react'

import { formatJam } from '@/core/dates'
import { LoadingIndicator } from '@/ui/feedback/LoadingIndicator'

import { markOf, type RollStatus } from './ClassRoll'
import { isUncounted, rowNameOf, type SesiAttendance } from './rules'

/**
 * The order here is the order of the buttons. The letter is what shows, the name serves as tooltip
 * and accessible label, and the look applies only to the chosen one.
 */
const choices: [status: RollStatus, letter: string, name: string, look: string][] = [
  ['HADIR', 'H', 'Hadir', 'bg-green-soft text-green-ink'],
  ['SAKIT', 'S', 'Sakit', 'bg-amber-soft text-amber-ink'],
  ['IZIN', 'I', 'Izin', 'bg-blue-soft text-blue-ink'],
  ['DISPEN', 'D', 'Dispensasi', 'bg-cyan-soft text-cyan-ink'],
  ['ALPA', 'A', 'Alpa', 'bg-red-soft text-red-ink'],
]

/**
 * `onChoose` receives the row, so a parent can give one stable function to a whole list. `memo`
 * skips a row only while all four props keep their identity.
 */
type Props = {
  row: SesiAttendance
  isLocked: boolean
  isSaving: boolean
  onChoose: (row: SesiAttendance, status: RollStatus) => void
}

/** One student of an open lesson, to be marked with one touch. */
export const StudentStatus = memo(function Student({ row, isLocked, isSaving, onChoose }: Props) {
  const name = rowNameOf(row)
  // Absent facts are null, empty or false here and are filtered out before joining, so no stray
  // dot remains between the others.
  const facts = [
    row.Siswa?.nis,
    row.waktu_tap && formatJam(row.waktu_tap),
    row.is_terlambat && 'Terlambat',
    row.catatan,
  ]
  return (
    <li className="flex min-h-row flex-wrap items-center gap-x-3 gap-y-1.5 py-2">
      <span className="min-w-40 flex-1">
        <span className="block font-medium wrap-anywhere">{name}</span>
        <span className="block text-sm text-muted">{facts.filter(Boolean).join(' · ')}</span>
      </span>
      {isSaving && <LoadingIndicator size="sm" />}
      {isLocked ? (
        <span className="text-sm text-muted">{markOf(row).label}</span>
      ) : (
        <span role="group" aria-label={`Status ${name}`} className="flex gap-1">
          {choices.map(([status, letter, label, look]) => {
            // A row that `isUncounted` accepts shows no button pressed, whatever status it
            // carries. The same holds for a status outside `choices`, such as `TERLAMBAT`.
            const isChosen = !isUncounted(row) && row.status === status
            return (
              <button
                key={status}
                type="button"
                aria-label={label}
                aria-pressed={isChosen}
                title={label}
                disabled={isSaving}
                className={clsx(
                  'target grid size-control-sm place-items-center rounded-md text-sm font-semibold',
                  isChosen ? look : 'text-muted hover:bg-hover',
                )}
                onClick={() => onChoose(row, status)}
              >
                {letter}
              </button>
            )
          })}
        </span>
      )}
    </li>
  )
})
