/*
 * Pairs each read of member data with its cache key, so that screens asking for the same thing
 * share one entry. Most keys written out here start with `coop-members`, which lets one
 * invalidation by that prefix reach them together.
 */
import { queryOptions } from '@tanstack/react-query'

import { coopQueryKeys } from '@/cooperative/rules'

import { memberApi, type CandidateFilter } from './api'

export const memberQueries = {
  list: () => queryOptions({ queryKey: coopQueryKeys.membersList, queryFn: memberApi.list }),
  detail: (id: string) => queryOptions({ queryKey: ['coop-members', 'detail', id], queryFn: () => memberApi.get(id) }),
  /** The signed-in user's own membership with all accounts, or `null`. */
  me: () => queryOptions({ queryKey: coopQueryKeys.memberMe, queryFn: memberApi.me }),
  // Key and request trim alike, so "ani" and " ani " share one entry, which counts as stale at
  // once.
  search: (text: string) =>
    queryOptions({
      queryKey: ['coop-members', 'search', text.trim()],
      queryFn: () => memberApi.search(text.trim()),
      staleTime: 0,
    }),
  candidates: (filter: CandidateFilter) =>
    queryOptions({
      queryKey: ['coop-members', 'candidates', filter],
      queryFn: () => memberApi.candidates(filter),
      meta: { shows: ['siswa', 'guru'] },
    }),
  // Takes the same filter as `candidates`, so the key needs its own second part to keep the two
  // results apart.
  firstCandidates: (filter: CandidateFilter) =>
    queryOptions({
      queryKey: ['coop-members', 'first-candidates', filter],
      queryFn: () => memberApi.firstCandidates(filter),
      meta: { shows: ['siswa', 'guru'] },
    }),
  defaults: () => queryOptions({ queryKey: ['coop-settings', 'member-defaults'], queryFn: memberApi.defaults }),
  // A colleague may have given the last one away.
  nextNumber: () =>
    queryOptions({ queryKey: ['coop-members', 'next-number'], queryFn: memberApi.nextNumber, gcTime: 0 }),
}
