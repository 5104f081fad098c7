import { queryOptions } from '@tanstack/react-query'

import { studentCardConfigApi } from './api'

/** How the school's cards look. */
export const cardDesignQuery = () =>
  queryOptions({ queryKey: ['student-card-config'], queryFn: studentCardConfigApi.getConfig, staleTime: 600_000 })
