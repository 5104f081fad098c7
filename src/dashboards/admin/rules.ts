/*
 * Turns raw log entries into something readable: a kind for the action and a relative Indonesian
 * time.
 */
import { formatTanggal } from '@/core/dates'

/**
 * The first match wins: 'UPDATE_PASSWORD' is a change, not credentials.
 */
const kinds = [
  ['creation', /CREATE|ADD|INSERT/i],
  ['deletion', /DELETE|REMOVE|DROP/i],
  ['change', /UPDATE|EDIT|PATCH/i],
  ['credentials', /LOGIN|AUTH|PASSWORD/i],
] as const

export const classifyActivityAction = (action?: string | null) =>
  kinds.find(([, words]) => words.test(action ?? ''))?.[0] ?? 'other'

export function formatRelativeTime(moment: string) {
  const seconds = Math.floor((Date.now() - Date.parse(moment)) / 1000)
  // Unreadable dates come back as given. Otherwise 90 seconds give '1 mnt lalu'.
  if (Number.isNaN(seconds)) return moment
  if (seconds < 60) return 'Baru saja'
  if (seconds < 3600) return `${Math.floor(seconds / 60)} mnt lalu`
  if (seconds < 86_400) return `${Math.floor(seconds / 3600)} jam lalu`
  return seconds < 172_800 ? 'Kemarin' : formatTanggal(moment, { day: '2-digit', month: 'short', year: undefined })
}
