import { queryOptions, skipToken, useQuery } from '@tanstack/react-query'
import { useMemo } from 'react'

import { kelasQueries } from '@/academic/classes/queries'
import { isOffered } from '@/academic/classes/rules'
import { semesterQueries } from '@/academic/periods/queries'
import { cache } from '@/core/cache'
import { myTenantQuery, tenantApi } from '@/core/tenant'
import { getTenantToday } from '@/core/time'

import { jadwalApi, type JadwalFilter, type MyJadwalFilter } from './api'
import { isInWeek, lessonHoursOf, type JadwalKegiatan } from './rules'

const meta = { shows: ['kelas', 'mapel', 'guru', 'guru-mapel', 'semester'] } as const

const isOpen = isOffered({ onlyActive: true })
type Taught = { kelas_id?: string | null; semester_id?: string | null }

/**
 * Without those of classes that have been closed within the running semester: they keep their lessons and teachers for
 * what is told of their past, but nobody is taught there any more. An earlier semester stays as it was.
 */
export async function stillTaught<Row extends Taught>(read: Promise<Row[]>, semesterId?: string) {
  const lists = Promise.all([
    cache.fetchQuery(kelasQueries.whole({ is_active: false })),
    cache.fetchQuery(semesterQueries.whole()),
  ]).catch(() => undefined)
  const [rows, known] = await Promise.all([read, lists])
  if (!known) return rows
  const [classes, semesters] = known
  const closed = new Set(classes.filter((kelas) => !isOpen(kelas)).map(({ id }) => id))
  const isOver = (id?: string | null) => semesters.some((one) => one.id === id && !one.is_active)
  return rows.filter(({ kelas_id, semester_id }) => !closed.has(kelas_id ?? '') || isOver(semester_id ?? semesterId))
}

export const jadwalQueries = {
  /** The timetable as it is taught; that of one class also if it has been closed. */
  list: (filter: JadwalFilter = {}) =>
    queryOptions({
      queryKey: ['jadwal-kbm', filter],
      meta,
      queryFn: () => {
        const rows = jadwalApi.getJadwalKBM(filter)
        return filter.kelas_id ? rows : stillTaught(rows, filter.semester_id)
      },
    }),
  /** The lessons of the signed-in teacher, or of the signed-in student's class. */
  my: (filter: MyJadwalFilter = {}) =>
    queryOptions({ queryKey: ['jadwal-kbm', 'my', filter], meta, queryFn: () => jadwalApi.getMyJadwalKBM(filter) }),
  /** The same as they are taught now, without classes that have been closed. */
  myWeek: (filter: MyJadwalFilter = {}) =>
    queryOptions({
      queryKey: ['jadwal-kbm', 'my-week', filter],
      meta,
      queryFn: () => stillTaught(jadwalApi.getMyJadwalKBM(filter), filter.semester_id),
    }),
  /** The active activities; with `{}`, all. */
  kegiatan: ({ aktif }: { aktif?: boolean } = { aktif: true }) =>
    queryOptions({
      queryKey: ['jadwal-kegiatan', 'list', aktif],
      // A schedule bears the name of its type, also when that is given another.
      meta: { shows: ['jenis-kegiatan'] },
      queryFn: () => jadwalApi.getJadwalKegiatan({ aktif }),
      staleTime: 300_000,
    }),
  policySummary: () =>
    queryOptions({
      queryKey: ['jadwal-kegiatan', 'policy-summary'],
      meta: { shows: ['struktur', 'jenis-kegiatan'] },
      queryFn: jadwalApi.getJadwalKegiatanPolicySummary,
      staleTime: 30_000,
    }),
}

/** The school's whole record, as those read it who change or print it. */
export const schoolRecordQuery = (id: string | null | undefined) =>
  queryOptions({
    queryKey: ['my-tenant', id],
    meta: { shows: ['sekolah'] },
    queryFn: id ? async () => (await tenantApi.getTenantById(id)).data : skipToken,
  })

/** The school's lesson hours: `null` where it has set none. */
export const useLessonHours = () => useQuery({ ...myTenantQuery(), select: lessonHoursOf })

const none: JadwalKegiatan[] = []

/** `pembiasaanList` holds the activities of every category that are held now or later. */
export function useJadwalKegiatan(params: { aktif?: boolean } = {}) {
  const query = useQuery(jadwalQueries.kegiatan(params))
  const rawList = query.data ?? none
  const today = getTenantToday()
  const pembiasaanList = useMemo(() => rawList.filter((one) => isInWeek(one, today)), [rawList, today])
  const { data, isLoading, isError, refetch } = query
  return { data, rawList, pembiasaanList, isLoading, isError, refetch, query }
}
