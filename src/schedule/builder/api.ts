import { apiRequest } from '@/core/request'

export type Delegation = { schedule_ids: string[]; guru_pelaksana_id: string | null }

/** All hours of a lesson in one request, so that none is left with another teacher. */
export const saveDelegasi = (data: Delegation) => apiRequest('put', '/kurikulum/jadwal-kbm/delegasi', { data })
