import { useMutation, type QueryKey } from '@tanstack/react-query'

import { sendParentChatMessage, submitParentLaporAbsen } from './api'
import type { AbsenceReport } from './rules'
import { parentCache } from './state'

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

export const useSendMessage = (sessionId: string) =>
  useMutation(
    {
      mutationFn: (message: string) => sendParentChatMessage(sessionId, message),
      onSuccess: () => readAgain(['parent-chat-messages', sessionId], ['parent-chat-sessions']),
    },
    parentCache,
  )
