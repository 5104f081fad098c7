import { formatTanggal } from '@/core/dates'

/** A list, a list written as JSON, or texts with commas between. */
export function parseListValue(value: unknown): string[] {
  if (Array.isArray(value)) return value.map(String)
  if (typeof value !== 'string') return []
  try {
    const parsed: unknown = JSON.parse(value)
    if (Array.isArray(parsed)) return parsed.map(String)
  } catch {} // then it is plain text
  return value
    .split(',')
    .map((piece) => piece.trim())
    .filter(Boolean)
}

export const formatShortDate = (value?: string | null) => formatTanggal(value, { day: 'numeric' })
