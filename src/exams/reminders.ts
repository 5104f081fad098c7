import { useEffect, useState } from 'react'
import toast from 'react-hot-toast'

import { buildWaChatLink, toWaNumber } from '@/core/links'

import type { NudgeHistory } from './rules'
import { getNudgeHistory, syncNudgeHistory } from './state'

/** This device's reminders, together with those that the server knows of. */
export function useNudgeHistory(server?: NudgeHistory, scope?: string) {
  const [history, setHistory] = useState(() => getNudgeHistory(scope))
  useEffect(() => {
    const read = () => setHistory(getNudgeHistory(scope))
    addEventListener('cbt-nudge-updated', read)
    if (server) syncNudgeHistory(server, scope)
    return () => removeEventListener('cbt-nudge-updated', read)
  }, [server, scope])
  return history
}

/** Without a number the user picks the chat, and is told why. */
export function openReminder(name: string, phone: string | undefined, message: string, unknown: string) {
  const number = toWaNumber(phone)
  if (number) toast.success(`Membuka WhatsApp untuk ${name} (${number})`)
  else toast.error(`Nomor WhatsApp untuk ${name} ${unknown}`)
  window.open(buildWaChatLink(number, message), '_blank', 'noopener')
}
