import { extractListFromResponse } from '@/core/records'
import { apiRequest } from '@/core/request'

import type { RiskPoint } from './rules'

const reports = '/bpbk/reports'

export const bpbkApi = {
  getReports: async () => (await apiRequest<Record<string, unknown>>('get', reports)).data,
  getWaliKelasReports: async () => (await apiRequest<Record<string, unknown>>('get', `${reports}/walikelas`)).data,
  getStudentRiskTrend: async (siswaId: string) =>
    extractListFromResponse<RiskPoint>(await apiRequest('get', `${reports}/student-risk-trend/${siswaId}`)),
}
