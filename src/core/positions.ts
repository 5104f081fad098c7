import type { SessionUser } from './session'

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
  // Not the principal's deputies, whatever their division is called.
  ['KEPALA_SEKOLAH', /^(?!.*WAKIL).*KEPALA[ _]SEKOLAH/],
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

/** Administrators may see every dashboard. That gives them no post. */
export const hasPostsByRight = ({ role }: SessionUser) => !/^(SUPER)?ADMIN$/.test(role.name)

/** What somebody does at the school, from all places where their record says so. */
export function collectPositionCodes(user?: SessionUser | null): string[] {
  if (!user) return []
  const { guru_profile: guru } = user
  const capabilities = (hasPostsByRight(user) && user.capabilities) || []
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
