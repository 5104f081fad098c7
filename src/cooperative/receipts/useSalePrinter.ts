import { useQuery } from '@tanstack/react-query'

import { getCoopDocSettings } from '@/cooperative/settings/api'
import { coopDocSettingsQuery } from '@/cooperative/settings/queries'
import type { CoopSettings } from '@/cooperative/settings/rules'

import { printCoopReceipt } from './printCoopReceipt'
import type { CoopSale } from './rules'

/** Prints a sale's receipt. The profile is read beforehand: the receipt's window must open within the click. */
export function useSalePrinter() {
  const settings = useQuery(coopDocSettingsQuery())
  return (sale: CoopSale) => {
    const print = (profile: CoopSettings) =>
      printCoopReceipt(sale, profile, sale.member?.name ?? 'Umum', sale.member?.memberNo, sale.cashierName)
    if (settings.data) print(settings.data)
    else void getCoopDocSettings().then(print)
  }
}
