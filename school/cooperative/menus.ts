/*
 * Holds the menu entries of the cooperative as plain data under one heading. Each row gives a
 * number, the page's path, its label, an icon's name and the rights that go with it. Several
 * rights share one string with spaces between them, so a right must not contain a space itself.
 * The three bookkeeping pages take theirs from one constant, and changing it changes all three.
 */
import type { Menus } from '../seed/menus.ts'

/** The chairman may delegate either. */
const books = 'cooperative.reports.view.financial cooperative.accounting.manage'

/**
 * Rows stand in ascending order of their numbers, each used once, with gaps that leave room for
 * new pages. The rights must be spelled as the actions spell them: `cooperative.members.manage`,
 * for one, is also what terminating a member asks for. The till's right begins with `coop.`,
 * unlike the others.
 */
export const menus: Menus = {
  Koperasi: [
    [19010, '/cooperative/pos', 'Kasir POS', 'ShoppingCart', 'coop.pos.access'],
    [
      19020,
      '/cooperative/members',
      'Anggota Koperasi',
      'Users',
      'cooperative.members.view.list cooperative.members.create cooperative.members.activate cooperative.members.manage',
    ],
    [19030, '/cooperative/savings', 'Simpanan', 'PiggyBank', 'cooperative.savings.view.list'],
    [19040, '/cooperative/loans', 'Pinjaman', 'Banknote', 'cooperative.loans.view.list'],
    [19050, '/cooperative/products', 'Produk Toko', 'Package', 'cooperative.store.products.view.list'],
    [19052, '/cooperative/suppliers', 'Pemasok Barang', 'Truck', 'cooperative.store.products.view.list'],
    [
      19054,
      '/cooperative/vouchers',
      'Poin & Voucher',
      'Ticket',
      'cooperative.store.orders.manage cooperative.store.transactions.view',
    ],
    [
      19056,
      '/cooperative/sales-report',
      'Laporan Penjualan',
      'TrendingUp',
      'coop.pos.access cooperative.store.transactions.view',
    ],
    [
      19057,
      '/cooperative/inventory-report',
      'Laporan Persediaan',
      'ClipboardList',
      'cooperative.reports.view.financial',
    ],
    [19058, '/cooperative/ppob', 'Layanan PPOB', 'Smartphone', 'cooperative.store.view.catalog'],
    [19060, '/cooperative/cash-bank', 'Kas & Bank', 'Wallet', books],
    [19064, '/cooperative/accounting', 'Buku Akuntansi', 'Calculator', books],
    [19065, '/cooperative/chart-of-accounts', 'Bagan Akun', 'ListTree', books],
    [19066, '/cooperative/assets', 'Aset Koperasi', 'Warehouse', 'cooperative.assets.view.list'],
    [19070, '/cooperative/shu', 'Sisa Hasil Usaha', 'Coins', 'cooperative.shu.view.report'],
    [19080, '/cooperative/rat', 'Sidang RAT', 'Vote', 'cooperative.rat.view'],
    [19085, '/cooperative/tickets', 'Tiket & Aduan', 'LifeBuoy', 'cooperative.tickets.view.list'],
    [19086, '/cooperative/announcements', 'Papan Pengumuman', 'Megaphone', 'cooperative.dashboard.view'],
    [19190, '/cooperative/settings', 'Pengaturan Koperasi', 'Settings', 'cooperative.settings.manage'],
  ],
}
