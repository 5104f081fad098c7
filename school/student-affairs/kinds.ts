/*
 * Tells the store which shape the rows of each student affairs collection have; it holds types
 * only and does nothing at run time. It adds its collections to the engine's `Kinds` interface,
 * and the path of a collection is the key by which `Row` finds its type. Many shapes come from the
 * types under `src`, with fields added that the server keeps beside them, such as the author of an
 * entry.
 */
import type { JenisKegiatan } from '../../src/student-affairs/activity-types/rules.ts'
import type { KetarunaanSkema } from '../../src/student-affairs/cadet/scores.ts'
import type {
  Asesmen,
  BkAuditLog,
  HomeVisit,
  KasusBK,
  Konseling,
  Pemanggilan,
  Rujukan,
} from '../../src/student-affairs/counselling/cases.ts'
import type { ExitPermit } from '../../src/student-affairs/duty-desk/permits.ts'
import type { JadwalPiket, PiketNotifConfig } from '../../src/student-affairs/duty-roster/rules.ts'
import type {
  AchievementRecord,
  AchievementType,
  ViolationRecord,
  ViolationType,
} from '../../src/student-affairs/rules.ts'
import type { TeacherLeaveRequest } from '../../src/student-affairs/teacher-leave/rules.ts'
import type { Optional, Stored } from '../engine/rows.ts'

/** The account that wrote it. */
type Author = Optional<{ petugas_id: string }>
/**
 * Shared by the six counselling collections that hold entries. The deletion fields let a row say
 * when and by whom it was deleted while it is still there. The audit log goes without them and
 * names its `user_id` instead.
 */
type Counselled = Author & Optional<{ created_at: string; deleted_at: string; deleted_by: string }>

/**
 * This extends the module instead of declaring a new one because the file has imports of its own,
 * and it works because `Kinds` is an interface: a type alias could not be added to.
 */
declare module '../engine/kinds.ts' {
  // A key that another declaration of `Kinds` also has must carry the identical type there, or the
  // compiler refuses it.
  interface Kinds {
    'kesiswaan/piket': Stored<
      ExitPermit,
      'tipe_izin' | 'alasan' | 'status' | 'jam_keluar',
      { siswa_id: string; tanggal: string; guru_piket_id: string | null }
    >
    'kurikulum/jadwal-piket': Stored<JadwalPiket, 'guru_id' | 'hari'>
    'piket/notif-config': Stored<PiketNotifConfig>
    'piket/guru-izin': Stored<
      TeacherLeaveRequest,
      'guru_id' | 'tipe_izin' | 'tanggal_mulai' | 'tanggal_selesai' | 'status',
      { decided_at?: string }
    >
    'kesiswaan/pelanggaran': Stored<
      ViolationRecord,
      'siswa_id' | 'jenis_pelanggaran' | 'poin' | 'tanggal',
      /** When the late student taps at the gate. */
      Author & Optional<{ waktu: string }>
    >
    'kesiswaan/jenis-pelanggaran': ViolationType
    'kesiswaan/prestasi': Stored<
      AchievementRecord,
      'siswa_id' | 'nama_prestasi' | 'poin' | 'tanggal',
      Author & Optional<{ kategori: string }>
    >
    'kesiswaan/jenis-prestasi': AchievementType
    'bpbk/cases': Stored<
      KasusBK,
      'siswa_id' | 'judul' | 'status' | 'visibility' | 'tanggal_kasus',
      Counselled & Optional<{ closed_by: string }>
    >
    'bpbk/konseling': Stored<Konseling, 'siswa_id' | 'tanggal' | 'masalah' | 'visibility', Counselled>
    'bpbk/pemanggilan': Stored<Pemanggilan, 'siswa_id' | 'alasan' | 'tanggal_pemanggilan' | 'status', Counselled>
    'bpbk/home-visit': Stored<HomeVisit, 'siswa_id' | 'tanggal' | 'alasan', Counselled>
    'bpbk/asesmen': Stored<Asesmen, 'siswa_id' | 'tanggal' | 'nama_asesmen', Counselled>
    'bpbk/rujukan': Stored<Rujukan, 'kasus_bk_id' | 'pihak_rujukan' | 'tanggal_rujukan', Counselled>
    'bpbk/audit-logs': Stored<BkAuditLog, 'action' | 'entity' | 'entity_id' | 'created_at', { user_id: string }>
    /** Somebody at one meeting of an activity. */
    'attendance/absen-kegiatan': Record<'id' | 'sesi_id' | 'orang_id' | 'status', string> & {
      /**
       * Students and teachers share this collection, so this field says whose id `orang_id` is.
       */
      tipe: 'SISWA' | 'GURU'
    } & Optional<Record<'waktu_tap' | 'catatan' | 'foto_bukti', string>>
    /** Who has left a club stays in its lists of the semesters before. */
    'attendance/anggota-kegiatan-eskul': Record<'id' | 'siswa_id' | 'jenis_kegiatan_id', string> &
      Optional<Record<'sejak' | 'sampai', string>>
    'kesiswaan/skema-ketarunaan': KetarunaanSkema & { id: string }
    'kesiswaan/nilai-ketarunaan': Record<'id' | 'siswa_id', string> &
      Record<`nilai_${'samapta' | 'pbb' | 'disiplin' | 'mental'}`, number> &
      Optional<{ deskripsi_rapor: string }>
    /** A class's semester that is locked, with the weights of that day and the reasons of later corrections. */
    'kesiswaan/arsip-ketarunaan': {
      /**
       * No other field names the class or the semester, so the id has to tell them.
       */
      id: string
      /**
       * The scheme itself is held here, not a reference to one, so a later change to the scheme in
       * force leaves it alone.
       */
      skema: KetarunaanSkema
      /**
       * Required, so an archive without corrections carries an empty list.
       */
      koreksi: { oleh: string; alasan: string; pada: string }[]
      /** Unlocked again: only the reasons still count. */
      dibuka?: boolean
    }
    'academic/jenis-kegiatan-master': Stored<JenisKegiatan, 'nama'>
  }
}
