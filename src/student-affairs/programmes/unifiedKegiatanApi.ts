import type { RequestOptions } from '@/core/client'
import { parseListField } from '@/core/delimited'
import { extractListFromResponse, getList } from '@/core/lists'
import { chosen, quietly } from '@/core/records'
import { apiRequest, withRecord } from '@/core/request'
import { isJadwalKegiatanActive, type JadwalKegiatan } from '@/schedule/rules'

import type {
  KegiatanGuardStatus,
  KegiatanLaporanKelas,
  KegiatanLaporanTim,
  KegiatanPendamping,
  KegiatanStats,
  KegiatanTapResult,
  KegiatanTerminalFeed,
} from './rules'

const path = '/attendance/unified-kegiatan'

/** Which activity is meant, and which of its meetings. What is unknown is left out of the request. */
export type KegiatanParams = {
  jenis_kegiatan?: string
  jadwal_kegiatan_id?: string | null
  sesi_id?: string | null
  tanggal?: string
  limit?: number
  [more: string]: string | number | null | undefined
}

const read = <T>(name: string, params: KegiatanParams) =>
  apiRequest<T>('get', `${path}/${name}`, { ...quietly, params: chosen(params) })

async function askGuard(at: string, params: KegiatanParams) {
  type Answer = Partial<KegiatanGuardStatus> & { data?: Partial<KegiatanGuardStatus> | null }
  const answer = await apiRequest<Answer | null>('get', `${at}/guard-status`, {
    ...quietly,
    params: chosen(params),
    bare: true,
  }).catch(() => undefined)
  const status = [answer?.data?.data, answer?.data].find((one) => one?.is_active !== undefined)
  return status && { ...inactive, ...status }
}

const inactive: KegiatanGuardStatus = {
  is_active: false,
  jadwal_kegiatan_id: null,
  jadwal_nama: null,
  jadwal_waktu_mulai: null,
  jadwal_waktu_selesai: null,
  hari_aktif: [],
}

async function statusFromSchedules(word: string): Promise<KegiatanGuardStatus> {
  const schedules = await getList<JadwalKegiatan & { tipe?: string }>('/kesiswaan/jadwal-kegiatan', {
    ...quietly,
    params: { aktif: true },
  })
  const schedule = schedules.find(
    ({ nama, jenis_kegiatan, tipe }) =>
      [nama, jenis_kegiatan].some((text) => text?.toUpperCase().includes(word)) || tipe?.toUpperCase() === word,
  )
  if (!schedule) return inactive
  return {
    is_active: isJadwalKegiatanActive(schedule),
    jadwal_kegiatan_id: schedule.id,
    jadwal_nama: schedule.nama,
    jadwal_waktu_mulai: schedule.waktu_mulai ?? null,
    jadwal_waktu_selesai: schedule.waktu_selesai ?? null,
    hari_aktif: parseListField(schedule.hari),
  }
}

/** One of two addresses answers, or else the schedules tell. It fails when all three fail. */
export const getKegiatanGuardStatus = async (params: KegiatanParams = {}): Promise<KegiatanGuardStatus> =>
  (await askGuard(path, params)) ??
  (await askGuard('/kesiswaan/program-ketarunaan', params)) ??
  statusFromSchedules(params.jenis_kegiatan?.toUpperCase() || 'KETARUNAAN')

/** Today's meeting, if there is one. */
export const getKegiatanSesiHariIni = async (params: KegiatanParams = {}) =>
  (await read<{ id: string } | null>('sesi-hari-ini', params)).data ?? null

export const getKegiatanTerminalFeed = async (params: KegiatanParams = {}) =>
  withRecord(await read<KegiatanTerminalFeed>('terminal-feed', params)).data

export async function getKegiatanPendamping(params: KegiatanParams = {}) {
  const answer = await read('pendamping', params)
  const { sesi_id = null } = answer as { sesi_id?: string | null }
  return { rows: extractListFromResponse<KegiatanPendamping>(answer), sesi_id }
}

/** The oldest meeting comes first. */
export async function getKegiatanStats(params: KegiatanParams = {}): Promise<KegiatanStats> {
  const { data } = withRecord(await read<KegiatanStats>('stats', params))
  return { ...data, trend: data.trend ?? [] }
}

export async function getKegiatanLaporanTim(params: KegiatanParams = {}) {
  const answer = await read('laporan-tim', params)
  const { tanggal = '', jenis_kegiatan = 'Kegiatan Terpadu' } = answer as { tanggal?: string; jenis_kegiatan?: string }
  return { rows: extractListFromResponse<KegiatanLaporanTim>(answer), tanggal, jenis_kegiatan }
}

export const getKegiatanLaporanKelas = async (params: KegiatanParams = {}) =>
  extractListFromResponse<KegiatanLaporanKelas>(await read('laporan-kelas', params))

type Meeting = { sesi_id?: string; jadwal_kegiatan_id?: string; jenis_kegiatan: string }

/** The result of a tap stands beside `success`, not in `data`. */
const tap = async (name: string, data: object, options: RequestOptions) =>
  (await apiRequest('post', `${path}/${name}`, { ...options, data })) as KegiatanTapResult

/** The operator marks an accompanying teacher by hand. */
export const tapKegiatan = (mark: Meeting & { guru_id: string; status: 'HADIR' | 'IZIN'; catatan?: string }) =>
  tap('tap', mark, { repeatable: true })

/** A card, a QR code, a NIS or an id at the terminal. */
export const tapKegiatanRfid = (code: Meeting & { rfid_token: string }) => tap('tap-rfid', code, { event: true })

/** A teacher is present at an activity, and shows it. `foto_bukti` is the data address of a JPEG. */
export const submitKegiatanSelfieGuru = (data: Meeting & { foto_bukti: string }) =>
  apiRequest('post', `${path}/selfie-guru`, { data })
