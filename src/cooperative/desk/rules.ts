/*
 * Works out what an officer gets to see on the board, without reading or drawing anything itself.
 * Rights come in as a test function and become a set of yes-or-no matters; posts come in as flags
 * and become a profile of titles. The two don't touch each other here, so a title opens no matter
 * by itself. Beside them stand the cache keys, the liquidity figures with their fallbacks and the
 * labels of the trend's axis, and the record types are passed on as well.
 */
import type { Capability } from '@/core/auth'

import type { CoopDashboardStats } from './records'

export * from './records'

/** Whoever shows the cooperative's figures reads them under these. */
export const coopDashboardKeys = {
  all: ['coop-dashboard'] as const,
  // The keys of both reads begin with the one in `all`, and TanStack Query matches by prefix, so
  // invalidating `all` reaches them for every year.
  stats: (year?: number) => ['coop-dashboard', 'stats', year ?? ''] as const,
  criticalStock: () => ['coop-dashboard', 'critical-stock'] as const,
}

export type CanAccess = (code: Capability) => boolean

/** Which of the cooperative's matters somebody sees. Without a test, all. */
export function boardAccess(canAccess?: CanAccess) {
  // One of the codes is enough, and without a test the answer is yes before a code is looked at.
  const any = (...codes: Capability[]) => !canAccess || codes.some((code) => canAccess(code))
  // This and `cashier` are worked out ahead because they also open a wider matter: an approver
  // sees the loans, a cashier the sales. 'coop.pos.access' alone gives `cashier` and `sales`, and
  // nothing else.
  const loanApproval = any('cooperative.loans.approve')
  const cashier = any('cooperative.store.orders.manage', 'coop.pos.access')
  return {
    loanApproval,
    cashier,
    verification: any('cooperative.members.activate', 'cooperative.members.update'),
    members: any('cooperative.members.view.list', 'cooperative.members.manage'),
    savings: any('cooperative.savings.view.list', 'cooperative.savings.deposit', 'cooperative.savings.withdraw'),
    loans: loanApproval || any('cooperative.loans.view.list', 'cooperative.loans.repay'),
    catalogue: any(
      'cooperative.store.products.view.list',
      'cooperative.store.view.catalog',
      'cooperative.store.inventory.manage',
    ),
    sales: cashier || any('cooperative.store.transactions.view', 'cooperative.reports.view.financial'),
    shu: any(
      'cooperative.shu.view.report',
      'cooperative.shu.calculate',
      'cooperative.shu.approve',
      'cooperative.shu.manage',
    ),
    accounting: any(
      'cooperative.reports.view.financial',
      'cooperative.reports.view.daily',
      'cooperative.reports.view.monthly',
    ),
    assets: any('cooperative.assets.view.list', 'cooperative.assets.create', 'cooperative.assets.manage'),
    meeting: any('cooperative.rat.view', 'cooperative.rat.manage', 'cooperative.rat.vote'),
    tickets: any('cooperative.tickets.view.list', 'cooperative.tickets.manage', 'cooperative.tickets.reply'),
  }
}

export type BoardAccess = ReturnType<typeof boardAccess>

export function liquidityOf(stats: CoopDashboardStats) {
  const { cashLiquidity: own, totalSavings = 0, totalLoans = 0 } = stats
  // The nested figure comes first, then the one at the top level, then 0. As `??` skips only null
  // and undefined, a nested balance of 0 stands even if the other is 500.
  const cash = Number(own?.cashBalance ?? stats.cashBalance ?? 0)
  const bank = Number(own?.bankBalance ?? stats.bankBalance ?? 0)
  // Loans as a whole percentage of savings, at most 100: 200 lent on 300 saved is 66.67 and
  // becomes 67. Savings of 0 or less give 0 instead of a division by zero.
  const lent =
    Number(totalSavings) > 0 ? Math.min(100, Math.round((Number(totalLoans) * 100) / Number(totalSavings))) : 0
  // A total or ratio that was supplied is preferred to the computed one, and such a ratio isn't
  // capped. Both balances are numbers by now, so '200' and 300 add up to 500 instead of being
  // joined as text.
  return {
    cash,
    bank,
    total: Number(own?.totalCashBank ?? stats.totalCashBank ?? cash + bank),
    ratio: own?.loanToDepositRatio ?? lent,
  }
}

/**
 * 2500000 becomes '2,5 Jt' and 750000 becomes '750 Rb', with the Indonesian decimal comma. Zero is
 * caught first, or it would read '0 Rb'.
 */
export function trendAxisLabel(value: number) {
  if (value === 0) return 'Rp 0'
  return value >= 1e6 ? `${(value / 1e6).toLocaleString('id-ID')} Jt` : `${(value / 1000).toLocaleString('id-ID')} Rb`
}

export type CoopOfficerProfile = Record<'unitTitle' | 'subtitle' | 'sidebarTitle' | 'sidebarCode', string> & {
  isReadOnlyAuditor: boolean
}

const profile = (
  unitTitle: string,
  subtitle: string,
  sidebarTitle: string,
  sidebarCode: string,
): CoopOfficerProfile => {
  // The read-only mark hangs on this exact code, so renaming the auditor's `sidebarCode` means
  // changing it here, too.
  return { unitTitle, subtitle, sidebarTitle, sidebarCode, isReadOnlyAuditor: sidebarCode === 'PENGAWAS' }
}

/**
 * The order counts: joined names follow it, and the chair has to stay first because
 * `resolveCoopOfficerProfile` takes the first post held.
 */
const positions = [
  {
    flag: 'isKoperasiHead',
    name: 'Ketua Koperasi',
    own: profile(
      'Dashboard Ketua Koperasi',
      'Pengawasan Eksekutif, Approval Pinjaman & Keanggotaan, SHU, dan Tata Kelola',
      'Ketua',
      'KETUA KOP',
    ),
  },
  {
    flag: 'isKoperasiFinance',
    name: 'Bendahara Koperasi',
    own: profile(
      'Dashboard Bendahara Koperasi',
      'Simpan Pinjam, Pencairan Kredit, Pembukuan Akuntansi, dan Kalkulasi SHU',
      'Bendahara',
      'BENDAHARA',
    ),
  },
  {
    flag: 'isKoperasiSecretary',
    name: 'Sekretaris Koperasi',
    own: profile(
      'Dashboard Sekretaris Koperasi',
      'Registrasi Anggota, Inventaris Aset, Sidang RAT, Pengumuman & Tiket Aduan',
      'Sekretaris',
      'SEKRETARIS',
    ),
  },
  {
    flag: 'isKoperasiStore',
    name: 'Manajer Toko',
    own: profile(
      'Dashboard Toko & Kasir Koperasi',
      'Operasional Kasir POS, Katalog Produk, Stok Minimarket, Supplier & Voucher',
      'Manajer Toko',
      'TOKO KOP',
    ),
  },
  {
    flag: 'isKoperasiAuditor',
    name: 'Pengawas Koperasi',
    own: profile(
      'Dashboard Pengawas Koperasi',
      'Audit Independen Simpan Pinjam, Laporan Keuangan, Aset & SHU (Mode Baca Saja)',
      'Pengawas',
      'PENGAWAS',
    ),
  },
] as const

/**
 * Derived from the table, so a post added there is accepted as a flag without a change here.
 */
type Positions = Partial<Record<(typeof positions)[number]['flag'], boolean>>

/** An administrator who also supervises is not confined to reading. */
export function resolveCoopOfficerProfile(flags: Positions, isAdmin = false): CoopOfficerProfile {
  const held = positions.filter(({ flag }) => flags[flag])
  // The chair's profile wins over any other post held; anybody else needs exactly one post for a
  // profile of their own. Either condition means that `held` has a first entry, which is what the
  // `!` relies on.
  const own = flags.isKoperasiHead || held.length === 1 ? held[0]!.own : undefined
  // An administrator whose only post is the auditor's falls through to the shared profile, which
  // names the post in its subtitle but isn't read-only.
  if (own && !(own.isReadOnlyAuditor && isAdmin)) return own
  // With no post held the joined text is empty, and the general subtitle takes its place.
  const names = held.map(({ name }) => name).join(' • ')
  return profile(
    'Dashboard Koperasi',
    names || 'Simpan Pinjam, Kasir Minimarket, Sisa Hasil Usaha & Pembukuan Akuntansi',
    'Koperasi',
    'KOPERASI',
  )
}
