/*
 * Finds the exams that a teacher watches over and counts them, asking again each minute. The
 * server's answer is filtered once more by `isProctorOf`, so regular exams with the teacher in the
 * room are what remains.
 */
import { useQuery } from '@tanstack/react-query'

import { useAuthStore, type SessionUser } from '@/core/session'

import { cbtApi } from './api'
import { isProctorOf } from './rules'

const teacherOf = (user: SessionUser | null) =>
  !user || user.role.name === 'SISWA' ? '' : user.guru_profile?.id || user.guru_id || user.ptk_id || user.id

/** The exams that a teacher watches over, by default those of the signed-in one. */
export function useMyPengawasCbtSchedules(guruId?: string) {
  const own = useAuthStore(({ user }) => teacherOf(user))
  // Without a signed-in teacher this stays empty even when `guruId` is given, and that keeps the
  // query off.
  const effectiveGuruId = own && (guruId || own)
  const { data, isLoading, refetch } = useQuery({
    queryKey: ['jadwal-ujian', 'pengawas', effectiveGuruId],
    queryFn: async () => {
      const asProctor = await cbtApi.getJadwalList({ limit: 500, pengawas_guru_id: effectiveGuruId })
      // Some servers know those on duty only as teachers.
      return asProctor.length ? asProctor : cbtApi.getJadwalList({ limit: 500, guru_id: effectiveGuruId })
    },
    enabled: !!effectiveGuruId,
    retry: false,
    staleTime: 30_000,
    refetchInterval: 60_000,
  })
  const myPengawasCbtData = (data ?? []).filter(isProctorOf(effectiveGuruId))
  // Open exams are counted if there are some: 2 open and 3 finished give 2, but 3 finished alone
  // give 3.
  const open = myPengawasCbtData.filter(({ status }) => ['ACTIVE', 'DRAFT', 'PAUSED'].includes(status))
  return {
    isPengawasCbt: myPengawasCbtData.length > 0,
    pengawasCbtActiveCount: (open.length ? open : myPengawasCbtData).length,
    myPengawasCbtData,
    isLoading,
    refetch,
    effectiveGuruId,
  }
}
