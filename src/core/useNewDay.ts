import type { QueryClient } from '@tanstack/react-query'
import { useEffect, useRef } from 'react'

import { cache } from './cache'
import { useToday } from './useToday'

/**
 * Draws its caller, with all that stands in it, when a new day begins, and reads anew what is on screen: a phone goes on
 * where it was left, and an office computer is never shut down. The frame does so for every screen.
 */
export function useNewDay(reads: QueryClient = cache) {
  const today = useToday()
  const last = useRef(today)
  useEffect(() => {
    if (last.current === today) return
    last.current = today
    // What is read once only is being worked on.
    void reads.invalidateQueries({
      predicate: ({ observers }) => !observers.some(({ options }) => options.staleTime === Infinity),
    })
  }, [today, reads])
}
