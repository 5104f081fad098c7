/*
 * Turns the server's raw exam records into the complete shapes that the rules module declares. The
 * cleaners spread the record, mostly over blanks by way of `fill`, and then set again the fields
 * that need more than a blank: lists, numbers, settings and names that come under several keys.
 * They build on one another, so a session cleans the bank inside it and a started exam its
 * questions. They send nothing and keep no state.
 */
import { asNumber, inNumbers } from '@/core/numbers'
import { fill, type Raw } from '@/core/records'

import {
  MANY_ROOMS,
  readSettings,
  type BankSoal,
  type CbtEvent,
  type EventsOfYear,
  type EventsSummary,
  type ExamParticipant,
  type ExamResult,
  type JadwalUjian,
  type MyExam,
  type Soal,
  type StartedExam,
  type ViolationLog,
} from './rules'

/**
 * Anything that is not an array becomes an empty one, so that the callers can map without asking.
 */
const listOf = <Item>(value: Item[] | null | undefined) => (Array.isArray(value) ? value : [])

/**
 * The lists are set after `fill` so that a value of another kind cannot stay. No target levels, or
 * an empty list of them, means 10, 11 and 12. Scheduling by teachers counts as locked unless the
 * type is 'MANDIRI', also when the type is absent.
 */
export const cleanEvent = (raw: Raw<CbtEvent>): CbtEvent => ({
  ...fill<CbtEvent>(raw, {
    tahun_pelajaran_id: '',
    nama_event: '',
    kode_event: '',
    semester: '',
    target_tingkat: [],
    non_kbm_extra_tingkat: [],
    suspend_kbm_during_exam: false,
    tipe_pelaksanaan: 'MASSAL',
    keterangan: '',
    lock_teacher_scheduling: raw.tipe_pelaksanaan !== 'MANDIRI',
    token_refresh_interval: 0,
    strict_browser_guard: true,
    tokenless: false,
    custom_token: null,
    room_mappings: [],
    days_config: [],
    matrix_draft: {},
    kandidat_pengawas_ids: [],
  }),
  target_tingkat: listOf(raw.target_tingkat).length ? raw.target_tingkat! : [10, 11, 12],
  room_mappings: listOf(raw.room_mappings),
  days_config: listOf(raw.days_config),
})

export type RawSummary = { active_event?: Raw<CbtEvent> | null; summary?: EventsOfYear[] | null }

/**
 * Without any answer this is still a summary, with no active event and no years.
 */
export const cleanSummary = (raw?: RawSummary): EventsSummary => ({
  active_event: raw?.active_event ? cleanEvent(raw.active_event) : null,
  summary: listOf(raw?.summary).map((year) => ({ ...year, events: listOf(year.events).map(cleanEvent) })),
})

export type RawBank = Raw<BankSoal> & { MataPelajaran?: BankSoal['Mapel'] }

/**
 * The subject may come as `Mapel` or `MataPelajaran`. The second is taken out of the record here,
 * so that readers find it in one place only.
 */
export function cleanBank({ MataPelajaran, ...raw }: RawBank): BankSoal {
  const Mapel = raw.Mapel ?? MataPelajaran ?? null
  const blank = { kode_bank: '', judul: '', guru_id: '', mapel_id: '', tingkat: '', jumlah_soal: 0, display_mapel: '' }
  // A missing number of questions is taken from `_count`, and a level of 10 becomes '10'. An empty
  // `display_mapel` gives way to the subject's name, hence || and not ??.
  return {
    ...fill<BankSoal>({ ...raw, jumlah_soal: raw.jumlah_soal ?? raw._count?.Soal }, blank),
    Mapel,
    tingkat: String(raw.tingkat ?? ''),
    display_mapel: raw.display_mapel || Mapel?.nama_mapel || '',
  }
}

export const cleanSoal = (raw: Raw<Soal>): Soal => ({
  ...fill<Soal>(raw, {
    nomor_urut: 0,
    jenis_soal: 'PG',
    konten_pertanyaan: '',
    gambar_stimulus_url: null,
    bobot: 1,
    opsi_jawaban_json: [],
    kunci_jawaban: '',
    pembahasan: null,
  }),
  opsi_jawaban_json: listOf(raw.opsi_jawaban_json).map((option) => ({ ...option, teks: option.teks ?? '' })),
})

export type RawJadwal = Omit<Raw<JadwalUjian>, 'status'> & {
  kelas_ids?: string[] | null
  status?: JadwalUjian['status'] | 'FINISHED' | null
}

/**
 * `kelas_ids` leaves the record and serves as the blank for `target_kelas_ids`.
 */
export function cleanJadwal({ kelas_ids, status, ...rest }: RawJadwal): JadwalUjian {
  // Both words for a finished session become one before `fill` sees the status, so comparisons
  // need to know 'COMPLETED' alone.
  const raw = { ...rest, status: status === 'FINISHED' ? ('COMPLETED' as const) : status }
  const BankSoal = raw.BankSoal ? cleanBank(raw.BankSoal) : null
  return {
    ...fill<JadwalUjian>(raw, {
      bank_soal_id: '',
      nama_sesi: '',
      token_ujian: '',
      tanggal_mulai: '',
      tanggal_selesai: '',
      durasi_menit: 0,
      toleransi_terlambat_menit: 0,
      target_kelas_ids: listOf(kelas_ids),
      status: 'DRAFT',
      setting_keamanan: {},
      BankSoal,
      display_mapel: '',
      _count: { Peserta: 0 },
    }),
    BankSoal,
    setting_keamanan: readSettings(raw.setting_keamanan),
    display_mapel: raw.display_mapel || BankSoal?.display_mapel || BankSoal?.judul || '',
  }
}

type RawViolation = Partial<ViolationLog> & {
  timestamp?: number | string
  event?: string
  message?: string
  keterangan?: string
}

function cleanViolation(raw: RawViolation): ViolationLog {
  // A missing timestamp becomes NaN and so an invalid date. Both 60000 and '60000' give
  // '1970-01-01T00:01:00.000Z', while a text that is no number is kept as it came. The check has
  // to precede toISOString, which throws on an invalid date.
  const moment = new Date(Number(raw.timestamp ?? Number.NaN))
  return {
    waktu: raw.waktu || (Number.isNaN(moment.getTime()) ? raw.timestamp?.toString() : moment.toISOString()),
    tipe_pelanggaran: raw.tipe_pelanggaran || raw.event || 'SWITCH_TAB',
    detail: raw.detail || raw.message || raw.keterangan || '',
    soal_nomor: raw.soal_nomor,
  }
}

type RawParticipant = Omit<Raw<ExamParticipant>, 'Siswa'> & {
  Siswa?: (Partial<ExamParticipant['Siswa']> & { nama_siswa?: string }) | null
  nama_siswa?: string
  kelas_nama?: string
}

/**
 * The student's name and class may stand inside `Siswa` or beside it. All three are taken out of
 * the record, so that the `Siswa` put together below is the one that counts.
 */
export function cleanParticipant({ Siswa, nama_siswa, kelas_nama, ...raw }: RawParticipant): ExamParticipant {
  const whole = fill<ExamParticipant>(raw, {
    siswa_id: '',
    status: 'STANDBY',
    Siswa: {
      nama_lengkap: Siswa?.nama_lengkap || Siswa?.nama_siswa || nama_siswa || '',
      nis: Siswa?.nis ?? '',
      nisn: Siswa?.nisn ?? '',
      Kelas: Siswa?.Kelas ?? (kelas_nama ? { nama_kelas: kelas_nama } : null),
    },
    waktu_mulai: null,
    waktu_selesai: null,
    durasi_pengerjaan_detik: null,
    sisa_waktu_detik: null,
    nilai_akhir: null,
    jumlah_benar: 0,
    jumlah_salah: 0,
    jawaban_json: [],
    log_pelanggaran_json: [],
    metadata_perangkat: {},
    unit_scores: [],
    dispensasi_terlambat: false,
  })
  // Split off because its values go through `inNumbers`, while the rest of the device's data stays
  // untouched.
  const { remedial_audit, ...device } = whole.metadata_perangkat
  return {
    ...whole,
    nilai_akhir: asNumber(whole.nilai_akhir),
    metadata_perangkat: { ...device, remedial_audit: inNumbers(remedial_audit) },
    jawaban_json: listOf(raw.jawaban_json),
    log_pelanggaran_json: listOf(raw.log_pelanggaran_json).map(cleanViolation),
  }
}

export const cleanResult = <Result extends Pick<ExamResult, 'nilai_akhir'>>(raw: Result): Result => ({
  ...raw,
  nilai_akhir: asNumber(raw.nilai_akhir),
})

/**
 * Calls itself for `children`, so exams within an exam are completed the same way, at whatever
 * depth.
 */
export const cleanMyExam = (raw: Raw<MyExam>): MyExam => ({
  ...fill<MyExam>(raw, {
    nama_sesi: '',
    mapel: '',
    token_ujian: null,
    status_jadwal: 'DRAFT',
    is_remedial: false,
    tanggal_mulai: '',
    tanggal_selesai: '',
    durasi_menit: 0,
    jumlah_soal: 0,
    pengawas_list: [],
    children: [],
  }),
  hasil: raw.hasil && cleanResult(raw.hasil),
  // That is the session's room, and none to go to: the student's own is then in the plan.
  ruang_ujian: raw.ruang_ujian === MANY_ROOMS ? null : raw.ruang_ujian,
  children: listOf(raw.children).map(cleanMyExam),
})

/**
 * Saved answers that are no list become undefined and not [], which keeps "none came" apart from
 * "an empty list came".
 */
export const cleanStart = (raw: StartedExam): StartedExam => ({
  ...raw,
  soal: listOf(raw.soal).map(cleanSoal),
  setting_keamanan: readSettings(raw.setting_keamanan),
  jawaban_tersimpan: Array.isArray(raw.jawaban_tersimpan) ? raw.jawaban_tersimpan : undefined,
})
