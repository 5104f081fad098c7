/*
 * Keeps a live picture of who is connected by laying socket events over a list that is fetched
 * again and again. Each fetched list replaces the picture, and events then change it through the
 * pure functions of `presence`, so any drift lasts only until the next successful read.
 */
import { useQuery } from '@tanstack/react-query'
import { useEffect, useState } from 'react'

import { errorText } from '@/core/request'
import { SocketService } from '@/core/socket'

import { presenceApi } from './api'
import { withCount, withoutUser, withUser, type ActiveUsers, type CountNews, type RawUser } from './presence'

const nobody: ActiveUsers = { total: 0, connections: 0, roles: {}, users: [] }

/** Who of the school is connected: a full list every minute, and what the school announces in between. */
export function useActiveUsers() {
  const { data, dataUpdatedAt, isFetching, isError, error, refetch } = useQuery({
    queryKey: ['active-users'],
    queryFn: presenceApi.getActiveUsers,
    staleTime: 0,
    refetchInterval: 60_000,
  })
  // What has been announced since the list was read.
  const [now, setNow] = useState({ readAt: 0, summary: nobody })
  // Sets state while rendering, which React allows when a condition ends it: once `readAt` equals
  // `dataUpdatedAt`, the branch is not taken again until another list arrives.
  if (data && now.readAt !== dataUpdatedAt) setNow({ readAt: dataUpdatedAt, summary: data })

  useEffect(() => {
    // The updater form always starts from the latest summary, so the effect can subscribe once and
    // needs no dependencies.
    const follow =
      <News>(change: (summary: ActiveUsers, news: News) => ActiveUsers) =>
      (news: News) =>
        setNow(({ readAt, summary }) => ({ readAt, summary: change(summary, news) }))
    const handlers: Record<string, (news: never) => void> = {
      'presence:count_update': follow<CountNews>(withCount),
      'presence:user_online': follow<RawUser>(withUser),
      'presence:user_offline': follow<RawUser>(withoutUser),
    }
    for (const [event, handler] of Object.entries(handlers)) SocketService.subscribe(event, handler)
    return () => {
      for (const [event, handler] of Object.entries(handlers)) SocketService.unsubscribe(event, handler)
    }
  }, [])

  return {
    summary: data && now.summary,
    activeCount: now.summary.total,
    isLoading: isFetching,
    error: isError ? errorText(error, 'Gagal memuat status user aktif') : undefined,
    refresh: refetch,
  }
}
