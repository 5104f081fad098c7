import { Failure } from './client'

/** Copies a text, and throws when it could not. To be called within the click: browsers refuse it later. */
export async function copyText(text: string) {
  try {
    await navigator.clipboard.writeText(text)
  } catch {
    // Pages without https have no clipboard, and many schools run theirs so.
    if (!copySelection(text)) throw new Failure('Teks tidak dapat disalin. Tandai dan salin secara manual.')
  }
}

function copySelection(text: string) {
  const focused = document.activeElement as HTMLElement | null
  const field = Object.assign(document.createElement('textarea'), { value: text, readOnly: true })
  field.style.cssText = 'position: fixed; top: 0; opacity: 0'
  // An open dialog lets nothing outside it have the focus.
  const place = focused?.closest('dialog, [role=dialog], [role=alertdialog]') ?? document.body
  place.append(field)
  try {
    field.focus({ preventScroll: true })
    field.select()
    return document.activeElement === field && document.execCommand('copy')
  } catch {
    return false
  } finally {
    field.remove()
    focused?.focus({ preventScroll: true })
  }
}
