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
import { told } from '@/dashboards/rules'
import { AnalyticsCard, AnalyticsRow } from '@/ui/cards/AnalyticsCard'
import { AppButton } from '@/ui/controls/AppButton'
import { AppAlert } from '@/ui/feedback/AppAlert'
import { Reading, Spinner } from '@/ui/feedback/Feedback'
import { Card, Page } from '@/ui/frame/Page'

import { computeDayChange } from './rules'

const OnboardingDashboard = lazy(() => import('./OnboardingDashboard'))

const figures = [
  ['total_siswa', 'Total Siswa', ''],
  ['total_guru', 'Total Guru', ''],
  ['persentase_siswa', 'Kehadiran Siswa', '%'],
  ['persentase_guru', 'Kehadiran Guru', '%'],
] as const

const refusals: Record<number, string> = {
  400: 'Permintaan tidak valid. Periksa data yang dikirim.',
  401: 'Sesi Anda telah berakhir. Silakan login kembali.',
}

/** Today beside the school day before. */
export default function SchoolOverview() {
  const navigate = useNavigate()
  const today = useQuery(overviewQuery())
  const before = useQuery(lastSchoolDayQuery()).data
  const than = before && (before.date === addDays(getTenantToday(), -1) ? 'kemarin' : formatHariTanggal(before.date))

  function changeOf(now?: number, then?: number) {
    if (now === undefined || then === undefined) return '-'
    const { value, isPositive } = computeDayChange(now, then)
    return value ? `${isPositive ? '▲' : '▼'} ${told(value, '%')} dari ${than}` : `Sama seperti ${than}`
  }

  return (
    <Page title="Overview">
      <AppButton
        className="self-end max-lg:mx-gutter max-lg:mt-2"
        onClick={() => void navigate('/dashboard?tab=admin')}
      >
        Buka Dashboard Admin
      </AppButton>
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
        {figures.map(([field, title, unit]) => (
          <AnalyticsCard
            key={field}
            title={title}
            isLoading={today.isLoading}
            value={told(today.data?.[field], unit)}
            subtitle={changeOf(today.data?.[field], before?.figures[field])}
          />
        ))}
      </AnalyticsRow>
      <LazyAttendanceTrendCard />
      <Suspense>
        <MyJobdeskWidget />
      </Suspense>
    </Page>
  )
}

function LazyAttendanceTrendCard() {
  const month = useQuery(attendanceSeriesQuery('siswa'))
  const [isNear, setNear] = useState(!('IntersectionObserver' in window))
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
