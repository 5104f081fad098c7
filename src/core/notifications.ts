/*
 * Reads notifications, their log and the preferences from the server and fills gaps in the answers
 * with defaults. `useNotifications` polls the latest ones through the query cache and joins them
 * with read ids kept in `localStorage`. Marking writes the ids there and then sends a storage
 * event, on which mounted hooks with the same key read the text again and count anew.
 */
import { useQuery } from '@tanstack/react-query'
import { useMemo, useSyncExternalStore } from 'react'

import { logger } from './logger'
import { chosen, quietly } from './records'
import { apiRequest } from './request'
import { useAuthStore } from './session'
import { remember } from './storage'

/** What the school has told somebody, or tried to. */
export type NotificationLog = {
  id: string
  type?: string
  status?: string
  subject?: string
  message?: string
  created_at?: string
  /** The page that it speaks of, here or elsewhere. */
  path?: string
}

type NotificationPreferences = {
  enabledTypes: Record<string, boolean>
  digestFrequency: string
  thresholds?: unknown
  channels?: unknown
}

type Headers = { headers?: Record<string, string> }
type LogFilter = { page?: number; limit?: number; [filter: string]: string | number | undefined }
type LogPage = {
  logs?: NotificationLog[]
  pagination?: Partial<Record<'page' | 'limit' | 'total' | 'totalPages', number>>
}

/** One page of all that was sent, with what became of it. */
export async function getNotificationLogs(filter: LogFilter = {}, options?: Headers) {
  const { data } = await apiRequest<LogPage | null>('get', '/notifications/logs', {
    ...options,
    params: chosen(filter),
  })
  const logs = Array.isArray(data?.logs) ? data.logs : []
  const { page, limit, total, totalPages } = data?.pagination ?? {}
  // The server's own paging wins, then what was asked for. An empty answer to an empty filter
  // gives page 1, limit 20, total 0 and 0 pages.
  return {
    logs,
    pagination: {
      page: page ?? filter.page ?? 1,
      limit: limit ?? filter.limit ?? 20,
      total: total ?? logs.length,
      totalPages: totalPages ?? (logs.length ? 1 : 0),
    },
  }
}

export async function getNotificationPreferences(options?: Headers): Promise<NotificationPreferences> {
  const { data } = await apiRequest<Partial<NotificationPreferences> | null>(
    'get',
    '/notifications/preferences',
    options,
  )
  // The defaults stand after the spread, so they also replace a null that the server sent.
  return {
    ...data,
    enabledTypes: data?.enabledTypes ?? { ATTENDANCE: true },
    digestFrequency: data?.digestFrequency ?? 'NONE',
  }
}

export async function getMyNotifications(options?: Headers) {
  const { data } = await apiRequest<{ recentNotifications?: NotificationLog[] } | null>(
    'get',
    '/notifications/my',
    options,
  )
  return Array.isArray(data?.recentNotifications) ? data.recentNotifications : []
}

/**
 * Missing, broken or non-list text counts as nothing read, so a damaged entry does not stop the
 * page from rendering.
 */
function idsIn(text: string | null): string[] {
  try {
    const ids: unknown = JSON.parse(text ?? '[]')
    return Array.isArray(ids) ? ids : []
  } catch {
    return []
  }
}

/** What this device remembers as read. Every list on every tab works on the same record. */
function useReadIds(storageKey: string) {
  // The snapshot is the raw text because React compares snapshots by identity: a freshly parsed
  // list would differ on each read and render without end.
  const text = useSyncExternalStore(followStorage, () => localStorage.getItem(storageKey))
  const read = useMemo(() => new Set(idsIn(text)), [text])
  function mark(ids: string[]) {
    // Reads the storage again rather than using `read`, which may lack ids that another tab has
    // just written.
    const all = new Set([...idsIn(localStorage.getItem(storageKey)), ...ids])
    if (!remember(storageKey, [...all])) return logger.warn('Failed to persist read IDs:', storageKey)
    // Browsers tell only the other tabs.
    dispatchEvent(new StorageEvent('storage', { key: storageKey }))
  }
  return { read, mark }
}

/**
 * Stands outside the hook so that it stays the same function; React would otherwise unsubscribe
 * and subscribe again on each render.
 */
function followStorage(changed: () => void) {
  addEventListener('storage', changed)
  return () => removeEventListener('storage', changed)
}

type Options = { pollIntervalMs?: number; storageKey?: string; enabled?: boolean }

/** The signed-in user's latest notifications. Only this device knows which of them have been read. */
export function useNotifications(options: Options = {}) {
  const { pollIntervalMs = 60_000, storageKey = 'notifications_read_ids', enabled = true } = options
  const userId = useAuthStore(({ user }) => user?.id)
  const { read, mark } = useReadIds(storageKey)
  const { data, isLoading, isError, refetch } = useQuery({
    queryKey: ['notifications', 'my', userId],
    queryFn: () => getMyNotifications(quietly),
    enabled: !!userId && enabled,
    staleTime: 30_000,
    refetchInterval: pollIntervalMs,
    // Cuts what the hook sees, not what the cache holds. The unread count and marking all as read
    // therefore reach 50 entries at most.
    select: (entries) => entries.slice(0, 50),
  })
  const recent = data ?? []

  const isUnread = (id: string) => !read.has(id)
  return {
    recent,
    loading: isLoading,
    error: isError ? 'Gagal memuat notifikasi' : undefined,
    unreadCount: recent.filter(({ id }) => isUnread(id)).length,
    isUnread,
    markAsReadLocal: (id: string) => mark([id]),
    markAllAsReadLocal: () => mark(recent.map(({ id }) => id)),
    reload: refetch,
  }
}
