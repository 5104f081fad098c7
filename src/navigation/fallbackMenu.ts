/*
 * Turns a workspace's dock and a person's duties into a flat list of menu entries, and supplies
 * the groups, the current entry's id and the header that go with it. `fallbackEntries` does the
 * merging: dock items pass through `toEntry`, further tools come from small builders, and a map
 * keyed by id keeps the first entry of each. Groups and entries are tied together only by strings,
 * such as `jabatan` or `layanan`, so renaming a group means renaming it in the builders too. No
 * state changes between calls, but the constant lists are shared by all of them.
 */
import {
  Bell,
  BookOpenCheck,
  Building2,
  CalendarDays,
  Eye,
  FolderOpen,
  Gavel,
  GraduationCap,
  HeartHandshake,
  IdCard,
  MonitorCheck,
  Notebook,
  NotebookPen,
  Store,
  UserCheck,
  type LucideIcon,
} from 'lucide-react'

import { ecosystemForDashboardId, getEcosystemLabel, type EcosystemId } from '@/core/workspaces'
import { kurikulumMenuCategories } from '@/curriculum/desk/menu'
import { walasMenuCategories } from '@/dashboards/homeroom/menu'
import { kaprogMenuCategories } from '@/dashboards/programme-head/menu'
import { sarprasMenuCategories } from '@/facilities/desk/menu'
import { hubinMenuCategories } from '@/internship/desk/menu'
import { bkkMenuCategories } from '@/internship/job-board/menu'
import { tuMenuCategories } from '@/office/desk/menu'
import { bpbkMenuCategories } from '@/student-affairs/counselling/menu'
import { kesiswaanMenuCategories } from '@/student-affairs/desk/menu'

import { consoleSections } from './appSidebar'
import { type MenuEntry, type WorkspaceMenuCategory, tiles, type DockChild, type DockItem } from './rules'

/** An entry of the drawer that the frame opens for workspaces without one of their own. */
type FallbackEntry = MenuEntry & { targetPath: string; color?: string }

/**
 * The flags decide whether an entry appears and the counts only feed its badge. One exception: a
 * teacher in the portal gets the proctoring entry even when `isPengawasCbt` is false.
 */
export type Duties = {
  isSiswa: boolean
  isKepsek: boolean
  /** Others have no lessons. */
  teaches: boolean
  /** Of gate staff, who have no portal to choose them from. */
  otherDesks?: DockChild[]
  isPengawasCbt: boolean
  pengawasCbtActiveCount: number
  isPengujiSidang: boolean
  pengujiSidangUnexaminedCount: number
}

/**
 * Made to be spread into an entry. A count of 0 gives `{}`, so the entry has no `badge` key at
 * all, while 3 gives both the badge and its colour.
 */
const counter = (count: number, badgeColor: string) => (count > 0 ? { badge: count, badgeColor } : {})

/**
 * The default category also applies when a caller passes `undefined`, which `proctoring` relies on
 * when it hands on its own optional category.
 */
const tool = (
  id: string,
  [label, shortLabel]: [string, string],
  icon: LucideIcon,
  targetPath: string,
  category = 'operasional',
): FallbackEntry => ({ id, label, shortLabel, icon, targetPath, category })

const home = '/dashboard?tab=ringkasan&subtab='

const proctoring = (duties: Duties, category?: string): FallbackEntry => ({
  ...tool('pengawas_cbt', ['Pengawas Ujian CBT', 'Pengawas CBT'], Eye, `${home}pengawas_cbt`, category),
  ...counter(duties.pengawasCbtActiveCount, 'bg-emerald-ink text-surface'),
})
const examining = (duties: Duties): FallbackEntry => ({
  ...tool('sidang_guru', ['Sidang PKL', 'Sidang'], Gavel, `${home}sidang_guru`),
  ...counter(duties.pengujiSidangUnexaminedCount, 'bg-amber-ink text-surface'),
})
/**
 * The id doubles as the tab in the address. Students and staff get different ids, so a check for
 * an existing cooperative entry has to look for both.
 */
const ownCooperative = (isSiswa: boolean, category = 'layanan'): FallbackEntry => {
  const [id, names]: [string, [string, string]] = isSiswa
    ? ['koperasi', ['Koperasi Siswa (Anggota)', 'Koperasi Siswa']]
    : ['koperasi-saya', ['Koperasi Saya (Anggota)', 'Koperasi Saya']]
  return { ...tool(id, names, Store, `/dashboard?tab=${id}`, category), color: tiles.emerald }
}

/**
 * Built once when the module loads and handed out by reference, so callers must not change these
 * entries.
 */
const staffTools = [
  tool('tugas', ['Pusat Tugas & Peringatan', 'Tugas'], Bell, '/dashboard?tab=action_hub'),
  ownCooperative(false),
]

const gateTools = [
  tool('presensi-saya', ['Presensi Saya', 'Presensi Saya'], UserCheck, '/attendance/my-attendance'),
  ownCooperative(false),
]

/**
 * The order here is the order in which new entries join the menu. Examining appears only for
 * appointed examiners, while proctoring is unconditional.
 */
const teachingTools = (duties: Duties): FallbackEntry[] => [
  tool('jadwal', ['Jadwal Mengajar', 'Jadwal'], CalendarDays, `${home}jadwal`),
  tool('manual_presensi', ['Presensi KBM Harian', 'Presensi'], UserCheck, '/dashboard?tab=kbm'),
  tool('jurnal', ['Jurnal Mengajar Guru', 'Jurnal'], Notebook, '/kurikulum/jurnal'),
  tool('perangkat', ['Perangkat Ajar Saya', 'Perangkat'], FolderOpen, `${home}perangkat`),
  tool('cbt', ['Bank Soal CBT Online', 'CBT'], MonitorCheck, `${home}cbt`),
  proctoring(duties),
  ...(duties.isPengujiSidang ? [examining(duties)] : []),
  tool('nilai', ['Buku Nilai Guru', 'Nilai'], NotebookPen, '/rapor/input-nilai'),
  ...staffTools,
]

const toEntry = (item: DockItem | DockChild, category?: string): FallbackEntry => {
  // The cast lets optional fields be read from either kind of item; those an item lacks come out
  // as `undefined` and are dealt with below.
  const { id, label, shortLabel, icon, badge, targetPath, ...rest } = item as DockChild
  // An ecosystem set on the item wins. Otherwise only ids that begin with `dash-` are looked up.
  const roleEcosystem = rest.roleEcosystem ?? (id.startsWith('dash-') ? ecosystemForDashboardId(id) : undefined)
  // Fields are picked one by one, so others, such as `children`, do not travel along. A badge of 0
  // survives because it is compared with `undefined`, whereas an empty colour is dropped. The
  // item's own category beats the one passed in.
  return {
    id,
    label,
    shortLabel: shortLabel || label,
    icon,
    targetPath,
    category: rest.category ?? category,
    ...(badge !== undefined && { badge }),
    ...(rest.color && { color: rest.color }),
    ...(roleEcosystem && { roleEcosystem }),
  }
}

/** What the dock's menu holds, and what else somebody does at the school. */
export function fallbackEntries(dock: DockItem[], ecosystem: EcosystemId, duties: Duties): FallbackEntry[] {
  // A map keeps insertion order, so the first entry of an id fixes both its content and its place.
  // For a teacher in the portal who also proctors, the later `add(proctoring(duties))` changes
  // nothing.
  const entries = new Map<string, FallbackEntry>()
  const add = (entry: FallbackEntry) => {
    if (!entries.has(entry.id)) entries.set(entry.id, entry)
  }
  const isPortal = ecosystem === 'portal'
  // Only the first item with a non-empty `children` list counts. When there is one, the menu is
  // made from its children and the dock's other items are left out.
  const children = dock.find((item) => item.children?.length)?.children
  if (children) {
    for (const child of children) add(toEntry(child, isPortal ? 'jabatan' : undefined))
    // Inside the portal `otherDesks` is ignored. Outside it, the gate tools depend on the list
    // being present, not on its length: an empty list still adds them.
    if (isPortal) (duties.teaches ? teachingTools(duties) : staffTools).forEach(add)
    else if (duties.otherDesks) [...duties.otherDesks.map((desk) => toEntry(desk)), ...gateTools].forEach(add)
    // The office, the gate and the principal watch over exams, too, and come back to them from here.
    if (duties.isPengawasCbt) add(proctoring(duties))
    // Docks with a menu end here, so the examining and cooperative steps below apply only to docks
    // without children.
    return [...entries.values()]
  }
  // Drops the buttons that lead back or open a menu, as they are no pages. `back` is matched
  // anywhere in the id, so a page whose id contains it would disappear as well.
  const isPage = ({ id }: DockItem) => !id.includes('back') && id !== 'base_divisi_more' && id !== 'lensa_more'
  for (const item of dock.filter(isPage)) add(toEntry(item))
  const isOffice = ecosystem === 'tu'
  if (duties.isPengawasCbt) add(proctoring(duties, isOffice ? 'persuratan' : 'operasional'))
  if (duties.isPengujiSidang) add(examining(duties))
  // Both ids are checked because the map only catches equal ones: a dock with `koperasi` would
  // otherwise gain `koperasi-saya` beside it for a member of staff.
  const hasCooperative = entries.has('koperasi') || entries.has('koperasi-saya')
  if (!hasCooperative && !duties.isKepsek) add(ownCooperative(duties.isSiswa, isOffice ? 'persuratan' : 'layanan'))
  return [...entries.values()]
}

const group = (id: string, label: string, shortLabel: string, icon: LucideIcon): WorkspaceMenuCategory => ({
  id,
  label,
  shortLabel,
  icon,
})

/**
 * Partial on purpose of the lookup: an ecosystem that has no row here is handled by the later
 * choices in `fallbackCategories`.
 */
const categories: Partial<Record<EcosystemId, WorkspaceMenuCategory[]>> = {
  kaprog: kaprogMenuCategories,
  kurikulum: kurikulumMenuCategories,
  kesiswaan: kesiswaanMenuCategories,
  walas: walasMenuCategories,
  hubin: hubinMenuCategories,
  sarpras: sarprasMenuCategories,
  bpbk: bpbkMenuCategories,
  bkk: bkkMenuCategories,
  tu: tuMenuCategories,
  portal: [
    group('jabatan', 'Ekosistem Jabatan & Peran', 'Jabatan', IdCard),
    group('operasional', 'Operasional KBM & Mengajar', 'KBM', BookOpenCheck),
    group('layanan', 'Layanan Anggota & Kesejahteraan', 'Layanan', HeartHandshake),
  ],
}
const studentCategories = [
  group('operasional', 'Operasional Siswa', 'Operasional', UserCheck),
  group('akademik', 'Akademik & Penilaian', 'Akademik', GraduationCap),
  group('layanan', 'Layanan & Informasi', 'Layanan', HeartHandshake),
]

const consoleCategories = consoleSections.map(([id, label]) => group(id, label, label, Building2))

/**
 * The table is asked first, so a student in the portal gets the portal's groups and not the
 * student ones. An ecosystem that fits nothing yields `undefined`, which callers have to expect.
 */
export const fallbackCategories = (ecosystem: EcosystemId, isSiswa: boolean) =>
  categories[ecosystem] ??
  (isSiswa || ecosystem === 'siswa' ? studentCategories : ecosystem === 'admin' ? consoleCategories : undefined)

/**
 * Needed where a tab without a subtab stands for an entry: `?tab=kbm` marks `manual_presensi`. A
 * subtab is used as the id directly, so `subtab=cbt` works only because the entry is called `cbt`
 * too.
 */
const tabEntries: Record<string, string> = { action_hub: 'tugas', jadwal: 'jadwal', kbm: 'manual_presensi' }

/** The entry that stands for the page on screen. */
export const fallbackCurrent = (ecosystem: EcosystemId, tab?: string | null, subtab?: string | null) =>
  subtab || tabEntries[tab ?? ''] || (ecosystem === 'kaprog' ? 'beranda' : 'ringkasan')

/** The school's own words for somebody's place. */
type Place = {
  jurusan?: { nama?: string; singkatan?: string; logo_url?: string }
  kelas?: string
  siswa?: string
  schoolLogo?: string
}

type Header = { title: string; subtitle: string; roleBadge: string; roleIcon?: LucideIcon; logoUrl?: string }

/** Whose menu it is. */
export function fallbackHeader(ecosystem: EcosystemId, isSiswa: boolean, place: Place): Header {
  // Every part of the place may be missing. The fallbacks below use `||`, so an empty string gives
  // way to the standard wording just as `undefined` does.
  const { jurusan, kelas, siswa, schoolLogo: logoUrl } = place
  if (ecosystem === 'kaprog') {
    return {
      title: jurusan?.nama || 'Program Keahlian',
      subtitle: jurusan?.singkatan ? `${jurusan.singkatan} • Kejuruan` : 'Manajemen Jurusan',
      roleBadge: 'KAPROG',
      roleIcon: GraduationCap,
      logoUrl: jurusan?.logo_url || logoUrl,
    }
  }
  if (ecosystem === 'walas') {
    const subtitle = 'Manajemen Kelas Binaan'
    return { title: kelas || 'Wali Kelas', subtitle, roleBadge: 'WALAS', roleIcon: UserCheck, logoUrl }
  }
  if (ecosystem === 'portal') {
    const subtitle = 'Ekosistem Peran & Aksi Cepat'
    return { title: 'Pusat Layanan & Menu', subtitle, roleBadge: 'PORTAL', roleIcon: IdCard, logoUrl }
  }
  // Comes after the three workspaces above, so a student who is in the portal sees the portal's
  // header.
  if (isSiswa || ecosystem === 'siswa') {
    const subtitle = 'Menu Layanan & Akademik Siswa'
    return { title: siswa || 'Portal Siswa', subtitle, roleBadge: 'SISWA', roleIcon: GraduationCap, logoUrl }
  }
  // The remaining ecosystems take title and badge from one label and carry no `roleIcon`.
  const title = getEcosystemLabel(ecosystem)
  return { title, subtitle: 'Menu Ekosistem & Layanan', roleBadge: title.toUpperCase(), logoUrl }
}
