import { useEffect, useState } from 'react'

import { getTenantToday } from './time'

const CHECKED_EVERY = 15_000

/** The school's date, also on a page that stays open overnight. */
export function useToday() {
  const [today, setToday] = useState(() => getTenantToday())
  useEffect(() => {
    const timer = setInterval(() => setToday(getTenantToday()), CHECKED_EVERY)
    return () => clearInterval(timer)
  }, [])
  return today
}

/** The date that somebody looks at. One that nobody has chosen follows the calendar. */
export function useChosenDay() {
  const today = useToday()
  const [chosen, choose] = useState<string>()
  return [chosen ?? today, (day: string) => choose(day === today ? undefined : day)] as const
}
