import type { JadwalKbm, JadwalKegiatan } from '../../src/schedule/rules.ts'
import type { Optional, Stored } from '../engine/rows.ts'

declare module '../engine/kinds.ts' {
  interface Kinds {
    'kurikulum/jadwal-kbm': Stored<
      JadwalKbm,
      'kelas_id' | 'hari' | 'slot_index',
      { unit_pengajaran_id?: string | null }
    >
    'kesiswaan/jadwal-kegiatan': Stored<
      JadwalKegiatan,
      'nama',
      Optional<{ berlaku_mulai: string; berlaku_sampai: string }>
    >
  }
}
