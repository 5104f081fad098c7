import { create } from 'zustand'

import { useAuthStore } from '@/core/session'

import type { NewMessage } from './rules'

/** What is written and not sent yet, by thread: it waits while the user looks at another. */
export const useDrafts = create<Record<string, NewMessage | undefined>>()(() => ({}))

/** The thread that the user has before their eyes. Its messages need no chime. */
export const useShownThread = create<string | undefined>()(() => undefined)

useAuthStore.subscribe((now, before) => {
  if (now.user?.id !== before.user?.id) useDrafts.setState({}, true)
})

/** `FloatingMessenger` hears it, wherever it is asked for. */
export const openMessenger = () => void dispatchEvent(new CustomEvent('open-floating-messenger'))
