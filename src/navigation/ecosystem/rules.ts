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
 * Derived from the keys above, so a new workspace needs its label first, and the tables below
 * accept only known ids.
 */
export type EcosystemId = keyof typeof labels

/**
 * Looks at own keys only, so an inherited name such as 'toString' is refused.
 */
const isEcosystem = (id: string): id is EcosystemId => Object.hasOwn(labels, id)

/**
 * Null, an empty id and an unknown one all give the general name.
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
 * Several tabs may share a workspace: 'binaan' and 'walas' both give 'walas'. A tab not listed,
 * such as 'ringkasan', ends in 'portal'.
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
  // Order matters: '/hubin/bkk/pelamar' must meet '/hubin/bkk' before '/hubin'. The start is
  // compared as text, so '/attendance/gate-scanner' also counts as '/attendance/gate'.
  const found = byPath.find(([start]) => path.startsWith(start))
  if (found) return found[1]
  const tab = query?.get('tab') ?? ''
  const hasTabs = path === '/' || path.startsWith('/dashboard')
  // Tabs count only on the root and dashboard, so '/profile?tab=tu' gives 'portal'.
  return (hasTabs && Object.hasOwn(byTab, tab) && byTab[tab]) || 'portal'
}
