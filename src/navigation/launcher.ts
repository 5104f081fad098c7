/*
 * Works out which workspace to show and which of its pages to offer as tiles. `launcherWorkspace`
 * settles the workspace, `launcherItems` filters the server's menu for a workspace id, and
 * `launcherGroups` splits a list of pages into cards. The id links the steps: with an entry in
 * `rules` the pages are matched by path and group name, without one the choice is left to
 * `filterWorkspaceMenuItems`.
 */
import type { SessionUser } from '@/core/session'
import {
  comparablePath,
  filterWorkspaceMenuItems,
  flattenWorkspaceMenu,
  type FlatMenuItem,
  type NavMenuGroup,
} from '@/navigation/server-menu/rules'
import { getAvailableWorkspaces, workspaceDefinitions } from '@/navigation/workspaces/rules'

/**
 * A page needs to meet only one of the two tests. Words must be in capitals, since the group's
 * name is upper-cased before the search and a lower-case word would never be found.
 */
type Rule = {
  /** A page belongs to the workspace by where its path begins … */
  starts: string[]
  /** … or by a word in the name of its menu group. */
  words: string[]
  /** What is shown when the server's menu holds nothing for it. */
  usual: [title: string, path: string, icon: string][]
}

/**
 * Shared by two workspace ids in `rules`, so a change here reaches both.
 */
const cooperative: Rule = {
  starts: ['/cooperative'],
  words: ['KOPERASI', 'KANTIN'],
  usual: [
    ['Kasir POS', '/cooperative/pos', 'ShoppingCart'],
    ['Anggota', '/cooperative/members', 'Users'],
    ['Simpanan', '/cooperative/savings', 'PiggyBank'],
    ['Pinjaman', '/cooperative/loans', 'Banknote'],
    ['Produk', '/cooperative/products', 'Package'],
    ['Kas & Bank', '/cooperative/cash-bank', 'Wallet'],
    ['SHU', '/cooperative/shu', 'Coins'],
    ['Sidang RAT', '/cooperative/rat', 'Vote'],
  ],
}
const letters: Rule = {
  starts: ['/correspondence'],
  words: ['PERSURATAN', 'SURAT'],
  usual: [
    ['Surat Masuk', '/correspondence/surat-masuk', 'Mail'],
    ['Surat Keluar', '/correspondence/surat-keluar', 'FileText'],
    ['Surat Keterangan', '/correspondence/surat-keterangan', 'Stamp'],
    ['Mutasi Siswa', '/correspondence/mutasi', 'RefreshCw'],
    ['Serah Ijazah', '/correspondence/bast-ijazah', 'FileBadge'],
  ],
}

/**
 * Keyed by workspace id. A usual page may lie outside the rule's own `starts`, as
 * `/academic/mapel` does for the curriculum, which is why `launcherItems` has an extra case for
 * it.
 */
const rules: Record<string, Rule> = {
  ADMIN_WORKSPACE: {
    starts: ['/academic', '/documents', '/attendance/ops', '/management', '/users', '/settings'],
    words: ['AKADEMIK', 'DATA MASTER', 'SISTEM'],
    usual: [
      ['Data Siswa', '/academic/siswa', 'GraduationCap'],
      ['Data Guru', '/academic/guru', 'Users'],
      ['Kelas', '/academic/kelas', 'School'],
      ['Mata Pelajaran', '/academic/mapel', 'BookOpen'],
      ['Jurusan', '/academic/jurusan', 'Briefcase'],
      ['Struktur Organisasi', '/academic/struktur-organisasi', 'Network'],
      ['Pengguna', '/users', 'UserCog'],
      ['Pengaturan', '/settings', 'Settings'],
    ],
  },
  SARPRAS_WORKSPACE: {
    starts: ['/sarpras'],
    words: ['SARPRAS', 'ASET'],
    usual: [
      ['Inventaris', '/sarpras/inventory', 'Package'],
      ['Peminjaman', '/sarpras/loans', 'Boxes'],
      ['Perbaikan', '/sarpras/maintenance', 'Wrench'],
    ],
  },
  KURIKULUM_WORKSPACE: {
    starts: ['/kurikulum'],
    words: ['KURIKULUM'],
    usual: [
      ['Jadwal Pelajaran', '/kurikulum/jadwal', 'Clock'],
      ['Plotting Guru', '/kurikulum/guru-mapel', 'UserCheck'],
      ['Kalender Akademik', '/kurikulum/kalender', 'CalendarDays'],
      ['Perangkat Ajar', '/kurikulum/perangkat', 'Folder'],
      ['Supervisi', '/kurikulum/supervisi', 'Eye'],
      ['Pengaturan Jam', '/kurikulum/jam-kbm', 'Clock'],
      ['Jadwal Piket', '/kurikulum/jadwal-piket', 'ShieldCheck'],
      ['Mata Pelajaran', '/academic/mapel', 'BookOpen'],
    ],
  },
  KESISWAAN_WORKSPACE: {
    starts: ['/kesiswaan'],
    words: ['KESISWAAN'],
    usual: [
      ['Pelanggaran', '/kesiswaan/pelanggaran', 'ShieldAlert'],
      ['Prestasi', '/kesiswaan/prestasi', 'Trophy'],
      ['Jadwal Kegiatan', '/kesiswaan/jadwal-kegiatan', 'CalendarDays'],
      ['Pos Keamanan', '/kesiswaan/pos-keamanan', 'ScanLine'],
    ],
  },
  HUBIN_WORKSPACE: {
    starts: ['/hubin'],
    words: ['HUBIN', 'INDUSTRI', 'PKL'],
    usual: [
      ['Mitra Industri', '/hubin/mitra', 'Handshake'],
      ['Penempatan PKL', '/hubin/penempatan', 'Briefcase'],
      ['Presensi PKL', '/hubin/absensi', 'ClipboardCheck'],
      ['Bursa Kerja', '/hubin/bkk', 'UserCheck'],
      ['Tracer Study', '/hubin/tracer', 'ChartColumn'],
    ],
  },
  BPBK_WORKSPACE: {
    starts: ['/bpbk'],
    words: ['BPBK', 'BP/BK', 'KONSELING'],
    usual: [
      ['Kasus Siswa', '/bpbk/cases', 'ClipboardList'],
      ['Konseling', '/bpbk/konseling', 'HeartHandshake'],
      ['Asesmen BK', '/bpbk/asesmen', 'ListChecks'],
      ['Rujukan BK', '/bpbk/rujukan', 'LifeBuoy'],
    ],
  },
  COOPERATIVE_WORKSPACE: cooperative,
  KOPERASI_WORKSPACE: cooperative,
  CBT_WORKSPACE: {
    starts: ['/cbt'],
    words: ['CBT', 'UJIAN'],
    usual: [
      ['Bank Soal', '/cbt/bank-soal', 'BookOpen'],
      ['Jadwal Ujian', '/cbt/jadwal', 'Calendar'],
      ['Sesi Ujian', '/cbt/sesi', 'MonitorCheck'],
    ],
  },
  RAPOR_WORKSPACE: {
    starts: ['/rapor'],
    words: ['RAPOR', 'NILAI'],
    usual: [
      ['Input Nilai', '/rapor/input-nilai', 'Star'],
      ['Cetak Rapor', '/rapor/cetak', 'Printer'],
      ['Nilai Ekskul', '/rapor/eskul', 'Trophy'],
    ],
  },
  TU_KOORDINATOR_WORKSPACE: letters,
  PERSURATAN_WORKSPACE: letters,
}

/**
 * The path serves as id, so paths within one rule have to differ. The empty `categoryLabel` makes
 * `launcherGroups` gather all these items under the workspace's own label.
 */
const usualItems = ({ usual }: Rule): FlatMenuItem[] =>
  usual.map(([title, path, icon]) => ({ id: path, title, path, icon, categoryLabel: '' }))

/** A link to the workspace's own first page, from where the tiles are seen. */
function isHomeLink({ path: raw, title: name }: FlatMenuItem, workspaceId: string) {
  // `/cooperative/dashboard` is dropped by its ending and `/cooperative/pos` stays. A title counts
  // when `Dashboard` is its whole first word, in any case.
  const path = comparablePath(raw)
  return (
    /^(\/dashboard|#)$|^menu:|\/dashboard$/.test(path) ||
    /^dashboard( |$)/i.test(name) ||
    (workspaceId === 'KESISWAAN_WORKSPACE' && path === '/kesiswaan/monitoring')
  )
}

/** The workspace whose pages are shown: the one named, else the user's first of his own. */
export function launcherWorkspace(workspaceId: string | undefined, user: SessionUser | null) {
  if (workspaceId) {
    const known = workspaceDefinitions.find(({ id }) => id === workspaceId)
    // An unknown id is kept as it is, so that `launcherItems` can still look for a rule under it;
    // only the label is made up here.
    return known ?? { id: workspaceId, label: /COOP|KOPERASI/.test(workspaceId) ? 'Koperasi' : 'Modul' }
  }
  const own = getAvailableWorkspaces(user)
  // The teacher's and the student's workspace are passed over as long as there is another.
  // Somebody with only those gets the first of them, and somebody with none gets the curriculum,
  // whose definition must therefore exist.
  return (
    own.find(({ id }) => !['TEACHER_WORKSPACE', 'STUDENT_WORKSPACE'].includes(id)) ??
    own[0] ??
    workspaceDefinitions.find(({ id }) => id === 'KURIKULUM_WORKSPACE')!
  )
}

/** The pages of a workspace that the server's menu grants, else the usual ones. */
export function launcherItems(menu: NavMenuGroup[], user: SessionUser | null, workspaceId: string) {
  const items = flattenWorkspaceMenu(menu)
  // `hasOwn` keeps an id such as `constructor` from finding something inherited from
  // `Object.prototype` and being treated as a rule.
  const rule = Object.hasOwn(rules, workspaceId) ? rules[workspaceId] : undefined
  const isPage = (item: FlatMenuItem) => !isHomeLink(item, workspaceId)
  // The only branch that uses `user`. It has no usual pages to fall back on, so the result may be
  // empty.
  if (!rule) return filterWorkspaceMenuItems(items, user, workspaceId).primaryItems.filter(isPage)
  const belongs = ({ path: raw, categoryLabel }: FlatMenuItem) => {
    const path = comparablePath(raw)
    // The curriculum's extra page is compared exactly, so this case does not let in the rest of
    // `/academic`.
    return (
      rule.starts.some((start) => path.startsWith(start)) ||
      rule.words.some((word) => categoryLabel.toUpperCase().includes(word)) ||
      (workspaceId === 'KURIKULUM_WORKSPACE' && path === '/academic/mapel')
    )
  }
  const own = items.filter((item) => belongs(item) && isPage(item))
  // All or nothing: a single page from the server's menu is enough to leave out every usual one.
  return own.length ? own : usualItems(rule)
}

/** One card for each menu group that the pages come from. */
export function launcherGroups(items: FlatMenuItem[], label: string) {
  // Cards appear in the order in which their groups first occur. With the label `Koperasi`, items
  // from the groups `A`, none and `A` make two cards: `A` with two items, then `Koperasi` with
  // one.
  const groups = new Map<string, FlatMenuItem[]>()
  for (const item of items) {
    const title = item.categoryLabel || label
    groups.set(title, [...(groups.get(title) ?? []), item])
  }
  return [...groups].map(([title, members]) => ({ title, items: members }))
}
