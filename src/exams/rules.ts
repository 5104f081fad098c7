import { toTenantDateTimeLocal } from '@/core/time'

import { isDailyTest } from './dailyTests'
import type { BankSoal, CbtEvent, JadwalUjian, MyExam, SettingKeamanan } from './records'

export { isDailyTest }
export type * from './records'
export type * from './requests'

/** What is sent in place of a token where a session has none. */
export const TOKENLESS = 'TOKENLESS'

/** A session's settings come as a record or as its JSON text. Damaged ones count as none. */
export function readSettings(settings: unknown): SettingKeamanan {
  try {
    const read: unknown = typeof settings === 'string' ? JSON.parse(settings) : settings
    return read && typeof read === 'object' && !Array.isArray(read) ? read : {}
  } catch {
    return {}
  }
}

type Session = Pick<JadwalUjian, 'setting_keamanan'> & Partial<JadwalUjian>

/** A remedial or make-up session. */
export const isFollowUp = ({ setting_keamanan, nama_sesi = '' }: Session) =>
  !!setting_keamanan.is_remedial || /remedial|susulan/i.test(nama_sesi)

/** What has begun, or been signed for, changes only by itself: whatever is done to many sessions passes it by. */
export const hasBegun = ({ status = 'DRAFT', setting_keamanan }: Session) =>
  status !== 'DRAFT' ||
  Object.entries(setting_keamanan).some(([field, value]) => value && field.startsWith('tanda_tangan'))

export const leftAloneText = (count: number) =>
  count ? `${count} sesi yang sudah dimulai atau ditandatangani dibiarkan.` : ''

export const eventIdOf = ({ setting_keamanan, BankSoal, event_id }: Session) =>
  setting_keamanan.event_id || BankSoal?.event_id || event_id || undefined

/** Whether a teacher's own test stands behind a session. It is filed under the event of its time, too. */
export const isOwnTest = ({ BankSoal }: Pick<JadwalUjian, 'BankSoal'>, event?: CbtEvent | null) =>
  !!BankSoal && isDailyTest(BankSoal) && event?.tipe_pelaksanaan !== 'MANDIRI'

/** Where a session is held that several classes sit, each in a room of its own. */
export const MANY_ROOMS = 'Multi-Ruang Kelas'

/** Who watches over the room. */
export const supervisorIdOf = ({ setting_keamanan: settings, pengawas_guru_id }: Session) =>
  settings.pengawas_1_id || settings.pengawas_1_guru_id || pengawas_guru_id || undefined

/** The supervisor and the proctors, each once. */
export function staffIdsOf(jadwal: Session) {
  const { proktor_id, pengawas_2_id, pengawas_2_guru_id } = jadwal.setting_keamanan
  const ids = [supervisorIdOf(jadwal), proktor_id, pengawas_2_id || pengawas_2_guru_id]
  return [...new Set(ids.filter((id): id is string => !!id?.trim()))]
}

/** Whether a teacher watches over a regular exam. Others are arranged between teachers and students. */
export const isProctorOf = (guruId: string) => (jadwal: Session) =>
  !isFollowUp(jadwal) && staffIdsOf(jadwal).includes(guruId)

/** `2026-12-26` and `07:30` on the school's clock; both empty for what is no moment. */
export function schoolDayAndTime(moment?: string | null) {
  if (!moment || Number.isNaN(Date.parse(moment))) return { day: '', time: '' }
  const [day = '', time = ''] = toTenantDateTimeLocal(moment).split('T')
  return { day, time }
}

type Timed = Partial<Pick<JadwalUjian, 'tanggal_mulai' | 'tanggal_selesai' | 'jam_mulai' | 'jam_selesai'>>

/** When a session is, on the school's clock. What is unknown is empty. */
export function sessionTimes({ tanggal_mulai, tanggal_selesai, jam_mulai, jam_selesai }: Timed) {
  const { day, time } = schoolDayAndTime(tanggal_mulai)
  return { day, start: time || jam_mulai || '', end: schoolDayAndTime(tanggal_selesai).time || jam_selesai || '' }
}

export const isSharedBank = ({ status, is_shared }: BankSoal) => status === 'PUBLISHED' || !!is_shared

/** How a new session shuffles: as the bank's author has chosen. */
export const shufflingOf = (bank?: Pick<BankSoal, 'acak_soal' | 'acak_opsi'> | null) => ({
  shuffle_questions: bank?.acak_soal ?? true,
  shuffle_options: bank?.acak_opsi ?? true,
})

type Openable = Partial<Pick<MyExam, 'status_jadwal' | 'status_peserta' | 'tanggal_mulai' | 'tanggal_selesai'>>

/** Whether a student is to be called: to a session that runs, or to one whose time has come. */
export function isCbtExamOpen(exam: Openable, now = Date.now()) {
  const { status_jadwal, status_peserta, tanggal_mulai = '', tanggal_selesai = '' } = exam
  if (status_peserta === 'FINISHED' || status_peserta === 'DISQUALIFIED') return false
  // Some sessions are never closed. After the end nobody is let in, and who is at work may go on.
  if (status_jadwal === 'ACTIVE' || status_jadwal === 'PAUSED')
    return status_peserta === 'IN_PROGRESS' || !(Date.parse(tanggal_selesai) < now)
  return status_jadwal === 'DRAFT' && Date.parse(tanggal_mulai) <= now && now <= Date.parse(tanggal_selesai)
}

type SemesterLike = {
  id: string
  tahun_pelajaran_id?: string | null
  nama_semester?: string
  nama?: string
  is_active?: boolean
}

type PeriodSources = {
  activeEvent?: Partial<Pick<CbtEvent, 'tahun_pelajaran_id' | 'semester'>> | null
  activeTp?: { id: string } | null
  activeSemester?: SemesterLike | null
  allSemesters?: SemesterLike[]
}

export const semesterNameOf = ({ nama_semester, nama }: SemesterLike) =>
  (nama_semester || nama || '').toUpperCase().trim()

function meansSemester(wanted: string, name: string) {
  if (wanted.includes('GENAP') || wanted === '2') return /GENAP|\b2\b/.test(name)
  if (/GANJIL|GASAL/.test(wanted) || wanted === '1') return /GANJIL|GASAL|\b1\b/.test(name)
  return name.includes(wanted)
}

/** The school year and semester that an event belongs to. It names its semester in words only. */
export function resolveCbtEventPeriod({ activeEvent, activeTp, activeSemester, allSemesters = [] }: PeriodSources) {
  const effectiveTpId = activeEvent?.tahun_pelajaran_id || activeTp?.id
  const isOfYear = ({ tahun_pelajaran_id }: SemesterLike) =>
    !effectiveTpId || !tahun_pelajaran_id || tahun_pelajaran_id === effectiveTpId
  const candidates = allSemesters.filter(isOfYear)
  const wanted = activeEvent?.semester?.toUpperCase().trim()
  const semester =
    (wanted ? candidates.find((one) => meansSemester(wanted, semesterNameOf(one))) : undefined) ??
    (activeSemester && isOfYear(activeSemester) ? activeSemester : undefined) ??
    candidates.find(({ is_active }) => is_active) ??
    candidates[0] ??
    activeSemester
  return { effectiveTpId, effectiveSemId: semester?.id }
}
