/*
 * Runs the members' complaint tickets: a member raises one, officers and the member reply, and a
 * manager sets its status. Each change builds a new ticket and goes through save, which stores it,
 * announces it and returns it as showTicket presents it. Messages live inside the ticket, oldest
 * first, and whether one counts as an officer's depends on who owns the ticket.
 */
import { signedIn } from '../../engine/access.ts'
import {
  action,
  forbidden,
  found,
  Refusal,
  type Answer,
  type Call,
  type CallWith,
  type Family,
} from '../../engine/action.ts'
import { is, required } from '../../engine/body.ts'
import { addDays, momentOf, today } from '../../engine/clock.ts'
import type { Row, Seed } from '../../engine/store.ts'
import { ownAsMember, ownMember } from '../members/access.ts'

const path = 'cooperative/tickets'
type Ticket = Row<typeof path>

const repliers = ['cooperative.tickets.reply', 'cooperative.tickets.manage']
export const ticketReaders = ['cooperative.tickets.view.list', ...repliers]
/**
 * Officers with a ticket permission, and members for their own tickets. The same list guards the
 * single-ticket route and addresses the announcements.
 */
const readers = [...ticketReaders, ownAsMember()]

/**
 * Adds the member's current name on reading, as the ticket stores just the id. isOwn is worked out
 * for the caller, so the same ticket differs between viewers.
 */
const showTicket = (call: Call, ticket: Ticket) => ({
  ...ticket,
  member: { name: call.records.get('cooperative/members', ticket.memberId)?.name },
  isOwn: ticket.memberId === ownMember(call)?.id,
})

function list(call: Call): Answer {
  // Seeing everyone's tickets must be asked for and needs a permission. Without that scope even an
  // officer gets only their own.
  const isAll = call.query.scope === 'manage'
  if (isAll && !call.can(...ticketReaders)) throw forbidden()
  const tickets = call.records.find(path, isAll ? {} : { memberId: ownMember(call)?.id ?? '' })
  // Newest first. The list blanks the messages, and the single-ticket route gives them in full.
  return {
    data: tickets
      .sort((a, b) => Date.parse(b.createdAt) - Date.parse(a.createdAt))
      .map((ticket) => ({ ...showTicket(call, ticket), messages: undefined })),
  }
}

/**
 * Stores before announcing, so that a client who reloads on the event finds the new state. The
 * event carries ids alone, not the text.
 */
function save(call: Call, ticket: Ticket): Answer {
  call.records.put(path, ticket)
  call.announce('coop_ticket_update', { id: ticket.id, memberId: ticket.memberId }, readers)
  return { data: showTicket(call, ticket) }
}

const messageOf = ({ user }: Call, text: string, isOfficer: boolean) => {
  return { id: crypto.randomUUID(), text, senderName: user.full_name, isOfficer, createdAt: new Date().toISOString() }
}

const fields = {
  subject: required(is.text, 'Subjek wajib diisi'),
  priority: required(is.oneOf('HIGH', 'MEDIUM', 'LOW')),
  message: required(is.text, 'Isi aduan wajib diisi'),
}

/**
 * Needs a membership, since a ticket must belong to a member. The message is taken out of the body
 * to become the first entry of messages, and the ticket shares its creation time.
 */
function raise(call: CallWith<typeof fields>): Answer {
  const memberId = ownMember(call)?.id
  if (!memberId) throw new Refusal(409, 'Anda belum terdaftar sebagai anggota koperasi.')
  const { message, ...given } = call.body
  const first = messageOf(call, message, false)
  return save(call, {
    ...given,
    id: crypto.randomUUID(),
    memberId,
    status: 'OPEN',
    createdAt: first.createdAt,
    messages: [first],
  })
}

const replyFields = { reply: required(is.text, 'Pesan balasan tidak boleh kosong') }

/** An officer's first answer takes the ticket in hand. */
function reply(call: CallWith<typeof replyFields>): Answer {
  const ticket = call.allowed(call.records.get(path, call.id))
  if (ticket.status === 'CLOSED') throw new Refusal(409, 'Tiket ini sudah selesai.')
  // Ownership decides, not permission: an officer who writes on their own ticket speaks as a
  // member, and its status stays as it was.
  const isOfficer = ticket.memberId !== ownMember(call)?.id
  const messages = [...ticket.messages, messageOf(call, call.body.reply, isOfficer)]
  // Any officer's reply sets IN_PROGRESS, also when it was so already. A member's reply leaves the
  // status alone.
  return save(call, { ...ticket, messages, status: isOfficer ? 'IN_PROGRESS' : ticket.status })
}

const seed: Seed<typeof path> = (school) =>
  (
    [
      [
        'anggota',
        'OPEN',
        'HIGH',
        'Mohon keringanan angsuran',
        'Kios tutup selama libur sekolah. Bisakah angsuran saya dijadwalkan ulang?',
      ],
      [
        'guru',
        'IN_PROGRESS',
        'MEDIUM',
        'Setoran belum tercatat',
        'Setoran sukarela saya pekan lalu belum tampak di buku tabungan.',
        'Sedang kami cocokkan dengan slip di loket.',
      ],
      [
        'siswa',
        'CLOSED',
        'LOW',
        'Ukuran seragam habis',
        'Kapan seragam olahraga ukuran M tersedia lagi?',
        'Sudah tersedia mulai hari ini. Silakan ke toko.',
      ],
    ] as const
  ).map(([login, status, priority, subject, ...said], n) => {
    const memberId = `anggota-${login}`
    // Names by position: the member speaks first and the officer second. A sample can therefore
    // hold two messages at most.
    const names = [school.get('cooperative/members', memberId)!.name, 'Drs. Wahyu Nugroho']
    const messages = said.map((text, place) => {
      // Tickets lie four days apart and a reply follows a day later. For the second ticket, n = 1,
      // the question is 6 days old and the answer 5.
      const createdAt = momentOf(addDays(today(), -2 - n * 4 + place), '10:15')
      return { id: `pesan-${place}`, text, senderName: names[place]!, isOfficer: place > 0, createdAt }
    })
    return { id: `tiket-${n + 1}`, memberId, status, priority, subject, createdAt: messages[0]!.createdAt, messages }
  })

export const tickets: Family = {
  seeds: { cakrawala: { [path]: seed } },
  actions: [
    { method: 'get', path, who: signedIn, run: list },
    action({ method: 'post', path, who: signedIn, body: fields, run: raise }),
    {
      method: 'get',
      path: `${path}/:id`,
      who: readers,
      // The ticket passes through call.allowed, as in reply, because the route is open to members
      // as well as officers.
      run: (call) => ({ data: showTicket(call, call.allowed(call.records.get(path, call.id))) }),
    },
    action({
      method: 'post',
      path: `${path}/:id/reply`,
      who: [...repliers, ownAsMember()],
      body: replyFields,
      run: reply,
    }),
    action({
      method: 'put',
      path: `${path}/:id/status`,
      who: 'cooperative.tickets.manage',
      body: { status: required(is.oneOf('OPEN', 'IN_PROGRESS', 'CLOSED')) },
      // Only managers come here, so the ticket needs to exist but ownership is not asked. A closed
      // ticket may be set back to another status, after which reply accepts messages again.
      run: (call) => save(call, { ...found(call.records.get(path, call.id)), ...call.body }),
    }),
  ],
}
