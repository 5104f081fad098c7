/*
 * Builds the TanStack Query options with which the exam's results, settings, sessions, minutes and
 * budget are fetched and cached. Each key repeats the arguments of its fetch, so majors and years
 * do not overwrite one another.
 */
import { queryOptions } from '@tanstack/react-query'

import { ukkApi, type ResultFilter } from './api'
import type { Exam } from './rules'

type Of = Pick<Exam, 'jurusanId' | 'year'>

/** None keeps the previous major's rows on screen: they could be saved as this one's. */
export const ukkQueries = {
  // The filter is hashed by its content, so two equal filter objects share one cache entry.
  results: (filter: ResultFilter) =>
    queryOptions({
      queryKey: ['ukk-hasil', filter],
      queryFn: () => ukkApi.getUkk(filter),
      meta: { shows: ['siswa', 'mitra'] },
    }),
  settings: ({ jurusanId, year }: Of) =>
    queryOptions({
      queryKey: ['ukk-settings', jurusanId, year],
      queryFn: () => ukkApi.getUkkSettings(jurusanId, year),
      enabled: !!jurusanId,
    }),
  // This key is a prefix of the one for a single year: invalidating it also reaches the settings
  // of that major's years.
  settingsOfAllYears: (jurusanId: string) =>
    queryOptions({
      queryKey: ['ukk-settings', jurusanId],
      queryFn: () => ukkApi.getAllUkkSettingsSummary(jurusanId),
      staleTime: 30_000,
    }),
  sessions: ({ jurusanId, year }: Of) =>
    queryOptions({ queryKey: ['ukk-jadwal', jurusanId, year], queryFn: () => ukkApi.getUkkJadwal(jurusanId, year) }),
  minutes: ({ jurusanId, year }: Of) =>
    queryOptions({
      queryKey: ['ukk-berita-acara', jurusanId, year],
      queryFn: () => ukkApi.getUkkMinutes(jurusanId, year),
    }),
  budget: ({ jurusanId, year }: Of) =>
    queryOptions({ queryKey: ['ukk-rab', jurusanId, year], queryFn: () => ukkApi.getUkkRab(jurusanId, year) }),
}
