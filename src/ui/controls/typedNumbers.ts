import type { InputEvent } from 'react'

/** For a number field: an English browser drops the comma without a word, and "1,5" would become fifteen. */
export const decimalComma = {
  onBeforeInput(event: InputEvent<HTMLInputElement>) {
    if (!event.data.includes(',')) return
    event.preventDefault()
    document.execCommand('insertText', false, event.data.replace(',', '.'))
  },
}

/** For a whole number: a number field takes the point of "1.250" for that of a decimal. */
export const ungrouped = (typed: string) => (/^[1-9]\d*\.(\d{3})+$/.test(typed) ? typed.replaceAll('.', '') : typed)
