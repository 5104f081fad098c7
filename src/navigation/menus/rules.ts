import { Briefcase } from 'lucide-react'

import { type MenuEntry, type WorkspaceMenuCategory, tiles } from '@/navigation/entries/rules'
import {
  bkkMenuCatalog,
  bpbkMenuCatalog,
  hubinMenuCatalog,
  kaprogMenuCatalog,
  kesiswaanMenuCatalog,
  koperasiMenuCatalog,
  koperasiMenuCategories,
  kurikulumMenuCatalog,
  sarprasMenuCatalog,
  tuMenuCatalog,
  tuMenuCategories,
  walasMenuCatalog,
  type CapabilityCheck,
  type MenuLink,
  type WorkspaceMenuItem,
} from '@/navigation/menus/catalogs/rules'

export const passesMenuCapabilities = ({ anyOfCapabilities }: WorkspaceMenuItem, can?: CapabilityCheck) =>
  !can || !anyOfCapabilities?.length || anyOfCapabilities.some(can)

export type CooperativeContext = { isKoperasiHead?: boolean }

/** What is the chair's alone stays so, whatever rights others hold. */
export const passesKoperasiMenuRule = (item: WorkspaceMenuItem, can?: CapabilityCheck, context?: CooperativeContext) =>
  (!item.chairmanOnly || context?.isKoperasiHead === true) && passesMenuCapabilities(item, can)

const toLink = ({ id, label, shortLabel, category: group, icon, targetPath, color }: WorkspaceMenuItem): MenuLink => ({
  id,
  label,
  shortLabel,
  category: group,
  icon,
  targetPath,
  color,
})

export const getKurikulumMenuLinks = () => kurikulumMenuCatalog.map(toLink)
export const getKesiswaanMenuLinks = () => kesiswaanMenuCatalog.map(toLink)
export const getWalasMenuLinks = () => walasMenuCatalog.map(toLink)
export const getHubinMenuLinks = () => hubinMenuCatalog.map(toLink)
export const getSarprasMenuLinks = () => sarprasMenuCatalog.map(toLink)
export const getBpbkMenuLinks = () => bpbkMenuCatalog.map(toLink)
export const getBkkMenuLinks = () => bkkMenuCatalog.map(toLink)
export const getTuMenuLinks = (can?: CapabilityCheck) =>
  tuMenuCatalog.filter((item) => passesMenuCapabilities(item, can)).map(toLink)
export const getKoperasiMenuLinks = (can?: CapabilityCheck, context?: CooperativeContext) =>
  koperasiMenuCatalog.filter((item) => passesKoperasiMenuRule(item, can, context)).map(toLink)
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
]

const present = (categories: WorkspaceMenuCategory[], entries: MenuEntry[] = []) =>
  categories.filter(({ id }) => entries.some((entry) => entry.category === id))

export const getTuPresentCategories = (entries?: MenuEntry[]) => present(tuMenuCategories, entries)
export const getKoperasiPresentCategories = (entries?: MenuEntry[]) => present(koperasiMenuCategories, entries)

/** Counters that stand out from the entry beside them. */
const badges = {
  teal: 'bg-teal-ink text-surface',
  rose: 'bg-rose-ink text-surface',
  amber: 'bg-amber-ink text-surface',
  emerald: 'bg-emerald-ink text-surface',
  purple: 'bg-purple-ink text-surface',
  indigo: 'bg-indigo-ink text-surface',
  blue: 'bg-blue-ink text-surface',
  orange: 'bg-orange-ink text-surface',
}

/** Which count an entry shows. Without a colour the number itself is handed on. */
type Counters<Field extends string> = Record<string, { of: Field; colour?: keyof typeof badges }>
type Counts<Field extends string> = Partial<Record<Field, number>>

/** A menu's entries with what waits behind them. A count that is missing, or not above zero, shows nothing. */
function counted<Field extends string>(
  items: readonly WorkspaceMenuItem[],
  counters: Counters<Field>,
  counts: Counts<Field> = {},
) {
  return items.map(({ id, label, shortLabel, category, icon }): MenuEntry => {
    const entry = { id, label, shortLabel, category, icon }
    const { of, colour } = counters[id] ?? {}
    const count = of && counts[of]
    if (!count || count < 0) return entry
    return colour ? { ...entry, badge: String(count), badgeColor: badges[colour] } : { ...entry, badge: count }
  })
}

/** One entry whose counter follows a rule of its own. */
const changed = (entries: MenuEntry[], id: string, change: Partial<MenuEntry> | undefined | false) =>
  entries.map((entry) => (change && entry.id === id ? { ...entry, ...change } : entry))

const kaprogCounters = {
  sarana: { of: 'saranaRusak' },
  kehadiran: { of: 'atRiskStudents' },
  pelanggaran: { of: 'pelanggaran' },
  pkl: { of: 'pendingMitra' },
  nilai_pkl: { of: 'belumNilaiDudi' },
  ploting_penguji: { of: 'belumSidang' },
} as const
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
const tuCounters = {
  'surat-masuk': { of: 'suratMasukBaru' },
  'surat-keluar': { of: 'suratKeluarDraft' },
  'surat-keterangan': { of: 'suratKeteranganBulanIni' },
  mutasi: { of: 'mutasiTotal' },
  'bast-ijazah': { of: 'sisaIjazah' },
  'buku-induk': { of: 'totalSiswaAktif' },
  kepegawaian: { of: 'totalPtk' },
} as const
const kurikulumCounters = {
  perangkat: { of: 'pendingPerangkat', colour: 'teal' },
  guru_mapel: { of: 'overloadCount', colour: 'rose' },
  jadwal: { of: 'conflicts', colour: 'amber' },
} as const
const kesiswaanCounters = {
  pelanggaran: { of: 'todayViolations', colour: 'rose' },
  prestasi: { of: 'totalPrestasi', colour: 'amber' },
} as const
const hubinCounters = {
  mitra: { of: 'mouExpiringCount', colour: 'amber' },
  penempatan: { of: 'pklAktif', colour: 'teal' },
  absensi: { of: 'unverifiedPresensi', colour: 'emerald' },
  nilai: { of: 'belumDinilai', colour: 'purple' },
} as const
const sarprasCounters = {
  inventaris: { of: 'totalAset', colour: 'teal' },
  peminjaman: { of: 'borrowedAset', colour: 'indigo' },
  perbaikan: { of: 'repairAset', colour: 'rose' },
} as const
const bpbkCounters = {
  cases: { of: 'criticalStudentsCount', colour: 'amber' },
  konseling: { of: 'activeCounselingCount', colour: 'emerald' },
  pemanggilan: { of: 'pendingCallsCount', colour: 'rose' },
} as const
const bkkCounters = {
  loker: { of: 'activeJobs', colour: 'emerald' },
  pelamar: { of: 'pendingInterviews', colour: 'blue' },
  mitra: { of: 'totalMitra', colour: 'amber' },
} as const
const koperasiCounters = {
  pinjaman: { of: 'dueInstallments', colour: 'amber' },
  anggota: { of: 'pendingMembers', colour: 'blue' },
  produk: { of: 'criticalStock', colour: 'rose' },
  tiket: { of: 'openTickets', colour: 'orange' },
} as const

/** The counts that a menu's entries are shown with. */
type CountsOf<Table extends Counters<string>> = Counts<Table[keyof Table]['of']>

export const getKaprogMenuItems = (counts?: CountsOf<typeof kaprogCounters>) =>
  counted(kaprogMenuCatalog, kaprogCounters, counts)
export const getKurikulumMenuItems = (counts?: CountsOf<typeof kurikulumCounters>) =>
  counted(kurikulumMenuCatalog, kurikulumCounters, counts)
export const getKesiswaanMenuItems = (counts?: CountsOf<typeof kesiswaanCounters>) =>
  counted(kesiswaanMenuCatalog, kesiswaanCounters, counts)
export const getWalasMenuItems = (counts?: CountsOf<typeof walasCounters>) =>
  counted(walasMenuCatalog, walasCounters, counts)
export const getSarprasMenuItems = (counts?: CountsOf<typeof sarprasCounters>) =>
  counted(sarprasMenuCatalog, sarprasCounters, counts)
export const getBpbkMenuItems = (counts?: CountsOf<typeof bpbkCounters>) =>
  counted(bpbkMenuCatalog, bpbkCounters, counts)

export function getHubinMenuItems(counts?: CountsOf<typeof hubinCounters>) {
  const expiring = counts?.mouExpiringCount ?? 0
  return changed(
    counted(hubinMenuCatalog, hubinCounters, counts),
    'mitra',
    expiring > 0 && { badge: `${expiring} Exp` },
  )
}

/** The share of placed alumni is no count of things to do: it is shown whatever it is, except zero. */
export function getBkkMenuItems(counts?: CountsOf<typeof bkkCounters> & { tracerAbsorbedPct?: number | string }) {
  const share = counts?.tracerAbsorbedPct
  const tracer = !!share && { badge: String(share), badgeColor: badges.purple }
  return changed(counted(bkkMenuCatalog, bkkCounters, counts), 'tracer', tracer)
}

/** An empty student book is worth saying, too. */
export function getTuMenuItems(counts?: CountsOf<typeof tuCounters>, can?: CapabilityCheck) {
  const items = tuMenuCatalog.filter((item) => passesMenuCapabilities(item, can))
  const students = counts?.totalSiswaAktif
  return changed(counted(items, tuCounters, counts), 'buku-induk', students !== undefined && { badge: students })
}

export function getKoperasiMenuItems(
  counts?: CountsOf<typeof koperasiCounters>,
  can?: CapabilityCheck,
  context?: CooperativeContext,
) {
  const items = koperasiMenuCatalog.filter((item) => passesKoperasiMenuRule(item, can, context))
  const divided = new Set(items.filter(({ dividerBefore }) => dividerBefore).map(({ id }) => id))
  return counted(items, koperasiCounters, counts).map((entry) =>
    divided.has(entry.id) ? { ...entry, dividerBefore: true } : entry,
  )
}
