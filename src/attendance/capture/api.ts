import { chosen, extractListFromResponse, quietly } from '@/core/records'
import { apiRequest } from '@/core/request'
import { toTenantDateTimeString } from '@/core/time'

import type { NewSesi, RawKbmSession, SesiAttendance } from './rules'

const path = '/attendance/sesi-absensi'

/** The moment with the school's zone, unless it names one itself. */
const inZone = (time?: string) => (time && !/(Z|[+-]\d\d:\d\d)$/.test(time) ? toTenantDateTimeString(time) : time)

type DayFilter = {
  /** `2026-12-26` */
  tanggal: string
  guru_id?: string
  kelas_id?: string
  allowedKelasIds?: string[]
  /** Also lessons of the timetable that nobody has opened yet. */
  include_scheduled?: boolean
  summary?: boolean
  limit?: number
}

export const sesiApi = {
  getSesiAbsensiList: async ({ allowedKelasIds, ...filter }: DayFilter) =>
    extractListFromResponse<RawKbmSession>(
      await apiRequest('get', path, { params: chosen({ ...filter, allowedKelasIds: allowedKelasIds?.join(',') }) }),
    ),
  getSesiAttendanceDetail: async (id: string) =>
    extractListFromResponse<SesiAttendance>(await apiRequest('get', `${path}/${id}/attendance`)),
  createSesiAbsensi: ({ tanggal, waktu_mulai, waktu_selesai, ...sesi }: NewSesi) =>
    apiRequest<RawKbmSession>('post', path, {
      ...quietly,
      data: {
        ...sesi,
        tanggal: toTenantDateTimeString(`${tanggal}T00:00`),
        waktu_mulai: inZone(waktu_mulai),
        waktu_selesai: inZone(waktu_selesai),
      },
    }),
  tapSiswaInSesi: (id: string, data: { siswa_id?: string; status: 'HADIR' | 'TERLAMBAT'; rfid: string }) =>
    apiRequest('post', `${path}/${id}/tap-siswa`, { data }),
}
