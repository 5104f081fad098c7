/*
 * Reads one teacher's time off as a list, and posts the teacher's entries back together in a
 * single request.
 */
import { getList } from '@/core/lists'
import { apiRequest } from '@/core/request'

import type { GuruTimeOffEntry } from './rules'

const path = '/kurikulum/guru-time-off'

export const getGuruTimeOffByGuru = (guru_id: string) =>
  getList<GuruTimeOffEntry>(`${path}/by-guru`, { params: { guru_id } })

export const saveGuruTimeOff = (data: { guru_id: string; time_offs: GuruTimeOffEntry[] }) =>
  apiRequest('post', `${path}/save`, { repeatable: true, data })
