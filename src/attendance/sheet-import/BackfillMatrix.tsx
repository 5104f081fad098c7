/*
 * Draws the marks of one class as a table with a row per student and a column per session,
 * editable by mouse and keyboard. It keeps no state: a click or key press computes a status and
 * reports it through onSet, and the change comes back as new marks. Heading and rows are memoized,
 * so the sessions, the recorded keys and onSet must keep their identity between renders for an
 * edit to stay cheap.
 */
import clsx from 'clsx'
import { RotateCcw } from 'lucide-react'
import { memo, type KeyboardEvent } from 'react'

import { letterLook } from '@/pickers/AttendanceMarks'
import { AppButton, IconButton } from '@/ui/controls/AppButton'

import {
  nextStatus,
  statusCycle,
  statusLetter,
  statusOf,
  type BackfillSession,
  type Marks,
  type MarksById,
  type StagingClassStudent,
} from './rules'

/**
 * Keys name the sessions to change. The grid passes them explicitly; undefined is how the
 * exception form says all dates.
 */
export type OnSet = (student: StagingClassStudent, keys: string[] | undefined, status: string, catatan?: string) => void

/**
 * What the table passes unchanged to each row.
 */
type Shared = {
  sessions: BackfillSession[]
  /** The keys of sessions that have a roll already. */ recorded?: string[]
  onSet: OnSet
}

/** Students by sessions. An edit redraws its own row only. */
export function BackfillMatrix({
  students,
  marks,
  ...shared
}: Shared & { students: StagingClassStudent[]; marks: MarksById }) {
  // A row gets only its own student's marks, which may be undefined. If the whole marks object
  // were passed, each edit would redraw all the rows.
  return (
    <div className="max-h-[55dvh] overflow-auto rounded-md border">
      <table className="w-full text-center text-sm">
        <Head sessions={shared.sessions} recorded={shared.recorded} />
        <tbody className="divide-y">
          {students.map((student, index) => (
            <Row key={student.siswa_id} {...shared} {...{ student, index }} marks={marks[student.siswa_id]} />
          ))}
        </tbody>
      </table>
    </div>
  )
}

/**
 * Takes no marks, so editing a cell leaves the heading alone.
 */
const Head = memo(function Head({ sessions, recorded }: Omit<Shared, 'onSet'>) {
  // Keeps the first session of each run of equal dates, which relies on sessions of one date
  // standing next to each other. For dates A, A, B it keeps the first and third, and the heading
  // cells span 2 columns and 1. At i = 0 there is no previous session, so the first one is kept.
  const days = sessions.filter(({ dateIso }, i) => dateIso !== sessions[i - 1]?.dateIso)
  return (
    <thead className="sticky top-0 z-10 bg-sunken text-2xs text-muted [&_th]:p-1">
      <tr>
        <th rowSpan={2}>No</th>
        <th rowSpan={2} className="sticky left-0 bg-sunken text-left">
          Nama Siswa & NIS
        </th>
        {days.map(({ dateIso, dayName, dateFormatted }) => (
          <th key={dateIso} className="border-l" colSpan={sessions.filter((one) => one.dateIso === dateIso).length}>
            {dayName} {dateFormatted}
          </th>
        ))}
        <th rowSpan={2}>Ceklis Baris</th>
      </tr>
      <tr>
        {sessions.map(({ key, sessionLabel }) => (
          <th key={key} className="font-normal">
            {sessionLabel}
            {recorded?.includes(key) && (
              <span
                className="block text-success-ink"
                title="Sesi ini sudah memiliki data fisik di database (Ditampilkan untuk Recheck)"
              >
                ✓ DB
              </span>
            )}
          </th>
        ))}
      </tr>
    </thead>
  )
})

/**
 * Steps as rows and columns to add to the present cell. A key that is not listed gives undefined
 * and moves nothing.
 */
const moves: Record<string, [rows: number, columns: number]> = {
  ArrowLeft: [0, -1],
  ArrowRight: [0, 1],
  ArrowUp: [-1, 0],
  ArrowDown: [1, 0],
}

/**
 * The index is both the number shown and the row's place in the table body, which the arrow keys
 * count from.
 */
const Row = memo(function Row({
  student,
  index,
  marks,
  sessions,
  recorded,
  onSet,
}: Shared & { student: StagingClassStudent; index: number; marks?: Marks }) {
  // Runs parallel to sessions: the status at a position belongs to the session at that position.
  const statuses = sessions.map((session) => statusOf(marks, session))
  // Gives all sessions of the row one status in a single onSet call. The row button passes the
  // status that follows the first session's, so a mixed row becomes uniform on the first press,
  // and further presses step on through the cycle.
  const setAll = (status: string) =>
    onSet(
      student,
      sessions.map(({ key }) => key),
      status,
    )
  function press(event: KeyboardEvent, column: number) {
    // Leaves shortcuts to the browser; otherwise Ctrl+A would be taken for the letter A and change
    // the mark.
    if (event.ctrlKey || event.metaKey || event.altKey) return
    // Backspace and Delete set the cell back to HADIR. Any other key is compared with the first
    // letters of the statuses, so 's' becomes 'S' and finds SAKIT. Names such as 'ArrowLeft' are
    // longer than one letter and match none.
    const status = /^(Backspace|Delete)$/.test(event.key)
      ? 'HADIR'
      : statusCycle.find((one) => one[0] === event.key.toUpperCase())
    const move = moves[event.key]
    // Stops the arrows from scrolling the table. Tab, Enter and Space are not caught, so they keep
    // their usual effect on a button.
    if (status || move) event.preventDefault()
    if (status) onSet(student, [sessions[column]!.key], status)
    // Looks up the target in the page: from row 2, column 3, ArrowDown focuses cell 3 of rows[3].
    // Past an edge the row or cell is undefined, and the optional chaining leaves the focus where
    // it is.
    if (move)
      event.currentTarget
        .closest('tbody')
        ?.rows[index + move[0]]?.querySelectorAll<HTMLElement>('[data-cell]')
        [column + move[1]]?.focus()
  }
  return (
    // A layer of its own, so that the browser paints the other rows from memory.
    <tr className="isolate">
      <td className="px-1 text-muted">{index + 1}</td>
      <th scope="row" className="sticky left-0 z-1 max-w-36 truncate bg-raised px-1 text-left font-medium lg:max-w-56">
        {student.nama_siswa}
        {student.nis && <span className="block text-2xs font-normal text-muted">NIS: {student.nis}</span>}
      </th>
      {sessions.map(({ key, dayName, dateFormatted, sessionLabel }, column) => {
        const status = statuses[column]!
        // Marks a session already on record. The border is drawn for HADIR only, as the other
        // statuses have their letter's look to tell them apart.
        const isRecorded = recorded?.includes(key)
        // Only the first cell of a row is a Tab stop; the arrow keys reach the others. The
        // keyboard moves find cells by data-cell, so each session needs exactly one such element,
        // in column order.
        return (
          <td key={key}>
            <button
              type="button"
              data-cell
              tabIndex={column ? -1 : 0}
              title={`[${dayName}, ${dateFormatted} • ${sessionLabel}] ${student.nama_siswa}${isRecorded ? ' (✓ DB)' : ''}\nStatus: ${status} -> Klik untuk siklus [${nextStatus(status)}] atau tekan tombol keyboard H / S / I / A / T / D`}
              className={clsx(
                'mx-auto block size-cell rounded-sm text-xs contain-layout contain-size focus:outline-2 focus:outline-focus',
                letterLook(statusLetter(status)),
                isRecorded && status === 'HADIR' && 'border border-success-line',
              )}
              onClick={() => onSet(student, [key], nextStatus(status))}
              onKeyDown={(event) => press(event, column)}
            >
              {statusLetter(status)}
            </button>
          </td>
        )
      })}
      <td className="w-28 min-w-28 text-left whitespace-nowrap">
        <AppButton
          variant="ghost"
          size="xs"
          title="Klik berulang untuk memutar siklus status seluruh sesi baris ini (H -> S -> I -> A -> T -> D)"
          onClick={() => setAll(nextStatus(statuses[0] ?? 'HADIR'))}
        >
          Semua
        </AppButton>
        {statuses.some((status) => status !== 'HADIR') && (
          <IconButton
            small
            label={`Reset ${student.nama_siswa}`}
            title="Reset kembali menjadi HADIR di semua sesi"
            icon={RotateCcw}
            onClick={() => setAll('HADIR')}
          />
        )}
      </td>
    </tr>
  )
})
