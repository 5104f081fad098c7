/*
 * Draws two cards side by side from chart data and totals handed in as props; it fetches nothing
 * itself. The first is a line chart of presence rates by day for students and teachers, with the
 * rates worked out by `attendanceTrendOf`. The second is a ring of today's student statuses, taken
 * straight from `stats`. A card without data shows a sentence in place of its chart.
 */
import { SectionCard } from '@/ui/cards/SectionCard'
import { LineChart } from '@/ui/charts/LineChart'
import { RingChart } from '@/ui/charts/RingChart'

import { attendanceTrendOf, type AttendanceTotals, type GivenChartData } from './rules'

type Props = {
  studentChartData?: GivenChartData
  teacherChartData?: GivenChartData
  stats?: AttendanceTotals | null
  /**
   * Sets the line chart's height and also the least height of the ring's area, so that area keeps
   * its size when a sentence stands there instead.
   */
  height?: number
}

const TREND = 'Tren Kehadiran Sekolah (Guru vs Siswa)'
const TODAY = 'Distribusi Kehadiran Siswa Hari Ini'
const colours = ['text-emerald-solid', 'text-blue-solid', 'text-amber-solid', 'text-red-solid']

export default function SchoolAttendanceAnalytics({ studentChartData, teacherChartData, stats, height = 220 }: Props) {
  const { labels, Siswa, Guru } = attendanceTrendOf(studentChartData, teacherChartData, stats)
  // The totals are typed `unknown`, so a missing or non-numeric one becomes 0 and its slice is
  // dropped. With hadir '30', sakit 0, izin 2 and no alpa, two slices remain and the centre shows
  // 32.
  const slices = (['hadir', 'sakit', 'izin', 'alpa'] as const)
    .map((status) => ({ name: status.toUpperCase(), value: Number(stats?.[`siswa_${status}`]) || 0 }))
    .filter(({ value }) => value > 0)
    .map((slice, i) => ({ ...slice, color: colours[i] }))
  const series = [
    { name: 'Siswa', values: Siswa, color: 'text-blue-solid' },
    { name: 'Guru', values: Guru, color: 'text-emerald-solid' },
  ]
  return (
    <div className="grid grid-cols-1 gap-4 lg:grid-cols-2">
      <SectionCard title={TREND} fullWidth>
        {labels.length ? (
          <LineChart title={TREND} {...{ labels, series, height }} min={0} max={100} format={(value) => `${value}%`} />
        ) : (
          <p className="py-12 text-center text-muted">Data tren kehadiran belum tersedia</p>
        )}
      </SectionCard>
      <SectionCard title={TODAY} fullWidth>
        <div className="grid items-center" style={{ minHeight: height }}>
          {slices.length ? (
            <RingChart
              title={TODAY}
              slices={slices}
              center={slices.reduce((sum, { value }) => sum + value, 0).toLocaleString('id-ID')}
              format={(value) => `${value.toLocaleString('id-ID')} Siswa`}
            />
          ) : (
            <p className="text-center text-muted">Belum ada presensi hari ini</p>
          )}
        </div>
      </SectionCard>
    </div>
  )
}
