/*
 * Draws one week of lessons, as a table with lines per day or, on a phone, as a list per day. The
 * rows pass through gridLines into lines of cells, linesOf joins equal neighbouring slots of a
 * line into runs, and block turns a run that holds a lesson into a Block card. Both layouts use
 * the same two helpers, so a change to either shows in both. Bell times come from useSchoolWeek
 * and reach the card as a resolver. Nothing is written here: edits and deletions go up through the
 * callbacks.
 */
import clsx from 'clsx'
import { Pencil, Trash2 } from 'lucide-react'
import { memo, useMemo } from 'react'

import { useIsMobile } from '@/core/breakpoints'
import { formatPukul } from '@/core/dates'
import { IconButton } from '@/ui/controls/AppButton'
import { LoadingIndicator } from '@/ui/feedback/LoadingIndicator'

import { Mark } from './BuilderCell'
import { useSchoolWeek } from './queries'
import {
  cellKey,
  daysWith,
  givenBy,
  gridLines,
  isSameLesson,
  mergeSlotRuns,
  slotRange,
  slotsBetween,
  slotsFor,
  timeOfRows,
  timeRange,
  type ResolveSlotTime,
  type ScheduleRow,
  type SlotRun,
} from './rules'
import { LineHead, WeekTable } from './WeekTable'

/**
 * Without readOnly the buttons show, and a click does nothing if its callback is absent.
 */
type Actions = { readOnly?: boolean; onEditSlot?: (row: ScheduleRow) => void; onDeleteSlot?: (id: string) => void }
type Props = Actions & {
  jadwal: ScheduleRow[]
  loading?: boolean
  selectedKelasId?: string
  /** An earlier timetable had its own days and bells. */
  isRunning?: boolean
  /** Those of an earlier semester have kept the bells of their time. */
  keepsTimes?: boolean
}

/** One week to read: a line a day, and on a phone a list a day. */
export default memo(function JadwalGrid({
  jadwal,
  loading,
  selectedKelasId,
  isRunning = true,
  keepsTimes = false,
  ...actions
}: Props) {
  const { resolveSlotTime, lastBell, ...week } = useSchoolWeek()
  // A running timetable follows the school week alone, so a row on a day outside it gets no line.
  const days = isRunning ? week.days : daysWith(jadwal, week.days)
  const isMobile = useIsMobile()
  // Depends on the identity of the array: a caller that passes a new one at each render undoes
  // both this and the memo around the component.
  const lines = useMemo(() => gridLines(jadwal, selectedKelasId), [jadwal, selectedKelasId])
  // The same slots serve all days and lines, because the spans of a row's runs have to add up to
  // the number of column heads.
  const slots = slotsFor(jadwal, lastBell)
  const linesOf = (day: string) =>
    lines
      .map((cells) => mergeSlotRuns(slots, (slot) => cells.get(cellKey(day, slot)), isSameLesson))
      .filter((runs, line) => !line || runs.some(({ item }) => item))
  // An empty run gives back its missing item, and the table's ?? then falls through to the KOSONG
  // place.
  const block = (run: SlotRun) =>
    run.item && <Block {...actions} {...{ run, resolveSlotTime, keepsTimes }} row={run.item} />

  // The table marks a gap as KOSONG just in the first line of a day, and just where the selected
  // class has a bell; other gaps stay blank. The loading cover lies over the grid, which stays
  // mounted beneath it.
  return (
    <div className="relative" aria-busy={loading}>
      {isMobile ? (
        days.map((day) => {
          // A phone has no columns, so the lines of a day are joined into one list by starting
          // slot; runs that start together keep the order of their lines. The filter is what makes
          // run.item! below hold.
          const runs = linesOf(day)
            .flat()
            .filter(({ item }) => item)
            .sort((a, b) => a.startSlot - b.startSlot)
          return (
            <section key={day}>
              <h3 className="border-b bg-sunken px-gutter py-1.5 text-sm font-semibold">{day}</h3>
              <ul className="grid gap-1.5 border-b px-gutter py-2 text-sm">
                {runs.map((run) => (
                  <li key={run.item!.id} className="grid grid-cols-[4.5rem_minmax(0,1fr)] items-center">
                    <span className="text-xs text-muted">JAM {slotRange(run.startSlot, run.endSlot)}</span>
                    {block(run)}
                  </li>
                ))}
                {!runs.length && <li className="text-xs text-faint">KOSONG</li>}
              </ul>
            </section>
          )
        })
      ) : (
        <WeekTable label="Jadwal mingguan" corner="HARI / WAKTU" heads={slots.map((slot) => `JAM ${slot}`)}>
          {days.map((day) =>
            linesOf(day).map((runs, line, all) => (
              <tr key={`${day} ${line}`}>
                {!line && <LineHead rowSpan={all.length}>{day}</LineHead>}
                {runs.map((run) => (
                  <td key={run.startSlot} colSpan={run.span} className="h-full border-b p-0.5">
                    {block(run) ??
                      (!line && resolveSlotTime(selectedKelasId, run.startSlot, day) && (
                        <p className="grid h-full min-h-20 place-items-center rounded-sm border border-dashed text-2xs text-faint">
                          KOSONG
                        </p>
                      ))}
                  </td>
                ))}
              </tr>
            )),
          )}
        </WeekTable>
      )}
      {loading && (
        <LoadingIndicator size="lg" aria-label="Memuat jadwal..." className="absolute inset-0 z-20 bg-surface" />
      )}
    </div>
  )
})

/**
 * The row is the run's item, already known to be there. It stands for the whole card: the
 * callbacks get this one row or its id even when the card covers several hours.
 */
type BlockProps = Actions & {
  run: SlotRun
  row: ScheduleRow
  resolveSlotTime: ResolveSlotTime
  keepsTimes: boolean
}

/**
 * The buttons are placed against `relative` and shown through `group`, so a card needs both
 * classes.
 */
const card = 'group relative flex h-full flex-col gap-0.5 overflow-hidden rounded-sm px-1.5 py-1 max-md:p-2'
const badge = 'max-w-full truncate bg-surface text-ink'

function Block({ run, row, resolveSlotTime, keepsTimes, readOnly, onEditSlot, onDeleteSlot }: BlockProps) {
  // The times written in the row itself, shown for picket duty and for is_pembiasaan rows in place
  // of the bells.
  const ownTime = formatPukul(row.jam_mulai, row.jam_selesai)
  // False for a single slot, which React renders as nothing; a run of three slots reads "3 JP".
  const hours = run.span > 1 && <Mark className={badge}>{`${run.span} JP`}</Mark>
  // Leaves before the bells are looked up and before the buttons, so a duty cannot be changed from
  // here whatever readOnly says.
  if (row.is_piket) {
    return (
      <div className={clsx(card, 'bg-violet-solid text-white')}>
        <p className="flex gap-1">
          <Mark className={badge}>PIKET</Mark>
          {hours}
        </p>
        <b>TUGAS PIKET GURU</b>
        <p>{row.pos_piket || 'Piket Umum'}</p>
        <p className="mt-auto text-2xs">{ownTime}</p>
      </div>
    )
  }

  const isLesson = row.jenis_kegiatan === 'KBM'
  // Empty for KBM, so that the || chains below pass over it: a nameless lesson reads "Mata
  // Pelajaran" and its badge "KBM", while another kind shows its own jenis_kegiatan.
  const kind = isLesson ? '' : row.jenis_kegiatan
  const name = row.Mapel?.nama_mapel || row.nama_kegiatan || row.nama || kind || 'Mata Pelajaran'
  // On short days a long lesson ends with the last bell.
  const rung = slotsBetween(run.startSlot, run.endSlot).filter((hour) => resolveSlotTime(row.kelas_id, hour, row.hari))
  // With slots 6 to 8 and no bell for 8, the time covers 6 and 7, while the badge still says 3 JP
  // and the button labels still name the whole run.
  const bells = timeRange(resolveSlotTime, row.kelas_id, row.hari, rung)
  // The times kept in the rows come first when asked for; if they yield nothing, the present bells
  // fill in.
  const time = (keepsTimes && timeOfRows(run.rows)) || bells
  const which = `${name} ${row.hari} jam ${slotRange(run.startSlot, run.endSlot)}`
  // Also decides the room left for a phone's buttons beside the name, so the two stay in step.
  const isFixed = readOnly || row.is_pembiasaan
  // The buttons are hidden by opacity and not left out, so that the keyboard can still reach them:
  // focus inside the card makes them visible.
  return (
    <div title={name} className={clsx(card, isLesson ? 'bg-blue-soft text-blue-ink' : 'bg-amber-soft text-amber-ink')}>
      <p className="flex gap-1">
        <Mark className={badge}>{row.Kelas?.nama_kelas || kind || 'KBM'}</Mark>
        {hours}
      </p>
      <b
        className={clsx(
          'font-semibold wrap-break-word md:line-clamp-2',
          run.span === 1 && 'md:text-2xs',
          !isFixed && 'max-md:pr-24', // a phone's buttons are always there
        )}
      >
        {name}
      </b>
      <p className="mt-auto text-xs md:text-2xs">{row.is_pembiasaan ? ownTime : time}</p>
      {row.Guru && <p className="truncate text-xs md:text-2xs">{givenBy(row) || 'Guru'}</p>}
      {!isFixed && (
        <div className="absolute top-0.5 right-0.5 flex rounded-md bg-surface opacity-0 group-focus-within:opacity-100 group-hover:opacity-100 touch:gap-1 touch:opacity-100">
          <IconButton small icon={Pencil} label={`Ubah ${which}`} onClick={() => onEditSlot?.(row)} />
          <IconButton
            small
            icon={Trash2}
            variant="remove"
            label={`Hapus ${which}`}
            onClick={() => onDeleteSlot?.(row.id)}
          />
        </div>
      )}
    </div>
  )
}
