/*
 * Names the rights that the store's actions ask for, single ones for keepers and lists for
 * readers, so that a right is spelled in one place.
 */
import { cashiers } from '../members/access.ts'

export const productKeepers = 'cooperative.store.products.update'
export const stockKeepers = 'cooperative.store.inventory.manage'
export const voucherKeepers = 'cooperative.store.orders.manage'
export const salesReaders = [...cashiers, 'cooperative.store.transactions.view', 'cooperative.reports.view.financial']

/** Who may know what the store pays, and to whom. */
export const stockReaders = [
  productKeepers,
  stockKeepers,
  'cooperative.store.products.view.list',
  'cooperative.reports.view.financial',
]
