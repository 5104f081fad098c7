/*
 * Holds the data shapes of the chat and the pure functions that turn them into labels, requests
 * and notices. `threadKind` sorts a thread first, and its chip and preview build on that answer.
 * Members and senders are both brought to one `MemberSummary`, which the cards and calls use.
 * Nothing here keeps state or sends anything, so the tests call it directly.
 */
import { firstLetters, roleText, type RoleLabel } from '@/communication/media/rules'
import { formatDecimal } from '@/core/format'

/** Parents write from a portal of their own and have no account: their `user_id` is empty. */
export type MemberSummary = { user_id: string; name: string; role: string; avatar?: string | null }
/**
 * Here the role is still a label that `roleText` translates, and it may be missing; in
 * `MemberSummary` it is finished text.
 */
export type Member = Omit<MemberSummary, 'role'> & { role?: RoleLabel; role_label?: string }

export type MemberProfile = {
  user?: Member & Partial<Record<'kelas' | 'nis' | 'nisn' | 'nip' | 'no_hp' | 'email', string | null>>
  waliKelas?: { name: string } & Partial<Record<'avatar' | 'nip' | 'jabatan' | 'no_hp', string | null>>
}

export type MessengerThread = {
  id: string
  type: 'DIRECT' | 'DISPOSISI' | 'GROUP'
  title: string
  avatar?: string | null
  category?: string
  priority?: string
  is_confidential?: boolean
  /** Most people only read a broadcast. */
  can_reply?: boolean
  otherUser?: Member
  participants?: Member[]
  context_ref?: { isBroadcast?: boolean; isAutoGroup?: boolean; groupScope?: string; memberCount?: number }
  last_message?: string
  lastMessage?: { content?: string; created_at?: string; sender_name?: string }
  last_message_at?: string
  updated_at?: string
  isUnread?: boolean
}

export type Attachment = { type: string; url: string; name?: string; size?: number; duration?: number }

export type MessengerMessage = {
  id: string
  thread_id: string
  sender_id?: string
  sender_name?: string
  sender_role?: RoleLabel
  sender_avatar?: string | null
  content: string
  created_at?: string
  is_me?: boolean
  is_system_event?: boolean
  attachments: Attachment[]
}

/**
 * The id, thread and sender are left out: the thread is named in the call that sends it.
 */
export type NewMessage = Pick<MessengerMessage, 'content' | 'attachments'>

export type NewThread = {
  type: 'DIRECT' | 'DISPOSISI'
  title?: string
  category: string
  priority?: string
  targetUserIds: string[]
  initialMessage?: string
  isConfidential?: boolean
}

export type Broadcast = { title: string; message: string; audience: string }

export const CATEGORIES = {
  UMUM: 'Umum',
  KURIKULUM: 'Kurikulum',
  KESISWAAN: 'Kesiswaan',
  BK: 'Bimbingan Konseling',
  SARPRAS: 'Sarana Prasarana',
}
export const PRIORITIES = { NORMAL: 'Biasa', PENTING: 'Penting', MENDESAK: 'Mendesak' }
export const AUDIENCES = { ALL: 'Seluruh warga sekolah', STAFF: 'Guru dan staf', STUDENTS: 'Siswa' }

export const VOICE_NOTE = 'AUDIO_VOICE_NOTE'
export const VOICE_CAPTION = '🎙️ Pesan Suara (Voice Note)'
/** Lists and the floating window show text only, so a message always has some. */
export const captionOf = ({ type, name }: Attachment) => (type === VOICE_NOTE ? VOICE_CAPTION : `📎 ${name}`)
/**
 * Compares only the beginning, so a caption with other words after it counts as well.
 */
export const isVoiceCaption = (content: string) => content.startsWith('🎙️ Pesan Suara')

type ThreadKind = 'broadcast' | 'class' | 'division' | 'members'

/**
 * The order of the checks matters: a broadcast may also be a group and must be caught before the
 * group rules.
 */
export function threadKind({ type, title, context_ref }: MessengerThread): ThreadKind {
  // Either sign is enough, so a title that begins with 📢 makes any type of thread a broadcast.
  if (context_ref?.isBroadcast || title.startsWith('📢')) return 'broadcast'
  // A `DIRECT` or `DISPOSISI` thread is between members unless it is marked as an automatic group.
  if (type !== 'GROUP' && !context_ref?.isAutoGroup) return 'members'
  // Any scope other than `KELAS`, even a missing one, counts as a division.
  return context_ref?.groupScope === 'KELAS' ? 'class' : 'division'
}

export function threadChip(thread: MessengerThread) {
  const kind = threadKind(thread)
  if (kind === 'broadcast') return 'SIARAN'
  // The translated role comes first, then the ready-made label, and an empty chip if neither is
  // known.
  if (kind === 'members') return roleText(thread.otherUser?.role) || thread.otherUser?.role_label || ''
  // `??` keeps a `memberCount` of 0 and does not go on to count the participants.
  const count = thread.context_ref?.memberCount ?? thread.participants?.length ?? 0
  // A class of 32 gives "KELAS • 32"; with a count of 0 the number and its dot are left out.
  return (kind === 'class' ? 'KELAS' : 'DIVISI') + (count ? ` • ${count}` : '')
}

export function threadPreview(thread: MessengerThread) {
  // `||` also passes over empty texts, so the preview is never blank.
  const text = thread.last_message || thread.lastMessage?.content || 'Klik untuk membuka percakapan'
  // Yields `false` for other kinds of thread, and the name is then left out. A broadcast reads
  // like "Administrator: Rapat".
  const sender = threadKind(thread) === 'broadcast' && thread.lastMessage?.sender_name
  return sender ? `${sender}: ${text}` : text
}

/**
 * The time of the last message comes before that of the thread's own update. It is undefined for a
 * thread that has none of them.
 */
export const lastActivity = (thread: MessengerThread) =>
  thread.last_message_at || thread.lastMessage?.created_at || thread.updated_at

/**
 * Removes one prefix, in capitals or not, so that a group is not shown by the letters of "Grp".
 */
export const chatInitials = (name?: string) => firstLetters((name ?? '').replace(/^(Grp\.|📢)\s*/i, '').trim()) || 'CH'

/**
 * The size is in bytes: 1536 becomes 1.5 before formatting. A size of 0 is treated like an unknown
 * one.
 */
export const attachmentSize = (size?: number) => (size ? `${formatDecimal(size / 1024)} KB` : 'PDF / Dokumen')

export const summaryOf = ({ user_id, name, role, avatar }: Member): MemberSummary => ({
  user_id,
  name,
  role: roleText(role),
  avatar,
})

/**
 * A message without a sender id gives nothing, so there is no member to show or to call.
 */
export const senderOf = ({ sender_id, sender_name, sender_role, sender_avatar }: MessengerMessage) =>
  sender_id
    ? summaryOf({ user_id: sender_id, name: sender_name || 'Pengguna', role: sender_role, avatar: sender_avatar })
    : undefined

type ThreadDraft = Record<'title' | 'category' | 'priority' | 'message', string> & {
  targetUserIds: string[]
  isConfidential: boolean
}

/**
 * A private chat drops the title, and a blank first message becomes undefined instead of an empty
 * text. Confidentiality is decided again here: a tick set under `BK` has no effect once the
 * category is changed.
 */
export const newThreadRequest = (type: NewThread['type'], draft: ThreadDraft): NewThread => ({
  type,
  title: type === 'DISPOSISI' ? draft.title.trim() : undefined,
  category: draft.category,
  priority: draft.priority,
  targetUserIds: draft.targetUserIds,
  initialMessage: draft.message.trim() || undefined,
  isConfidential: type === 'DISPOSISI' && draft.category === 'BK' && draft.isConfidential,
})

/** What the school announces of a new message or broadcast. */
export type Arrival = Partial<Record<'threadId' | 'senderId' | 'title' | 'senderName' | 'audienceLabel', string>> & {
  message?: Partial<MessengerMessage>
}

export type ArrivalNotice = {
  threadId?: string
  title: string
  senderName: string
  content: string
  isBroadcast: boolean
}

/**
 * The thread may be named on the arrival itself or only inside its message.
 */
export const threadOfArrival = ({ threadId, message }: Arrival) => threadId || message?.thread_id

/** Nothing for what the user has written, on whatever device. */
export function noticeOf(arrival: Arrival, isBroadcast: boolean, userId: string): ArrivalNotice | undefined {
  const { title, senderName, audienceLabel, message } = arrival
  const senderId = arrival.senderId || message?.sender_id
  // Without a sender it cannot be told whether the user wrote it, so no notice is raised then
  // either.
  if (!senderId || senderId === userId) return undefined
  const name = message?.sender_name
  return {
    threadId: threadOfArrival(arrival),
    content: message?.content ?? '',
    isBroadcast: isBroadcast || !!audienceLabel,
    title: title || (isBroadcast ? '📢 Siaran Pengumuman Sekolah' : name || 'Pesan Baru Masuk'),
    senderName: isBroadcast ? senderName || name || 'Administrator' : name || 'Pengguna',
  }
}

/** What the floating window shows: the list, unless a thread or a support ticket is named. */
export type Shown = { threadId?: string; ticketId?: string }
