import { apiRequest } from '@/core/request'

import type { RiskTrend } from './rules'

const reports = '/bpbk/reports'

export const bpbkApi = {
  getReports: async () => (await apiRequest<Record<string, unknown>>('get', reports)).data,
  getWaliKelasReports: async () => (await apiRequest<Record<string, unknown>>('get', `${reports}/walikelas`)).data,
  getStudentRiskTrend: async (siswaId: string): Promise<RiskTrend> => {
    const path = `${reports}/student-risk-trend/${encodeURIComponent(siswaId)}`
    const { data } = await apiRequest<Partial<RiskTrend> | null>('get', path)
    return { snapshots: data?.snapshots ?? [], events: data?.events ?? [] }
  },
}

type Pelanggaran = {
  siswa_id: string
  jenis_pelanggaran: string
  poin: number
  keterangan: string
  /** `2026-12-26` */
  tanggal: string
  status: 'BARU' | 'PERLU_PEMBINAAN' | 'DITINDAK' | 'SELESAI'
}

export const kesiswaanApi = {
  createPelanggaran: (data: Pelanggaran) => apiRequest('post', '/kesiswaan/pelanggaran', { data }),
}
