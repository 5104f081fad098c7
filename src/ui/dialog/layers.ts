import { useLayoutEffect, useState } from 'react'

type Layer = {
  /** Its stacking number on the page. */
  zIndex: number
  onEscape?: () => void
  /** For lists, which close when anything else is pressed. */
  onPress?: (target: Node) => void
}

/** Lists and calendars float above every dialog. */
export const FLOATING = 99_999

const layers: Layer[] = []
let pressed: Layer | undefined

/** The one that the user looks at: the highest, and among equals the last opened. */
const topmost = () =>
  layers.reduce<Layer | undefined>((top, next) => (top && top.zIndex > next.zIndex ? top : next), undefined)

/** The stacking number of a new dialog: never below one that is open already, whatever its caller says. */
export const above = (zIndex: number) =>
  Math.max(zIndex, ...layers.map((layer) => layer.zIndex).filter((other) => other < FLOATING))

// Whoever needs the key for himself (an open menu, a cell being edited) stops or prevents it on its way up.
addEventListener('keydown', (event) => {
  const layer = topmost()
  if (event.key !== 'Escape' || event.defaultPrevented || event.isComposing || !layer) return
  event.preventDefault()
  layer.onEscape?.()
})
addEventListener(
  'pointerdown',
  (event) => {
    pressed = topmost()
    pressed?.onPress?.(event.target as Node)
  },
  true,
)

/**
 * Puts a dialog, drawer or floating list into the page's order of layers while it is open, so that Escape and presses
 * reach only the topmost one. Returns whether the last press found it there.
 */
export function useLayer(isOpen: boolean, current: Layer) {
  const [layer] = useState<Layer>(() => ({ ...current }))
  useLayoutEffect(() => void Object.assign(layer, current))
  useLayoutEffect(() => {
    if (!isOpen) return
    layers.push(layer)
    return () => void layers.splice(layers.indexOf(layer), 1)
  }, [isOpen, layer])
  return () => pressed === layer
}

/** Moves the focus without the user asking for it: a field that opens a list when it is entered stays closed. */
export function focusQuietly(element: HTMLElement) {
  element.dataset.quiet = ''
  element.focus({ preventScroll: true })
  delete element.dataset.quiet
}

/** What is drawn into the body stands outside its workspace and still wears its colours. */
export const currentEcosystem = () => document.querySelector<HTMLElement>('[data-ecosystem]')?.dataset.ecosystem

/** What Tab reaches in a panel. */
export const focusable = (panel: HTMLElement | null) =>
  [...(panel?.querySelectorAll<HTMLElement>('a[href], button, input, select, textarea, [tabindex]') ?? [])].filter(
    (element) => element.tabIndex >= 0 && !element.matches(':disabled, [type=hidden]') && isVisible(element),
  )

const isVisible = (element: HTMLElement) => element.checkVisibility?.() ?? true
