/*
 * Sends the requests for lessons, activities and activity policies, and brings the answers into
 * the shapes that the rest of the schedule code expects. Lessons pass through `cleanRow` as they
 * are read, and activities from the first two addresses through `cleanActivity`. Reading
 * activities tries up to three addresses in turn, with `leadOn` deciding after a failure whether
 * the next may be asked. The policy requests have a simpler second try in `atEitherOffice`, while
 * lessons and changes to activities go to one address.
 */
import { endAttemptsAbove } from '@/core/attempts'
import { extractListFromResponse, getList } from '@/core/lists'
import { logger } from '@/core/logger'
import { getRecord, quietly, type Payload } from '@/core/records'
import { apiRequest, Failure } from '@/core/request'

import type {
  JadwalKbm,
  JadwalKbmBody,
  JadwalKegiatan,
  JadwalKegiatanPolicyBody,
  JadwalKegiatanPolicySummary,
} from './rules'

export type JadwalFilter = {
  tahun_pelajaran_id?: string
  semester_id?: string
  kelas_id?: string
  guru_id?: string
  hari?: string
}

/**
 * Whose lessons they are is not a parameter here, so the class, teacher and day filters are left
 * out.
 */
export type MyJadwalFilter = Pick<JadwalFilter, 'tahun_pelajaran_id' | 'semester_id'>

/** What a row refers to may come as its record or by its name alone, and times with their seconds. */
type RawRow = JadwalKbm & {
  jam_ke?: number
  kelas_nama?: string
  nama_kelas?: string
  mapel_nama?: string
  nama_mapel?: string
  nama_guru?: string
  unit_nama?: string
  ruangan?: string
  MataPelajaran?: JadwalKbm['Mapel']
}

/**
 * A substitute who is the lesson's own teacher does not count. The teacher's id may be missing
 * from the row and then comes from the `Guru` record.
 */
const isDelegated = ({ guru_id, Guru, guru_pelaksana_id }: JadwalKbm) =>
  !!guru_pelaksana_id && guru_pelaksana_id !== (guru_id ?? Guru?.id)

/**
 * The other spellings are taken out by name, so `...row` does not carry them along. `kelas_nama`
 * and `mapel_nama` fall back on their twins when undefined. Ids and records fill each other in:
 * `kelas_id` may come from `Kelas`, and `Kelas` may be built from a bare name. A lesson without
 * any hour gets slot 0.
 */
const cleanRow = ({
  jam_ke,
  nama_kelas,
  kelas_nama = nama_kelas,
  nama_mapel,
  mapel_nama = nama_mapel,
  nama_guru,
  unit_nama,
  ruangan,
  MataPelajaran,
  ...row
}: RawRow): JadwalKbm => ({
  ...row,
  kelas_id: row.kelas_id ?? row.Kelas?.id ?? '',
  guru_id: row.guru_id ?? row.Guru?.id ?? null,
  hari: row.hari?.toUpperCase() ?? '',
  slot_index: Number(row.slot_index ?? jam_ke ?? 0),
  jam_mulai: row.jam_mulai?.slice(0, 5) ?? '',
  jam_selesai: row.jam_selesai?.slice(0, 5) ?? '',
  jenis_kegiatan: row.jenis_kegiatan ?? '',
  Kelas: row.Kelas ?? (kelas_nama ? { id: row.kelas_id, nama_kelas: kelas_nama } : null),
  Mapel: row.Mapel ?? MataPelajaran ?? (mapel_nama ? { nama_mapel: mapel_nama } : null),
  Guru: row.Guru ?? (nama_guru ? { id: row.guru_id ?? '', nama_guru } : null),
  // Without a name, the lesson would read as given by the teacher who has handed it over.
  GuruPelaksana: row.GuruPelaksana ?? (isDelegated(row) ? { nama_guru: 'Guru pengganti' } : null),
  UnitPengajaran: row.UnitPengajaran ?? (unit_nama ? { nama_unit: unit_nama } : null),
  MasterRuangan: row.MasterRuangan ?? (ruangan ? { nama_ruangan: ruangan } : null),
})

const lessons = '/kurikulum/jadwal-kbm'
const activities = '/kesiswaan/jadwal-kegiatan'

type ActivityFilter = { aktif?: boolean }

/**
 * One try at one address. It either gives a list, which may be empty, or fails, so that the chain
 * below has a single kind of outcome to handle.
 */
async function activitiesAt(path: string, params: ActivityFilter) {
  const answer: unknown = await apiRequest('get', path, { ...quietly, params, bare: true })
  // The list may be the answer itself or stand under `data`.
  const list = Array.isArray(answer) ? answer : (answer as { data?: unknown } | null)?.data
  if (list === null || list === undefined) {
    // Status 200 keeps this below the limit in `leadOn`, so an answer without a list moves on to
    // the next address, unlike an empty list.
    throw new Failure(`Empty response from ${path}`, { isRefusal: true, status: 200 })
  }
  return extractListFromResponse<JadwalKegiatan>(answer).map(cleanActivity)
}

/** Times may have seconds. As texts, `07:00:00` would be later than `07:00`. */
const cleanActivity = (activity: JadwalKegiatan): JadwalKegiatan => ({
  ...activity,
  waktu_mulai: activity.waktu_mulai?.slice(0, 5),
  waktu_selesai: activity.waktu_selesai?.slice(0, 5),
})

/** A lost answer does not lead on: the last address, whose entries have no days, would leave the week empty. */
function leadOn(reason: unknown, warning: string) {
  // A 403, 404 or 500 counts as answered; a 502 does not, nor does an error that is no `Failure`.
  // An undefined status becomes `NaN` and fails the comparison too.
  const isAnswered = reason instanceof Failure && Number(reason.status) <= 500
  if (!isAnswered) throw reason
  logger.warn(`[JadwalKegiatan API] ${warning}...`, reason)
}

const getJadwalKegiatan = (params: ActivityFilter = {}) =>
  activitiesAt(activities, params)
    .catch((reason: unknown) => {
      // When `leadOn` throws, the next `catch` receives the same error and throws it again, so
      // neither further address is asked and it reaches the log at the end.
      leadOn(reason, 'Primary /kesiswaan/jadwal-kegiatan failed, trying fallback')
      return activitiesAt('/kurikulum/jadwal-kegiatan', params)
    })
    .catch((reason: unknown) => {
      leadOn(reason, 'Fallback /kurikulum/jadwal-kegiatan failed, trying /academic/jenis-kegiatan-master')
      return getList<JadwalKegiatan>('/academic/jenis-kegiatan-master', { ...quietly, params })
    })
    .catch((reason: unknown) => {
      // Thrown again after logging: an empty list here would look like a week without activities.
      logger.error('[JadwalKegiatan API] All endpoints failed:', reason)
      throw reason
    })

/** Whoever is turned away by the student affairs office asks the curriculum office. */
const atEitherOffice = <Answer>(ask: (path: string) => Promise<Answer>) =>
  ask(activities).catch(() => ask('/kurikulum/jadwal-kegiatan'))

export const jadwalApi = {
  /** The moment in the address keeps caches on the way from answering. */
  getJadwalKBM: (filter: JadwalFilter = {}) =>
    getList(lessons, { ...quietly, params: { ...filter, _t: Date.now() }, clean: cleanRow }),
  // `filter` is spread last, so it could replace `weekly`, though its type does not offer that.
  getMyJadwalKBM: (filter: MyJadwalFilter = {}) =>
    getList(`${lessons}/my`, { ...quietly, params: { weekly: 'true', ...filter }, clean: cleanRow }),
  createJadwalKBM: (data: JadwalKbmBody) => apiRequest<JadwalKbm>('post', lessons, { data }),
  // Encoding keeps an id with a slash or question mark within its part of the address.
  updateJadwalKBM: (id: string, data: Partial<JadwalKbmBody>) =>
    apiRequest('put', `${lessons}/${encodeURIComponent(id)}`, { data }),
  deleteJadwalKBM: (id: string) => apiRequest('delete', `${lessons}/${encodeURIComponent(id)}`),
  clearJadwalKBM: async (data: JadwalFilter) => {
    const answer = await apiRequest<{ deleted?: number }>('post', `${lessons}/clear`, { repeatable: true, data })
    endAttemptsAbove(`${lessons}/`) // the same lessons can be planned again
    return answer
  },

  getJadwalKegiatan,
  createJadwalKegiatan: (data: Payload<JadwalKegiatan>) =>
    apiRequest<JadwalKegiatan | null>('post', activities, { data }),
  // Changes go to the student affairs address alone, without a second try at the other one.
  updateJadwalKegiatan: (id: string, data: Payload<JadwalKegiatan>) =>
    apiRequest('put', `${activities}/${encodeURIComponent(id)}`, { data }),
  deleteJadwalKegiatan: (id: string) => apiRequest('delete', `${activities}/${encodeURIComponent(id)}`),
  getJadwalKegiatanPolicySummary: async (): Promise<JadwalKegiatanPolicySummary> => {
    // The defaults cover fields that are left out of the answer, so the `map` below has a list to
    // work on.
    const { policies = [], available_positions = [] } = await atEitherOffice((path) =>
      getRecord<Partial<JadwalKegiatanPolicySummary>>(`${path}/policy-summary`, quietly),
    )
    // Without an id, a position is known by its code.
    return { policies, available_positions: available_positions.map((one) => ({ ...one, id: one.id ?? one.code })) }
  },
  // The second try repeats the same data at the other address, whatever the first failure was.
  updateJadwalKegiatanPolicy: (key: string, data: JadwalKegiatanPolicyBody) =>
    atEitherOffice((path) => apiRequest('put', `${path}/policy/${encodeURIComponent(key)}`, { data })),
}
