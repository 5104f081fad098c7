import { endAttemptsAbove } from '@/core/attempts'
import { parseListField } from '@/core/delimited'
import { extractListFromResponse, getList } from '@/core/lists'
import { logger } from '@/core/logger'
import { quietly, type Payload } from '@/core/records'
import { apiRequest, Failure, withRecord } from '@/core/request'

import type {
  JadwalKbm,
  JadwalKbmBody,
  JadwalKegiatan,
  JadwalKegiatanPolicy,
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

export type MyJadwalFilter = Pick<JadwalFilter, 'tahun_pelajaran_id' | 'semester_id'>

/** Some servers send only the names of what a row refers to, and imported rows have names of their own. */
type RawRow = JadwalKbm & {
  jam_ke?: number | null
  kelas_nama?: string | null
  nama_kelas?: string | null
  mapel_nama?: string | null
  nama_mapel?: string | null
  nama_guru?: string | null
  unit_nama?: string | null
  ruangan?: string | null
  MataPelajaran?: JadwalKbm['Mapel']
}

const isDelegated = ({ guru_id, Guru, guru_pelaksana_id }: JadwalKbm) =>
  !!guru_pelaksana_id && guru_pelaksana_id !== (guru_id ?? Guru?.id)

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
  mapel_id: row.mapel_id ?? (row.Mapel ?? MataPelajaran)?.id ?? null,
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

async function activitiesAt(path: string, params: ActivityFilter) {
  const answer: unknown = await apiRequest('get', path, { ...quietly, params, bare: true })
  const list = Array.isArray(answer) ? answer : (answer as { data?: unknown } | null)?.data
  if (list === null || list === undefined) {
    throw new Failure(`Empty response from ${path}`, { isRefusal: true, status: 200 })
  }
  return extractListFromResponse<JadwalKegiatan>(answer).map(cleanActivity)
}

/** Some servers tell the seconds. As texts, `07:00:00` would be later than `07:00`. */
const cleanActivity = (activity: JadwalKegiatan): JadwalKegiatan => ({
  ...activity,
  waktu_mulai: activity.waktu_mulai?.slice(0, 5),
  waktu_selesai: activity.waktu_selesai?.slice(0, 5),
})

/** A lost network or a busy server, and none that knows no such address: that one refuses it, breaks over it or sends a page. */
const mayAnswerLater = (error: unknown) =>
  error instanceof Failure && !error.isRefusal && (!error.status || error.status > 500)

/**
 * Servers keep the activities at one of three addresses. The last one's entries have no days: after a lost answer they would
 * leave the week empty.
 */
const getJadwalKegiatan = (params: ActivityFilter = {}) =>
  activitiesAt(activities, params)
    .catch((reason: unknown) => {
      logger.warn('[JadwalKegiatan API] Primary /kesiswaan/jadwal-kegiatan failed, trying fallback...', reason)
      return activitiesAt('/kurikulum/jadwal-kegiatan', params).catch((next: unknown) => {
        throw mayAnswerLater(reason) ? reason : next
      })
    })
    .catch((reason: unknown) => {
      if (mayAnswerLater(reason)) throw reason
      logger.warn(
        '[JadwalKegiatan API] Fallback /kurikulum/jadwal-kegiatan failed, trying /academic/jenis-kegiatan-master...',
        reason,
      )
      return getList<JadwalKegiatan>('/academic/jenis-kegiatan-master', { ...quietly, params })
    })
    .catch((reason: unknown) => {
      logger.error('[JadwalKegiatan API] All endpoints failed:', reason)
      throw reason
    })

/** A rule that nobody has made yet may have no lists. */
const cleanPolicy = (rule: JadwalKegiatanPolicy): JadwalKegiatanPolicy => ({
  ...rule,
  wajib_position_ids: parseListField(rule.wajib_position_ids),
  jadwal_kegiatan_ids: parseListField(rule.jadwal_kegiatan_ids),
})

/** Whoever is turned away by the student affairs office asks the curriculum office. */
const atEitherOffice = <Answer>(ask: (path: string) => Promise<Answer>) =>
  ask(activities).catch(() => ask('/kurikulum/jadwal-kegiatan'))

export const jadwalApi = {
  /** The moment in the address keeps caches on the way from answering. */
  getJadwalKBM: (filter: JadwalFilter = {}) =>
    getList(lessons, { ...quietly, params: { ...filter, _t: Date.now() }, clean: cleanRow }),
  /** Some servers tell of today alone unless they are asked for the week. */
  getMyJadwalKBM: (filter: MyJadwalFilter = {}) =>
    getList(`${lessons}/my`, { ...quietly, params: { weekly: 'true', ...filter }, clean: cleanRow }),
  createJadwalKBM: (data: JadwalKbmBody) => apiRequest<JadwalKbm>('post', lessons, { data }),
  updateJadwalKBM: (id: string, data: Partial<JadwalKbmBody>) =>
    apiRequest('put', `${lessons}/${encodeURIComponent(id)}`, { data }),
  deleteJadwalKBM: (id: string) => apiRequest('delete', `${lessons}/${encodeURIComponent(id)}`),
  clearJadwalKBM: async (data: JadwalFilter) => {
    const answer = await apiRequest<{ deleted?: number }>('post', `${lessons}/clear`, { repeatable: true, data })
    endAttemptsAbove(`${lessons}/`) // the same lessons can be planned again
    return answer
  },

  getJadwalKegiatan,
  createJadwalKegiatan: (data: Payload<JadwalKegiatan>) => apiRequest<JadwalKegiatan>('post', activities, { data }),
  updateJadwalKegiatan: (id: string, data: Payload<JadwalKegiatan>) =>
    apiRequest('put', `${activities}/${encodeURIComponent(id)}`, { data }),
  deleteJadwalKegiatan: (id: string) => apiRequest('delete', `${activities}/${encodeURIComponent(id)}`),
  getJadwalKegiatanPolicySummary: async (): Promise<JadwalKegiatanPolicySummary> => {
    const { data } = await atEitherOffice((path) =>
      apiRequest<Partial<JadwalKegiatanPolicySummary>>('get', `${path}/policy-summary`, quietly),
    ).then(withRecord)
    return {
      // Some servers know a position by its code alone.
      available_positions: (data.available_positions ?? []).map((position) => ({
        ...position,
        id: position.id ?? position.code,
      })),
      policies: (data.policies ?? []).map(cleanPolicy),
    }
  },
  updateJadwalKegiatanPolicy: (key: string, data: JadwalKegiatanPolicyBody) =>
    atEitherOffice((path) => apiRequest('put', `${path}/policy/${encodeURIComponent(key)}`, { data })),
}
