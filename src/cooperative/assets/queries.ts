/*
 * Pairs the asset calls with their cache keys, so that components share one cached answer.
 */
import { queryOptions } from '@tanstack/react-query'

import type { Month } from '@/cooperative/accounting/api'
import { coopQueryKeys } from '@/cooperative/rules'

import { coopAssetApi } from './api'

export const assetQueries = {
  whole: () => queryOptions({ queryKey: coopQueryKeys.assets, queryFn: () => coopAssetApi.getAll({}) }),
  // Month and year are part of the key, so each month has its own cached status.
  depreciation: ({ month, year }: Month) =>
    queryOptions({
      queryKey: coopQueryKeys.assetDepreciationStatus(month, year),
      queryFn: () => coopAssetApi.depreciationStatus({ month, year }),
    }),
}
