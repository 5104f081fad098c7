import type { Guru } from '../../src/teachers/rules.ts'
import type { Doc, Optional, Stored } from '../engine/rows.ts'

type Duties = {
  is_piket_guru: boolean
  active_piket_count: number
  is_pembimbing_pkl: boolean
  active_pkl_count: number
}

declare module '../engine/kinds.ts' {
  interface Kinds {
    /** The e-mail address belongs to the account, the positions to the organisation structure. */
    'academic/guru': Stored<
      Omit<Guru, 'email' | 'active_positions'>,
      'nama_guru',
      Optional<{ user_id: string } & Duties>
    >
    'guru-dokumen': Doc
    berkas: Doc
    'kurikulum/guru-mapel': Doc
    'kurikulum/unit-pengajaran': Doc
  }
}
