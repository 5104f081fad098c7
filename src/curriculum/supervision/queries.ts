/*
 * Describes how visits, their figures and the free slots for a visit are read and cached. The list
 * passes through a step that fills in missing people from the teachers' register before it is
 * cached.
 */
import { queryOptions } from '@tanstack/react-query'

import { cache } from '@/core/cache'
import { orNone } from '@/core/request'
import { kurikulumApi } from '@/curriculum/api'
import { guruQueries } from '@/teachers/queries'

import type { SupervisiRecord } from './rules'

/** A visit may tell no more of its people than their ids: then the register has what the minutes say of them. */
async function withPeople(rows: SupervisiRecord[]) {
  // An empty list passes too, and the register is not read. A visit without a supervisor id lacks
  // nobody.
  if (rows.every(({ Guru, Supervisor, supervisor_id }) => Guru && (Supervisor || !supervisor_id))) return rows
  const teachers = await cache.fetchQuery(guruQueries.whole()).catch(orNone)
  const personOf = (guru_id?: string | null) => teachers.find(({ id }) => id === guru_id)
  return rows.map((visit) => ({
    ...visit,
    Guru: visit.Guru ?? personOf(visit.guru_id),
    Supervisor: visit.Supervisor ?? personOf(visit.supervisor_id),
  }))
}

export const supervisiQueries = {
  whole: () =>
    queryOptions({
      queryKey: ['supervisi', 'whole'],
      meta: { shows: ['guru'] },
      // Newest first: the dates are compared as text, which works for year-first dates. `toSorted`
      // sorts a copy.
      queryFn: async () =>
        withPeople((await kurikulumApi.getSupervisi()).toSorted((a, b) => b.tanggal.localeCompare(a.tanggal))),
    }),
  analytics: () => queryOptions({ queryKey: ['supervisi', 'analytics'], queryFn: kurikulumApi.getSupervisiAnalytics }),
  // Teacher and date are both in the key, so each pair has its own cached answer.
  slots: (guruId: string, tanggal: string) =>
    queryOptions({
      queryKey: ['jadwal-kbm', 'supervision-slots', guruId, tanggal],
      queryFn: () => kurikulumApi.getSupervisiRecommendations(guruId, tanggal),
    }),
}
