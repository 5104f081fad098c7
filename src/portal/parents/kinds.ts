/** The parents' portal has an event connection of its own: the staff's events do not reach these. */
export const kinds = {
  'parent-me': [],
  'parent-notifications': [],
  'parent-history': [],
  'parent-recap': [],
  'parent-tracking': [],
  'parent-rapor': [],
  'parent-p5': [],
  'parent-chat-sessions': [],
  'parent-chat-messages': [],
} as const

declare module '@/core/cache' {
  interface Kinds {
    parent: typeof kinds
  }
}
