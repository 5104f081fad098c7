import { kelasQueries } from '@/academic/classes/queries'
import { semesterQueries, tahunPelajaranQueries } from '@/academic/periods/queries'
import { isFirstHalf, schoolYearOfMonth } from '@/academic/periods/rules'
import { cache } from '@/core/cache'
import { allPages } from '@/core/lists'
import { chosen, pageOf, type ListFilter } from '@/core/records'
import type { List } from '@/core/request'
import { mentions } from '@/core/search'

import { OPEN, type StudentBrief } from './rules'

// Each server knows some of the filters of these lists, and sends everybody's records for one that it does not know.

type Dated = Partial<Record<`tanggal${'' | '_kasus' | '_pemanggilan' | '_rujukan'}`, string>>
type About = Dated & { Siswa?: StudentBrief | null; KasusBK?: { Siswa?: StudentBrief | null } | null }

const dayOf = (row: About) =>
  (row.tanggal ?? row.tanggal_kasus ?? row.tanggal_pemanggilan ?? row.tanggal_rujukan)?.slice(0, 10)

const classOf = ({ Siswa, KasusBK }: About) => (Siswa ?? KasusBK?.Siswa)?.Kelas?.nama_kelas

const textsIn = (value: unknown, field = ''): string[] =>
  typeof value === 'string'
    ? [/(^|_)id$|foto/.test(field) ? '' : value]
    : Object.entries(value ?? {}).flatMap(([name, inner]) => textsIn(inner, name))

/** Whether a day lies in a school year or semester, by their names: not every school has entered their dates. */
async function periodTest({ id, tahun_pelajaran_id }: { id?: string; tahun_pelajaran_id?: string }) {
  const semester = id && (await cache.fetchQuery(semesterQueries.whole())).find((one) => one.id === id)
  const yearId = semester ? semester.tahun_pelajaran_id : tahun_pelajaran_id
  const year = (await cache.fetchQuery(tahunPelajaranQueries.whole())).find((one) => one.id === yearId)
  return (day?: string) =>
    !day ||
    !year ||
    (schoolYearOfMonth(day) === year.tahun &&
      (!semester || isFirstHalf(semester.nama_semester) === day.slice(5, 7) >= '07'))
}

/** Those that one filter asks for, as far as the records themselves tell. */
async function fitting<Row extends About>(rows: Row[], name: string, wanted: string): Promise<Row[]> {
  if (name === 'search') {
    const words = wanted.trim().split(/\s+/)
    return rows.filter((row) => words.every((word) => mentions(word, ...textsIn(row))))
  }
  if (name === 'startDate') return rows.filter((row) => (dayOf(row) ?? wanted) >= wanted)
  if (name === 'endDate') return rows.filter((row) => (dayOf(row) ?? wanted) <= wanted)
  if (name === 'semester_id' || name === 'tahun_pelajaran_id') {
    const isAsked = await periodTest(name === 'semester_id' ? { id: wanted } : { tahun_pelajaran_id: wanted })
    return rows.filter((row) => isAsked(dayOf(row)))
  }
  if (name === 'kelas_id') {
    if (new Set(rows.map(classOf)).size < 2) return rows
    const kelas = (await cache.fetchQuery(kelasQueries.whole())).find(({ id }) => id === wanted)
    return kelas ? rows.filter((row) => [undefined, kelas.nama_kelas].includes(classOf(row))) : rows
  }
  if (wanted === OPEN) return rows
  return rows.filter((row) => [undefined, '', wanted].includes(row[name as keyof Row] as string | undefined))
}

type Read<Row, Filter> = (filter: Filter) => Promise<List<Row>>

/** Page, limit and flags are none. */
const choicesOf = (filter: ListFilter) =>
  Object.entries(chosen(filter)).filter((choice): choice is [string, string] => typeof choice[1] === 'string')

/**
 * Those of the rows that a filter asks for. A server whose `total` is no smaller than without one of its choices does not
 * know that one.
 */
export async function narrowed<Row extends object, Filter extends ListFilter>(
  rows: Row[],
  total: number,
  read: Read<Row, Filter>,
  filter: Filter,
) {
  let found = rows
  for (const [name, wanted] of choicesOf(filter)) {
    const asked = await fitting(found, name, wanted)
    if (asked.length === found.length) continue
    const without = await read({ limit: 200, ...filter, page: 1, [name]: undefined })
    if (without.total <= total) found = asked
  }
  return found
}

/** All records that a filter asks for. */
export async function readAll<Row extends object, Filter extends ListFilter>(read: Read<Row, Filter>, filter: Filter) {
  const rows = await allPages((page) => read({ limit: 200, ...filter, page }))
  return narrowed(rows, rows.length, read, filter)
}

/** One page of them: the server's own, unless it holds others. */
export async function readPage<Row extends object, Filter extends ListFilter>(read: Read<Row, Filter>, filter: Filter) {
  const answer = await read(filter)
  for (const [name, wanted] of choicesOf(filter)) {
    if ((await fitting(answer.rows, name, wanted)).length === answer.rows.length) continue
    const { page = 1, limit = 10, ...choices } = filter
    return pageOf<Row>({ page, limit })(await readAll(read, choices as Filter))
  }
  return answer
}
