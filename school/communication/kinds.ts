/*
 * Adds three notification kinds to the store's types, each a plain Doc.
 */
import type { Doc } from '../engine/rows.ts'

declare module '../engine/kinds.ts' {
  interface Kinds {
    'notifications/logs': Doc
    'notifications/preferences': Doc
    'notifications/subscriptions': Doc
  }
}
