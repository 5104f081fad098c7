import { account } from '../engine/access.ts'
import type { Call } from '../engine/action.ts'

type News = { type: string; subject: string; message: string; path?: string }

/** Puts something into the notifications of one person. Who has no account hears of it another way. */
export function notify({ records, announce }: Pick<Call, 'records' | 'announce'>, user_id: unknown, news: News) {
  if (typeof user_id !== 'string' || !records.get('user', user_id)) return
  const id = crypto.randomUUID()
  records.put('notifications/logs', { id, user_id, status: 'SENT', created_at: new Date().toISOString(), ...news })
  announce('notification', { id }, account(user_id))
}
