/*
 * Query options for one student's detail and for the class and activity choices, with stale times
 * of two and five minutes.
 */
import { queryOptions } from '@tanstack/react-query'

import { getKelasChoices } from '@/academic/reference/api'
import { jenisKegiatanMasterApi } from '@/student-affairs/activity-types/api'
import { siswaQueries } from '@/students/queries'

export const profileQuery = (id?: string) => queryOptions({ ...siswaQueries.detail(id), staleTime: 120_000 })

export const classChoicesQuery = () =>
  queryOptions({ queryKey: ['kelas', 'student-choices'], queryFn: getKelasChoices, staleTime: 300_000 })

/** Records keep an activity's name. */
export const extracurricularChoicesQuery = () =>
  queryOptions({
    queryKey: ['jenis-kegiatan', 'extracurricular-choices'],
    queryFn: () => jenisKegiatanMasterApi.getAll({ limit: 100 }),
    // Shapes what readers receive while the cache keeps the full answer; inactive and "KBM" types
    // are dropped.
    select: (all) =>
      all.filter(({ tipe, aktif }) => tipe !== 'KBM' && aktif).map(({ nama }) => ({ value: nama, label: nama })),
    staleTime: 300_000,
  })
