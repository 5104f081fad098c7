import { useQuery } from '@tanstack/react-query'

import { useRoleFlags } from '@/core/rights'
import { siswaQueries } from '@/students/queries'

/** The semesters in which the signed-in student was at the school, each with its class. */
export function useOwnCourse() {
  const { user, isSiswa } = useRoleFlags()
  const own = user?.siswa_profile as { id?: string; kelas_id?: string | null } | undefined
  const read = useQuery(siswaQueries.history(isSiswa ? own?.id : undefined))
  const course = (read.data ?? []).map(({ tahun_pelajaran_id = '', semester_id = '', ...entry }) => ({
    tahunPelajaranId: tahun_pelajaran_id,
    semesterId: semester_id,
    kelasId: entry.kelas_id ?? '',
    place: `${entry.tahunPelajaran?.tahun} ${entry.semester?.nama_semester}`,
  }))
  return {
    read,
    /** Of somebody who has no class any more. */
    last: own?.kelas_id ? undefined : course.toSorted((a, b) => a.place.localeCompare(b.place)).at(-1),
    classIn: (semesterId: string, isRunning: boolean) =>
      (isRunning && own?.kelas_id) || (course.find((one) => one.semesterId === semesterId)?.kelasId ?? ''),
  }
}
