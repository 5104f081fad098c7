import type { Doc } from '../../engine/rows.ts'

declare module '../../engine/kinds.ts' {
  interface Kinds {
    /** The room that a user is in, or was in last. Its id is the user's. */
    'meeting/seat': {
      id: string
      room_id: string
      connection: string
      name: string
      role: string
      joined_at: number
      /** When the talk began that the user has joined. */
      meeting: number
      left_at: number | null
    }
    'meeting/chat': Record<
      'id' | 'room_id' | 'sender_id' | 'sender_name' | 'sender_role' | 'message' | 'created_at',
      string
    >
    'meeting/notulen': Doc
    /** A call that rings or runs, with the pages that hold its two ends. */
    call: { id: string; caller_id: string; callee_id: string; caller_page: string; callee_page: string | null }
  }
}
