/*
 * Describes the counselling section's navigation. One catalogue feeds both the menu items, which
 * take counts, and the plain links that the dock offers as its menu. Its section ids tie the parts
 * together: counters and dock entries refer to them.
 */
import {
  BellRing,
  ChartPie,
  ClipboardList,
  HeartHandshake,
  House,
  LayoutDashboard,
  LifeBuoy,
  Network,
  Printer,
  Send,
} from 'lucide-react'

import { category, catalog, short, toLink, counted, type CountsOf } from '@/navigation/menu'
import { divisionDock, home, type Section } from '@/navigation/rules'

export const bpbkMenuCategories = [
  category('layanan', 'Layanan & Pemetaan', HeartHandshake, 'Layanan'),
  category('intervensi', 'Intervensi & Pelaporan', LifeBuoy, 'Intervensi'),
]

/**
 * The third value of a row must be the id of a category above.
 */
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
 * The keys are section ids of the catalogue, and `of` names the figure to show there. Sections not
 * listed have no counter.
 */
const bpbkCounters = {
  cases: { of: 'activeCasesCount', colour: 'amber' },
  konseling: { of: 'activeCounselingCount', colour: 'emerald' },
  pemanggilan: { of: 'pendingCallsCount', colour: 'rose' },
} as const

export const getBpbkMenuItems = (counts?: CountsOf<typeof bpbkCounters>) =>
  counted(bpbkMenuCatalog, bpbkCounters, counts)

export const getBpbkMenuLinks = () => bpbkMenuCatalog.map(toLink)

/**
 * The dock has entries of its own for the home and two sections; the others are reached through
 * its menu, built from the whole catalogue.
 */
export const getBpbkDockItems = (subtab?: Section) =>
  divisionDock({
    tabs: ['bpbk'],
    subtab,
    home: 'ringkasan',
    entries: [
      home('bk_ringkasan', 'Beranda Konseling'),
      ['bk_cases', 'Kasus Siswa', 'Kasus', ClipboardList, 'cases', '/bpbk/cases'],
      ['bk_konseling', 'Layanan Konseling', 'Konseling', HeartHandshake, 'konseling', '/bpbk/konseling'],
    ],
    menu: ['bk_menu', 'Menu Konseling', 'Menu BK', getBpbkMenuLinks()],
  })
