/*
 * Turns a debounced server query into a status and a refusal text for a form field. The `ask`
 * functions answer with an empty string when the value is free and with the reason when it is not.
 */
import { useQuery } from '@tanstack/react-query'

import { useDebounce } from '@/core/debounce'

import { signinApi } from './api'

const ask = {
  domain: (domain: string) => signinApi.checkDomain(domain),
  email: (email: string) => signinApi.checkEmail(email),
}

/** Asks the server, once the typing pauses, whether something is still free. */
export function useAvailability(kind: keyof typeof ask, value: string, isWorthAsking: boolean) {
  const settled = useDebounce(value, 800)
  const isSettled = isWorthAsking && settled === value
  const { data, isFetching, isError } = useQuery({
    queryKey: ['registration', 'available', kind, settled],
    queryFn: () => ask[kind](settled),
    enabled: isSettled,
  })
  // Comes first because a disabled query can still hold a cached answer for the earlier text.
  if (!isSettled) return { status: 'idle' as const, refusal: '' }
  if (isFetching) return { status: 'checking' as const, refusal: '' }
  if (isError) return { status: 'error' as const, refusal: '' }
  return { status: data ? ('unavailable' as const) : ('available' as const), refusal: data ?? '' }
}
