import type { HubinActivity } from '../../src/internship/desk/rules.ts'
import type { PklSanggah } from '../../src/internship/grading/exemption.ts'
import type { IndustryComponent } from '../../src/internship/grading/scores.ts'
import type { DeskripsiTp } from '../../src/internship/objectives/rules.ts'
import type { Mitra, MouEntry } from '../../src/internship/partners/rules.ts'
import type { HubinSettings } from '../../src/internship/settings/rules.ts'
import type { Doc, Optional, Stored } from '../engine/rows.ts'

export type Visit = { id: string; tanggal: string; [field: string]: unknown }

/** Grades and the claim against them are further fields of a placement. */
export type Placement = Doc & { siswa_id: string; mitra_id: string; tanggal_mulai: string; status: string } & Optional<{
    pembimbing_id: string
    tahun_pelajaran_id: string
    semester_id: string
    /** The class at the time of placing. */
    kelas_id: string
    tanggal_selesai: string
    /** How long it was to last, before somebody finished it. */
    rencana_selesai: string
    /** Days that had passed when they became part of it: nobody could check in on them. */
    hari_susulan: { dari: string; sampai: string }[]
    /** The first half of a transfer: it ends by itself after its last day. */
    ditutup_mutasi: boolean
    /** The second half: which placement it goes on from, and how long that was to last. */
    pindahan_dari: Pick<Placement, 'id' | 'tanggal_selesai'>
    is_flexible_location: boolean
    lat_override: number
    lon_override: number
    radius_override: number
    catatan_pkl: string
    kunjungan_json: Visit[]
    jurnal_json: { file_url: string; status: string; submitted_at?: string; catatan?: string }
    nilai_json: Record<string, unknown>
    pkl_sanggah: PklSanggah
    deskripsi_tp: string
    nomor_sertifikat: string
  }> &
  Optional<Record<IndustryComponent | 'nilai_akhir_pkl', number>>

export type InternDay = {
  /** `<placement>-<date>`: there is one a day. */
  id: string
  siswa_pkl_id: string
  siswa_id: string
  tanggal: string
  status: 'HADIR' | 'TERLAMBAT' | 'SAKIT' | 'IZIN'
  is_verified: boolean
} & Optional<{
  jam_masuk: string
  jam_pulang: string
  kegiatan: string
  keterangan: string
  image_url: string
  image_url_out: string
  is_outside_radius: boolean
  distance_meters: number
  address_snapshot: string
}>

declare module '../engine/kinds.ts' {
  interface Kinds {
    'hubin/mitra': Stored<Omit<Mitra, '_count'>, 'nama'>
    'hubin/mou': Stored<MouEntry, 'mou_nomor', { mitra_id: string }>
    /** One for each school year, under its id. */
    'hubin/settings': { id: string } & Optional<HubinSettings>
    'hubin/deskripsi-tp': Stored<DeskripsiTp, 'mitra_id' | 'deskripsi_tp'>
    'hubin/activity': HubinActivity
    'hubin/penempatan': Placement
    'hubin/absensi': InternDay
    /** Shared, since pictures are asked for without naming a school. */
    'hubin/foto': { id: string; school: string; user_id: string; name: string; type: string; content: string }
  }
}
