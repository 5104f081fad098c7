import type { PerangkatAjar, ReadingMaterialPreset } from '../../src/curriculum/documents/rules.ts'
import type { StrukturKurikulum } from '../../src/curriculum/management/rules.ts'
import type { Stored } from '../engine/rows.ts'

declare module '../engine/kinds.ts' {
  interface Kinds {
    'kurikulum/struktur': Stored<StrukturKurikulum, 'tahun_pelajaran_id' | 'tingkat' | 'mapel_id'>
    'kurikulum/perangkat': Stored<PerangkatAjar, 'guru_id'>
    'kurikulum/bahan-ajar/presets': Stored<ReadingMaterialPreset, 'judul_modul'>
  }
}
