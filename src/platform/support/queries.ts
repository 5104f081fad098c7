import { useLiveQuery } from '@/core/live'

import { supportHelpdeskApi } from './api'

export const useTickets = () =>
  useLiveQuery({ queryKey: ['support-tickets'], queryFn: supportHelpdeskApi.getTickets, staleTime: 0 })
