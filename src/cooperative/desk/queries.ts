/*
 * Ties the board's two reads to their cache keys and offers one refresh for the board and the
 * announcements together.
 */
import { keepPreviousData, queryOptions } from '@tanstack/react-query'

import { coopQueryKeys } from '@/cooperative/rules'
import { cache } from '@/core/cache'

import { boardApi } from './api'
import { coopDashboardKeys } from './rules'

export const boardQueries = {
  // Each year is cached under its own key; while another year loads, the figures of the previous
  // one stay on show as placeholders.
  stats: (year?: number) =>
    queryOptions({
      queryKey: coopDashboardKeys.stats(year),
      queryFn: () => boardApi.stats(year),
      placeholderData: keepPreviousData,
      meta: { shows: ['coop-tickets', 'coop-setup'] },
    }),
  criticalStock: () => queryOptions({ queryKey: coopDashboardKeys.criticalStock(), queryFn: boardApi.criticalStock }),
}

/** Rejects when one of the reads fails. */
export const refreshCoopDashboard = () =>
  Promise.all(
    [coopDashboardKeys.all, coopQueryKeys.announcements].map((queryKey) =>
      cache.invalidateQueries({ queryKey }, { throwOnError: true }),
    ),
  )
