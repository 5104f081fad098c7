/*
 * Loads the school's settings and derives from them the days, bells and slots that the builder
 * works with. The user's own tenant query comes first, and a lookup by id follows only if that one
 * ends without data. A window event marks the settings as changed, so that saving them elsewhere
 * refreshes the week.
 */
import { useQuery } from '@tanstack/react-query'
import { useEffect, useMemo } from 'react'

import { dataChanged } from '@/core/cache'
import { logger } from '@/core/logger'
import { useAuthStore } from '@/core/session'
import { myTenantQuery, tenantApi } from '@/core/tenant'
import { opensDay } from '@/schedule/habituation/rules'
import { atPresentBells, getShiftSlotsForDay, lessonHoursOf, shiftOfClass } from '@/schedule/rules'

import { BUILDER_SLOT_NUMBERS, lastBellOf, schoolDaysOf, slotTimeResolver, type ScheduleRow } from './rules'

const SETTINGS_SAVED = 'kelvora-tenant-settings-updated'
const readAgain = () => void dataChanged('my-tenant')

/** The school's days and bells. Until `isKnown`, they are the usual ones. */
export function useSchoolWeek() {
  const tenantId = useAuthStore(({ user }) => user?.tenant_id)
  const own = useQuery(myTenantQuery())
  // Waits until the first query has settled, so the second request isn't sent while the first may
  // still answer.
  const needsOtherWay = !!tenantId && !own.isPending && !own.data
  const byId = useQuery({
    queryKey: ['my-tenant', tenantId],
    queryFn: () =>
      tenantApi.getTenantById(tenantId!).then(
        ({ data }) => data,
        (error: unknown) => {
          // Logged and thrown again, so that the query still ends in its error state.
          logger.error('Failed to load shift jam pelajaran config:', error)
          throw error
        },
      ),
    enabled: needsOtherWay,
  })
  // The listener is one function outside the hook, so the cleanup removes the very same reference.
  useEffect(() => {
    addEventListener(SETTINGS_SAVED, readAgain)
    return () => removeEventListener(SETTINGS_SAVED, readAgain)
  }, [])

  const school = own.data ?? byId.data
  // Depends on the school alone, so the functions inside keep their identity between renders and
  // can serve as dependencies of other hooks.
  const week = useMemo(() => {
    const config = lessonHoursOf(school)
    return {
      days: schoolDaysOf(school?.hari_sekolah),
      resolveSlotTime: slotTimeResolver(config),
      atPresentBells: (rows: ScheduleRow[]) => atPresentBells(rows, config),
      lastBell: lastBellOf(config),
      opensDay: opensDay(config),
      /** The hours for which the bell rings for a class on a day. */
      lessonSlots(kelasId: string, day: string) {
        const slots = getShiftSlotsForDay(shiftOfClass(config, kelasId), day).map(({ slot }) => slot)
        // A day without bells falls back to the builder's usual slot numbers. Slot 0 is taken out
        // in both cases.
        return (slots.length ? slots : BUILDER_SLOT_NUMBERS).filter((slot) => slot > 0)
      },
    }
  }, [school])
  // Hands on the query that is in use, so that loading and errors are those of the lookup that
  // matters.
  return { ...week, isKnown: !!school, query: needsOtherWay ? byId : own }
}

export type SchoolWeek = ReturnType<typeof useSchoolWeek>
