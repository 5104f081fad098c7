/*
 * Lets duty staff and others with the right roles remind a teacher of a lesson today. The request
 * finds the session and a usable number, leaves a note at the desk and announces it, and then
 * either sends the message or hands back a link.
 */
import { sendWhatsapp, waNumber } from '../communication/whatsapp/outbox.ts'
import { action, found, Refusal, text, type Family } from '../engine/action.ts'
import { is, texts } from '../engine/body.ts'
import { today } from '../engine/clock.ts'
import { dutyStaff, principal } from '../student-affairs/aboutStudents.ts'
import { noteAtDesk } from './deskNotes.ts'
import { sessionsOf } from './sessions.ts'

/** A teacher who has not opened his lesson is reminded by WhatsApp. */
export const reminders: Family = {
  actions: [
    action({
      method: 'post',
      path: 'attendance/sesi-absensi/:id/send-reminder',
      who: [...dutyStaff, 'affairs.permits.manage', 'curriculum.manage', principal],
      body: { method: is.oneOf('GATEWAY', 'PERSONAL_LINK'), ...texts('senderRole', 'senderName') },
      run: (call) => {
        const { records, body, user } = call
        // The search covers today's sessions, so the id of another day's lesson finds nothing.
        const session = found(sessionsOf(records, today()).find(({ id }) => id === call.id))
        const guru = records.get('academic/guru', session.guru_id)
        const phone = waNumber(guru?.no_hp)
        // This refusal stands before the note, so a teacher without a number is not recorded as
        // reminded.
        if (!phone) throw new Refusal(422, 'Nomor WhatsApp guru belum terdaftar.')
        const reminder_meta = {
          last_wa_sent_at: new Date().toISOString(),
          last_wa_sent_by: body.senderName || user.full_name,
        }
        noteAtDesk(call, session, { reminder_meta })
        call.announce('sesi_reminder_updated', { id: session.id })
        const kelas = text(records.get('academic/kelas', session.kelas_id)?.nama_kelas)
        const message = `Bapak/Ibu ${text(guru?.nama_guru)}, sesi KBM di ${kelas} belum dibuka.`
        // With a personal link nothing is sent from here: the caller gets the encoded text and
        // sends it himself. The note is already written by then.
        if (body.method === 'PERSONAL_LINK') {
          return {
            data: { reminder_meta, personal_wa_link: `https://wa.me/${phone}?text=${encodeURIComponent(message)}` },
          }
        }
        sendWhatsapp(records, { to: phone, message })
        return { data: { reminder_meta } }
      },
    }),
  ],
}
