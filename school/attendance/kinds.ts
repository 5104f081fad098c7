import type { RawKbmSession } from '../../src/attendance/capture/rules.ts'
import type { GateDirection } from '../../src/attendance/gate/rules.ts'
import type { KejadianKhusus } from '../../src/attendance/monitoring/rules.ts'
import type { AttendanceDevice, GateAccessLog } from '../../src/attendance/security-desk/rules.ts'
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
  | 'catatan'
  | 'reminder_meta'
  | 'guru_catatan'
  | 'foto_kegiatan'
  | 'created_by_user_id'
>
type Kept = Pick<RawKbmSession, 'AbsenGuru' | 'ProgresMateri'> & {
  status: string
  semester_id: string
  is_new: boolean
}

/** A passage through the gate on a school day. A status set by hand takes the place of the arrival. */
type Tap = Record<'id' | 'orang_id' | 'tanggal' | 'device_id', string> & {
  arah: GateDirection
  /** `HADIR` or `TERLAMBAT`; by hand also `SAKIT`, `IZIN`, `DISPEN` and `ALPA`, which have no time. */
  status: string
  waktu: string | null
} & Optional<Record<'siswa_id' | 'kelas_id' | 'catatan' | 'petugas_id', string> & { is_manual: boolean }>

declare module '../engine/kinds.ts' {
  interface Kinds {
    'attendance/sesi-absensi': Stored<Session, never, Optional<Kept>>
    /** What was said of a lesson that nobody has opened, by its timetable row and date. */
    'attendance/sesi-catatan': { id: string; changes: Optional<Session> & Optional<Kept> }
    'attendance/kejadian-khusus': Stored<KejadianKhusus, 'tanggal' | 'jenis' | 'keterangan'>
    'attendance/absen-siswa': Doc
    'attendance/gerbang': Tap
    'attendance/devices': Stored<AttendanceDevice, 'device_id' | 'name'>
    'attendance/wajah': Record<'id' | 'siswa_id' | 'created_at', string> & {
      descriptor: number[]
      source?: string | null
    }
    'attendance/gerbang/log': GateAccessLog & { tanggal: string; waktu_akses: string }
  }
}
