import { useInsertionEffect, useRef, type Dispatch, type SetStateAction } from 'react'

/**
 * Closes the dialog that is open now. A save ends only once the lists have been read again: by then the next dialog may be
 * open, and stays with what is typed in it.
 */
export const closing =
  <Dialog>(open: Dispatch<SetStateAction<Dialog | undefined>>, dialog: Dialog | undefined) =>
  () =>
    open((now) => (now === dialog ? undefined : now))

/** For a dialog that awaits its own answer: runs a step, such as `onClose`, unless it has been closed by then. */
export function useWhileOpen() {
  const isOpen = useRef(true)
  useInsertionEffect(() => () => void (isOpen.current = false), [])
  return (step: () => void) => {
    if (isOpen.current) step()
  }
}
