/*
 * Works out how a school keeps attendance and whether the signed-in person takes it, from the
 * session, the person's role and rights, and the server's answers. `useGerbangModeAndRole` joins
 * two inner hooks: one finds the mode, the other asks whether a student is an officer, for a
 * chosen class or in general. Both wait for a session token, and both fall back on what is known
 * already while an answer is missing.
 */
import { useQuery } from '@tanstack/react-query'

import { getMyPetugasStatus } from '@/core/authApi'
import { Failure } from '@/core/request'
import { useAuthStore, type SessionUser } from '@/core/session'
import { tenantApi, type AbsensiMode } from '@/core/tenant'

import { checkMultiSesiAccess, getPetugasStatusBySiswa } from './api'

type Asking = { user?: SessionUser | null; tenantId?: string | null; selectedKelasId?: string }

const officerRights = ['attendance.sessions.create', 'attendance.scan', 'attendance.sessions.update.attendance']

/** How the school keeps attendance, and whether this student or teacher is one of those who take it. */
export function useGerbangModeAndRole({ user, tenantId, selectedKelasId }: Asking) {
  const role = user?.role.name
  const absensiMode = useAbsensiMode({ user, tenantId })
  const officer = useClassOfficer(role === 'SISWA', selectedKelasId)
  const holds = (code: string) => !!user?.capabilities?.includes(code)
  // A student needs either the officer's status or any one of the rights. For a teacher
  // `attendance.scan` alone decides, and the server is not asked.
  const isPetugasSiswa = role === 'SISWA' && (officer.isActive || officerRights.some(holds))
  const isPetugasGuru = role === 'GURU' && holds('attendance.scan')
  const badge = isPetugasSiswa || isPetugasGuru ? 'active' : role === 'SISWA' || role === 'GURU' ? 'idle' : 'other'
  return {
    absensiMode,
    roleLabel: role || '-',
    isPetugasSiswa,
    isPetugasGuru,
    ...badges[badge],
    petugasChecked: officer.isChecked,
    petugasGuruChecked: role === 'GURU',
    managedKelasIds: officer.status?.managed_kelas_ids ?? noClasses,
    kelasLabel: [officer.status?.managed_kelas_names ?? []].flat().join(', ') || ownClassOf(user) || '-',
  }
}

/**
 * One array for all renders: the empty result keeps its identity and does not set off effects that
 * depend on it.
 */
const noClasses: string[] = []

const badges = {
  active: { petugasLabel: 'Aktif', petugasVariant: 'success' },
  idle: { petugasLabel: 'Tidak Aktif', petugasVariant: 'destructive' },
  other: { petugasLabel: '—', petugasVariant: 'outline' },
} as const

type InClass = { Kelas?: { nama_kelas?: string } }

function ownClassOf(user?: (SessionUser & InClass & { Siswa?: InClass }) | null) {
  return user?.Kelas?.nama_kelas || user?.Siswa?.Kelas?.nama_kelas || user?.siswa_profile?.nama_kelas
}

/** Administrators read the mode from the school's record; the others learn it by knocking. */
async function askMode(role?: string): Promise<AbsensiMode | null> {
  if (role === 'ADMIN') return (await tenantApi.getMyTenant()).data?.absensi_mode ?? null
  try {
    await checkMultiSesiAccess()
    return 'MULTI_SESI'
  } catch (error) {
    // Only a 403 means `SIMPLE`. Any other failure is passed on, so that a broken connection is
    // not taken for an answer.
    if (error instanceof Failure && error.status === 403) return 'SIMPLE'
    throw error
  }
}

function useAbsensiMode({ user, tenantId }: Asking) {
  const role = user?.role.name
  const hasToken = useAuthStore((session) => !!session.token)
  const known = useAuthStore((session) => session.tenantMode) ?? user?.tenant?.absensi_mode ?? null
  const { data } = useQuery({
    queryKey: ['multi-sesi-access', tenantId, role, known],
    queryFn: () => askMode(role),
    enabled: hasToken && role !== 'SUPERADMIN',
    staleTime: 0,
  })
  // A null answer, a failed query and one still running all leave the mode that the session knew.
  return data ?? known
}

function useClassOfficer(isStudent: boolean, kelasId = '') {
  const enabled = useAuthStore((session) => !!session.token) && isStudent
  const own = useQuery({
    queryKey: ['petugas-status', 'me'],
    queryFn: async () => (await getMyPetugasStatus()).data,
    enabled: enabled && !kelasId,
    staleTime: 0,
  })
  const inClass = useQuery({
    queryKey: ['petugas-status', 'kelas', kelasId],
    queryFn: async () => (await getPetugasStatusBySiswa(kelasId)).data,
    enabled: enabled && !!kelasId,
    staleTime: 0,
  })
  // Until the chosen class has answered, the student's own status stands in if it was read before.
  // An error in the query asked for makes the student inactive, even with an older answer at hand.
  const asked = kelasId ? inClass : own
  return {
    isActive: !asked.isError && !!(own.data?.active || inClass.data?.active),
    isChecked: !isStudent || !asked.isPending,
    status: asked.data ?? own.data,
  }
}
