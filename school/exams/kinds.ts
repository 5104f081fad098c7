import type { Doc } from '../engine/rows.ts'

declare module '../engine/kinds.ts' {
  interface Kinds {
    'cbt/jadwal': Doc
    'cbt/kartu': Doc
    'cbt/bank-soal': Doc
  }
}
