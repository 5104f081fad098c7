/*
 * Defines the office's menu: its categories, its sections with the rights that each asks for, and
 * the counts shown beside them. The catalogue is the common source, filtered by rights for the
 * desk's menu and for the links in the dock. Counts are added after that filtering and may be
 * missing while they load. Nothing here keeps state, so each call works out its result anew from
 * the rights and counts it is given.
 */
import {
  ArrowLeftRight,
  Banknote,
  BookMarked,
  BookOpenCheck,
  Boxes,
  ClipboardList,
  DatabaseZap,
  FileBadge,
  FileOutput,
  FileText,
  FolderOpen,
  IdCard,
  LayoutDashboard,
  MailCheck,
  Map,
  Network,
  Notebook,
  Package,
  Wrench,
} from 'lucide-react'

import type { Capability } from '@/core/auth'
import {
  type CapabilityCheck,
  category,
  type Extras,
  catalog,
  short,
  passesMenuCapabilities,
  toLink,
  present,
  counted,
  changed,
  type CountsOf,
} from '@/navigation/menu'
import { type MenuEntry, divisionDock, type Section } from '@/navigation/rules'

export const tuMenuCategories = [
  category('persuratan', 'Persuratan & Pelayanan', MailCheck, 'Persuratan'),
  category('administrasi', 'Administrasi & Kepegawaian', FolderOpen, 'Administrasi'),
  category('keuangan', 'Keuangan & SPP Sekolah', Banknote, 'Keuangan'),
  category('sarpras', 'Logistik & Inventaris KIB', Boxes, 'Sarpras'),
]

/**
 * The lists of rights from here on are alternatives: they are handed over as `anyOfCapabilities`,
 * so a longer list opens a section to more people.
 */
const inbox: Capability[] = ['correspondence.inbox.view', 'correspondence.inbox.manage']

const outbox: Capability[] = [
  'correspondence.outbox.view',
  'correspondence.outbox.manage',
  'correspondence.outbox.sign',
]

/**
 * Certificates and meetings use this wider list, so that whoever handles either incoming or
 * outgoing letters sees them.
 */
const letters: Capability[] = [...inbox, ...outbox]

const staff: Capability[] = ['academic.teachers.manage', 'tu.staff.view.list']

/**
 * Includes the staff rights, so those who manage or list staff also reach the student book.
 */
const students: Capability[] = [...staff, 'academic.students.view.list', 'academic.dapodik.view']

/** Whoever writes letters also writes those with which students leave. */
const leavers: Capability[] = ['correspondence.outbox.manage', ...students]

const stock: Capability[] = ['sarpras.inventory.view.list', 'sarpras.inventory.manage']

const loans: Capability[] = ['sarpras.loans.view.list', 'sarpras.loans.manage']

/**
 * Joins the short label and the rights, the two extras that most sections need. A row without it
 * names no rights, as with 'beranda' and 'struktur_organisasi'.
 */
const tuRow = (label: string, anyOfCapabilities: Capability[]): Extras => ({ shortLabel: label, anyOfCapabilities })

/**
 * The first item of a row is the section's id. The same word is the key in the dashboard's map of
 * sections, in the counters below and in the dock, so a renamed id has to change in all of them.
 * The third item must be the id of a category above.
 */
export const tuMenuCatalog = catalog('kepegawaian', [
  ['beranda', 'Beranda Tata Usaha', 'persuratan', 'slate', LayoutDashboard, short('Beranda')],
  ['surat-masuk', 'Surat Masuk', 'persuratan', 'blue', MailCheck, tuRow('Masuk', inbox)],
  ['surat-keluar', 'Surat Keluar', 'persuratan', 'indigo', FileOutput, tuRow('Keluar', outbox)],
  ['surat-keterangan', 'Surat Keterangan', 'persuratan', 'teal', FileText, tuRow('Keterangan', letters)],
  ['rapat', 'Rapat & Notulen', 'persuratan', 'violet', Notebook, tuRow('Rapat', letters)],
  ['buku-induk', 'Buku Induk & Klapper', 'administrasi', 'emerald', BookMarked, tuRow('Buku Induk', students)],
  ['mutasi', 'Mutasi Siswa', 'administrasi', 'amber', ArrowLeftRight, tuRow('Mutasi', leavers)],
  ['bast-ijazah', 'Serah Terima Ijazah', 'administrasi', 'purple', FileBadge, tuRow('Ijazah', leavers)],
  ['dkn', 'Daftar Kumpulan Nilai', 'administrasi', 'sky', ClipboardList, tuRow('DKN', leavers)],
  ['kepegawaian', 'Kepegawaian & PTK', 'administrasi', 'rose', IdCard, tuRow('Kepegawaian', staff)],
  ['dapodik', 'Integrasi Dapodik', 'administrasi', 'cyan', DatabaseZap, tuRow('Dapodik', ['academic.dapodik.view'])],
  ['struktur_organisasi', 'Organisasi', 'administrasi', 'blue', Network],
  ['inventaris', 'Inventaris KIB', 'sarpras', 'teal', Package, tuRow('Inventaris', stock)],
  ['peminjaman', 'Peminjaman Barang', 'sarpras', 'indigo', ArrowLeftRight, tuRow('Peminjaman', loans)],
  ['perbaikan', 'Perbaikan & Servis', 'sarpras', 'rose', Wrench, tuRow('Perbaikan', stock)],
  ['denah', 'Denah Sekolah', 'sarpras', 'amber', Map, tuRow('Denah', stock)],
])

/**
 * Ties a section's id to the name of its count. `as const` keeps those names literal, so that the
 * type of the counts can be derived from them and a misspelt name is noticed by the compiler.
 */
const tuCounters = {
  'surat-masuk': { of: 'suratMasukBaru' },
  'surat-keluar': { of: 'suratKeluarDraft' },
  'surat-keterangan': { of: 'suratKeteranganBulanIni' },
  mutasi: { of: 'mutasiTotal' },
  'bast-ijazah': { of: 'sisaIjazah' },
  'buku-induk': { of: 'totalSiswaAktif' },
  kepegawaian: { of: 'totalPtk' },
} as const

/** An empty student book is worth saying, too. */
export function getTuMenuItems(counts?: CountsOf<typeof tuCounters>, can?: CapabilityCheck) {
  // Filtered first, so counts are only worked out for sections that this user has.
  const items = tuMenuCatalog.filter((item) => passesMenuCapabilities(item, can))
  const students = counts?.totalSiswaAktif
  // Compares with undefined and not by truth, because 0 has to pass: 0 students give a badge of 0,
  // 250 give 250. While the counts are unknown, false is passed and no badge is set from here.
  return changed(counted(items, tuCounters, counts), 'buku-induk', students !== undefined && { badge: students })
}

/**
 * The same filter as for the desk's menu but without counts, so it can be called before any
 * figures are loaded.
 */
export const getTuMenuLinks = (can?: CapabilityCheck) =>
  tuMenuCatalog.filter((item) => passesMenuCapabilities(item, can)).map(toLink)

/**
 * Expects entries that are already filtered by rights, as the dashboard passes them.
 */
export const getTuPresentCategories = (entries?: MenuEntry[]) => present(tuMenuCategories, entries)

/**
 * Builds the short bar with three direct sections and a menu that holds the links this user may
 * open. An empty label falls back to 'Menu Tata Usaha', just as a missing one does.
 */
export function getTuDockItems(
  heading: { label?: string; badge?: string } = {},
  subtab?: Section,
  can?: CapabilityCheck,
) {
  // The covered list has to follow the entries: it names their three sections and 'beranda'
  // besides.
  const dock = divisionDock({
    tabs: ['kepegawaian'],
    subtab,
    entries: [
      ['tu_surat_masuk', 'Surat Masuk', 'Masuk', MailCheck, 'surat-masuk'],
      ['tu_surat_keluar', 'Surat Keluar', 'Keluar', FileOutput, 'surat-keluar'],
      ['tu_buku_induk', 'Buku Induk & Klapper', 'Klapper', BookOpenCheck, 'buku-induk'],
    ],
    menu: ['tu_menu', heading.label || 'Menu Tata Usaha', 'Menu TU', getTuMenuLinks(can)],
    covered: ['beranda', 'surat-masuk', 'surat-keluar', 'buku-induk'],
  })
  // The badge belongs to the menu button alone, which is found by its id; the other items pass
  // through unchanged. The id must therefore match the one given to `menu` above.
  return dock.map((item) => (item.id === 'tu_menu' ? { ...item, badge: heading.badge } : item))
}
