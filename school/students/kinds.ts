import type { PlenoDecision } from '../../src/students/plenary/rules.ts'
import type { Siswa } from '../../src/students/rules.ts'
import type { MutasiRegisterEntry } from '../../src/students/transfers/rules.ts'
import type { Doc, Optional, Stored } from '../engine/rows.ts'

/** A change of a student's standing, perhaps with the paper that proves it. A planned one waits for its day. */
type StatusChange = Record<'id' | 'siswa_id' | 'status' | 'tanggal' | 'user_name', string> &
  Optional<Record<'keterangan' | 'lampiran_id' | 'judged_in', string> & { is_planned: boolean }>

/** A paper that staff have put to a student's record. Unlike the student's own documents, it is theirs to keep. */
type Attachment = Record<
  'id' | 'siswa_id' | 'judul' | 'kategori' | 'file_name' | 'mime_type' | 'created_at' | 'user_id' | 'user_name',
  string
>

type NationalStudent = Record<
  'id' | 'nama' | 'nisn' | 'nipd' | 'nik' | 'nama_rombel' | 'jenis_kelamin' | 'tempat_lahir' | 'tanggal_lahir',
  string
>

/** In which class a student sat until he changed it on this day. */
type FormerClass = { kelas_id: string; sampai: string }
/** Was at another school between these days. */
type Absence = { dari: string; sampai: string }

declare module '../engine/kinds.ts' {
  interface Kinds {
    'academic/siswa': Stored<
      Siswa,
      'nama_siswa' | 'status',
      { kelas_sebelumnya?: FormerClass[]; pernah_keluar?: Absence[] }
    >
    /** In which class a student sat in a semester. */
    'academic/siswa-akademik': Record<
      'id' | 'siswa_id' | 'kelas_id' | 'semester_id' | 'tahun_pelajaran_id' | 'status',
      string
    >
    'siswa-dokumen': Doc
    /** The national data system's students, as they were last taken over. */
    'dapodik/staging': NationalStudent
    /** What its web service would answer. */
    'dapodik/source': NationalStudent
    'dapodik/config': { id: string } & Optional<Record<'host' | 'npsn' | 'pulled_at', string> & { has_token: boolean }>
    'correspondence/mutasi': MutasiRegisterEntry &
      Record<'siswa_id' | 'tanggal_surat', string> &
      Optional<Record<'no_rekomendasi_dinas' | 'keterangan_tambahan', string>>
    'academic/pleno/sessions': Record<'id' | 'title' | 'status' | 'tahun_pelajaran_id' | 'semester_id', string> &
      Optional<
        Record<'date' | 'start_time' | 'location' | 'nomor_bap' | 'closing_notes', string> & { quorum_target: number }
      >
    'pleno/candidates': Record<'id' | 'session_id' | 'siswa_id' | 'kelas_id' | 'triage_zone', string> & {
      reasons: string[]
      is_hanging_status: boolean
      decision?: PlenoDecision
      /** Whose year has ended already: this meeting may have it end otherwise. */
      is_heard_again?: boolean
    }
    'pleno/attendance': Doc
    'pleno/minutes': Doc
    'siswa-lampiran': Attachment
    'siswa-status': StatusChange
    /** Shared by all schools, since a parent's link names none. The id is the token's digest. */
    'parent-token': { id: string; school: string; siswa_id: string; until: number } & Partial<{
      siblings: string[]
      phone: string
      /** Whom the sender of the link looks after, too. */
      vouched: string[]
    }>
  }
}
