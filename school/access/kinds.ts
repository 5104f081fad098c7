/*
 * Adds these record kinds to the engine's Kinds, typed as Doc.
 */
import type { Doc } from '../engine/rows.ts'

declare module '../engine/kinds.ts' {
  interface Kinds {
    user: Doc
    role: Doc
    login: Doc
    session: Doc
    ticket: Doc
    demo: Doc
    log: Doc
    jobdesk: Doc
  }
}
