import { useMutation } from '@tanstack/react-query'

import { useWrite } from '@/core/cache'
import { readAgain } from '@/core/events'

import { messengerApi } from './api'
import { messengerQueryKeys } from './queries'
import type { Broadcast, NewMessage, NewThread } from './rules'
import { outbox } from './state'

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

/**
 * Sends a queue, one after the other: messages are read in the order in which they arrive, and the same text twice is two
 * messages. What has failed stays in the queue, with all behind it.
 */
export const useSendMessages = (threadId: string) =>
  useWrite(
    async (queue: NewMessage[]) => {
      try {
        for (; queue[0]; queue.shift()) await messengerApi.sendMessage(threadId, queue[0])
      } finally {
        outbox.delete(threadId)
      }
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
