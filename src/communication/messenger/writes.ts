import { useMutation } from '@tanstack/react-query'

import { useWrite } from '@/core/cache'
import { readAgain } from '@/core/events'

import { messengerApi } from './api'
import { draftOf, editDraft, withQueueBack } from './drafts'
import { messengerQueryKeys } from './queries'
import type { Broadcast, NewThread } from './rules'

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
 * Sends what is queued, one after the other: messages are read in the order in which they arrive, and the same text twice is
 * two messages. What fails returns to the composer, with all behind it.
 */
export const useSendQueue = (threadId: string) =>
  useWrite(
    async () => {
      try {
        for (let next; (next = draftOf(threadId).queue?.[0]);) {
          await messengerApi.sendMessage(threadId, next)
          editDraft(threadId, ({ queue }) => ({ queue: queue?.slice(1) }))
        }
      } catch (error) {
        editDraft(threadId, (draft) => ({ queue: [], ...withQueueBack(draft) }))
        throw error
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
