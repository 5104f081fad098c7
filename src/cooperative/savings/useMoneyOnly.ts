import toast from 'react-hot-toast'

import { useScansWithin } from '@/ui/form/useScansWithin'

/** Nobody types as long an amount as fast as a reader does. */
export const SHORTEST_CARD = 8

/** For a form that books money: the card of whoever comes next is no amount, and sends nothing. */
export function useMoneyOnly<T>(read: () => T, takeBack: (before: T) => void) {
  return useScansWithin(read, (code, before) => {
    if (code.length < SHORTEST_CARD) return false
    takeBack(before)
    toast.error('Selesaikan transaksi ini dahulu, lalu tempelkan kartu lagi.')
    return true
  })
}
