/*
 * Defines how the graduation screens read and cache their data, joining the calls in `api` to
 * query keys and refresh rules. The first element of a key names the kind of data, and the hooks
 * in `writes` list those same names, so renaming one here means renaming it there. What changes
 * during clearance has a `staleTime` of 0 and is read again whenever a screen mounts.
 */
import { queryOptions } from '@tanstack/react-query'

import { clearanceBastApi, dknApi } from './api'
import type { DknFilter } from './rules'

export const dknQueryKeys = {
  all: ['correspondence', 'dkn'] as const,
  matriks: (filter: DknFilter) => ['correspondence', 'dkn', 'matriks', filter] as const,
  arsip: (filter: DknFilter) => ['correspondence', 'dkn', 'arsip', filter] as const,
}

export const dknQueries = {
  matriks: (filter: DknFilter) =>
    queryOptions({
      queryKey: dknQueryKeys.matriks(filter),
      // A query function may not resolve to undefined, so a missing matrix becomes null.
      queryFn: async () => (await dknApi.getMatriks(filter)).data ?? null,
      meta: { shows: ['siswa', 'nilai', 'sekolah', 'struktur', 'guru'] }, // it names who signs
    }),
  arsip: (filter: DknFilter) =>
    queryOptions({
      queryKey: dknQueryKeys.arsip(filter),
      queryFn: () => dknApi.getArsip(filter),
      meta: { shows: ['surat-keluar'] },
    }),
}

/**
 * The same string stands in `writes` and `kinds`; the three must agree.
 */
const family = 'correspondence-bast-ijazah'

export const clearanceBastQueryKeys = {
  all: [family] as const,
  statusClearance: (siswaId: string) => [family, 'clearance', siswaId] as const,
  // Undefined fields drop out when the key is hashed, so the register without a year has one cache
  // entry.
  bukuEkspedisi: (filter: { tahunPelajaranId?: string }) => [family, 'buku-ekspedisi', filter] as const,
}

export const clearanceQueries = {
  status: (siswaId: string) =>
    queryOptions({
      queryKey: clearanceBastQueryKeys.statusClearance(siswaId),
      queryFn: async () => (await clearanceBastApi.getStatusClearance(siswaId)).data,
      staleTime: 0, // other units tick their posts meanwhile
    }),
  // Its key stands outside `family`, so whatever refreshes `family` does not reach it.
  // `useUpdateClearance` therefore names it separately.
  letter: (siswa_id: string) =>
    queryOptions({
      queryKey: ['preview-bebas-administrasi', siswa_id],
      queryFn: async () => (await clearanceBastApi.previewBebasAdministrasi({ siswa_id })).data,
      staleTime: 0,
    }),
  handover: (siswa_id: string) =>
    queryOptions({
      queryKey: [family, 'bast', siswa_id],
      queryFn: async () => (await clearanceBastApi.previewBast({ siswa_id })).data,
      staleTime: 0,
    }),
  register: (tahunPelajaranId?: string) =>
    queryOptions({
      queryKey: clearanceBastQueryKeys.bukuEkspedisi({ tahunPelajaranId }),
      queryFn: async () => (await clearanceBastApi.getBukuEkspedisi({ tahun_pelajaran_id: tahunPelajaranId })).data,
      // It names who signs, and a deleted letter takes its handover back.
      meta: { shows: ['siswa', 'sekolah', 'struktur', 'guru', 'surat-keluar'] },
    }),
}
