/*
 * Answers two requests about the teachers of given lesson hours on one day: a preview of who they
 * are, and a broadcast that writes to those chosen. Both go through teachersOf, which joins the
 * day's sessions with the teacher records, so the broadcast works out its recipients afresh
 * instead of relying on an earlier preview. Letters leave through sendWhatsapp, one for each
 * teacher with a usable number, and the others are reported back by name.
 */
import type { KbmTeacherPreview } from '../../../src/communication/whatsapp/rules.ts'
import { isDay } from '../../../src/core/days.ts'
import { sessionsOf } from '../../attendance/sessionsOfDay.ts'
import { action, Refusal, text, type Family } from '../../engine/action.ts'
import { is, required } from '../../engine/body.ts'
import type { Records } from '../../engine/store.ts'
import { checkSender, leaders, sendWhatsapp, waNumber } from './outbox.ts'

/** `JP 1-3, 5` */
function hoursLabel(slots: number[]) {
  // Starts and ends pair up by position, so the slots must come sorted and without duplicates. For
  // 1, 2, 3, 5 the starts are 1 and 5 and the ends 3 and 5, which gives `1-3` and a lone `5`.
  const starts = slots.filter((slot) => !slots.includes(slot - 1))
  const ends = slots.filter((slot) => !slots.includes(slot + 1))
  return `JP ${starts.map((start, n) => (start === ends[n] ? start : `${start}-${ends[n]}`)).join(', ')}`
}

const distinct = <Value>(values: (Value | null | undefined)[]) => [...new Set(values)].filter((value) => value != null)

/** Who stands before a class in these hours: a substitute, where there is one. */
function teachersOf(records: Records, tanggal: string, slots: number[]): KbmTeacherPreview[] {
  // The preview passes its query text straight in, so the day is checked here before sessions are
  // looked up.
  if (!isDay(tanggal.slice(0, 10))) throw new Refusal(422, 'Tanggal tidak valid.')
  const lessons = sessionsOf(records, tanggal.slice(0, 10))
    .map((session) => {
      // A session without an end hour lasts one hour. One from 2 to 4, asked about with 1, 2, 3,
      // keeps the hours 2 and 3; one that keeps none is dropped.
      const [from, to] = [Number(session.slot_mulai), Number(session.slot_selesai ?? session.slot_mulai)]
      return { ...session, hours: slots.filter((slot) => from <= slot && slot <= to) }
    })
    .filter(({ hours }) => hours.length)
  return records
    .find('academic/guru')
    .flatMap(({ id, nama_guru, no_hp = null }) => {
      // A lesson counts for its substitute alone, so the regular teacher is left out unless
      // another lesson in these hours is theirs. A lesson whose guru_id is somebody else's is what
      // sets hasInval.
      const own = lessons.filter((lesson) => (lesson.guru_pelaksana_id ?? lesson.guru_id) === id)
      if (!own.length) return []
      return {
        guru_id: id,
        nama_guru,
        hasInval: own.some(({ guru_id }) => guru_id !== id),
        mapelList: distinct(own.map(({ mapel_id }) => records.get('academic/mapel', mapel_id)?.nama_mapel)),
        jamRangeLabel: hoursLabel(distinct(own.flatMap(({ hours }) => hours)).sort((a, b) => a - b)),
        kelasList: distinct(own.map(({ kelas_id }) => records.get('academic/kelas', kelas_id)?.nama_kelas)),
        hasValidPhone: !!waNumber(no_hp),
        no_hp,
      }
    })
    .sort((a, b) => a.nama_guru.localeCompare(b.nama_guru))
}

/** A word to the teachers of some lesson hours. */
export const announcements: Family = {
  actions: [
    {
      method: 'get',
      path: 'whatsapp/kbm-teachers-preview',
      who: leaders,
      run: ({ records, query }) => {
        // `1,,2` becomes 1 and 2. Empty pieces go before the conversion, since Number turns an
        // empty string into 0.
        const slots = text(query.slots).split(',').filter(Boolean).map(Number)
        return { data: { teachers: teachersOf(records, text(query.tanggal), slots) } }
      },
    },
    action({
      method: 'post',
      path: 'whatsapp/kbm-teachers-broadcast',
      who: leaders,
      body: {
        tanggal: required(is.date),
        slots: required(is.list(is.number)),
        guru_ids: required(is.list(is.id)),
        message: required(is.text, 'Pesan tidak boleh kosong'),
      },
      run: ({ records, shared, body: { tanggal, slots, guru_ids, message } }) => {
        // Asked before anything else, so a closed gateway is refused even when no chosen teacher
        // has a usable number and the loop below would send nothing.
        checkSender(records)
        // Ids of teachers who do not teach in these hours fall away silently; the request is
        // refused only if none remain.
        const chosen = teachersOf(records, tanggal, slots).filter(({ guru_id }) => guru_ids.includes(guru_id))
        if (!chosen.length) throw new Refusal(422, 'Pilih minimal satu guru yang mengajar pada jam tersebut.')
        const reached = chosen.filter(({ hasValidPhone }) => hasValidPhone)
        for (const { nama_guru, no_hp, jamRangeLabel, kelasList, mapelList } of reached) {
          // The keys carry their braces because the pattern below matches the whole gap. A day
          // without a time is read as midnight UTC, so it is formatted in UTC too; a zone to the
          // west would show the day before.
          const values = new Map([
            ['{nama}', nama_guru],
            [
              '{tanggal}',
              new Date(tanggal).toLocaleDateString('id-ID', {
                weekday: 'long',
                day: 'numeric',
                month: 'long',
                year: 'numeric',
                timeZone: 'UTC',
              }),
            ],
            ['{jam_mengajar}', jamRangeLabel],
            ['{kelas}', kelasList.join(', ')],
            ['{mapel}', mapelList.join(', ')],
            ['{sekolah}', text(shared.get('tenant', records.school)?.name)],
          ])
          // A gap without a value stays as written. The replacement is a function, so a dollar
          // sign in a name is taken literally.
          sendWhatsapp(records, {
            to: text(no_hp),
            message: message.replace(/\{\w+\}/g, (gap) => values.get(gap) ?? gap),
          })
        }
        const failed = chosen
          .filter(({ hasValidPhone }) => !hasValidPhone)
          .map(({ nama_guru }) => ({ nama_guru, reason: 'No. HP kosong' }))
        return { data: { sent: reached.length, failed } }
      },
    }),
  ],
}
