/*
 * Counts notifications for the page: unread, from the tenant's today, and from the last seven
 * days.
 */
import type { NotificationLog } from '@/core/notifications'
import { getTenantNow, getTenantToday } from '@/core/time'

const WEEK = 7 * 24 * 60 * 60 * 1000

export function countNotifications(entries: NotificationLog[], read: ReadonlySet<string>, now = getTenantNow()) {
  // Missing or unreadable dates parse to NaN and drop out here, but still count as unread.
  const times = entries.map(({ created_at }) => Date.parse(created_at ?? '')).filter(Number.isFinite)
  return {
    unread: entries.filter(({ id }) => !read.has(id)).length,
    today: times.filter((time) => getTenantToday(new Date(time)) === getTenantToday(now)).length,
    week: times.filter((time) => time <= now.getTime() && time >= now.getTime() - WEEK).length,
  }
}
