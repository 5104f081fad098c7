/*
 * Builds the cache keys and query options for the chat data, and reads the unread count for the
 * button. All keys begin with the same kind, and React Query matches keys by their beginning, so
 * one invalidation can reach everything or just a part.
 */
import { keepPreviousData, queryOptions, useQuery } from '@tanstack/react-query'
import { useLocation } from 'react-router'

import { hasMessenger } from '@/communication/readers'
import { useAuthStore } from '@/core/session'

import { messengerApi } from './api'

const kind = 'internal-communication'

export const messengerQueryKeys = {
  allThreads: [kind, 'threads'] as const,
  unreadCount: () => [kind, 'unread-count'] as const,
  // Without the limit, this matches every length in which the thread has been read.
  messages: (threadId: string) => [kind, 'messages', threadId] as const,
}

export const messengerQueries = {
  threads: () => queryOptions({ queryKey: messengerQueryKeys.allThreads, queryFn: messengerApi.getThreads }),
  unreadCount: () => queryOptions({ queryKey: messengerQueryKeys.unreadCount(), queryFn: messengerApi.getUnreadCount }),
  messages: (threadId: string, limit: number) =>
    queryOptions({
      queryKey: [...messengerQueryKeys.messages(threadId), limit],
      // A larger limit reads the newer messages again along with the older ones.
      queryFn: () => messengerApi.getMessages(threadId, limit),
      placeholderData: keepPreviousData, // while older ones are read
    }),
  members: (search: string) =>
    queryOptions({ queryKey: [kind, 'members', search], queryFn: () => messengerApi.searchMembers(search) }),
  profile: (userId: string) =>
    queryOptions({
      queryKey: [kind, 'user-profile', userId],
      queryFn: () => messengerApi.getUserProfile(userId),
      staleTime: 30_000,
    }),
}

/** How many wait behind the button that opens the window; undefined where there is none, as in an exam. */
export function useUnreadChats() {
  const { pathname } = useLocation()
  const user = useAuthStore((session) => session.user)
  // The `$` excludes only the chat page itself, while any path that begins with `/cbt/ruang-ujian`
  // is excluded.
  const isOffered = hasMessenger({ user }) && !/^\/(communication$|cbt\/ruang-ujian)/.test(pathname)
  const { data = 0 } = useQuery({ ...messengerQueries.unreadCount(), enabled: isOffered })
  // A disabled query can still hold a cached count, so that count is held back here.
  return isOffered ? data : undefined
}
