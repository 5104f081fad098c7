import { create } from 'zustand'

/** The thread that the user has before their eyes. Its messages need no chime. */
export const useShownThread = create<string | undefined>()(() => undefined)

/** `FloatingMessenger` hears it, wherever it is asked for. */
export const openMessenger = () => void dispatchEvent(new CustomEvent('open-floating-messenger'))
