/*
 * Defines the homeroom menu once and derives three forms from it: items with counts for the desk,
 * plain links, and the dock with its shortcuts. The catalog's ids tie everything together, since
 * the counters, the dock entries and the dashboard's sections all refer to them. A renamed id
 * therefore has to change in each of those places.
 */
import {
  ClipboardCheck,
  DatabaseZap,
  GraduationCap,
  LayoutDashboard,
  MailCheck,
  Network,
  NotebookPen,
  Radar,
  ShieldAlert,
  Target,
  Trophy,
  Users,
} from 'lucide-react'

import { category, catalog, short, toLink, counted, type CountsOf } from '@/navigation/menu'
import { divisionDock, home, type Section } from '@/navigation/rules'

/**
 * The first argument is the id that the third column of the catalog refers to.
 */
export const walasMenuCategories = [
  category('akademik', 'Rombel & Akademik', GraduationCap, 'Akademik'),
  category('pembinaan', 'Presensi & Disiplin', ClipboardCheck, 'Pembinaan'),
  category('pelaporan', 'Jurnal & Pelaporan', NotebookPen, 'Pelaporan'),
]

/**
 * Each row gives id, title, category id, colour, icon and a short label.
 */
export const walasMenuCatalog = catalog('binaan', [
  ['ringkasan', 'Ringkasan Kelas', 'akademik', 'slate', LayoutDashboard, short('Ringkasan')],
  ['siswa', 'Data Siswa', 'akademik', 'blue', Users, short('Siswa')],
  ['organisasi', 'Organisasi & Piket Kelas', 'akademik', 'teal', Network, short('Organisasi')],
  ['cek-dapodik', 'Cek Dapodik', 'akademik', 'indigo', DatabaseZap, short('Dapodik')],
  ['ketuntasan', 'Ketuntasan Belajar', 'akademik', 'purple', Target, short('Ketuntasan')],
  ['presensi', 'Presensi Kelas', 'pembinaan', 'emerald', ClipboardCheck, short('Presensi')],
  ['izin', 'Persetujuan Izin', 'pembinaan', 'cyan', MailCheck, short('Izin')],
  ['deteksi', 'Deteksi Dini', 'pembinaan', 'amber', Radar, short('Deteksi')],
  ['disiplin', 'Pelanggaran & Kasus', 'pembinaan', 'rose', ShieldAlert, short('Disiplin')],
  ['jurnal', 'Jurnal Wali Kelas', 'pelaporan', 'sky', NotebookPen, short('Jurnal')],
  ['prestasi', 'Prestasi Siswa', 'pelaporan', 'amber', Trophy, short('Prestasi')],
])

/**
 * Maps a menu id to the name of its figure in the counts. `ringkasan` and `organisasi` have none.
 * `as const` keeps the names literal, so that `CountsOf` can derive the accepted keys from them.
 */
const walasCounters = {
  siswa: { of: 'totalSiswa' },
  'cek-dapodik': { of: 'dapodikMismatchCount' },
  presensi: { of: 'tidakHadirToday' },
  deteksi: { of: 'atRiskCount' },
  ketuntasan: { of: 'remedialCount' },
  jurnal: { of: 'totalJurnal' },
  izin: { of: 'pendingIzin' },
  disiplin: { of: 'totalPelanggaran' },
  prestasi: { of: 'totalPrestasi' },
} as const

/**
 * The counts may be left out, as the menu is also needed before any statistics have arrived.
 */
export const getWalasMenuItems = (counts?: CountsOf<typeof walasCounters>) =>
  counted(walasMenuCatalog, walasCounters, counts)

export const getWalasMenuLinks = () => walasMenuCatalog.map(toLink)

/**
 * Only attendance and leave get a shortcut beside the home entry; everything else is reached
 * through the menu entry, which carries all links.
 */
export const getWalasDockItems = (kelas = '', subtab?: Section) =>
  divisionDock({
    tabs: ['binaan'],
    subtab,
    home: 'ringkasan',
    entries: [
      home('walas_beranda', 'Beranda Rombel Binaan'),
      ['walas_presensi', 'Presensi Rombel Binaan', 'Presensi', ClipboardCheck, 'presensi'],
      ['walas_izin', 'Persetujuan Izin Siswa', 'Izin', MailCheck, 'izin'],
    ],
    menu: ['walas_menu', `Menu Kelas ${kelas}`, 'Menu Walas', getWalasMenuLinks()],
  })
