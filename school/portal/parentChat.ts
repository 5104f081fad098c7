// What parents write to the homeroom teacher, who reads and answers it in the school's messenger.
import type { ParentChatMessage, ParentChatSession } from '../../src/portal/parents/rules.ts'
import { memberOf, type Thread } from '../communication/messenger/members.ts'
import { isOpen, parentsOf, teacherOfParents } from '../communication/messenger/parents.ts'
import { deliver } from '../communication/messenger/threads.ts'
import { anybody } from '../engine/access.ts'
import { action, forbidden, Refusal, type Family } from '../engine/action.ts'
import { is, required } from '../engine/body.ts'
import { addDays, momentOf, today } from '../engine/clock.ts'
import type { Row, Seed } from '../engine/store.ts'
import { demoChildren } from './demoParent.ts'
import { asParent, get, type Parent } from './parents.ts'

/**
 * The id is made from child and teacher, so the same pair gets the same talk without a lookup, and
 * a new homeroom teacher starts a new one. The teacher is the sole member: parents have no account
 * and show up as an empty `sender_id`.
 */
const talk = (siswa_id: string, teacher: string): Thread & { siswa_id: string } => ({
  id: `orang-tua-${siswa_id}-${teacher}`,
  type: 'DIRECT',
  siswa_id,
  member_ids: [teacher],
})

/** With the present teacher of each child, and with former ones to whom somebody has written. */
const talksOf = ({ records, children }: Parent) =>
  children.flatMap((child) => {
    const teacher = teacherOfParents(records, child)
    // The present talk is listed even if nothing is stored yet, so parents have something to write
    // into.
    const present = teacher ? [talk(child.id, teacher)] : []
    // Once stored, the present talk is found here too. The filter keeps it from being listed
    // twice.
    const former = records.find('messenger/thread', { siswa_id: child.id }).filter(({ id }) => id !== present[0]?.id)
    return [...present, ...former]
  })

/**
 * Searching only the parent's own talks is the access check: another family's id and an unknown
 * one get the same refusal.
 */
function ownTalk(parent: Parent, id: string) {
  const thread = talksOf(parent).find((one) => one.id === id)
  if (!thread) throw forbidden()
  return thread
}

function messagesOf({ records }: Parent, { id, member_ids }: Thread): ParentChatMessage[] {
  const all = records
    .find('messenger/message', { thread_id: id })
    .toSorted((a, b) => Date.parse(a.created_at) - Date.parse(b.created_at))
  // The read mark is kept by thread and member, here the teacher, and names the message read last.
  const seen = records.get('messenger/read', `${id}:${member_ids[0]}`)?.message_id
  // Whoever answers has read what stands before.
  const lastRead = all.findLastIndex((message) => !!message.sender_id || message.id === seen)
  // For parent, teacher, parent without a later read mark, `lastRead` is 1: the first two are
  // read, the third is not. With neither an answer nor a mark it is -1, and all are unread.
  return all.map(({ id: own, sender_id, content, created_at }, place) => ({
    id: own,
    sender_type: sender_id ? 'GURU' : 'PARENT',
    message: content,
    created_at,
    is_read: place <= lastRead,
  }))
}

/**
 * The list shows only the last message as a preview. A talk without messages gives an empty list.
 */
function showTalk(parent: Parent, thread: Thread): ParentChatSession {
  const { id, siswa_id, member_ids } = thread
  const nama_guru = memberOf(parent.records, member_ids[0]!).name
  return { id, siswa_id, Guru: { nama_guru }, Messages: messagesOf(parent, thread).slice(-1) }
}

export const parentChat: Family = {
  actions: [
    get('chat/sessions', (parent) => talksOf(parent).map((thread) => showTalk(parent, thread))),
    get('chat/messages/:id', (parent) => messagesOf(parent, ownTalk(parent, parent.id))),
    action({
      method: 'post',
      path: 'parent-app/chat/message',
      who: anybody,
      body: { session_id: required(is.id), message: required(is.text, 'Pesan tidak boleh kosong.') },
      run: (call) => {
        const parent = asParent(call)
        const { records } = parent
        const thread = ownTalk(parent, call.body.session_id)
        // `ownTalk` also admits former teachers' talks, which stay readable. Writing needs this
        // further check.
        if (!isOpen(records, thread)) throw new Refusal(409, 'Guru ini bukan lagi wali kelas ananda.')
        // The talk may have existed only as a computed value. Stored, it is still found by
        // `talksOf` after the teacher changes.
        records.put('messenger/thread', thread)
        const { name } = parentsOf(records, thread.siswa_id!)
        // The empty id is what makes `messagesOf` show the message as `PARENT`. The name serves in
        // place of an account's.
        const { id } = deliver(parent, thread, { id: '', full_name: name }, call.body.message)
        // Read back through `messagesOf`, so the answer has the same shape as the list, `is_read`
        // included.
        return { data: messagesOf(parent, thread).find((one) => one.id === id) }
      },
    }),
  ],
  // They all went to the demo homeroom teacher, whom no messenger told of them.
  former: {
    'parent-app/message': ({ id, siswa_id, message, created_at }) => ({
      kind: 'messenger/message',
      doc: {
        id,
        thread_id: talk(String(siswa_id), 'walikelas').id,
        siswa_id,
        sender_id: '',
        content: message,
        created_at,
      },
    }),
  },
  addsToSeeds: {
    cakrawala: {
      'messenger/thread': (school) => [talk(demoChildren(school)[0], 'walikelas')],
      'messenger/message': seedMessages,
    },
  },
}

function seedMessages(school: Parameters<Seed>[0]): Row<'messenger/message'>[] {
  const { id: thread_id, siswa_id } = talk(demoChildren(school)[0], 'walikelas')
  const lines = [
    [
      2,
      '09:10',
      'walikelas',
      'Selamat pagi, Bapak/Ibu. Pekan depan ada kunjungan industri, surat edarannya sudah dibagikan.',
    ],
    [2, '12:40', '', 'Terima kasih. Apakah perlu membawa bekal sendiri?'],
    [1, '07:25', 'walikelas', 'Makan siang disediakan sekolah. Cukup membawa botol minum.'],
  ] as const
  // An empty sender stands for the parents. The last line is the teacher's, so the seeded talk
  // opens with all its messages read.
  return lines.map(([daysAgo, time, sender_id, content], n) => ({
    id: `pesan-ortu-${n + 1}`,
    thread_id,
    siswa_id,
    sender_id,
    content,
    created_at: momentOf(addDays(today(), -daysAgo), time),
  }))
}
