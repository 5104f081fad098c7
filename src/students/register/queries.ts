import { queryOptions } from '@tanstack/react-query'

import { kelasQueries } from '@/academic/classes/queries'
import { byGrade } from '@/academic/classes/rules'
import { cache } from '@/core/cache'
import { getNisGenerationPlan, type NisPlan } from '@/students/api'
import { fetchSiswaList } from '@/students/identity/api'
import { siswaListQuery } from '@/students/identity/queries'
import { siswaQueries } from '@/students/queries'
import { classIdOf, hasRealNis } from '@/students/rules'

export const registerQueries = { list: siswaListQuery, whole: siswaQueries.whole }

// Both are read anew whenever their dialog opens: a check of yesterday's records is none.

export const studentsToCheckQuery = () =>
  queryOptions({
    queryKey: ['siswa', 'to-check'],
    queryFn: async () => (await fetchSiswaList({ page: 1, limit: 5000, status: 'AKTIF' })).rows,
    gcTime: 0,
  })

/** Without a plan, only the numbers themselves stay unknown. */
async function countWaiting(): Promise<NisPlan> {
  const [classes, ...pupils] = await Promise.all([
    cache.fetchQuery(kelasQueries.whole({ is_active: true })),
    // Newcomers have their numbers before their first day.
    ...['AKTIF', 'AKTIF_PPDB'].map((status) => fetchSiswaList({ page: 1, limit: 5000, status })),
  ])
  const everybody = pupils.flatMap(({ rows }) => rows)
  const waiting = everybody
    .filter(({ nis }) => !hasRealNis(nis))
    .map((siswa) => classIdOf(siswa) || siswa.Kelas?.nama_kelas)
  const plan = classes.toSorted(byGrade).map(({ id, nama_kelas, Jurusan }) => ({
    kelasId: id,
    namaKelas: nama_kelas,
    namaJurusan: Jurusan?.singkatan || Jurusan?.nama || '',
    jumlahSiswa: waiting.filter((kelas) => kelas === id || kelas === nama_kelas).length,
  }))
  return { classes: plan.filter(({ jumlahSiswa }) => jumlahSiswa > 0) }
}

export const nisPlanQuery = () =>
  queryOptions({
    queryKey: ['siswa', 'nis-plan'],
    queryFn: () => getNisGenerationPlan().catch(countWaiting),
    gcTime: 0,
  })
