/*
 * Picks the page a user starts on from role, positions, kind of staff and capabilities.
 * `resolveHomeDashboard` returns at the first matching rule, so moving a rule changes whom it
 * catches, and `homePath` turns the result into an address.
 */
import { collectPositionCodes } from '@/core/positions'
import type { SessionUser } from '@/core/session'

export type HomeDashboardTarget = { label: string; tab: string; path?: string; badge?: string }

/**
 * Order is rank: somebody holding both `TU_KEPALA` and `TU_KEUANGAN` gets the first row.
 */
const officePosts: [code: string, label: string, badge: string][] = [
  ['TU_KEPALA', 'Dashboard Tata Usaha', 'KOR TU'],
  ['TU_KEPEGAWAIAN', 'TU Kepegawaian', 'DAPODIK'],
  ['TU_PERSURATAN', 'TU Persuratan', 'SURAT'],
  ['TU_KEUANGAN', 'TU Keuangan & SPP', 'SPP'],
  ['TU_SARPRAS', 'TU Sarpras & KIB', 'KIB'],
]
export const cooperativePosts = ['MANAJER_TOKO', 'BENDAHARA', 'KETUA', 'SEKRETARIS', 'PENGAWAS'].map(
  (post) => `${post}_KOPERASI`,
)
/**
 * Has no `tab`, because members from outside and officers each add their own.
 */
const cooperative = { label: 'Dashboard Koperasi', path: '/cooperative/dashboard', badge: 'KOPERASI' }

/** Where somebody lands after signing in. The first rule that fits decides. */
export function resolveHomeDashboard(user?: SessionUser | null): HomeDashboardTarget {
  if (!user) return { label: 'Beranda Utama', tab: 'ringkasan' }
  const role = user.role.name
  const codes = collectPositionCodes(user)
  const kind = user.guru_profile?.jenis_ptk
  const isTeacher = role === 'GURU' || kind === 'PENDIDIK'

  if (role === 'SUPERADMIN' || role.startsWith('PLATFORM_')) {
    return { label: 'Dashboard Platform', tab: 'admin', path: '/superadmin' }
  }
  if (role === 'ADMIN') return { label: 'Dashboard Admin', tab: 'admin', badge: 'ADMIN' }
  if (role === 'SISWA' || role === 'STUDENT') {
    return { label: 'Dashboard Siswa', tab: 'ringkasan', path: '/dashboard', badge: 'SISWA' }
  }
  if (role === 'ANGGOTA_KOPERASI_EXTERNAL') return { ...cooperative, tab: 'koperasi' }
  // Stands before the teacher check so that a principal with the role `GURU` is still caught.
  if (role === 'KEPSEK' || codes.includes('KEPALA_SEKOLAH')) {
    return { label: 'Overview Eksekutif', tab: 'ringkasan', badge: 'KEPSEK' }
  }
  if (!isTeacher) {
    // A prefix match, so `attendance.gate.scan.all` counts.
    const scansGate = user.capabilities?.some((code) => code.startsWith('attendance.gate.scan'))
    if (scansGate || codes.includes('GERBANG')) return { label: 'Pos Keamanan', tab: 'ringkasan', badge: 'SCAN' }
    const post = officePosts.find(([code]) => codes.includes(code))
    if (post) return { label: post[1], tab: 'kepegawaian', badge: post[2] }
    if (kind === 'TENAGA_KEPENDIDIKAN') return { label: 'Tata Usaha', tab: 'kepegawaian', badge: 'TU' }
    if (cooperativePosts.some((code) => codes.includes(code))) return { ...cooperative, tab: 'ringkasan' }
  }
  return { label: 'Beranda Guru', tab: 'ringkasan', badge: 'GURU' }
}

/** The home's address. */
export function homePath(user?: SessionUser | null) {
  const { path, tab } = resolveHomeDashboard(user)
  // The tab matters only without a path: `ADMIN` goes to `/dashboard?tab=admin`, the platform's
  // staff to `/superadmin`.
  return path ?? `/dashboard?tab=${tab}`
}
