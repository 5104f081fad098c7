import type { Doc } from '../engine/rows.ts'

declare module '../engine/kinds.ts' {
  interface Kinds {
    'correspondence/surat-keluar': Doc
  }
}
