import { queryOptions, skipToken } from '@tanstack/react-query'

import { semesterQueries } from '@/academic/periods/queries'
import { isFirstHalf, latestBefore, type Semester } from '@/academic/periods/rules'
import { cache } from '@/core/cache'
import { getUnpromoted, siswaApi } from '@/students/api'
import { awaitsYear, isAtSchool, type Siswa } from '@/students/rules'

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

const registeredIn = ({ id, tahun_pelajaran_id }: Semester) =>
  cache.fetchQuery(registrationsQuery({ tahun_pelajaran_id, semester_id: id }))

/** Who was here in the last first semester before this one. Whoever was not has come to the school since. */
async function pupilsBefore({ nama_semester, TahunPelajaran }: Semester) {
  const semesters = await cache.fetchQuery(semesterQueries.whole())
  const firsts = semesters.filter((one) => isFirstHalf(one.nama_semester))
  const former = latestBefore(firsts, { tahun: TahunPelajaran?.tahun ?? '', semester: nama_semester })
  return former && registeredIn(former)
}

/** How many were neither promoted nor kept yet. Their own status tells who was, or the registration. */
export const undecidedQuery = (closing: Semester, firstGrade: number) =>
  queryOptions({
    queryKey: ['siswa', 'undecided', closing.id, firstGrade],
    queryFn: async () => {
      const [students, registrations, before] = await Promise.all([
        getUnpromoted(),
        registeredIn(closing),
        isFirstHalf(closing.nama_semester) ? undefined : pupilsBefore(closing),
      ])
      // Newcomers may have been placed already: they begin with the next year, and are not to be promoted.
      const isNew = ({ id, Kelas }: Siswa) =>
        !!before?.size && !before.has(id) && (Kelas?.tingkat ?? firstGrade) === firstGrade
      return students.filter((siswa) => !awaitsYear(registrations.get(siswa.id) ?? siswa) && !isNew(siswa)).length
    },
    meta: { shows: ['semester'] },
  })

/** Who has come to a class this year. All others there were promoted or kept. */
export const newcomersQuery = (kelas_id: string) =>
  queryOptions({
    queryKey: ['siswa', 'newcomers', kelas_id],
    queryFn: async () => {
      const running = await cache.fetchQuery(semesterQueries.active())
      const [students, before] = await Promise.all([siswaApi.getAll({ kelas_id }), running && pupilsBefore(running)])
      return students.filter((siswa) => isAtSchool(siswa) && !awaitsYear(siswa) && !before?.has(siswa.id))
    },
    meta: { shows: ['semester', 'kelas'] },
  })
