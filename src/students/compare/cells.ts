// What spreadsheets leave in a copied cell, taken out. Pasted grade sheets are cleaned by the same rules.

type Text = string | null | undefined

/** Without invisible characters and the apostrophe that keeps a number a text. A lone dash is an empty cell. */
export function cleanExcelCell(text: Text) {
  const cell = (text ?? '')
    .replace(/\u200B|\u200C|\u200D|\uFEFF/g, '')
    .trim()
    .replace(/^'+/, '')
    .trim()
  return cell === '-' ? '' : cell
}

/** A number typed in groups becomes one run of digits. */
export const cleanIdCell = (text: Text) => cleanExcelCell(text).replace(/\s/g, '')

export const cleanTextCell = (text: Text) => cleanExcelCell(text).replace(/\s+/g, ' ')

/** All zeros stay as they are. */
export const stripLeadingZeros = (text: Text) => (text ?? '').replace(/^0+/, '') || (text ?? '')

export const normalizeNameForCompare = (text: Text, ignoreCase = true) =>
  ignoreCase ? cleanTextCell(text).toLowerCase() : cleanTextCell(text)

/** `M. Al-Fatih` and `m al fatih` have the same key. */
export const nameMatchKey = (text: Text) =>
  normalizeNameForCompare(text)
    .replace(/[.,'`’"()\s-]+/g, ' ')
    .trim()
