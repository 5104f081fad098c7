import { create } from 'zustand'

import { useAuthStore } from '@/core/session'
import { inTab } from '@/core/storage'

import type { NewMessage } from './rules'

/** What is written in one conversation, and not known to the school yet. */
export type Draft = NewMessage & {
  isUploading?: boolean
  /** On their way, one after the other. */
  queue?: NewMessage[]
  /** Came back from there, and stand at the beginning of the text. */
  returned?: NewMessage[]
}

const textOf = (messages: NewMessage[]) => messages.flatMap(({ content }) => content || []).join('\n')
const filesOf = (messages: NewMessage[]) => messages.flatMap(({ attachments }) => attachments)

/** What could not be sent returns to the composer, before whatever was typed since. */
export const withQueueBack = ({ queue = [], returned = [], ...draft }: Draft): Draft => ({
  // Whoever types on begins a new line, and with it a message of its own.
  content: queue.map(({ content }) => content && `${content}\n`).join('') + draft.content,
  attachments: filesOf([...queue, draft]),
  returned: [...queue, ...returned],
})

/** What has come back goes out as it was, unless somebody has changed it: the school may have kept it, and knows it again. */
export function messagesIn({ content, attachments, returned = [] }: Draft): NewMessage[] {
  const [text, files] = [textOf(returned), filesOf(returned).map(({ url }) => url)]
  const isUntouched =
    (!text || `${content}\n`.startsWith(`${text}\n`)) &&
    files.every((file) => attachments.some(({ url }) => url === file))
  const rest = isUntouched
    ? { content: content.slice(text.length), attachments: attachments.filter(({ url }) => !files.includes(url)) }
    : { content, attachments }
  return [...(isUntouched ? returned : []), { ...rest, content: rest.content.trim() }].filter(
    (message) => message.content || message.attachments.length,
  )
}

type Drafts = Record<string, Draft | undefined>

const STORED = 'kelvora_drafts'

/** A phone closes pages behind another app. What its tab has kept is for the same user alone. */
const stored = () =>
  inTab((tab) => {
    const { owner, drafts } = JSON.parse(tab.getItem(STORED) ?? '{}') as { owner?: string; drafts?: Drafts }
    if (!owner || owner !== useAuthStore.getState().user?.id) return {}
    return Object.fromEntries(Object.entries(drafts ?? {}).map(([id, draft]) => [id, draft && withQueueBack(draft)]))
  }) ?? {}

/** What is written and not sent yet, by thread: it waits while the user looks at another. */
export const useDrafts = create<Drafts>()(stored)
useDrafts.subscribe((drafts) => {
  const owner = useAuthStore.getState().user?.id
  inTab((tab) => tab.setItem(STORED, JSON.stringify({ owner, drafts })))
})

const blank: Draft = { content: '', attachments: [] }
export const draftOf = (threadId: string) => useDrafts.getState()[threadId] ?? blank
export const editDraft = (threadId: string, change: (draft: Draft) => Partial<Draft>) =>
  useDrafts.setState({ [threadId]: { ...draftOf(threadId), ...change(draftOf(threadId)) } })

useAuthStore.subscribe((now, before) => {
  if (now.user?.id !== before.user?.id) useDrafts.setState({}, true)
})
