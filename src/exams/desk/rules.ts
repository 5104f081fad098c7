/*
 * Holds the data that the exam desk's phases share, with small pure helpers for events, subject
 * names and grade colours. The helpers take what they are given and change nothing, so they need
 * no order of calls.
 */
import type { PlannedKelas } from '@/exams/planning/rules'
import type { BankSoal, CbtEvent, EventBody, JadwalUjian, RoomMapping } from '@/exams/rules'
import type { GuruMapel } from '@/teachers/assignments/rules'

/** What the five phases share. */
export type Desk = {
  event?: CbtEvent
  /** Under which the device keeps this school's rooms, drafts and reminders. */
  scope?: string
  tpId?: string
  semesterId?: string
  grades: number[]
  classes: PlannedKelas[]
  assignments: GuruMapel[]
  banks: BankSoal[]
  /** The event's regular sessions. */
  sessions: JadwalUjian[]
  rooms: RoomMapping[]
}

export const NO_EVENT = 'Tidak ada Event CBT aktif yang dipilih'

/** What is repeated beside an event's rooms or timetable when they are saved. */
export function settingsOf(event: CbtEvent): EventBody {
  // Fields are picked by name, so a new event setting must be added here and to the result, or a
  // save leaves it out. A missing or null is_active becomes true; false stays false.
  const { id, nama_event, kode_event, tahun_pelajaran_id, semester, target_tingkat, tipe_pelaksanaan } = event
  const { keterangan, lock_teacher_scheduling, token_refresh_interval, strict_browser_guard, enable_proctor } = event
  return {
    id,
    nama_event,
    kode_event,
    tahun_pelajaran_id,
    semester,
    target_tingkat,
    tipe_pelaksanaan,
    keterangan,
    lock_teacher_scheduling,
    token_refresh_interval,
    strict_browser_guard,
    enable_proctor,
    is_active: event.is_active ?? true,
  }
}

/**
 * A typed code wins; without one, "PSAS Ganjil 2026" is cut to "PSAS Ganji" and becomes
 * PSAS-GANJI.
 */
export const eventCodeOf = (name: string, typed: string) =>
  (typed.trim() || name.trim().slice(0, 10)).toUpperCase().replace(/\s+/g, '-')

/**
 * Empty names count as missing, so the title and then the fallback step in.
 */
export const subjectOf = ({ BankSoal }: JadwalUjian, fallback = 'Mata Pelajaran') =>
  BankSoal?.Mapel?.nama_mapel || BankSoal?.judul || fallback

const gradeColours: Record<number, string> = {
  10: 'bg-sky-soft text-sky-ink',
  11: 'bg-emerald-soft text-emerald-ink',
  12: 'bg-amber-soft text-amber-ink',
}
export const gradeColour = (grade: number) => gradeColours[grade] ?? 'bg-purple-soft text-purple-ink'
