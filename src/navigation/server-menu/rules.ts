import type { SessionUser } from '@/core/session'
import { getAvailableWorkspaces, workspaceDefinitions } from '@/navigation/workspaces/rules'

/** An entry of the menu that the server grants to the signed-in user, as it comes. */
export type MenuNode = {
  id?: string
  name?: string
  label?: string
  title?: string
  path?: string
  route?: string
  url?: string
  icon?: string
  badge?: number | string
  type?: string
  categoryLabel?: string
  children?: MenuNode[]
  items?: MenuNode[]
  subMenus?: MenuNode[]
}

/** A group of the server's menu: `items` are its entries, each knowing the group's name. */
export type NavMenuGroup = { label: string; hubId: string; items: MenuNode[] }

/** A page of the menu. `icon` is an icon's name, `categoryLabel` that of the group at the top. */
export type FlatMenuItem = { id: string; title: string; path: string; icon: string; categoryLabel: string }

const hubWords: [hub: string, ...words: string[]][] = [
  ['BPBK', 'BPBK', 'BP/BK', 'KONSELING'],
  ['KURIKULUM', 'KURIKULUM'],
  ['KESISWAAN', 'KESISWAAN'],
  ['ABSENSI', 'ABSENSI', 'PRESENSI'],
  ['SARPRAS', 'SARPRAS', 'SARANA', 'ASET'],
  ['HUBIN', 'HUBIN', 'INDUSTRI', 'PKL'],
  ['KOPERASI', 'KOPERASI', 'KANTIN'],
  ['PERSURATAN', 'SURAT', 'TATA USAHA'],
  ['RAPOR', 'RAPOR', 'NILAI'],
]

/** The division that a menu group belongs to, by its name. */
export const resolveHubId = (group = '') =>
  hubWords.find(([, ...words]) => words.some((word) => group.toUpperCase().includes(word)))?.[0] ?? 'AKADEMIK'

export const toNavMenu = (nodes: MenuNode[]): NavMenuGroup[] =>
  nodes.map(({ name = '', children = [] }) => ({
    label: name,
    hubId: resolveHubId(name),
    items: children.map((item) => ({ ...item, categoryLabel: name })),
  }))

/** Long names and what fits under a tile. */
const MENU_TITLE_ALIASES: Record<string, string> = {
  'Live Monitoring KBM Kelas': 'Monitoring Live KBM',
  'Live Monitoring KBM': 'Monitoring Live KBM',
  'Monitoring KBM': 'Monitoring Live KBM',
  'Rekap KBM': 'Audit Realisasi JP',
  'Rekapitulasi KBM': 'Audit Realisasi JP',
  'Laporan & Rekap Presensi': 'Rekap Presensi',
  'Cetak Rapor & Wali': 'Cetak Rapor',
  'Cetak Rapor & Catatan Wali': 'Cetak Rapor',
  'Pengaturan Jam KBM': 'Pengaturan Jam',
  'Jadwal Piket Guru': 'Jadwal Piket',
  'Perangkat Ajar (RPP)': 'Perangkat Ajar',
  'Kasus Pelanggaran (BP/BK)': 'Kasus Pelanggaran',
  'Jadwal Kegiatan Kesiswaan': 'Jadwal Kegiatan',
  'Peminjaman Alat & Ruang': 'Peminjaman Sarpras',
  'Asesmen & Pemetaan BK': 'Asesmen BK',
  'Rujukan Kasus (BP/BK)': 'Rujukan BK',
  'Input Pelanggaran Cepat': 'Input Pelanggaran',
  'Jadwal Mengajar Saya': 'Jadwal Mengajar',
  'Absensi KBM Kelas': 'Absensi Kelas',
  'Rekap Absensi Rombel': 'Rekap Absensi',
  'Input Nilai Rapor': 'Input Nilai',
  'Isi Jurnal KBM': 'Jurnal KBM',
}

export function shortenMenuTitle(title = '') {
  if (Object.hasOwn(MENU_TITLE_ALIASES, title)) return MENU_TITLE_ALIASES[title]!
  const words = title.trim().split(/\s+/)
  // "Guru & Staf" becomes "Guru", not "Guru &".
  return words.length > 2 ? words.slice(0, 2).join(' ').replace(/ &$/, '') : title
}

/** Paths are compared like this. */
export const comparablePath = (path = '') => path.trim().toLowerCase()

/** An entry without a page of its own only groups others. */
export const leadsSomewhere = (path?: string) => !!comparablePath(path) && !/^(#$|menu:)/.test(comparablePath(path))

/** The menu without the pages that refuse somebody. What stands below them stays. */
export const withoutClosed = (nodes: MenuNode[], opens: (path: string) => boolean): MenuNode[] =>
  nodes.map(({ path, children, ...node }) => ({
    ...node,
    ...(path && opens(path) && { path }),
    ...(children && { children: withoutClosed(children, opens) }),
  }))

/** Every page of the menu once. What stands below an entry comes before it. */
export function flattenWorkspaceMenu(menu: NavMenuGroup[] = []): FlatMenuItem[] {
  const pages = new Map<string, FlatMenuItem>()
  function visit(node: MenuNode, group: string) {
    const name = node.name || node.title || node.label || ''
    for (const child of node.children ?? []) visit(child, group || node.name || node.label || '')
    const path = comparablePath(node.path)
    if (!leadsSomewhere(path) || pages.has(path)) return
    pages.set(path, {
      id: node.id ?? '',
      title: shortenMenuTitle(name),
      path: node.path!,
      icon: node.icon || node.name || '',
      categoryLabel: group || node.categoryLabel || '',
    })
  }
  for (const { label, items } of menu) for (const item of items) visit(item, label)
  return [...pages.values()]
}

/** Administrators and the platform's staff work everywhere. */
export const isUnrestrictedNavUser = (user?: SessionUser | null) =>
  !!user && (/^(ADMIN$|SUPERADMIN$|PLATFORM_)/.test(user.role.name) || user.tenant_id === 'system')

const isNavigable = ({ path }: FlatMenuItem) => leadsSomewhere(path) && comparablePath(path) !== '/dashboard'

const oneOf = (paths: string[]) => (path: string) => paths.includes(path)
const containing = (parts: string[]) => (path: string) => parts.some((part) => path.includes(part))

const isStudentPage = oneOf([
  '/attendance/my-attendance',
  '/kurikulum/jadwal',
  '/bpbk/konseling',
  '/rapor/nilai',
  '/profile',
  '/hubin/absensi',
])
const isClassOfficerPage = oneOf([
  '/attendance/ops',
  '/attendance/sesi',
  '/attendance/monitoring',
  '/kesiswaan/monitoring',
])

/** Workspaces whose pages are chosen one by one, not by the menu group that they stand in. */
const pagesOf: Record<string, (path: string) => boolean> = {
  WALIKELAS_WORKSPACE: oneOf([
    '/attendance/ops',
    '/attendance/monitoring',
    '/kesiswaan/monitoring',
    '/attendance/rekap',
    '/rapor/input-nilai',
    '/rapor/nilai',
    '/rapor/cetak',
    '/rapor/p5',
    '/kesiswaan/pelanggaran',
  ]),
  TEACHER_WORKSPACE: containing([
    'riwayat-ajar',
    'my-attendance',
    '/kurikulum/jadwal',
    '/kurikulum/perangkat',
    '/kurikulum/kalender',
    '/rapor/nilai',
    '/rapor/p5',
  ]),
  KEPSEK_WORKSPACE: oneOf([
    '/kurikulum/dashboard',
    '/attendance/guru-monitoring',
    '/kurikulum/supervisi',
    '/attendance/rekap',
    '/kesiswaan/monitoring',
    '/kurikulum/perangkat',
  ]),
  TU_KEPEGAWAIAN_WORKSPACE: oneOf([
    '/academic/siswa',
    '/academic/guru',
    '/documents/member-docs',
    '/academic/ppdb-mapping',
    '/academic/struktur-organisasi',
    '/academic/transition',
    '/academic/siswa-cards',
    '/academic/staff-logs',
    '/academic/buku-induk',
    '/correspondence/surat-keterangan',
    '/correspondence/mutasi',
    '/correspondence/bast-ijazah',
    '/correspondence/dkn',
    '/users',
    '/settings',
    '/academic/tahun-pelajaran',
    '/academic/semester',
    '/academic/jurusan',
    '/academic/kelas',
    '/academic/mapel',
    '/kurikulum/struktur',
    '/kurikulum/guru-mapel',
    '/kurikulum/wali-kelas',
    '/kurikulum/kalender',
    '/kurikulum/jam-kbm',
    '/kurikulum/jadwal',
    '/kurikulum/jadwal-piket',
    '/kurikulum/rekap-kbm',
  ]),
  TU_SARPRAS_WORKSPACE: oneOf(['/sarpras/inventory', '/sarpras/loans', '/sarpras/maintenance']),
}

/** As the record has them: words that schools typed are not read as this position. */
function isClassOfficer({ position_codes: codes, positions = [], capabilities }: SessionUser) {
  const posts = Array.isArray(codes) ? codes : positions.map((post) => (typeof post === 'string' ? post : post.code))
  return (
    posts.some((code) => code?.toUpperCase() === 'PETUGAS_KELAS') ||
    !!capabilities?.includes('attendance.sessions.update.attendance')
  )
}

/** A workspace's own pages, and those of other modules that its people may reach. */
export function filterWorkspaceMenuItems(items: FlatMenuItem[], user: SessionUser | null, workspaceId?: string) {
  if (isUnrestrictedNavUser(user)) return { primaryItems: items, crossModuleItems: [], allAllowedItems: items }
  const workspace = workspaceDefinitions.find(({ id }) => id === workspaceId) ?? workspaceDefinitions[0]!
  const isStudent = user?.role.name === 'SISWA'
  const candidates = items.filter(isNavigable)

  function chosen() {
    const keywords = workspace.targetGroupKeywords?.map((word) => word.toUpperCase()) ?? []
    if (keywords.length) {
      return candidates.filter(({ categoryLabel }) =>
        keywords.some((word) => categoryLabel.toUpperCase().includes(word)),
      )
    }
    const isOwn =
      pagesOf[workspace.id] ??
      ((path: string) =>
        (isStudent || workspace.id === 'STUDENT_WORKSPACE') &&
        (isStudentPage(path) || (!!user && isClassOfficer(user) && isClassOfficerPage(path))))
    return candidates.filter(({ path }) => isOwn(comparablePath(path)))
  }
  const own = chosen()
  const showsAll = !own.length && !isStudent && !workspace.id.startsWith('TU_') && workspace.id !== 'STUDENT_WORKSPACE'
  const primaryItems = showsAll ? candidates : own

  const crossModuleItems = candidates.filter((item) => {
    const path = comparablePath(item.path)
    if (isStudent && /^\/settings(\/|$)/.test(path)) return false
    return !primaryItems.includes(item) && !!workspace.crossModulePaths?.includes(path)
  })
  return { primaryItems, crossModuleItems, allAllowedItems: [...primaryItems, ...crossModuleItems] }
}

/** Pages of other modules that somebody may reach from any of his workspaces. */
export function getCrossModuleItems(items: FlatMenuItem[], user: SessionUser | null, excluded = new Set<string>()) {
  if (isUnrestrictedNavUser(user)) return []
  const own = getAvailableWorkspaces(user)
  const allowed = new Set((own.length ? own : workspaceDefinitions).flatMap((space) => space.crossModulePaths ?? []))
  const blocked = [
    ...(user?.capabilities?.includes('view_bpbk') ? [] : ['/bpbk/asesmen', '/bpbk/rujukan']),
    ...(user?.role.name === 'SISWA'
      ? ['/settings', '/settings/whatsapp', '/settings/system-update', '/settings/tamsu-tunnel']
      : []),
  ]
  return items.filter((item) => {
    const path = comparablePath(item.path)
    return isNavigable(item) && allowed.has(path) && !excluded.has(path) && !blocked.includes(path)
  })
}
