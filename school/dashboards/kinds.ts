/*
 * Adds the record kinds that the dashboards store to the engine's `Kinds` interface by declaration
 * merging, so each record name fixes the shape of its rows.
 */
import type { JurnalWaliKelas } from '../../src/dashboards/homeroom/rules.ts'
import type { Stored } from '../engine/rows.ts'

/**
 * The second group may be absent or null, so readers have to allow for both.
 */
type Decree = Record<'id' | 'nama_guru' | 'nama_kelas' | 'created_at', string> &
  Partial<Record<'guru_id' | 'tahun_pelajaran' | 'nomor_sk' | 'tanggal_sk', string | null>> & {
    halaman_html?: { label?: string | null; html?: string | null }[]
  }

declare module '../engine/kinds.ts' {
  interface Kinds {
    'kurikulum/wali-kelas/jurnal': Stored<JurnalWaliKelas, 'kelas_id' | 'tanggal' | 'judul'>
    'reports/daily-briefing/group-target': Record<'id' | 'groupJid' | 'groupName', string>
    /** Shared, under the digest of its token. */
    'reports/daily-briefing/links': Record<'id' | 'school' | 'date', string> & { until: number }
    'kurikulum/wali-kelas/sk-arsip': Decree
  }
}
