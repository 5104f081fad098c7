import { formatTanggal, formatTenantDateTime } from '@/core/dates'
import { addDays } from '@/core/days'
import { groupsOf } from '@/core/groups'
import { getTenantToday, toTenantDateTimeLocal } from '@/core/time'

import type { ChatMessage } from './rules'

const roleBadges = {
  G: { label: 'Guru', variant: 'blue' },
  S: { label: 'Siswa', variant: 'emerald' },
  O: { label: 'Ortu', variant: 'amber' },
} as const

export const getChatRoleBadge = (role?: string | null) =>
  role === 'G' || role === 'S' || role === 'O' ? roleBadges[role] : ({ label: 'Tamu', variant: 'slate' } as const)

/** Names of chats often begin with an emoji, which is two code units. */
export const initialOf = (name?: string | null) => Array.from(name?.trim() ?? '')[0]?.toUpperCase()

/** `2026-12-26T06:45` at the school; nothing for a text that is no time. */
const atSchool = (time: string) => (Number.isNaN(Date.parse(time)) ? '' : toTenantDateTimeLocal(time))

export const clockLabel = (time: string) => atSchool(time).slice(11, 16).replace(':', '.')

export function listTimeLabel(time: string, today = getTenantToday()) {
  const day = atSchool(time).slice(0, 10)
  if (!day || day === today) return clockLabel(time)
  if (day === addDays(today, -1)) return 'Kemarin'
  return formatTanggal(time, day.slice(0, 4) === today.slice(0, 4) ? { year: undefined } : {})
}

export function dayLabel(time: string, today = getTenantToday()) {
  const day = atSchool(time).slice(0, 10)
  if (day === today) return 'Hari Ini'
  if (day === addDays(today, -1)) return 'Kemarin'
  return day && formatTenantDateTime(time, { weekday: 'long' })
}

/** A conversation in the order in which it was held, day by day. */
export function messagesByDay(messages: ChatMessage[]) {
  const inOrder = messages.toSorted((a, b) => Date.parse(a.created_at) - Date.parse(b.created_at))
  return groupsOf(inOrder, (message) => dayLabel(message.created_at))
}
