import type { SessionUser } from '@/core/session'

/** Schools type positions freely. The first row with a word that fits decides, so the order matters. */
const positionWords: [code: string, ...words: (string | RegExp)[]][] = [
  ['TU_SARPRAS', 'TU_SARPRAS'],
  ['TU_KEUANGAN', 'TU_KEUANGAN'],
  ['TU_PERSURATAN', 'TU_PERSURATAN'],
  ['TU_KEPEGAWAIAN', 'TU_KEPEGAWAIAN'],
  ['TU_KEPALA', 'TU_KEPALA', /^TU$/],
  ['KURIKULUM', 'KURIKULUM'],
  ['WALIKELAS', 'WALIKELAS', 'WALI KELAS', 'WALI_KELAS'],
  ['KESISWAAN', 'KESISWAAN'],
  ['HUBIN', 'HUBIN', 'HUMAS'],
  ['SARPRAS', 'SARPRAS'],
  ['KEPALA_SEKOLAH', 'KEPALA_SEKOLAH', 'KEPALA SEKOLAH'],
  ['BPBK', 'BPBK', 'BP/BK', /^BK$/],
  ['KAPROG', 'KAPROG'],
  ['KABENG', 'KABENG'],
  ['PIKET', 'PIKET'],
  ['GERBANG', 'GERBANG', 'SATPAM', 'GATE'],
  ['TOOLMAN', 'TOOLMAN'],
  ['BKK', 'BKK'],
  ['PEMBINA_ESKUL', 'PEMBINA'],
  ['KETUA_KOPERASI', 'KETUA_KOPERASI', 'KETUA KOPERASI'],
  ['BENDAHARA_KOPERASI', 'BENDAHARA_KOPERASI', 'BENDAHARA KOPERASI'],
  ['SEKRETARIS_KOPERASI', 'SEKRETARIS_KOPERASI', 'SEKRETARIS KOPERASI'],
  ['MANAJER_TOKO_KOPERASI', 'MANAJER_TOKO_KOPERASI', 'MANAJER KOPERASI', 'TOKO_KOPERASI', 'KASIR_KOPERASI'],
  ['PENGAWAS_KOPERASI', 'PENGAWAS_KOPERASI', 'PENGAWAS KOPERASI'],
  ['KOPERASI', 'KOPERASI'],
  ['PEMBIMBING_PKL', 'PEMBIMBING_PKL', /PEMBIMBING.*PKL|PKL.*PEMBIMBING/],
]

/** `Wali Kelas` is `WALIKELAS`. A word that no row knows stays as it is, in capitals. */
export function normalizePositionCode(word: unknown): string {
  if (!word) return ''
  const text = String(word as string)
    .toUpperCase()
    .trim()
  const fits = (part: string | RegExp) => (typeof part === 'string' ? text.includes(part) : part.test(text))
  return positionWords.find(([, ...words]) => words.some(fits))?.[0] ?? text
}

/** What somebody does at the school, from all places where their record says so. */
export function collectPositionCodes(user?: SessionUser | null): string[] {
  if (!user) return []
  const { guru_profile: guru, capabilities = [] } = user
  const words = [
    user.role.name,
    user.tugas_tambahan,
    guru?.tugas_tambahan,
    ...(user.position_codes ?? []),
    ...(user.positions ?? []).map((post) => (typeof post === 'string' ? post : post.code || post.name)),
    ...(guru?.jabatan_list ?? []),
    guru?.jabatan,
    user.jabatan,
    guru?.wali_kelas_di && 'WALIKELAS',
    (guru?.is_pembimbing_pkl || user.is_pembimbing_pkl) && 'PEMBIMBING_PKL',
    capabilities.includes('dashboard.view.walikelas') && 'WALIKELAS',
    capabilities.includes('dashboard.view.gerbang') && 'GERBANG',
    capabilities.includes('dashboard.view.kurikulum') && 'KURIKULUM',
  ]
  return [...new Set(words.map(normalizePositionCode).filter(Boolean))]
}

export type HomeDashboardTarget = { label: string; tab: string; path?: string; badge?: string }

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
  if (role === 'KEPSEK' || codes.includes('KEPALA_SEKOLAH')) {
    return { label: 'Overview Eksekutif', tab: 'ringkasan', badge: 'KEPSEK' }
  }
  if (!isTeacher) {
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
  return path ?? `/dashboard?tab=${tab}`
}
