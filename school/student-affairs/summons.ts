/*
 * Sends parents a summons and keeps the official letter in step with it. The letter's id is the
 * summons's id after "surat-", and by that id each step finds it again. Sending tells the parents
 * and files the letter once; later changes to the summons are carried into the letter until it is
 * signed; deleting or restoring the summons withdraws or revives a letter that still awaits its
 * signature.
 */
import { isDeepStrictEqual as isSame } from 'node:util'

import { awaitsSignature } from '../../src/office/rules.ts'
import { parentPhoneOf, sendWhatsapp } from '../communication/whatsapp/outbox.ts'
import { found, Refusal, text, type Call } from '../engine/action.ts'
import { dayHere } from '../engine/clock.ts'
import type { Doc, Row } from '../engine/store.ts'
import { fileLetter, holdNumber } from '../office/letterNumbers.ts'
import { signerOf } from '../office/signer.ts'

const letters = 'correspondence/surat-keluar'

/** Said to whoever has summoned parents without a number: they may not look into the app. */
export const withoutNumber = ({ records, id }: Call) =>
  parentPhoneOf(found(records.get('academic/siswa', records.get('bpbk/pemanggilan', id)?.siswa_id)))
    ? undefined
    : 'Panggilan terkirim di aplikasi saja: nomor WhatsApp orang tua belum terdaftar.'

/** Tells the parents, and the first time enters the summons in the register of outgoing letters. */
export function sendSummons(call: Call, summons: Row<'bpbk/pemanggilan'>) {
  const { records, shared, user, announce, announceToParents, host } = call
  const { id, siswa_id, alasan, status } = summons
  // DIKIRIM is let through as well, so a summons can be sent again as a reminder until its outcome
  // is recorded.
  if (status !== 'BARU' && status !== 'DIKIRIM') throw new Refusal(409, 'Pertemuan ini sudah dicatat hasilnya.')
  const siswa = found(records.get('academic/siswa', siswa_id))
  const pemanggilan = invitationOf(summons)
  // Has to come before any message goes out: it throws when a signed letter says something else,
  // and then the parents have not been told a date that their letter contradicts.
  correctLetter(call, summons)
  // A bare date is read as midnight UTC, so it is also written out in UTC; another time zone could
  // name the day before.
  const day = new Intl.DateTimeFormat('id-ID', { dateStyle: 'full', timeZone: 'UTC' }).format(
    new Date(pemanggilan.tanggal.slice(0, 10)),
  )
  const message = `Orang tua/wali ${siswa.nama_siswa} dimohon hadir: ${[day, pemanggilan.waktu, pemanggilan.tempat].filter(Boolean).join(', ')}.`
  const to = parentPhoneOf(siswa)
  // The link opens once the letter is signed.
  const public_token = records.get(letters, `surat-${id}`)?.public_token ?? crypto.randomUUID()
  // When the letter is already filed its token is used again, so the link is the same in every
  // message about this summons.
  if (to) sendWhatsapp(records, { to, message: `${message} Surat resmi: ${host.origin ?? ''}/surat/${public_token}` })
  records.put('notifications/logs', {
    id: crypto.randomUUID(),
    siswa_id,
    type: 'BK_SUMMONS_ISSUED',
    status: 'SENT',
    subject: 'Pemanggilan Orang Tua',
    message,
    created_at: new Date().toISOString(),
  })
  announceToParents(siswa_id, 'notification', { message })
  // Sending again ends here, with the parents told and the register untouched.
  if (records.get(letters, `surat-${id}`)) return

  // It may have been printed before it was sent, and then has its number.
  const printed = records
    .find(letters, { siswa_id, kategori_surat: 'Panggilan' })
    .find(
      (one) =>
        awaitsSignature(one) &&
        one.isi_ringkas === `Digenerasikan dari modul Cetak Berkas (bpbk). Agenda: ${alasan}` &&
        text(one.tanggal_surat) >= dayHere(text(summons.created_at)),
    )
  // The printed letter makes way for the one filed below, which takes over its number, so the
  // summons does not stand in the register twice.
  if (printed) records.remove(letters, printed.id)
  // The later spread wins: the school's own settings override the shared ones.
  const config = { ...shared.get('setting', 'system-config'), ...records.get('setting', 'system-config') } as Doc
  // Only an explicit false skips the signature; where the setting is missing, the letter waits for
  // it.
  const isSignedFirst = config.bpbk_summons_require_principal_approval !== false
  fileLetter(records, `panggilan:${id}`, {
    id: `surat-${id}`,
    nomor_surat: printed?.nomor_surat ?? holdNumber(records, `panggilan:${id}`, '800'),
    kategori_surat: 'Panggilan',
    judul: `Surat Panggilan Orang Tua: ${siswa.nama_siswa}`,
    tujuan_surat: 'Orang Tua / Wali Siswa',
    isi_ringkas: summaryOf(summons),
    ...(isSignedFirst ? { status: 'MENUNGGU_TTD' } : { status: 'DIKIRIM', penandatangan: signerOf(call) }),
    siswa_id,
    pemanggilan,
    public_token,
    created_by: user.id,
  })
  announce('surat_keluar_update', { id: `surat-${id}` })
}

/**
 * Missing values become null because the strict comparison in correctLetter tells null from
 * undefined and would otherwise see a change where there is none.
 */
const invitationOf = (summons: Row<'bpbk/pemanggilan'>) => ({
  tanggal: summons.tanggal_pemanggilan,
  waktu: summons.waktu_pertemuan ?? null,
  tempat: summons.tempat_pertemuan ?? null,
  alasan: summons.alasan,
})

const summaryOf = ({ alasan }: Row<'bpbk/pemanggilan'>) =>
  `Digenerasikan dari modul BP/BK - Pemanggilan Orang Tua. Alasan: ${alasan}`

/** The letter says when and why as the summons does. Once it is signed, neither changes any more. */
export function correctLetter({ records, announce }: Call, summons: Row<'bpbk/pemanggilan'>, before?: typeof summons) {
  const letter = records.get(letters, `surat-${summons.id}`)
  const pemanggilan = invitationOf(summons)
  // There is nothing to do if the letter already says the same, or if the edit left the invitation
  // alone. Without the second case, an edit that touches neither time, place nor reason could be
  // refused over a signed letter that differs.
  const former = [letter?.pemanggilan, before && invitationOf(before)]
  if (!letter || former.some((one) => isSame(one, pemanggilan))) return
  if (letter.status === 'DIKIRIM')
    throw new Refusal(409, 'Surat pemanggilan ini sudah ditandatangani. Buat pemanggilan baru untuk jadwal lain.')
  records.put(letters, { ...letter, pemanggilan, isi_ringkas: summaryOf(summons) })
  announce('surat_keluar_update', { id: letter.id })
}

/**
 * Also serves as a mark: a restored summons revives its letter only if the reason for refusal is
 * exactly this text. A letter refused for another reason stays refused.
 */
const WITHDRAWN = 'Pemanggilan dibatalkan oleh BP/BK.'

/** Nobody is asked to sign a summons that lies in the recycle bin. A letter that is signed stays as it is. */
export function followWithLetter({ records, announce }: Call, { id, deleted_at }: Doc) {
  const letter = records.get(letters, `surat-${id}`)
  if (!letter) return
  if (deleted_at && awaitsSignature(letter)) {
    records.put(letters, { ...letter, status: 'DITOLAK', alasan_penolakan: WITHDRAWN })
  } else if (!deleted_at && letter.alasan_penolakan === WITHDRAWN) {
    records.put(letters, { ...letter, status: 'MENUNGGU_TTD', alasan_penolakan: null })
  } else return
  announce('surat_keluar_update', { id: letter.id })
}
