/*
 * Tells the store's types that a menu is a plain Doc.
 */
import type { Doc } from '../engine/rows.ts'

declare module '../engine/kinds.ts' {
  interface Kinds {
    menu: Doc
  }
}
