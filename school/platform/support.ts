import { platformStaff, staff } from '../engine/access.ts'
import { action, found, type Family } from '../engine/action.ts'
import { is, required, texts } from '../engine/body.ts'
import { today } from '../engine/clock.ts'
import type { Doc } from '../engine/store.ts'

const kind = 'support/tickets'
const hour = 60 * 60 * 1000
const ago = (hours: number) => new Date(Date.now() - hours * hour).toISOString()

/** A school's talk with the platform's support. */
export const support: Family = {
  actions: [
    { method: 'get', path: kind, who: staff, run: ({ records }) => ({ data: records.find(kind).toReversed() }) },
    action({
      method: 'post',
      path: kind,
      who: staff,
      body: texts('kategori', 'prioritas', 'judul', 'pesan'),
      run: ({ records, body }) => {
        const id = crypto.randomUUID()
        const nomorTiket = `TCK-${today().slice(0, 7).replace('-', '')}-${records.find(kind).length + 101}`
        const ticket = { ...body, id, nomorTiket, status: 'OPEN', createdAt: ago(0), messages: [] }
        records.put(kind, ticket)
        return { data: ticket, message: 'Tiket bantuan berhasil dikirim.' }
      },
    }),
    action({
      method: 'post',
      path: `${kind}/:id/messages`,
      who: staff,
      body: { message: required(is.text, 'Pesan wajib diisi.') },
      run: ({ records, id, body, user, isPlatform, announce }) => {
        const ticket = found(records.get(kind, id))
        const message = body.message.trim()
        const sent = {
          id: crypto.randomUUID(),
          sender: isPlatform ? 'agent' : 'tenant',
          senderName: user.full_name,
          message,
          createdAt: ago(0),
        }
        const status = isPlatform ? 'ANSWERED' : 'OPEN'
        records.put(kind, { ...ticket, status, messages: [...(ticket.messages as Doc[]), sent] })
        const news = {
          id: sent.id,
          ticket_id: id,
          sender_type: isPlatform ? 'SUPPORT' : 'CUSTOMER',
          message,
          Sender: { full_name: user.full_name },
        }
        announce('support:message', news, [staff, platformStaff])
        return { data: sent }
      },
    }),
  ],
  seeds: {
    cakrawala: {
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
