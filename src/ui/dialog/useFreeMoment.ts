import { useEffect, useState } from 'react'

/**
 * The dialog that is in use, above any others. One that fades away no longer is. Not by the focus, which can slip out of a
 * dialog when the control that had it goes.
 */
export const openDialog = () =>
  Array.from(document.querySelectorAll('[aria-modal=true]'))
    .filter((dialog) => !dialog.closest('[data-closing]'))
    .at(-1)

export const isDialogOpen = () => !!openDialog()

const isTyping = () => !!document.activeElement?.matches('input, textarea, [contenteditable=true]')

/** Half a minute, in ticks: a cursor that was left in a field does not hold it back for longer. */
const LONGEST_TYPING = 60

/** When a dialog that nobody has asked for may open: not over another one, nor while somebody types. Then it stays. */
export function useFreeMoment(isCalled: boolean) {
  const [isFree, setFree] = useState(false)
  if (isFree && !isCalled) setFree(false)
  useEffect(() => {
    if (!isCalled || isFree) return
    let ticks = 0
    const timer = setInterval(() => setFree(!isDialogOpen() && (!isTyping() || ++ticks > LONGEST_TYPING)), 500)
    return () => clearInterval(timer)
  }, [isCalled, isFree])
  return isCalled && isFree
}
