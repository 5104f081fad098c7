/*
 * Draws one person of a roll: name, a line of facts, and either the status as text or a button for
 * each status that can be chosen. It holds no status of its own. A touch reports the row and the
 * chosen status to the parent, and the button shows as pressed once the parent passes the changed
 * row back. Teacher and student share the layout but take their labels from different sources.
 */
import clsx from 'clsx'
import { Undo2 } from 'lucide-react'
import { memo } from 'react'

import { getTeacherKbmStatusBadge } from '@/attendance/monitoring/badges'
import { IconButton } from '@/ui/controls/AppButton'
import { isSecondPress } from '@/ui/controls/secondPress'
import { LoadingIndicator } from '@/ui/feedback/LoadingIndicator'

import { markOf, marks, type RollStatus } from './rollMarks'
import { isTeacherRow, isUncounted, presenceTimeText, rowNameOf, type SesiAttendance } from './rules'

/** Whether somebody is late, the school decides. */
const choices = ['HADIR', 'SAKIT', 'IZIN', 'DISPEN', 'ALPA'] as const

type Props = {
  row: SesiAttendance
  /**
   * Shows the status as plain text in place of the buttons.
   */
  isLocked: boolean
  /**
   * The buttons remain clickable for the browser while this is true, so their handlers check it
   * themselves and ignore the touch.
   */
  isSaving: boolean
  /**
   * Reports a wish only; asking for a reason and saving are the parent's part.
   */
  onChoose: (row: SesiAttendance, status: RollStatus) => void
  /** Takes a mark back. */
  onClear?: (row: SesiAttendance) => void
}

/** One student of an open lesson, to be marked with one touch. */
export const StudentStatus = memo(function Student({ row, isLocked, isSaving, onChoose, onClear }: Props) {
  const name = rowNameOf(row)
  const isTeacher = isTeacherRow(row)
  // A teacher's status has wording of its own, apart from the marks used for students.
  const label = isTeacher ? getTeacherKbmStatusBadge(row.status).titleCaseLabel : markOf(row).label
  // Facts that do not apply come out false or empty and are filtered away before joining. The
  // teacher's label is among them only while buttons are shown, since a locked row prints it on
  // the right. Someone present without a time still gets a text for it. A delay of 0 or unknown
  // minutes reads just 'Terlambat', one of 5 reads 'Terlambat 5 menit'. The missing gate tap is
  // told only on an explicit false, not when the value is absent.
  const facts = [
    isTeacher ? 'Guru pengajar' : (row.Siswa?.nis ?? row.nis),
    isTeacher && !isLocked && label,
    (row.waktu_tap || row.status === 'HADIR') && presenceTimeText(row.waktu_tap),
    row.is_terlambat && (row.menit_keterlambatan ? `Terlambat ${row.menit_keterlambatan} menit` : 'Terlambat'),
    row.status === 'HADIR' && row.asal_gerbang === false && 'Tanpa tap gerbang',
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
        <span className="text-sm text-muted">{label}</span>
      ) : (
        <span role="group" aria-label={`Status ${name}`} className="flex gap-1">
          {choices.map((status) => {
            const { letter, label: word, look } = marks[status]
            // A status that is not among the choices, such as one not yet counted, leaves all five
            // buttons unpressed.
            const isChosen = row.status === status
            return (
              <button
                key={status}
                type="button"
                aria-label={word}
                aria-pressed={isChosen}
                title={word}
                // Not disabled, or whoever works by keyboard would lose their place with every mark.
                aria-disabled={isSaving}
                className={clsx(
                  'target grid size-control-sm place-items-center rounded-md text-sm font-semibold aria-disabled:opacity-50',
                  isChosen ? look : 'text-muted hover:bg-hover',
                )}
                // When the last ill student is marked present, the list of the ill gives way to the whole class.
                onClick={(event) => isSaving || isSecondPress(event) || onChoose(row, status)}
              >
                {letter}
              </button>
            )
          })}
          {onClear && (
            <IconButton
              small
              label={`Kosongkan status ${name}`}
              icon={Undo2}
              aria-disabled={isSaving || isUncounted(row)}
              isOnce
              onClick={() => isSaving || isUncounted(row) || onClear(row)}
            />
          )}
        </span>
      )}
    </li>
  )
})
