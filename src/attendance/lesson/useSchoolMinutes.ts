import { useSyncExternalStore } from 'react'

import { getServerNow, toTenantDateTimeLocal } from '@/core/time'

import { minutesOf } from './entryDeadline'

const now = () => minutesOf(toTenantDateTimeLocal(getServerNow()).slice(11))!

function watch(changed: () => void) {
  const clock = setInterval(changed, 10_000)
  return () => clearInterval(clock)
}

/** Minutes since the school's midnight. Draws again when one has passed. */
export const useSchoolMinutes = () => useSyncExternalStore(watch, now)
