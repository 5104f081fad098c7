import type { Siswa } from '../../src/students/rules.ts'
import type { Doc, Optional, Stored } from '../engine/rows.ts'

/** A change of a student's standing, perhaps with the paper that proves it. */
type StatusChange = Record<'id' | 'siswa_id' | 'status' | 'tanggal' | 'user_name', string> &
  Optional<Record<'keterangan' | 'lampiran_id', string>>

/** A paper that staff have put to a student's record. Unlike the student's own documents, it is theirs to keep. */
type Attachment = Record<
  'id' | 'siswa_id' | 'judul' | 'kategori' | 'file_name' | 'mime_type' | 'created_at' | 'user_id' | 'user_name',
  string
>

declare module '../engine/kinds.ts' {
  interface Kinds {
    'academic/siswa': Stored<Siswa, 'nama_siswa' | 'status'>
    /** In which class a student sat in a semester. */
    'academic/siswa-akademik': Record<
      'id' | 'siswa_id' | 'kelas_id' | 'semester_id' | 'tahun_pelajaran_id' | 'status',
      string
    >
    'siswa-dokumen': Doc
    /** The national data system's students, as they were last taken over. */
    'dapodik/staging': Record<'id' | 'siswa_id' | 'nama' | 'nisn' | 'nipd' | 'nama_rombel', string>
    'siswa-lampiran': Attachment
    'siswa-status': StatusChange
    /** Shared by all schools, since a parent's link names none. The id is the token's digest. */
    'parent-token': { id: string; school: string; siswa_id: string; until: number }
  }
}
