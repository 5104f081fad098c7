/*
 * Shows the school's four headline figures for today, each with its change since the last school
 * day, together with the setup guide, an attendance chart and a jobdesk widget. Two queries feed
 * the figures, and the same accessor from `figures` reads both days, so the two sides of a
 * comparison are worked out alike. A failure of today's query brings an alert with a retry. A
 * missing earlier day only turns the comparisons into a dash.
 */
import { useQuery } from '@tanstack/react-query'
import { lazy, Suspense, useCallback, useState } from 'react'
import { useNavigate } from 'react-router'

import { MyJobdeskWidget } from '@/academic/organisation/embeds'
import { AttendanceChart } from '@/attendance/monitoring/embeds'
import { formatHariTanggal } from '@/core/dates'
import { addDays } from '@/core/days'
import { errorText, Failure } from '@/core/request'
import { getTenantToday } from '@/core/time'
import { attendanceSeriesQuery, lastSchoolDayQuery, overviewQuery } from '@/dashboards/queries'
import { presentShare, told, type SchoolOverview } from '@/dashboards/rules'
import { AnalyticsCard, AnalyticsRow } from '@/ui/cards/AnalyticsCard'
import { AppButton } from '@/ui/controls/AppButton'
import { AppAlert } from '@/ui/feedback/AppAlert'
import { Reading, Spinner } from '@/ui/feedback/Feedback'
import { Card, Page } from '@/ui/frame/Page'

import { computeDayChange } from './rules'

const OnboardingDashboard = lazy(() => import('./OnboardingDashboard'))

type Day = Partial<SchoolOverview>

/**
 * The accessor may give undefined, as a `Day` can lack any field. The card then shows '-' instead
 * of a comparison.
 */
const figures: [title: string, of: (day: Day) => number | undefined, opens: string, unit?: string][] = [
  ['Total Siswa', (day) => day.total_siswa, '/academic/siswa'],
  ['Total Guru', (day) => day.total_guru, '/academic/guru'],
  ['Kehadiran Siswa', (day) => presentShare(day, 'siswa'), '/attendance/dashboard', '%'],
  ['Kehadiran Guru', (day) => presentShare(day, 'guru'), '/attendance/guru-monitoring', '%'],
]

/**
 * Statuses with a wording of their own. Any other status, or an error that is not a `Failure`,
 * falls through to `errorText`.
 */
const refusals: Record<number, string> = {
  400: 'Permintaan tidak valid. Periksa data yang dikirim.',
  401: 'Sesi Anda telah berakhir. Silakan login kembali.',
}

/** Today beside the school day before. */
export default function SchoolOverviewPage() {
  const navigate = useNavigate()
  const today = useQuery(overviewQuery())
  const before = useQuery(lastSchoolDayQuery()).data
  // The last school day can lie several days back, as after a weekend, so it is named by its date
  // unless it was exactly yesterday. While `before` is unread this stays undefined, and `changeOf`
  // returns '-' before it would use it.
  const than = before && (before.date === addDays(getTenantToday(), -1) ? 'kemarin' : formatHariTanggal(before.date))

  function changeOf(now?: number, then?: number) {
    // Compared with undefined and not by truthiness, because 0 is a real reading.
    if (now === undefined || then === undefined) return '-'
    const { value, isPositive } = computeDayChange(now, then)
    // The change is relative even for the figures in percent: 81 after 90 is a fall of 10 percent,
    // not of 9 points. A value of 0 has no arrow.
    return value ? `${isPositive ? '▲' : '▼'} ${told(value, '%')} dari ${than}` : `Sama seperti ${than}`
  }

  return (
    <Page title="Overview">
      {today.isError && (
        <AppAlert variant="destructive">
          {(today.error instanceof Failure && refusals[today.error.status ?? 0]) ||
            errorText(today.error, 'Gagal mengambil data dashboard')}{' '}
          <AppButton variant="outline" size="sm" isLoading={today.isFetching} onClick={() => void today.refetch()}>
            Coba Lagi
          </AppButton>
        </AppAlert>
      )}
      <Suspense>
        <OnboardingDashboard />
      </Suspense>
      <AnalyticsRow>
        {figures.map(([title, of, opens, unit]) => {
          const value = today.data && of(today.data)
          return (
            <AnalyticsCard
              key={title}
              title={title}
              isLoading={today.isLoading}
              value={told(value, unit)}
              subtitle={changeOf(value, before ? of(before.figures) : undefined)}
              onClick={() => void navigate(opens)}
            />
          )
        })}
      </AnalyticsRow>
      <LazyAttendanceTrendCard />
      <Suspense>
        <MyJobdeskWidget />
      </Suspense>
    </Page>
  )
}

/**
 * The series is requested at once, but the chart is drawn only when its place comes within 250px
 * of the view. A browser without IntersectionObserver starts as near, so the chart isn't held back
 * there.
 */
function LazyAttendanceTrendCard() {
  const month = useQuery(attendanceSeriesQuery('siswa'))
  const [isNear, setNear] = useState(!('IntersectionObserver' in window))
  // The empty dependency list keeps this ref the same function, so a render doesn't detach it and
  // start another observer. `setNear` is only given true, so a chart once shown stays. The
  // placeholder then leaves the page, and the returned function disconnects the observer.
  const watch = useCallback((box: HTMLElement | null) => {
    if (!box) return undefined
    const observer = new IntersectionObserver(([entry]) => entry?.isIntersecting && setNear(true), {
      rootMargin: '250px',
    })
    observer.observe(box)
    return () => observer.disconnect()
  }, [])
  if (!isNear) {
    return (
      <p ref={watch} className="grid h-87.5 card place-items-center text-muted">
        Memuat grafik kehadiran...
      </p>
    )
  }
  return month.data === undefined ? (
    <Card>
      <Reading query={month} name="Grafik kehadiran" />
    </Card>
  ) : (
    <Suspense fallback={<Spinner />}>
      <AttendanceChart data={month.data} title="Tren Kehadiran Bulanan" height={350} />
    </Suspense>
  )
}
