import { queryOptions } from '@tanstack/react-query'

import { coopQueryKeys } from '@/cooperative/governance/rules'

import { opnameApi, productApi } from './api'

export const movementsQuery = (id: string) =>
  queryOptions({ queryKey: coopQueryKeys.productLogs(id), queryFn: () => productApi.movements(id) })

export const opnameQuery = () => queryOptions({ queryKey: coopQueryKeys.opnameHistory, queryFn: opnameApi.list })
