export { LoanDetail, Loans } from '@/cooperative/members/loans/embeds'
export {
  MemberBulkAddModal,
  MemberDetailModalProxy,
  Members,
  MemberSavingsPassbookModal,
  QuickRegisterModal,
} from '@/cooperative/members/register/embeds'
export { CategoriesTable, Savings } from '@/cooperative/members/savings/embeds'
export { UnifiedCashierModal } from '@/cooperative/members/teller/embeds'
