/*
 * Adds the school's academic and curriculum record kinds to the engine's own list of kinds, purely
 * as types. The imports make this a module, so the declaration below merges with the engine's
 * interface instead of replacing it.
 */
import type { Kelas } from '../../src/academic/classes/rules.ts'
import type { Jurusan, ProgramKeahlian } from '../../src/academic/majors/rules.ts'
import type { Semester, TahunPelajaran } from '../../src/academic/periods/rules.ts'
import type { Mapel } from '../../src/academic/subjects/rules.ts'
import type { Doc, Stored } from '../engine/rows.ts'

declare module '../engine/kinds.ts' {
  // The keys are the same strings that are passed to the record store, so a renamed key must
  // change there too. Kinds given as Doc have no field types of their own here, and a stored class
  // leaves out its number of pupils.
  interface Kinds {
    'academic/tahun-pelajaran': Stored<TahunPelajaran, 'tahun' | 'is_active'>
    'academic/semester': Stored<
      Semester,
      'nama_semester' | 'tahun_pelajaran_id' | 'is_active',
      /** The day on which it was last put to work, which may lie before its first. */
      { begun_on?: string }
    >
    'academic/program-keahlian': Stored<ProgramKeahlian, 'nama'>
    'academic/jurusan': Stored<Jurusan, 'nama'>
    'academic/kelas': Stored<
      Omit<Kelas, 'jumlah_siswa'>,
      'nama_kelas',
      /** Since which day an inactive class has been closed. */
      { closed_on?: string }
    >
    'academic/mapel': Stored<Mapel, 'nama_mapel'>
    'academic/jurusan/presets': Doc
    'academic/jurusan/presets/jurusans': Doc
    'academic/mapel/presets': Doc
    'academic/struktur-organisasi': Doc
    'academic/struktur-anggota': Doc
    'kurikulum/kalender': Doc
    'kurikulum/kalender/presets': Doc
    'kurikulum/perangkat/topik-presets': Doc
    'reference/wilayah': Doc
  }
}
