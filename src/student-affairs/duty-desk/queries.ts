import { keepPreviousData, queryOptions } from '@tanstack/react-query'
import { useMemo } from 'react'

import { cache } from '@/core/cache'
import { formatJam } from '@/core/dates'
import { useLiveQuery } from '@/core/live'
import { getTenantToday } from '@/core/time'
import { kesiswaanQueries } from '@/student-affairs/queries'
import { LATE_ARRIVAL, LATE_FOR_LESSON } from '@/student-affairs/rules'

import { piketApi, type PermitDates } from './api'
import { isPermitReturned, type ExitPermit } from './rules'

export const piketQueries = {
  /** Today's list is one entry, whether or not its date is named: it is read once for all panels. */
  dailyPermits: ({ date, startDate, endDate }: PermitDates = {}) =>
    queryOptions({
      queryKey: ['piket', 'permits', startDate ? [startDate, endDate] : (date ?? getTenantToday())],
      queryFn: () => piketApi.getDailyPermits({ date, startDate, endDate }),
    }),
}

/** Who came late on a day, to school or to a lesson. */
export const lateQuery = (day: string, search: string) =>
  queryOptions({
    queryKey: ['violation', 'late', day, search],
    queryFn: async () => {
      const query = kesiswaanQueries.violationsOf(day, search ? { search } : {})
      const all = await cache.fetchQuery({ ...query, staleTime: 0 })
      return [LATE_ARRIVAL, LATE_FOR_LESSON].flatMap((late) =>
        all.filter(({ jenis_pelanggaran }) => jenis_pelanggaran === late.jenis_pelanggaran),
      )
    },
    placeholderData: keepPreviousData,
    meta: { shows: ['siswa'] },
  })

type PermitFilter = PermitDates & { status?: string; enabled?: boolean; refetchInterval?: number }

const noPermits: ExitPermit[] = []

/**
 * The permits of a day or period, kept current. A failed poll leaves the last list standing. Until `data` is there the
 * lists are empty and say nothing: hand the result to `Reading` or `Table`.
 */
export function usePiketIzinKeluarOptions({ status, enabled = true, refetchInterval, ...dates }: PermitFilter = {}) {
  const { data, isLoading, isError, error, isFetching, refetch } = useLiveQuery({
    ...piketQueries.dailyPermits(dates),
    enabled,
    refetchInterval: refetchInterval ?? 5000,
    staleTime: refetchInterval ? 0 : 5000,
  })
  const lists = useMemo(() => {
    const rawList = data ?? noPermits
    const list = status ? rawList.filter((permit) => permit.status === status) : rawList
    const activeOutList = rawList.filter((permit) => !isPermitReturned(permit))
    return {
      rawList,
      list,
      activeOutList,
      activeCount: activeOutList.length,
      returnedList: rawList.filter(isPermitReturned),
      totalCount: rawList.length,
      options: list.map((permit) => ({ value: permit.id, label: permitLabel(permit), permit })),
    }
  }, [data, status])
  return { data, isLoading, isError, error, isFetching, refetch, ...lists }
}

function permitLabel({ SiswaAkademik: { siswa, kelas }, alasan, jam_keluar }: ExitPermit) {
  const who = kelas.nama_kelas ? `${siswa.nama_siswa} (${kelas.nama_kelas})` : siswa.nama_siswa
  return `${who} - Izin: ${alasan} [Keluar: ${jam_keluar && formatJam(jam_keluar)}]`
}
