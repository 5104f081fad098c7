import type { Doc } from '../engine/rows.ts'

declare module '../engine/kinds.ts' {
  interface Kinds {
    tenant: Doc
    setting: Doc
    upload: Doc
    'support/tickets': Doc
  }
}
