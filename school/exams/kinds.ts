import type * as Exam from '../../src/exams/records.ts'
import type { Optional, Row, Stored } from '../engine/rows.ts'

/** What the exam room's addresses keep of a participant, and nobody is shown. */
type Sitting = Optional<{
  /** New with each retake. The order of questions and options follows from it. */
  attempt_id: string
  /** What the attempt was given, and how it was shuffled: later changes are for those who begin later. */
  paper: { id: string; shuffle_questions: boolean; shuffle_options: boolean }
  /** The sign-in that started last. */
  sign_in: string
  /** The one that had the attempt alone until its student was to be let in again. */
  sat_at: string
  /** Another sign-in had the attempt before, perhaps on another device. */
  is_moved: boolean
  /** In milliseconds, while the time runs. */
  deadline: number
  /** When the newest sync that has arrived was sent. */
  last_sent: number
  /** When the school finished for a student whose own submission is still missing. */
  finalised_at: number
}>

type Answers = 'jawaban_json' | 'log_pelanggaran_json' | 'metadata_perangkat'

declare module '../engine/kinds.ts' {
  interface Kinds {
    'cbt/event': Stored<
      Exam.CbtEvent,
      'nama_event' | 'tahun_pelajaran_id',
      /** The grades that had no lessons on the days on which exams were held. */
      { bebas_kbm?: Record<string, number[]> }
    >
    'cbt/bank-soal': Stored<
      Omit<Exam.BankSoal, 'jumlah_soal' | 'display_mapel' | 'nama_bank'>,
      'kode_bank' | 'judul' | 'guru_id' | 'mapel_id',
      { kontributor?: { guru_id: string; can_edit_soal: boolean }[]; disalin_dari?: string }
    >
    'cbt/soal': Stored<
      Exam.Soal,
      'nomor_urut' | 'konten_pertanyaan' | 'bobot' | 'opsi_jawaban_json' | 'kunci_jawaban',
      { bank_soal_id: string }
    >
    /** A bank's questions as they stood when students were given them. */
    'cbt/naskah': { id: string; bank_soal_id: string; semester_id?: string | null; soal: Row<'cbt/soal'>[] }
    'cbt/jadwal': Stored<
      Omit<Exam.JadwalUjian, 'display_mapel' | 'event_id' | 'tingkat' | 'jam_mulai' | 'jam_selesai'>,
      | 'bank_soal_id'
      | 'nama_sesi'
      | 'token_ujian'
      | 'tanggal_mulai'
      | 'tanggal_selesai'
      | 'durasi_menit'
      | 'target_kelas_ids'
      | 'status'
      | 'setting_keamanan',
      Optional<{
        diaktifkan_pada: string
        /** As the timetable had it when it was last published. */
        terbit: { target_kelas_ids: string[]; setting_keamanan?: object }
      }>
    >
    /** Answers are kept under the bank's own letters, however the student saw them shuffled. */
    'cbt/peserta': Stored<Exam.ExamParticipant, 'siswa_id' | 'status' | Answers, { jadwal_ujian_id: string } & Sitting>
    'cbt/pengingat': { id: string } & Exam.NudgeMeta
    /** A login card, under its user name. */
    'cbt/kartu': { id: string; user_id: string; pin?: string }
  }
}
