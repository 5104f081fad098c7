export type ExamCard = { identifier: string; secret: string }

const nothing = { identifier: '', secret: '' }

const firstOf = (read: (name: string) => unknown, ...names: string[]) => {
  const value = names.map(read).find(Boolean)
  return typeof value === 'string' || typeof value === 'number' ? String(value).trim() : ''
}

/** The user name and PIN that an exam card's address carries. */
export function readExamCard(search: string): ExamCard | undefined {
  const query = new URLSearchParams(search)
  const code = query.get('cbtAuth')
  const { identifier, secret } = code ? decodeCard(code) : fromQuery(query)
  return identifier && secret ? { identifier, secret } : undefined
}

const fromQuery = (query: URLSearchParams): ExamCard => ({
  identifier: firstOf((name) => query.get(name), 'u', 'username', 'nisn'),
  secret: firstOf((name) => query.get(name), 'p', 'pin', 'password'),
})

function decodeCard(code: string): ExamCard {
  try {
    // In an address a plus sign arrives as a blank.
    const text = atob(code.replace(/ /g, '+'))
    const bytes = Uint8Array.from(text, (c) => c.charCodeAt(0))
    const utf8 = new TextDecoder('utf-8', { fatal: true })
    let json = text
    try {
      json = utf8.decode(bytes)
    } catch {
      // Cards of old printers are in Latin letters.
    }
    const card = JSON.parse(json) as Record<string, unknown>
    return {
      identifier: firstOf((name) => card[name], 'u', 'nisn', 'username'),
      secret: firstOf((name) => card[name], 'p', 'pin', 'password'),
    }
  } catch (error) {
    console.warn('[LoginPage] Gagal mendekode token cbtAuth:', error)
    return nothing
  }
}
