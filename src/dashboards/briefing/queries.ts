/*
 * Query options for the briefing screens. Both briefing reads share the first part of their key,
 * while the target has its own, the one that the save names.
 */
import { queryOptions, skipToken } from '@tanstack/react-query'

import { getBriefingGroupTarget, getDailyBriefingByToken, getDailyBriefingPreview } from './api'

export const briefingQueries = {
  preview: () =>
    queryOptions({
      queryKey: ['daily-briefing', 'preview'],
      // The wrapper keeps TanStack Query's context object from arriving as `role` and displacing
      // its default.
      queryFn: () => getDailyBriefingPreview(),
      meta: { readOnWaking: true },
    }),
  target: () =>
    queryOptions({ queryKey: ['daily-briefing-target'], queryFn: getBriefingGroupTarget, staleTime: 60_000 }),
  byToken: (token: string) =>
    queryOptions({
      queryKey: ['daily-briefing', 'token', token],
      queryFn: token ? () => getDailyBriefingByToken(token) : skipToken,
    }),
}
