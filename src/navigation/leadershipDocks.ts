/*
 * Builds the docks of the principal and of the platform's staff. In each, one item holds
 * `children`, and that is the item `fallbackEntries` looks for when it fills the drawer. The
 * principal's dock depends on the chosen pillar, the platform's on a test of which addresses may
 * be opened.
 */
import {
  BookOpen,
  Building2,
  Building,
  CircleUser,
  ClipboardList,
  Eye,
  FileOutput,
  FolderOpen,
  Handshake,
  HeartHandshake,
  House,
  Landmark,
  LayoutGrid,
  Network,
  ShieldCheck,
  UserCog,
  type LucideIcon,
} from 'lucide-react'

import { resolveMenuIcon } from '@/navigation/icons/rules'

import { consoleSections } from './appSidebar'
import { address, child, entry, isDashboard, type ActiveTest, type DockItem } from './rules'

/**
 * The order matters, as the first three stand before the menu button and the rest after it. The
 * ids are what `pillar` is compared with.
 */
const pillars: [id: string, label: string, shortLabel: string, icon: LucideIcon][] = [
  ['kbm', 'KBM & Guru', 'KBM', BookOpen],
  ['kesiswaan', 'Kesiswaan', 'Siswa', ShieldCheck],
  ['bk', 'Konseling BK', 'BK', HeartHandshake],
  ['sarpras', 'Sarpras & Aset', 'Sarpras', Building2],
  ['hubin', 'Hubin & PKL', 'Hubin', Handshake],
  ['tu', 'Tata Usaha', 'TU', FolderOpen],
]

/** The principal looks at the school through its six divisions; the menu leads to where he decides. */
export function getKepsekDockItems(pillar?: string): DockItem[] {
  const items = pillars.map(([id, label, shortLabel, icon]): DockItem => {
    // All six share one address, so the path cannot tell them apart. The pillar is captured here,
    // which means the dock has to be built anew when it changes.
    const isActive: ActiveTest = (path, tab) => isDashboard(path) && tab !== 'profil' && pillar === id
    return { ...entry(id, [label, shortLabel], icon, '/dashboard', isActive), isPillar: true }
  })
  const more = entry('lensa_more', ['Menu Kepala Sekolah', 'Menu'], LayoutGrid, '/dashboard', () => false, [
    child('ringkasan', 'Overview Eksekutif', 'emerald', Landmark, address('ringkasan')),
    child('supervisi', 'Supervisi Akademik', 'purple', Eye, '/kurikulum/supervisi'),
    child('disposisi', 'Disposisi Surat', 'blue', FileOutput, '/correspondence/dashboard'),
    child('struktur', 'Struktur Organisasi', 'indigo', Network, '/academic/struktur-organisasi'),
    child('laporan', 'Pusat Laporan', 'amber', ClipboardList, '/reports'),
    child('profil', 'Profil Kepala Sekolah', 'slate', CircleUser, address('profil')),
  ])
  // Puts the menu fourth of seven, between `bk` and `sarpras`.
  return [...items.slice(0, 3), more, ...items.slice(3)]
}

/**
 * Computed once at load, with icon names resolved to components. Rights are applied later, for
 * each call.
 */
const consolePages = consoleSections.flatMap(([section, , pages]) =>
  pages.map(([id, label, path, icon]) => child(id, label, 'slate', resolveMenuIcon(icon), path, section)),
)

/** The platform's staff work for all schools; their menu is the console. Its support may not open every page. */
export const getPlatformDockItems = (opens: (address: string) => boolean): DockItem[] => {
  // Matches deeper pages too, unlike the platform's home entry, which is lit only on exactly
  // `/superadmin`.
  const under = (start: string) => (path: string) => path.startsWith(start)
  const isOpen = ({ targetPath }: { targetPath: string }) => opens(targetPath)
  // The test runs twice: here on the menu's pages and at the end on the dock itself. The menu
  // button is judged by its own address, not by whether any pages are left.
  const pages = consolePages.filter(isOpen)
  return [
    entry('platform_beranda', ['Beranda Platform', 'Beranda'], House, '/superadmin', (path) => path === '/superadmin'),
    entry('platform_tenants', ['Kelola Tenant', 'Tenant'], Building, '/tenants', under('/tenants')),
    entry('platform_menu', ['Menu Platform', 'Menu'], LayoutGrid, '/superadmin', () => false, pages),
    entry('platform_roles', ['Hak Akses & Role', 'Akses'], UserCog, '/management/roles', under('/management/roles')),
    entry('saya', ['Profil Saya', 'Saya'], CircleUser, '/profile', under('/profile')),
  ].filter(isOpen)
}
