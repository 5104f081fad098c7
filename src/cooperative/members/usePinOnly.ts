import toast from 'react-hot-toast'

import { useScansWithin } from '@/ui/form/useScansWithin'

/** Some tap their card where a new PIN is asked for: its first six digits would be one that nobody knows. */
export function usePinOnly(read: () => string, takeBack: (before: string) => void) {
  return useScansWithin(read, (code, before) => {
    if (code.replace(/\D/g, '').length < 8) return false
    takeBack(before)
    toast.error('Yang terbaca adalah nomor kartu. Ketik 6 digit PIN.')
    return true
  })
}
