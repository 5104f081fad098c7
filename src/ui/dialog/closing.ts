import { useInsertionEffect, useRef, type Dispatch, type SetStateAction } from 'react'

/**
 * Closes the dialog that is open now. A save ends only once the lists have been read again: by then the next dialog may be
 * open, and stays with what is typed in it.
 */
export const closing =
  <Dialog>(open: Dispatch<SetStateAction<Dialog | undefined>>, dialog: Dialog | undefined) =>
  () =>
    open((now) => (now === dialog ? undefined : now))

/**
 * For a dialog or form that awaits its own answer: whether it is still open by then. Of the effects, only this kind goes on in
 * a desk's section that is out of sight.
 */
export function useIsOpen() {
  const isOpen = useRef(true)
  useInsertionEffect(() => () => void (isOpen.current = false), [])
  return () => isOpen.current
}
