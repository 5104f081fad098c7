import { getList } from '@/core/lists'
import { chosen, quietly } from '@/core/records'
import { apiRequest } from '@/core/request'
import { toTenantDateTimeString } from '@/core/time'

import type { NewSesi, ProgresMateri, RawKbmSession, SesiAttendance, StudentTap } from './rules'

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
  getSesiAbsensiList: ({ allowedKelasIds, ...filter }: DayFilter) =>
    getList<RawKbmSession>(path, { params: chosen({ ...filter, allowedKelasIds: allowedKelasIds?.join(',') }) }),
  getSesi: async (id: string) => (await apiRequest<RawKbmSession>('get', `${path}/${id}`)).data,
  getSesiAttendanceDetail: (id: string) => getList<SesiAttendance>(`${path}/${id}/attendance`),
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
  tapSiswaInSesi: (id: string, data: StudentTap) =>
    apiRequest<{ status?: string; siswa_id?: string } | null>('post', `${path}/${id}/tap-siswa`, { data }),
  /** Reminds the lesson's teacher by WhatsApp. For `PERSONAL_LINK` it answers with a chat link instead of sending. */
  sendPiketNotice: async (
    id: string,
    data: { method: 'GATEWAY' | 'PERSONAL_LINK'; senderRole: string; senderName: string },
  ) => {
    type Link = { personal_wa_link?: string }
    const answer = await apiRequest<Link | null>('post', `${path}/${encodeURIComponent(id)}/send-reminder`, { data })
    return answer.data?.personal_wa_link ?? (answer as Link).personal_wa_link
  },
  /** Why the teacher is away, and who takes his lesson. */
  updateSesiKbmStatus: (
    id: string,
    guruId: string,
    data: { status: string; guru_inval_id?: string; catatan?: string },
  ) => apiRequest('patch', `${path}/${encodeURIComponent(id)}/absen-guru/${encodeURIComponent(guruId)}`, { data }),
  /** Closes a lesson: its attendance can no longer be changed. */
  finishSesi: (id: string) => apiRequest('put', `${path}/${id}`, { data: { status: 'SELESAI' } }),
  saveJurnal: (id: string, ProgresMateri: ProgresMateri) =>
    apiRequest<RawKbmSession>('put', `${path}/${id}`, { data: { ProgresMateri } }),
}
