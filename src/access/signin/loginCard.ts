import { cardOf, decodeCard, type ExamCard } from './examCard'

export type QrAuthResult = {
  /** E-mail, NISN, NIP or user name; empty when the code holds nothing of use. */
  identifier: string
  password?: string
  /** The card also carries its secret. Absent for a bare number. */
  isQuickLogin?: boolean
}

/** What the code on a login card says. Student, staff and exam cards come from many printers. */
export function extractAuthFromQrText(code: string): QrAuthResult {
  const text = code.trim()
  return (URL.canParse(text) && /^https?:/i.test(text) ? fromAddress(text) : fromText(text)) ?? { identifier: text }
}

function fromAddress(text: string) {
  const { searchParams, pathname } = new URL(text)
  const exam = searchParams.get('cbtAuth')
  const [place] = pathname.split('/').filter(Boolean).slice(-1)
  return (
    (exam && fromExamCode(exam)) ||
    result(cardOf((name) => searchParams.get(name), 'u', 'nisn', 'username', 'email')) ||
    (place ? { identifier: place } : undefined)
  )
}

function fromExamCode(code: string) {
  try {
    return result(decodeCard(code))
  } catch (error) {
    console.warn('[QR Scanner] Error decoding cbtAuth Base64:', error)
    return undefined
  }
}

const fromText = (text: string) => fromRecord(text) ?? fromPair(text)

function fromRecord(text: string) {
  if (!text.startsWith('{')) return undefined
  try {
    const record = JSON.parse(text) as Record<string, unknown>
    return result(cardOf((name) => record[name], 'u', 'nisn', 'nip', 'nis', 'email', 'username', 'id', 'code'))
  } catch {
    return undefined
  }
}

function fromPair(text: string) {
  const parts = text.split(text.includes(':') ? ':' : '|').map((part) => part.trim())
  const [identifier, password] = parts
  return parts.length === 2 && identifier && password ? { identifier, password, isQuickLogin: true } : undefined
}

const result = ({ identifier, secret }: ExamCard): QrAuthResult | undefined =>
  identifier ? { identifier, isQuickLogin: !!secret, ...(secret && { password: secret }) } : undefined
