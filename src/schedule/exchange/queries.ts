/*
 * Reads the contracts and their summary for one period and derives the shown lists from the first.
 */
import { useQuery } from '@tanstack/react-query'
import { useMemo } from 'react'

import { getJadwalKontrakKbm, getJadwalKontrakKbmSummary } from './api'
import { contractLists, type KontrakFilter } from './contracts'

/** A period's contracts are read whole, and narrowed here. */
export function useJadwalKontrakKbm({ enabled = true, ...filter }: KontrakFilter & { enabled?: boolean }) {
  const { tahun_pelajaran_id, semester_id, kelas_id, guru_id, search } = filter
  const period = { tahun_pelajaran_id, semester_id }
  const options = { enabled, staleTime: 120_000, meta: { shows: ['kelas', 'guru', 'mapel'] } } as const
  // The key holds the period but not the class, teacher or search text, so changing those reuses
  // the cached list without a new request.
  const query = useQuery({
    ...options,
    queryKey: ['jadwal-kontrak-kbm', tahun_pelajaran_id, semester_id],
    queryFn: () => getJadwalKontrakKbm(period),
  })
  const summary = useQuery({
    ...options,
    queryKey: ['jadwal-kontrak-kbm', 'summary', tahun_pelajaran_id, semester_id],
    queryFn: () => getJadwalKontrakKbmSummary(period),
  })
  // The dependencies are single values because `filter` is a new object on each render and would
  // defeat the memo.
  const lists = useMemo(
    () => contractLists(query.data ?? [], { kelas_id, guru_id, search }),
    [query.data, kelas_id, guru_id, search],
  )
  return { ...lists, query, summary: summary.data, isSummaryLoading: summary.isLoading }
}
