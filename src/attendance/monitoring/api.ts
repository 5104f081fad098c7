/*
 * Wraps the monitoring endpoints in typed calls: lists go through `getList`, writes through
 * `apiRequest`. `queries.ts` builds its cached reads on the lists.
 */
import { getList } from '@/core/lists'
import { apiRequest } from '@/core/request'

import type { DailyClassStats, KbmFeedItem, KejadianKhusus, TeacherLocationRow } from './rules'

const events = '/attendance/kejadian-khusus'

export const listKejadianKhusus = () => getList<KejadianKhusus>(events)
/**
 * The input type leaves out the id and the class record; a class is given by `kelas_id`.
 */
export const createKejadianKhusus = (data: Omit<KejadianKhusus, 'id' | 'Kelas'>) => apiRequest('post', events, { data })
export const deleteKejadianKhusus = (id: string) => apiRequest('delete', `${events}/${id}`)

export const locateTeachers = (params: { q: string }) =>
  getList<TeacherLocationRow>('/attendance/posisi-guru', { params })

export const getAttendanceFeed = () => getList<KbmFeedItem>('/attendance/feed')

export const getDailyAttendanceStats = (params: { tanggal: string }) =>
  getList<DailyClassStats>('/attendance/statistik-harian', { params })
