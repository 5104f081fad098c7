import type { UkkResult } from '../../src/internship/competency-exam/rules.ts'
import type {
  Lamaran,
  LamaranTimelineEntry,
  Lowongan,
  TefaOrder,
  TracerStudyEntry,
} from '../../src/internship/job-board/rules.ts'
import type { Doc, Stored } from '../engine/rows.ts'

/** What a major keeps for one school year's exam. */
type OfExam = Doc & { jurusan_id: string; tahun_ajaran: string }

declare module '../engine/kinds.ts' {
  interface Kinds {
    'hubin/bkk/lowongan': Stored<
      Lowongan,
      'judul_posisi' | 'perusahaan_nama' | 'tanggal_tutup' | 'status',
      { created_at?: string }
    >
    'hubin/bkk/lamaran': Stored<
      Lamaran,
      'lowongan_id' | 'status_seleksi',
      { siswa_id: string; riwayat: LamaranTimelineEntry[] }
    >
    /** A graduate sits in no class: `kelas_id` is the last one. */
    'hubin/tracer': Stored<
      TracerStudyEntry,
      'tahun_lulus' | 'status_alumni',
      { siswa_id: string; kelas_id?: string | null }
    >
    'hubin/tefa': Stored<Omit<TefaOrder, 'mitra_nama'>, 'nama_proyek' | 'status_proyek'>
    /** Class and major are those of the day of the exam. */
    'rapor/ukk/hasil': Stored<
      UkkResult,
      'siswa_id' | 'predikat' | 'nomor_sertifikat' | 'tanggal_terbit',
      Record<'kelas_id' | 'jurusan_id', string | null | undefined>
    >
    'rapor/ukk/pengaturan': OfExam
    'rapor/ukk/jadwal': OfExam
    'rapor/ukk/berita-acara': OfExam
    'rapor/ukk/rab': OfExam
  }
}
