/*
 * Builds the query options through which the homeroom desk reads assignments, officers, journal,
 * leave requests, warnings and its summary, and derives two answers from the assignments: the
 * options of a picker and a clash of appointments. Class, filter and page are part of the query
 * keys, so a change of one reads another cache entry. Officers, leave requests and warnings aren't
 * fetched for an empty class id, as `skipToken` then takes the place of their function.
 */
import { keepPreviousData, queryOptions, skipToken, useQuery } from '@tanstack/react-query'
import { useCallback } from 'react'

import { kelasQueries } from '@/academic/classes/queries'
import { allPages } from '@/core/lists'
import { chosen, optionsOf } from '@/core/records'
import { dashboardApi } from '@/dashboards/api'

import {
  getEwsPerKelasList,
  getJurnalWaliKelasList,
  getPermohonanIzinList,
  getPetugasOf,
  getWaliKelasStrukturList,
  type AssignmentFilter,
} from './api'
import { toWaliKelasOption, type WaliKelasAssignment, type WaliKelasValueKey } from './rules'

/**
 * Milliseconds: fresh for five minutes, and kept for fifteen once nothing on screen uses the data.
 */
const slow = { staleTime: 300_000, gcTime: 900_000 }

/** All homeroom assignments of the filter. */
export const assignmentsQuery = (filter: AssignmentFilter = {}, limit = 1000) =>
  queryOptions({
    queryKey: ['struktur', 'wali-kelas', filter, limit],
    meta: { shows: ['guru', 'kelas', 'tahun-pelajaran'] },
    queryFn: () => allPages((next) => getWaliKelasStrukturList(next.page, next.limit, '', filter), limit),
    staleTime: 300_000,
  })

type Choice = { onlyActive?: boolean; valueKey?: WaliKelasValueKey; tahunPelajaranId?: string; enabled?: boolean }

/** The homeroom teachers, for a picker. */
export function useWaliKelasOptions({
  onlyActive = true,
  valueKey = 'guru_id',
  tahunPelajaranId,
  enabled = true,
}: Choice = {}) {
  // TanStack Query runs `select` again when its identity changes, so a plain inline function would
  // rebuild the options at each render. This one changes with `valueKey` alone.
  const select = useCallback(
    (rawList: WaliKelasAssignment[]) => ({ rawList, options: rawList.map((raw) => toWaliKelasOption(raw, valueKey)) }),
    [valueKey],
  )
  // An empty year becomes undefined, which the hashed key leaves out: '' and no year share one
  // cache entry.
  const filter = { include_inactive: !onlyActive, tahun_pelajaran_id: tahunPelajaranId || undefined }
  return optionsOf(useQuery({ ...assignmentsQuery(filter), enabled, select }))
}

/**
 * Which other class a teacher leads in the same year, but for the assignment that is edited: the desk opens one alone. One
 * that has been closed since needs none.
 */
export function useOtherHomeroom(homeroom: Partial<Record<HomeroomId, string | null>>) {
  const { guruId, kelasId, tahunPelajaranId, edited } = homeroom
  // No `include_inactive` here, so this is another cache entry than the picker's, whose filter
  // spells it out as true or false.
  const filter = { tahun_pelajaran_id: tahunPelajaranId || undefined }
  const { data = [] } = useQuery({ ...assignmentsQuery(filter), enabled: !!guruId && !!kelasId })
  const { data: classes = [] } = useQuery({
    ...kelasQueries.whole({ is_active: true }),
    enabled: !!guruId && !!kelasId,
  })
  // If teacher g leads k1 and is now given k2, the active assignment to k1 matches; the one being
  // edited never does, nor one to k2 itself.
  const isOther = ({ id, is_active, Guru, kelas_id }: WaliKelasAssignment) =>
    is_active && id !== edited && Guru?.id === guruId && kelas_id !== kelasId
  // The search goes through the active classes, so with several matches the first in the order of
  // that list is named. While either list is loading, the answer is undefined, the same as for no
  // clash.
  return classes.find((kelas) => data.some((one) => isOther(one) && one.kelas_id === kelas.id))?.nama_kelas
}

type HomeroomId = 'guruId' | 'kelasId' | 'tahunPelajaranId' | 'edited'

export const petugasQuery = (kelasId: string) =>
  queryOptions({
    queryKey: ['struktur', 'petugas', kelasId],
    meta: { shows: ['siswa'] },
    queryFn: kelasId ? () => getPetugasOf(kelasId) : skipToken,
  })

export const walasStatsQuery = (period: { tahun_pelajaran_id?: string; semester_id?: string }) =>
  queryOptions({
    queryKey: ['walas-dashboard', period],
    meta: {
      shows: [
        'siswa',
        'struktur',
        'permohonan-izin',
        'attendance-recap',
        'walas-jurnal',
        'violation',
        'achievement',
        'bpbk',
        'nilai',
      ],
    },
    queryFn: async () => {
      const stats = await dashboardApi.getWalasStats(chosen(period))
      // `??` falls back to the class's own count only when the summary has none; a count of 0
      // stays 0.
      return { ...stats, totalSiswa: stats.totalSiswa ?? stats.kelasInfo?.totalSiswa }
    },
  })

/**
 * While another page or search loads, the former rows stay as placeholder data, so the table
 * doesn't empty in between.
 */
export const jurnalQuery = (
  kelasId: string,
  { page, limit, search }: { page: number; limit: number; search: string },
) =>
  queryOptions({
    queryKey: ['walas-jurnal', kelasId, page, limit, search],
    queryFn: () => getJurnalWaliKelasList(page, limit, search, kelasId),
    placeholderData: keepPreviousData,
  })

export const izinQuery = (kelasId: string, status: string) =>
  queryOptions({
    queryKey: ['permohonan-izin', 'walas', kelasId, status],
    queryFn: kelasId ? () => getPermohonanIzinList(status, kelasId) : skipToken,
    ...slow,
  })

/**
 * The cache holds the raw entries; `useEarlyWarning` shapes them on reading.
 */
export const ewsQuery = (kelasId: string) =>
  queryOptions({
    queryKey: ['walas-ews', kelasId],
    meta: { shows: ['permohonan-izin', 'attendance-recap', 'siswa'] },
    queryFn: kelasId ? () => getEwsPerKelasList(kelasId) : skipToken,
    ...slow,
  })
