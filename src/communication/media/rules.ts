import { roleWord } from '@/core/roles'

export type RoleLabel = string | { name?: string } | null | undefined

/** A role comes as its name or as its record. */
export const roleText = (role: RoleLabel) => roleWord((typeof role === 'string' ? role : role?.name) ?? '')

export const firstLetters = (name: string | null | undefined) =>
  Array.from(name ?? '')
    .slice(0, 2)
    .join('')
    .toUpperCase()

/** Why a text cannot be sent. A field that cuts what is pasted would lose its end without a word. */
export function lengthProblem(text: string, longest = 4000) {
  const [length, limit] = [text.trim().length, longest].map((count) => count.toLocaleString('id-ID'))
  return text.trim().length > longest ? `Terlalu panjang: ${length} dari ${limit} huruf.` : undefined
}

/** `01:15`; the minutes go on past the hour. */
export const formatDuration = (seconds: number) =>
  [Math.floor(seconds / 60), seconds % 60].map((part) => String(part).padStart(2, '0')).join(':')
