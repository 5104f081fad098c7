/*
 * Describes how the preset catalogues are fetched and cached, as option objects ready for a React
 * Query hook. The school level is part of the cache key, so each level's answer is kept apart from
 * the unfiltered one.
 */
import { queryOptions } from '@tanstack/react-query'

import { kurikulumApi } from '@/curriculum/api'

import { jurusanPresetApi, mapelPresetApi } from './api'

/**
 * Five minutes in milliseconds, during which a cached catalogue counts as fresh.
 */
const staleTime = 300_000

export const presetQueries = {
  jurusan: () => queryOptions({ queryKey: ['jurusan-preset'], queryFn: jurusanPresetApi.getJurusanPresets, staleTime }),
  /** Those of one school level, or all. */
  mapel: (jenjang?: string) =>
    queryOptions({
      queryKey: ['mapel-preset', jenjang],
      queryFn: () => (jenjang ? mapelPresetApi.getMapelPresetsByJenjang(jenjang) : mapelPresetApi.getMapelPresets()),
      staleTime,
    }),
  topik: (jenjang?: string) =>
    queryOptions({
      queryKey: ['topik-preset', jenjang],
      queryFn: () => kurikulumApi.getTopikPresets({ jenjang }),
      staleTime,
    }),
  kalender: (jenjang?: string) =>
    queryOptions({
      queryKey: ['kalender-preset', jenjang],
      queryFn: () => kurikulumApi.getCalendarPresets(jenjang),
      staleTime,
    }),
}
