/*
 * Shows the lessons of a class for the week, as a table on wide screens and one day at a time on
 * mobile. The active semester is read first, and its ids then open the query for the lessons. The
 * rows are narrowed to the class, passed through `atPresentBells` with the lesson hours, and
 * arranged per day into lanes of merged cells. Both views receive these same `days`, so a change
 * in the arrangement reaches each of them.
 */
import { useQuery } from '@tanstack/react-query'
import clsx from 'clsx'
import { CalendarOff } from 'lucide-react'
import { useState } from 'react'

import { semesterQueries } from '@/academic/periods/queries'
import { useIsMobile } from '@/core/breakpoints'
import { ALL_DAY_CODES, getDayLabel, getDayShortLabel, formatPukul } from '@/core/dates'
import { weekdayIndex } from '@/core/days'
import { useLiveQuery } from '@/core/live'
import { getTenantToday, getTimezoneLabel } from '@/core/time'
import { jadwalQueries, useLessonHours } from '@/schedule/queries'
import { atPresentBells, lanesOf, type JadwalKbm } from '@/schedule/rules'
import { HubCard } from '@/ui/cards/Hub'
import { TabSwitcher } from '@/ui/controls/Tabs'
import { Notice, Reading } from '@/ui/feedback/Feedback'

import { LESSON_SLOT_NUMBERS, mergeScheduleRowCells, type ScheduleCell } from './week'

/** A class that is split into groups has a line for each. */
type Day = { day: string; lines: ScheduleCell<JadwalKbm>[][] }

/**
 * An empty `kelasId` switches off the filter by class, so rows of any class are kept.
 */
export default function StudentWeeklyScheduleGrid({ kelasId, kelasNama }: { kelasId: string; kelasNama: string }) {
  const semester = useQuery(semesterQueries.active())
  // Both ids are undefined until the semester has arrived, which is why the lessons query below is
  // held back.
  const period = { tahun_pelajaran_id: semester.data?.tahun_pelajaran_id, semester_id: semester.data?.id }
  // Without `enabled` the lessons would be asked for with an empty period first, and again once
  // the semester is known.
  const lessons = useLiveQuery({
    ...jadwalQueries.my(period),
    enabled: semester.data !== undefined,
  })
  const { data: hours } = useLessonHours()
  const isMobile = useIsMobile()

  const ofClass = lessons.data?.filter((row) => !kelasId || row.kelas_id === kelasId) ?? []
  // `hours` may still be undefined on the first renders; the timetable doesn't wait for it.
  const own = atPresentBells(ofClass, hours)
  const used = own.map(({ slot_index }) => slot_index)
  // The columns: the standard slots up to the highest one in use, plus used slots outside the
  // standard list. If the standard were 1 to 10 and lessons sat in 0, 2 and 5, the columns would
  // be 0, 1, 2, 3, 4, 5. The set drops duplicates, and the comparator is needed because a plain
  // sort would put 10 before 2. Without lessons `Math.max()` is -Infinity and there are no
  // columns.
  const slots = [...new Set([...LESSON_SLOT_NUMBERS.filter((slot) => slot <= Math.max(...used)), ...used])].sort(
    (a, b) => a - b,
  )
  // Keeps the order of `ALL_DAY_CODES` and drops days without lessons. Each lane becomes one line
  // of cells. The map key joins day and slot, so two lessons of one lane in the same slot would
  // overwrite each other; separating them is the work of `lanesOf`.
  const days = ALL_DAY_CODES.filter((day) => own.some(({ hari }) => hari === day)).map((day) => ({
    day,
    lines: lanesOf(own.filter(({ hari }) => hari === day)).map((lane) =>
      mergeScheduleRowCells(day, new Map(lane.map((row) => [`${row.hari}_${row.slot_index}`, row])), slots),
    ),
  }))
  // This must be a code from the same list as `days`, since the views compare the two directly.
  const today = ALL_DAY_CODES[weekdayIndex(getTenantToday())]!
  // While the semester is missing the lessons query is disabled and would have nothing to report,
  // so the semester's own state is shown instead. The check for an empty `days` must come before
  // both views: `DayByDay` relies on at least one day.
  return (
    <HubCard title={`Jadwal Pelajaran ${kelasNama}`} subtitle={`Waktu dalam ${getTimezoneLabel()}`} noPadding>
      {!lessons.data ? (
        <Reading query={semester.data === undefined ? semester : lessons} name="Jadwal pelajaran" />
      ) : !days.length ? (
        <Notice icon={CalendarOff} title="Jadwal pelajaran belum diterbitkan" />
      ) : isMobile ? (
        <DayByDay days={days} today={today} />
      ) : (
        <Week days={days} slots={slots} today={today} />
      )}
    </HubCard>
  )
}

/**
 * Shared by both views. The small lines use em sizes, so they scale with the text size each view
 * sets. Missing parts are filtered out before joining, which avoids stray separators.
 */
function Lesson({ lesson }: { lesson: NonNullable<ScheduleCell<JadwalKbm>['content']> }) {
  const {
    Mapel,
    UnitPengajaran: unit,
    Guru,
    GuruPelaksana,
    MasterRuangan,
    jenis_kegiatan,
    jam_mulai,
    jam_selesai_merged,
  } = lesson
  // The teacher carrying out the lesson comes first, then the one of the teaching unit, then the
  // one on the row itself. Empty names are skipped as well as missing ones.
  const teacher = GuruPelaksana?.nama_guru || unit?.Guru?.nama_guru || Guru?.nama_guru
  return (
    <>
      <p className="font-medium">
        {[Mapel?.nama_mapel || jenis_kegiatan, unit?.nama_unit].filter(Boolean).join(' • ')}
      </p>
      <p className="text-[0.9em] text-muted">
        {[formatPukul(jam_mulai, jam_selesai_merged), MasterRuangan?.nama_ruangan].filter(Boolean).join(' • ')}
      </p>
      <p className="text-[0.9em] text-muted">{teacher}</p>
    </>
  )
}

/**
 * A day with several lines gets one heading cell that spans them, written only in the first line;
 * repeating it would push the cells of later lines to the right. Each cell covers `span` columns,
 * so the spans of a line have to add up to the number of slots for the columns to match the
 * header.
 */
const Week = ({ days, slots, today }: { days: Day[]; slots: number[]; today: string }) => (
  <div className="overflow-x-auto p-2">
    <table className="w-full min-w-200 border-separate border-spacing-1 text-xs">
      <thead>
        <tr className="text-muted">
          <th className="w-16 text-left font-medium">Jam ke</th>
          {slots.map((slot) => (
            <th key={slot} className="font-medium">
              {slot}
            </th>
          ))}
        </tr>
      </thead>
      <tbody>
        {days.map(({ day, lines }) =>
          lines.map((cells, line) => (
            <tr key={`${day} ${line}`}>
              {!line && (
                <th
                  scope="row"
                  rowSpan={lines.length}
                  className={clsx('text-left text-sm', day === today && 'text-work-ink')}
                >
                  {getDayLabel(day)}
                </th>
              )}
              {cells.map(({ slot, span, content }) => (
                <td
                  key={slot}
                  colSpan={span}
                  className={clsx(
                    'rounded-md p-1.5 align-top',
                    content && (day === today ? 'bg-work-soft' : 'border bg-sunken'),
                  )}
                >
                  {content && <Lesson lesson={content} />}
                </td>
              ))}
            </tr>
          )),
        )}
      </tbody>
    </table>
  </div>
)

function DayByDay({ days, today }: { days: Day[]; today: string }) {
  // The default applies as long as nothing has been chosen, so until then the view follows
  // `today`.
  const [chosen = today, choose] = useState<string>()
  // If the wanted day has no lessons, as on a free day, the first day of the timetable is shown.
  // The tab switcher gets `shown.day`, not `chosen`, so the highlighted tab agrees with the list.
  const shown = days.find(({ day }) => day === chosen) ?? days[0]!
  // Puts the groups' lines into one list by slot. `flat` makes a new array, so sorting doesn't
  // disturb the `days` prop; lessons in the same slot keep the order of their lines.
  const lessons = shown.lines.flat().sort((a, b) => a.slot - b.slot)
  // A merged lesson shows its range: slot 3 with span 2 reads "3–4". Cells without content are
  // skipped, so free periods leave no row.
  return (
    <>
      <TabSwitcher
        aria-label="Hari"
        options={days.map(({ day }) => ({ id: day, label: getDayShortLabel(day) }))}
        activeTab={shown.day}
        onChange={choose}
      />
      <ol className="divide-y">
        {lessons.map(
          ({ slot, span, content }) =>
            content && (
              <li key={content.id} className="flex gap-3 px-gutter py-2 text-base">
                <span className="w-12 shrink-0 font-semibold text-muted">
                  {span > 1 ? `${slot}–${slot + span - 1}` : slot}
                </span>
                <div className="min-w-0">
                  <Lesson lesson={content} />
                </div>
              </li>
            ),
        )}
      </ol>
    </>
  )
}
