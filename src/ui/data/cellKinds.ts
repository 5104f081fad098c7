/** What a cell of a sheet takes. A decimal is kept with a point, however it was typed. */
export type CellKind = 'digits' | 'decimal' | 'text'

/** What a cell holds once this has been typed into it; nothing, if it cannot hold that. */
export function typedValue(kind: CellKind, text: string) {
  if (kind === 'text') return text
  if (kind === 'digits') return /^\d*$/.test(text) ? text : undefined
  return /^\d*[.,]?\d*$/.test(text) ? text.replace(',', '.').replace(/^\./, '0.') : undefined
}

/** The same for a cell copied from a spreadsheet, which writes 85 as "85,00" and may break a text into lines. */
export const pastedValue = (kind: CellKind, text: string) =>
  typedValue(kind, kind === 'text' ? text.trim().replace(/\s*\n\s*/g, ' ') : text.trim().replace(/[.,]0+$/, ''))
