/*
 * Fetches who is connected now, cleaned into one shape, and the registered push devices page by
 * page.
 */
import { getPage } from '@/core/lists'
import { apiRequest } from '@/core/request'

import { cleanSummary, type RawSummary } from './presence'

export const presenceApi = {
  // An answer of null becomes an empty object, so the cleaning gets an object to read.
  getActiveUsers: async () =>
    cleanSummary((await apiRequest<RawSummary | null>('get', '/presence/active-users')).data ?? {}),
}

/** A parent's device that receives push messages. */
export type Subscription = {
  id: string
  endpoint: string
  user_agent?: string
  updated_at: string
  /**
   * Optional at every level, so whoever shows it needs a fallback.
   */
  OrangTua?: { nama?: string; no_hp?: string }
}

export const getPushSubscriptions = (page: number, search: string) =>
  getPage<Subscription>('/notifications/subscriptions', { params: { page, limit: 10, search } })
