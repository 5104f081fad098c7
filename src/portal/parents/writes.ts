/*
 * Sends absence reports and chat messages, then has the reads they change fetched again. Both
 * mutations live in parentCache, the same client that holds those reads.
 */
import { useIsMutating, useMutation, type QueryKey } from '@tanstack/react-query'

import { sendParentChatMessage, submitParentLaporAbsen } from './api'
import type { AbsenceReport } from './rules'
import { parentCache } from './state'

/**
 * Keys match by their beginning: ['parent-me'] reaches that read for every day and child. They
 * must stay in step with the keys of the queries.
 */
const readAgain = (...keys: QueryKey[]) => {
  for (const queryKey of keys) void parentCache.invalidateQueries({ queryKey })
}

export const useReportAbsence = (siswaId: string) =>
  useMutation(
    {
      mutationFn: (report: AbsenceReport) => submitParentLaporAbsen(siswaId, report),
      onSuccess: () => readAgain(['parent-me'], ['parent-notifications']),
    },
    parentCache,
  )

/**
 * Shared by the mutation and its counter, so a remounted conversation finds a message still under
 * way.
 */
const sending = (sessionId: string) => ['parent-chat-message', sessionId]

/** Also while the message was sent before the conversation was left and opened again. */
export const useIsSending = (sessionId: string) => useIsMutating({ mutationKey: sending(sessionId) }, parentCache) > 0

export const useSendMessage = (sessionId: string) =>
  useMutation(
    {
      mutationKey: sending(sessionId),
      mutationFn: (message: string) => sendParentChatMessage(sessionId, message),
      onSuccess: () => readAgain(['parent-chat-messages', sessionId], ['parent-chat-sessions']),
    },
    parentCache,
  )
