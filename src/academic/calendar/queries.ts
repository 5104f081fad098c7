/*
 * Reads the calendar for the screens through cached queries, and its closed days for code outside
 * components.
 */
import { queryOptions } from '@tanstack/react-query'

import { cache } from '@/core/cache'
import { logger } from '@/core/logger'
import { orNone } from '@/core/request'
import { kurikulumApi } from '@/curriculum/api'

import { closedDays } from './rules'

export const kalenderQueries = {
  /** The events of one school year, or all, by date. */
  events: (tahunPelajaranId?: string) =>
    queryOptions({
      queryKey: ['kalender', 'events', tahunPelajaranId],
      meta: { shows: ['tahun-pelajaran'] },
      // Sorts a copy by first day. Events that begin on the same day compare as 0 and keep the
      // order of the answer.
      queryFn: async () =>
        (await kurikulumApi.getKalenderAkademik(tahunPelajaranId)).toSorted((a, b) =>
          a.tanggal_mulai < b.tanggal_mulai ? -1 : Number(a.tanggal_mulai > b.tanggal_mulai),
        ),
    }),
  stats: (tahunPelajaranId?: string) =>
    queryOptions({
      queryKey: ['kalender', 'stats', tahunPelajaranId],
      meta: { shows: ['tahun-pelajaran'] },
      queryFn: () => kurikulumApi.getKalenderStats(tahunPelajaranId),
    }),
}

/** Of all years. Whoever may not read the calendar knows of none. */
export async function readClosedDays(onMissing: (name: string) => void) {
  // Other failures are logged and reported through onMissing, and the caller goes on with an empty
  // list instead of an error.
  try {
    return closedDays(await cache.fetchQuery(kalenderQueries.events()).catch(orNone))
  } catch (error) {
    logger.error('Failed to load the calendar:', error)
    onMissing('kalender akademik')
    return []
  }
}
