import { create } from 'zustand'

import { useAuthStore } from '@/core/session'

import type { NewMessage } from './rules'

export type Draft = NewMessage & { isUploading?: boolean }

/** What is written and not sent yet, by thread: it waits while the user looks at another. */
export const useDrafts = create<Record<string, Draft | undefined>>()(() => ({}))

/** What is on its way, by thread. */
export const outbox = new Map<string, NewMessage[]>()

/** The thread that the user has before their eyes. Its messages need no chime. */
export const useShownThread = create<string | undefined>()(() => undefined)

useAuthStore.subscribe((now, before) => {
  if (now.user?.id === before.user?.id) return
  useDrafts.setState({}, true)
  outbox.clear()
})

/** `FloatingMessenger` hears it, wherever it is asked for. */
export const openMessenger = () => void dispatchEvent(new CustomEvent('open-floating-messenger'))
