/*
 * Builds the tiles of an officer's desk from the dashboard's figures and the officer's rights:
 * figure cells, capped at four, and a row of shortcuts. Both builders write their full list in a
 * fixed order, drop what the rights withhold, and then merge in icon and colour from one table
 * keyed by section. Nothing is fetched here, so figures that have not arrived fall back to zero, a
 * dash or a neutral text. The reordering by post is a separate step over finished tiles; run on
 * the figure cells, it can only rearrange the four that were kept.
 */
import {
  Banknote,
  Calculator,
  Coins,
  LifeBuoy,
  Package,
  PiggyBank,
  ShoppingCart,
  Users,
  Vote,
  Warehouse,
} from 'lucide-react'

import { formatCoopCompactRupiah as compact } from '@/cooperative/rules'
import { percentText } from '@/core/percent'
import { getTenantToday } from '@/core/time'

import type { BoardAccess, CoopDashboardStats } from './rules'

/**
 * The keys of this table are the only valid sections, so a new section starts here. The entries
 * are spread into the tiles as they are, which makes these field names part of what both builders
 * return.
 */
const looks = {
  pos: { icon: ShoppingCart, iconColorClass: 'bg-emerald-soft text-emerald-ink' },
  simpanan: { icon: PiggyBank, iconColorClass: 'bg-teal-soft text-teal-ink' },
  pinjaman: { icon: Banknote, iconColorClass: 'bg-amber-soft text-amber-ink' },
  anggota: { icon: Users, iconColorClass: 'bg-blue-soft text-blue-ink' },
  produk: { icon: Package, iconColorClass: 'bg-rose-soft text-rose-ink' },
  shu: { icon: Coins, iconColorClass: 'bg-emerald-soft text-emerald-ink' },
  akuntansi: { icon: Calculator, iconColorClass: 'bg-blue-soft text-blue-ink' },
  aset: { icon: Warehouse, iconColorClass: 'bg-cyan-soft text-cyan-ink' },
  rat: { icon: Vote, iconColorClass: 'bg-purple-soft text-purple-ink' },
  tiket: { icon: LifeBuoy, iconColorClass: 'bg-rose-soft text-rose-ink' },
}

type Section = keyof typeof looks
/**
 * `opens` does double duty: it names the section the cell leads to and picks its look. A `false`
 * badge stands for a count that gives no reason to show one.
 */
type Cell = { id: string; title: string; value: string; subtext: string; badge?: string | false; opens: Section }

/** What a post's home leads with, by the profile's code. */
const ownWork: Record<string, Section[]> = {
  'TOKO KOP': ['pos', 'produk'],
  BENDAHARA: ['simpanan', 'pinjaman'],
}

/** A post's own work first, the rest as it was. */
export function ownFirst<Tile>(post: string, tiles: Tile[], sectionOf: (tile: Tile) => string) {
  // A post without an entry gets an empty list and so keeps its tiles in the order given. Both
  // halves keep their inner order too: for BENDAHARA, tiles of anggota, pinjaman and simpanan come
  // out as pinjaman, simpanan, anggota.
  const own = ownWork[post] ?? []
  const isOwn = (tile: Tile) => own.some((section) => section === sectionOf(tile))
  return [...tiles.filter(isOwn), ...tiles.filter((tile) => !isOwn(tile))]
}

/** The first four of an officer's matters. `critical` is unknown until the stock has been read. */
export function kpiCells(stats: CoopDashboardStats, may: BoardAccess, critical?: number) {
  // The statistics may be an empty object when the server has no data, so the counts need
  // defaults. These replace undefined only.
  const { dueInstallments: due = 0, storeSalesCountToday: sold = 0, openTickets = 0, wajibCompliance } = stats
  // Zero for an officer who may not verify members, which also keeps the badge off the members
  // cell.
  const registrants = may.verification ? (stats.pendingMembers?.count ?? 0) : 0
  // The order is the priority, since only the first four survivors are shown. A missing right
  // leaves `false` in the cell's place.
  const cells: (Cell | false)[] = [
    may.members && {
      id: 'totalMembers',
      title: 'Total Anggota',
      value: `${stats.totalMembers ?? 0} Orang`,
      subtext: wajibCompliance ? `Kepatuhan ${percentText(wajibCompliance.compliancePercent)}` : 'Anggota Terdaftar',
      badge: registrants > 0 && `${registrants} Baru`,
      opens: 'anggota',
    },
    may.savings && {
      id: 'totalSavings',
      title: 'Total Simpanan',
      value: compact(stats.totalSavings),
      subtext: 'Semua Simpanan Anggota',
      opens: 'simpanan',
    },
    may.loans && {
      id: 'totalLoans',
      title: 'Pinjaman Beredar',
      value: compact(stats.totalLoans),
      subtext: due > 0 ? `${due} Jatuh Tempo` : 'Portofolio Kredit',
      badge: due > 0 && `${due} Jatuh Tempo`,
      opens: 'pinjaman',
    },
    may.sales && {
      id: 'storeSalesToday',
      title: may.cashier ? 'Kasir Toko POS' : 'Omzet Toko Hari Ini',
      value: compact(stats.storeSalesToday),
      subtext: sold > 0 ? `${sold} Transaksi Hari Ini` : 'Omzet Toko Hari Ini',
      opens: may.cashier ? 'pos' : 'produk',
    },
    may.catalogue &&
      !may.cashier && {
        id: 'criticalStockCount',
        title: 'Pantauan Stok Toko',
        value: critical === undefined ? '-' : `${critical} Item Kritis`,
        subtext: critical === undefined ? '' : critical > 0 ? 'Perlu restok segera' : 'Seluruh stok aman',
        opens: 'produk',
      },
    may.assets && {
      id: 'assetsShortcut',
      title: 'Inventaris Aset',
      value: 'Kelola Aktiva',
      subtext: 'Peralatan & sarana koperasi',
      opens: 'aset',
    },
    may.tickets && {
      id: 'openTickets',
      title: 'Tiket & Aduan',
      value: `${openTickets} Terbuka`,
      subtext: openTickets > 0 ? 'Menunggu tindak lanjut' : 'Semua aduan tertangani',
      opens: 'tiket',
    },
    may.meeting && {
      id: 'ratOverview',
      title: 'Tata Kelola RAT',
      value: `Tahun ${stats.activePeriod?.year ?? getTenantToday().slice(0, 4)}`,
      subtext: 'Musyawarah & e-Voting Anggota',
      opens: 'rat',
    },
  ]
  // Filtering has to come before the cut, or withheld cells would use up places. With rights to
  // members, assets, tickets and the meeting alone, all four show, although assets stands sixth in
  // the list.
  return cells
    .filter((cell) => !!cell)
    .slice(0, 4)
    .map((cell) => ({ ...cell, ...looks[cell.opens] }))
}

/**
 * Unlike the figure cells, the shortcuts have no upper limit: whatever the rights allow is
 * returned in the order below.
 */
export function quickActions(stats: CoopDashboardStats, may: BoardAccess, critical?: number) {
  // The badge may arrive as a number, as undefined while its figure is unread, or as `false` when
  // the officer lacks the right behind it.
  const actions: [id: Section, isOffered: boolean, label: string, badge?: number | false][] = [
    ['pos', may.cashier, 'Kasir POS'],
    ['simpanan', may.savings, 'Simpanan'],
    ['pinjaman', may.loans, 'Pinjaman', may.loanApproval && stats.pendingLoans?.length],
    ['anggota', may.members, 'Data Anggota', may.verification && stats.pendingMembers?.count],
    ['produk', may.catalogue, 'Katalog Toko', critical],
    ['shu', may.shu, 'Laporan SHU'],
    ['akuntansi', may.accounting, 'Buku Akuntansi'],
    ['aset', may.assets, 'Aset Koperasi'],
    ['rat', may.meeting, 'Sidang RAT'],
    ['tiket', may.tickets, 'Tiket Aduan', stats.openTickets],
  ]
  // `|| undefined` folds `false` and zero into no badge at all: a critical stock of 3 shows 3, one
  // of 0 shows nothing.
  return actions
    .filter(([, isOffered]) => isOffered)
    .map(([id, , label, badge]) => ({ id, label, badge: badge || undefined, ...looks[id] }))
}
