import type { ComponentType } from 'react'

import type { CoopSavingCategory } from '@/cooperative/members/savings/rules'
import { MissingDialog } from '@/ui/frame/MissingDialog'
import { MissingModule } from '@/ui/frame/MissingModule'

import type { CoopMember } from './rules'

type Dialog = { isOpen: boolean; onClose: () => void }

export const Members: ComponentType = MissingModule
/** With `own` they show only what is the signed-in user's, also to an officer. */
export const Savings: ComponentType<{ own?: boolean }> = MissingModule
export const Loans: ComponentType<{ own?: boolean }> = MissingModule
export const LoanDetail: ComponentType<{ loanId: string; isModal?: boolean; onClose: () => void }> = MissingModule
export const MemberDetailModalProxy: ComponentType<Dialog & { memberId?: string | null }> = MissingDialog
export const MemberSavingsPassbookModal: ComponentType<
  Dialog & { memberId?: string | null; memberName?: string; memberNo?: string }
> = MissingDialog
export const MemberBulkAddModal: ComponentType<Dialog & { onSuccess?: () => void }> = MissingDialog
export const UnifiedCashierModal: ComponentType<Dialog & { activeMember?: CoopMember | null }> = MissingDialog
export const QuickRegisterModal: ComponentType<Dialog & { onRegistered: (member: CoopMember) => void }> = MissingDialog
export const CategoriesTable: ComponentType<{
  categories?: CoopSavingCategory[]
  loadingCategories: boolean
  onToggleActive: (id: string) => void
  onEdit: (category: CoopSavingCategory) => void
  onDelete: (id: string) => void
  onOpenCreate: () => void
  canEditCategories: boolean
}> = MissingModule
