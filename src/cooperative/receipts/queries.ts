import { queryOptions } from '@tanstack/react-query'

import { coopQueryKeys } from '@/cooperative/rules'

import { saleApi } from './api'

/** What the signed-in member has bought, the latest first. */
export const ownSalesQuery = () => queryOptions({ queryKey: coopQueryKeys.posHistory, queryFn: saleApi.own })
