import { queryOptions, skipToken, useQuery } from '@tanstack/react-query'
import { useCallback } from 'react'

import { kelasQueries, useKelasOptions } from '@/academic/classes/queries'
import { cache } from '@/core/cache'
import { useLiveQuery } from '@/core/live'
import { inOnePage, readAll } from '@/core/narrowing'
import { naturalCompare } from '@/core/order'
import { optionsOf, toOptions } from '@/core/records'
import { useRoleFlags } from '@/core/rights'
import { fetchAttendancePlacements, hubinApi, loadKunjunganPlacements } from '@/internship/api'
import { cleanRecapRow, type PklRecapRow } from '@/internship/recap/rules'
import { guruQueries } from '@/teachers/queries'

import { classIdOf, majorIdOf, studentNameOf, supervisorIdOf, type Penempatan, type PlacementScope } from './rules'

const meta = { shows: ['absensi-pkl', 'mitra', 'siswa', 'guru'] } as const

/** `search` finds a student by NIS or name. */
type Scope = PlacementScope & { search?: string }

const reads = {
  list: (scope: Scope) => hubinApi.getPenempatan({ ...scope, limit: 200 }),
  attendance: fetchAttendancePlacements,
  visits: loadKunjunganPlacements,
}

/** Lists and papers name the interns by the alphabet, whatever the server's order. */
const byName = (a: Penempatan, b: Penempatan) => naturalCompare(studentNameOf(a), studentNameOf(b))

type RecapFilter = PlacementScope & { bulan: string }

const recap = inOnePage(async (filter: RecapFilter) =>
  (await hubinApi.getRekapBulananPkl<Partial<PklRecapRow>>(filter)).map(cleanRecapRow),
)

/** A recap's rows name their class, but not its id. */
const inClasses = (field: 'id' | 'jurusan_id') => async (wanted: string) => {
  const classes = (await cache.fetchQuery(kelasQueries.whole())).filter((kelas) => kelas[field] === wanted)
  return (row: PklRecapRow) => classes.some(({ nama_kelas }) => nama_kelas === row.nama_kelas)
}

export const pklQueries = {
  placements: (use: keyof typeof reads, scope: Scope) =>
    queryOptions({
      queryKey: ['penempatan-pkl', use, scope],
      queryFn: async () => (await reads[use](scope)).toSorted(byName),
      meta,
    }),
  mine: () => queryOptions({ queryKey: ['penempatan-pkl', 'me'], queryFn: hubinApi.getMyPenempatan, meta }),
  days: (placementId?: string) =>
    queryOptions({
      queryKey: ['absensi-pkl', 'days', placementId],
      queryFn: placementId ? () => hubinApi.getAbsensi(placementId) : skipToken,
    }),
  /** `bulan` is `2026-12`. */
  recap: (filter: RecapFilter) =>
    queryOptions({
      queryKey: ['absensi-pkl', 'rekap-bulanan', filter],
      queryFn: () => readAll(recap, filter, { kelas_id: inClasses('id'), jurusan_id: inClasses('jurusan_id') }),
      meta: { shows: ['penempatan-pkl'] },
    }),
}

type Owners = Partial<Record<'majorId' | 'classId' | 'supervisorId', string | null>>

const ownersOf = (row: Penempatan): Owners => ({
  majorId: majorIdOf(row),
  classId: classIdOf(row),
  supervisorId: supervisorIdOf(row),
})

/** Has to do with the whole school's interns. */
export const isOfOffice = (is: ReturnType<typeof useRoleFlags>) =>
  is.isAdmin || is.isKepsek || is.isKurikulum || is.isKesiswaan || is.isBpbk || is.isBkk || is.isTU

/**
 * Some servers tell a head of programme of other majors, too. Those whom the teacher supervises, or has in the own class,
 * are meant as well.
 */
function useOwnMajors<Row>(ownersIn: (row: Row) => Owners) {
  const flags = useRoleFlags()
  return useCallback(
    (rows: Row[]) => {
      const { isKaprog, kaprogUnitIds, walikelasKelasIds, activeGuruId } = flags
      const isOfMajor = ({ majorId }: Owners) => kaprogUnitIds.includes(majorId ?? '')
      // Where no intern is of them, the server may name the majors otherwise.
      if (!isKaprog || isOfOffice(flags) || flags.can('hubin.pkl.manage') || !rows.map(ownersIn).some(isOfMajor))
        return rows
      return rows.filter((row) => {
        const { majorId, classId, supervisorId } = ownersIn(row)
        return (
          !majorId ||
          isOfMajor({ majorId }) ||
          supervisorId === activeGuruId ||
          walikelasKelasIds.includes(classId ?? '')
        )
      })
    },
    [flags, ownersIn],
  )
}

/** Hundreds check in within minutes: the list follows them at a walk. */
export const usePlacements = (use: keyof typeof reads, scope: Scope, enabled = true) =>
  useLiveQuery(
    { ...pklQueries.placements(use, scope), enabled, select: useOwnMajors(ownersOf) },
    { shortestPause: 30_000 },
  )

export function usePklRecap(filter: RecapFilter) {
  const { isKaprog } = useRoleFlags()
  const { rawList, isLoading } = useKelasOptions({ onlyActive: false, enabled: isKaprog })
  const ownersIn = useCallback(
    ({ nama_kelas, pembimbing_id }: PklRecapRow) => {
      const kelas = rawList.find((one) => one.nama_kelas === nama_kelas)
      return { majorId: kelas?.jurusan_id, classId: kelas?.id, supervisorId: pembimbing_id }
    },
    [rawList],
  )
  return useQuery({ ...pklQueries.recap(filter), enabled: !isLoading, select: useOwnMajors(ownersIn) })
}

export const usePembimbingPklOptions = () =>
  optionsOf(
    useQuery({
      ...guruQueries.whole({ jenis_ptk: 'PENDIDIK', limit: 500 }),
      staleTime: 600_000,
      select: (teachers) =>
        toOptions(teachers, ({ nama_guru, nip }) => `${nama_guru || 'Guru'}${nip ? ` (NIP. ${nip})` : ''}`),
    }),
  )
