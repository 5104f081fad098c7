import { useTypedOnly } from '@/ui/form/useTypedOnly'

/** Nobody types as long an amount as fast as a reader does. */
export const SHORTEST_CARD = 8

/** For a form that books money: the card of whoever comes next is no amount, and sends nothing. */
export const useMoneyOnly = <T>(read: () => T, takeBack: (before: T) => void) =>
  useTypedOnly({
    read,
    takeBack,
    isCode: (code) => code.length >= SHORTEST_CARD,
    refusal: 'Selesaikan transaksi ini dahulu, lalu tempelkan kartu lagi.',
  })
