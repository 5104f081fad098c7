/*
 * Checks summonses, their printed letters and referrals, partly by working the screen and partly
 * by calling `bpbkApi` directly. Tests prepare single answers with `answerOnce` to bring about
 * failures or particular data, then look at the page and at the recorded requests. Counting
 * requests matters as much as the visible text, since several tests are about something not being
 * sent or created twice. Days are reckoned from the school's today, so the expectations do not
 * hang on a fixed date.
 */
import { screen, waitFor } from '@testing-library/react'
import { answerOnce, openApp, requests, signIn, visit } from '@tests/app'
import { catchDownloads, withoutPictures } from '@tests/files'
import { choose, fillIn, gone, press, pressLabel, row, user } from '@tests/screen'
import { expect, test } from 'vitest'

import { formatTanggal } from '@/core/dates'
import { addDays } from '@/core/days'
import { getTenantToday } from '@/core/time'
import { bpbkApi } from '@/student-affairs/counselling/api'
import { siswaApi } from '@/students/api'

test('parents are summoned, a failed sending can be repeated, and their absence leads to a new summons', async () => {
  await openApp('/bpbk/pemanggilan', 'bpbk@sekolah.test')
  await pressLabel('Tambah Pemanggilan')
  await fillIn('Siswa', 'siswa-0300{Enter}')
  await screen.findByText('Ganti Siswa')
  // Two characters, one short of the minimum, so the form must stay open with its message.
  await fillIn('Alasan Pemanggilan', 'Al')
  await press('Simpan')
  await screen.findByText('Alasan pemanggilan minimal 3 karakter')
  await fillIn('Alasan Pemanggilan', 'Alpa sepekan')
  await fillIn('Tempat', 'Aula')
  await press('Simpan')
  await gone('Jadwalkan Pemanggilan Orang Tua')
  const summons = await row('Alpa sepekan')
  // Read back for its id, which the prepared answers below need in their addresses.
  const [saved] = (await bpbkApi.getPemanggilan({ search: 'Alpa sepekan' })).rows
  expect(saved).toMatchObject({ tempat_pertemuan: 'Aula', status: 'BARU' })

  // The answer carries a message but no sign of success, and has to count as a refusal whose own
  // text is shown.
  answerOnce('post', `/bpbk/pemanggilan/${saved!.id}/send-whatsapp-parent`, { body: { message: 'Gateway terputus.' } })
  await user.click(summons.getByText('Kirim'))
  await screen.findByText('Gateway terputus.')
  // This time the sending succeeds and the marking that follows it fails. The summons therefore
  // keeps its 'Kirim' button although the parents have been reached.
  answerOnce('put', `/bpbk/pemanggilan/${saved!.id}`, { status: 500 })
  await user.click(summons.getByText('Kirim'))
  await screen.findByText(/^Panggilan sudah sampai ke orang tua, tetapi/)
  await user.click(summons.getByText('Kirim'))
  // The button exists for DIKIRIM alone, so finding it proves that the third click has marked the
  // summons.
  await user.click(await summons.findByText('Catat Hasil'))
  // The first was refused, the second reached the parents: the third only marks it.
  expect(requests('post', `/bpbk/pemanggilan/${saved!.id}/send-whatsapp-parent`)).toHaveLength(2)
  await choose('Kehadiran Orang Tua', 'Tidak hadir')
  await fillIn('Hasil dan Kesepakatan', 'Ibunya sakit')
  await press('Simpan')
  await user.click(await summons.findByText('Panggil Ulang'))
  await screen.findByText('Jadwalkan Pemanggilan Orang Tua')
  // Saved without filling in anything: student and reason must have come from the missed summons.
  await press('Simpan')
  await gone('Jadwalkan Pemanggilan Orang Tua')
  // Index 1 is the second creation. The attempt with the short reason must not have sent a
  // request, or the new summons would stand at another index.
  expect(requests('post', '/bpbk/pemanggilan')[1]?.body).toMatchObject({
    siswa_id: 'siswa-0300',
    alasan: 'Alpa sepekan',
    status: 'BARU',
  })
  // The old summons keeps its outcome. The new one has the same reason but is BARU, so the status
  // filter leaves exactly one row.
  expect((await bpbkApi.getPemanggilan({ search: 'Alpa sepekan', status: 'TIDAK_HADIR' })).rows).toMatchObject([
    { id: saved!.id, keterangan_pertemuan: 'Ibunya sakit' },
  ])
})

/**
 * Two days ahead, so the meeting is still to come whenever the tests run. The place is empty on
 * purpose: the second letter test fills it in by hand.
 */
const summonInTwoDays = () =>
  bpbkApi.createPemanggilan({
    siswa_id: 'siswa-0300',
    alasan: 'Alpa sepekan',
    tanggal_pemanggilan: addDays(getTenantToday(), 2),
    waktu_pertemuan: '13:00',
    tempat_pertemuan: null,
  })

test('the printed letter takes over day, hour and number of the summons that was sent, for its student alone', async () => {
  withoutPictures()
  const downloads = catchDownloads()
  await signIn('bpbk@sekolah.test')
  const [summoned, other] = await Promise.all(['siswa-0300', 'siswa-0301'].map((id) => siswaApi.detail(id)))
  const { data } = await summonInTwoDays()
  await bpbkApi.sendWhatsAppParent(data.id)
  await bpbkApi.updatePemanggilan(data.id, { status: 'DIKIRIM' })
  // A meeting of another student that has already taken place. It must not fill in an invitation,
  // but it must fill in the minutes at the end of this test.
  const held = await bpbkApi.createPemanggilan({
    siswa_id: 'siswa-0301',
    alasan: 'Sudah bertemu',
    tanggal_pemanggilan: getTenantToday(),
    waktu_pertemuan: '10:00',
    tempat_pertemuan: null,
  })
  await bpbkApi.updatePemanggilan(held.data.id, { status: 'HADIR' })
  visit('/bpbk/cetak-berkas')
  await choose('Jenis Dokumen', /^2\. SURAT PANGGILAN/)
  await choose('Kelas', new RegExp(`^${summoned!.Kelas!.nama_kelas}`))
  // The day may be told by the moment when it begins at the school.
  const [stored] = (await bpbkApi.getPemanggilan({ siswa_id: 'siswa-0300' })).rows
  // Midnight in western Indonesia is 17:00 UTC of the day before. If today is the 1st, this is the
  // 2nd at 17:00 UTC and so the 3rd at the school, the same day that `summonInTwoDays` chose.
  // Cutting the text at the T would give the 2nd.
  const begins = `${addDays(getTenantToday(), 1)}T17:00:00.000Z`
  // Prepared before the student is chosen, so that the letter is filled from this answer.
  answerOnce('get', '/bpbk/pemanggilan', {
    body: { success: true, data: [{ ...stored, tanggal_pemanggilan: begins }] },
  })
  await choose('Siswa', new RegExp(`^${summoned!.nama_siswa}`))
  const valueOf = (label: string) => screen.getByLabelText<HTMLInputElement>(label).value
  await waitFor(() => expect([valueOf('Waktu'), valueOf('Agenda')]).toEqual(['13.00 WIB', 'Alpa sepekan']))
  const day = formatTanggal(addDays(getTenantToday(), 2), { month: 'long' })
  expect(screen.getByLabelText('Tanggal Pertemuan').textContent).toBe(day)
  // Kept for comparison with the message after printing, which must name the same number.
  const number = valueOf('Nomor Surat')
  expect(number).toMatch(/^800 \/ \d+ \//)
  await waitFor(() => expect(screen.getByRole<HTMLButtonElement>('button', { name: 'Unduh PDF' }).disabled).toBe(false))
  await press('Unduh PDF')
  await waitFor(() => expect(downloads).toHaveLength(1))
  await screen.findByText(`Tercatat di agenda surat keluar dengan nomor ${number}.`)
  // The number was already entered when the summons was sent. Printing must not enter the letter a
  // second time.
  expect(requests('post', '/correspondence/surat-keluar')).toEqual([])

  // What parents promise in writing is not why they were called.
  await choose('Jenis Dokumen', /^5\. SURAT PERNYATAAN/)
  await waitFor(() => expect(valueOf('Agenda')).toBe(''))
  // A letter need not tell the day of the meeting.
  const origin = 'Digenerasikan dari modul BP/BK - Pemanggilan Orang Tua. Alasan: '
  // Holds no day of a meeting, just the number and the summary. The reason is expected without the
  // fixed words in front of it.
  const letter = { id: 'a', siswa_id: 'siswa-0300', nomor_surat: '800 / 7', isi_ringkas: `${origin}Alpa sepekan` }
  answerOnce('get', '/correspondence/surat-keluar', { body: { success: true, data: [letter] } })
  await choose('Jenis Dokumen', /^2\. SURAT PANGGILAN/)
  await waitFor(() => expect([valueOf('Agenda'), valueOf('Nomor Surat')]).toEqual(['Alpa sepekan', '800 / 7']))
  // The other student's summons is HADIR, so hour and number must be emptied and not left over
  // from the first student.
  await choose('Siswa', new RegExp(`^${other!.nama_siswa}`))
  await waitFor(() => expect([valueOf('Waktu'), valueOf('Nomor Surat')]).toEqual(['', '']))
  await choose('Jenis Dokumen', /^4\. BERITA ACARA/)
  await waitFor(() => expect([valueOf('Waktu'), valueOf('Agenda')]).toEqual(['10.00 WIB', 'Sudah bertemu']))
})

// The letter is opened, left for another page and opened again. What the summons supplies must be
// renewed, while what was typed by hand must survive.
test('a summons that is moved and sent while its letter lies open is printed with its new day and number', async () => {
  withoutPictures()
  const downloads = catchDownloads()
  await signIn('bpbk@sekolah.test')
  const { data } = await summonInTwoDays()
  const summoned = (await siswaApi.detail('siswa-0300'))!
  visit('/bpbk/dashboard')
  await press('Cetak Berkas')
  await choose('Jenis Dokumen', /^2\. SURAT PANGGILAN/)
  await choose('Kelas', new RegExp(`^${summoned.Kelas!.nama_kelas}`))
  await choose('Siswa', new RegExp(`^${summoned.nama_siswa}`))
  const valueOf = (label: string) => screen.getByLabelText<HTMLInputElement>(label).value
  await waitFor(() => expect(valueOf('Waktu')).toBe('13.00 WIB'))
  // The summons has no place, so this value can come from nowhere but the user.
  await fillIn('Tempat', 'Aula')

  await press('Pemanggilan Orang Tua')
  await bpbkApi.sendWhatsAppParent(data.id)
  // Hour and status change in one update while the letter is out of sight, after the sending that
  // gives it a number.
  await bpbkApi.updatePemanggilan(data.id, { waktu_pertemuan: '09:00', status: 'DIKIRIM' })
  await press('Cetak Berkas')
  await waitFor(() => expect([valueOf('Waktu'), valueOf('Tempat')]).toEqual(['09.00 WIB', 'Aula']))
  await waitFor(() => expect(screen.getByRole<HTMLButtonElement>('button', { name: 'Unduh PDF' }).disabled).toBe(false))
  await press('Unduh PDF')
  await waitFor(() => expect(downloads).toHaveLength(1))
  // An empty list shows that the letter used the number from the sending and registered none of
  // its own.
  expect(requests('post', '/correspondence/surat-keluar')).toEqual([])
})

test('a referral needs a case of its student, but no progress', async () => {
  await openApp('/bpbk/rujukan', 'bpbk@sekolah.test')
  const kasus = await bpbkApi.getKasusBKById('kasus-1')
  await pressLabel('Tambah Rujukan')
  await fillIn('Pihak Rujukan', 'Klinik Sehat')
  await fillIn('Alasan Rujukan', 'Perlu psikolog')
  // Neither student nor case is chosen yet, and the missing case is what the form complains about.
  await press('Simpan')
  await screen.findByText('Kasus wajib dipilih')
  // The student must be the owner of 'kasus-1', because the select offers the cases of the chosen
  // student.
  await fillIn('Siswa', `${kasus.siswa_id}{Enter}`)
  await screen.findByText('Ganti Siswa')
  await choose('Kasus', new RegExp(`^${kasus.judul}`))
  await press('Simpan')
  expect((await row('Klinik Sehat')).getByText(kasus.judul)).toBeTruthy()
})

test('a referral says whose it is', async () => {
  await signIn('bpbk@sekolah.test')
  const kasus = await bpbkApi.getKasusBKById('kasus-1')
  const { id, judul, siswa_id, Siswa } = kasus
  answerOnce('get', '/bpbk/cases', { body: { success: true, data: { cases: [kasus] } } })
  // The referral is given nothing but its own id and that of its case. Title and student in the
  // result can therefore come only from the case answered above.
  answerOnce('get', '/bpbk/rujukan', { body: { success: true, data: { list: [{ id: 'r', kasus_bk_id: id }] } } })
  expect((await bpbkApi.getRujukan()).rows).toMatchObject([
    { id: 'r', KasusBK: { judul }, siswa_id, Siswa: { nama_siswa: Siswa!.nama_siswa } },
  ])
})

test('a homeroom teacher refers a student without a case, and a second try opens no second one', async () => {
  await openApp('/dashboard?tab=binaan&subtab=deteksi', 'walikelas@sekolah.test')
  await user.click((await screen.findAllByText('Rujuk BP/BK'))[0]!)
  await screen.findByText('Rujuk Kasus')
  // Refuses the referral alone. The case has been opened by then, which is the situation the
  // second press has to cope with.
  answerOnce('post', '/bpbk/rujukan', { body: { message: 'Server sibuk.' } })
  await press('Simpan')
  await screen.findByText('Server sibuk.')
  await press('Simpan')
  await screen.findByText('Rujukan berhasil disimpan')
  // An array matches only at equal length, so this also proves that exactly one case was opened in
  // the two tries.
  expect(requests('post', '/bpbk/cases')).toMatchObject([{ body: { visibility: 'LIMITED' } }])
})

test('an id cannot change the address that is asked', async () => {
  await openApp('/bpbk/rujukan', 'bpbk@sekolah.test')
  // Put into the path as it stands, this id would lead from the referrals to a case. The 404 shows
  // that it is looked up as the id of a referral.
  await expect(bpbkApi.deleteRujukan('../cases/kasus-1')).rejects.toMatchObject({ status: 404 })
})
