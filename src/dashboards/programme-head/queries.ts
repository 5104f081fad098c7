import { queryOptions } from '@tanstack/react-query'

import { kelasQueries } from '@/academic/classes/queries'
import { cache } from '@/core/cache'
import { chosen } from '@/core/records'
import { dashboardApi } from '@/dashboards/api'
import { kesiswaanQueries } from '@/student-affairs/queries'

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

/** Class by class, for servers narrow the list to a class, but perhaps not to a major. */
async function getViolationsOf(jurusanId: string | undefined, period: Period) {
  const classes = await cache.fetchQuery(kelasQueries.whole())
  const own = classes.filter(({ jurusan_id }) => jurusan_id === jurusanId)
  const lists = own.map(({ id: kelas_id }) =>
    cache.fetchQuery({ ...kesiswaanQueries.pelanggaran.whole({ ...period, kelas_id }), staleTime: 0 }),
  )
  return (await Promise.all(lists)).flat().sort((a, b) => b.tanggal.localeCompare(a.tanggal))
}

export const kaprogViolationsQuery = (jurusanId: string | undefined, period: Period) =>
  queryOptions({
    queryKey: ['violation', 'major', jurusanId, period],
    meta: { shows: ['siswa', 'kelas'] },
    queryFn: () => getViolationsOf(jurusanId, period),
  })
