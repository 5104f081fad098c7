import type { Capabilities } from '../engine/capabilities.ts'

export const capabilities: Capabilities = {
  modules: {
    'coop.pos': ['Kasir koperasi', 'access'],
    'coop.manage': ['Koperasi: mengelola', ''],
    'cooperative.dashboard': ['Dasbor koperasi', 'view'],
    'cooperative.members': ['Anggota koperasi', 'view view.list create update activate manage'],
    'cooperative.savings': ['Simpanan', 'view.list deposit withdraw'],
    'cooperative.loans': ['Pinjaman', 'view.list approve repay'],
    'cooperative.pos': ['Kasir', 'access'],
    'cooperative.store': ['Toko koperasi', 'products.view.list products.update orders.manage inventory.manage'],
    'cooperative.shu': ['SHU', 'view.report calculate approve manage'],
    'cooperative.rat': ['RAT', 'view vote manage'],
    'cooperative.reports': ['Laporan koperasi', 'view.daily view.monthly view.financial'],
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
      cooperative.reports* cooperative.rat* cooperative.assets*
    `,
    MANAJER_TOKO_KOPERASI: 'coop.pos* cooperative.pos* cooperative.store*',
  },
  notForAdmin: 'coop*',
}
