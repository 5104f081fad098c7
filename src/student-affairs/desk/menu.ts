/*
 * Describes the student office's menu as data and derives three forms from it: items with
 * counters, plain links and the entries of the dock. The catalogue is the common source, so a
 * section added there reaches the items and the links, while the dock names its own few entries.
 */
import {
  CalendarDays,
  LayoutDashboard,
  Medal,
  Moon,
  Network,
  Printer,
  Scale,
  ShieldAlert,
  ShieldCheck,
  SlidersHorizontal,
  Trophy,
} from 'lucide-react'

import { category, catalog, short, toLink, counted, type CountsOf } from '@/navigation/menu'
import { divisionDock, home, type Section } from '@/navigation/rules'

export const kesiswaanMenuCategories = [
  category('kedisiplinan', 'Kedisiplinan & Karakter', ShieldCheck, 'Kedisiplinan'),
  category('regulasi', 'Regulasi & Pelaporan', Scale, 'Regulasi'),
]

/**
 * The third value of a row is the key of one of the categories above, and the first is the
 * section's own key, which the counters and the dock refer to.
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
 * Keys are sections of the catalogue, and `of` names a field that `useAffairsCounts` returns. `as
 * const` keeps those names as literal types, from which the type of `counts` is derived.
 */
const kesiswaanCounters = {
  pelanggaran: { of: 'todayViolations', colour: 'rose' },
  prestasi: { of: 'totalPrestasi', colour: 'amber' },
} as const

/**
 * `counts` may be left out, so the menu can be built before the numbers have been read.
 */
export const getKesiswaanMenuItems = (counts?: CountsOf<typeof kesiswaanCounters>) =>
  counted(kesiswaanMenuCatalog, kesiswaanCounters, counts)

export const getKesiswaanMenuLinks = () => kesiswaanMenuCatalog.map(toLink)

export const getKesiswaanDockItems = (subtab?: Section) =>
  divisionDock({
    tabs: ['kesiswaan'],
    subtab,
    home: 'ringkasan',
    entries: [
      home('kesis_ringkasan', 'Beranda Kesiswaan'),
      [
        'kesis_pelanggaran',
        'Pelanggaran & Disiplin',
        'Pelanggaran',
        ShieldAlert,
        'pelanggaran',
        '/kesiswaan/pelanggaran',
      ],
      ['kesis_prestasi', 'Prestasi Siswa', 'Prestasi', Trophy, 'prestasi', '/kesiswaan/prestasi'],
    ],
    menu: ['kesis_menu', 'Menu Kesiswaan', 'Menu Kesiswaan', getKesiswaanMenuLinks()],
  })
