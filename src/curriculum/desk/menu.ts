/*
 * Builds the curriculum desk's navigation from a single catalogue. The same entries become menu
 * items with counts, plain links, and the menu behind the dock, so an entry added to the catalogue
 * reaches all three. The dock's own shortcuts are written out separately and point back to
 * catalogue entries by id.
 */
import {
  Activity,
  AlarmClock,
  ArrowLeftRight,
  BookOpenCheck,
  CalendarDays,
  ChartColumn,
  Clock,
  Eye,
  FolderOpen,
  LayoutDashboard,
  ListTree,
  Megaphone,
  MessageSquare,
  MonitorCheck,
  Network,
  Printer,
  ShieldCheck,
  SlidersHorizontal,
  Stamp,
  Star,
  UserCheck,
  UserCog,
} from 'lucide-react'

import { category, catalog, short, toLink, counted, type CountsOf } from '@/navigation/menu'
import { divisionDock, home, type Section } from '@/navigation/rules'

export const kurikulumMenuCategories = [
  category('operasional', 'Operasional', Activity),
  category('persiapan', 'Persiapan', SlidersHorizontal),
]

/**
 * Each row gives id, label, category, colour and icon, with a shorter label where one is wanted.
 * The category must be one of the ids in `kurikulumMenuCategories`.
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
 * Keys are catalogue ids, and `of` names the count to show there, under the names that
 * `useOfficeCounts` returns. `as const` keeps those names literal, so that the type of `counts`
 * can be drawn from them.
 */
const kurikulumCounters = {
  perangkat: { of: 'pendingPerangkat', colour: 'teal' },
  guru_mapel: { of: 'overloadCount', colour: 'rose' },
  jadwal: { of: 'conflicts', colour: 'amber' },
} as const

/**
 * The counts may be left out, for a menu drawn without them.
 */
export const getKurikulumMenuItems = (counts?: CountsOf<typeof kurikulumCounters>) =>
  counted(kurikulumMenuCatalog, kurikulumCounters, counts)

export const getKurikulumMenuLinks = () => kurikulumMenuCatalog.map(toLink)

/**
 * The fifth field of a shortcut is the catalogue id of its section, so renaming an id there means
 * changing it here too.
 */
export const getKurikulumDockItems = (subtab?: Section) =>
  divisionDock({
    tabs: ['kurikulum'],
    subtab,
    home: 'ringkasan',
    entries: [
      home('kuri_ringkasan', 'Beranda Kurikulum'),
      ['kuri_jadwal', 'Jadwal Pelajaran', 'Jadwal', Clock, 'jadwal', '/kurikulum/jadwal'],
      ['kuri_plotting', 'Plotting Guru & Mapel', 'Plotting', UserCog, 'guru_mapel', '/kurikulum/guru-mapel'],
    ],
    menu: ['kuri_menu', 'Menu Kurikulum', 'Menu Kurikulum', getKurikulumMenuLinks()],
  })
