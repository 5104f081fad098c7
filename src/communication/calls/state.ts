/*
 * Builds the call engine on the real browser, socket and session, and gives components its state
 * and actions.
 */
import toast from 'react-hot-toast'
import { useStore } from 'zustand'

import { ring, browser } from '@/communication/media/api'
import { useAuthStore } from '@/core/session'
import { SocketService } from '@/core/socket'

import { createCallEngine } from './callEngine'

/** One for the whole application: with two, every call would ring twice. */
export const calls = createCallEngine({
  ...browser,
  ring,
  // There is a caller only while the socket is connected and a user is signed in.
  caller: () => (SocketService.isConnected() && useAuthStore.getState().user) || undefined,
  alert: (text) => void toast.error(text),
})

export const useDirectCall = () => ({ ...useStore(calls.store), ...calls.actions })

export type DirectCall = ReturnType<typeof useDirectCall>
