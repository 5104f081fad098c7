import { queryOptions } from '@tanstack/react-query'

import { ofPeriod } from '@/academic/periods/queries'
import { cache } from '@/core/cache'
import { inOnePage, readAll } from '@/core/narrowing'
import { orNone } from '@/core/request'
import { kurikulumApi } from '@/curriculum/api'
import { guruQueries } from '@/teachers/queries'

import type { SupervisiRecord } from './rules'

export type VisitFilter = { tahun_pelajaran_id?: string; semester_id?: string; guru_id?: string }

const visits = inOnePage((filter: VisitFilter) => kurikulumApi.getSupervisi(filter))
const ofDay = ofPeriod(({ tanggal }: SupervisiRecord) => tanggal)

/** Where a server says no more of the people than their ids, the register of teachers names them. */
async function withNames(rows: SupervisiRecord[]) {
  if (rows.every(({ Guru, Supervisor, supervisor_id }) => Guru && (Supervisor || !supervisor_id))) return rows
  const teachers = await cache.fetchQuery(guruQueries.whole()).catch(orNone)
  const teacher = (id?: string | null) => teachers.find((one) => one.id === id)
  return rows.map((visit) => ({
    ...visit,
    Guru: visit.Guru ?? teacher(visit.guru_id),
    Supervisor: visit.Supervisor ?? teacher(visit.supervisor_id),
  }))
}

export const supervisiQueries = {
  list: (filter: VisitFilter) =>
    queryOptions({
      queryKey: ['supervisi', 'list', filter],
      meta: { shows: ['guru'] },
      queryFn: async () => withNames(await readAll(visits, filter, ofDay)),
    }),
  analytics: () => queryOptions({ queryKey: ['supervisi', 'analytics'], queryFn: kurikulumApi.getSupervisiAnalytics }),
  slots: (guruId: string, tanggal: string) =>
    queryOptions({
      queryKey: ['jadwal-kbm', 'supervision-slots', guruId, tanggal],
      queryFn: () => kurikulumApi.getSupervisiRecommendations(guruId, tanggal),
    }),
}
