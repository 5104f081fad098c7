/*
 * Holds the server calls for teacher leave and evens out their answers before components see them.
 * Listed requests pass through cleanLeave, and impact days are brought to one shape, so callers
 * can compare days and count lessons without checks of their own.
 */
import { getList } from '@/core/lists'
import { chosen, dayOf } from '@/core/records'
import { apiRequest } from '@/core/request'

import type { InvalRecommendation, LeaveImpactPreview, TeacherLeaveRequest, TouchedSession } from './rules'

const leave = '/piket/guru-izin'
/**
 * Encoding keeps an id with a slash or question mark within its one path segment.
 */
const request = (id: string) => `${leave}/${encodeURIComponent(id)}`

export type LeaveFilter = { guru_id?: string; guru_inval_id?: string; status?: string; limit?: number }

/** Without a teacher, the signed-in one; without times, whole days. */
export type LeavePeriod = {
  guru_id?: string
  tanggal_mulai: string
  tanggal_selesai: string
  jam_mulai?: string
  jam_selesai?: string
}

type NewLeave = LeavePeriod & {
  tipe_izin: string
  tipe_durasi: string
  alasan: string
  instruksi_tugas: string
  tugas_per_kelas?: Record<string, string>
  attachment_url?: string
  attachment_type: string
}

/**
 * Cuts both ends to plain days, on which the text comparisons and sorting in the components rely.
 */
const cleanLeave = (raw: TeacherLeaveRequest): TeacherLeaveRequest => ({
  ...raw,
  tanggal_mulai: dayOf(raw.tanggal_mulai),
  tanggal_selesai: dayOf(raw.tanggal_selesai),
})

/**
 * The lessons of a day may arrive under either name, or as null.
 */
type RawDay = { date: string; sessions?: TouchedSession[] | null; slots?: TouchedSession[] | null }

export const guruIzinApi = {
  submit: (data: NewLeave) => apiRequest<TeacherLeaveRequest>('post', leave, { data }),
  previewImpact: (period: LeavePeriod): Promise<LeaveImpactPreview> =>
    getList(`${leave}/preview-impact`, {
      params: chosen(period),
      // An empty sessions array is kept, because ?? passes over just null and undefined. Without
      // the final empty array, LeaveImpact would fail on reading the length.
      clean: ({ date, sessions, slots }: RawDay) => ({ date, sessions: sessions ?? slots ?? [] }),
    }),
  getInvalRecommendations: (period: LeavePeriod) =>
    getList<InvalRecommendation>(`${leave}/inval-recommendations`, { params: chosen(period) }),
  // The default of 200 stands before the filter, so a limit in the filter replaces it.
  getAll: (filter: LeaveFilter = {}) =>
    getList(leave, { params: { limit: 200, ...chosen(filter) }, clean: cleanLeave }),
  getMyList: (filter: LeaveFilter = {}) => getList(`${leave}/me`, { params: chosen(filter), clean: cleanLeave }),
  // Approving without a substitute sends an empty object.
  approve: (id: string, data: { guru_inval_id?: string } = {}) =>
    apiRequest('patch', `${request(id)}/approve`, { data }),
  reject: (id: string, catatan: string) => apiRequest('patch', `${request(id)}/reject`, { data: { catatan } }),
  delete: (id: string) => apiRequest('delete', request(id)),
}
