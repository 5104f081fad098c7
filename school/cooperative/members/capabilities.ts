import type { Capabilities } from '../../engine/capabilities.ts'

export const capabilities: Capabilities = {
  modules: {},
  // The till takes deposits and instalments too. Paying out is left to the treasurer.
  posts: { MANAJER_TOKO_KOPERASI: 'cooperative.savings.deposit cooperative.loans.view.list cooperative.loans.repay' },
}
