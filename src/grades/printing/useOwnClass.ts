import { useQuery } from '@tanstack/react-query'

import { useRoleFlags } from '@/core/rights'
import { siswaQueries } from '@/students/queries'

/** In which class the signed-in student sits, or sat in an earlier semester. */
export function useOwnClass(semesterId: string, isRunning: boolean) {
  const { user, isSiswa } = useRoleFlags()
  const own = user?.siswa_profile as { id?: string; kelas_id?: string | null } | undefined
  const course = useQuery(siswaQueries.history(isSiswa && !isRunning ? own?.id : undefined))
  const then = course.data?.find(({ semester_id }) => semester_id === semesterId)
  return (isRunning ? own : then)?.kelas_id ?? ''
}
