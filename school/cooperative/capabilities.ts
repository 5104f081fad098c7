/*
 * Names the rights that exist in the cooperative and hands them out to roles and posts. Each
 * module has a label and a list of actions, and a right is the module's name, a dot and the
 * action: `cooperative.rat` with `vote` gives `cooperative.rat.vote`. Nothing is computed here;
 * the lists are plain text, split by spaces or line breaks.
 */
import type { Capabilities } from '../engine/capabilities.ts'

/**
 * A right named under `roles` or `posts` must match a module and action above, so a rename has to
 * be made in both places. Where a post gets single actions, new ones do not reach it by
 * themselves: `BENDAHARA_KOPERASI` has `view.list` and `repay` of the loans, but not `approve`.
 * The prefix `coop*` fits names under both `coop.` and `cooperative.`.
 */
export const capabilities: Capabilities = {
  modules: {
    'coop.pos': ['Kasir koperasi', 'access'],
    'coop.manage': ['Koperasi: mengelola', ''],
    'cooperative.dashboard': ['Dasbor koperasi', 'view'],
    'cooperative.members': ['Anggota koperasi', 'view view.list create update activate manage'],
    'cooperative.savings': ['Simpanan', 'view.list deposit withdraw'],
    'cooperative.loans': ['Pinjaman', 'view.list approve repay'],
    'cooperative.pos': ['Kasir', 'access'],
    'cooperative.store': [
      'Toko koperasi',
      'view.catalog products.view.list products.update categories.manage orders.manage inventory.manage transactions.view',
    ],
    'cooperative.shu': ['SHU', 'view.report calculate approve manage'],
    'cooperative.rat': ['RAT', 'view vote manage'],
    'cooperative.reports': ['Laporan koperasi', 'view.daily view.monthly view.financial'],
    'cooperative.accounting': ['Pembukuan koperasi', 'manage'],
    'cooperative.settings': ['Pengaturan koperasi', 'manage'],
    'cooperative.assets': ['Aset koperasi', 'view.list create manage'],
    'cooperative.tickets': ['Keluhan anggota', 'view.list reply manage'],
  },
  roles: {
    ANGGOTA_KOPERASI_EXTERNAL: 'cooperative.rat.view cooperative.rat.vote',
  },
  posts: {
    KETUA_KOPERASI: 'coop*',
    BENDAHARA_KOPERASI: `
      coop.* cooperative.dashboard* cooperative.members* cooperative.savings* cooperative.loans.view.list
      cooperative.loans.repay cooperative.pos* cooperative.store* cooperative.shu.calculate cooperative.shu.view.report
      cooperative.reports* cooperative.rat* cooperative.assets* cooperative.accounting* cooperative.settings*
    `,
    SEKRETARIS_KOPERASI: `
      cooperative.dashboard* cooperative.members* cooperative.rat* cooperative.tickets* cooperative.settings*
      cooperative.assets.view.list cooperative.assets.create
      cooperative.shu.view.report
    `,
    PENGAWAS_KOPERASI: `
      cooperative.dashboard* cooperative.members.view cooperative.members.view.list cooperative.savings.view.list
      cooperative.loans.view.list cooperative.store.products.view.list cooperative.store.transactions.view
      cooperative.reports* cooperative.shu.view.report cooperative.assets.view.list cooperative.rat.view
      cooperative.rat.vote cooperative.tickets.view.list
    `,
    MANAJER_TOKO_KOPERASI: 'coop.pos* cooperative.pos* cooperative.store*',
  },
  notForAdmin: 'coop*',
}
