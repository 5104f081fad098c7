/*
 * Defines the cached read of periods and exam days, keyed by school year and scope and counted as
 * fresh for 30 seconds.
 */
import { queryOptions } from '@tanstack/react-query'

import { getPeriodeKbm } from './api'
import type { PeriodeScope } from './rules'

export const periodeKbmQuery = (tahun_pelajaran_id: string | undefined, tipe: PeriodeScope) =>
  queryOptions({
    queryKey: ['periode-kbm', tahun_pelajaran_id || 'ALL', tipe],
    meta: { shows: ['kelas', 'jadwal-ujian'] },
    queryFn: () => getPeriodeKbm({ tahun_pelajaran_id, tipe }),
    staleTime: 30_000,
  })
