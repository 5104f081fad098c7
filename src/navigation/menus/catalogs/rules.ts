/*
 * Turns short tuples into the menu entries of ten school dashboards and lists, beside them, the
 * categories those entries are grouped under. Each tuple goes through `catalog`, which adds the
 * address and the tile colour, while `short`, `tuRow` and `coopRow` build its optional last part.
 * All of it is computed once, when the module loads, so the helpers and the capability lists must
 * stand above the catalogues that use them. Nothing is filtered here: an entry only carries its
 * conditions, and whoever shows the menu has to apply them.
 */
import {
  Activity,
  AlarmClock,
  ArrowLeftRight,
  Banknote,
  BellRing,
  BookMarked,
  BookOpenCheck,
  BookUser,
  Boxes,
  Briefcase,
  BriefcaseBusiness,
  Building2,
  Calculator,
  CalendarDays,
  ChartColumn,
  ChartLine,
  ChartPie,
  ClipboardCheck,
  ClipboardList,
  Clock,
  Coins,
  DatabaseZap,
  Eye,
  FileBadge,
  FileOutput,
  FileText,
  FolderOpen,
  Gavel,
  GraduationCap,
  Handshake,
  HandHeart,
  HeartHandshake,
  House,
  IdCard,
  KeyRound,
  LayoutDashboard,
  LayoutGrid,
  LifeBuoy,
  Library,
  ListTree,
  MailCheck,
  Map,
  Medal,
  Megaphone,
  MessageSquare,
  MonitorCheck,
  Moon,
  Network,
  Notebook,
  NotebookPen,
  Package,
  PiggyBank,
  Printer,
  Radar,
  Scale,
  School,
  Send,
  Settings,
  ShieldAlert,
  ShieldCheck,
  ShoppingCart,
  SlidersHorizontal,
  Stamp,
  Star,
  Store,
  Target,
  TicketCheck,
  Trophy,
  Truck,
  UserCheck,
  UserCog,
  Users,
  Vote,
  Warehouse,
  Wrench,
  type LucideIcon,
} from 'lucide-react'

import type { Capability } from '@/core/auth'
import { tiles, type Hue, type WorkspaceMenuCategory } from '@/navigation/entries/rules'

/**
 * What it takes to draw an entry and open its page, without a word on who may see it. Both labels
 * are required, so a reader never has to fall back from one to the other. `category` is a plain
 * string, and the compiler does not check that a category with that id exists.
 */
export type MenuLink = {
  id: string
  label: string
  shortLabel: string
  category: string
  icon: LucideIcon
  targetPath: string
  color: string
}

/**
 * The conditions travel with the entry as data. An entry that has neither `anyOfCapabilities` nor
 * `chairmanOnly` states no restriction of its own, as with the first row of each catalogue below.
 */
export type WorkspaceMenuItem = MenuLink & {
  /** Any one of them shows the entry. */
  anyOfCapabilities?: Capability[]
  /** Only for the chair of the cooperative. */
  chairmanOnly?: boolean
  /**
   * Belongs to the entry under the line, not to the category, so the flag has to be moved by hand
   * when another entry becomes the first of its group.
   */
  dividerBefore?: boolean
}

/**
 * Answers for one code at a time. As an entry with several codes needs just one yes, a function of
 * this type can be handed straight to `some` on its list.
 */
export type CapabilityCheck = (code: Capability) => boolean

/**
 * The short label falls back to the full one only when the argument is left out. `category('pkl',
 * 'PKL', Briefcase)` gives 'PKL' twice, while the call for 'kedisiplinan' keeps 'Kedisiplinan &
 * Karakter' and 'Kedisiplinan' apart.
 */
const category = (id: string, label: string, icon: LucideIcon, shortLabel = label): WorkspaceMenuCategory => ({
  id,
  label,
  shortLabel,
  icon,
})

/**
 * The ids are what the rows of `kurikulumMenuCatalog` name in their third place. Renaming one here
 * without the rows leaves those entries in a category that no longer exists, and it still
 * compiles.
 */
export const kurikulumMenuCategories = [
  category('operasional', 'Operasional', Activity),
  category('persiapan', 'Persiapan', SlidersHorizontal),
]
export const kesiswaanMenuCategories = [
  category('kedisiplinan', 'Kedisiplinan & Karakter', ShieldCheck, 'Kedisiplinan'),
  category('regulasi', 'Regulasi & Pelaporan', Scale, 'Regulasi'),
]
/**
 * An id has to be unique only within its own menu: 'pembinaan' is also a category of the kaprog
 * menu, with another label and icon. Look a category up in the list that belongs to the catalogue
 * at hand.
 */
export const walasMenuCategories = [
  category('akademik', 'Rombel & Akademik', GraduationCap, 'Akademik'),
  category('pembinaan', 'Presensi & Disiplin', ClipboardCheck, 'Pembinaan'),
  category('pelaporan', 'Jurnal & Pelaporan', NotebookPen, 'Pelaporan'),
]
export const tuMenuCategories = [
  category('persuratan', 'Persuratan & Pelayanan', MailCheck, 'Persuratan'),
  category('administrasi', 'Administrasi & Kepegawaian', FolderOpen, 'Administrasi'),
  category('keuangan', 'Keuangan & SPP Sekolah', Banknote, 'Keuangan'),
  category('sarpras', 'Logistik & Inventaris KIB', Boxes, 'Sarpras'),
]
/**
 * Shares the id 'administrasi' with the tu menu but not its label, so the two lists cannot be
 * merged by id.
 */
export const hubinMenuCategories = [
  category('kemitraan', 'Kemitraan & PKL', Handshake, 'Kemitraan'),
  category('administrasi', 'Administrasi & Tata Kelola', FolderOpen, 'Administrasi'),
]
export const sarprasMenuCategories = [
  category('aset', 'Aset & Logistik', Boxes, 'Aset'),
  category('katalog_ruang', 'Katalog & Tata Ruang', Building2, 'Katalog'),
]
export const bpbkMenuCategories = [
  category('layanan', 'Layanan & Pemetaan', HeartHandshake, 'Layanan'),
  category('intervensi', 'Intervensi & Pelaporan', LifeBuoy, 'Intervensi'),
]
export const bkkMenuCategories = [
  category('penyaluran', 'Lowongan & Penyaluran', BriefcaseBusiness, 'Penyaluran'),
  category('alumni', 'Alumni & Kemitraan', GraduationCap, 'Alumni'),
]
/**
 * The id 'ringkasan' is used twice in this menu, for this category and for an entry inside it.
 * They do not clash, because an entry refers to its category through `category` and is itself
 * known by `id`.
 */
export const koperasiMenuCategories = [
  category('ringkasan', 'Ringkasan & Layanan', LayoutGrid, 'Utama'),
  category('ritel', 'Toko & Ritel POS', Store, 'Toko'),
  category('keuangan', 'Simpan Pinjam & Keuangan', Coins, 'Keuangan'),
  category('organisasi', 'Keanggotaan & Tata Kelola', Users, 'Organisasi'),
]
export const kaprogMenuCategories = [
  category('jurusan', 'Jurusan', School),
  category('pembinaan', 'Pembinaan', HandHeart),
  category('pkl', 'PKL', Briefcase),
  category('asesmen', 'Asesmen', ClipboardCheck),
]

/**
 * Everything a row may leave out. `shortLabel` is optional here though required in the finished
 * entry, since `catalog` fills it in. Id, address and colour cannot be given here, so a row has no
 * typed way to override what is derived from its other parts.
 */
type Extras = Pick<WorkspaceMenuItem, 'anyOfCapabilities' | 'chairmanOnly' | 'dividerBefore'> & { shortLabel?: string }
/**
 * Read by position. The first three places are all strings, so swapping label and category passes
 * the type check and shows only on screen; hue and icon are checked.
 */
type Row = [id: string, label: string, category: string, hue: Hue, icon: LucideIcon, extras?: Extras]

/**
 * Takes each tuple apart and builds the entry, in the order of the rows. The row ['mitra', 'Mitra
 * DU-DI', 'kemitraan', 'amber', Handshake, short('Mitra')] under the tab 'hubin' gets the path
 * `/dashboard?tab=hubin&subtab=mitra`, the short label 'Mitra' and the class of `tiles.amber`. A
 * row without a last part is read as if it were `{}`, and its label serves for both. Tab and id go
 * into the address unescaped, so they may hold only characters that are valid in a query value.
 */
const catalog = (tab: string, rows: Row[]): readonly WorkspaceMenuItem[] =>
  rows.map(([id, label, group, hue, icon, { shortLabel = label, ...extras } = {}]) => ({
    id,
    label,
    shortLabel,
    category: group,
    icon,
    targetPath: `/dashboard?tab=${tab}&subtab=${id}`,
    color: tiles[hue],
    ...extras,
  }))

/**
 * For rows that need a shorter name but no condition. The result has no `anyOfCapabilities` key at
 * all, so the entry stays unrestricted.
 */
const short = (shortLabel: string) => ({ shortLabel })

/**
 * The id of a row is also the `subtab` of its page, so renaming one changes an address. The entry
 * 'cbt', for example, yields `/dashboard?tab=kurikulum&subtab=cbt`, which the exam workspace in
 * the role rules writes out by hand as its opening page.
 */
export const kurikulumMenuCatalog = catalog('kurikulum', [
  ['ringkasan', 'Ringkasan', 'operasional', 'emerald', LayoutDashboard],
  ['monitoring_kbm', 'Live KBM', 'operasional', 'indigo', Activity],
  ['delegasi', 'Delegasi', 'operasional', 'blue', ArrowLeftRight],
  ['rekap_kbm', 'Realisasi', 'operasional', 'indigo', ChartColumn],
  ['perangkat', 'Perangkat', 'operasional', 'teal', FolderOpen],
  ['supervisi', 'Supervisi', 'operasional', 'purple', Eye],
  ['evaluasi_kinerja', 'Evaluasi Kinerja', 'operasional', 'amber', Star, short('Evaluasi')],
  ['sosialisasi', 'Rapat Sosialisasi', 'operasional', 'violet', Megaphone, short('Sosialisasi')],
  ['cbt', 'Asesmen', 'operasional', 'sky', MonitorCheck],
  ['rapor', 'Rapor', 'operasional', 'rose', BookOpenCheck],
  ['log_wa', 'Log WA', 'operasional', 'emerald', MessageSquare],
  ['kalender', 'Kalender', 'persiapan', 'cyan', CalendarDays],
  ['jam_kbm', 'Jam', 'persiapan', 'amber', AlarmClock],
  ['aturan_absensi', 'Aturan', 'persiapan', 'slate', SlidersHorizontal],
  ['struktur', 'Struktur', 'persiapan', 'indigo', ListTree],
  ['guru_mapel', 'Plotting', 'persiapan', 'blue', UserCog],
  ['wali_kelas', 'Walas', 'persiapan', 'emerald', UserCheck],
  ['jadwal', 'Jadwal', 'persiapan', 'amber', Clock],
  ['piket', 'Piket', 'persiapan', 'teal', ShieldCheck],
  ['titimangsa_rapor', 'Titimangsa', 'persiapan', 'purple', Stamp],
  ['cetak', 'Cetak', 'persiapan', 'rose', Printer],
  ['struktur_organisasi', 'Organisasi', 'persiapan', 'blue', Network],
])

/**
 * Several ids return in other menus, such as 'ringkasan', 'rekap' and 'struktur_organisasi'. Only
 * the tab and the id together name one page, so an id alone is no key across catalogues.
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

export const bkkMenuCatalog = catalog('bkk', [
  ['ringkasan', 'Ringkasan', 'penyaluran', 'slate', LayoutDashboard],
  ['loker', 'Lowongan', 'penyaluran', 'emerald', BriefcaseBusiness],
  ['pelamar', 'Pelamar', 'penyaluran', 'blue', Users],
  ['tracer', 'Tracer', 'alumni', 'purple', ChartLine],
  ['mitra', 'Mitra', 'alumni', 'amber', Handshake],
  ['rekap', 'Cetak', 'alumni', 'slate', Printer],
  ['struktur_organisasi', 'Organisasi', 'alumni', 'teal', Network],
])

/**
 * Some rows share an id with the kurikulum menu, such as 'aturan_absensi' and 'cetak'. Their
 * addresses still differ, because the tab here is 'kesiswaan'.
 */
export const kesiswaanMenuCatalog = catalog('kesiswaan', [
  ['ringkasan', 'Ringkasan', 'kedisiplinan', 'slate', LayoutDashboard],
  ['pelanggaran', 'Pelanggaran', 'kedisiplinan', 'rose', ShieldAlert],
  ['prestasi', 'Prestasi', 'kedisiplinan', 'amber', Trophy],
  ['dhuha', 'Pembiasaan Dhuha', 'kedisiplinan', 'emerald', Moon, short('Dhuha')],
  ['ketarunaan', 'Program Ketarunaan', 'kedisiplinan', 'indigo', Medal, short('Ketarunaan')],
  ['jadwal_kegiatan', 'Jadwal Kegiatan', 'kedisiplinan', 'cyan', CalendarDays, short('Kegiatan')],
  ['jenis_pelanggaran', 'Jenis Pelanggaran', 'regulasi', 'purple', Scale, short('Jenis')],
  ['aturan_absensi', 'Aturan Presensi', 'regulasi', 'slate', SlidersHorizontal, short('Aturan')],
  ['cetak', 'Cetak Berkas', 'regulasi', 'blue', Printer, short('Cetak')],
  ['struktur_organisasi', 'Organisasi', 'regulasi', 'teal', Network],
])

/**
 * The tab is 'binaan', not the name of the menu. It must stay equal to the `tabKey` of the walas
 * dashboard in the role rules, or that dashboard is no longer recognised from the addresses made
 * here.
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
 * The first id is 'beranda' where most other menus have 'ringkasan'. The jurusan dashboard in the
 * role rules opens with `subtab=beranda`, so the two have to change together.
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

export const bpbkMenuCatalog = catalog('bpbk', [
  ['ringkasan', 'Ringkasan', 'layanan', 'slate', LayoutDashboard],
  ['cases', 'Kasus Siswa', 'layanan', 'amber', ClipboardList, short('Kasus')],
  ['konseling', 'Layanan Konseling', 'layanan', 'emerald', HeartHandshake, short('Konseling')],
  ['asesmen', 'Asesmen & Angket', 'layanan', 'indigo', ChartPie, short('Asesmen')],
  ['pemanggilan', 'Pemanggilan Orang Tua', 'intervensi', 'rose', BellRing, short('Pemanggilan')],
  ['home_visit', 'Kunjungan Rumah', 'intervensi', 'teal', House, short('Home Visit')],
  ['rujukan', 'Rujukan Kasus', 'intervensi', 'purple', Send, short('Rujukan')],
  ['rekap', 'Cetak Berkas', 'intervensi', 'blue', Printer, short('Cetak')],
  ['struktur_organisasi', 'Organisasi', 'intervensi', 'teal', Network],
])

/**
 * The lists up to `loans` are alternatives: holding one code of a list is enough. They are named
 * because several rows of the tu menu use the same ones.
 */
const inbox: Capability[] = ['correspondence.inbox.view', 'correspondence.inbox.manage']
const outbox: Capability[] = [
  'correspondence.outbox.view',
  'correspondence.outbox.manage',
  'correspondence.outbox.sign',
]
/**
 * Joins both lists, which makes five codes, so somebody who handles only incoming or only outgoing
 * letters still reaches the rows that concern both.
 */
const letters: Capability[] = [...inbox, ...outbox]
const staff: Capability[] = ['academic.teachers.manage', 'tu.staff.view.list']
/**
 * Contains the two codes of `staff` as well. Whoever qualifies for the 'kepegawaian' row therefore
 * qualifies for the student records too, but not the other way round:
 * 'academic.students.view.list' alone opens just the latter.
 */
const students: Capability[] = [...staff, 'academic.students.view.list', 'academic.dapodik.view']
const stock: Capability[] = ['sarpras.inventory.view.list', 'sarpras.inventory.manage']
const loans: Capability[] = ['sarpras.loans.view.list', 'sarpras.loans.manage']

/**
 * Hands the list on as it is, without copying. Rows given `letters` or `students` hold the very
 * same array, so changing it through one entry would change the others.
 */
const tuRow = (label: string, anyOfCapabilities: Capability[]): Extras => ({ shortLabel: label, anyOfCapabilities })

/**
 * The tab is 'kepegawaian', and one row has that word as its id too, which gives
 * `tab=kepegawaian&subtab=kepegawaian`. Rows built with `short` or with no last part are open to
 * whoever sees this menu; the others list their codes.
 */
export const tuMenuCatalog = catalog('kepegawaian', [
  ['beranda', 'Beranda Tata Usaha', 'persuratan', 'slate', LayoutDashboard, short('Beranda')],
  ['surat-masuk', 'Surat Masuk', 'persuratan', 'blue', MailCheck, tuRow('Masuk', inbox)],
  ['surat-keluar', 'Surat Keluar', 'persuratan', 'indigo', FileOutput, tuRow('Keluar', outbox)],
  ['surat-keterangan', 'Surat Keterangan', 'persuratan', 'teal', FileText, tuRow('Keterangan', letters)],
  ['rapat', 'Rapat & Notulen', 'persuratan', 'violet', Notebook, tuRow('Rapat', letters)],
  ['buku-induk', 'Buku Induk & Klapper', 'administrasi', 'emerald', BookMarked, tuRow('Buku Induk', students)],
  ['mutasi', 'Mutasi Siswa', 'administrasi', 'amber', ArrowLeftRight, tuRow('Mutasi', students)],
  ['bast-ijazah', 'Serah Terima Ijazah', 'administrasi', 'purple', FileBadge, tuRow('Ijazah', students)],
  ['dkn', 'Daftar Kumpulan Nilai', 'administrasi', 'sky', ClipboardList, tuRow('DKN', students)],
  ['kepegawaian', 'Kepegawaian & PTK', 'administrasi', 'rose', IdCard, tuRow('Kepegawaian', staff)],
  ['dapodik', 'Integrasi Dapodik', 'administrasi', 'cyan', DatabaseZap, tuRow('Dapodik', ['academic.dapodik.view'])],
  ['struktur_organisasi', 'Organisasi', 'administrasi', 'blue', Network],
  ['inventaris', 'Inventaris KIB', 'sarpras', 'teal', Package, tuRow('Inventaris', stock)],
  ['peminjaman', 'Peminjaman Barang', 'sarpras', 'indigo', ArrowLeftRight, tuRow('Peminjaman', loans)],
  ['perbaikan', 'Perbaikan & Servis', 'sarpras', 'rose', Wrench, tuRow('Perbaikan', stock)],
  ['denah', 'Denah Sekolah', 'sarpras', 'amber', Map, tuRow('Denah', stock)],
])

/**
 * Takes the codes as separate arguments so that lists can be joined in the call.
 * `coopRow('Voucher', ...cashier, ...goods)` yields five codes, any of which will do. Called
 * without a code it would yield an empty list, and `passesMenuCapabilities` lets everybody through
 * on that.
 */
const coopRow = (shortLabel: string, ...anyOfCapabilities: Capability[]): Extras => ({ shortLabel, anyOfCapabilities })
const cashier: Capability[] = ['cooperative.store.orders.manage', 'coop.pos.access']
/**
 * Rights to read and to change stand side by side, here as in the lists below. They decide only
 * whether the entry appears; what may be done on its page is a separate question.
 */
const members: Capability[] = [
  'cooperative.members.view.list',
  'cooperative.members.create',
  'cooperative.members.update',
  'cooperative.members.manage',
]
const savings: Capability[] = [
  'cooperative.savings.view.list',
  'cooperative.savings.deposit',
  'cooperative.savings.withdraw',
]
const credits: Capability[] = ['cooperative.loans.view.list', 'cooperative.loans.approve', 'cooperative.loans.repay']
const goods: Capability[] = [
  'cooperative.store.products.view.list',
  'cooperative.store.view.catalog',
  'cooperative.store.inventory.manage',
]
const books: Capability[] = [
  'cooperative.reports.view.financial',
  'cooperative.reports.view.daily',
  'cooperative.reports.view.monthly',
]
const profit: Capability[] = [
  'cooperative.shu.view.report',
  'cooperative.shu.calculate',
  'cooperative.shu.approve',
  'cooperative.shu.manage',
]
const assets: Capability[] = ['cooperative.assets.view.list', 'cooperative.assets.create', 'cooperative.assets.manage']
const meeting: Capability[] = ['cooperative.rat.view', 'cooperative.rat.manage', 'cooperative.rat.vote']
const tickets: Capability[] = [
  'cooperative.tickets.view.list',
  'cooperative.tickets.manage',
  'cooperative.tickets.reply',
]

/**
 * 'pos', 'simpanan' and 'anggota' open their categories and so carry the divider. It is added
 * after spreading the result of `coopRow`, which sets no such key. 'delegasi' is the one row for
 * the chair alone: it lists no codes, so a check of capabilities by itself would not hold it back,
 * and `chairmanOnly` has to be read as well.
 */
export const koperasiMenuCatalog = catalog('koperasi', [
  ['ringkasan', 'Ringkasan', 'ringkasan', 'slate', LayoutDashboard],
  ['pengumuman', 'Papan Pengumuman', 'ringkasan', 'indigo', Megaphone, short('Pengumuman')],
  ['pos', 'Kasir POS Toko', 'ritel', 'emerald', ShoppingCart, { ...coopRow('Kasir', ...cashier), dividerBefore: true }],
  ['produk', 'Katalog & Stok Produk', 'ritel', 'rose', Package, coopRow('Produk', ...goods)],
  ['supplier', 'Pemasok Barang', 'ritel', 'amber', Truck, coopRow('Pemasok', ...goods)],
  ['voucher', 'Poin & Voucher', 'ritel', 'violet', TicketCheck, coopRow('Voucher', ...cashier, ...goods)],
  [
    'simpanan',
    'Simpanan Anggota',
    'keuangan',
    'teal',
    PiggyBank,
    { ...coopRow('Simpanan', ...savings), dividerBefore: true },
  ],
  ['pinjaman', 'Pinjaman & Kredit', 'keuangan', 'amber', Banknote, coopRow('Pinjaman', ...credits)],
  ['akuntansi', 'Buku Akuntansi', 'keuangan', 'blue', Calculator, coopRow('Akuntansi', ...books)],
  ['shu', 'Sisa Hasil Usaha', 'keuangan', 'emerald', Coins, coopRow('SHU', ...profit)],
  [
    'anggota',
    'Data Anggota',
    'organisasi',
    'blue',
    BookUser,
    { ...coopRow('Anggota', ...members), dividerBefore: true },
  ],
  ['aset', 'Aset Koperasi', 'organisasi', 'cyan', Warehouse, coopRow('Aset', ...assets)],
  ['rat', 'Sidang RAT & Voting', 'organisasi', 'purple', Vote, coopRow('RAT', ...meeting)],
  ['tiket', 'Tiket & Aduan', 'organisasi', 'rose', LifeBuoy, coopRow('Tiket', ...tickets)],
  ['pengaturan', 'Pengaturan Koperasi', 'organisasi', 'slate', Settings, coopRow('Pengaturan', 'coop.manage')],
  ['delegasi', 'Delegasi Wewenang', 'organisasi', 'violet', KeyRound, { shortLabel: 'Delegasi', chairmanOnly: true }],
])
