export { LoanDetail, Loans } from '@/cooperative/loans/embeds'
export {
  MemberBulkAddModal,
  MemberDetailModalProxy,
  Members,
  MemberSavingsPassbookModal,
  QuickRegisterModal,
} from '@/cooperative/register/embeds'
export { CategoriesTable, Savings } from '@/cooperative/savings/embeds'
export { UnifiedCashierModal } from '@/cooperative/teller/embeds'
