import type { AttendanceStatus, PermohonanIzin } from '../../../src/attendance/records/rules.ts'
import type { Stored } from '../../engine/rows.ts'
import type { SheetRow, SheetSession } from './sheets.ts'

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

declare module '../../engine/kinds.ts' {
  interface Kinds {
    'attendance/backfill': Backfill
    'attendance/staging': StagedSheet
    'kurikulum/wali-kelas/permohonan-izin': Stored<
      PermohonanIzin,
      'siswa_id' | 'status' | 'tipe_izin' | 'tanggal_mulai' | 'tanggal_selesai',
      { decided_at?: string }
    >
  }
}
