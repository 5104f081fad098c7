/*
 * Drives the student pages, the wizard and the profile through the rendered app, as staff,
 * homeroom teacher and student. The usual path is to sign in, prepare the record through
 * `siswaApi`, act on the screen, then compare the stored record or the recorded requests.
 * `answerOnce` replaces a single reply, so the request after it is answered normally again; tests
 * that provoke a failure therefore set it just before the step that should meet it.
 */
import { QueryClientProvider } from '@tanstack/react-query'
import { screen, waitFor, within } from '@testing-library/react'
import { answerOnce, openApp, requests, signIn, visit } from '@tests/app'
import { showDialog } from '@tests/dialog'
import { catchDownloads } from '@tests/files'
import { answer, atReaderSpeed, choose, fillIn, gone, onPhone, press, pressLabel, user } from '@tests/screen'
import { expect, onTestFinished, test, vi } from 'vitest'

import { cache, dataChanged } from '@/core/cache'
import { siswaApi } from '@/students/api'
import type { SiswaBody } from '@/students/rules'

import SiswaOnboardingModal from './SiswaOnboardingModal'

const path = '/academic/siswa'
const id = 'siswa-0001'
const png = (name: string) => new File([new Uint8Array([0x89, 0x50, 0x4e, 0x47])], name, { type: 'image/png' })
/**
 * Takes the last dialog in the document, which is the innermost when one opens over another. It is
 * a function so that each use looks again, and it throws when none is open.
 */
const dialog = () => within(screen.getAllByRole('dialog').at(-1)!)

/**
 * Stores `changes` before visiting the page, so that the first read already shows them. Waiting
 * for the edit button makes sure the profile has loaded before a test acts.
 */
async function openProfile(changes: SiswaBody = {}) {
  await signIn('tu@sekolah.test')
  await siswaApi.update(id, changes)
  visit(`${path}/${id}`)
  await screen.findByText('Edit Data Lengkap')
}

// The text is the label followed by the dash for an empty value, so a default religion appearing
// here would fail the test.
test('the profile states no religion that nobody recorded', async () => {
  await openProfile({ agama: null })
  expect(screen.getByText('Agama').closest('dl')?.textContent).toBe('Agama-')
})

// Religion and province are emptied first, then only the contact section is saved. The `|| ''`
// treats null and an empty string alike, as either means unrecorded.
test('who corrects a phone number records no religion beside it', async () => {
  await openProfile({ agama: null, provinsi: null })
  await pressLabel('Ubah Kontak & Alamat')
  await fillIn('No. HP Siswa', '081234567890')
  await press('Simpan')
  await screen.findByText('Biodata siswa berhasil diperbarui!')
  const { no_hp, agama, provinsi } = await siswaApi.detail(id)
  expect([no_hp, agama || '', provinsi || '']).toEqual(['081234567890', '', ''])
})

// The address is emptied on step 2 but saved from step 3. Finding the field again at the end shows
// that the wizard went back to the step with the error.
test('whoever signs in with an address keeps one, on whichever step it was emptied', async () => {
  await openProfile()
  await press('Edit Data Lengkap')
  await press('2. Alamat')
  await user.clear(dialog().getByLabelText('Email Login'))
  await press('3. Keluarga')
  await press('Simpan')
  await screen.findByText('Email akun tidak dapat dikosongkan, hanya diganti.')
  expect(dialog().getByLabelText('Email Login')).toBeTruthy()
})

// The first save, made from step 3 of an empty form, must report both missing fields. The name can
// then be filled in at once, so the wizard has to have returned to the step that holds it.
test('a new student needs name and class, and is added although the photo fails', async () => {
  await openApp(path, 'tu@sekolah.test')
  await pressLabel('Tambah Siswa')
  await press('3. Keluarga')
  await press('Simpan')
  await screen.findByText('Nama lengkap siswa wajib diisi')
  await screen.findByText('Rombel kelas wajib dipilih')

  await fillIn('Nama Lengkap', ' Adi Baru ')
  await user.click(dialog().getByLabelText('Kelas'))
  await user.click(await screen.findByText(/^X AKL 1/, { selector: '[role=option], [role=option] *' }))
  // Contains plain text although it claims to be a PNG; the failed upload expected below must not
  // stop the student from being added.
  await user.upload(
    await screen.findByLabelText('Berkas foto'),
    new File(['no picture'], 'a.png', { type: 'image/png' }),
  )
  answerOnce('post', path, { status: 201, body: { success: undefined, id } }) // a record without an envelope
  await press('Simpan')
  await screen.findByText('Gagal mengunggah foto.')
  await screen.findByText(/^Siswa baru berhasil ditambahkan!/)
  // Matching against an array of one also proves that only one student was posted, and that the
  // blanks around the typed name were trimmed.
  expect(requests('post', path).map(({ body }) => body)).toMatchObject([
    { nama_siswa: 'Adi Baru', kelas_id: 'x-akl-1' },
  ])
})

// The user types a hobby, then someone else changes both hobby and ambition. The untouched
// ambition takes the new "Pilot", while the typed "Catur" stays. The three saves that follow meet
// a failed read, then a warning about the other hobby, and at last succeed.
test('a later read fills only untouched fields, and the photo stays pending', async () => {
  await openProfile()
  await press('Edit Data Lengkap')
  await fillIn('Hobi', 'Catur')
  await user.upload(await dialog().findByLabelText('Berkas foto'), png('foto.png'))
  await siswaApi.update(id, { hobi: 'Renang', cita_cita: 'Pilot' })
  await dataChanged('siswa')
  await screen.findByDisplayValue('Pilot')
  // Fails a GET, not the PUT: saving reads the record afresh first, and must store nothing if that
  // read fails.
  answerOnce('get', `/academic/siswa/${id}`, { status: 503, body: { message: 'Server sedang sibuk.' } })
  await press('Simpan')
  await screen.findByText(/^Belum tersimpan. Server sedang sibuk/)
  await press('Simpan')
  await screen.findAllByText(/diubah orang lain: “Renang”/)
  // Pressing again after the warning confirms the user's own value over “Renang”.
  await press('Simpan')
  await screen.findByText('Biodata siswa berhasil diperbarui!')
  // The photo was chosen before both refused saves, so a stored download address proves that it
  // stayed pending through them.
  expect(await siswaApi.detail(id)).toMatchObject({
    hobi: 'Catur',
    cita_cita: 'Pilot',
    foto: expect.stringContaining('/download'),
  })
})

// The same wizard is rendered again for another student without being unmounted, which is where
// React would otherwise keep the first one's chosen photo.
test("a photo that was chosen for one student is not the next one's", async () => {
  await signIn('tu@sekolah.test')
  const wizardOf = (name: string) => <SiswaOnboardingModal siswa={{ id: name, nama_siswa: name }} onClose={() => {}} />
  const { rerender } = showDialog(wizardOf('Ani'))
  await user.upload(await dialog().findByLabelText('Berkas foto'), png('foto.png'))
  await screen.findByText('Foto baru ikut tersimpan bersama data.')
  // Rendering again replaces the whole tree, so the query provider has to be wrapped around the
  // wizard once more.
  rerender(<QueryClientProvider client={cache}>{wizardOf('Budi')}</QueryClientProvider>)
  await screen.findByDisplayValue('Budi')
  expect(screen.queryByText('Foto baru ikut tersimpan bersama data.')).toBeNull()
})

test('the postal code is looked up only for a place that the user has chosen', async () => {
  await openProfile({ kode_pos: '11111' })
  await pressLabel('Ubah Kontak & Alamat')
  await screen.findByDisplayValue('11111')
  // Opening the section with a stored postal code must not trigger a lookup, which might overwrite
  // that code.
  expect(requests('get', '/reference/kode-pos')).toEqual([])
  answerOnce('get', '/reference/kode-pos', { status: 200, body: { success: true, data: '40614' } })
  await pressLabel('Kecamatan')
  // Picks an option that is not selected yet, so that the place really changes, and passes over
  // native `option` elements to reach one of the list on screen.
  await user.click((await screen.findAllByRole('option', { selected: false })).find((one) => one.tagName !== 'OPTION')!)
  await screen.findByDisplayValue('40614')
})

test('the wizard’s camera goes round all inputs, and is off once it is closed', async () => {
  // One `stop` is shared by every stream that the mock hands out, so its count can be compared
  // with the number of streams opened.
  const stop = vi.fn<() => void>()
  const getUserMedia = vi.fn<(wanted: { video: { deviceId?: { exact: string } } }) => Promise<object>>(async () => ({
    getTracks: () => [{ stop }],
  }))
  const enumerateDevices = async () => ['a', 'b', 'c'].map((deviceId) => ({ kind: 'videoinput', deviceId }))
  // Must be configurable, or the clean-up below could not delete it and later tests would inherit
  // the fake cameras.
  Object.defineProperty(navigator, 'mediaDevices', { configurable: true, value: { getUserMedia, enumerateDevices } })
  onTestFinished(() => void Reflect.deleteProperty(navigator, 'mediaDevices'))
  await openProfile()
  await pressLabel('Ubah Identitas')
  await screen.findByText('SEKSI IDENTITAS & FOTO')
  await user.click(await dialog().findByText('Kamera'))
  for (let turn = 0; turn < 4; turn += 1) await press('Switch Kamera')
  // The last four calls leave out the one that opened the camera. No input id is known at first,
  // so the round begins at a, and the fourth press wraps from c to a.
  expect(getUserMedia.mock.calls.slice(-4).map(([{ video }]) => video.deviceId?.exact)).toEqual(['a', 'b', 'c', 'a'])
  await user.click(dialog().getByText('Batal'))
  // As many stops as streams: each switch has to release the camera before it, and closing the
  // last one.
  await waitFor(() => expect(stop).toHaveBeenCalledTimes(getUserMedia.mock.calls.length))
})

test('an exit needs its proof, shows in the timeline, and can be undone', async () => {
  const downloads = catchDownloads()
  await openProfile()
  await press('Linimasa')
  await press('Keluarkan Siswa')
  // Still disabled, as neither the kind of exit nor the proof has been given.
  expect(dialog().getByText('Keluarkan Siswa')).toHaveProperty('disabled', true)
  await choose('Jenis Status Keluar', 'Pindah / Mutasi')
  await user.upload(screen.getByLabelText('Berkas bukti Dapodik'), png('bukti.png'))
  await user.click(dialog().getByText('Keluarkan Siswa'))
  await screen.findByText('Status menjadi Mutasi')
  // Leaving also clears the card number and makes the login account inactive, not just the status.
  expect(await siswaApi.detail(id)).toMatchObject({ status: 'MUTASI', no_rfid: '', User: { status: 'INACTIVE' } })
  await gone('Finalisasi Keluar Siswa')

  await press('Unduh Bundel (ZIP)')
  await screen.findByText('Arsip bundel berkas berhasil diunduh.')
  expect(downloads[0]?.name).toMatch(/^Exit_Bundle_\S+\.zip$/)
  await press('Aktifkan Kembali Siswa (Batalkan Keluar/Mutasi)')
  await answer('Ya, Aktifkan')
  await screen.findByText('Status menjadi Aktif')
  // Bringing the student back sends null for both exit fields, so that no old date or reason
  // remains beside the active status.
  expect(requests('put').at(-1)?.body).toEqual({ status: 'AKTIF', tanggal_keluar: null, alasan_keluar: null })
})

test('a homeroom teacher attaches and removes a paper, but ends nobody’s schooling', async () => {
  await openApp(path, 'walikelas@sekolah.test')
  await user.click((await screen.findAllByLabelText(/^Lihat & Kelola/))[0]!)
  await press('Linimasa')
  await press('Unggah Lampiran')
  await fillIn('Judul Dokumen', 'SP 1')
  await choose('Kategori Dokumen', 'Surat Pernyataan')
  await user.upload(screen.getByLabelText('Berkas lampiran'), png('sp.png'))
  await press('Unggah Dokumen')
  await gone('Unggah Lampiran Baru')
  await screen.findByText('Kategori: SURAT PERNYATAAN')
  await pressLabel('Hapus lampiran SP 1')
  await answer('Hapus')
  await screen.findByText('Dokumen berhasil dihapus')
  // Checked after the paper was added and removed, so the page has long been loaded and the
  // absence is not one of timing.
  expect(screen.queryByText('Keluarkan Siswa')).toBeNull()
})

test('a homeroom teacher only reads who is in another class, and asks for none of the papers', async () => {
  await openApp(`${path}/${id}`, 'walikelas@sekolah.test')
  await screen.findByText('Cetak Biodata')
  await press('Linimasa')
  await screen.findByText('Terdaftar sebagai siswa')
  expect(screen.queryByText('Edit Data Lengkap')).toBeNull()
  // Papers must not even be requested for a student of another class; hiding them on screen would
  // not be enough. `asked` is renamed because `path` is already the list's address.
  expect(requests('get').filter(({ path: asked }) => asked.endsWith('/documents'))).toEqual([])
})

// SKHUN is uploaded before KTP, yet it is what follows KTP in the viewer, so the order there is
// not that of uploading.
test('a student files papers and steps through them on a phone', async () => {
  onPhone()
  await openApp('/profile', 'siswa@sekolah.test')
  await user.click(await screen.findByText(/Berkas/, { selector: '[role=tab]' }))
  await user.upload(await screen.findByLabelText('Berkas SKHUN'), png('skhun.png'))
  await screen.findByText('Berkas SKHUN berhasil diupload')
  await user.upload(screen.getByLabelText('Berkas KTP'), png('ktp.png'))
  await press(/^ktp\.png/)
  await pressLabel('Berkas berikutnya')
  expect(dialog().getByRole('heading').textContent).toMatch(/^SKHUN - .*Muhammad Rizky Ramadhan$/)
})

test('a student’s new hobby leaves alone what the office may have corrected meanwhile', async () => {
  await openApp('/dashboard?tab=profil', 'siswa@sekolah.test')
  await press('Nanti Saja') // the exam that has begun
  await press(/^(Lengkapi|Ubah) Data$/)
  await fillIn('Hobi', 'Catur')
  await press('Simpan')
  await screen.findByText('Biodata siswa berhasil diperbarui!')
  // Strict equality on the body matters: any further field would overwrite a correction made by
  // the office since the page was opened.
  expect(requests('put').map(({ path, body }) => [path, body])).toEqual([['/academic/siswa/me', { hobi: 'Catur' }]])
})

test("a student's new card takes the place of the old one, and sends no form", async () => {
  await signIn('tu@sekolah.test')
  // Reads the record again after the update, so the wizard opens with the old card number in its
  // field.
  const siswa = await siswaApi.update(id, { no_rfid: '11112222' }).then(() => siswaApi.detail(id))
  showDialog(<SiswaOnboardingModal siswa={siswa} onClose={() => {}} />)
  const field = await screen.findByLabelText<HTMLInputElement>('No. RFID')
  await user.click(field)
  // Counted after the preparation above, which itself sends an update, so only requests caused by
  // the card would show.
  const before = requests('put').length
  atReaderSpeed()
  // A card reader types like a very fast keyboard and ends with Enter. The new number must replace
  // 11112222 rather than follow it, and Enter must not submit the form.
  await user.keyboard('33334444{Enter}')
  expect(field.value).toBe('33334444')
  expect(requests('put')).toHaveLength(before)
})
