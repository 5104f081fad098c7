/*
 * Joins the call engine to the browser, its tones and the session, for use as a hook.
 */
import toast from 'react-hot-toast'
import { useStore } from 'zustand'

import { useAuthStore } from '@/core/session'
import { SocketService } from '@/core/socket'

import { browser } from '../media/platform'
import { ring } from '../media/tones'
import { createCallEngine } from './callEngine'

/** One for the whole application: with two, every call would ring twice. */
export const calls = createCallEngine({
  ...browser,
  ring,
  caller: () => (SocketService.getSocket() && useAuthStore.getState().user) || undefined,
  alert: (text) => void toast.error(text),
})

/**
 * Without a selector, a component renders again on each store change. On a name clash the actions
 * win.
 */
export const useDirectCall = () => ({ ...useStore(calls.store), ...calls.actions })

export type DirectCall = ReturnType<typeof useDirectCall>
