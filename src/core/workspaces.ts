/** The workspaces and what they are called. The order is that of the switchers. */
const labels = {
  kurikulum: 'Kurikulum',
  hubin: 'Hubinmas',
  pembimbing_pkl: 'Hubin • PKL',
  bkk: 'Hubin • BKK',
  kesiswaan: 'Kesiswaan',
  ketarunaan: 'Kesiswaan • Ketarunaan',
  dhuha: 'Kesiswaan • Pembiasaan Dhuha',
  ekskul: 'Kesiswaan • Ekskul',
  satpam: 'Kesiswaan • Keamanan',
  piket: 'Kesiswaan • Piket',
  kaprog: 'Program Keahlian',
  walas: 'Wali Kelas',
  tu: 'Tata Usaha',
  bpbk: 'BK / Konseling',
  sarpras: 'Sarpras',
  toolman: 'Sarpras • Toolman',
  koperasi: 'Koperasi',
  admin: 'Administrator',
  kepsek: 'Kepala Sekolah',
  siswa: 'Siswa',
  portal: 'Ruang Pendidik',
}

/**
 * The type follows the keys of `labels`, so a new workspace is entered there first; until then the
 * maps below cannot name it.
 */
export type EcosystemId = keyof typeof labels

/**
 * `Object.hasOwn` looks at the table's own keys alone. With `in`, an inherited name such as
 * `toString` would pass for a workspace.
 */
const isEcosystem = (id: string): id is EcosystemId => Object.hasOwn(labels, id)

/**
 * An id that is null, missing, empty or unknown gets the general name, so callers can hand over
 * whatever they hold: 'bkk' gives 'Hubin • BKK', 'xyz' gives the general name.
 */
export const getEcosystemLabel = (id?: string | null) => (id && isEcosystem(id) ? labels[id] : 'Kelvora')

/** The first start that fits decides. */
const byPath: [start: string, EcosystemId][] = [
  ['/kurikulum', 'kurikulum'],
  ['/kesiswaan', 'kesiswaan'],
  ['/hubin/tracer', 'bkk'],
  ['/hubin/bkk', 'bkk'],
  ['/hubin', 'hubin'],
  ['/bpbk', 'bpbk'],
  ['/sarpras', 'sarpras'],
  ['/attendance/anggota-eskul', 'ekskul'],
  ['/rapor/eskul', 'ekskul'],
  ['/cooperative', 'koperasi'],
  ['/attendance/gate', 'satpam'],
  ['/attendance/terlambat', 'piket'],
  ['/attendance/dispensasi', 'piket'],
  ['/academic', 'admin'],
  ['/users', 'admin'],
]

/**
 * Keyed by the `tab` value of an address. Several values may lead to one workspace: `binaan` and
 * `walas` both open that of `walas`.
 */
const byTab: Record<string, EcosystemId> = {
  kaprog: 'kaprog',
  binaan: 'walas',
  walas: 'walas',
  kepegawaian: 'tu',
  tu: 'tu',
  kurikulum: 'kurikulum',
  kesiswaan: 'kesiswaan',
  hubin: 'hubin',
  bkk: 'bkk',
  bk: 'bpbk',
  bpbk: 'bpbk',
  sarpras: 'sarpras',
  toolman: 'toolman',
  ekskul: 'ekskul',
  pembimbing_pkl: 'pembimbing_pkl',
  satpam: 'satpam',
  gerbang: 'satpam',
  koperasi: 'koperasi',
  kelola: 'piket',
  piket: 'piket',
  admin: 'admin',
  siswa: 'siswa',
}

/** The workspace that an address belongs to. */
export function resolveEcosystem(path = '', query?: URLSearchParams): EcosystemId {
  // Compares plain text from the start of the address, so a longer start has to stand above the
  // shorter one that it contains. `/hubin/bkk/1` gives 'bkk' because that entry comes before
  // `/hubin`; in the reverse order it would give 'hubin'.
  const found = byPath.find(([start]) => path.startsWith(start))
  if (found) return found[1]
  const tab = query?.get('tab') ?? ''
  // Elsewhere a `tab` says nothing about the workspace: `/dashboard?tab=bk` gives 'bpbk', while
  // `/other?tab=bk` gives 'portal'.
  const hasTabs = path === '/' || path.startsWith('/dashboard')
  // The value comes from the address, so it is checked as an own key before the lookup;
  // `?tab=constructor` would otherwise return an inherited function. Whatever fails a condition
  // ends as 'portal'.
  return (hasTabs && Object.hasOwn(byTab, tab) && byTab[tab]) || 'portal'
}

/** The workspace of a role dashboard, as the switcher names it. */
const byDashboard: Record<string, EcosystemId> = {
  'dash-kaprog': 'kaprog',
  'dash-walas': 'walas',
  'dash-tu': 'tu',
  'dash-kurikulum': 'kurikulum',
  'dash-kesiswaan': 'kesiswaan',
  'dash-hubin': 'hubin',
  'dash-bk': 'bpbk',
  'dash-bkk': 'bkk',
  'dash-sarpras': 'sarpras',
  'dash-toolman': 'toolman',
  'dash-ekskul': 'ekskul',
  'dash-pembimbing-pkl': 'pembimbing_pkl',
  'dash-koperasi': 'koperasi',
  'dash-satpam': 'satpam',
  'dash-piket': 'piket',
}

/**
 * Unlike `resolveEcosystem` this has no fallback: undefined tells the caller that the id belongs
 * to no role dashboard in the map.
 */
export const ecosystemForDashboardId = (id: string): EcosystemId | undefined =>
  Object.hasOwn(byDashboard, id) ? byDashboard[id] : undefined

/** Which drawer a workspace's badge or name means. The first word that fits decides: a "Guru BK" is a teacher. */
const scopeWords: [scope: string, ...words: string[]][] = [
  ['portal', 'portal', 'guru', 'pendidik', 'pengajar'],
  ['kaprog', 'kaprog'],
  ['walas', 'wali', 'walas'],
  ['kurikulum', 'kurikulum'],
  ['kesiswaan', 'kesiswaan'],
  ['sarpras', 'sarpras'],
  ['hubin', 'hubin'],
  ['bkk', 'bkk'],
  ['bpbk', 'bp', 'bk'],
  ['toolman', 'toolman'],
  ['ekskul', 'ekskul', 'ekstra'],
  ['ketarunaan', 'ketarunaan', 'taruna'],
  ['pembimbing_pkl', 'pkl', 'pembimbing'],
  ['satpam', 'satpam', 'gerbang'],
  ['koperasi', 'koperasi'],
  ['tu', 'tatausaha', 'tu', 'kepegawaian'],
  ['admin', 'admin'],
  ['kepsek', 'kepala', 'kepsek'],
  ['siswa', 'siswa', 'student'],
]

/** The key of a workspace's phone drawer. */
export function normalizeSidebarScope(roleBadge?: string | null, scope?: string | null) {
  // The scope goes before the badge, and `||` lets an empty one give way too. Only lower-case
  // letters and digits are kept, so 'Tata Usaha' becomes 'tatausaha' and fits the word of 'tu'.
  const text = (scope || roleBadge || '').toLowerCase().replace(/[^a-z0-9]/g, '')
  // Words are found anywhere in the text, so the order of `scopeWords` matters: 'bkk' contains
  // 'bk' and must be tried before the row of 'bpbk'. Text that fits no word is returned as it was
  // stripped, so 'Dhuha' gives 'dhuha'.
  return scopeWords.find(([, ...words]) => words.some((word) => text.includes(word)))?.[0] ?? text
}

/**
 * Shared by the scopes `portal` and `guru`. The empty entry makes their drawer the active one when
 * the address has no tab.
 */
const portalTabs = ['', 'ringkasan', 'action_hub', 'rekap_mapel', 'jadwal', 'manual_presensi', 'kelola', 'profil']
/**
 * Each of these has a single tab with its own name, so the table below builds their entries:
 * 'kaprog' becomes `kaprog: ['kaprog']`. A scope that gets no entry at all counts as active on any
 * tab.
 */
const ownTab = ['kaprog', 'kurikulum', 'kesiswaan', 'sarpras', 'hubin', 'bkk', 'toolman', 'ekskul', 'ketarunaan']

/** The `tab` values of /dashboard that belong to a drawer; '' stands for none. */
const scopeTabs: Record<string, string[]> = {
  ...Object.fromEntries([...ownTab, 'pembimbing_pkl', 'admin'].map((scope) => [scope, [scope]])),
  portal: portalTabs,
  guru: portalTabs,
  walas: ['binaan', 'walas'],
  bpbk: ['bpbk', 'bk'],
  satpam: ['satpam', 'gerbang', 'ringkasan', 'kelola', 'scan', 'log', 'izin'],
  koperasi: ['', 'koperasi', 'koperasi-saya'],
  tu: ['tu', 'kepegawaian'],
  kepsek: ['ringkasan', 'kepsek'],
  siswa: ['', 'ringkasan', 'pkl', 'cbt', 'portal', 'kehadiran', 'catatan', 'berkas', 'profil', 'siswa'],
}

/** Whether a workspace's drawer belongs to the `tab` on screen. */
export const isScopeActiveForTab = (scope: string, tab?: string | null) =>
  !Object.hasOwn(scopeTabs, scope) || scopeTabs[scope]!.includes(tab ?? '')
