/*
 * Shows one month of a child's attendance: counts, points, and the days as a calendar or a list.
 * ParentRekapBulanan holds the month and the view; stepping the month changes what useRecap reads,
 * and the result feeds the counters and whichever view is open. Both views draw the same `detail`
 * records.
 */
import clsx from 'clsx'
import { useState } from 'react'

import { DAY_OPTIONS } from '@/core/dates'
import { addMonths, daysOfMonth, weekdayIndex } from '@/core/days'
import { useChosen } from '@/core/useToday'
import { Chip } from '@/ui/controls/Chip'

import { dateAt, dayAt } from './clock'
import { Counters, Loaded, Nothing, Panel, ParentPage, Points, StatusBadge, Stepper } from './ParentPage'
import { useRecap } from './queries'
import type { ParentChild, RecapDay } from './rules'

export function ParentRekapBulanan({ child }: { child: ParentChild }) {
  // Cuts the day down to its month: "2024-05-17" becomes "2024-05".
  const thisMonth = dayAt(child).slice(0, 7)
  const [month, setMonth] = useChosen(thisMonth)
  // Kept outside Loaded, so the chosen view survives a step to another month and the wait for its
  // data.
  const [view, setView] = useState<'calendar' | 'list'>('calendar')
  const recap = useRecap(child.siswa_id, month)
  // Months are compared as text, which works because they are padded: "2024-09" sorts before
  // "2024-10". From the present month on, the way forward is closed. The label needs a full date,
  // hence the added "-01", and then leaves the day out.
  return (
    <ParentPage title="Rekap Bulanan">
      <Stepper unit="Bulan" isLast={month >= thisMonth} onStep={(by) => setMonth(addMonths(month, by))}>
        {dateAt(child, `${month}-01`, { day: undefined })}
      </Stepper>
      <Loaded query={recap} loading="Memuat data..." failed="Gagal memuat data rekap bulanan.">
        {({ statistik, total_poin, detail }) => (
          <>
            <Panel>
              <Counters counts={statistik} />
              <Points title="Total Poin Kehadiran" note="Akumulasi poin kehadiran bulan ini" points={total_poin} />
            </Panel>
            <div className="flex gap-2">
              <Chip isOn={view === 'calendar'} onClick={() => setView('calendar')}>
                Kalender
              </Chip>
              <Chip isOn={view === 'list'} onClick={() => setView('list')}>
                Daftar
              </Chip>
            </div>
            {view === 'calendar' ? (
              <ParentAttendanceCalendar child={child} month={month} detail={detail} />
            ) : (
              <DayList child={child} detail={detail} />
            )}
          </>
        )}
      </Loaded>
    </ParentPage>
  )
}

type Days = { child: ParentChild; detail: RecapDay[] }

/**
 * Passes the bare status as the label, so the badge shows the code itself and not
 * attendanceLabel's words. The index is the key, so two records on one day do not clash.
 */
const DayList = ({ child, detail }: Days) => (
  <Panel title="Detail Harian">
    {!detail.length && <Nothing>Belum ada data absensi bulan ini.</Nothing>}
    <ul className="divide-y">
      {detail.map(({ tanggal, status }, n) => (
        <li key={n} className="flex items-center justify-between py-2">
          {dateAt(child, tanggal, { weekday: 'long', year: undefined })}
          <StatusBadge status={status} label={status} />
        </li>
      ))}
    </ul>
  </Panel>
)

/**
 * Keyed by status, and also the calendar's legend in this order. `tint` colours the day's cell;
 * `solid`, where given, replaces it on the sign, which would otherwise blend into its cell.
 */
const marks: Record<string, { sign: string; label: string; tint: string; solid?: string }> = {
  HADIR: { sign: '✓', label: 'Hadir', tint: 'bg-green-soft text-green-ink', solid: 'bg-success text-on-status' },
  TERLAMBAT: { sign: 'T', label: 'Terlambat', tint: 'bg-orange-soft text-orange-ink' },
  SAKIT: { sign: 'S', label: 'Sakit', tint: 'bg-blue-soft text-blue-ink' },
  IZIN: { sign: 'I', label: 'Izin', tint: 'bg-purple-soft text-purple-ink' },
  ALPA: { sign: 'A', label: 'Alpa', tint: 'bg-red-soft text-red-ink' },
}

/**
 * Read aloud as its label, "Hadir" for instance, instead of as a tick or a single letter.
 */
const Mark = ({ sign, label, tint, solid }: (typeof marks)[string]) => (
  <span
    role="img"
    aria-label={label}
    className={clsx('grid size-4.5 place-items-center rounded-full text-xs font-bold', solid ?? tint)}
  >
    {sign}
  </span>
)

function ParentAttendanceCalendar({ child, month, detail }: Days & { month: string }) {
  const today = dayAt(child)
  // Brings each record's date into the same form as daysOfMonth, so that the days can be compared
  // as plain text.
  const dated = detail.map(({ tanggal, status }) => ({ day: dayAt(child, tanggal), status }))
  return (
    <Panel title="Kalender Kehadiran">
      <div className="grid grid-cols-7 gap-1 text-center text-sm">
        {DAY_OPTIONS.map(({ short }) => (
          <span key={short} className="text-xs text-muted">
            {short}
          </span>
        ))}
        {daysOfMonth(month).map((day, n) => {
          // If a day has several records, the first one counts. A day with none, or with a status
          // missing from the table, gives undefined and stays plain, with neither tint nor sign.
          const mark = marks[dated.find((one) => one.day === day)?.status ?? '']
          // Only the first day, where n is 0, is given a column; the rest flow after it. A weekday
          // index of 2 puts it in column 3, which is right only while DAY_OPTIONS starts on the
          // weekday that weekdayIndex counts as 0.
          return (
            <div
              key={day}
              aria-current={day === today ? 'date' : undefined}
              style={n ? undefined : { gridColumnStart: weekdayIndex(day) + 1 }}
              className={clsx(
                'grid h-12 content-start justify-items-center rounded-md pt-1 ring-work-mark aria-[current]:ring-2',
                mark?.tint,
              )}
            >
              {n + 1}
              {mark && <Mark {...mark} />}
            </div>
          )
        })}
      </div>
      <ul className="flex flex-wrap gap-x-3 gap-y-1 text-xs text-muted">
        {Object.values(marks).map((mark) => (
          <li key={mark.sign} className="flex items-center gap-1">
            <Mark {...mark} /> {mark.label}
          </li>
        ))}
      </ul>
    </Panel>
  )
}
