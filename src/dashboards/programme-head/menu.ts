/*
 * Defines the programme head's navigation from one catalogue. The menu items add counters to its
 * entries, the links turn the same entries into targets and append two that lead elsewhere, and
 * the dock offers three shortcuts plus a menu built from those links. Ids tie the pieces together,
 * so renaming an entry means following it through the counters and the dock.
 */
import {
  Briefcase,
  ClipboardCheck,
  FileBadge,
  Gavel,
  GraduationCap,
  HandHeart,
  LayoutDashboard,
  Printer,
  School,
  ShieldAlert,
  Star,
  Users,
  Wrench,
} from 'lucide-react'

import { type MenuLink, category, catalog, short, toLink, counted, type CountsOf } from '@/navigation/menu'
import { tiles, divisionDock, type Section } from '@/navigation/rules'

/**
 * The first value is the id that the catalogue entries, the supervision link and the report cards
 * refer to.
 */
export const kaprogMenuCategories = [
  category('jurusan', 'Jurusan', School),
  category('pembinaan', 'Pembinaan', HandHeart),
  category('pkl', 'PKL', Briefcase),
  category('asesmen', 'Asesmen', ClipboardCheck),
]

/**
 * Each entry gives id, label, category, colour and icon in that order, with a short label where
 * one is wanted; nilai_pkl has none.
 */
export const kaprogMenuCatalog = catalog('kaprog', [
  ['beranda', 'Beranda Jurusan', 'jurusan', 'slate', LayoutDashboard, short('Beranda')],
  ['siswa', 'Siswa & Kelas', 'jurusan', 'blue', Users, short('Siswa')],
  ['guru', 'Guru & Sesi KBM', 'jurusan', 'indigo', GraduationCap, short('Guru')],
  ['sarana', 'Sarana Bengkel', 'jurusan', 'teal', Wrench, short('Sarana')],
  ['kehadiran', 'Presensi Rombel', 'pembinaan', 'emerald', ClipboardCheck, short('Presensi')],
  ['pelanggaran', 'Pelanggaran Siswa', 'pembinaan', 'rose', ShieldAlert, short('Pelanggaran')],
  ['pkl', 'PKL & Industri Mitra', 'pkl', 'amber', Briefcase, short('PKL')],
  ['nilai_pkl', 'Nilai PKL', 'pkl', 'purple', Star],
  ['ploting_penguji', 'Plotting Penguji Sidang', 'pkl', 'violet', Gavel, short('Penguji')],
  ['ukk', 'Uji Kompetensi & Sertifikat', 'asesmen', 'cyan', FileBadge, short('UKK')],
])

/**
 * Keys are catalogue ids, and each names the count it reads. The const assertion keeps those names
 * literal, so CountsOf can tell which counts a caller may pass.
 */
const kaprogCounters = {
  sarana: { of: 'saranaRusak' },
  kehadiran: { of: 'atRiskStudents' },
  pelanggaran: { of: 'pelanggaran' },
  pkl: { of: 'pendingMitra' },
  nilai_pkl: { of: 'belumNilaiDudi' },
  ploting_penguji: { of: 'belumSidang' },
} as const

export const getKaprogMenuItems = (counts?: CountsOf<typeof kaprogCounters>) =>
  counted(kaprogMenuCatalog, kaprogCounters, counts)

/** They have a page of their own, which the desk's entry leads to. */
export const reportCards = { id: 'rapor', label: 'Cetak Rapor', category: 'asesmen', icon: Printer }

/**
 * Builds a new array on each call, the catalogue first. The id pembimbing_pkl_link is also what
 * linksFor filters on; changed here alone, the link would show for those who supervise nobody.
 */
export const getKaprogMenuLinks = (): MenuLink[] => [
  ...kaprogMenuCatalog.map(toLink),
  {
    id: 'pembimbing_pkl_link',
    label: 'Meja Bimbingan PKL Saya',
    shortLabel: 'Bimbingan Saya',
    category: 'pkl',
    icon: Briefcase,
    targetPath: '/dashboard?tab=pembimbing_pkl',
    color: tiles.teal,
  },
  { ...reportCards, shortLabel: 'Rapor', targetPath: '/rapor/cetak', color: tiles.indigo },
]

/** Only who supervises interns has a desk for them. */
const linksFor = (supervises: boolean) =>
  getKaprogMenuLinks().filter(({ id }) => supervises || id !== 'pembimbing_pkl_link')

/**
 * Leaving out supervises keeps the supervision link; only an explicit false among booleans removes
 * it. A major that is missing or has an empty name gives the title "Menu Jurusan".
 */
export const getKaprogDockItems = (jurusan?: { nama?: string } | null, subtab?: Section, supervises = true) =>
  divisionDock({
    tabs: ['kaprog'],
    subtab,
    entries: [
      ['kaprog_siswa', 'Data Siswa Jurusan', 'Siswa', Users, 'siswa'],
      ['kaprog_pkl', 'PKL & Industri Mitra', 'PKL', Briefcase, 'pkl'],
      ['kaprog_kehadiran', 'Presensi Rombel Jurusan', 'Presensi', ClipboardCheck, 'kehadiran'],
    ],
    menu: ['kaprog_menu', `Menu ${jurusan?.nama || 'Jurusan'}`, 'Menu Jurusan', linksFor(supervises)],
  })
