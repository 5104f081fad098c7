import { roleWord } from '@/core/roles'

export type RoleLabel = string | { name?: string } | null | undefined

/** Servers send a role as its name or as its record. */
export const roleText = (role: RoleLabel) => roleWord((typeof role === 'string' ? role : role?.name) ?? '')

export const firstLetters = (name: string | null | undefined) =>
  Array.from(name ?? '')
    .slice(0, 2)
    .join('')
    .toUpperCase()

/** `01:15`; the minutes go on past the hour. */
export const formatDuration = (seconds: number) =>
  [Math.floor(seconds / 60), seconds % 60].map((part) => String(part).padStart(2, '0')).join(':')
