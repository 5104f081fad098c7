import type { Doc } from '../engine/rows.ts'

declare module '../engine/kinds.ts' {
  interface Kinds {
    'correspondence/surat-keluar': Doc
    /** Its id says which letter it is held for. */
    'correspondence/held-number': { id: string; nomor_surat: string }
  }
}
