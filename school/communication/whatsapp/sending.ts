/*
 * Lets staff find WhatsApp recipients and send them a PDF or a plain text. The people table turns
 * teachers, pupils and parents into one common shape, recipientsOf keeps those with a usable
 * number, and the recipients route searches, sorts and cuts the result. The two post routes check
 * the body and hand a letter to sendWhatsapp, under the user's own id or the school's.
 */
import type { RecipientType, WhatsappDocumentRecipient } from '../../../src/communication/whatsapp/rules.ts'
import { titleOf } from '../../academic/posts.ts'
import { holderOf, postsOf } from '../../access/people.ts'
import { staff } from '../../engine/access.ts'
import { action, Refusal, text, type Family } from '../../engine/action.ts'
import { is, required, texts } from '../../engine/body.ts'
import type { Records } from '../../engine/store.ts'
import { activeStaff } from '../../teachers/active.ts'
import { gatewayOf, parentPhoneOf, SCHOOL, sendWhatsapp, waNumber } from './outbox.ts'

type Reader = Pick<Records, 'get' | 'find'>
/**
 * The phone is kept as stored, of unknown type, until recipientsOf has put it through waNumber.
 */
type Person = { id: string; name: string; phone: unknown; subtitle: string }

/** Newcomers are written to before their first day. */
const pupils = (records: Reader) =>
  ['AKTIF', 'AKTIF_PPDB']
    .flatMap((status) => records.find('academic/siswa', { status }))
    .map((siswa) => {
      // A pupil whose class is not found is still listed, under a fixed label in place of the
      // class name.
      return { siswa, kelas: records.get('academic/kelas', siswa.kelas_id)?.nama_kelas ?? 'Tanpa kelas' }
    })

/**
 * One reader for each recipient type. The Record type makes the compiler ask for a new entry here
 * whenever RecipientType grows.
 */
const people: Record<RecipientType, (records: Reader) => Person[]> = {
  GURU: (records) =>
    activeStaff(records).map((guru) => {
      const posts = postsOf(records, holderOf(guru)).map(titleOf)
      // Joining no posts gives an empty string, which is falsy, so a teacher without posts falls
      // through to the plain label for their kind of staff.
      const subtitle = posts.join(', ') || (guru.jenis_ptk === 'TENAGA_KEPENDIDIKAN' ? 'Staf' : 'Guru')
      return { id: guru.id, name: guru.nama_guru, phone: guru.no_hp, subtitle }
    }),
  SISWA: (records) =>
    pupils(records).map(({ siswa, kelas }) => ({
      id: siswa.id,
      name: siswa.nama_siswa,
      phone: siswa.no_hp,
      subtitle: kelas,
    })),
  // The id gets a prefix because parent and pupil come from the same record and would otherwise
  // share one id in a mixed list. The name is the first filled one of father, mother and guardian;
  // || also passes over empty strings.
  ORTU: (records) =>
    pupils(records).map(({ siswa, kelas }) => ({
      id: `ortu-${siswa.id}`,
      name: siswa.nama_ayah || siswa.nama_ibu || siswa.nama_wali || `Orang tua ${siswa.nama_siswa}`,
      phone: parentPhoneOf(siswa),
      subtitle: `Orang tua ${siswa.nama_siswa}, ${kelas}`,
    })),
}

/** Those of one kind whom WhatsApp can reach. */
export const recipientsOf = (records: Reader, recipientType: RecipientType): WhatsappDocumentRecipient[] =>
  people[recipientType](records).flatMap(({ phone, ...person }) => {
    // A person whose number waNumber cannot use is dropped by returning an empty list to flatMap.
    // The others keep the number as typed for display, beside the normalized one.
    const normalizedPhone = waNumber(phone)
    return normalizedPhone ? [{ ...person, phone: text(phone), normalizedPhone, recipientType }] : []
  })

/**
 * Both post routes share these fields. Any senderMode other than USER, a missing one included,
 * sends as the school.
 */
const addressed = { to: required(is.text, 'Penerima wajib diisi.'), senderMode: is.oneOf('GATEWAY', 'USER') }
const byName = new Intl.Collator('id')

/** Documents and texts that staff send from any screen. */
export const sending: Family = {
  actions: [
    {
      method: 'get',
      path: 'whatsapp/document-targets',
      who: staff,
      run: ({ records }) => {
        const { status, phoneNumber } = gatewayOf(records)
        const connected = status === 'connected'
        // Groups are read only while the gateway is connected; otherwise the list is empty,
        // whatever the records hold.
        return { data: { status, connected, phoneNumber, groups: connected ? records.find('whatsapp/groups') : [] } }
      },
    },
    {
      method: 'get',
      path: 'whatsapp/document-recipients',
      who: staff,
      run: ({ records, query }) => {
        // The search ignores case and outer spaces. Without a search the wanted text is empty,
        // which every string includes, so nobody is filtered out.
        const wanted = (query.search ?? '').trim().toLowerCase()
        const found = (['GURU', 'SISWA', 'ORTU'] as const)
          .filter((type) => !query.type || type === query.type)
          .flatMap((type) => recipientsOf(records, type))
          .filter(({ name, subtitle, phone }) => `${name} ${subtitle} ${phone}`.toLowerCase().includes(wanted))
          .sort((a, b) => byName.compare(a.name, b.name))
        // A missing, zero or unreadable limit becomes 100. The cut comes after sorting, so it
        // keeps the first names of the alphabet across the requested types.
        return { data: found.slice(0, Number(query.limit) || 100) }
      },
    },
    action({
      method: 'post',
      path: 'whatsapp/send-document',
      who: staff,
      body: {
        ...addressed,
        fileBase64: required(is.text),
        fileName: required(is.text),
        ...texts('mimetype', 'caption'),
      },
      run: ({ records, user, body: { to, senderMode, fileBase64, fileName, caption } }) => {
        const file = Buffer.from(fileBase64, 'base64')
        // The decoded bytes are tested, not the declared file name or type. Reading them as latin1
        // maps one byte to one character, so five characters are exactly the first five bytes.
        if (file.toString('latin1', 0, 5) !== '%PDF-') throw new Refusal(415, 'Berkas yang dikirim bukan PDF.')
        // The size is that of the decoded file; its base64 text is about a third longer.
        const letter = { to, message: caption ?? '', fileName, sizeBytes: file.length }
        sendWhatsapp(records, letter, senderMode === 'USER' ? user.id : SCHOOL)
        return { data: null, message: 'Dokumen berhasil dikirim.' }
      },
    }),
    action({
      method: 'post',
      path: 'whatsapp/send-message',
      who: staff,
      body: { ...addressed, message: required(is.text, 'Pesan tidak boleh kosong') },
      run: ({ records, user, body: { to, senderMode, message } }) => {
        sendWhatsapp(records, { to, message }, senderMode === 'USER' ? user.id : SCHOOL)
        return { data: null }
      },
    }),
  ],
}
