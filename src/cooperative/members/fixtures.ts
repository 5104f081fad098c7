/*
 * Builds savings accounts, members and loans for tests, each complete by default, with `more`
 * spread last so that a test names just the fields it is about.
 */
import type { CoopLoan } from '@/cooperative/loans/rules'
import type { CoopSavingAccount, CoopSavingCategory, CoopSavingTransaction } from '@/cooperative/savings/rules'

import type { CoopMember } from './rules'

/**
 * Without a `category` the account has none; a partial one takes its code from `type` and an empty
 * name.
 */
export const account = (
  type: string,
  amount = 0,
  category?: Partial<CoopSavingCategory>,
  transactions: CoopSavingTransaction[] = [],
): CoopSavingAccount => ({
  id: type.toLowerCase(),
  type,
  amount,
  transactions,
  category: category && { id: type, code: type, name: '', ...category },
})

export const member = (more?: Partial<CoopMember>): CoopMember => ({
  id: 'ani',
  memberNo: '001',
  name: 'Ani',
  type: 'STUDENT',
  status: 'ACTIVE',
  createdAt: '2026-03-05T00:04:00Z',
  identityNo: '',
  email: '',
  phone: '',
  address: '',
  savings: [],
  ...more,
})

/**
 * The creation time crosses a year: at UTC+7 it is already 01:00 on 1 January 2026.
 */
export const loan = (more?: Partial<CoopLoan>): CoopLoan => ({
  id: 'k7xq2m9a-1',
  member: {},
  amount: 1_200_000,
  totalAmount: 0,
  interestRate: 2,
  duration: 12,
  status: 'APPROVED',
  createdAt: '2025-12-31T18:00:00Z',
  installments: [],
  ...more,
})
