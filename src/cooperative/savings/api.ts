/*
 * Talks to the server about savings accounts, their cash movements and their categories. Accounts,
 * movements and categories that are read pass through a cleaning step that turns amounts into
 * numbers, so the rules can add them up without checking. Writes return what the server answers,
 * apart from a reversal, which also ends earlier attempts.
 */
import { postMoney } from '@/cooperative/api'
import { endAttemptsAbove } from '@/core/attempts'
import { getList } from '@/core/lists'
import { getRecord } from '@/core/records'
import { apiRequest } from '@/core/request'

import {
  amountOf,
  type CashDirection,
  type CoopSavingAccount,
  type CoopSavingCategory,
  type CoopSavingTransaction,
  type SavingMutasiRow,
} from './rules'

const path = '/cooperative/savings'
const categories = '/cooperative/saving-categories'

/**
 * Copies the row with its amount as a number: `'2500.00'` becomes 2500, and what cannot be read
 * becomes 0.
 */
export const withAmount = <Row extends { amount: unknown }>(row: Row) => ({ ...row, amount: amountOf(row.amount) })

/**
 * A missing default amount becomes 0 here, so after reading, 0 also stands for no amount set.
 */
const cleanCategory = (raw: CoopSavingCategory): CoopSavingCategory => ({
  ...raw,
  defaultAmount: amountOf(raw.defaultAmount),
})

/**
 * Lists may omit the movements; they become an empty array, which the rules can loop over
 * directly. A missing category stays missing.
 */
export const cleanAccount = (raw: CoopSavingAccount): CoopSavingAccount => ({
  ...withAmount(raw),
  category: raw.category && cleanCategory(raw.category),
  transactions: (raw.transactions ?? []).map(withAmount),
})

type CashTransaction = { savingId: string; type: CashDirection; amount: number; description: string }

export const savingsApi = {
  /** Every account of every member, without movements. */
  list: () => getList(path, { clean: cleanAccount }),
  // Goes through the same cleaning as the list, so a single account has the same shape.
  get: async (id: string) => cleanAccount(await getRecord<CoopSavingAccount>(`${path}/${id}`)),
  movements: (startDate: string, endDate: string) =>
    getList<SavingMutasiRow>(`${path}/transactions`, { params: { startDate, endDate }, clean: withAmount }),
  /** What its slip needs. */
  transact: async ({ savingId, ...data }: CashTransaction) => {
    type Posted = Required<Pick<CoopSavingTransaction, 'id' | 'date'>>
    return (await postMoney<Posted>(`${path}/${savingId}/transactions`, data)).data
  },
  reverse: async ({ id, savingId, reason }: { id: string; savingId: string; reason: string }) => {
    // Must succeed first: if it fails, the error leaves the method and the attempts below stay as
    // they are.
    await apiRequest('post', `${path}/transactions/${id}/reverse`, { data: { reason }, bare: true })
    // The same may now be booked again.
    for (const counter of ['/cooperative/teller/', `${path}/${savingId}/transactions/`]) endAttemptsAbove(counter)
  },
}

type CategoryFields = Partial<Omit<CoopSavingCategory, 'id'>>

export const savingCategoryApi = {
  /** The inactive ones, too. */
  all: () => getList(`${categories}/all`, { clean: cleanCategory }),
  // Unlike the reads, these writes hand back the answer uncleaned.
  create: (data: CategoryFields) => apiRequest('post', categories, { data }),
  /** Changes what is named: `{ id, isActive }` switches a category on or off. */
  update: ({ id, ...data }: CategoryFields & { id: string }) => apiRequest('put', `${categories}/${id}`, { data }),
  remove: (id: string) => apiRequest('delete', `${categories}/${id}`),
}
