/*
 * Lists by major who teaches on a weekday within a range of lesson hours, and opens the dialog
 * that writes to them. The timetable is read once for the active semester and filtered here, so
 * changing the day, grade or hours needs no new request. Day and range are the shared state: the
 * quick choices and the four selects both write to it, and the list, the button count and the
 * dialog are derived from it.
 */
import { useQuery } from '@tanstack/react-query'
import { CalendarX, Send } from 'lucide-react'
import { useState } from 'react'

import { kelasQueries } from '@/academic/classes/queries'
import { jurusanQueries } from '@/academic/majors/queries'
import { semesterQueries } from '@/academic/periods/queries'
import { romanGrade } from '@/academic/rules'
import { useJenjang } from '@/academic/state'
import { DAY_OPTIONS } from '@/core/dates'
import { addDays, weekdayIndex } from '@/core/days'
import { getTenantToday } from '@/core/time'
import { jadwalQueries } from '@/schedule/queries'
import { AppButton } from '@/ui/controls/AppButton'
import { FieldFrame } from '@/ui/controls/FieldFrame'
import { Select } from '@/ui/controls/Select'
import { Notice, Reading } from '@/ui/feedback/Feedback'
import { Card } from '@/ui/frame/Page'

import { Chips } from './Chips'
import KbmWaBroadcastModal from './KbmWaBroadcastModal'
import { LESSON_HOURS } from './rules'
import { teachersByMajor, type Grade, type HourRange } from './teachersByMajor'

const presets = {
  '⚡ Apel Pagi (JP 1-5)': { first: 1, last: 5, grade: 11 },
  '🌅 Awal KBM (JP 1-2)': { first: 1, last: 2, grade: 'SEMUA' },
  '☀️ Sesi Pagi (JP 1-4)': { first: 1, last: 4, grade: 'SEMUA' },
  '🌤️ Sesi Siang (JP 5-8)': { first: 5, last: 8, grade: 'SEMUA' },
  '🌆 Akhir KBM (JP 8-10)': { first: 8, last: 10, grade: 'SEMUA' },
} satisfies Record<string, HourRange>

type Preset = keyof typeof presets
const presetNames = Object.keys(presets) as Preset[]
/**
 * A preset's name is its code and its caption at once, while Chips wants a record from one to the
 * other.
 */
const presetChips = Object.fromEntries(presetNames.map((name) => [name, name])) as Record<Preset, string>

const gradeOptions = (grades: number[]): { value: Grade; label: string }[] => [
  { value: 'SEMUA', label: 'Semua Tingkat' },
  ...grades.map((value) => ({ value, label: `Kelas ${romanGrade(value)} (${value})` })),
]

/**
 * The value is the position in DAY_OPTIONS, with Monday as 0, and has to agree with weekdayIndex,
 * because the two are subtracted further down. The seventh day, Sunday, is left out.
 */
const days = DAY_OPTIONS.slice(0, 6).map(({ label }, value) => ({ value, label }))
const hours = LESSON_HOURS.map((value) => ({ value, label: `JP ${value}` }))

/** The timetable of the active semester, once all that it needs has been read. */
function useTimetable() {
  const semesters = useQuery(semesterQueries.whole())
  const semester_id = semesters.data?.find(({ is_active }) => is_active)?.id
  // Waits for the semesters, as the id of the active one is part of the question; asked earlier,
  // it would go out without an id.
  const lessons = useQuery({ ...jadwalQueries.list({ semester_id }), enabled: !!semesters.data })
  const classes = useQuery(kelasQueries.whole())
  const majors = useQuery(jurusanQueries.whole())
  // The first read that failed is handed on, so that the panel reports the one that holds up the
  // timetable.
  const reads = [semesters, lessons, classes, majors]
  return {
    school: lessons.data &&
      classes.data &&
      majors.data && { lessons: lessons.data, classes: classes.data, majors: majors.data },
    read: reads.find(({ isError }) => isError) ?? lessons,
  }
}

/** Who teaches in some hours of a weekday, and the way to tell them something. */
export default function KbmSlotBroadcastPanel() {
  const today = getTenantToday()
  // On a Sunday, Monday is meant.
  const [chosen, setDay] = useState<number>()
  // Saturday is 5 and 5 % 6 stays 5; Sunday is 6 and becomes 0. Until a day is picked, this
  // follows today.
  const day = chosen ?? weekdayIndex(today) % 6
  const [range, setRange] = useState<HourRange>(presets['🌅 Awal KBM (JP 1-2)'])
  // The dialog is mounted only while this is true, so each opening takes the day, hours and
  // teachers chosen at that moment.
  const [isWriting, setWriting] = useState(false)
  const { school, read } = useTimetable()
  const teachers = school && teachersByMajor(school, DAY_OPTIONS[day]!.id, range)
  const { first, last, grade } = range
  // For a preset with 'SEMUA', Number gives NaN, which is no grade of the school, so rangeOf takes
  // its second branch and the grade stays 'SEMUA'.
  const { tingkatList } = useJenjang()
  /** A preset for a grade that this school does not have means all of its grades. */
  const rangeOf = (name: Preset): HourRange =>
    tingkatList.includes(Number(presets[name].grade)) ? presets[name] : { ...presets[name], grade: 'SEMUA' }
  // No chip is stored as chosen; it is found by comparing, so hours set by hand to match a preset
  // light it up too. The comparison is of text, so every range must keep its keys in the order
  // first, last, grade.
  const preset = presetNames.find((name) => JSON.stringify(rangeOf(name)) === JSON.stringify(range))

  // The two hour selects push each other so that first is at most last: from 1-5, choosing 7 as
  // the start gives 7-7. The date for the dialog is the next such weekday, today included: on a
  // Thursday (3), Monday (0) gives (0 - 3 + 7) % 7 = 4 days ahead. Cutting the hours with first -
  // 1 relies on LESSON_HOURS counting up from 1 without gaps.
  return (
    <Card>
      <div className="grid grid-cols-1 gap-3 border-b px-gutter py-3 lg:px-3">
        <Chips
          label="Pilihan cepat:"
          options={presetChips}
          value={preset}
          onChange={(name) => setRange(rangeOf(name))}
        />
        <div className="grid grid-cols-2 items-end gap-3 lg:grid-cols-[repeat(4,minmax(0,1fr))_auto]">
          <FieldFrame label="Hari">
            <Select options={days} value={day} onChange={setDay} />
          </FieldFrame>
          <FieldFrame label="Tingkat">
            <Select
              options={gradeOptions(tingkatList)}
              value={grade}
              onChange={(next) => setRange({ ...range, grade: next })}
            />
          </FieldFrame>
          <FieldFrame label="Dari jam">
            <Select
              options={hours}
              value={first}
              onChange={(next) => setRange({ first: next, last: Math.max(next, last), grade })}
            />
          </FieldFrame>
          <FieldFrame label="Sampai jam">
            <Select
              options={hours}
              value={last}
              onChange={(next) => setRange({ first: Math.min(first, next), last: next, grade })}
            />
          </FieldFrame>
          <AppButton
            className="max-lg:col-span-2"
            disabled={!teachers?.guruIds.length}
            onClick={() => setWriting(true)}
          >
            <Send aria-hidden /> Tulis Pengumuman{teachers && ` (${teachers.guruIds.length} Guru)`}
          </AppButton>
        </div>
      </div>
      {!teachers && <Reading query={read} name="Jadwal pelajaran" />}
      {teachers?.byMajor.size === 0 && (
        <Notice icon={CalendarX} title="Tidak ada guru yang mengajar pada pilihan ini" />
      )}
      <div className="gap-6 px-gutter pt-3 empty:hidden sm:columns-2 lg:px-3 xl:columns-3">
        {[...(teachers?.byMajor ?? [])].map(([heading, names]) => (
          <section key={heading} className="break-inside-avoid pb-4 text-base">
            <h3 className="mb-1 border-b pb-1 font-semibold">{heading}</h3>
            <ol className="list-decimal pl-6 marker:text-muted">
              {[...names].map((name) => (
                <li key={name}>{name}</li>
              ))}
            </ol>
          </section>
        ))}
      </div>
      {isWriting && (
        <KbmWaBroadcastModal
          tanggal={addDays(today, (day - weekdayIndex(today) + 7) % 7)}
          initialSlots={LESSON_HOURS.slice(first - 1, last)}
          // With every grade, substitutes are meant, too: only the server knows them.
          initialGuruIds={grade === 'SEMUA' ? undefined : teachers?.guruIds}
          onClose={() => setWriting(false)}
        />
      )}
    </Card>
  )
}
