/*
 * Wraps the loan endpoints: reads pass through cleanLoan so that screens get numeric amounts and a
 * list of instalments, while writes send their data as given. Metrics are returned without that
 * step.
 */
import { withAmount } from '@/cooperative/savings/api'
import { amountOf } from '@/cooperative/savings/rules'
import { getList } from '@/core/lists'
import { getRecord } from '@/core/records'
import { apiRequest } from '@/core/request'

import type { CoopLoan, LoanMetrics } from './rules'

const path = '/cooperative/loans'

/**
 * The amounts are converted after the spread so that they replace the raw ones. Missing
 * instalments become an empty list, but a missing savingsBreakdown stays undefined.
 */
const cleanLoan = ({ member, installments, ...raw }: CoopLoan): CoopLoan => ({
  ...withAmount(raw),
  totalAmount: amountOf(raw.totalAmount),
  interestRate: amountOf(raw.interestRate),
  duration: amountOf(raw.duration),
  installments: (installments ?? []).map(withAmount),
  member: {
    ...member,
    totalSavings: amountOf(member?.totalSavings),
    savingsBreakdown: member?.savingsBreakdown?.map(withAmount),
  },
})

/** All that the user may read, unless it names the user's own or one member's. */
export type LoanScope = { own?: true; memberId?: string }

type LoanRequest = { memberId?: string; amount: number; duration: number; interestRate?: number }
/**
 * The union makes the compiler demand a reason for a refusal and none for an approval.
 */
type LoanDecision = { id: string } & ({ status: 'APPROVED' } | { status: 'REJECTED'; rejectionReason: string })
type InstallmentPayment = { installmentId: string; installmentNo: number }

export const loanApi = {
  list: (params: LoanScope) => getList(path, { params, clean: cleanLoan }),
  metrics: (params: LoanScope) => getRecord<LoanMetrics>(`${path}/metrics`, { params }),
  get: async (id: string) => cleanLoan(await getRecord<CoopLoan>(`${path}/${id}`)),
  create: (data: LoanRequest) => apiRequest('post', path, { data }),
  // The id goes into the path and is kept out of the body, as is installmentId in pay.
  decide: ({ id, ...data }: LoanDecision) => apiRequest('put', `${path}/${id}/status`, { data }),
  pay: ({ installmentId, ...data }: InstallmentPayment) =>
    apiRequest('post', `${path}/installments/${installmentId}/pay`, { data }),
}
