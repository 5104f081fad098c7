import { queryOptions } from '@tanstack/react-query'

import { getMyNotifications } from '@/core/notifications'

/** Read at every visit of the page, and not by itself after that. */
export const notificationCentreQuery = () =>
  queryOptions({
    queryKey: ['notifications', 'centre'],
    queryFn: () => getMyNotifications(),
    staleTime: 0,
    refetchOnReconnect: false,
  })
