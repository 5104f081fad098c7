import { queryOptions } from '@tanstack/react-query'

import { getMyAccount } from './api'

/** The session's copy of it may be hours old. */
export const myAccountQuery = () => queryOptions({ queryKey: ['users', 'me'], queryFn: getMyAccount })
