// What the exam addresses are sent.
import type { BankSoal, BulkMonitoringAction, CbtEvent, JadwalUjian, RaporSlot, Soal } from './records'

type Period = { tahun_pelajaran_id?: string; semester_id?: string; event_id?: string }

export type BankFilter = Period & { guru_id?: string; limit?: number }
export type JadwalFilter = BankFilter & { pengawas_guru_id?: string }

/** Without an id a new event is made; with one, absent fields stay as they are. */
export type EventBody = Partial<Omit<CbtEvent, 'updated_at'>>

type WorkedOut = 'id' | 'jumlah_soal' | 'display_mapel' | 'nama_bank' | 'kolaborasi_badge' | 'is_kolaborasi_resmi'

export type BankBody = Partial<Omit<BankSoal, WorkedOut | Capitalize<string>>> & {
  contributor_guru_ids?: string[]
  auto_sync_kolaborasi?: boolean
}

export type RolloverRequest = {
  bank_soal_ids: string[]
  target_event_id?: string
  target_tahun_pelajaran_id?: string
  target_semester_id?: string
  keep_status?: boolean
}

export type SoalBody = Omit<Soal, 'id'>
export type OnlineForm = { title: string; items: Omit<Soal, 'id' | 'nomor_urut' | 'jenis_soal'>[] }

export type JadwalBody = Partial<Omit<JadwalUjian, 'id' | 'BankSoal' | 'display_mapel' | '_count'>> & {
  bypass_overlap_guard?: boolean
}

export type BulkCreated = {
  created_count: number
  updated_count: number
  skipped_count: number
  message?: string
  /** What the committee has to look after now. */
  notices?: string[]
}

/** Names sessions, or an event whose timetable is to be emptied. */
export type BulkDeleteRequest = Period & { ids?: string[]; target_tingkat?: number[]; force: true }

/** An empty text clears its place. */
export type PlottingItem = { jadwal_id: string } & Partial<
  Record<'ruang_ujian' | `${'pengawas_1' | 'proktor' | 'pengawas_2'}_${'id' | 'nama' | 'nip'}`, string>
>

export type BulkMonitoringRequest = { jadwal_ids: string[]; action: BulkMonitoringAction; event_id?: string }

export type TransferRequest = { target_slot: RaporSlot; siswa_ids: string[]; bulatkan?: boolean }
