import { keepPreviousData, queryOptions } from '@tanstack/react-query'

import { mapelQueries } from '@/academic/subjects/queries'
import { cache } from '@/core/cache'
import { orNone } from '@/core/request'

import { bukuIndukApi } from './api'
import { subjectOf, type BukuIndukFilter, type BukuIndukRecord } from './rules'

const meta = { shows: ['siswa', 'kelas'] } as const

/** Some servers tell the subject of a grade by its id alone. */
async function withSubjects(record: BukuIndukRecord | null) {
  const terms = record?.SiswaAkademik ?? []
  const isNamed = terms.every(
    ({ NilaiSiswa }) => NilaiSiswa?.every((grade) => subjectOf(grade) || !grade.mapel_id) ?? true,
  )
  if (!record || isNamed) return record
  const subjects = await cache.fetchQuery(mapelQueries.whole()).catch(orNone)
  const names = new Map(subjects.map(({ id, nama_mapel }) => [id, nama_mapel]))
  const SiswaAkademik = terms.map((term) => ({
    ...term,
    NilaiSiswa: term.NilaiSiswa?.map((grade) => ({
      ...grade,
      nama_mapel: subjectOf(grade) || names.get(grade.mapel_id ?? ''),
    })),
  }))
  return { ...record, SiswaAkademik }
}

export const bukuIndukQueries = {
  page: (book: 'list' | 'klapper', filter: BukuIndukFilter) =>
    queryOptions({
      queryKey: ['buku-induk', book, filter],
      queryFn: () => (book === 'list' ? bukuIndukApi.getList : bukuIndukApi.getKlapper)(filter),
      meta,
      staleTime: 180_000,
      placeholderData: keepPreviousData,
    }),
  /** Everybody whom the filter finds, for the printed index. */
  wholeKlapper: (filter: BukuIndukFilter) =>
    queryOptions({
      queryKey: ['buku-induk', 'klapper', 'whole', { ...filter, page: 1 }],
      queryFn: () => bukuIndukApi.getWholeKlapper(filter),
      meta,
    }),
  detail: (id: string) =>
    queryOptions({
      queryKey: ['buku-induk', 'detail', id],
      queryFn: async () => withSubjects(await bukuIndukApi.getDetail(id)),
      meta,
      staleTime: 0, // whoever has just corrected a grade prints it
    }),
}
