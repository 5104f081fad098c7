import type { GateDirection } from '../../src/attendance/gate/rules.ts'
import type { RawKbmSession } from '../../src/attendance/lesson/rules.ts'
import type { KejadianKhusus } from '../../src/attendance/monitoring/rules.ts'
import type { AttendanceStatus, PermohonanIzin } from '../../src/attendance/rules.ts'
import type { AttendanceDevice, GateAccessLog } from '../../src/attendance/security-desk/rules.ts'
import type { Doc, Optional, Stored } from '../engine/rows.ts'
import type { SheetRow, SheetSession } from './sheet-import/sheets.ts'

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
  | 'is_adhoc'
>
type Kept = Pick<RawKbmSession, 'AbsenGuru' | 'ProgresMateri'> & {
  status: string
  semester_id: string
  is_new: boolean
  created_at: string
}

/** A passage through the gate on a school day. A status set by hand takes the place of the arrival. */
type Tap = Record<'id' | 'orang_id' | 'tanggal' | 'device_id', string> & {
  arah: GateDirection
  /** `HADIR` or `TERLAMBAT`; by hand also `SAKIT`, `IZIN`, `DISPEN` and `ALPA`, which have no time. */
  status: string
  waktu: string | null
} & Optional<Record<'siswa_id' | 'kelas_id' | 'catatan' | 'petugas_id', string> & { is_manual: boolean }>

/** Attendance that was entered afterwards. */
type Backfill = Record<'id' | 'siswa_id' | 'kelas_id' | 'tanggal', string> & {
  /** `HARI` is the whole day, `KBM` the lessons of `mapel_id`; the others are the morning's and afternoon's activity. */
  sesi: 'HARI' | 'KBM' | 'PAGI' | 'SORE'
  status: AttendanceStatus
  mapel_id?: string | null
  jenis_kegiatan?: string | null
  catatan?: string | null
  /** The staged sheet that wrote it. */
  sumber?: string
  entered_at?: string
}

type StagedSheet = Record<'id' | 'sheet_name' | 'nama_kelas', string> & {
  kelas_id: string | null
  programKeahlian?: string
  tahun_pelajaran_id?: string
  status: 'READY' | 'SYNCED' | 'ERROR'
  last_synced_at?: string
  sessions: SheetSession[]
  rows: SheetRow[]
}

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
    'attendance/backfill': Backfill
    'attendance/staging': StagedSheet
    'kurikulum/wali-kelas/permohonan-izin': Stored<
      PermohonanIzin,
      'siswa_id' | 'status' | 'tipe_izin' | 'tanggal_mulai' | 'tanggal_selesai',
      { decided_at?: string }
    >
  }
}
