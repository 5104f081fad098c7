import { queryOptions } from '@tanstack/react-query'

import { semesterQueries } from '@/academic/periods/queries'
import { cache } from '@/core/cache'
import { orNull } from '@/core/request'
import { cbtApi } from '@/exams/api'
import { cbtQueries } from '@/exams/queries'
import { resolveCbtEventPeriod, type BankFilter, type BankSoal } from '@/exams/rules'

type Filter = Pick<BankFilter, 'guru_id' | 'tahun_pelajaran_id' | 'semester_id'>

/** Banks that were sat in a period: tests are often written in the holidays before, or used again. */
async function satIn({ guru_id, ...period }: Filter) {
  const sessions = await cache.fetchQuery(cbtQueries.sessions({ ...period, guru_id }))
  // A teacher's classes may also have sat a colleague's.
  const isOwn = (bank: BankSoal) =>
    !guru_id || bank.guru_id === guru_id || bank.Kontributor?.some((one) => one.guru_id === guru_id)
  return new Set(sessions.flatMap(({ BankSoal: bank }) => (bank && isOwn(bank) ? bank.id : [])))
}

/** A bank keeps the semester in which it was written. What is sat may be older than the semester that sits it. */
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
  const [sat, ...lists] = await Promise.all([
    satIn({ guru_id, ...period }),
    ...filters.map((filter) => cbtApi.getBankSoalList({ guru_id, ...filter })),
  ])
  const banks = new Map(lists.flat().map((bank) => [bank.id, bank]))
  // One of them may have been deleted since.
  const older = await Promise.all(
    [...sat].filter((id) => !banks.has(id)).map((id) => cbtApi.getBankSoalById(id).catch(orNull)),
  )
  return [...banks.values(), ...older.filter((bank) => bank !== null)]
}

/** The banks written in a semester, and those that are sat in it. */
export const periodBanksQuery = (filter: Filter) =>
  queryOptions({
    queryKey: ['bank-soal', 'period', filter],
    meta: { shows: ['soal-ujian', 'event-ujian', 'jadwal-ujian', 'semester'] },
    queryFn: () => banksOf(filter),
  })
