// Word raises the 2 of x² by its format, which plain text loses: 2³ would be pasted as 23.
import type { ClipboardEvent } from 'react'

const signs = {
  up: ['0123456789+-−–=()abcdefghijklmnoprstuvwxyz', '⁰¹²³⁴⁵⁶⁷⁸⁹⁺⁻⁻⁻⁼⁽⁾ᵃᵇᶜᵈᵉᶠᵍʰⁱʲᵏˡᵐⁿᵒᵖʳˢᵗᵘᵛʷˣʸᶻ'],
  down: ['0123456789+-−–=()aehijklmnoprstuvx', '₀₁₂₃₄₅₆₇₈₉₊₋₋₋₌₍₎ₐₑₕᵢⱼₖₗₘₙₒₚᵣₛₜᵤᵥₓ'],
} as const

/** What has no such sign, as a fraction, is written as 2^(1/2). */
function shifted(text: string, way: keyof typeof signs) {
  const [plain, small] = signs[way]
  const places = Array.from(text, (letter) => plain.indexOf(letter))
  if (places.every((place) => place >= 0)) return places.map((place) => small[place]).join('')
  if (way === 'down') return text
  return text.length > 1 ? `^(${text})` : `^${text}`
}

/** By an inert parser, so that nothing in it runs. */
export const parseHtml = (html: string) => new DOMParser().parseFromString(html, 'text/html')

function wayOf({ parentElement }: Node) {
  const shift = parentElement?.closest('sup, sub, [style*="vertical-align:su" i], [style*="vertical-align: su" i]')
  if (!shift) return undefined
  return shift.matches('sup') || /vertical-align:\s*super/i.test(shift.getAttribute('style') ?? '') ? 'up' : 'down'
}

/** The copied text, with its raised and lowered signs as the copied page has them. */
export function textIn(clipboard: Pick<DataTransfer, 'getData'>) {
  const [plain, html] = [clipboard.getData('text/plain'), clipboard.getData('text/html')]
  if (!/<su[bp]\b|vertical-align:\s*su/i.test(html)) return plain
  // The two differ in their blanks, in the numbers of lists, and in Word's equations, which the page has as pictures.
  const places = [...plain.matchAll(/\S/g)].map(({ index }) => index)
  const dense = plain.replace(/\s/g, '')
  const page = parseHtml(html)
  const nodes = page.createTreeWalker(page.body, NodeFilter.SHOW_TEXT)
  let [cursor, done, text] = [0, 0, '']
  while (nodes.nextNode()) {
    const part = nodes.currentNode.textContent!.replace(/\s/g, '')
    const at = part ? dense.indexOf(part, cursor) : -1
    if (at < 0 || at > cursor + 8 * part.length) continue
    const way = at === cursor && wayOf(nodes.currentNode)
    cursor = at + part.length
    if (!way) continue
    text += plain.slice(done, places[at]) + shifted(part, way)
    done = places[cursor - 1]! + 1
  }
  return text + plain.slice(done)
}

/** Pastes as the browser does, but for the signs that it would level. */
export function pasteShifted(event: ClipboardEvent<HTMLInputElement | HTMLTextAreaElement>) {
  const text = textIn(event.clipboardData)
  if (text === event.clipboardData.getData('text/plain')) return
  event.preventDefault()
  const field = event.currentTarget
  field.setRangeText(text, field.selectionStart ?? 0, field.selectionEnd ?? 0, 'end')
  field.dispatchEvent(new Event('input', { bubbles: true }))
}
