import type { RawKbmSession } from '../../src/attendance/capture/rules.ts'
import type { Doc, Optional, Stored } from '../engine/rows.ts'

/** Screens take a session in many spellings; the school keeps these. */
type Session = Pick<
  RawKbmSession,
  | 'tanggal'
  | 'waktu_mulai'
  | 'waktu_selesai'
  | 'slot_mulai'
  | 'slot_selesai'
  | 'jenis_kegiatan'
  | 'jadwal_kbm_id'
  | 'kelas_id'
  | 'mapel_id'
  | 'unit_pengajaran_id'
  | 'guru_id'
  | 'guru_status'
  | 'guru_pelaksana_id'
  | 'guru_pengganti_nama'
  | 'keterangan'
  | 'foto_kegiatan'
  | 'created_by_user_id'
>
type Kept = Pick<RawKbmSession, 'AbsenGuru' | 'ProgresMateri'> & {
  status: string
  semester_id: string
  is_new: boolean
}

declare module '../engine/kinds.ts' {
  interface Kinds {
    'attendance/sesi-absensi': Stored<Session, never, Optional<Kept>>
    'attendance/absen-siswa': Doc
    'attendance/gerbang': Doc
    'attendance/selfie-kegiatan': Doc
    'academic/jenis-kegiatan-master': Doc
  }
}
