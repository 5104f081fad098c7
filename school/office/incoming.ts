/*
 * Keeps the register of letters that reach the school and hands single letters on to a user. A
 * letter becomes DISPOSISI through an action of its own, and PROSES or SELESAI through an ordinary
 * update. Its recipient may read it because the row names him, so a new disposition moves the
 * access and the notifications together. A seed fills one school with examples.
 */
import { notify } from '../communication/notify.ts'
import { own } from '../engine/access.ts'
import { action, found, Refusal, text, type Family } from '../engine/action.ts'
import { is, required, texts } from '../engine/body.ts'
import { addDays, today } from '../engine/clock.ts'
import { only, resource, show } from '../engine/resource.ts'
import type { Row } from '../engine/store.ts'
import { pick } from '../seed/names.ts'
import { inboxReaders } from './access.ts'

const path = 'correspondence/surat-masuk'

const dispose = action({
  method: 'post',
  path: `${path}/:id/disposisi`,
  // Whoever signs for the school also says who sees to a letter.
  who: ['correspondence.inbox.manage', 'correspondence.outbox.sign'],
  body: {
    penerima_id: required(is.id, 'Penerima disposisi wajib dipilih'),
    instruksi: required(is.text, 'Instruksi disposisi wajib diisi'),
  },
  run: (call) => {
    const { records, id, body } = call
    const letter = found(records.get(path, id))
    const recipient = records.get('user', body.penerima_id)
    // Nothing has been written yet, so an unknown recipient leaves the letter and the
    // notifications as they were.
    if (!recipient) throw new Refusal(422, 'Penerima disposisi tidak ditemukan.')
    // No state bars a disposition: a letter that is SELESAI goes back to DISPOSISI.
    const disposed = {
      ...letter,
      status: 'DISPOSISI',
      penerima_disposisi_id: body.penerima_id,
      disposisi_instruksi: body.instruksi,
    }
    records.put(path, disposed)
    // Earlier notifications are found by this same link, so its form must stay the one under which
    // they were sent.
    const link = `/correspondence/disposisi/${id}`
    const before = letter.penerima_disposisi_id
    // Choosing the same person again moves nothing; they just get the new instruction below.
    if (before && before !== body.penerima_id) {
      // The letter opens to them no more, and neither do the links that they were sent.
      for (const told of records.find('notifications/logs', { user_id: before, path: link }))
        records.put('notifications/logs', { ...told, path: null })
      // This message carries no path, since its reader can no longer open the letter.
      const message = `Penerima sekarang: ${text(recipient.full_name)}`
      notify(call, before, { type: 'TASK', subject: `Disposisi dialihkan: ${letter.judul}`, message })
    }
    const subject = `Disposisi: ${letter.judul}`
    notify(call, body.penerima_id, { type: 'TASK', subject, message: body.instruksi, path: link })
    call.announce('surat_masuk_update', { id })
    return { data: show(call, path, disposed) }
  },
})

/** The register of incoming letters. */
export const incomingLetters: Family = {
  actions: resource(path, {
    search: ['judul', 'nomor_surat', 'asal_surat'],
    filters: { status: 'text' },
    latest: 'tanggal_surat',
    fields: {
      ...texts('nomor_surat', 'judul', 'asal_surat', 'ringkasan'),
      tanggal_surat: is.date,
      status: required(is.oneOf('PROSES', 'SELESAI')).optional(),
    },
    required: { nomor_surat: 'Nomor surat wajib diisi', judul: 'Perihal surat wajib diisi' },
    // A client may send neither BARU nor DISPOSISI as a status, so no update sets a letter back to
    // them.
    stamp: () => ({ status: 'BARU' }),
    // Of the recipient's account only the id and the name go out; a letter without a known
    // recipient shows null.
    derive: ({ penerima_disposisi_id }, { records }) => {
      const recipient = records.get('user', penerima_disposisi_id)
      return { PenerimaDisposisi: recipient ? only(recipient, ['id', 'full_name']) : null }
    },
    read: [...inboxReaders, own.user('penerima_disposisi_id')],
    write: 'correspondence.inbox.manage',
    actions: [dispose],
  }),
  seeds: { cakrawala: { [path]: seedIncoming } },
}

/**
 * The third column is the id of the user to whom the seed hands the letter.
 */
const senders = [
  ['Cabang Dinas Pendidikan Wilayah VII', 'Undangan Rapat Koordinasi Kepala SMK', 'kurikulum'],
  ['PT Nusantara Teknologi Mandiri', 'Penawaran Kerja Sama Praktik Kerja Lapangan', 'hubin'],
  ['Puskesmas Kiaracondong', 'Pemberitahuan Pemeriksaan Kesehatan Berkala Peserta Didik', 'kesiswaan'],
  ['Dinas Pendidikan Provinsi Jawa Barat', 'Permintaan Data Sarana dan Prasarana Sekolah', 'sarpras'],
] as const

function seedIncoming(): Row<typeof path>[] {
  return Array.from({ length: 24 }, (_, place) => {
    const [asal_surat, judul, recipient] = pick(senders, place)
    // Letters lie three days apart: place 0 is dated yesterday with number 482, place 23 is 70
    // days old with number 321.
    const tanggal_surat = addDays(today(), -1 - 3 * place)
    // From place 6 on the list has no entry, and the letter counts as SELESAI. A letter that is
    // BARU gets no recipient, as spreading `false` adds nothing.
    const status = ['BARU', 'BARU', 'BARU', 'DISPOSISI', 'DISPOSISI', 'PROSES'][place] ?? 'SELESAI'
    return {
      id: `masuk-${place + 1}`,
      nomor_surat: `${482 - 7 * place}/UM/${tanggal_surat.slice(0, 4)}`,
      judul,
      asal_surat,
      tanggal_surat,
      status,
      ...(status !== 'BARU' && {
        penerima_disposisi_id: recipient,
        disposisi_instruksi: 'Mohon dipelajari dan ditindaklanjuti, lalu laporkan hasilnya.',
      }),
    }
  })
}
