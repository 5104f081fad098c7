/*
 * Pairs each voucher or points request with its cache key, for hooks to share.
 */
import { queryOptions, skipToken } from '@tanstack/react-query'

import { coopQueryKeys } from '@/cooperative/rules'

import { voucherApi } from './api'

export const voucherQueries = {
  list: () => queryOptions({ queryKey: coopQueryKeys.vouchers, queryFn: voucherApi.list }),
  own: () => queryOptions({ queryKey: ['coop-vouchers', 'own'], queryFn: voucherApi.own }),
  ownPoints: () => queryOptions({ queryKey: coopQueryKeys.pointsHistory, queryFn: voucherApi.ownPoints }),
  // Until a member is known `skipToken` keeps the query idle. With the id in the key, no member is
  // shown another's balance.
  pointsOf: (memberId?: string) =>
    queryOptions({
      queryKey: ['coop-points', 'balance', memberId],
      queryFn: memberId ? () => voucherApi.pointsOf(memberId) : skipToken,
    }),
}
