/*
 * Query for the bill services, counted as fresh for five minutes.
 */
import { queryOptions } from '@tanstack/react-query'

import { billApi } from './api'

export const billServicesQuery = () =>
  queryOptions({ queryKey: ['coop-settings', 'ppob-services'], queryFn: billApi.services, staleTime: 300_000 })
