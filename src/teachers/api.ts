import type { AppTelemetry } from '@/core/device'
import { getList } from '@/core/lists'
import { dayOf, fill, quietly, recordApi, type Payload, type Raw } from '@/core/records'
import { apiRequest, uploadFileWithSocket, type Exact } from '@/core/request'

import type { Guru, GuruFilter } from './rules'

const blank: Omit<Guru, 'id'> = {
  nama_guru: '',
  nip: '',
  nuptk: '',
  nik: '',
  no_kk: '',
  npwp: '',
  nama_ibu_kandung: '',
  email: '',
  no_hp: '',
  alamat: '',
  dusun: '',
  rt: '',
  rw: '',
  kelurahan: '',
  kecamatan: '',
  kabupaten: '',
  provinsi: '',
  kode_pos: '',
  tempat_lahir: '',
  tanggal_lahir: '',
  jenis_kelamin: '',
  agama: '',
  status_kepegawaian: '',
  pendidikan_terakhir: '',
  pangkat_golongan: '',
  tmt_guru: '',
  no_rfid: '',
  max_jp: null,
  jenis_ptk: '',
  foto: '',
  User: null,
  active_positions: [],
  is_app_installed: false,
  app_version: '',
  ota_version: '',
  device_model: '',
  device_os: '',
}

type RawGuru = Raw<Guru> & { nama?: string | null; full_name?: string | null; user_id?: string | null }

function clean(raw: RawGuru): Guru {
  const kind = raw.jenis_ptk?.trim().toUpperCase()
  return fill<Guru>(
    {
      ...raw,
      nama_guru: raw.nama_guru || raw.nama || raw.full_name || raw.User?.full_name,
      tanggal_lahir: dayOf(raw.tanggal_lahir),
      tmt_guru: dayOf(raw.tmt_guru),
      no_hp: raw.no_hp?.replace(/^0+$/, ''), // stands in for none
      foto: raw.foto || raw.User?.foto, // cards and profiles know only the record's own
      jenis_ptk: kind === 'GURU' ? 'PENDIDIK' : kind, // as older records call teachers
      User: raw.User && { ...raw.User, id: raw.User.id ?? raw.user_id ?? undefined }, // some name the account outside it
    },
    blank,
  )
}

/** A person is changed together with the account. */
export type GuruBody = Payload<Omit<Guru, 'User' | 'jenis_kelamin'>> & {
  jenis_kelamin?: string
  status?: string
  password?: string
}

const path = '/academic/guru'

/** What was changed of how many records. */
type BulkCounts = {
  total?: number
  updated?: number
  created?: number
  unchanged?: number
  invalid?: number
  failed?: number
}

type PasswordReset = { mode: string; targetScope: string; customPassword?: string; guru_ids?: string[] }

export const guruApi = {
  ...recordApi<Guru, GuruFilter, GuruBody>(path, { clean, wholeLimit: 1000 }),
  update: <Sent extends GuruBody>(id: string, data: Exact<GuruBody, Sent>) =>
    apiRequest('put', `${path}/${id}`, { ...quietly, data }),
  updateGuruMaxJp: (id: string, max_jp: number) =>
    apiRequest('patch', `${path}/${id}/max-jp`, { ...quietly, data: { max_jp } }),

  /** The posts that staff can be filtered by. */
  getGuruPositions: () => getList<{ code: string; name: string }>(`${path}/positions`),
  syncGuruAppTelemetryApi: (data: AppTelemetry) => apiRequest('post', `${path}/telemetry`, { repeatable: true, data }),
  getGuruAppTelemetryStats: async () =>
    (await apiRequest<Record<string, number> | null>('get', `${path}/telemetry/stats`)).data ?? {},

  /** The server reports how far it is on the named connection of the event channel. */
  importGuruFromExcel: (file: File, onProgress?: (percent: number) => void, socketId?: string) =>
    uploadFileWithSocket<object>(`${path}/import`, file, onProgress, socketId),
  normalizeGuruWaPhones: () => apiRequest<BulkCounts>('post', `${path}/normalize-wa-phones`, { repeatable: true }),
  /** The counts stand beside the answer's `data`. */
  bulkResetGuruPassword: (data: PasswordReset): Promise<BulkCounts & { message?: string }> =>
    apiRequest('post', `${path}/bulk-reset-password`, { event: true, data, timeout: 300_000 }),
}
