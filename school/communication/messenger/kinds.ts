import type { Attachment } from '../../../src/communication/messenger/rules.ts'

declare module '../../engine/kinds.ts' {
  interface Kinds {
    /** Its members are named, or are those of a class, of some posts, or of an audience. */
    'messenger/thread': {
      id: string
      type: 'DIRECT' | 'DISPOSISI' | 'GROUP'
      title?: string
      category?: string
      priority?: string
      is_confidential?: boolean
      member_ids: string[]
      kelas_id?: string
      posts?: string[]
      /** Whose parents write to the one member. */
      siswa_id?: string
      audience?: 'ALL' | 'STAFF' | 'STUDENTS'
    }
    'messenger/message': Record<'id' | 'thread_id' | 'sender_id' | 'content' | 'created_at', string> & {
      attachments?: Attachment[]
      is_system_event?: boolean
      /** Of what a class writes: when that was. */
      semester_id?: string
      /** Of a talk with parents: their child. What they write themselves has no sender's id. */
      siswa_id?: string
    }
    /** The last message of a thread that a user has seen. */
    'messenger/read': { id: string; message_id: string }
  }
}
