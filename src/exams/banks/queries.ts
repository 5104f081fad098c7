import { queryOptions } from '@tanstack/react-query'

import { semesterQueries } from '@/academic/periods/queries'
import { cache } from '@/core/cache'
import { cbtApi } from '@/exams/api'
import { cbtQueries } from '@/exams/queries'
import { resolveCbtEventPeriod, type BankFilter } from '@/exams/rules'

type Filter = Pick<BankFilter, 'guru_id' | 'tahun_pelajaran_id' | 'semester_id'>

/** A bank keeps the semester in which it was written. An exam's papers may be older than the semester that sits them. */
async function banksOf({ guru_id, ...period }: Filter) {
  const [{ summary }, allSemesters] = await Promise.all([
    cache.fetchQuery(cbtQueries.events()),
    cache.fetchQuery(semesterQueries.whole()),
  ])
  const events = summary
    .flatMap((year) => year.events)
    .filter((activeEvent) => {
      const { effectiveTpId, effectiveSemId } = resolveCbtEventPeriod({ activeEvent, allSemesters })
      return effectiveTpId === period.tahun_pelajaran_id && effectiveSemId === period.semester_id
    })
  const filters: BankFilter[] = [period, ...events.map(({ id }) => ({ event_id: id }))]
  const lists = await Promise.all(filters.map((filter) => cbtApi.getBankSoalList({ guru_id, ...filter })))
  return [...new Map(lists.flat().map((bank) => [bank.id, bank])).values()]
}

/** The banks written in a semester, and those for its exams. */
export const periodBanksQuery = (filter: Filter) =>
  queryOptions({
    queryKey: ['bank-soal', 'period', filter],
    meta: { shows: ['soal-ujian', 'event-ujian', 'semester'] },
    queryFn: () => banksOf(filter),
  })
