/*
 * Holds the rules for chat lines and turns a finished meeting into minutes. Live lines and stored
 * lines have different shapes, and `withHistory` converts the stored ones and merges them with the
 * notices on screen. Notices are told apart by their role and left out of both forms of the
 * minutes: the record for the server and the text file for the user. Nothing is sent or saved
 * here, and the arguments are left unchanged.
 */
import { roleText, type RoleLabel } from '@/communication/media/rules'
import { formatJam } from '@/core/dates'
import { dayText, getTenantToday } from '@/core/time'

import { LOCAL, type MeetingParticipant, type MeetingUser } from './rules'

export type MeetingChatMessage = { senderId?: string; sender: string; role?: RoleLabel; text: string; time: string }
export type StoredLine = {
  sender_id?: string
  sender_name?: string
  sender_role?: RoleLabel
  message: string
  created_at?: string
}

const SYSTEM = { sender: 'Sistem Kelvora', role: 'Sistem' }

export const timeNow = () => formatJam(new Date())
const isNotice = ({ role }: MeetingChatMessage) => role === SYSTEM.role
/**
 * Wider than `isNotice`: it also catches a line that carries the system's name under another role.
 */
export const looksLikeNotice = (message: MeetingChatMessage) => isNotice(message) || message.sender === SYSTEM.sender
export const spoken = (chat: MeetingChatMessage[]) => chat.filter((message) => !isNotice(message))
export const ownName = (user: MeetingUser) => user?.full_name || 'Saya'

export const greeting = (roomTitle: string): MeetingChatMessage => ({
  ...SYSTEM,
  text: `Selamat datang di ruang rapat virtual: ${roomTitle}. Semua aktivitas percakapan tersimpan otomatis di database sekolah.`,
  time: timeNow(),
})

/**
 * A line is the user's own by the local id, by the user's id or by name. The `!!senderId` guard
 * keeps a line without an id from matching a user who has none either.
 */
export const isOwn = ({ senderId, sender }: MeetingChatMessage, user: MeetingUser) =>
  senderId === LOCAL || (!!senderId && senderId === user?.id) || sender === ownName(user)

export function senderName({ senderId, sender }: MeetingChatMessage, participants: MeetingParticipant[]) {
  // "Peserta" is a general word and not a name, so the participant list is asked first. Someone
  // who is not in it stays "Peserta", and a line with no sender becomes "Peserta Rapat".
  if (sender && sender !== 'Peserta') return sender
  return participants.find(({ id }) => id === senderId)?.name || sender || 'Peserta Rapat'
}

/** What the server has kept takes the place of all but the notices. */
export function withHistory(chat: MeetingChatMessage[], history: StoredLine[]) {
  // A `Map` keeps the order of insertion, so the lines stay in the order of the history.
  const lines = new Map<string, MeetingChatMessage>()
  for (const { sender_id, sender_name, sender_role, message, created_at } of history) {
    const time = created_at ? formatJam(created_at) : timeNow()
    // The same sender, text and formatted time count as one line, and the first is kept. Encoding
    // the three as an array stops their contents from running into each other.
    const key = JSON.stringify([sender_id, message, time])
    if (lines.has(key)) continue
    lines.set(key, {
      senderId: sender_id,
      sender: sender_name || 'Peserta Rapat',
      role: sender_role,
      text: message,
      time,
    })
  }
  // The notices go ahead of the whole history, whatever their time.
  return [...chat.filter(isNotice), ...lines.values()]
}

export type Minutes = {
  roomId: string
  roomTitle: string
  user: MeetingUser
  seconds: number
  participants: MeetingParticipant[]
  chat: MeetingChatMessage[]
}

/** As the server keeps them. */
export const minutesRecord = ({ roomId, roomTitle, user, seconds, participants, chat }: Minutes) => ({
  roomId,
  roomTitle,
  hostName: user?.full_name || 'Host',
  hostId: user?.id,
  tanggal: getTenantToday(),
  durasi: seconds,
  totalPeserta: participants.length,
  peserta: participants.map(({ id, name, role }) => ({ id, nama: name, peran: role })),
  percakapan: spoken(chat).map(({ sender, role, text, time }) => ({
    pengirim: sender,
    peran: role || 'Peserta',
    pesan: text,
    waktu: time,
  })),
  ringkasan: `Rapat ${roomTitle} selesai dengan ${participants.length} peserta.`,
})

/**
 * `isSaved` changes only the status line; the caller has to know the outcome of saving before it
 * builds the file.
 */
export function minutesFile({ roomId, roomTitle, user, seconds, participants, chat }: Minutes, isSaved: boolean) {
  const rule = '='.repeat(56)
  // The keys are printed as labels in this order. The longest have 13 characters, so padding to 14
  // lines up the colons. A duration of 150 seconds reads "2 menit 30 detik".
  const facts = {
    'Judul Rapat': roomTitle,
    'Room ID': roomId,
    Tanggal: dayText(),
    Penyelenggara: user?.full_name || 'Host',
    'Durasi Rapat': `${Math.floor(seconds / 60)} menit ${seconds % 60} detik`,
    'Total Peserta': `${participants.length} orang`,
    'Total Pesan': spoken(chat).length,
    'Status DB': isSaved ? '✅ Tersimpan ke database sekolah' : '⚠️  Belum tersimpan ke database',
  }
  // Each message ends in a line break and `join` adds another, which leaves an empty line between
  // messages.
  const lines = [
    rule,
    'NOTULEN & RIWAYAT CHAT RAPAT - KELVORA',
    ...Object.entries(facts).map(([label, value]) => `${label.padEnd(14)}: ${value}`),
    rule,
    '',
    ...spoken(chat).map(
      ({ time, sender, role, text }) => `[${time}] ${sender} (${roleText(role) || 'Peserta'}):\n${text}\n`,
    ),
  ]
  return { name: `Notulen-Rapat-${roomId}-${getTenantToday()}.txt`, text: lines.join('\n') }
}
