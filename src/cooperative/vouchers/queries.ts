import { queryOptions } from '@tanstack/react-query'

import { coopQueryKeys } from '@/cooperative/governance/rules'

import { voucherApi } from './api'

export const voucherQueries = {
  list: () => queryOptions({ queryKey: coopQueryKeys.vouchers, queryFn: voucherApi.list }),
  own: () => queryOptions({ queryKey: ['coop-vouchers', 'own'], queryFn: voucherApi.own }),
  ownPoints: () => queryOptions({ queryKey: coopQueryKeys.pointsHistory, queryFn: voucherApi.ownPoints }),
}
