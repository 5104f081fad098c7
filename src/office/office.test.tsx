/*
 * Drives the office pages as a user would, by their labels, and checks what is shown as well as
 * what was sent. Tests sign in, open a page, act on it, then compare the screen with the recorded
 * requests or with a fresh read through the API modules. answerOnce sets the reply to one coming
 * request, so it has to be set before the step that sends that request. The awaited texts between
 * steps are part of the order: they keep the next step from acting on a page that is still
 * loading.
 */
import { act, fireEvent, screen, waitFor, within } from '@testing-library/react'
import { answerOnce, hearColleagues, moveSchoolTo, openApp, requests, signIn, visit } from '@tests/app'
import { catchDownloads, withCapturedSheets, withoutPictures } from '@tests/files'
import { readPdf } from '@tests/pdf'
import {
  answer,
  choose,
  fillIn,
  gone,
  onPhone,
  press,
  pressLabel,
  row,
  rowAction,
  rowActions,
  user,
} from '@tests/screen'
import toast from 'react-hot-toast'
import { expect, test, vi } from 'vitest'

import { tahunPelajaranApi } from '@/academic/periods/api'
import { formatTenantDateTime } from '@/core/dates'
import { addDays } from '@/core/days'
import { apiRequest } from '@/core/request'
import { useAuthStore } from '@/core/session'
import { getTenantToday } from '@/core/time'
import { suratKeteranganApi } from '@/office/certificates/api'
import { clearanceBastApi, dknApi } from '@/office/graduation/api'
import type { DknArchived } from '@/office/graduation/rules'
import { downloadPublicSuratPdf } from '@/office/letters/letterFiles'
import { rapatApi } from '@/office/meetings/api'
import type { PrintedForm } from '@/print/pdf/request'

import { correspondenceApi } from './api'

const clerk = 'tu@sekolah.test'
/**
 * The year is cut from today's date at the school, so the expected number moves with the calendar:
 * in 2026, number(126) gives "800 / 126 / TU / 2026".
 */
const number = (count: number) => `800 / ${count} / TU / ${getTenantToday().slice(0, 4)}`
/**
 * Takes the newest matching request. Without one the result is undefined, and a toMatchObject on
 * it fails.
 */
const lastBody = (method: string, path: string) => requests(method, path).at(-1)?.body

test('an edit of a print centre’s letter shows in the register, and keeps its origin', async () => {
  await openApp('/correspondence/surat-keluar', clerk)
  // Read before the edit, since these are the values that the form has to send back untouched.
  const { tujuan_surat, nomor_surat, Siswa } = await correspondenceApi.getSuratKeluarById('surat-1')
  await rowAction(number(126), 'Edit')
  await fillIn('Perihal', 'Panggilan kedua{Enter}')
  await row('Panggilan kedua')
  // One typed subject fills both perihal and judul. The other fields were not touched by the user,
  // yet they must be in the request, or the link to the student and the note of origin could be
  // lost.
  expect(lastBody('put', '/correspondence/surat-keluar/surat-1')).toMatchObject({
    perihal: 'Panggilan kedua',
    judul: 'Panggilan kedua',
    tujuan_surat,
    nomor_surat,
    siswa_id: Siswa!.id,
    isi_ringkas: 'Digenerasikan dari modul Cetak Berkas (kesiswaan). Agenda: Keterlambatan berulang',
  })
  // The labels are joined to one string, so this also fails on a longer label that contains the
  // words.
  expect((await rowActions('Panggilan kedua')).join()).not.toContain('Tanda Tangani')
})

test('a letter’s tab opens within the click, and gets the PDF once it is drawn', async () => {
  catchDownloads()
  withoutPictures()
  const replace = vi.fn<(url: string) => void>()
  // Only what the page needs of a window: a detached document to write into, and a replace that
  // records the address it is given.
  const tab = { document: document.implementation.createHTMLDocument(), location: { replace }, closed: true }
  const open = vi.spyOn(window, 'open').mockReturnValue(tab as unknown as Window)
  await openApp('/correspondence/surat-keluar', clerk)
  // fireEvent is synchronous, unlike user.click, so the next line runs before any awaited work
  // can. A window.open that came after an await would not be counted yet, and browsers tend to
  // block such a tab as a popup.
  fireEvent.click((await row(number(126))).getByLabelText(/^Buka PDF /))
  expect(open).toHaveBeenCalledOnce()
  await screen.findByText('Surat berhasil dibuka!')
  // The success message was awaited first, so the address is checked once the drawing is over; a
  // second replace would fail the test.
  expect(replace).toHaveBeenCalledExactlyOnceWith('blob:download')
})

test('on a phone a letter takes a line, and unfolds to what can be done with it', async () => {
  onPhone()
  await openApp('/correspondence/surat-masuk', clerk)
  // expanded: false matches just a folded entry, which proves that the letter starts closed. The
  // first match is taken if several letters begin with the same words.
  const [letter] = await screen.findAllByRole('button', { name: /^Penawaran Kerja Sama/, expanded: false })
  // queryByText gives null where getByText would throw. The check belongs before the click, as
  // unfolding is what brings the action.
  expect(screen.queryByText('Disposisi')).toBeNull()
  await user.click(letter!)
  await press('Disposisi')
  await screen.findByLabelText('Instruksi')
})

test('the principal disposes of one letter and signs another', async () => {
  await openApp('/correspondence/surat-masuk', 'kepsek@sekolah.test')
  await rowAction(/^482\//, 'Disposisi')
  await choose('Penerima Disposisi', 'Budi Santoso, S.Pd.')
  await fillIn('Instruksi', 'Wakili saya')
  await press('Simpan Disposisi')
  // Waits until the form has closed, so that the name found next is the one in the row and not the
  // choice in the form.
  await gone('Simpan Disposisi')
  await (await row(/^482\//)).findByText('Budi Santoso, S.Pd.')

  visit('/correspondence/surat-keluar/surat-1/approve')
  await press('Setujui & Tanda Tangani')
  await screen.findByText('Telah Dikirim')
  // Once the letter is sent it can no longer be refused, so that button must have left with the
  // approval.
  expect(screen.queryByText('Tolak')).toBeNull()
})

test('a disposition replaces none that a colleague has given meanwhile', async () => {
  await openApp('/correspondence/surat-masuk', clerk)
  await rowAction(/^482\//, 'Disposisi')
  await choose('Penerima Disposisi', 'Budi Santoso, S.Pd.')
  await fillIn('Instruksi', 'Mohon diarsipkan')
  const path = '/correspondence/surat-masuk/masuk-1/disposisi'
  // Sent around the page while its form is open, so the form still rests on the letter as it was
  // before the colleague's disposition.
  await apiRequest('post', path, { data: { penerima_id: 'kurikulum', instruksi: 'Wakili saya' } })
  await press('Simpan Disposisi')
  await screen.findAllByText(/diubah orang lain/)
  // A single POST is expected on this path, although two dispositions were written in the test:
  // the second one stops at the message.
  expect(requests('post', path)).toHaveLength(1)
})

test('a letter that is changed under the signer’s eyes is read again before it is signed', async () => {
  const path = '/correspondence/surat-keluar/surat-1'
  const change = (perihal: string) => apiRequest('put', path, { data: { perihal } })
  await openApp(`${path}/approve`)
  await screen.findByText('Setujui & Tanda Tangani')
  // On a slow line nobody has told the page.
  await change('Diberhentikan')
  // This press does not sign. The page finds the changed subject, shows it, and asks for a
  // confirmation that it was read.
  await press('Setujui & Tanda Tangani')
  await screen.findByText('Diberhentikan')
  await press('Sudah Saya Baca')
  // From here on changes reach the page by themselves, so the next one has to appear without a
  // press on the sign button.
  await hearColleagues()
  await change('Beasiswa')
  await screen.findByText('Beasiswa')
  // The earlier confirmation counted for the earlier text only; a new change takes the sign button
  // away again.
  expect(screen.queryByText('Setujui & Tanda Tangani')).toBeNull()
  await press('Sudah Saya Baca')
  // The two changes went out by PUT, so an empty list of POSTs shows that the first press on the
  // sign button sent no signature.
  expect(requests('post')).toEqual([])
  await press('Setujui & Tanda Tangani')
  await screen.findByText('Telah Dikirim')
})

test('of all letters, one is submitted and sent back with its reason, and another one is done', async () => {
  await openApp('/correspondence/surat-keluar')
  // Functions rather than values, so that each call reads the register anew and can be compared
  // with an earlier reading.
  const outbox = async () => (await correspondenceApi.getSuratKeluar({ limit: 100 })).rows
  const inbox = async () => (await correspondenceApi.getSuratMasuk({ limit: 100 })).rows
  const draft = (await outbox()).findLast(({ status }) => status === 'DRAFT')!
  // Kept aside to prove later that submitting and refusing the draft left the other letters as
  // they were.
  const others = (await outbox()).filter(({ id }) => id !== draft.id)
  await rowAction(draft.nomor_surat, 'Ajukan Tanda Tangan')
  await screen.findByText('Surat diajukan untuk ditandatangani')
  expect(await correspondenceApi.getSuratKeluarById(draft.id)).toMatchObject({ status: 'MENUNGGU_TTD' })
  // The same row is used for the refusal: the page for signing offers both ways out, and the
  // letter must be submitted before it gets there.
  await rowAction(draft.nomor_surat, 'Tanda Tangani')
  await press('Tolak')
  await fillIn('Alasan Penolakan', ' Tujuan keliru ')
  await press('Tolak Surat')
  await (await row(draft.nomor_surat)).findByText('Tujuan keliru')
  // A deep comparison, in order, so a changed field, a missing letter or an additional one would
  // fail it.
  expect((await outbox()).filter(({ id }) => id !== draft.id)).toEqual(others)

  const before = await inbox()
  const done = before.findLast(({ status }) => status === 'PROSES')!
  visit('/correspondence/surat-masuk')
  await rowAction(done.nomor_surat, 'Tandai Selesai')
  await screen.findByText('Status surat diperbarui')
  // done is an element of before, so comparing by identity finds exactly that letter. The expected
  // list is the old one with a single status exchanged.
  expect(await inbox()).toEqual(before.map((one) => (one === done ? { ...one, status: 'SELESAI' } : one)))
})

test('parents download the summons with its own appointment', async () => {
  const downloads = catchDownloads()
  withoutPictures()
  await signIn()
  visit('/surat/contoh')
  await press('Unduh PDF Resmi')
  await screen.findByText('Berkas PDF resmi berhasil diunduh!')
  // \S+ allows no space in the file name between the prefix and the extension.
  expect(downloads[0]?.name).toMatch(/^Surat_Panggilan_\S+\.pdf$/)
  const { all } = await readPdf(downloads[0]!.file)
  // The appointment lies three days after today at the school, so it is computed here: on
  // 2026-11-30 the letter has to name 2026-12-03, in the written form of formatTenantDateTime.
  for (const text of [formatTenantDateTime(addDays(getTenantToday(), 3)), 'Ruang BK', 'TANDA TANGAN ELEKTRONIK'])
    expect(all).toContain(text)
})

test('parents download a warning with the month and the days that it was printed with', async () => {
  const downloads = catchDownloads()
  // The stored contents of the printed form, from which the PDF is drawn again. No month is given
  // in it; the only date in this test is that of the letter, 2026-11-30.
  const isi: PrintedForm = {
    module: 'attendance',
    printType: 'attendance_warning',
    eventDetails: {},
    filterData: { rekapList: [{ siswa_id: 's', SAKIT: 1, IZIN: 0, ALPA: 4 }] },
  }
  const siswa = { id: 's', nama: 'Eka' }
  const letter = { nomor_surat: '7', tanggal_surat: '2026-11-30', siswa }
  await downloadPublicSuratPdf({ ...letter, dokumen: { jenis: 'cetak_berkas', isi } })
  // [^]* also runs over line breaks, so the pattern fixes the order: the month, then 1 day of
  // SAKIT, 0 of IZIN and 4 of ALPA. The zero has to be printed, not left out.
  expect((await readPdf(downloads[0]!.file)).all).toMatch(/November 2026[^]*1 Hari[^]*0 Hari[^]*4 Hari/)
})

test('figures that cannot be read are no zeros', async () => {
  await signIn(clerk)
  // Set before the visit, because the page asks for its figures as it opens.
  answerOnce('get', '/dashboard/tu/stats', { status: 403 })
  visit('/correspondence')
  await screen.findByText('Statistik tata usaha gagal dimuat')
  expect(screen.queryByText('SURAT MASUK BARU')).toBeNull()
  // The refusal was good for one request, so the second attempt gets the ordinary answer and the
  // figures appear.
  await press('Coba lagi')
  await screen.findByText('SURAT MASUK BARU')
})

test('a note clears no post; the letter is void and the diploma stays until all five are cleared', async () => {
  withoutPictures()
  await openApp('/correspondence/bast-ijazah', clerk)
  // The active year is read from the API, so that the choices below do not depend on a fixed year.
  const { tahun } = (await tahunPelajaranApi.fetchActiveTahunPelajaran())!
  // Of all years, what waits in the safe stands first.
  await screen.findAllByText('Serahkan Ijazah')
  await choose('Tahun pelajaran', new RegExp(tahun))
  await gone('Serahkan Ijazah')
  // The second graduate is cleared by the library alone.
  await user.click((await screen.findAllByLabelText(/^Bebas Administrasi /))[1]!)
  await screen.findByText('BELUM BERLAKU')
  await pressLabel('Ubah petugas Wali Kelas')
  await fillIn('Catatan / No. Tanda Terima', 'Foto menyusul')
  // This switch saves at once while the note for another post is still unsaved in the form. The
  // typed note has to survive the refresh that follows.
  await user.click(screen.getByRole('switch', { name: 'Perpustakaan Sekolah' }))
  await screen.findByText('Status pos verifikasi diperbarui!')
  await press('Simpan')
  await screen.findByText('Ket: Foto menyusul')
  // The newest update is the one for the note, as the switch was saved earlier. It must carry
  // BELUM_BEBAS: writing a note leaves the post uncleared.
  expect(lastBody('post', '/correspondence/clearance-bast/update-clearance')).toMatchObject({
    pos: 'WALI_KELAS',
    status: 'BELUM_BEBAS',
  })
  await user.keyboard('{Escape}')

  // Picks the year before the active one: from "2026/2027" the first four characters give 2026,
  // less one is 2025, and the pattern "2025/" matches "2025/2026". The slash keeps "2024/2025"
  // from matching.
  await choose('Tahun pelajaran', new RegExp(`${Number(tahun.slice(0, 4)) - 1}/`))
  const handOver = async () => user.click((await screen.findAllByText('Serahkan Ijazah'))[0]!)
  await handOver()
  await screen.findByText('Validasi Serah Terima')
  // Opening the form has sent a preview request, and its body tells which student stands first in
  // the list.
  const { siswa_id } = lastBody('post', '/correspondence/clearance-bast/preview-bast') as { siswa_id: string }
  const books = { siswa_id, pos: 'PERPUSTAKAAN', catatan: '', petugas_nama: '' }
  await user.keyboard('{Escape}')
  // Withdraws the library's clearance behind the page's back. Opening the form again has to ask
  // anew, or it would offer a hand-over on the strength of the earlier preview.
  await clearanceBastApi.updateClearance({ ...books, status: 'BELUM_BEBAS' })
  await handOver()
  await screen.findByText(/Pos yang belum bebas: Perpustakaan Sekolah/)
  await user.keyboard('{Escape}')

  await clearanceBastApi.updateClearance({ ...books, status: 'BEBAS' })
  await handOver()
  // Waits rather than checks once, since the message of the last preview may still stand there
  // until the new one has arrived.
  await waitFor(() => expect(screen.queryByText(/Pos yang belum bebas/)).toBeNull())
  await fillIn('Nomor Seri Ijazah', ' M-77 ')
  await choose('Diambil Oleh', /^Orang tua/)
  await fillIn('Nama Penerima', 'Bu Yati')
  await choose('Hubungan', 'Ibu')
  await press('Validasi Serah Terima')
  await answer('Ya, Serahkan')
  await gone('Validasi Serah Terima')
  await screen.findAllByText('M-77')
  const sent = lastBody('post', '/correspondence/clearance-bast/issue-bast')
  // The serial number was typed with a space on either side and has to be sent without them.
  expect(sent).toMatchObject({
    nomor_seri_ijazah: 'M-77',
    penerima: { status: 'ORANG_TUA', nama: 'Bu Yati', hubungan: 'Ibu' },
  })
  // The whole body is searched as text, so the key is found at whatever depth it might stand. No
  // such number was filled in, and none may be sent.
  expect(JSON.stringify(sent)).not.toContain('nik')
})

test('a clearance begins before the register has the student’s diploma', async () => {
  await signIn(clerk)
  // The real register is read first, to know a student who exists, and is then replayed once with
  // its entries emptied.
  const register = await clearanceBastApi.getBukuEkspedisi({})
  const { nama_siswa, nis } = register.data.entries[0]!
  answerOnce('get', '/correspondence/clearance-bast/buku-ekspedisi', {
    body: { ...register, data: { ...register.data, entries: [] } },
  })
  visit('/correspondence/bast-ijazah')
  await press('Bebas Administrasi')
  // The search goes by student number and the choice by name, so both must lead to the same
  // student.
  await user.type(await screen.findByRole('combobox', { name: 'Siswa' }), nis!)
  await user.click(await screen.findByRole('option', { name: new RegExp(nama_siswa) }))
  // The parenthesis is escaped twice, once for the string and once for the pattern; the caret ties
  // the name to the start of the text.
  expect(await screen.findByText(new RegExp(`^${nama_siswa} \\(NIS: ${nis}`))).toBeTruthy()
})

test('a diploma is handed over where the preview holds only what the record is filed with', async () => {
  withoutPictures()
  await openApp('/correspondence/bast-ijazah', clerk)
  // The preview brings no student and no school, just the record number and the list of papers.
  // The same object is looked for in the issue request at the end, so both have to travel through
  // the form unchanged.
  const data = { nomor_bast: 'BAST-9', dokumen_diserahkan: ['Ijazah Asli'] }
  answerOnce('post', '/correspondence/clearance-bast/preview-bast', { body: { success: true, data } })
  await user.click((await screen.findAllByText('Serahkan Ijazah'))[0]!)
  await screen.findByText('Nama Lengkap') // on the paper: the register tells whose it is
  await fillIn('Nomor Seri Ijazah', 'M-78')
  await press('Validasi Serah Terima')
  await answer('Ya, Serahkan')
  await gone('Validasi Serah Terima')
  expect(lastBody('post', '/correspondence/clearance-bast/issue-bast')).toMatchObject(data)
})

test('a diploma that has been collected is not handed over again, and its record is printed as the register has it', async () => {
  withoutPictures()
  await signIn(clerk)
  const { entries } = (await clearanceBastApi.getBukuEkspedisi({})).data
  // Looks for an entry that is already collected; the test depends on the register holding at
  // least one.
  const { siswa_id, nama_siswa, nomor_seri_ijazah } = entries.find(({ status_ambil }) => status_ambil === 'DIAMBIL')!
  const preview = await clearanceBastApi.previewBast({ siswa_id })
  // The preview is stripped of the hand-over details, so the serial number on the reprint can come
  // only from the register.
  answerOnce('post', '/correspondence/clearance-bast/preview-bast', {
    body: { success: true, data: { ...preview.data, serah_terima: undefined } },
  })
  visit('/correspondence/bast-ijazah')
  await fillIn('Pencarian', nama_siswa)
  await gone('Serahkan Ijazah')
  await press('Cetak Ulang BAST')
  // Narrowed to a table cell, so that the number is not matched in some other kind of element.
  await screen.findByText(nomor_seri_ijazah!, { selector: 'td' })
  expect(screen.queryByText('Validasi Serah Terima')).toBeNull()
})

test('the office is open to an administrator whose rights no list names', async () => {
  await signIn()
  // The rights are emptied after signing in and before the visit, so the page is drawn for a user
  // with an empty list. The role alone has to open it.
  useAuthStore.setState(({ user }) => ({ user: { ...user!, capabilities: [] } }))
  visit('/correspondence/surat-masuk')
  expect(await screen.findByRole('button', { name: 'Tambah Surat Masuk' })).toBeTruthy()
})

test('what waits at the office opens just those letters, and the menu opens all', async () => {
  await openApp('/dashboard?tab=kepegawaian', clerk)
  // Reads the newest request each time it is called, which lets waitFor follow the page. A request
  // without a status counts as ALL.
  const asked = () => requests('get', '/correspondence/surat-masuk').at(-1)?.query.status ?? 'ALL'
  await press('Surat masuk menunggu disposisi')
  await waitFor(() => expect(asked()).toBe('BARU'))
  await user.click(screen.getAllByRole('link', { name: /^Surat Masuk/ })[0]!)
  await waitFor(() => expect(asked()).toBe('ALL'))
  // What was typed there outlasts a look at the other letters.
  await fillIn('Pencarian', 'Puskesmas')
  await press('Beranda Tata Usaha')
  await press('Surat keluar menunggu tanda tangan')
  // No default here: the filter for outgoing letters must really be in the query.
  const outgoing = () => requests('get', '/correspondence/surat-keluar').at(-1)?.query.status
  await waitFor(() => expect(outgoing()).toBe('MENUNGGU_TTD'))
  expect(screen.getByDisplayValue('Puskesmas')).toBeTruthy()
})

test('a certificate is in the register before its paper leaves the school, and only once', async () => {
  withoutPictures()
  // Printing is replaced by a spy that does nothing, which makes its calls countable and opens no
  // print dialog.
  const print = vi.spyOn(window, 'print').mockImplementation(() => {})
  await openApp('/correspondence/surat-keterangan', clerk)
  await user.click(within(await screen.findByRole('region', { name: 'Terbitkan surat' })).getAllByRole('button')[0]!)
  await user.type(await screen.findByRole('combobox', { name: 'Siswa' }), 'Eka')
  await user.click((await screen.findAllByRole('option', { name: /eka/i }))[0]!)
  const button = await screen.findByRole<HTMLButtonElement>('button', { name: 'Cetak Dokumen' })
  // The button is disabled until the document can be printed, and a click before that would do
  // nothing.
  await waitFor(() => expect(button.disabled).toBe(false))
  const issue = '/correspondence/surat-keterangan/issue'
  // The first click is refused by the server, so nothing may be printed: a paper without an entry
  // in the register must not exist.
  answerOnce('post', issue, { status: 422, body: { message: 'Siswa sudah pindah.' } })
  await user.click(button)
  await screen.findByText('Siswa sudah pindah.')
  expect(print).not.toHaveBeenCalled()
  await user.click(button)
  await waitFor(() => expect(print).toHaveBeenCalledOnce())
  // Printing again must not issue again. Three clicks give two POSTs, the refused one and the one
  // that succeeded, and two prints.
  await user.click(button)
  await waitFor(() => expect(print).toHaveBeenCalledTimes(2))
  expect(requests('post', issue)).toHaveLength(2)
})

test('a certificate bears the number that was issued, where that is no longer the preview’s', async () => {
  withoutPictures()
  await openApp('/correspondence/surat-keterangan', clerk)
  await user.click(within(await screen.findByRole('region', { name: 'Terbitkan surat' })).getAllByRole('button')[0]!)
  await user.type(await screen.findByRole('combobox', { name: 'Siswa' }), 'Eka')
  await user.click((await screen.findAllByRole('option', { name: /eka/i }))[0]!)
  // Waits for the preview to be drawn, so that its own number is on the sheet before another one
  // is issued.
  await screen.findByText(/^Demikian surat/)
  const data = { id: 'baru', nomor_surat: '421.3 / 999' }
  answerOnce('post', '/correspondence/surat-keterangan/issue', { body: { success: true, data } })
  await press('Terbitkan Surat')
  await screen.findByText('Telah diterbitkan dengan nomor 421.3 / 999')
  // The sheet itself has to take over the issued number, not just the message above it.
  expect(screen.getByText(/^Nomor :/).textContent).toBe('Nomor : 421.3 / 999')
})

test('a certificate leaves its history with its letter', async () => {
  await signIn(clerk)
  const asked = { type: 'SISWA_AKTIF', siswa_id: 'siswa-0320', keperluan: 'Beasiswa' } as const
  // The previewed number is handed on to the issue, and serves afterwards to find the certificate
  // in the history.
  const { nomor_surat } = (await suratKeteranganApi.preview(asked)).data!
  await suratKeteranganApi.issue({ ...asked, nomor_surat })
  visit('/correspondence/surat-keterangan')
  await pressLabel(`Cetak Ulang ${nomor_surat}`)
  await screen.findByText(/^Demikian surat/)
  // The letter has been issued but not signed, so the reprint may not show an electronic
  // signature.
  expect(screen.queryByText('TANDA TANGAN ELEKTRONIK')).toBeNull()
  await pressLabel(/^Tutup/)
  await user.click(screen.getAllByRole('link', { name: /^Surat Keluar/ })[0]!)
  // The certificate is deleted as an outgoing letter, from the register and not from its own
  // history. Going back to the certificates then shows whether the history follows.
  await rowAction(/^Surat Keterangan Siswa Aktif: /, 'Hapus')
  await answer('Hapus')
  await gone(/^Surat Keterangan Siswa Aktif: /)
  await user.click(screen.getAllByRole('link', { name: /^Surat Keterangan/ })[0]!)
  await waitFor(() => expect(screen.queryByText(nomor_surat)).toBeNull())
})

test('a grade that was corrected while the collective list was open is printed as it is now', async () => {
  withoutPictures()
  await openApp('/correspondence/dkn', clerk)
  await choose('Kelas', /^XII AKL 1/)
  await screen.findByText('Rerata')
  const { data } = await dknApi.getMatriks({ kelas_id: 'xii-akl-1' })
  const [kelas] = data!.rombel
  // A copy of the class in which the average of each student is 98.76, a figure that can be told
  // apart from those already shown.
  const corrected = { ...kelas!, siswa: kelas!.siswa.map((one) => ({ ...one, rata_rata: 98.76 })) }
  // Set after the page and the call above have read the matrix; earlier, one of those would have
  // used up the reply. It is left for the read that printing causes.
  answerOnce('get', '/correspondence/dkn/matriks', { body: { success: true, data: { ...data, rombel: [corrected] } } })
  await press('Cetak DKN')
  const button = await screen.findByRole<HTMLButtonElement>('button', { name: 'Cetak Dokumen' })
  await waitFor(() => expect(button.disabled).toBe(false))
  // The average is written with a decimal comma. It must occur more often than there are students:
  // a class of 30 needs at least 31 places.
  expect(screen.getAllByText('98,76').length).toBeGreaterThan(kelas!.siswa.length)
})

test('the cover letter is issued under the number of its preview, with the deputy that this named', async () => {
  withoutPictures()
  await openApp('/correspondence/dkn', clerk)
  await choose('Kelas', /^XII AKL 1/)
  await screen.findByText('Rerata')
  await press('Surat Pengantar')
  await press('Lihat Pratinjau Surat')
  // The text of the previewed number is kept, to look for the same number in the archive after the
  // issue.
  const previewed = (await screen.findByText(/^421\.5 \//)).textContent
  await press('Terbitkan & Simpan Arsip')
  await gone('Terbitkan & Simpan Arsip')
  await row(previewed)
  const sent = lastBody('post', '/correspondence/dkn/issue-pengantar')
  const deputy = { waka_kurikulum_nip: '197906042005012009' }
  // Nobody typed the deputy's number in this test, so it has to come from what the page was told.
  expect(sent).toMatchObject({ tanggal_surat: getTenantToday(), kelas_id: 'xii-akl-1', ...deputy })
  // The previewed number may not be sent as one that was entered by hand.
  expect(sent).not.toHaveProperty('nomor_surat_manual')
})

// Two ways of having no grades: a failed request, and a successful one without any classes in it.
// The first column is both the expected text and the %s of the title.
test.each([
  ['Matriks DKN gagal dimuat', { status: 500 }],
  ['Tidak ada siswa tingkat akhir pada pilihan ini', { body: { success: true, data: {} } }],
])('a cover letter is written also where the grade list says "%s"', async (told, answered) => {
  await signIn(clerk)
  // Queued twice, so that a second read of the matrix gets the same reply as the first and cannot
  // repair the list.
  for (const _try of [1, 2]) answerOnce('get', '/correspondence/dkn/matriks', answered)
  visit('/correspondence/dkn')
  await screen.findByText(told)
  await press('Surat Pengantar')
  await press('Lihat Pratinjau Surat')
  expect(await screen.findByText(/^421\.5 \//)).toBeTruthy()
})

test('a cover letter is registered before it is printed; signed, it opens on the same sheet for whoever has its link', async () => {
  withoutPictures()
  const print = vi.spyOn(window, 'print').mockImplementation(() => {})
  await openApp('/correspondence/dkn')
  await screen.findByText('Rerata')
  await press('Surat Pengantar')
  await press('Lihat Pratinjau Surat')
  const button = await screen.findByRole<HTMLButtonElement>('button', { name: 'Cetak Dokumen' })
  // The button is awaited in each round, because a click while it is disabled would be lost. The
  // second print must work from the letter already registered, so the count of POSTs below stays
  // at one.
  for (const times of [1, 2]) {
    await waitFor(() => expect(button.disabled).toBe(false))
    await user.click(button)
    await waitFor(() => expect(print).toHaveBeenCalledTimes(times))
  }
  expect(requests('post', '/correspondence/dkn/issue-pengantar')).toHaveLength(1)

  const [{ id, nomor_surat }] = (await dknApi.getArsip({})) as [DknArchived]
  await correspondenceApi.signSuratKeluar(id, { status: 'DIKIRIM' })
  // The token is read after signing and before the logout, since the visitor has no session to ask
  // for it.
  const { public_token } = await correspondenceApi.getSuratKeluarById(id)
  useAuthStore.getState().logout()
  // Marks how many requests were made up to the logout, so that those of the visitor can be cut
  // off from them further down.
  const asked = requests().length
  const sheets: string[] = []
  const snapdom = withCapturedSheets()
  // The present drawing function is taken out before it is replaced. The new one notes the text of
  // a sheet and then draws as before; calling snapdom itself there would recurse without end.
  const draw = snapdom.getMockImplementation()!
  snapdom.mockImplementation((sheet) => {
    sheets.push(sheet.textContent)
    return draw(sheet)
  })
  visit(`/surat/${public_token}`)
  await press('Unduh PDF Resmi')
  await waitFor(() => expect(sheets).toHaveLength(1))
  // Number, contents, signature and the public link must be on the one sheet that was drawn, which
  // ties the download to the registered letter.
  for (const words of [nomor_surat, 'Rekapitulasi Daya Tampung', 'TANDA TANGAN ELEKTRONIK', `/surat/${public_token}`])
    expect(sheets.join()).toContain(words)
  // A visitor may read nothing else.
  const paths = requests().map(({ path }) => path)
  // Everything before the mark is dropped and logo requests are left out; what remains has to be
  // exactly the one public read.
  expect(paths.slice(asked).filter((path) => !path.includes('/logo/'))).toEqual([
    `/public/surat-keluar/${public_token}`,
  ])
})

test('a meeting’s QR sheet names that meeting and the school’s zone', async () => {
  withoutPictures()
  await signIn(clerk)
  // The zone is changed before the page opens, so the times are already drawn for it.
  moveSchoolTo('Asia/Makassar')
  visit('/correspondence/rapat')
  const print = (await screen.findAllByText('QR Cetak')).at(-1)!
  // The title is read from the card that holds the button, as the test does not know which meeting
  // stands last.
  const title = print.closest('article')!.getAttribute('aria-label')!
  await user.click(print)
  await within(await screen.findByRole('dialog')).findAllByText(title)
  // Asia/Makassar keeps Central Indonesian Time, UTC+8, abbreviated WITA. The digit before it
  // makes sure that a time is there too, and not just the zone.
  expect((await screen.findByText(/^Pukul /, { selector: 'dd' })).textContent).toMatch(/\d.* WITA$/)
})

test('a participant confirms a meeting by number on the public page', async () => {
  await signIn()
  visit('/portal/sosialisasi-presensi?tenantId=cakrawala&token=LATIHANRAPAT1&rapatId=rapat-1')
  await fillIn(/ketik NIP/, '198703152011011004')
  await press('Konfirmasi Kehadiran')
  await screen.findByText('Kehadiran tercatat')
  expect(screen.getByText('Budi Santoso, S.Pd.')).toBeTruthy()
})

test('a participant confirms where nothing is told of the meeting, nor who was recorded', async () => {
  await signIn()
  // Neither reply tells anything of the meeting or the person: the session check fails, and the
  // confirmation brings a message without a name. The form has to work all the same.
  answerOnce('get', '/public/rapat/verify-session', { status: 404 })
  answerOnce('post', '/public/rapat/self-attend', { body: { success: true, message: 'Kehadiran dicatat' } })
  visit('/portal/sosialisasi-presensi?tenantId=cakrawala&token=LATIHANRAPAT1&rapatId=rapat-1')
  // The pattern is case-sensitive, and the label starts with a capital here, unlike in the test
  // above where the meeting is known.
  await fillIn(/Ketik NIP/, '198703152011011004')
  await press('Konfirmasi Kehadiran')
  expect(await screen.findByText('Kehadiran tercatat')).toBeTruthy()
})

test('a document gets a new version; a log that cannot be read is not empty', async () => {
  await openApp('/documents', clerk)
  await pressLabel('Upload versi Profil Sekolah')
  await user.upload(await screen.findByLabelText('Berkas dokumen'), new File(['%PDF-1.4'], 'profil.pdf'))
  await press('Upload')
  await screen.findByText('profil.pdf (v2)')
  await pressLabel('Version history Profil Sekolah')
  await pressLabel('Unduh versi 1')
  // toMatchObject on an array also compares its length, so exactly one address was asked for, and
  // for version 1, not the new one. Query values are strings.
  await waitFor(() =>
    expect(requests().filter(({ path }) => path.endsWith('/signed-url'))).toMatchObject([{ query: { version: '1' } }]),
  )
  await user.keyboard('{Escape}')

  // A refused log must say so; the text for an empty log would claim that nothing had happened.
  answerOnce('get', '/documents/activities', { status: 403 })
  await press('Log Aktivitas')
  await screen.findByText('Log aktivitas gagal dimuat')
  expect(screen.queryByText(/^Tidak ada log/)).toBeNull()
})

test('a new filter shows the log from its first page', async () => {
  const asked = () => requests('get', '/documents/activities').at(-1)?.query
  await signIn(clerk)
  const data = [{ id: 'log-1', action: 'UPLOAD', created_at: '2026-12-01T01:00:00Z' }]
  // 45 entries at 20 a page make three pages, 20, 20 and 5, so there is a next page to go to.
  const pagination = { page: 1, limit: 20, total: 45, totalPages: 3 }
  answerOnce('get', '/documents/activities', { body: { success: true, data, pagination } })
  // The replies are used in the order in which they were set: this one answers the step to page 2.
  answerOnce('get', '/documents/activities', { body: { success: true, data, pagination: { ...pagination, page: 2 } } })
  visit('/documents/activities')
  await pressLabel('Halaman Berikutnya')
  await waitFor(() => expect(asked()).toMatchObject({ page: '2' }))
  await press('Saringan')
  await fillIn('Filter ID Dokumen', '7')
  // The filter is typed while page 2 is open. Keeping that page could show an empty list where the
  // filtered entries fill only the first.
  await waitFor(() => expect(asked()).toMatchObject({ document_id: '7', page: '1' }))
})

test('the proof beside a field refuses a large file, and shows the newest one', async () => {
  await openApp('/academic/guru?guru=guru-guru', clerk)
  await screen.findByText('Unggah Kartu Keluarga')
  const upload = (name: string, content: BlobPart) =>
    user.upload(
      screen.getByLabelText('Berkas pendukung Kartu Keluarga'),
      new File([content], name, { type: 'application/pdf' }),
    )
  // The limit is 10 × 1024 × 1024 = 10,485,760 bytes, so this file is one byte too large.
  await upload('besar.pdf', new Uint8Array(10_485_761))
  await screen.findByText('Ukuran file maksimal 10MB.')
  for (const name of ['lama.pdf', 'baru.pdf']) {
    await upload(name, `%PDF-${name}`)
    await screen.findByText('Berkas Kartu Keluarga berhasil diunggah!')
    // Both uploads end with the same message. Unless the first is removed, the wait in the second
    // round would be met by it at once.
    act(() => toast.remove())
  }
  await press('Lihat Kartu Keluarga')
  // The selector accepts the name only inside the preview, since a file name may also stand beside
  // the field.
  expect(await screen.findByText('baru.pdf', { selector: '[aria-label="Pratinjau berkas"] *' })).toBeTruthy()
})

test('the outgoing letters lead to the agenda book', async () => {
  await openApp('/correspondence/surat-keluar', 'tu@sekolah.test')
  await press('Buku Agenda')
  expect(await screen.findByText('Catat Surat')).toBeTruthy()
})

test('a meeting is planned, moved, held and taken back, beside the others', async () => {
  await openApp('/correspondence/rapat', clerk)
  const meetings = async () => (await rapatApi.listRapat({ limit: 50 })).rows
  // The state before the test, used twice: to tell the new meeting from the rest, and at the end
  // to show that nothing else was touched.
  const others = await meetings()
  await pressLabel('Tambah Rapat')
  await fillIn('Judul Rapat', 'Rapat Kenaikan Kelas')
  await fillIn('Tempat', 'Aula')
  await fillIn('Pimpinan Rapat', 'Bu Wakil')
  await fillIn('Notulis', 'Pak Catat')
  await choose('Target Peserta', /wali kelas/i)
  await press('Simpan')
  // Looks the card up by its title each time, because the title changes during the test and an
  // element found earlier may have been replaced.
  const card = async (title: string) => within(await screen.findByLabelText(title, { selector: 'article' }))
  await user.click((await card('Rapat Kenaikan Kelas')).getByLabelText('Ubah Rapat & Notulen'))
  await fillIn('Judul Rapat', 'Rapat Kelulusan')
  await fillIn('Agenda', 'Pembukaan{Enter}Nilai')
  await press('Simpan Perubahan')
  // Finds the new meeting by an id that was not there before, so it does not depend on the title.
  const own = async () => (await meetings()).filter(({ id }) => others.every((other) => other.id !== id))
  await card('Rapat Kelulusan')
  expect(await own()).toMatchObject([
    {
      judul_rapat: 'Rapat Kelulusan',
      tempat: 'Aula',
      pimpinan_rapat: 'Bu Wakil',
      notulis: 'Pak Catat',
      target_peserta: 'WALI_KELAS',
      agenda: ['Pembukaan', 'Nilai'],
    },
  ])

  // Lists the names of those with a time of arrival; flatMap drops the others, as an empty array
  // adds nothing.
  const present = async () => {
    const { peserta } = await rapatApi.getRapatDetail((await own())[0]!.id)
    return peserta.flatMap(({ nama, waktu_hadir }) => (waktu_hadir ? nama : []))
  }
  // Whoever is added before the meeting is invited, and has not come.
  await user.click((await card('Rapat Kelulusan')).getByText('Peserta'))
  await fillIn('Nama tamu', 'Pak Komite{Enter}')
  await screen.findByLabelText('Hadir: Pak Komite')
  expect(await present()).toEqual([])
  await user.keyboard('{Escape}')

  await user.click((await card('Rapat Kelulusan')).getByText('Mulai Rapat (Live)'))
  await (await card('Rapat Kelulusan')).findByText('Tutup / Selesaikan')
  await user.click((await card('Rapat Kelulusan')).getByText('Peserta'))
  const [, second, third] = await screen.findAllByRole('switch')
  const nameOf = (one?: HTMLElement) => one!.getAttribute('aria-label')!.replace('Hadir: ', '')
  // Clicked one after the other without waiting for the first to be saved, so neither answer may
  // undo the other.
  for (const one of [second, third]) await user.click(one!)
  await waitFor(async () => expect(await present()).toEqual([nameOf(second), nameOf(third)]))
  // The switch has to show the saved state before it is pressed again, or that press might not be
  // taken as a withdrawal.
  await waitFor(() => expect(second!.getAttribute('aria-checked')).toBe('true'))
  await pressLabel(`Hadir: ${nameOf(second)}`)
  await waitFor(async () => expect(await present()).toEqual([nameOf(third)]))
  // Whoever is added while the meeting runs counts as present at once: the list grows from one to
  // two without a press on a switch.
  await fillIn('Tambah guru atau siswa', 'siswa-0300{Enter}')
  await waitFor(async () => expect(await present()).toHaveLength(2))
  await user.keyboard('{Escape}')

  await user.click((await card('Rapat Kelulusan')).getByLabelText('Hapus Rapat'))
  await answer('Hapus')
  await gone('Rapat Kelulusan')
  expect(await meetings()).toEqual(others)
})
