import { useEffect, useState } from 'react'
import toast from 'react-hot-toast'

import { buildWaChatLink, toWaNumber } from '@/core/links'
import { getServerNow } from '@/core/time'

import type { NudgeHistory } from './rules'
import { getNudgeHistory, syncNudgeHistory } from './state'

/** For the next event, teachers owe the same subjects again: a reminder of months ago was meant for the last one. */
function recentNudges(scope?: string): NudgeHistory {
  const since = Number(getServerNow()) - 30 * 86_400_000
  return Object.fromEntries(
    Object.entries(getNudgeHistory(scope)).filter(([, nudge]) => !(Date.parse(nudge?.sent_at) < since)),
  )
}

/** This device's reminders, together with those that the server knows of. */
export function useNudgeHistory(server?: NudgeHistory, scope?: string) {
  const [history, setHistory] = useState(() => recentNudges(scope))
  useEffect(() => {
    const read = () => setHistory(recentNudges(scope))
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
