import type { P5NilaiSiswa, P5Projek } from '../../src/grades/p5/rules.ts'
import type {
  KnownAbsences,
  RaporSummaryInput,
  RaporYearSettings,
  SheetKey,
  SumatifSlot,
} from '../../src/grades/rules.ts'
import type { RaporStagingSheet } from '../../src/grades/sheet-import/records.ts'
import type { Optional, Stored } from '../engine/rows.ts'

declare module '../engine/kinds.ts' {
  interface Kinds {
    /** Only what somebody wrote: `gradeOf` also knows the grades that are worked out. */
    'rapor/nilai': SheetKey &
      Record<'id' | 'siswa_id' | 'deskripsi_cp', string> &
      Record<SumatifSlot | 'nilai_rapor_final', number | null> & { catatan_remedial?: string }
    'rapor/ringkasan': Omit<RaporSummaryInput, keyof KnownAbsences> &
      KnownAbsences & {
        id: string
        /** What a grade sheet has entered here. Whatever differs from it was typed. */
        dari_lembar?: KnownAbsences & { catatan_wali: string | null }
      }
    /** Its id is the school year's. */
    'rapor/pengaturan': { id: string } & Optional<
      Omit<RaporYearSettings, 'tahun_pelajaran_id' | 'tahun_ajaran' | 'is_active' | 'is_configured'>
    >
    'rapor/eskul': Record<'id' | 'siswa_id' | 'jenis_kegiatan_id' | 'tahun_pelajaran_id' | 'semester_id', string> & {
      predikat: string
      keterangan: string | null
    }
    /** Its rows are read from its link again whenever they are needed. */
    'rapor/staging': RaporStagingSheet & { kelas_id: string | null }
    'rapor/p5/projek': Stored<Omit<P5Projek, 'tim' | 'tema'>, 'judul' | 'tahun_pelajaran_id'>
    'rapor/p5/fasilitator': { id: string; projek_id: string; guru_id: string; kelas_ids: string[] }
    'rapor/p5/nilai': Stored<P5NilaiSiswa, 'siswa_id' | 'dimensi' | 'kualifikasi', { projek_id: string }>
  }
}
