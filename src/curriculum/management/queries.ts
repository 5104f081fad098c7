/*
 * Describes how curriculum data is read and cached: teaching load, structure, standards,
 * supervision and teacher evaluation. Each filter is part of its query key, so every period or
 * choice has a cache entry of its own. Some queries also name, under meta.shows, the other kinds
 * of data that appear in their rows. The one hook here builds picker options on top of the
 * structure query.
 */
import { queryOptions, useQuery } from '@tanstack/react-query'

import type { EvaluasiFilter } from '@/curriculum/evaluation/rules'

import { kurikulumApi } from './api'
import { strukturOptionsOf, type StrukturFilter } from './rules'

export const bebanGuruQueries = {
  list: (period: { tahun_pelajaran_id?: string; semester_id?: string } = {}) =>
    queryOptions({
      queryKey: ['beban-guru', period],
      meta: { shows: ['semester', 'mapel', 'guru', 'guru-mapel', 'struktur'] },
      queryFn: () => kurikulumApi.getBebanMengajar(period),
    }),
}

/**
 * The whole filter is in the key, limit included, so the same year read with another limit is
 * cached apart.
 */
export const strukturKurikulumQuery = (filter: StrukturFilter) =>
  queryOptions({
    queryKey: ['kurikulum-struktur', filter],
    meta: { shows: ['mapel', 'jurusan'] },
    queryFn: () => kurikulumApi.getStruktur(filter),
  })

type StrukturChoice = { tahunPelajaranId?: string; tingkat?: number; jurusanId?: string; enabled?: boolean }

/** The subjects that a grade is taught, for a picker. */
export function useStrukturKurikulumOptions({
  tahunPelajaranId,
  tingkat,
  jurusanId,
  enabled = true,
}: StrukturChoice = {}) {
  // One filter serves twice: it shapes the request, and it is handed to strukturOptionsOf along
  // with the rows.
  const filter = { tahun_pelajaran_id: tahunPelajaranId, tingkat, jurusan_id: jurusanId, limit: 500 }
  // Overrides the freshness for pickers only: 300,000 ms keeps the rows fresh for five minutes.
  // When disabled with nothing cached, the options are made from an empty list.
  const query = useQuery({ ...strukturKurikulumQuery(filter), staleTime: 300_000, enabled })
  // The named fields come after the spread, so they win over options of the same name.
  return { ...strukturOptionsOf(query.data ?? [], filter), isLoading: query.isLoading, refetch: query.refetch, query }
}

export const standardsQuery = (jenjang: string) =>
  queryOptions({
    queryKey: ['kurikulum-standards', jenjang],
    queryFn: () => kurikulumApi.getStandardReferences(jenjang),
    staleTime: 600_000,
  })

/**
 * The list and the analytics share the first part of their key, so one invalidation of 'supervisi'
 * reaches both. The slots sit under 'jadwal-kbm' and follow the timetable's key instead.
 */
export const supervisiQueries = {
  list: (filter: { tahun_pelajaran_id?: string; semester_id?: string; guru_id?: string }) =>
    queryOptions({
      queryKey: ['supervisi', 'list', filter],
      meta: { shows: ['guru'] },
      queryFn: () => kurikulumApi.getSupervisi(filter),
    }),
  analytics: () => queryOptions({ queryKey: ['supervisi', 'analytics'], queryFn: kurikulumApi.getSupervisiAnalytics }),
  slots: (guruId: string, tanggal: string) =>
    queryOptions({
      queryKey: ['jadwal-kbm', 'supervision-slots', guruId, tanggal],
      queryFn: () => kurikulumApi.getSupervisiRecommendations(guruId, tanggal),
    }),
}

const evaluated = { shows: ['guru', 'guru-mapel', 'supervisi', 'perangkat-ajar', 'sesi'] } as const

export const evaluasiQueries = {
  list: (filter: EvaluasiFilter) =>
    queryOptions({
      queryKey: ['evaluasi-kinerja-guru', 'list', filter],
      meta: evaluated,
      queryFn: () => kurikulumApi.getEvaluasiKinerja(filter),
    }),
  // Teacher and period are both in the key, so two semesters of one teacher do not overwrite each
  // other.
  detail: (guruId: string, period: EvaluasiFilter) =>
    queryOptions({
      queryKey: ['evaluasi-kinerja-guru', 'detail', guruId, period],
      meta: evaluated,
      queryFn: () => kurikulumApi.getEvaluasiKinerjaGuruDetail(guruId, period),
    }),
}
