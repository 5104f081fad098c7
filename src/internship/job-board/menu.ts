/*
 * Builds the career centre's navigation from one catalogue of sections. The badge items and the
 * plain links are both derived from that catalogue, so an entry added there reaches both. The dock
 * has its own short list of entries and takes the catalogue's links for its menu.
 */
import {
  BriefcaseBusiness,
  ChartLine,
  GraduationCap,
  Handshake,
  LayoutDashboard,
  Network,
  Printer,
  UserCheck,
  Users,
} from 'lucide-react'

import { badges, category, catalog, toLink, counted, changed, type CountsOf } from '@/navigation/menu'
import { divisionDock, home, type Section } from '@/navigation/rules'

export const bkkMenuCategories = [
  category('penyaluran', 'Lowongan & Penyaluran', BriefcaseBusiness, 'Penyaluran'),
  category('alumni', 'Alumni & Kemitraan', GraduationCap, 'Alumni'),
]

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
 * Each key is the id of a catalogue entry and `of` names the count behind its badge. `as const`
 * keeps those names literal for CountsOf.
 */
const bkkCounters = {
  loker: { of: 'activeJobs', colour: 'emerald' },
  pelamar: { of: 'pendingInterviews', colour: 'blue' },
  mitra: { of: 'totalMitra', colour: 'amber' },
} as const

/** The share of placed alumni is no count of things to do: it is shown whatever it is, except zero. */
export function getBkkMenuItems(counts?: CountsOf<typeof bkkCounters> & { tracerAbsorbedPct?: number | string }) {
  const share = counts?.tracerAbsorbedPct
  // The double negation turns a missing share or the number 0 into false instead of passing the
  // value on. A share of 78 gives a purple badge reading '78'.
  const tracer = !!share && { badge: String(share), badgeColor: badges.purple }
  return changed(counted(bkkMenuCatalog, bkkCounters, counts), 'tracer', tracer)
}

export const getBkkMenuLinks = () => bkkMenuCatalog.map(toLink)

/**
 * The vacancies entry matches paths under /hubin/bkk except those containing 'pelamar', which
 * keeps it from lighting up for the applicants.
 */
export const getBkkDockItems = (subtab?: Section) =>
  divisionDock({
    tabs: ['bkk'],
    subtab,
    home: 'ringkasan',
    entries: [
      home('bkk_ringkasan', 'Beranda BKK'),
      [
        'bkk_loker',
        'Lowongan Kerja',
        'Lowongan',
        BriefcaseBusiness,
        'loker',
        (path) => path.startsWith('/hubin/bkk') && !path.includes('pelamar'),
      ],
      ['bkk_pelamar', 'Verifikasi Pelamar', 'Pelamar', UserCheck, 'pelamar'],
    ],
    menu: ['bkk_menu', 'Menu Bursa Kerja Khusus', 'Menu BKK', getBkkMenuLinks()],
  })
