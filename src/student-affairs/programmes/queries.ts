import { keepPreviousData, queryOptions, useQuery } from '@tanstack/react-query'

import { chosen } from '@/core/records'
import { getTenantToday } from '@/core/time'
import { useToday } from '@/core/useToday'

import type { KegiatanParams } from './api'
import { getEskulLaporanKelas, programmeApi } from './api'
import type { MeetingIds, PeriodIds, Programme } from './rules'

export const paramsOf = (ids: MeetingIds & PeriodIds): KegiatanParams => ({
  jadwal_kegiatan_id: ids.jadwalKegiatanId,
  sesi_id: ids.sesiId,
  tahun_pelajaran_id: ids.tahunPelajaranId,
  semester_id: ids.semesterId,
})

/** Who must attend follows from the schedule with its rule, and from the posts. */
const attendance = <Answer>(name: string, read: (params: KegiatanParams) => Promise<Answer>, params: KegiatanParams) =>
  queryOptions({
    queryKey: ['kegiatan', name, chosen(params)],
    queryFn: () => read(params),
    meta: { shows: ['jadwal-kegiatan', 'struktur', 'my-tenant'] },
  })

type Read = { dataUpdatedAt: number }
const readOn = ({ dataUpdatedAt }: Read) => getTenantToday(new Date(dataUpdatedAt))

/** A terminal may stand open for days. In the morning it asks until the school answers, which may be off at night. */
const refetchInterval = ({ state }: { state: Read }) => (readOn(state) === getTenantToday() ? false : 60_000)

export const programmeQueries = {
  guard: (of: Programme) =>
    queryOptions({
      queryKey: ['jadwal-kegiatan', 'guard', of],
      queryFn: () => programmeApi[of].guard(),
      // After the morning's ceremony a roll call may follow in the afternoon.
      refetchInterval: (query) => refetchInterval(query) || 300_000,
    }),
  meeting: (of: Programme, jadwal_kegiatan_id?: string | null) =>
    queryOptions({
      queryKey: ['jadwal-kegiatan', 'today', of, jadwal_kegiatan_id],
      queryFn: () => programmeApi[of].meeting({ jadwal_kegiatan_id }),
      staleTime: 30_000,
      refetchInterval,
    }),
  companions: (of: Programme, params: KegiatanParams) =>
    attendance(`${of}-companions`, programmeApi[of].companions, params),
  stats: (of: Programme, params: KegiatanParams) => attendance(`${of}-stats`, programmeApi[of].stats, params),
  teamReport: (of: Programme, params: KegiatanParams) => attendance(`${of}-team`, programmeApi[of].teamReport, params),
  classReport: (of: Programme, params: KegiatanParams) =>
    attendance(`${of}-classes`, programmeApi[of].classReport, params),
  practiceReport: (params: KegiatanParams) => attendance('club-classes', getEskulLaporanKelas, params),
}

/** The figures count what the table below them lists: more meetings than a school year has. */
export const allMeetings = { limit: 366 }

/** Whether a programme runs, today's meeting, and the statistics behind its headline figures. */
export function useProgramme(of: Programme, statsParams: KegiatanParams, isPeriodKnown = true) {
  const today = useToday()
  const guard = useQuery(programmeQueries.guard(of))
  const isActive = !!guard.data?.is_active
  const jadwalKegiatanId = guard.data?.jadwal_kegiatan_id
  const meeting = useQuery({
    ...programmeQueries.meeting(of, jadwalKegiatanId),
    enabled: isActive,
    // When the roll call follows the ceremony, what is open on the desk stays open.
    placeholderData: keepPreviousData,
  })
  // The cadets' past meetings count for their grades, also while the programme rests.
  const hasStats = of === 'cadet' ? !!guard.data : isActive
  const stats = useQuery({
    ...programmeQueries.stats(of, { ...statsParams, jadwal_kegiatan_id: jadwalKegiatanId }),
    enabled: hasStats && isPeriodKnown,
  })
  return {
    guard,
    meeting,
    stats,
    isActive,
    // The next day's taps belong to another meeting.
    ids: { jadwalKegiatanId, sesiId: isActive && readOn(meeting) === today ? meeting.data?.id : undefined },
    isLoading: guard.isLoading || meeting.isLoading || (hasStats && stats.isPending),
    refresh: () => Promise.all([guard.refetch(), isActive && meeting.refetch()]),
  }
}

export type ProgrammeState = ReturnType<typeof useProgramme>
