import { queryOptions } from '@tanstack/react-query'

import { delegationApi } from './api'

export const delegationQuery = () => queryOptions({ queryKey: ['coop-delegation'], queryFn: delegationApi.get })
