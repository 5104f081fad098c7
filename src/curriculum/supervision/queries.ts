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

type Person = SupervisiRecord['Guru']

/** Where a server tells no more of the people than their ids or names, the register has what the minutes say of them. */
async function withPeople(rows: SupervisiRecord[]) {
  const isTold = (person: Person) => person?.nip !== undefined
  if (rows.every(({ Guru, Supervisor, supervisor_id }) => isTold(Guru) && (isTold(Supervisor) || !supervisor_id)))
    return rows
  const teachers = await cache.fetchQuery(guruQueries.whole()).catch(orNone)
  const whole = (person: Person, id?: string | null) =>
    isTold(person) ? person : (teachers.find((one) => one.id === id) ?? person)
  return rows.map((visit) => ({
    ...visit,
    Guru: whole(visit.Guru, visit.guru_id),
    Supervisor: whole(visit.Supervisor, visit.supervisor_id),
  }))
}

export const supervisiQueries = {
  list: (filter: VisitFilter) =>
    queryOptions({
      queryKey: ['supervisi', 'list', filter],
      meta: { shows: ['guru'] },
      queryFn: async () => {
        const found = await readAll(visits, filter, ofDay)
        return withPeople(found.sort((a, b) => b.tanggal.localeCompare(a.tanggal)))
      },
    }),
  analytics: () => queryOptions({ queryKey: ['supervisi', 'analytics'], queryFn: kurikulumApi.getSupervisiAnalytics }),
  slots: (guruId: string, tanggal: string) =>
    queryOptions({
      queryKey: ['jadwal-kbm', 'supervision-slots', guruId, tanggal],
      queryFn: () => kurikulumApi.getSupervisiRecommendations(guruId, tanggal),
    }),
}
