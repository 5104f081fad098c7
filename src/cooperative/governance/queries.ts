import { queryOptions } from '@tanstack/react-query'

import { coopSettingsApi } from './api'
import { coopQueryKeys, withDocDefaults } from './rules'

/** The profile as it is recorded. */
export const coopSettingsQuery = () =>
  queryOptions({ queryKey: coopQueryKeys.settings, queryFn: coopSettingsApi.get, staleTime: 300_000 })

/** The same for a document, with something to print in each place. */
export const coopDocSettingsQuery = () => ({ ...coopSettingsQuery(), select: withDocDefaults })
