import { cache } from '@/core/cache'
import { useLiveQuery } from '@/core/live'

import { supportHelpdeskApi } from './api'

const queryKey = ['support-tickets'] as const

/** Where they cannot be read anew, those read before stay, and with them the reply that is being typed. */
async function getTickets() {
  const read = await supportHelpdeskApi.getTickets()
  const before = read.isUnread && cache.getQueryData<typeof read>(queryKey)
  if (!before) return read
  const known = before.tickets.filter(({ local }) => local !== 'unsent')
  const others = read.tickets.filter(({ id, local }) => local !== 'sample' && !known.some((one) => one.id === id))
  return { ...read, tickets: [...others, ...known] }
}

export const useTickets = () => useLiveQuery({ queryKey, queryFn: getTickets, staleTime: 0 })
