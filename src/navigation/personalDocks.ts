import {
  BookUser,
  CalendarClock,
  CircleUser,
  ClipboardCheck,
  DoorOpen,
  FolderOpen,
  House,
  LayoutGrid,
  MonitorCheck,
  NotebookPen,
  ScanLine,
  ShieldAlert,
  Store,
  UserCheck,
  UserCog,
  Users,
  type LucideIcon,
} from 'lucide-react'

import { type Hue } from '@/navigation/menus/catalogs/rules'

import { address, back, child, type DockChild, type DockItem } from './dock'

/** Duty teachers work on the attendance pages, so only the path counts. */
export function getPiketDockItems(): DockItem[] {
  const gate = '/attendance/gate-scanner'
  const late = '/attendance/terlambat'
  const permits = '/attendance/dispensasi'
  const on = (id: string, label: string, shortLabel: string, icon: LucideIcon, targetPath: string): DockItem => ({
    id,
    label,
    shortLabel,
    icon,
    targetPath,
    isActive: (path) => path.startsWith(targetPath),
  })
  return [
    back(),
    on('piket_scan', 'Scan Gerbang RFID', 'Gerbang', ScanLine, gate),
    {
      id: 'piket_menu',
      label: 'Menu Piket & Keamanan',
      shortLabel: 'Menu Piket',
      icon: LayoutGrid,
      targetPath: gate,
      isActive: (path) => path.startsWith('/attendance') && ![gate, late, permits].includes(path),
      children: [
        child('gate-scanner', 'Gerbang', 'blue', ScanLine, gate),
        child('terlambat', 'Terlambat', 'rose', CalendarClock, late),
        child('dispensasi', 'Dispensasi', 'amber', DoorOpen, permits),
        child('jurnal-piket', 'Jurnal', 'indigo', NotebookPen, '/attendance/jurnal-piket'),
        child('buku-tamu', 'Tamu', 'emerald', BookUser, '/attendance/buku-tamu'),
      ],
    },
    on('piket_terlambat', 'Siswa Terlambat', 'Terlambat', CalendarClock, late),
    on('piket_dispensasi', 'Izin Keluar & Dispensasi', 'Dispensasi', DoorOpen, permits),
  ]
}

const isDashboard = (path: string) => path === '/dashboard' || path === '/dashboard/'

export const getAdminDockItems = (divisions: DockChild[]): DockItem[] => [
  back(),
  {
    id: 'admin_academic',
    label: 'Data Master Siswa',
    shortLabel: 'Master',
    icon: Users,
    targetPath: address('admin', 'siswa'),
    isActive: (path, tab, subtab) => isDashboard(path) && tab === 'admin' && subtab === 'siswa',
  },
  {
    id: 'admin_menu',
    label: 'Semua Dashboard Divisi',
    shortLabel: 'Menu Admin',
    icon: LayoutGrid,
    targetPath: '/dashboard',
    isActive: () => false,
    children: divisions,
  },
  {
    id: 'admin_users',
    label: 'Manajemen Pengguna',
    shortLabel: 'Pengguna',
    icon: UserCog,
    targetPath: '/users',
    isActive: (path) => path.startsWith('/users'),
  },
  {
    id: 'admin_profil',
    label: 'Profil Saya',
    shortLabel: 'Profil',
    icon: CircleUser,
    targetPath: address('profil'),
    isActive: (path, tab) => tab === 'profil' || path.startsWith('/profile'),
  },
]

const studentMenuTabs = ['cbt', 'pkl', 'catatan', 'berkas', 'koperasi', 'portal']

/** The first argument is not read: callers pass what they have at hand. */
export function getSiswaDockItems(_?: unknown, isClassOfficer = false, waiting = 0): DockItem[] {
  const startsWithOne = (path: string, ...starts: string[]) => starts.some((start) => path.startsWith(start))
  const service = (id: string, label: string, hue: Hue, icon: LucideIcon, category: string) =>
    child(id, label, hue, icon, address(id), category)
  return [
    {
      id: 'siswa_beranda',
      label: 'Beranda Siswa',
      shortLabel: 'Beranda',
      icon: House,
      targetPath: address('ringkasan'),
      isActive: (path, tab) => isDashboard(path) && (!tab || tab === 'ringkasan'),
    },
    {
      id: 'siswa_presensi',
      label: 'Presensi Siswa',
      shortLabel: 'Presensi',
      icon: ClipboardCheck,
      targetPath: address('kehadiran'),
      isActive: (path, tab) =>
        (path === '/dashboard' && tab === 'kehadiran') ||
        startsWithOne(path, '/attendance/my-attendance', '/my-attendance'),
    },
    {
      id: 'siswa_menu',
      label: 'Menu Layanan Siswa',
      shortLabel: 'Menu Siswa',
      icon: LayoutGrid,
      targetPath: address('ringkasan'),
      isActive: (_path, tab) => studentMenuTabs.includes(tab ?? ''),
      ...(waiting > 0 && { badge: String(waiting) }),
      children: [
        service('ringkasan', 'Ringkasan Beranda', 'blue', House, 'operasional'),
        service('kehadiran', 'Presensi & Kehadiran', 'emerald', ClipboardCheck, 'operasional'),
        service('cbt', 'Ujian CBT Online', 'purple', MonitorCheck, 'akademik'),
        service('catatan', 'Catatan BK & Disiplin', 'rose', ShieldAlert, 'operasional'),
        service('berkas', 'Berkas Dokumen & Nilai', 'indigo', FolderOpen, 'akademik'),
        service('koperasi', 'Koperasi Siswa (Anggota)', 'emerald', Store, 'layanan'),
        service('portal', 'Portal Aplikasi', 'amber', LayoutGrid, 'layanan'),
        ...(isClassOfficer
          ? [child('petugas_ops', 'Petugas Presensi', 'blue', UserCheck, '/attendance/ops', 'operasional')]
          : []),
      ],
    },
    {
      id: 'siswa_disiplin',
      label: 'Catatan Kedisiplinan',
      shortLabel: 'Disiplin',
      icon: ShieldAlert,
      targetPath: address('catatan'),
      isActive: (path, tab) =>
        (path === '/dashboard' && tab === 'catatan') ||
        startsWithOne(path, '/bpbk/konseling', '/kesiswaan/pelanggaran'),
    },
    {
      id: 'saya',
      label: 'Profil Saya',
      shortLabel: 'Saya',
      icon: CircleUser,
      targetPath: address('profil'),
      isActive: (path, tab) => (path === '/dashboard' && tab === 'profil') || path.startsWith('/profile'),
    },
  ]
}
