import toast from 'react-hot-toast'

import { useScansWithin } from './useScansWithin'

type Rule<T> = {
  read: () => T
  takeBack: (before: T) => void
  /** What is a code also if it might have been typed. */
  isCode?: (code: string) => boolean
  /** Why no code belongs there. */
  refusal: string
  /** Whether this one does, after all. */
  take?: (code: string) => boolean
}

/** For fields that are typed into: a code that a scanner or card reader leaves there is taken back, and sends nothing. */
export const useTypedOnly = <T>({ read, takeBack, isCode, refusal, take }: Rule<T>) =>
  useScansWithin(read, (code, before, isSure) => {
    if (!isSure && !isCode?.(code)) return false
    takeBack(before)
    if (!take?.(code)) toast.error(refusal)
    return true
  })
