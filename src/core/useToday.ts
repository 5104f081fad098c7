import { useEffect, useState } from 'react'

import { getTenantToday } from './time'

const CHECKED_EVERY = 15_000

/** The school's date, also on a page that stays open overnight. */
export function useToday() {
  const [today, setToday] = useState(() => getTenantToday())
  useEffect(() => {
    const check = () => setToday(getTenantToday())
    const timer = setInterval(check, CHECKED_EVERY)
    document.addEventListener('visibilitychange', check) // timers stand still while a phone sleeps
    return () => {
      clearInterval(timer)
      document.removeEventListener('visibilitychange', check)
    }
  }, [])
  return today
}

/** The date that somebody looks at. One that nobody has chosen follows the calendar. */
export const useChosenDay = () => useChosen(useToday())

/** The same for a month, `2026-12`. */
export const useChosenMonth = () => useChosen(useToday().slice(0, 7))

/** The same for whatever else goes on while nobody chooses. */
export function useChosen(now: string) {
  const [chosen, choose] = useState<string>()
  return [chosen ?? now, (wanted: string) => choose(wanted === now ? undefined : wanted)] as const
}
