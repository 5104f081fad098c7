/*
 * Serves the talks of the messenger: listing, starting, broadcasting, reading, answering and
 * marking as read. A handler for one thread first loads it through ownThread, which refuses those
 * who do not take part, and a message for it must then pass mayReply. New messages go through
 * deliver, which stores the row and then announces it to the thread's audience. What a reader sees
 * comes from messagesOf, so lists, unread marks and the opened thread agree on which messages
 * exist for them.
 */
import { z } from 'zod'

import { AUDIENCES, VOICE_NOTE, type Attachment } from '../../../src/communication/messenger/rules.ts'
import { activeSemester } from '../../academic/periods.ts'
import { classIn, classOn, homeroomIn, semesterOn } from '../../academic/seating.ts'
import { admits, group } from '../../engine/access.ts'
import { action, forbidden, found, Refusal, text, type Call, type Family, type User } from '../../engine/action.ts'
import { is, required, texts } from '../../engine/body.ts'
import { clockHere } from '../../engine/clock.ts'
import type { Row } from '../../engine/rows.ts'
import type { Records } from '../../engine/store.ts'
import { isReachable, memberOf, members, schoolStaff, takesPart, type Thread } from './members.ts'
import { isOpen, parentsOf } from './parents.ts'
import { messengerSeeds } from './seeds.ts'

type Message = Row<'messenger/message'>

/**
 * Trimming comes before the limit, so a text of mere spaces arrives as an empty string, which the
 * handlers below treat as no text.
 */
const words = z.string().trim().max(4000).optional()

type Reader = Pick<Call, 'records' | 'user'>

/** What a class has written is for those who were in it then: every year it has other pupils, and new ones join. */
function isForReader({ records, user }: Reader, { kelas_id }: Thread) {
  // Threads without a class hide nothing by date or semester.
  if (!kelas_id) return () => true
  const siswa = records.get('academic/siswa', user.siswa_id)
  // A pupil owns the semesters spent in this class. Anybody else owns those of the years in which
  // they were its homeroom teacher.
  const isOwn = (semester: Row<'academic/semester'>) =>
    siswa
      ? classIn(records, siswa, semester)?.id === kelas_id
      : homeroomIn(records, kelas_id, semester.tahun_pelajaran_id)?.id === user.guru_id
  // This lists the semesters to hide rather than those to show, so a message for which no semester
  // is found is not hidden on that ground.
  const others = new Set(records.find('academic/semester').flatMap((one) => (isOwn(one) ? [] : one.id)))
  const since = text(siswa?.tanggal_masuk).slice(0, 10)
  // Who was put into a wrong class, and back, still reads what the own one wrote before.
  const wasThere = (date: string) => !siswa?.kelas_sebelumnya || classOn(records, siswa, date)?.id === kelas_id
  // The semester stored with the message wins over the one its date falls into. A pupil admitted
  // on 2025-07-14 does not see a message of 2025-07-13, even within a semester of their own.
  return ({ created_at, semester_id }: Message) => {
    const date = clockHere(created_at).slice(0, 10)
    return date >= since && wasThere(date) && !others.has(semester_id ?? semesterOn(records, date)?.id ?? '')
  }
}

/**
 * The times are ISO strings in UTC, so comparing them as text gives the order in time. Callers
 * rely on oldest first: they take the last item as the newest.
 */
const messagesOf = (reader: Reader, thread: Thread) =>
  reader.records
    .find('messenger/message', { thread_id: thread.id })
    .filter(isForReader(reader, thread))
    .toSorted((a, b) => a.created_at.localeCompare(b.created_at))

/** No right opens a thread: an administrator reads only their own, too. */
function ownThread({ records, user, id }: Call) {
  const thread = found(records.get('messenger/thread', id))
  if (!takesPart(user, thread)) throw forbidden()
  return thread
}

/**
 * In a broadcast only the listed members, that is its sender, may write. Elsewhere isOpen decides,
 * and it closes nothing but talks with parents.
 */
const mayReply = ({ records, user }: Call, thread: Thread) =>
  thread.audience ? thread.member_ids.includes(user.id) : isOpen(records, thread)

/**
 * takesPart is given no school, so the school is compared here before it is asked.
 */
const audienceOf = ({ records }: Pick<Call, 'records'>, thread: Thread) =>
  group(({ user }) => user.tenant_id === records.school && takesPart(user, thread))

/**
 * In a talk with parents the teacher's messages carry siswa_id too. Only an empty sender_id marks
 * the parents as the writer.
 */
const senderOf = (records: Records, { sender_id, siswa_id }: Message) =>
  siswa_id && !sender_id ? parentsOf(records, siswa_id) : memberOf(records, sender_id)

function showMessage(records: Records, message: Message) {
  const { name, role, avatar } = senderOf(records, message)
  return { ...message, sender_name: name, sender_role: role, sender_avatar: avatar }
}

/**
 * The order decides: a thread with an audience is a broadcast whatever else it has, and posts come
 * before a class.
 */
function contextOf(records: Records, { audience, kelas_id, posts }: Thread) {
  if (audience) return { isBroadcast: true }
  if (posts) return { isAutoGroup: true, groupScope: 'DIVISI' }
  if (!kelas_id) return undefined
  return {
    isAutoGroup: true,
    groupScope: 'KELAS',
    memberCount: records.find('academic/siswa', { kelas_id, status: 'AKTIF' }).length,
  }
}

function showThread(call: Call, thread: Thread) {
  const { records, user } = call
  const { id, type, title, category, priority, is_confidential } = thread
  const participants = thread.member_ids.map((member) => memberOf(records, member))
  const otherMember = type === 'DIRECT' ? participants.find(({ user_id }) => user_id !== user.id) : undefined
  // Parents are not among the participants, as they have no account, so their entry is made from
  // the student.
  const otherUser = thread.siswa_id ? parentsOf(records, thread.siswa_id) : otherMember
  const last = messagesOf(call, thread).at(-1)
  // The key must be put together just as the read action below does it, thread first and then
  // user.
  const seen = records.get('messenger/read', `${id}:${user.id}`)?.message_id
  // The other person's name replaces the title. A thread without messages is never unread, nor is
  // one whose last message is the reader's own. Otherwise it is unread until the read mark names
  // exactly the last message this reader can see.
  return {
    id,
    type,
    category,
    priority,
    is_confidential,
    participants,
    otherUser,
    title: otherUser?.name ?? title,
    context_ref: contextOf(records, thread),
    can_reply: mayReply(call, thread),
    lastMessage: last && {
      content: last.content,
      created_at: last.created_at,
      sender_name: senderOf(records, last).name,
    },
    last_message_at: last?.created_at,
    isUnread: !!last && last.sender_id !== user.id && last.id !== seen,
  }
}

/**
 * Newest talk first. A thread without messages compares as an empty string and so sinks to the
 * end.
 */
const threadsOf = (call: Call) =>
  call.records
    .find('messenger/thread')
    .filter((thread) => takesPart(call.user, thread))
    .map((thread) => showThread(call, thread))
    .toSorted((a, b) => (b.last_message_at ?? '').localeCompare(a.last_message_at ?? ''))

const post = (call: Call, thread: Thread, ...message: [content: string, attachments?: Attachment[], event?: string]) =>
  deliver(call, thread, call.user, ...message)

/**
 * Needs no signed-in user, just the records and the announcer, and takes the sender as an
 * argument. For parents the sender's id is empty and the thread's siswa_id stands in for it.
 * Rights and attachments are not looked at here, so callers must check them first.
 */
export function deliver(
  call: Pick<Call, 'records' | 'announce'>,
  thread: Thread,
  sender: Pick<User, 'id' | 'full_name'>,
  content: string,
  attachments: Attachment[] = [],
  event = 'internal_comm:new_message',
) {
  const { records } = call
  const { siswa_id } = thread
  const message = {
    id: crypto.randomUUID(),
    thread_id: thread.id,
    sender_id: sender.id,
    content,
    created_at: new Date().toISOString(),
    ...(siswa_id && { siswa_id }),
  }
  // Class messages remember the semester they were written in, which isForReader later prefers to
  // the date. With no active semester the field is left out and the date decides.
  const semester_id = thread.kelas_id && activeSemester(records)?.id
  records.put('messenger/message', { ...message, attachments, ...(semester_id && { semester_id }) })
  // A confidential text does not pop up on a screen that others may be looking at.
  const told = showMessage(records, thread.is_confidential ? { ...message, content: 'Pesan rahasia' } : message)
  // The title of a confidential assignment can give away as much as its text, so it is replaced
  // too. The stored row keeps the real text.
  const title = thread.is_confidential ? 'Disposisi rahasia' : thread.title
  const audienceLabel = thread.audience && AUDIENCES[thread.audience]
  call.announce(
    event,
    {
      threadId: thread.id,
      senderId: sender.id || siswa_id,
      senderName: sender.full_name,
      title,
      audienceLabel,
      message: told,
    },
    audienceOf(call, thread),
  )
  return message
}

/** Nobody slips a foreign address or a script into another's chat. */
function checkAttachment({ shared }: Call, { type, url }: Attachment) {
  // The name may hold no slash, so the address cannot lead into a deeper folder. A voice note
  // instead carries its sound in the address itself, as base64, and a type with parameters such as
  // audio/webm;codecs=opus does not match.
  const upload = /^\/kelvora-storage\/uploads\/([\w.-]+)$/.exec(url)?.[1]
  const isValid = type === VOICE_NOTE ? /^data:audio\/\w+;base64,[\w+/=]+$/.test(url) : !!shared.get('upload', upload)
  if (!isValid) throw new Refusal(422, 'Lampiran tidak valid.')
}

export const threads: Family = {
  seeds: messengerSeeds,
  actions: [
    { method: 'get', path: 'communication/threads', who: members, run: (call) => ({ data: threadsOf(call) }) },
    {
      method: 'get',
      path: 'communication/unread-count',
      who: members,
      // Counts threads, not messages: five new messages in one talk make 1.
      run: (call) => ({ data: { count: threadsOf(call).filter(({ isUnread }) => isUnread).length } }),
    },
    action({
      method: 'post',
      path: 'communication/threads',
      who: members,
      body: {
        type: required(is.oneOf('DIRECT', 'DISPOSISI')),
        targetUserIds: required(is.list(is.id)),
        ...texts('title', 'category', 'priority'),
        initialMessage: words,
        isConfidential: is.flag,
      },
      run: (call) => {
        const { records, user, body } = call
        const isDirect = body.type === 'DIRECT'
        // Naming somebody twice, or oneself, has no effect: for user a, the list a, b, b leaves b.
        // The checks below count what is left, so writing to oneself alone is refused as having no
        // receiver.
        const targets = [...new Set(body.targetUserIds)].filter((id) => id !== user.id)
        if (!isDirect && !admits(schoolStaff, call)) throw forbidden()
        if (!targets.length || (isDirect && targets.length > 1))
          throw new Refusal(422, 'Pilih penerima terlebih dahulu.')
        // One receiver who cannot be reached refuses the whole request, before anything has been
        // stored.
        if (!targets.every((id) => isReachable(records.get('user', id))))
          throw new Refusal(422, 'Penerima tidak memiliki akun yang aktif.')
        if (!isDirect && !body.title?.trim()) throw new Refusal(422, 'Judul disposisi wajib diisi.')

        const member_ids = [user.id, ...targets]
        // Two people share one direct thread, whoever began it, so both ids are looked for in any
        // order. Assignments are not reused: each request makes a new one.
        const known =
          isDirect &&
          records
            .find('messenger/thread', { type: 'DIRECT' })
            .find((one) => member_ids.every((id) => one.member_ids.includes(id)))
        // Confidentiality holds for the category BK alone. With any other category the flag is
        // dropped without an error.
        const assignment = {
          title: body.title?.trim(),
          category: body.category ?? 'UMUM',
          priority: body.priority ?? 'NORMAL',
          is_confidential: body.category === 'BK' && !!body.isConfidential,
        }
        const thread = known || { id: crypto.randomUUID(), type: body.type, member_ids, ...(!isDirect && assignment) }
        // A thread is stored and announced before its first message is posted, so receivers hear
        // of the thread before a message refers to it.
        if (!known) {
          records.put('messenger/thread', thread)
          call.announce('internal_comm:new_thread', { threadId: thread.id }, audienceOf(call, thread))
        }
        if (body.initialMessage) post(call, thread, body.initialMessage)
        return { data: showThread(call, thread) }
      },
    }),
    action({
      method: 'post',
      path: 'communication/broadcasts',
      who: 'communication.broadcast.send',
      body: {
        title: required(words, 'Judul siaran wajib diisi.'),
        message: required(words, 'Isi siaran wajib diisi.'),
        audience: is.oneOf('ALL', 'STAFF', 'STUDENTS'),
      },
      run: (call) => {
        const { title, message, audience = 'ALL' } = call.body
        // Each broadcast is a thread of its own. The sender as sole member is what lets mayReply
        // admit them and nobody else.
        const thread: Thread = { id: crypto.randomUUID(), type: 'GROUP', title, audience, member_ids: [call.user.id] }
        call.records.put('messenger/thread', thread)
        post(call, thread, message, [], 'internal_comm:broadcast')
        return { data: showThread(call, thread) }
      },
    }),
    {
      method: 'get',
      path: 'communication/threads/:id/messages',
      who: members,
      run: (call) => {
        // A limit that is missing, zero or not a number becomes 50, and a negative one becomes 1.
        // Without the lower bound, -5 would turn into slice(5) and drop the oldest five instead of
        // keeping the newest.
        const latest = messagesOf(call, ownThread(call)).slice(-Math.max(1, Number(call.query.limit) || 50))
        return {
          data: latest.map((message) => ({
            ...showMessage(call.records, message),
            is_me: message.sender_id === call.user.id,
          })),
        }
      },
    },
    action({
      method: 'post',
      path: 'communication/threads/:id/messages',
      who: members,
      body: {
        content: words,
        attachments: is.list(
          z.object({
            type: z.string(),
            url: z.string(),
            name: z.string().optional(),
            size: z.number().optional(),
            duration: z.number().optional(),
          }),
        ),
      },
      run: (call) => {
        const thread = ownThread(call)
        const { content = '', attachments = [] } = call.body
        // Being in the thread suffices for reading. Writing needs this second check, so a talk
        // that has ended can still be read.
        if (!mayReply(call, thread)) throw forbidden()
        if (!content && !attachments.length) throw new Refusal(422, 'Pesan tidak boleh kosong.')
        if (thread.siswa_id && attachments.length) throw new Refusal(422, 'Orang tua hanya menerima teks.')
        // All attachments are checked before the message is stored, so one bad attachment stops
        // the whole message.
        for (const attachment of attachments) checkAttachment(call, attachment)
        return { data: post(call, thread, content, attachments) }
      },
    }),
    {
      method: 'post',
      path: 'communication/threads/:id/read',
      who: members,
      run: (call) => {
        const last = messagesOf(call, ownThread(call)).at(-1)
        // The mark names the newest message that this reader can see, the same one showThread
        // compares with. An empty thread leaves no mark.
        if (last) call.records.put('messenger/read', { id: `${call.id}:${call.user.id}`, message_id: last.id })
        return {}
      },
    },
  ],
}
