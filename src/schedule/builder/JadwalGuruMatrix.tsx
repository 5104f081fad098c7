/*
 * Draws a line for each teacher against the slots of one day, or of the whole week when
 * masterGridHari is 'SEMUA'. The rows are grouped by teacher once; each TeacherLine groups its own
 * by day and slot, lets teacherRuns join them into runs, and has Booked draw a lesson or a double
 * booking. The outer element sets --name and --columns, which head and lines share, so that their
 * separate grids line up. TeacherLine is memoised with isSameLine, so after a new read a line is
 * drawn again just when something it compares has changed.
 */
import clsx from 'clsx'
import { memo, useMemo } from 'react'

import { useWeekDays } from '@/academic/state'
import { getMapelCellName } from '@/academic/subjects/rules'
import { groupBy } from '@/core/groups'
import { teacherOf } from '@/schedule/rules'

import { Mark } from './BuilderCell'
import { accentOf, subjectOf, type ColorByMode } from './colours'
import { cellKey, slotRange, teacherName, teacherRuns, type ScheduleRow } from './rules'

type Teacher = { id: string; nama_guru: string; nip?: string | null }
/**
 * Passed on unchanged to each line and compared there by identity: a new slots array with the same
 * numbers draws all lines again.
 */
type Look = { masterGridHari: string; slots: number[]; colorByMode?: ColorByMode }
type Props = Look & { guruList: Teacher[]; allJadwal: ScheduleRow[] }

/**
 * Sticks to the left edge while the slots scroll by; its z-10 stays below the z-20 of the head,
 * which has to cover the names when scrolling down.
 */
const nameCell = 'sticky left-0 z-10 border-r bg-sunken px-2 py-1 text-left'
/**
 * One shared empty array for teachers and slots without rows, so it must not be changed in place.
 */
const none: ScheduleRow[] = []

// Each line is a grid of its own with fixed columns: a table would lay out all of its cells again for one change.
/* oxlint-disable jsx-a11y/prefer-tag-over-role */

/** Every teacher's day or week at once, with the double bookings marked. A lesson stands with whoever gives it. */
export const JadwalGuruMatrix = memo(function JadwalGuruMatrix({ guruList, allJadwal, ...look }: Props) {
  const { masterGridHari, slots } = look
  // Rows without a teacher land under '', which no line asks for as long as each teacher has an
  // id.
  const byTeacher = useMemo(() => groupBy(allJadwal, (row) => teacherOf(row) ?? ''), [allJadwal])
  const isWeek = masterGridHari === 'SEMUA'
  const week = useWeekDays()
  const days = isWeek ? week : [masterGridHari]
  // Five days of 10 slots make 50 columns and a minimum width of 212.5rem beside the names; a
  // single day makes 10 columns and 42.5rem.
  const columns = days.length * slots.length
  const head = 'py-1.5 text-center'
  // This box does the scrolling, so the head sticks to its top and the names to its left. The day
  // labels stick at --name, just right of the names, and `isolate` keeps the layers from mixing
  // with the rest of the page.
  return (
    <div className="isolate max-h-[70dvh] overflow-auto [--name:8rem] lg:[--name:12rem]">
      <div
        role="table"
        aria-label="Jadwal semua guru"
        className="text-2xs **:[[role=row]]:grid **:[[role=row]]:grid-cols-(--columns) **:[[role=row]]:border-b"
        style={{
          minWidth: `calc(var(--name) + ${columns * 4.25}rem)`,
          ['--columns' as string]: `var(--name) repeat(${columns}, minmax(0, 1fr))`,
        }}
      >
        <div role="rowgroup" className="sticky top-0 z-20 bg-sunken font-semibold text-muted">
          {isWeek && (
            <div role="row">
              <div role="columnheader" className={nameCell}>
                NAMA GURU (SEMUA HARI)
              </div>
              {days.map((day) => (
                <div key={day} role="columnheader" className="border-r py-1" style={spanning(slots.length)}>
                  <span className="sticky left-(--name) px-2">🗓️ {day}</span>
                </div>
              ))}
            </div>
          )}
          <div role="row">
            <div role="columnheader" className={nameCell}>
              {isWeek ? 'SLOT JAM' : `NAMA GURU / JAM (${masterGridHari})`}
            </div>
            {days.flatMap((day) =>
              slots.map((slot) => (
                <div key={cellKey(day, slot)} role="columnheader" className={head}>
                  {isWeek ? `J${slot}` : `JAM ${slot}`}
                </div>
              )),
            )}
          </div>
        </div>
        {guruList.map((guru) => (
          <TeacherLine key={guru.id} guru={guru} rows={byTeacher.get(guru.id) ?? none} days={days.join()} {...look} />
        ))}
      </div>
    </div>
  )
})

/**
 * A grid cell takes one column by itself, so a style is needed just from two on: 3 gives "span 3".
 */
const spanning = (columns: number) => (columns > 1 ? { gridColumn: `span ${columns}` } : undefined)

/**
 * The days come joined by commas, because a string is compared by value where the array for a
 * single day is new at each render. TeacherLine splits them again, so a day's name must not
 * contain a comma.
 */
type LineProps = Look & { guru: Teacher; rows: ScheduleRow[]; days: string }

/** A new read brings new objects for the same lessons: they are told apart by what a line shows of them. */
const shownOf = (row: ScheduleRow) =>
  [
    [row.id, row.hari, row.slot_index, row.kelas_id, row.mapel_id, row.unit_pengajaran_id, row.jenis_kegiatan],
    [row.asc_id, row.Kelas?.nama_kelas, subjectOf(row), row.UnitPengajaran?.nama_unit, teacherName(row)],
  ].join()

/**
 * Rows are compared by position, so the same lessons in another order count as a change. The check
 * of the lengths has to come first for other.rows[index]! to hold. Whatever a line newly shows of
 * a row belongs in shownOf too, or the line keeps its old text after a new read.
 */
const isSameLine = (one: LineProps, other: LineProps) =>
  (['guru', 'days', 'masterGridHari', 'slots', 'colorByMode'] as const).every((prop) => one[prop] === other[prop]) &&
  one.rows.length === other.rows.length &&
  one.rows.every((row, index) => row === other.rows[index] || shownOf(row) === shownOf(other.rows[index]!))

const TeacherLine = memo(function TeacherLine({ guru, rows, days, ...look }: LineProps) {
  const { masterGridHari, slots, colorByMode = 'MAPEL' } = look
  // Several rows may share a day and slot; they stay together under one key, which is how a double
  // booking comes to light.
  const cells = groupBy(rows, (row) => cellKey(row.hari, row.slot_index))
  const isWeek = masterGridHari === 'SEMUA'
  // The height stands here twice, as h-11 and as 2.75rem: the browser skips the contents of lines
  // out of sight and reserves the second value for them. Change both together, or the scroll bar
  // jumps. The runs are made day by day, so none reaches over into the next day.
  return (
    <div role="row" className="h-11 [contain-intrinsic-height:2.75rem] [content-visibility:auto]">
      <div role="rowheader" className={nameCell}>
        <p title={guru.nama_guru} className="truncate text-xs font-medium">
          {guru.nama_guru}
        </p>
        <p className="truncate text-muted">NIP: {guru.nip || '-'}</p>
      </div>
      {days.split(',').flatMap((day) =>
        teacherRuns(slots, (slot) => cells.get(cellKey(day, slot)) ?? none).map((run) => (
          <div
            key={cellKey(day, run.slot)}
            role="cell"
            className={clsx('grid p-0.5', !run.items.length && 'place-items-center text-faint')}
            style={spanning(run.colSpan)}
          >
            {run.items.length ? <Booked {...run} {...{ day, isWeek, colorByMode }} /> : '-'}
          </div>
        )),
      )}
    </div>
  )
}, isSameLine)

/**
 * Taken from what teacherRuns returns, so a new field of a run is available here without being
 * listed.
 */
type BookedProps = ReturnType<typeof teacherRuns>[number] & { day: string; isWeek: boolean; colorByMode: ColorByMode }

/**
 * Expects at least one item: TeacherLine draws the '-' of a free slot itself, which is why
 * items[0]! holds below.
 */
function Booked({ slot, items, colSpan, day, isWeek, colorByMode }: BookedProps) {
  const count = items.length
  // More than one item left in a run counts as a double booking. What ends up together in a run is
  // decided by teacherRuns, and the number shown is that of rows.
  if (count > 1) {
    const title = isWeek
      ? `BENTROK (${day} Jam ${slot})! Guru mengajar di ${count} kelas`
      : `BENTROK! Guru mengajar di ${count} kelas sekaligus di Jam ${slot}`
    return (
      <b
        title={title}
        className="grid animate-pulse place-items-center rounded-sm bg-danger text-center text-on-status"
      >
        {isWeek ? `🚨 (${count})` : `🚨 BENTROK (${count} Kelas)`}
      </b>
    )
  }
  // The first and sole row speaks for the whole run; its length comes from colSpan.
  const row = items[0]!
  const kelas = row.Kelas?.nama_kelas ?? '-'
  const unit = row.UnitPengajaran?.nama_unit
  const lesson = `${subjectOf(row)}${unit ? ` (${unit})` : ''} - Kelas ${kelas} (${colSpan} JP)`
  // The last slot is counted in: slot 3 with a colSpan of 2 ends at 3 + 2 - 1 = 4. Day and hours
  // are told in the week view alone, as is the MANUAL mark of a row without an asc_id.
  return (
    <div
      title={isWeek ? `${day} Jam ${slotRange(slot, slot + colSpan - 1)}: ${lesson}` : lesson}
      className="grid content-center overflow-hidden rounded-sm border-l-3 bg-neutral-soft px-1 whitespace-nowrap"
      style={{ borderLeftColor: accentOf(row, colorByMode) }}
    >
      <p className="flex items-center gap-1">
        <b className="font-semibold">{kelas}</b>
        {isWeek && !row.asc_id && <Mark className="bg-info-soft text-info-ink">MANUAL</Mark>}
        {colSpan > 1 && <Mark>{isWeek ? `${colSpan}JP` : `${colSpan} JP`}</Mark>}
      </p>
      <p className="truncate text-muted">{getMapelCellName(subjectOf(row)) + (unit ? ` • ${unit}` : '')}</p>
    </div>
  )
}
