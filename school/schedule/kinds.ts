import type { JadwalKbm, JadwalKegiatan, JadwalKegiatanPolicyBody } from '../../src/schedule/rules.ts'
import type { Stored } from '../engine/rows.ts'

declare module '../engine/kinds.ts' {
  interface Kinds {
    'kurikulum/jadwal-kbm': Stored<JadwalKbm, 'kelas_id' | 'hari' | 'slot_index'>
    'kesiswaan/jadwal-kegiatan': Stored<JadwalKegiatan, 'nama'>
    'kesiswaan/jadwal-kegiatan/policy': { id: string } & Omit<JadwalKegiatanPolicyBody, 'jadwal_kegiatan_ids'>
  }
}
