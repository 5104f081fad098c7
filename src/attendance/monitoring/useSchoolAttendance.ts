/*
 * Gathers one day's attendance for monitoring panels. Gate, classes, devices, news and lesson
 * sessions are read side by side as separate queries, and whole query objects are handed on so a
 * panel can show its own loading or error state. Gate and class data are also folded into
 * printable figures, and the helpers at the end turn class counts into coloured bars.
 */
import { useQuery } from '@tanstack/react-query'

import { sesiListQuery } from '@/attendance/lesson/queries'
import { devicesQuery } from '@/attendance/security-desk/queries'

import { dashboardQueries, everyMinute } from './queries'
import { feedItemOf, presenceRateOf, sumOf, type DailyClassStats } from './rules'

/** The whole school's day. Each read stands for itself, so that one failure holds back no other panel. */
export function useSchoolAttendance(tanggal: string) {
  const gate = useQuery(dashboardQueries.gate(tanggal))
  const classes = useQuery(dashboardQueries.classes(tanggal))
  const devices = useQuery({ ...devicesQuery({ page: 1, limit: 10 }), ...everyMinute })
  const news = useQuery(dashboardQueries.feed(tanggal))
  const sessions = useQuery({
    ...sesiListQuery({ tanggal }),
    ...everyMinute,
    // toReversed copies the list; an in-place reverse would reorder the array held in the query
    // cache.
    select: (items) => items.toReversed().map(feedItemOf),
  })
  // A figure whose read has no data yet shows '–', while a real 0 prints as "0" because ??
  // replaces just null and undefined.
  const figures = [
    {
      title: 'Masuk Gerbang',
      value: gate.data?.masuk,
      subtitle: gate.data && `dari ${gate.data.total_target.toLocaleString('id-ID')} siswa`,
    },
    { title: 'Sudah Pulang', value: gate.data?.keluar },
    { title: 'Terlambat', value: classes.data && sumOf(classes.data, 'TERLAMBAT') },
    { title: 'Tingkat Kehadiran', value: classes.data && `${presenceRateOf(classes.data)}%` },
  ].map(({ value, ...figure }) => ({ ...figure, value: value?.toLocaleString('id-ID') ?? '–' }))
  // News steps in when the sessions were read and came back empty. While they load or after a
  // failure the length is undefined, so the sessions query itself is returned with its state.
  return { gate, classes, devices, figures, feed: sessions.data?.length === 0 ? news : sessions }
}
export type SchoolAttendance = ReturnType<typeof useSchoolAttendance>

export const statusBars = (count: (status: 'HADIR' | 'TERLAMBAT' | 'SAKIT' | 'IZIN' | 'ALPA') => number) => [
  { name: 'Hadir', value: count('HADIR'), color: 'text-green-solid' },
  { name: 'Terlambat', value: count('TERLAMBAT'), color: 'text-purple-solid' },
  { name: 'Sakit', value: count('SAKIT'), color: 'text-amber-solid' },
  { name: 'Izin', value: count('IZIN'), color: 'text-blue-solid' },
  { name: 'Alpa', value: count('ALPA'), color: 'text-red-solid' },
]

export const schoolBars = (classes: DailyClassStats[]) => statusBars((status) => sumOf(classes, status))
