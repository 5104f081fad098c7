/*
 * Describes the navigation of both desks as data: the facilities menu with its categories and
 * counters, and the dock of each desk. One catalogue feeds the facilities menu, its plain links
 * and the dock's submenu, so an entry added there reaches all three. The tool keeper's dock lists
 * its entries by hand, as that desk keeps its menu in ToolmanDashboard.
 */
import {
  ArrowLeftRight,
  Boxes,
  Building2,
  LayoutDashboard,
  Library,
  Map,
  Network,
  Package,
  Printer,
  Wrench,
} from 'lucide-react'

import { category, catalog, toLink, counted, type CountsOf } from '@/navigation/menu'
import { address, child, divisionDock, home, type Section } from '@/navigation/rules'

export const sarprasMenuCategories = [
  category('aset', 'Aset & Logistik', Boxes, 'Aset'),
  category('katalog_ruang', 'Katalog & Tata Ruang', Building2, 'Katalog'),
]

/**
 * The first value is the section key used in SarprasDashboard, and the third must be the id of a
 * category above.
 */
export const sarprasMenuCatalog = catalog('sarpras', [
  ['ringkasan', 'Ringkasan', 'aset', 'slate', LayoutDashboard],
  ['inventaris', 'Inventaris', 'aset', 'teal', Package],
  ['peminjaman', 'Peminjaman', 'aset', 'indigo', ArrowLeftRight],
  ['perbaikan', 'Perbaikan', 'aset', 'rose', Wrench],
  ['katalog', 'Katalog', 'katalog_ruang', 'blue', Library],
  ['denah', 'Denah', 'katalog_ruang', 'amber', Map],
  ['rekap', 'Cetak', 'katalog_ruang', 'purple', Printer],
  ['struktur_organisasi', 'Organisasi', 'katalog_ruang', 'teal', Network],
])

/**
 * Keys are catalogue ids, and each "of" names the count that SarprasDashboard passes in. Entries
 * not listed here carry no counter. Dropping as const would lose the literal names on which the
 * type of counts rests.
 */
const sarprasCounters = {
  inventaris: { of: 'totalAset', colour: 'teal' },
  peminjaman: { of: 'borrowedAset', colour: 'indigo' },
  perbaikan: { of: 'repairAset', colour: 'rose' },
} as const

export const getSarprasMenuItems = (counts?: CountsOf<typeof sarprasCounters>) =>
  counted(sarprasMenuCatalog, sarprasCounters, counts)

export const getSarprasMenuLinks = () => sarprasMenuCatalog.map(toLink)

/**
 * The inventory and loans entries name both a section of the desk and a page address of their own.
 */
export const getSarprasDockItems = (subtab?: Section) =>
  divisionDock({
    tabs: ['sarpras'],
    subtab,
    home: 'ringkasan',
    entries: [
      home('sarpras_ringkasan', 'Beranda Sarpras'),
      ['sarpras_inv', 'Inventaris & Aset', 'Inventaris', Package, 'inventaris', '/sarpras/inventory'],
      ['sarpras_loans', 'Peminjaman Alat', 'Peminjaman', ArrowLeftRight, 'peminjaman', '/sarpras/loans'],
    ],
    menu: ['sarpras_menu', 'Menu Sarpras', 'Menu Sarpras', getSarprasMenuLinks()],
  })

/**
 * The submenu takes up alat and rekap, the sections without an entry in the dock itself. Its last
 * two children lead to the full pages under /sarpras instead, and their ids end in -full, apart
 * from the section ids.
 */
export const getToolmanDockItems = (subtab?: Section) =>
  divisionDock({
    tabs: ['toolman'],
    subtab,
    home: 'ringkasan',
    entries: [
      home('toolman_ringkasan', 'Beranda Bengkel'),
      ['toolman_pinjam', 'Peminjaman Alat', 'Pinjam', ArrowLeftRight, 'pinjam'],
      ['toolman_servis', 'Perbaikan & Servis', 'Servis', Wrench, 'servis'],
    ],
    menu: [
      'toolman_menu',
      'Menu Teknisi Bengkel',
      'Menu Toolman',
      [
        child('alat', 'Alat', 'teal', Package, address('toolman', 'alat')),
        child('rekap', 'Cetak', 'slate', Printer, address('toolman', 'rekap')),
        child('loans-full', 'Sirkulasi', 'indigo', ArrowLeftRight, '/sarpras/loans'),
        child('maintenance-full', 'Servis', 'amber', Wrench, '/sarpras/maintenance'),
      ],
    ],
  })
