import { useEffect, useState } from 'react'

/** The time in milliseconds, renewed at this interval: for what changes by the clock alone. */
export function useNow(interval: number) {
  const [now, setNow] = useState(() => Date.now())
  useEffect(() => {
    const timer = setInterval(() => setNow(Date.now()), interval)
    return () => clearInterval(timer)
  }, [interval])
  return now
}
