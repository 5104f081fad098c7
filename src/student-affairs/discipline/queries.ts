import { queryOptions } from '@tanstack/react-query'

import { bpbkApi } from './api'

export const bpbkQueries = {
  reports: () => queryOptions({ queryKey: ['bpbk', 'reports'], queryFn: bpbkApi.getReports }),
  studentRiskTrend: (siswaId: string) =>
    queryOptions({
      queryKey: ['bpbk', 'student-risk-trend', siswaId],
      queryFn: () => bpbkApi.getStudentRiskTrend(siswaId),
    }),
}
