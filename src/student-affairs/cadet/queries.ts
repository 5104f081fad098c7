import { queryOptions, useQuery } from '@tanstack/react-query'

import { cache } from '@/core/cache'
import { useRoleFlags } from '@/core/rights'

import { getKetarunaanKepanitiaan, getKetarunaanNilai, type ClassPeriod } from './api'
import { roleOf } from './committee'
import type { KetarunaanNilaiRow } from './scores'

export const cadetQueries = {
  /** Its members hold posts in the organisation structure. */
  committee: () =>
    queryOptions({
      queryKey: ['struktur', 'cadet-committee'],
      queryFn: getKetarunaanKepanitiaan,
      meta: { shows: ['guru'] },
    }),
  /** Always read again, for a save sends every cadet. Never forgotten, or a sheet behind another section would end. */
  grades: (context: ClassPeriod) =>
    queryOptions({
      queryKey: ['nilai-ketarunaan', context],
      queryFn: () => getKetarunaanNilai(context),
      meta: { shows: ['siswa'] },
      staleTime: 0,
      gcTime: Infinity,
    }),
}

/** A save sends every cadet: as they are stored by now, not as they stand on the sheet. */
export const latestRows = (context: ClassPeriod, shown: KetarunaanNilaiRow[]) =>
  cache.getQueryData(cadetQueries.grades(context).queryKey)?.rows ?? shown

/** The whole committee grades. Its leader and the student office also appoint, weigh, reopen and correct. */
export function useCadetRights() {
  const { isAdmin, isKesiswaan, isKetarunaan, can, activeGuruId } = useRoleFlags()
  const isOffice = isAdmin || isKesiswaan || can('kesiswaan.manage')
  const committee = useQuery({ ...cadetQueries.committee(), enabled: isKetarunaan && !isOffice })
  const leads = !!committee.data?.some((member) => member.guru_id === activeGuruId && roleOf(member).code === 'KETUA')
  return { grade: isOffice || isKetarunaan, manage: isOffice || leads }
}
