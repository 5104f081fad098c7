import { queryOptions } from '@tanstack/react-query'

import { kelasQueries } from '@/academic/classes/queries'
import { tahunPelajaranQueries } from '@/academic/periods/queries'
import { cache } from '@/core/cache'
import { chosen } from '@/core/records'
import { orNone } from '@/core/request'
import { dashboardApi } from '@/dashboards/api'
import { kesiswaanQueries } from '@/student-affairs/queries'
import { siswaQueries } from '@/students/queries'

import type { KaprogStats } from './rules'

/** Without a major, the one that the user heads. */
export const kaprogStatsQuery = (
  filter: Partial<Record<'jurusan_id' | 'tahun_pelajaran_id' | 'semester_id', string>>,
) =>
  queryOptions({
    queryKey: ['kaprog-stats', filter],
    meta: {
      shows: [
        'penempatan-pkl',
        'deskripsi-tp',
        'violation',
        'siswa',
        'sarpras-assets',
        'sarpras-loans',
        'attendance-recap',
      ],
    },
    queryFn: () => dashboardApi.getKaprogStats<KaprogStats>(chosen(filter)),
    // Who is in class changes all day, and the desk stays open.
    refetchInterval: 60_000,
  })

type Period = Partial<Record<'tahun_pelajaran_id' | 'semester_id', string>>

/**
 * Class by class, for servers narrow the list to a class, but perhaps not to a major. They find by today's class: of an
 * earlier year the pupils of its classes are meant, some of whom have left.
 */
async function getViolationsOf(jurusanId: string | undefined, period: Period) {
  const [classes, years] = await Promise.all([
    cache.fetchQuery(kelasQueries.whole()),
    cache.fetchQuery(tahunPelajaranQueries.whole()),
  ])
  const own = classes.filter(({ jurusan_id }) => jurusan_id === jurusanId)
  const read = (kelas_id?: string) =>
    cache.fetchQuery({ ...kesiswaanQueries.pelanggaran.whole({ ...period, kelas_id }), staleTime: 0 })
  if (years.find(({ id }) => id === period.tahun_pelajaran_id)?.is_active === false) {
    const names = new Set(own.map(({ nama_kelas }) => nama_kelas))
    const pupils = await cache.fetchQuery(siswaQueries.whole({ jurusan_id: jurusanId, ...period })).catch(orNone)
    const ids = new Set(pupils.map(({ id }) => id))
    // Many servers tell today's class with a record of then: who has left would have none.
    return (await read()).filter(({ siswa_id, Siswa }) =>
      ids.size ? ids.has(siswa_id) : names.has(Siswa?.Kelas?.nama_kelas ?? ''),
    )
  }
  const lists = await Promise.all(own.map(({ id }) => read(id)))
  return lists.flat().sort((a, b) => b.tanggal.localeCompare(a.tanggal))
}

export const kaprogViolationsQuery = (jurusanId: string | undefined, period: Period) =>
  queryOptions({
    queryKey: ['violation', 'major', jurusanId, period],
    meta: { shows: ['siswa', 'kelas'] },
    queryFn: () => getViolationsOf(jurusanId, period),
  })
