/*
 * Describes the office's menu once, as categories and a catalog, and derives from it the menu with
 * counters, the plain links and the dock. The ids in the catalog tie these together: counters and
 * badges are attached by id.
 */
import {
  Briefcase,
  ClipboardCheck,
  FolderOpen,
  Gavel,
  Handshake,
  LayoutDashboard,
  Network,
  Printer,
  Settings,
} from 'lucide-react'

import { category, catalog, short, toLink, counted, changed, type CountsOf } from '@/navigation/menu'
import { divisionDock, home, type Section } from '@/navigation/rules'

export const hubinMenuCategories = [
  category('kemitraan', 'Kemitraan & PKL', Handshake, 'Kemitraan'),
  category('administrasi', 'Administrasi & Tata Kelola', FolderOpen, 'Administrasi'),
]

/**
 * The third column must be the id of a category above, and the last one is an optional shorter
 * label.
 */
export const hubinMenuCatalog = catalog('hubin', [
  ['ringkasan', 'Ringkasan', 'kemitraan', 'slate', LayoutDashboard],
  ['mitra', 'Mitra DU-DI', 'kemitraan', 'amber', Handshake, short('Mitra')],
  ['penempatan', 'Penempatan', 'kemitraan', 'teal', Briefcase],
  ['absensi', 'Presensi', 'kemitraan', 'emerald', ClipboardCheck],
  ['nilai', 'Nilai & Sidang', 'kemitraan', 'purple', Gavel],
  ['rekap', 'Cetak Berkas', 'administrasi', 'rose', Printer, short('Cetak')],
  ['pengaturan', 'Pengaturan PKL', 'administrasi', 'slate', Settings, short('Pengaturan')],
  ['struktur_organisasi', 'Organisasi', 'administrasi', 'blue', Network],
])

/**
 * Keys are ids of the catalog, and `of` names the figure that is counted for that entry.
 */
const hubinCounters = {
  mitra: { of: 'mouExpiringCount', colour: 'amber' },
  penempatan: { of: 'pklAktif', colour: 'teal' },
  absensi: { of: 'unverifiedPresensi', colour: 'emerald' },
  nilai: { of: 'belumDinilai', colour: 'purple' },
} as const

/**
 * Counters are applied first and the partners' badge after them, so that its text has the last
 * word. With 3 expiring agreements it reads `3 Exp`; with none, or before the counts are there, no
 * badge text is set here.
 */
export function getHubinMenuItems(counts?: CountsOf<typeof hubinCounters>) {
  const expiring = counts?.mouExpiringCount ?? 0
  return changed(
    counted(hubinMenuCatalog, hubinCounters, counts),
    'mitra',
    expiring > 0 && { badge: `${expiring} Exp` },
  )
}

export const getHubinMenuLinks = () => hubinMenuCatalog.map(toLink)

export const getHubinDockItems = (subtab?: Section) =>
  divisionDock({
    tabs: ['hubin'],
    subtab,
    home: 'ringkasan',
    entries: [
      home('hubin_ringkasan', 'Beranda Hubin'),
      ['hubin_mitra', 'Mitra Industri DU-DI', 'Mitra', Handshake, 'mitra', '/hubin/mitra'],
      ['hubin_penempatan', 'Penempatan Siswa PKL', 'Penempatan', Briefcase, 'penempatan', '/hubin/penempatan'],
    ],
    menu: ['hubin_menu', 'Menu Hubin', 'Menu Hubin', getHubinMenuLinks()],
  })
