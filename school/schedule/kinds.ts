import type { GuruTimeOffEntry } from '../../src/schedule/activities/rules.ts'
import type { KontrakKbm } from '../../src/schedule/exchange/contracts.ts'
import type { PeriodeOperasionalKbm } from '../../src/schedule/operational-periods/rules.ts'
import type { CeremonyWaConfig, PembinaUpacara } from '../../src/schedule/rosters/ceremonies.ts'
import type { JadwalKbm, JadwalKegiatan, JadwalKegiatanPolicyBody, LessonHourConfig } from '../../src/schedule/rules.ts'
import type { Stored } from '../engine/rows.ts'

/** How an activity was held before a day on which it was changed. */
type FormerActivity = { sampai: string } & {
  [
    Field in
      | 'hari'
      | 'waktu_mulai'
      | 'waktu_selesai'
      | 'target_semua_kelas'
      | 'target_kelas_ids'
      | 'aktif'
      | 'berlaku_mulai'
  ]?: JadwalKegiatan[Field] | null
}

type Rule = Omit<JadwalKegiatanPolicyBody, 'jadwal_kegiatan_ids'>

type Lesson = Stored<
  JadwalKbm,
  'kelas_id' | 'hari' | 'slot_index',
  {
    nama_ruangan?: string | null
    /** Since when it stands like this, by the school's clock: `2026-10-06T10:15`. */
    sejak?: string
  }
>

type Period = Stored<
  PeriodeOperasionalKbm,
  'nama' | 'tipe' | 'tanggal_mulai' | 'tanggal_selesai',
  {
    /** On which day each class was entered. */
    sejak?: Record<string, string>
  }
>

declare module '../engine/kinds.ts' {
  interface Kinds {
    'kurikulum/periode-kbm': Period
    /** What a period was for a class until it was deleted, switched off or no longer that class's. */
    'kurikulum/periode-kbm/lama': Period
    'kesiswaan/pembina-upacara': Stored<PembinaUpacara, 'tanggal' | 'guru_utama_id'>
    'kesiswaan/pembina-upacara/wa-config': Stored<CeremonyWaConfig>
    'kurikulum/jadwal-kbm': Lesson
    /** What a lesson was until it was changed or deleted. */
    'kurikulum/jadwal-kbm/lama': Pick<Lesson, 'id' | 'hari' | 'semester_id'> & { sampai: string; lesson: Lesson }
    /** The lesson hours and weekdays of school until the day that is the id; nothing where none were set. */
    'kurikulum/jam-kbm/lama': { id: string; hours: LessonHourConfig | null; days?: unknown }
    'academic/jadwal-kontrak-kbm': Stored<KontrakKbm, 'kelas_id', { asc_id?: string | null }>
    'kurikulum/guru-time-off': GuruTimeOffEntry & { id: string; guru_id: string }
    'kesiswaan/jadwal-kegiatan': Stored<JadwalKegiatan, 'nama', { sebelumnya?: FormerActivity[] }>
    'kesiswaan/jadwal-kegiatan/policy': { id: string; sebelumnya?: (Rule & { sampai: string })[] } & Rule
  }
}
