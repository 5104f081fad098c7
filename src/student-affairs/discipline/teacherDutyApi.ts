/*
 * Requests for the duty roster, its reminders and teachers' leave. Filters pass through `chosen`
 * before they become query parameters, and ids are encoded before they enter a path. Answers that
 * may lack fields are completed here, in `getNotifConfig`, `cleanLeave` and `previewImpact`, so
 * that callers can rely on the declared types.
 */
import { getList } from '@/core/lists'
import { chosen, dayOf, type Payload, quietly } from '@/core/records'
import { apiRequest } from '@/core/request'

import {
  PIKET_NOTIF_DEFAULTS,
  type InvalRecommendation,
  type JadwalPiket,
  type LeaveImpactPreview,
  type PiketNotifConfig,
  type TeacherLeaveRequest,
  type TouchedSession,
} from './rules'

const roster = '/kurikulum/jadwal-piket'
/**
 * Encoding keeps an id within one path segment: `a/b` becomes `a%2Fb`.
 */
const turn = (id: string) => `${roster}/${encodeURIComponent(id)}`

export type RosterFilter = { tahun_pelajaran_id?: string; semester_id?: string; hari?: string; guru_id?: string }
export type JadwalPiketBody = Payload<Omit<JadwalPiket, 'Guru'>>

/** How many lesson hours a teacher gives, in the week and on each weekday. */
export type PiketTeachingLoad = { guru_id: string; total_jp: number; per_hari: Record<string, number> }

/**
 * Every part may be missing or null; `getNotifConfig` turns that into defaults and an empty list
 * of groups.
 */
type RawNotif = {
  config?: Payload<PiketNotifConfig> | null
  groups?: { id: string; name?: string; subject?: string }[] | null
} | null

export const piketGuruApi = {
  getList: (filter: RosterFilter = {}) => getList<JadwalPiket>(roster, { ...quietly, params: chosen(filter) }),
  getHariIni: () => getList<JadwalPiket>(`${roster}/hari-ini`, { ...quietly, place: 'guru_piket' }),
  getTeachingLoad: (filter: RosterFilter = {}) =>
    getList<PiketTeachingLoad>(`${roster}/teaching-load`, { params: chosen(filter) }),
  create: (data: JadwalPiketBody) => apiRequest<JadwalPiket>('post', roster, { data }),
  bulkCreate: (data: { items: JadwalPiketBody[] }) => apiRequest<JadwalPiket[]>('post', `${roster}/bulk`, { data }),
  update: (id: string, data: JadwalPiketBody) => apiRequest<JadwalPiket>('put', turn(id), { data }),
  delete: (id: string) => apiRequest('delete', turn(id)),
  getNotifConfig: async () => {
    const { data } = await apiRequest<RawNotif>('get', `${roster}/notif-config`)
    // `false` is a real choice and must survive, while null and other empty values give way to the
    // defaults. A stored `{ nightEnabled: false, nightTime: null }` yields `nightEnabled: false`
    // and `nightTime: '23:00'`.
    const stored = Object.entries(data?.config ?? {}).filter(([, value]) => value || value === false)
    // The stored values are spread after the defaults so that they win. A group is shown by its
    // `subject`, else its `name`, else its id, so `name` is filled whenever there is an id.
    return {
      config: { ...PIKET_NOTIF_DEFAULTS, ...Object.fromEntries(stored) } as PiketNotifConfig,
      groups: (data?.groups ?? []).map(({ id, name, subject }) => ({ id, name: subject || name || id })),
    }
  },
  saveNotifConfig: (data: PiketNotifConfig) => apiRequest('post', `${roster}/notif-config`, { repeatable: true, data }),
  testNotif: (data: { isNightReminder: boolean; overrideTargetGroupId: string }) =>
    apiRequest('post', `${roster}/test-notif`, { data }),
}

const leave = '/piket/guru-izin'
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

export type NewLeave = LeavePeriod & {
  tipe_izin: string
  tipe_durasi: string
  alasan: string
  instruksi_tugas: string
  tugas_per_kelas?: Record<string, string>
  attachment_url?: string
  attachment_type: string
}

/**
 * A request without an end date ends on the day it starts, so code that walks from start to end
 * has both.
 */
const cleanLeave = (raw: TeacherLeaveRequest): TeacherLeaveRequest => ({
  ...raw,
  tanggal_mulai: dayOf(raw.tanggal_mulai),
  tanggal_selesai: dayOf(raw.tanggal_selesai ?? raw.tanggal_mulai),
})

/**
 * The lessons of a day may come under either name; `previewImpact` passes them on as `sessions`.
 */
type RawDay = { date: string; sessions?: TouchedSession[] | null; slots?: TouchedSession[] | null }

export const guruIzinApi = {
  submit: (data: NewLeave) => apiRequest<TeacherLeaveRequest>('post', leave, { data }),
  previewImpact: (period: LeavePeriod): Promise<LeaveImpactPreview> =>
    getList(`${leave}/preview-impact`, {
      params: chosen(period),
      // `??` falls back only on null or undefined: an empty `sessions` stays empty even if `slots`
      // has entries.
      clean: ({ date, sessions, slots }: RawDay) => ({ date, sessions: sessions ?? slots ?? [] }),
    }),
  getInvalRecommendations: (period: LeavePeriod) =>
    getList<InvalRecommendation>(`${leave}/inval-recommendations`, { params: chosen(period) }),
  // Both this list and `getMyList` go through `cleanLeave`, so their dates have the same form.
  getAll: (filter: LeaveFilter = {}) => getList(leave, { params: chosen(filter), clean: cleanLeave }),
  getMyList: (filter: LeaveFilter = {}) => getList(`${leave}/me`, { params: chosen(filter), clean: cleanLeave }),
  // The substitute is optional; without one the request carries an empty object.
  approve: (id: string, data: { guru_inval_id?: string } = {}) =>
    apiRequest('patch', `${request(id)}/approve`, { data }),
  reject: (id: string, catatan: string) => apiRequest('patch', `${request(id)}/reject`, { data: { catatan } }),
  delete: (id: string) => apiRequest('delete', request(id)),
}
