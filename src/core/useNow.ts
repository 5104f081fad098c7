import { useEffect, useState } from 'react'

import { getServerNow } from './time'

/** The time in milliseconds, renewed at this interval: for what changes by the clock alone. */
export function useNow(interval: number) {
  const [now, setNow] = useState(() => Date.now())
  useEffect(() => {
    const timer = setInterval(() => setNow(Date.now()), interval)
    return () => clearInterval(timer)
  }, [interval])
  return now
}

/** The same by the clock of the school's server: many devices have a wrong one. */
export const useServerNow = (interval: number) => Number(getServerNow(useNow(interval)))
