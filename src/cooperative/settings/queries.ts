import { queryOptions } from '@tanstack/react-query'

import { coopQueryKeys } from '@/cooperative/rules'

import { coopSettingsApi, delegationApi } from './api'
import { withDocDefaults } from './rules'

/** The profile as it is recorded. */
export const coopSettingsQuery = () =>
  queryOptions({ queryKey: coopQueryKeys.settings, queryFn: coopSettingsApi.get, staleTime: 300_000 })

/** The same for a document, with something to print in each place. */
export const coopDocSettingsQuery = () => ({ ...coopSettingsQuery(), select: withDocDefaults })

export const delegationQuery = () => queryOptions({ queryKey: ['coop-delegation'], queryFn: delegationApi.get })
