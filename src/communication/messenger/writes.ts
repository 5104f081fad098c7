import { useMutation } from '@tanstack/react-query'

import { useWrite } from '@/core/cache'
import { readAgain } from '@/core/events'
import { sessionSignal } from '@/core/work'

import { messengerApi } from './api'
import { messengerQueryKeys } from './queries'
import type { Broadcast, NewMessage, NewThread } from './rules'

const changes = ['internal-communication' as const]

export const useStartThread = () =>
  useWrite(
    (request: NewThread | Broadcast) =>
      'audience' in request ? messengerApi.sendBroadcast(request) : messengerApi.createThread(request),
    changes,
  )

export const useCreateDirectChat = () =>
  useWrite(
    (userId: string) => messengerApi.createThread({ type: 'DIRECT', targetUserIds: [userId], category: 'UMUM' }),
    changes,
    {
      failed: 'Tidak dapat membuka obrolan pribadi dengan anggota ini',
    },
  )

let last: Promise<unknown> = Promise.resolve()
let session = sessionSignal()

/** One after the other: they are read in the order in which they arrive, and the same text twice is two messages. */
export const useSendMessage = (threadId: string) =>
  useWrite(
    (message: NewMessage) => {
      // What somebody else had begun never ends.
      if (session.aborted) [session, last] = [sessionSignal(), Promise.resolve()]
      const sending = last.then(() => messengerApi.sendMessage(threadId, message))
      last = sending.catch(() => {})
      return sending
    },
    changes,
    { failed: 'Pesan gagal dikirim.' },
  )

export const useUploadAttachment = () =>
  useWrite(messengerApi.uploadAttachment, [], { failed: 'Lampiran gagal diunggah.' })

/** The messages themselves stay as they are: voice notes make them heavy to read again. */
export const useMarkRead = () =>
  useMutation({
    mutationFn: messengerApi.markRead,
    onSuccess: () =>
      Promise.all([readAgain(messengerQueryKeys.allThreads), readAgain(messengerQueryKeys.unreadCount())]),
  })
