import { queryOptions, skipToken } from '@tanstack/react-query'

import { semesterQueries } from '@/academic/periods/queries'
import { isFirstHalf, latestBefore } from '@/academic/periods/rules'
import { cache } from '@/core/cache'
import { getUnpromoted, siswaApi } from '@/students/api'
import { awaitsYear, isAtSchool } from '@/students/rules'

import { getRegistrations } from './api'

/** Each student's registration for a semester. */
export const registrationsQuery = (period: { tahun_pelajaran_id: string; semester_id: string }) =>
  queryOptions({
    queryKey: ['siswa', 'registrations', period],
    queryFn: period.semester_id
      ? async () => new Map((await getRegistrations(period)).map((one) => [one.siswa_id, one]))
      : skipToken,
    meta: { shows: ['kelas'] },
  })

/** How many were neither promoted nor kept yet. Their own status tells who was, or the registration. */
export const undecidedQuery = (period: Parameters<typeof registrationsQuery>[0]) =>
  queryOptions({
    queryKey: ['siswa', 'undecided', period],
    queryFn: async () => {
      const [students, registrations] = await Promise.all([
        getUnpromoted(),
        cache.fetchQuery(registrationsQuery(period)),
      ])
      return students.filter((siswa) => !awaitsYear(registrations.get(siswa.id) ?? siswa)).length
    },
    meta: { shows: ['semester'] },
  })

/** Who has come to a class this year. Whoever was here in the first semester before was promoted or kept. */
export const newcomersQuery = (kelas_id: string) =>
  queryOptions({
    queryKey: ['siswa', 'newcomers', kelas_id],
    queryFn: async () => {
      const semesters = await cache.fetchQuery(semesterQueries.whole())
      const running = semesters.find(({ is_active }) => is_active)
      const former =
        running &&
        latestBefore(
          semesters.filter(({ nama_semester }) => isFirstHalf(nama_semester)),
          { tahun: running.TahunPelajaran?.tahun ?? '', semester: running.nama_semester },
        )
      const [students, registered] = await Promise.all([
        siswaApi.getAll({ kelas_id }),
        former &&
          cache.fetchQuery(
            registrationsQuery({ tahun_pelajaran_id: former.tahun_pelajaran_id, semester_id: former.id }),
          ),
      ])
      return students.filter((siswa) => isAtSchool(siswa) && !awaitsYear(siswa) && !registered?.has(siswa.id))
    },
    meta: { shows: ['semester', 'kelas'] },
  })
