export type ExamCard = { identifier: string; secret: string }

const firstOf = (read: (name: string) => unknown, names: string[]) => {
  const value = names.map(read).find(Boolean)
  return typeof value === 'string' || typeof value === 'number' ? String(value).trim() : ''
}

const secrets = ['p', 'pin', 'password']

/** A card's user name, under the first of these names that has a value, and its PIN. */
export const cardOf = (read: (name: string) => unknown, ...names: string[]): ExamCard => ({
  identifier: firstOf(read, names),
  secret: firstOf(read, secrets),
})

/** The user name and PIN that an exam card's address carries. */
export function readExamCard(search: string): ExamCard | undefined {
  const query = new URLSearchParams(search)
  const code = query.get('cbtAuth')
  try {
    const card = code ? decodeCard(code) : cardOf((name) => query.get(name), 'u', 'username', 'nisn')
    return card.identifier && card.secret ? card : undefined
  } catch (error) {
    console.warn('[LoginPage] Gagal mendekode token cbtAuth:', error)
    return undefined
  }
}

/** What stands in `cbtAuth`, in an address or on a printed card. */
export function decodeCard(code: string): ExamCard {
  // In an address a plus sign arrives as a blank.
  const text = atob(code.replace(/ /g, '+'))
  const bytes = Uint8Array.from(text, (c) => c.charCodeAt(0))
  let json = text
  try {
    json = new TextDecoder('utf-8', { fatal: true }).decode(bytes)
  } catch {
    // Cards of old printers are in Latin letters.
  }
  const card = JSON.parse(json) as Record<string, unknown>
  return cardOf((name) => card[name], 'u', 'nisn', 'username')
}
