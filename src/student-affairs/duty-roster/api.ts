/*
 * Gathers the requests for duty turns and their reminders under one base path. Lists go through
 * `getList`, other requests through `apiRequest`. Only the reminder settings are reshaped on
 * arrival, so that the form gets a complete object and a plain list of groups.
 */
import { getList } from '@/core/lists'
import { chosen, type Payload, present, quietly } from '@/core/records'
import { apiRequest } from '@/core/request'

import { PIKET_NOTIF_DEFAULTS, type JadwalPiket, type PiketNotifConfig } from './rules'

const roster = '/kurikulum/jadwal-piket'
/**
 * Encoded so that an id stays a single path segment: `a/b` becomes `a%2Fb`.
 */
const turn = (id: string) => `${roster}/${encodeURIComponent(id)}`

export type RosterFilter = { tahun_pelajaran_id?: string; semester_id?: string; hari?: string; guru_id?: string }
/**
 * The teacher's record may come along when a turn is read, but it is left out when one is written;
 * `guru_id` stands for it.
 */
export type JadwalPiketBody = Payload<Omit<JadwalPiket, 'Guru'>>

/** How many lesson hours a teacher gives, in the week and on each weekday. */
type PiketTeachingLoad = { guru_id: string; total_jp: number; per_hari: Record<string, number> }

type RawNotif = {
  config?: Payload<PiketNotifConfig> | null
  groups?: { id: string; subject?: string }[] | null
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
    // The defaults come first, so that values from the answer override them. An answer with only
    // `nightTime` 21:00 keeps 05:00 for the morning.
    const config: PiketNotifConfig = { ...PIKET_NOTIF_DEFAULTS, ...present(data?.config) }
    // A group without a subject is shown by its id, so the select has no blank entry.
    return { config, groups: (data?.groups ?? []).map(({ id, subject }) => ({ id, name: subject || id })) }
  },
  saveNotifConfig: (data: PiketNotifConfig) => apiRequest('post', `${roster}/notif-config`, { repeatable: true, data }),
  testNotif: (data: { isNightReminder: boolean; overrideTargetGroupId: string }) =>
    apiRequest('post', `${roster}/test-notif`, { repeatable: true, data }),
}
