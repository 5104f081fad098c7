import { useLiveQuery } from '@/core/live'
import { bebanGuruQueries } from '@/curriculum/queries'
import type { BebanGuru } from '@/curriculum/rules'

import { guruMapelQueries } from './queries'
import type { GuruMapelFilter } from './rules'

const byTeacher = (loads: BebanGuru[]) => new Map(loads.map((load) => [load.id, load]))

/** A period's assignments, and what they and their posts make of each teacher's week. */
export function usePlotting(period: GuruMapelFilter, enabled: boolean) {
  const assignments = useLiveQuery({ ...guruMapelQueries.list(period), enabled })
  const beban = useLiveQuery({ ...bebanGuruQueries.list(period), enabled, select: byTeacher })
  return { assignments, beban, loads: beban.data }
}
