import { useTypedOnly } from '@/ui/form/useTypedOnly'

/** Some tap their card where a new PIN is asked for: its first six digits would be one that nobody knows. */
export const usePinOnly = (read: () => string, takeBack: (before: string) => void) =>
  useTypedOnly({
    read,
    takeBack,
    refusal: 'Yang terbaca adalah nomor kartu. Ketik 6 digit PIN.',
  })
