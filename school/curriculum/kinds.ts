/*
 * Tells the type system what rows the curriculum keeps under each kind, so that `Row` and the
 * store's calls can derive a row's shape from its key. It holds types alone and does nothing at
 * run time.
 */
import type { KospConfig } from '../../src/curriculum/kosp/rules.ts'
import type { ModuleMeeting } from '../../src/curriculum/modules/rules.ts'
import type { Atp, AtpTemplate } from '../../src/curriculum/planning/rules.ts'
import type { LibraryTemplate, PerangkatAjar, ReadingMaterialPreset } from '../../src/curriculum/rules.ts'
import type { StrukturKurikulum, StandardReference } from '../../src/curriculum/structure/rules.ts'
import type { SupervisiRecord } from '../../src/curriculum/supervision/rules.ts'
import type { Stored } from '../engine/rows.ts'

/**
 * Because of the imports above, this extends the engine's module instead of declaring a new one.
 * The path must keep pointing at the file that declares `Kinds`, or the entries no longer merge.
 */
declare module '../engine/kinds.ts' {
  interface Kinds {
    'kurikulum/kosp-config': { id: string } & KospConfig
    'kurikulum/atp': Stored<Atp, 'guru_id' | 'mapel_id' | 'fase', Pick<Atp, 'TujuanPembelajaran'>>
    'kurikulum/atp-templates': AtpTemplate
    'kurikulum/supervisi': Stored<SupervisiRecord, 'guru_id' | 'tanggal' | 'mapel'>
    'kurikulum/struktur/standards': StandardReference
    'kurikulum/struktur': Stored<StrukturKurikulum, 'tahun_pelajaran_id' | 'tingkat' | 'mapel_id'>
    'kurikulum/perangkat': Stored<
      PerangkatAjar,
      'guru_id',
      { reviewer_name?: string | null; file_id?: string; konten?: ModuleMeeting[] }
    >
    'kurikulum/perangkat/files': { id: string; name: string; type: string; content: string }
    'kurikulum/perangkat/library': LibraryTemplate
    'kurikulum/bahan-ajar/presets': Stored<ReadingMaterialPreset, 'judul_modul'>
  }
}
