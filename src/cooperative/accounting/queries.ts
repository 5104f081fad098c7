/*
 * Pairs each request for accounts, vouchers, reports and payroll with its cache key. Whatever
 * changes the answer is part of the key, so each filter, page or month is cached by itself. The
 * first words of a key are shared, which lets one invalidation reach a whole group.
 */
import { keepPreviousData, queryOptions } from '@tanstack/react-query'

import { coopQueryKeys as keys } from '@/cooperative/rules'

import { coopAccountApi, coopPayrollApi, coopReportApi, coopVoucherApi, type Month, type Paging } from './api'
import type { AccountType, CashBankTab, ReportPeriod } from './rules'

export const accountQueries = {
  tree: () => queryOptions({ queryKey: ['coop-accounts', 'tree'], queryFn: () => coopAccountApi.getAccounts() }),
  flat: (type?: AccountType) =>
    queryOptions({
      queryKey: ['coop-accounts', 'flat', type],
      // Without a type the key ends in undefined, an entry apart from those of the single types.
      queryFn: () => coopAccountApi.getAccounts({ tree: false, type }),
    }),
}

export const bookQueries = {
  vouchers: (kind: CashBankTab, paging: Paging) =>
    queryOptions({
      queryKey: ['coop-books', 'vouchers', kind, paging],
      // The tab picks the request and is in the key too; otherwise expenses and transfers on the
      // same page would share one entry.
      queryFn: () => coopVoucherApi.list[kind](paging),
      placeholderData: keepPreviousData,
    }),
  journals: (filter: ReportPeriod & Paging) =>
    queryOptions({
      queryKey: [...keys.accountingJournals, filter],
      queryFn: () => coopReportApi.journals(filter),
      placeholderData: keepPreviousData,
    }),
  ledger: (filter: ReportPeriod & Paging & { accountCode: string }) =>
    queryOptions({
      queryKey: [...keys.accountingGeneralLedger, filter],
      queryFn: () => coopReportApi.ledger(filter),
      placeholderData: keepPreviousData,
    }),
  trialBalance: (to: string) =>
    queryOptions({ queryKey: ['coop-books', 'trial-balance', to], queryFn: () => coopReportApi.trialBalance(to) }),
  incomeStatement: (period: ReportPeriod) =>
    queryOptions({
      queryKey: [...keys.accountingIncomeStatement, period],
      queryFn: () => coopReportApi.incomeStatement(period),
    }),
  balanceSheet: (to: string) =>
    queryOptions({ queryKey: [...keys.accountingBalanceSheet, to], queryFn: () => coopReportApi.balanceSheet(to) }),
  cashFlow: (period: ReportPeriod) =>
    queryOptions({ queryKey: [...keys.accountingCashFlow, period], queryFn: () => coopReportApi.cashFlow(period) }),
  payroll: ({ month, year }: Month) =>
    queryOptions({
      queryKey: keys.accountingPayroll(month, year),
      queryFn: () => coopPayrollApi.get({ month, year }),
      meta: { shows: ['coop-saving-categories'] },
    }),
}
