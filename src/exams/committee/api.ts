/*
 * Fetches the exam timetable from the server as a list, with the filter going through `chosen`
 * into the query parameters.
 */
import { getList } from '@/core/lists'
import { chosen } from '@/core/records'

import type { JadwalUjian } from './rules'

type Filter = {
  limit?: number
  pengawas_guru_id?: string
  guru_id?: string
  tahun_pelajaran_id?: string
  semester_id?: string
}

export const cbtApi = {
  getJadwalList: (params: Filter) => getList<JadwalUjian>('/cbt/jadwal', { params: chosen(params) }),
}
