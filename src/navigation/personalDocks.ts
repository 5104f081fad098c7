/*
 * Builds the bottom docks for students, staff and administrators: short lists of entries, each
 * with an address and a test that tells whether it is the current one. `personalDock` chooses
 * between the student's and the staff's dock by the active ecosystem, and the administrator's dock
 * is built separately. Each menu entry carries children, which is how the remaining pages and
 * dashboards are reached from a dock with five places. The functions keep no state and build their
 * lists anew on each call.
 */
import {
  CalendarDays,
  CircleUser,
  ClipboardCheck,
  FolderOpen,
  House,
  LayoutDashboard,
  LayoutGrid,
  ListChecks,
  MonitorCheck,
  NotebookPen,
  ShieldAlert,
  Store,
  UserCheck,
  UserCog,
  Users,
  type LucideIcon,
} from 'lucide-react'

import {
  type Hue,
  address,
  back,
  child,
  entry,
  isDashboard,
  type ActiveTest,
  type DockChild,
  type DockItem,
} from './rules'
import type { BottomNav } from './useBottomNavState'

/** The dock of a student or a teacher. */
export const personalDock = ({ activeEcosystem, options, dashboards, currentSubtab }: BottomNav) =>
  activeEcosystem === 'siswa'
    ? getSiswaDockItems(undefined, options.isPetugasKelas)
    : getPortalDockItems(dashboards, currentSubtab, options.teaches)

/** The staff's own area. Its menu also opens the dashboards of whatever else they do at the school. */
export function getPortalDockItems(dashboards: DockChild[], subtab?: string | null, teaches = true): DockItem[] {
  // A missing tab counts as home, because a plain dashboard address shows the same page as
  // `tab=ringkasan`.
  const isHome: ActiveTest = (path, tab) => isDashboard(path) && (!tab || tab === 'ringkasan')
  // The timetable has two addresses, `tab=jadwal` and the home tab with `subtab=jadwal`. The
  // second also satisfies `isHome`, so the home entry below checks the subtab itself; otherwise
  // both would light up.
  const isSchedule: ActiveTest = (path, tab) =>
    (isDashboard(path) && tab === 'jadwal') || (isHome(path, tab) && subtab === 'jadwal')
  // Used for the dock entry and for the first item of the menu, so the two names cannot drift
  // apart.
  const home = teaches ? 'Beranda Guru' : 'Beranda Staf'
  // Put before the dashboards in the menu, so there is a way back home even when `dashboards` is
  // empty.
  const overview = child('ringkasan', home, 'blue', House, address('ringkasan'), 'operasional')
  return [
    entry(
      'base_beranda',
      [home, 'Beranda'],
      House,
      address('ringkasan'),
      (path, tab) => isHome(path, tab) && (!subtab || subtab === 'ringkasan'),
    ),
    teaches
      ? entry('base_jadwal', ['Jadwal Mengajar', 'Jadwal'], CalendarDays, address('ringkasan', 'jadwal'), isSchedule)
      : entry(
          'base_tugas',
          ['Tugas Saya', 'Tugas'],
          ListChecks,
          address('action_hub'),
          (path, tab) => isDashboard(path) && tab === 'action_hub',
        ),
    entry('base_menu', [teaches ? 'Menu Guru' : 'Menu Staf', 'Menu'], LayoutGrid, address('ringkasan'), () => false, [
      overview,
      ...dashboards,
    ]),
    teaches
      ? entry('base_nilai', ['Buku Nilai Guru', 'Nilai'], NotebookPen, '/rapor/input-nilai', (path) =>
          path.startsWith('/rapor'),
        )
      : entry('base_presensi', ['Presensi Saya', 'Presensi'], UserCheck, '/attendance/my-attendance', (path) =>
          path.startsWith('/attendance/my-attendance'),
        ),
    entry(
      'saya',
      ['Profil Saya', 'Saya'],
      CircleUser,
      address('profil'),
      (path, tab) => (isDashboard(path) && tab === 'profil') || path.startsWith('/profile'),
    ),
  ]
}

/** An administrator who teaches goes back to his lessons, and from there by the menu to his own desk. */
export const getAdminDockItems = (divisions: DockChild[], teaches = false): DockItem[] => [
  back(),
  entry(
    'admin_academic',
    ['Data Master Siswa', 'Master'],
    Users,
    address('admin', 'siswa'),
    (path, tab, subtab) => isDashboard(path) && tab === 'admin' && subtab === 'siswa',
  ),
  entry('admin_menu', ['Semua Dashboard Divisi', 'Menu Admin'], LayoutGrid, '/dashboard', () => false, [
    ...(teaches ? [child('admin', 'Dashboard Admin', 'blue', LayoutDashboard, address('admin'))] : []),
    ...divisions,
  ]),
  entry('admin_users', ['Manajemen Pengguna', 'Pengguna'], UserCog, '/users', (path) => path.startsWith('/users')),
  entry(
    'admin_profil',
    ['Profil Saya', 'Profil'],
    CircleUser,
    address('profil'),
    (path, tab) => tab === 'profil' || path.startsWith('/profile'),
  ),
]

/**
 * Tabs that light up the menu entry, being pages reached through it. Home, attendance and profile
 * are left out since they have dock entries of their own.
 */
const menuTabs = ['cbt', 'pkl', 'catatan', 'berkas', 'koperasi', 'portal']

/** `waiting` is shown on the menu. The first argument is not read. */
export function getSiswaDockItems(_: unknown, isClassOfficer = false, waiting = 0): DockItem[] {
  // Makes a test from one tab and any number of path beginnings. `on('profil', '/profile')` holds
  // for `/dashboard` with the tab 'profil' and for `/profile/edit`, but not for `/dashboard/x`, as
  // the dashboard path must match exactly.
  const on =
    (wanted: string, ...pages: string[]): ActiveTest =>
    (path, tab) =>
      (path === '/dashboard' && tab === wanted) || pages.some((page) => path.startsWith(page))
  // The id is also passed to `address`, so a service must be named after the tab it opens.
  const service = (id: string, label: string, hue: Hue, icon: LucideIcon, category: string) =>
    child(id, label, hue, icon, address(id), category)
  const services = [
    service('ringkasan', 'Ringkasan Beranda', 'blue', House, 'operasional'),
    service('kehadiran', 'Presensi & Kehadiran', 'emerald', ClipboardCheck, 'operasional'),
    service('cbt', 'Ujian CBT Online', 'purple', MonitorCheck, 'akademik'),
    service('catatan', 'Catatan BK & Disiplin', 'rose', ShieldAlert, 'operasional'),
    service('berkas', 'Berkas Dokumen & Nilai', 'indigo', FolderOpen, 'akademik'),
    service('koperasi', 'Koperasi Siswa (Anggota)', 'emerald', Store, 'layanan'),
    service('portal', 'Portal Aplikasi', 'amber', LayoutGrid, 'layanan'),
  ]
  // Made with `child` directly because its page lies outside the dashboard and its id is no tab.
  // It joins the menu only for a class officer.
  const officer = child('petugas_ops', 'Petugas Presensi', 'blue', UserCheck, '/attendance/ops', 'operasional')
  // Kept in a variable so the badge can be added below. Its test looks at the tab alone, and a
  // missing tab becomes an empty string, which is not in `menuTabs`.
  const menu = entry(
    'siswa_menu',
    ['Menu Layanan Siswa', 'Menu Siswa'],
    LayoutGrid,
    address('ringkasan'),
    (_path, tab) => menuTabs.includes(tab ?? ''),
    isClassOfficer ? [...services, officer] : services,
  )
  // The order is the order in the dock. With `waiting` at 3 the menu is copied with the badge '3';
  // at zero or below it goes in without a badge key.
  return [
    entry(
      'siswa_beranda',
      ['Beranda Siswa', 'Beranda'],
      House,
      address('ringkasan'),
      (path, tab) => isDashboard(path) && (!tab || tab === 'ringkasan'),
    ),
    entry(
      'siswa_presensi',
      ['Presensi Siswa', 'Presensi'],
      ClipboardCheck,
      address('kehadiran'),
      on('kehadiran', '/attendance/my-attendance', '/my-attendance'),
    ),
    waiting > 0 ? { ...menu, badge: String(waiting) } : menu,
    entry(
      'siswa_disiplin',
      ['Catatan Kedisiplinan', 'Disiplin'],
      ShieldAlert,
      address('catatan'),
      on('catatan', '/bpbk/konseling', '/kesiswaan/pelanggaran'),
    ),
    entry('saya', ['Profil Saya', 'Saya'], CircleUser, address('profil'), on('profil', '/profile')),
  ]
}
