/*
 * Chooses between a school-wide and a personal view of today's attendance by the user's rights.
 * The school view reads everything through one hook and hands that same object either to the TV
 * layout or to the ordinary page with its chart and panels. The personal view runs two queries of
 * its own, for the day and for the month. Sections wait for their own query, so one that is slow
 * or has failed does not hold back the others.
 */
import { useQuery } from '@tanstack/react-query'
import { lazy, Suspense } from 'react'

import { myAttendanceQuery, myAttendanceStatsQuery } from '@/attendance/queries'
import { useRoleFlags } from '@/core/rights'
import { dayText } from '@/core/time'
import { useToday } from '@/core/useToday'
import { TvModeToggle } from '@/navigation/embeds'
import { Facts } from '@/ui/cards/Facts'
import { SectionCard } from '@/ui/cards/SectionCard'
import { ColumnChart } from '@/ui/charts/ColumnChart'
import { Reading, Spinner } from '@/ui/feedback/Feedback'
import { AcademicPageLayout } from '@/ui/frame/AcademicPageLayout'
import { useTvMode } from '@/ui/frame/pageState'

import { Divider, KbmFeedPanel, SektorKehadiranList, TerminalDevicesPanel } from './AttendanceDashboardComponents'
import { sectorsOf } from './rules'
import { schoolBars, statusBars, useSchoolAttendance } from './useSchoolAttendance'

/**
 * Fetched when TV mode first renders it, so it has to stay inside a Suspense boundary.
 */
const AttendanceTvModeLayout = lazy(() => import('./AttendanceTvModeLayout'))

/** Today's attendance: the school's for those who watch over it, one's own for everybody else. */
export default function AttendanceDashboardPage() {
  const { isAdmin, canAny } = useRoleFlags()
  // The views are separate components so that each calls its own hooks unconditionally; someone
  // with the personal view never starts the school queries from here.
  return isAdmin || canAny(['attendance.reports.view', 'attendance.gate.scan']) ? <SchoolView /> : <PersonalView />
}

function SchoolView() {
  // Called before the TV branch, so both layouts draw on the same queries and switching between
  // them does not remount this hook.
  const day = useSchoolAttendance(useToday())
  const { gate, classes, feed, devices } = day
  if (useTvMode().isTvMode) {
    return (
      <Suspense fallback={<Spinner />}>
        <AttendanceTvModeLayout day={day} />
      </Suspense>
    )
  }
  // The gate notice appears only when the first load failed. After a failed refetch the earlier
  // figures are still there and stay on screen without it. The class statistics feed two cards,
  // the chart and the sector list, so a single notice takes the place of both until they arrive.
  return (
    <AcademicPageLayout title="Dasbor Presensi" stats={day.figures} isLoadingStats={gate.isLoading}>
      {gate.isLoadingError && (
        <div className="card">
          <Reading query={gate} name="Hitungan gerbang" />
        </div>
      )}
      <div className="flex items-center gap-2 *:first:grow max-lg:pr-gutter">
        <Divider title={dayText()} />
        <Suspense>
          <TvModeToggle />
        </Suspense>
      </div>
      {classes.data ? (
        <div className="grid grid-cols-1 gap-4 lg:grid-cols-2">
          <SectionCard title="Status Siswa Hari Ini" fullWidth>
            <ColumnChart title="Status siswa hari ini" bars={schoolBars(classes.data)} />
          </SectionCard>
          <SektorKehadiranList {...sectorsOf(classes.data)} />
        </div>
      ) : (
        <div className="card">
          <Reading query={classes} name="Statistik harian" />
        </div>
      )}
      <Divider title="Kelas & Perangkat" />
      <KbmFeedPanel feed={feed} />
      <TerminalDevicesPanel terminalDevices={devices} />
    </AcademicPageLayout>
  )
}

function PersonalView() {
  const today = useToday()
  const day = useQuery(myAttendanceQuery(today))
  // The month is the first seven characters of the day: a day written 2031-04-09 gives 2031-04.
  const month = useQuery(myAttendanceStatsQuery(today.slice(0, 7)))
  // The fallbacks in the facts apply to null and undefined only; an empty string is shown as it
  // is. For the month, statusBars asks for the count of a status through the callback, so it needs
  // no knowledge of the query.
  return (
    <AcademicPageLayout title="Dasbor Presensi">
      <SectionCard title={dayText()} fullWidth>
        {day.data ? (
          <Facts
            facts={{
              Status: day.data.status ?? 'Belum tercatat',
              Keterangan: day.data.keterangan ?? '-',
              'Jam Masuk': day.data.jam_masuk ?? '-',
              'Jam Pulang': day.data.jam_pulang ?? '-',
            }}
          />
        ) : (
          <Reading query={day} name="Presensi hari ini" />
        )}
      </SectionCard>
      <SectionCard title="Kehadiran Saya Bulan Ini" fullWidth>
        {month.data ? (
          <ColumnChart title="Kehadiran saya bulan ini" bars={statusBars((status) => month.data[status])} />
        ) : (
          <Reading query={month} name="Presensi bulan ini" />
        )}
      </SectionCard>
    </AcademicPageLayout>
  )
}
