/*
 * Holds the messenger's calls to the server, all under one path. Answers are tidied here, so that
 * components meet a title, a text and a list of attachments without checking for null. Files are
 * uploaded first, and the attachment that results is then sent within a message.
 */
import { getList, getPage } from '@/core/lists'
import { quietly } from '@/core/records'
import { apiRequest } from '@/core/request'
import { storeFile } from '@/core/uploads'

import {
  captionOf,
  type Attachment,
  type Broadcast,
  type Member,
  type MemberProfile,
  type MessengerMessage,
  type MessengerThread,
  type NewMessage,
  type NewThread,
} from './rules'

const path = '/communication'
const thread = (id: string) => `${path}/threads/${encodeURIComponent(id)}`

/**
 * An answer without data becomes an empty object, so callers must expect the id to be missing.
 */
const create = async (address: string, data: object, options?: { event: true; timeout?: number }) =>
  (await apiRequest<{ id?: string } | null>('post', address, { ...options, data })).data ?? {}

export const messengerApi = {
  getThreads: () =>
    getList(`${path}/threads`, {
      // An empty title falls back to the other user's name, then to a general word, so the list
      // always has something to show and search.
      clean: (raw: MessengerThread): MessengerThread => ({
        ...raw,
        title: raw.title || raw.otherUser?.name || 'Percakapan',
      }),
    }),
  getUnreadCount: async () =>
    (await apiRequest<{ count?: number } | null>('get', `${path}/unread-count`, quietly)).data?.count ?? 0,
  /** The latest ones, oldest first. Earlier ones are asked for with a larger limit, not as further pages. */
  getMessages: async (id: string, limit: number) => {
    const { rows } = await getPage(`${thread(id)}/messages`, {
      params: { limit },
      // The bubble maps over the attachments directly and would fail on null.
      clean: (raw: MessengerMessage): MessengerMessage => ({
        ...raw,
        content: raw.content ?? '',
        attachments: raw.attachments ?? [],
      }),
    })
    return rows
  },
  searchMembers: (search: string) => getList<Member>(`${path}/members`, { params: { search } }),
  getUserProfile: async (userId: string) =>
    (await apiRequest<MemberProfile | null>('get', `${path}/members/${encodeURIComponent(userId)}`)).data ?? {},

  createThread: (request: NewThread) => create(`${path}/threads`, request),
  sendBroadcast: (broadcast: Broadcast) => create(`${path}/broadcasts`, broadcast, { event: true }),
  sendMessage: (id: string, { content, attachments }: NewMessage) => {
    // The caption stands in only for an empty text, and is taken from the first attachment. A
    // message therefore needs a text or at least one attachment; messagesIn drops those with
    // neither.
    const message = { content: content || captionOf(attachments[0]!), attachments }
    // A voice note travels within it, and is given as long as any other file on a weak network.
    return create(`${thread(id)}/messages`, message, {
      event: true,
      timeout: attachments.length ? 30 * 60_000 : undefined,
    })
  },
  markRead: (id: string) => apiRequest('post', `${thread(id)}/read`, { repeatable: true }),

  uploadAttachment: async (file: File): Promise<Attachment> => {
    const url = await storeFile(file, '/upload/file')
    // Failing here keeps an attachment without a url from reaching a message.
    if (!url) throw new Error('The upload was answered without an address.')
    return { type: 'FILE', url, name: file.name, size: file.size }
  },
}
