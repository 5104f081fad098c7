import { focusable, focusQuietly } from './layers'

// Whoever works by keyboard goes on where he was when what he has pressed goes away. `data-undo` marks a button that only
// takes back what has just been done: the focus passes it by.

/** Another page or section is read from its beginning, not from its first button. */
const beginnings = '#isi, [data-desk-section]'

/** What stands in the place of something that has gone, else the next control behind it. */
function nextIn({ target, previousSibling: before, nextSibling: after }: MutationRecord) {
  const parent = target as HTMLElement
  if (parent.matches(beginnings)) return parent
  const controls = focusable(parent.closest<HTMLElement>(`${beginnings}, [aria-modal]`)).filter(
    ({ dataset }) => !('undo' in dataset),
  )
  const instead = before ? before.nextSibling : parent.firstChild
  if (instead !== after && instead instanceof HTMLElement) {
    const control = controls.find((one) => instead.contains(one))
    // Its controls are still on their way, and the focus with them.
    if (!control) instead.tabIndex = -1
    return control ?? instead
  }
  const isBehind = (control: Node) =>
    before
      ? before.compareDocumentPosition(control) === Node.DOCUMENT_POSITION_FOLLOWING
      : parent.compareDocumentPosition(control) & Node.DOCUMENT_POSITION_FOLLOWING
  return controls.find(isBehind) ?? controls.at(-1)
}

/** Until the function that it gives is called. */
export function keepFocus() {
  let isByKeyboard = false
  let last: HTMLElement | null = null
  const watch = new MutationObserver((changes) => {
    if (!last || document.activeElement !== document.body) return
    if (last.isConnected) {
      // Fields are disabled while they are being saved, which takes the focus from them.
      const isBack = changes.some(({ type, target }) => type === 'attributes' && target.contains(last))
      if (isBack && !last.matches(':disabled')) focusQuietly(last)
      return
    }
    const gap = changes.find(
      ({ target, removedNodes }) => target.isConnected && [...removedNodes].some((node) => node.contains(last)),
    )
    last = null
    const next = gap && nextIn(gap)
    if (next) focusQuietly(next)
  })
  watch.observe(document.body, { childList: true, subtree: true, attributeFilter: ['disabled'] })

  const ending = new AbortController()
  const note = ({ type, target }: Event) => {
    if (type !== 'focusin') isByKeyboard = type === 'keydown'
    // A busy button has lost the focus: a key that is held, or pressed again, goes to the page.
    if (type === 'keydown' && target === document.body) return
    last = isByKeyboard ? (target as HTMLElement) : null
  }
  for (const type of ['keydown', 'pointerdown', 'focusin']) {
    addEventListener(type, note, { capture: true, signal: ending.signal })
  }
  return () => {
    watch.disconnect()
    ending.abort()
  }
}
