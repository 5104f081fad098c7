import { addDays } from '@/core/days'
import { getList } from '@/core/lists'
import { naturalCompare } from '@/core/order'
import { chosen, getRecord, quietly } from '@/core/records'
import { apiRequest, orNull } from '@/core/request'
import { getTenantToday, toTenantDateTimeString } from '@/core/time'

import {
  isTeacherRow,
  journalOf,
  rowNameOf,
  type NewSesi,
  type ProgresMateri,
  type RawKbmSession,
  type SesiAttendance,
  type StudentTap,
  type TapAnswer,
  type TeacherStatusChange,
} from './rules'

const path = '/attendance/sesi-absensi'

/** The moment with the school's zone, unless it names one itself. */
const inZone = (time?: string) => (time && !/(Z|[+-]\d\d:\d\d)$/.test(time) ? toTenantDateTimeString(time) : time)

export type SesiFilter = {
  /** One day, `2026-12-26`, or the first and last of a period. */
  tanggal?: string
  tanggal_mulai?: string
  tanggal_selesai?: string
  guru_id?: string
  kelas_id?: string
  allowedKelasIds?: string[]
  /** Also lessons of the timetable that nobody has opened yet. */
  include_scheduled?: boolean
  summary?: boolean
  limit?: number
}

const readDay = ({ allowedKelasIds, ...filter }: SesiFilter) =>
  getList<RawKbmSession>(path, {
    params: chosen({ ...filter, allowedKelasIds: allowedKelasIds?.join(',') }),
    place: 'sessions',
  })

/** Who scans in late is present. Of a teacher it is a status of its own. */
const cleanRow = (row: SesiAttendance): SesiAttendance =>
  row.status === 'TERLAMBAT' && !isTeacherRow(row) ? { ...row, status: 'HADIR', is_terlambat: true } : row

type Notice = { method: 'GATEWAY' | 'PERSONAL_LINK'; senderRole: string; senderName: string }

export const sesiApi = {
  /** Lessons are told by the day. So is a period, a month at most. */
  getSesiAbsensiList: async ({ tanggal_mulai, tanggal_selesai = getTenantToday(), ...filter }: SesiFilter) => {
    if (!tanggal_mulai) return readDay(filter)
    const end = [tanggal_selesai, getTenantToday()].sort()[0]!
    const days = Array.from({ length: 31 }, (_, n) => addDays(tanggal_mulai, n)).filter((day) => day <= end)
    return (await Promise.all(days.map((tanggal) => readDay({ ...filter, tanggal })))).flat()
  },
  /** Where lessons are told in lists alone, no more is known of one than its id. */
  getSesi: async (id: string) => {
    const sesi = (await getRecord<RawKbmSession>(`${path}/${id}`).catch(orNull)) ?? { id }
    return { ...sesi, ProgresMateri: journalOf(sesi) }
  },
  /** By name, as in every list of a class. */
  getSesiAttendanceDetail: async (id: string) => {
    const rows = await getList(`${path}/${id}/attendance`, { clean: cleanRow })
    return rows.sort(
      (a, b) => Number(isTeacherRow(b)) - Number(isTeacherRow(a)) || naturalCompare(rowNameOf(a), rowNameOf(b)),
    )
  },
  createSesiAbsensi: ({ tanggal, waktu_mulai, waktu_selesai, ...sesi }: NewSesi, beginsNow = false) =>
    apiRequest<RawKbmSession>('post', path, {
      ...quietly,
      ...(beginsNow && { proposed: { waktu_mulai: inZone(waktu_mulai) } }),
      data: {
        ...sesi,
        tanggal: toTenantDateTimeString(`${tanggal}T00:00`),
        waktu_mulai: inZone(waktu_mulai),
        waktu_selesai: inZone(waktu_selesai),
      },
    }),
  tapSiswaInSesi: (id: string, data: StudentTap) =>
    apiRequest<TapAnswer | null>('post', `${path}/${id}/tap-siswa`, { repeatable: true, data }),
  /** Closes a lesson: its attendance can no longer be changed. */
  finishSesi: (id: string) => apiRequest('put', `${path}/${id}`, { data: { status: 'SELESAI' } }),
  deleteSesi: (id: string) => apiRequest('delete', `${path}/${id}`),
  /** Says where a lesson's teacher is, and who stands in. */
  updateSesiKbmStatus: (id: string, guruId: string, data: TeacherStatusChange) =>
    apiRequest('patch', `${path}/${id}/absen-guru/${guruId}`, { data }),
  /** Reminds a lesson's teacher by WhatsApp. For the sender's own phone it answers the link that opens the chat. */
  sendPiketNotice: async (id: string, data: Notice) => {
    type Link = { personal_wa_link?: string }
    const answer = await apiRequest<Link | null>('post', `${path}/${id}/pengingat`, { event: true, data })
    return answer.data?.personal_wa_link ?? (answer as Link).personal_wa_link
  },
  saveJurnal: (id: string, ProgresMateri: ProgresMateri) =>
    apiRequest<RawKbmSession>('put', `${path}/${id}`, { data: { ProgresMateri } }),
}
