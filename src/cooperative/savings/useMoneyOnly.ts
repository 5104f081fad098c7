import { useTypedOnly } from '@/ui/form/useTypedOnly'

/** For a form that books money: the card of whoever comes next is no amount, and sends nothing. */
export const useMoneyOnly = <T>(read: () => T, takeBack: (before: T) => void) =>
  useTypedOnly({
    read,
    takeBack,
    refusal: 'Selesaikan transaksi ini dahulu, lalu tempelkan kartu lagi.',
  })
