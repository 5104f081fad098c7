/*
 * Describes the read of the setup status, tagged with the settings and member data.
 */
import { queryOptions } from '@tanstack/react-query'

import { coopSetupApi } from './api'

export const setupStatusQuery = () =>
  queryOptions({
    queryKey: ['coop-setup', 'status'],
    queryFn: coopSetupApi.getStatus,
    meta: { shows: ['coop-settings', 'coop-members'] },
  })
