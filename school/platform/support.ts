/*
 * Keeps support tickets in the records of the school that wrote them, each with its messages in a
 * list inside the ticket. A school reads its own tickets, while the platform's people get those of
 * every school gathered into one list. Opening a ticket or adding a message first writes the
 * ticket and then announces a short notice of it. The status follows whoever wrote last.
 */
import { platformStaff, staff } from '../engine/access.ts'
import { action, found, homeOf, text, type Call, type Family } from '../engine/action.ts'
import { is, required, texts } from '../engine/body.ts'
import { today } from '../engine/clock.ts'
import type { Doc } from '../engine/store.ts'

const kind = 'support/tickets'
/**
 * An hour in milliseconds; ago(30) is thus the moment thirty hours before the call, and ago(0) is
 * now.
 */
const hour = 60 * 60 * 1000
const ago = (hours: number) => new Date(Date.now() - hours * hour).toISOString()

const allTickets = ({ shared, store }: Call): Doc[] =>
  shared.find('tenant').flatMap(({ id, name }) =>
    store
      .of(id)
      .find(kind)
      .map((ticket) => ({ ...ticket, tenant_name: name })),
  )

/** The newest first. The platform's people get those of every school. */
const ticketsFor = (call: Call) =>
  (call.isPlatform ? allTickets(call) : call.records.find(kind)).toSorted((a, b) =>
    text(b.createdAt).localeCompare(text(a.createdAt)),
  )

/** A school's talk with the platform's support. */
export const support: Family = {
  actions: [
    { method: 'get', path: kind, who: staff, run: (call) => ({ data: ticketsFor(call) }) },
    action({
      method: 'post',
      path: kind,
      who: staff,
      body: {
        ...texts('kategori', 'prioritas'),
        judul: required(is.text, 'Subjek wajib diisi.'),
        pesan: required(is.text, 'Pesan wajib diisi.'),
      },
      run: (call) => {
        const { records, body, user, announce } = call
        const id = crypto.randomUUID()
        // The count runs over every school, so that two schools do not arrive at the same number.
        // With one ticket stored, a ticket opened in June 2025 becomes TCK-202506-102.
        const nomorTiket = `TCK-${today().slice(0, 7).replace('-', '')}-${allTickets(call).length + 101}`
        const ticket = { ...body, id, nomorTiket, status: 'OPEN', createdAt: ago(0), messages: [] }
        records.put(kind, ticket)
        // The notice carries the subject, not the longer text, which stays in the ticket's own
        // pesan field; the list of messages starts empty.
        const news = {
          id,
          ticket_id: id,
          sender_type: 'CUSTOMER',
          message: body.judul,
          Sender: { full_name: user.full_name },
        }
        announce('support:message', news, platformStaff)
        return { data: ticket, message: 'Tiket bantuan berhasil dikirim.' }
      },
    }),
    action({
      method: 'post',
      path: `${kind}/:id/messages`,
      who: staff,
      body: { message: required(is.text, 'Pesan wajib diisi.') },
      run: (call) => {
        const { id, body, user, isPlatform } = call
        // The ticket is read from, written to and announced in this one set of records, so an
        // answer from the platform lands with the school that asked.
        const records = homeOf(call, kind)
        const ticket = found(records.get(kind, id))
        const message = body.message.trim()
        const sent = {
          id: crypto.randomUUID(),
          sender: isPlatform ? 'agent' : 'tenant',
          senderName: user.full_name,
          message,
          createdAt: ago(0),
        }
        // An answer from the platform marks the ticket ANSWERED, and a further message from the
        // school opens it again.
        const status = isPlatform ? 'ANSWERED' : 'OPEN'
        records.put(kind, { ...ticket, status, messages: [...(ticket.messages as Doc[]), sent] })
        const news = {
          id: sent.id,
          ticket_id: id,
          sender_type: isPlatform ? 'SUPPORT' : 'CUSTOMER',
          message,
          Sender: { full_name: user.full_name },
        }
        call.announceIn(records.school, 'support:message', news, [staff, platformStaff])
        return { data: sent }
      },
    }),
  ],
  seeds: {
    cakrawala: {
      // A function, so the times are counted back from the moment of seeding. The last message is
      // the agent's, which fits the status ANSWERED.
      [kind]: () => [
        {
          id: 'tiket-1',
          nomorTiket: 'TCK-101',
          kategori: 'HARDWARE_RFID',
          prioritas: 'PENTING',
          judul: 'Mesin presensi gerbang timur mati',
          pesan: 'Sejak pagi mesin tidak menyala walaupun adaptor sudah diganti.',
          status: 'ANSWERED',
          createdAt: ago(30),
          messages: [
            {
              id: 'tiket-1-1',
              sender: 'agent',
              senderName: 'Dukungan Kelvora',
              message: 'Mohon kirim foto lampu indikator di bagian belakang mesin.',
              createdAt: ago(28),
            },
          ],
        },
      ],
    },
  },
}
