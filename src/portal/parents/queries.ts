import { queryOptions, useQuery, type QueryKey } from '@tanstack/react-query'

import * as api from './api'
import { parentCache, useParentAuthStore } from './state'

/**
 * Read at every visit, also when a phone wakes up: it hears of nothing that was announced while it slept. The key names the
 * child and the day, so no late answer lands under another.
 */
const fresh = <Data>(queryKey: QueryKey, queryFn: () => Promise<Data>) =>
  queryOptions({ queryKey, queryFn, staleTime: 0, gcTime: 0, retry: false, meta: { readOnWaking: true } })

async function loadMe() {
  const { token } = useParentAuthStore.getState()
  const me = await api.getParentMe()
  // Whoever has left meanwhile gets no children back.
  const session = useParentAuthStore.getState()
  if (session.token === token) {
    session.setData(me)
    session.setError(null)
  }
  return me
}

/** It tells of all children, but events only of the chosen one: the next to be chosen is read anew. */
export const useParentMe = (today: string, id?: string) =>
  useQuery(fresh(['parent-me', today, id], loadMe), parentCache)

export const useNotifications = (id: string) =>
  useQuery(
    fresh(['parent-notifications', id], () => api.getParentNotifikasi(id, 1, 5)),
    parentCache,
  )

export const useHistory = (id: string) =>
  useQuery(
    fresh(['parent-history', id], () => api.getParentRiwayatKehadiran(id, 1, 50)),
    parentCache,
  )

export const useRecap = (id: string, month: string) =>
  useQuery(
    fresh(['parent-recap', id, month], () => api.getParentRekapBulanan(id, month)),
    parentCache,
  )

export const useTracking = (id: string, day: string) =>
  useQuery(
    fresh(['parent-tracking', id, day], () => api.getParentTrackingHarian(id, day)),
    parentCache,
  )

export const useRapor = (id: string, year?: string, semester?: string) =>
  useQuery(
    fresh(['parent-rapor', id, semester], () => api.getParentRapor(id, year, semester)),
    parentCache,
  )

export const useP5 = (id = '') =>
  useQuery({ queryKey: ['parent-p5', id], queryFn: () => api.getParentP5(id), enabled: !!id }, parentCache)

export const useChatSessions = () =>
  useQuery(
    {
      queryKey: ['parent-chat-sessions'],
      queryFn: api.getParentChatSessions,
      staleTime: 10_000,
      meta: { readOnWaking: true },
    },
    parentCache,
  )

export const useChatMessages = (id: string) =>
  useQuery(
    {
      queryKey: ['parent-chat-messages', id],
      queryFn: () => api.getParentChatMessages(id),
      staleTime: 0,
      refetchInterval: 5000,
    },
    parentCache,
  )
