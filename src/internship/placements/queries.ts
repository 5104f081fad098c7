/*
 * Describes how placements, attendance days and the monthly recap are fetched and cached, and
 * offers hooks for the placement list and the choice of supervisors. A key begins with the kind of
 * data and ends with what narrows it, so each filter has its own cache entry. Placement lists are
 * sorted before they are cached.
 */
import { queryOptions, skipToken, useQuery } from '@tanstack/react-query'

import { useLiveQuery } from '@/core/live'
import { naturalCompare } from '@/core/order'
import { optionsOf, toOptions } from '@/core/records'
import { fetchAttendancePlacements, hubinApi, loadKunjunganPlacements } from '@/internship/api'
import { cleanRecapRow, type PklRecapRow } from '@/internship/recap/rules'
import { guruQueries } from '@/teachers/queries'

import { studentNameOf, type Penempatan, type PlacementScope } from './rules'

const meta = { shows: ['absensi-pkl', 'mitra', 'siswa', 'guru'] } as const

/** `search` finds a student by NIS or name. */
type Scope = PlacementScope & { search?: string }

/**
 * The name chosen here is also part of the query key, so the three answers do not overwrite each
 * other.
 */
const reads = {
  list: (scope: Scope) => hubinApi.getPenempatan(scope),
  attendance: fetchAttendancePlacements,
  visits: loadKunjunganPlacements,
}

/** Lists and papers name the interns by the alphabet. */
const byName = (a: Penempatan, b: Penempatan) => naturalCompare(studentNameOf(a), studentNameOf(b))

type RecapFilter = PlacementScope & { bulan: string }

export const pklQueries = {
  placements: (use: keyof typeof reads, scope: Scope) =>
    queryOptions({
      queryKey: ['penempatan-pkl', use, scope],
      // `toSorted` leaves the fetched list itself unchanged.
      queryFn: async () => (await reads[use](scope)).toSorted(byName),
      meta,
    }),
  mine: () => queryOptions({ queryKey: ['penempatan-pkl', 'me'], queryFn: hubinApi.getMyPenempatan, meta }),
  // Without an id, `skipToken` keeps the query from running.
  days: (placementId?: string) =>
    queryOptions({
      queryKey: ['absensi-pkl', 'days', placementId],
      queryFn: placementId ? () => hubinApi.getAbsensi(placementId) : skipToken,
    }),
  /** `bulan` is `2026-12`. */
  recap: (filter: RecapFilter) =>
    queryOptions({
      queryKey: ['absensi-pkl', 'rekap-bulanan', filter],
      // Fields may be missing in the answer, so each row passes through `cleanRecapRow` before it
      // is cached.
      queryFn: async () => (await hubinApi.getRekapBulananPkl<Partial<PklRecapRow>>(filter)).map(cleanRecapRow),
      meta: { shows: ['penempatan-pkl'] },
    }),
}

/** Hundreds check in within minutes: the list follows them at a walk. */
export const usePlacements = (use: keyof typeof reads, scope: Scope, enabled = true) =>
  useLiveQuery({ ...pklQueries.placements(use, scope), enabled }, { shortestPause: 30_000 })

export const usePembimbingPklOptions = () =>
  optionsOf(
    useQuery({
      ...guruQueries.whole({ jenis_ptk: 'PENDIDIK', limit: 500 }),
      staleTime: 600_000,
      // The cache keeps the whole teachers; only this hook's result is turned into options.
      select: (teachers) =>
        toOptions(teachers, ({ nama_guru, nip }) => `${nama_guru || 'Guru'}${nip ? ` (NIP. ${nip})` : ''}`),
    }),
  )
