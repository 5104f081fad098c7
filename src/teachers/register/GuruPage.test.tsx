/*
 * Drives the register through the running app as a user would, then checks both the screen and the
 * requests that were sent. Most tests open the list, narrow it to one person with find and work
 * from that row. Answers can be replaced for a single request with answerOnce, which is how
 * refusals and slow replies are staged. Several tests change records through the API first,
 * because the behaviour under test depends on a blank or a stored value. The absence of a request
 * is checked after its message has appeared, so that the check cannot pass too early.
 */
import { screen, waitFor, within } from '@testing-library/react'
import { answerOnce, openApp, requests, visit } from '@tests/app'
import { catchDownloads } from '@tests/files'
import { column, fillIn, press, pressLabel, user } from '@tests/screen'
import { expect, test, vi } from 'vitest'

import { semesterApi } from '@/academic/periods/api'
import { dataChanged } from '@/core/cache'
import { useAuthStore } from '@/core/session'
import { readSheet } from '@/core/sheets'
import { guruApi } from '@/teachers/api'
import { guruMapelApi } from '@/teachers/assignments/api'

const path = '/academic/guru'

/**
 * Narrows the list by typing, then returns queries bound to the table row with that name. The
 * selector accepts only elements inside a table cell, so the same text elsewhere does not match.
 * The text has to match a whole element, titles included.
 */
const find = async (name: string) => {
  await user.type(await screen.findByLabelText('Pencarian'), name)
  return within((await screen.findByText(name, { selector: 'td *' })).closest('tr')!)
}
/**
 * Enter is part of the typed text, since it is what submits a correction made in a cell.
 */
const correct = (label: string, text: string) => fillIn(label, `${text}{Enter}`)
/**
 * Bodies of the PUT requests in the order they were sent, so at(-1) is the latest save.
 */
const sent = () => requests('put').map(({ body }) => body)

test('values are corrected where they stand, and refused ones are not sent', async () => {
  await openApp(path)
  await press('Lainnya')
  await press('Tampilkan Semua Kolom')
  const row = await find('Budi Santoso, S.Pd.')
  await user.click(row.getByText('Budi Santoso, S.Pd.'))
  // Three spaces count as empty: the name is refused with a message, and Escape then leaves the
  // cell.
  await correct('Nama Budi Santoso, S.Pd.', '   ')
  await screen.findByText('Nama guru tidak boleh kosong')
  await user.keyboard('{Escape}')
  await user.click(row.getByText('guru@sekolah.test'))
  await correct('Email Budi Santoso, S.Pd.', 'budi@sekolah')
  await screen.findByText(/^Format email tidak valid/)
  // Both refusals have been shown by now, so an empty list proves that the checks ran before
  // sending.
  expect(sent()).toEqual([])

  // Typed with capitals, yet expected in lower case in the request below.
  await correct('Email Budi Santoso, S.Pd.', 'Budi@Sekolah.test')
  await screen.findByText('Email Budi Santoso, S.Pd. berhasil diperbarui')
  await user.click(await row.findByText('198703152011011004'))
  // The spaces are dropped before sending, which leaves the 18 digits 198703152011011009.
  await correct('NIP Budi Santoso, S.Pd.', '19870315 201101 1 009') // as decrees write it
  await user.click(await row.findByText('198703152011011009'))
  // Clearing the NIP is allowed, unlike clearing the name. It is sent as null, not as an empty
  // string.
  await correct('NIP Budi Santoso, S.Pd.', '')
  await row.findByText('Tanpa NIP')
  await user.click(row.getByLabelText('Toggle status Budi Santoso, S.Pd.'))
  await row.findByText('Nonaktif')
  // Each correction sends its own field and nothing else, so it cannot overwrite the rest of the
  // record.
  expect(sent()).toEqual([
    { email: 'budi@sekolah.test' },
    { nip: '198703152011011009' },
    { nip: null },
    { status: 'INACTIVE' },
  ])
})

test('quick steps all count, another filter begins at the first page, and the way back from a person keeps it', async () => {
  await openApp(path)
  const next = await screen.findByText('Berikutnya')
  // The delay keeps the next page under way while the second click lands. Both clicks must count:
  // from page 1 two steps lead to page 3, even though page 2 has not been shown.
  answerOnce('get', path, { delay: 300 })
  await user.dblClick(next)
  await waitFor(() => expect(requests('get', path).at(-1)?.query.page).toBe('3'))
  await user.click(screen.getByLabelText('Saringan'))
  await user.selectOptions(screen.getByLabelText('Aplikasi Mobile'), 'Belum pasang')
  // Query values are strings. The filter must fall back from page 3 to page 1 and send false, not
  // leave the field out.
  await waitFor(() =>
    expect(requests('get', path).at(-1)?.query).toMatchObject({ page: '1', is_app_installed: 'false' }),
  )
  await user.keyboard('{Escape}')
  await pressLabel('Lihat & Kelola Guru Maya Sari Dewi, S.Kom.')
  await press('Kembali ke Daftar')
  // An empty query string shows that the person is closed, and the count on the filter button that
  // the list kept its choice.
  await waitFor(() => expect(location.search).toBe(''))
  await screen.findByLabelText('Saringan, 1 dipakai')
})

test('a sorted column runs through all pages of the filter, from the first', async () => {
  await openApp(path)
  await pressLabel('Saringan')
  await user.selectOptions(screen.getByLabelText('Jenis Kelamin'), 'P')
  await user.keyboard('{Escape}')
  // The expected order is worked out here from all matching records, descending and by Indonesian
  // collation, and not taken from the page on show.
  const names = (await guruApi.getAll({ jenis_kelamin: 'P' }))
    .map(({ nama_guru }) => nama_guru)
    .sort((one, other) => other.localeCompare(one, 'id'))
  // Compares the whole column, so order and number of rows both count. Each cell only has to
  // contain the name, as it may show more.
  const shows = (expected: string[]) =>
    waitFor(() => expect(column('Nama Guru')).toEqual(expected.map((name) => expect.stringContaining(name))))

  // Leaves the first page on purpose: sorting from page 2 has to begin again at the first.
  await press('Berikutnya')
  // The first press sorts ascending and the second descending, which is the order of names.
  await press('Nama Guru')
  await press('Nama Guru')
  await shows(names.slice(0, 25))
  await press('Berikutnya')
  // With 25 rows to a page, the second page must go on at index 25. Sorting page by page would
  // fail here.
  await shows(names.slice(25, 50))
})

test("a person's detail has an address: back leads to the list, and a reload stays", async () => {
  await openApp(path)
  await user.click((await find('Budi Santoso, S.Pd.')).getByLabelText(/^Lihat & Kelola Guru/))
  await screen.findByText('Kembali ke Daftar')
  // Taken while the person is open, to be visited again further down.
  const address = location.pathname + location.search
  history.back()
  await screen.findByText('Total Guru')
  // Going back has to bring the search text along, not just the list.
  expect(screen.getByLabelText('Pencarian')).toHaveProperty('value', 'Budi Santoso, S.Pd.')

  visit(address)
  // The address was entered directly, so closing cannot depend on having come from the list. It
  // must end on the plain path.
  await press('Kembali ke Daftar')
  await screen.findByText('Total Guru')
  expect(location.pathname + location.search).toBe(path)
})

test('a person whose assignment failed is not added twice', async () => {
  await openApp(path)
  await user.click(await screen.findByLabelText('Tambah Guru'))
  await user.type(await screen.findByLabelText('Nama Lengkap'), 'Eka')
  // getByText throws when nothing matches, so this line is a check in itself.
  screen.getByText('Jika dikosongkan, tersimpan sebagai 1 Januari 1990.')
  await press('Penugasan')
  await press('Bahasa Inggris')
  await press('Seni Budaya')
  // Only the first assignment request is refused. The person has been created by then, so the
  // second save must carry on with the assignments alone.
  answerOnce('post', '/kurikulum/guru-mapel', { status: 409, body: { message: 'Penugasan ditolak' } })
  await press('Simpan Guru Baru')
  await screen.findByText('Penugasan ditolak')
  await press('Simpan Guru Baru')
  await screen.findByText('Guru baru berhasil ditambahkan')
  // Two presses of the save button, but one request that creates the person.
  expect(requests('post', path)).toHaveLength(1)
  // The search may also find names that merely contain Eka, so the exact name is picked out.
  const [added] = (await guruApi.list({ search: 'Eka' })).rows.filter(({ nama_guru }) => nama_guru === 'Eka')
  expect(added!.no_hp).toBe('') // whatever the server was given instead
  const subjects = (await guruMapelApi.getGuruMapelList({ guru_id: added!.id })).map(({ Mapel }) => Mapel?.nama_mapel)
  // Sets are compared because neither the order of the subjects nor repeated rows matter here.
  expect(new Set(subjects)).toEqual(new Set(['Bahasa Inggris', 'Seni Budaya']))
})

test('a refused form shows the field that is wrong, on whichever tab it stands', async () => {
  await openApp(path)
  await user.click(await screen.findByLabelText('Tambah Guru'))
  await user.type(await screen.findByLabelText('Nama Lengkap'), 'Eka')
  await press('Kepegawaian')
  await user.type(screen.getByPlaceholderText('Default 24 JP...'), '-1')
  // Moves away from the tab with the wrong value, so that the field is out of sight when the form
  // is refused.
  await press('Data Pribadi')
  await press('Simpan Guru Baru')
  await screen.findByText('JP minimal 0')
  // The form must have switched tabs by itself, since the message would otherwise stay hidden.
  expect(screen.getByText('Kepegawaian', { selector: '[aria-selected=true]' })).toBeTruthy()
  expect(requests('post')).toEqual([])
})

test('what is typed about a person survives a later read', async () => {
  await openApp(path)
  await user.click((await find('Budi Santoso, S.Pd.')).getByLabelText(/^Lihat & Kelola Guru/))
  await user.click(await screen.findByLabelText('Ubah Data Pribadi'))
  const dialog = within(await screen.findByRole('dialog'))
  await user.clear(dialog.getByLabelText('Tempat Lahir'))
  await user.type(dialog.getByLabelText('Tempat Lahir'), 'Yogyakarta')
  // Changes another field of the same person while the dialog is open, and dataChanged then makes
  // the app read again.
  await guruApi.update('guru-guru', { nama_ibu_kandung: 'Sulastri' })
  await dataChanged('guru')
  // Waiting for the new value proves that the later read has reached the form. The field nobody
  // touched follows it, while the typed birthplace must stay.
  await waitFor(() => expect(dialog.getByLabelText('Nama Ibu Kandung')).toHaveProperty('value', 'Sulastri'))
  await user.click(dialog.getByText('Simpan Perubahan'))
  await screen.findByText('Data guru berhasil diperbarui!')
  expect(sent().at(-1)).toMatchObject({ tempat_lahir: 'Yogyakarta', nama_ibu_kandung: 'Sulastri' })

  // An email that exists can be replaced but not emptied, both in this form and in the full one
  // further down.
  await user.clear(screen.getByLabelText('Email Login'))
  await press('Simpan Akun & Kontak')
  await screen.findByText('Email akun tidak dapat dikosongkan, hanya diganti.')
  await fillIn('Email Login', 'guru@sekolah.test')
  await user.type(screen.getByLabelText('No. HP (WhatsApp)'), '1')
  await press('Simpan Akun & Kontak')
  await screen.findByText('Pengaturan akun & kontak guru berhasil disimpan!')
  // No password was typed, so the request must not mention one, not even as an empty value.
  expect(sent().at(-1)).not.toHaveProperty('password')

  await press('Edit Data Lengkap')
  const whole = within(await screen.findByRole('dialog'))
  // An unsaved change is left in the form here, and the following steps rely on it.
  await user.clear(await whole.findByLabelText('Email'))
  await press('Simpan Perubahan')
  await whole.findByText('Email akun tidak dapat dikosongkan, hanya diganti.')
  await press('Berkas')
  // Changing tabs must not make the form forget the change: cancelling still asks, and filling in
  // can go on.
  await press('Batalkan')
  await press('Lanjut mengisi')
})

test('what a form only guesses is saved where it can be seen', async () => {
  await openApp(path)
  // Blanks two fields for which the full form might offer a value of its own.
  await guruApi.update('guru-guru', { agama: '', status_kepegawaian: '' })
  await user.click((await find('Budi Santoso, S.Pd.')).getByLabelText(/^Lihat & Kelola Guru/))
  await user.click(await screen.findByLabelText('Ubah Alamat'))
  await press('Simpan Perubahan')
  await screen.findByText('Data guru berhasil diperbarui!')
  // The address dialog does not concern religion, so it must not send a value for it.
  expect(sent().at(-1)).not.toHaveProperty('agama')
  await press('Edit Data Lengkap')
  await fillIn('Kode Pos', '40123')
  await press('Simpan Perubahan')
  await screen.findByText('Data guru berhasil diperbarui')
  expect(sent().at(-1)).toMatchObject({ kode_pos: '40123' })
  expect(sent().at(-1)).not.toHaveProperty('agama')
  // The old dialog has to be gone first, or the next presses could hit its buttons.
  await waitFor(() => expect(screen.queryByText('Simpan Perubahan')).toBeNull())
  await press('Edit Data Lengkap')
  await press('Simpan Perubahan')
  // This time the form is saved as it opened, and the suggested religion is sent. The employment
  // status was blanked as well, but is still not sent.
  await waitFor(() => expect(sent().at(-1)).toMatchObject({ agama: 'ISLAM' }))
  expect(sent().at(-1)).not.toHaveProperty('status_kepegawaian')
})

test('a gender that nobody recorded is not made up', async () => {
  await openApp(path)
  // Created with a name only, so that no gender is on record.
  await guruApi.create({ nama_guru: 'Zulaikha Baru' })
  await user.click((await find('Zulaikha Baru')).getByLabelText(/^Lihat & Kelola Guru/))
  await user.click(await screen.findByLabelText('Ubah Alamat'))
  await press('Simpan Perubahan')
  await screen.findByText('Data guru berhasil diperbarui!')
  // Saving an address must leave the gender unknown and not send a default along.
  expect(sent().at(-1)).not.toHaveProperty('jenis_kelamin')
})

test("a removed photo is gone at once, stays gone when the form is saved, and is nobody else's", async () => {
  await openApp(path)
  // Two people have photos, so that a removal reaching the wrong person would show.
  const photos = { 'guru-guru': '/uploads/budi.png', 'guru-walikelas': '/uploads/dewi.png' }
  for (const [id, foto] of Object.entries(photos)) await guruApi.update(id, { foto })
  // Reads both records back from the API. A missing or empty photo becomes null, so the
  // comparisons need one form only.
  const stored = () => Promise.all(Object.keys(photos).map(async (id) => (await guruApi.detail(id)).foto || null))
  await user.click((await find('Budi Santoso, S.Pd.')).getByLabelText(/^Lihat & Kelola Guru/))
  await press('Edit Data Lengkap')
  await press('Hapus Foto')
  await screen.findByText('Foto berhasil dihapus dari database')
  expect(await stored()).toEqual([null, '/uploads/dewi.png'])
  // The form was opened while the photo still existed. Saving it now must not write the old path
  // back.
  await press('Simpan Perubahan')
  await screen.findByText('Data guru berhasil diperbarui')
  expect(await stored()).toEqual([null, '/uploads/dewi.png'])
})

test('a new photo is recorded without the address at which this device finds the school, and alone', async () => {
  await openApp('/dashboard')
  // A blank field the form could fill in by itself shows later whether more than the photo was
  // sent.
  await guruApi.update('guru-guru', { agama: '' })
  visit(`${path}?guru=guru-guru`)
  await press('Edit Data Lengkap')
  const bytes = new Uint8Array([0x89, 0x50, 0x4e, 0x47, 0x0d, 0x0a])
  const file = new File([bytes], 'foto.png', { type: 'image/png' })
  // The field is looked up inside the dialog, because the head of the detail behind it offers a
  // photo picker too.
  await user.upload(await within(await screen.findByRole('dialog')).findByLabelText('Berkas foto'), file)
  await screen.findByText('Foto berhasil diperbarui & disinkronkan')
  await press('Simpan Perubahan')
  await screen.findByText('Data guru berhasil diperbarui')
  // The pattern is anchored at the start, so a path with a host in front of it fails.
  expect(sent().at(-1)).toMatchObject({ foto: expect.stringMatching(/^\/academic\/guru\/guru-guru\/documents\//) })
  expect(sent().at(-1)).not.toHaveProperty('agama')
})

test('those who could not be deleted stay selected, and the list says why', async () => {
  await openApp(path)
  // The lookahead skips the box that ticks all rows and leaves one box for each person.
  const boxes = await screen.findAllByLabelText(/^Pilih (?!semua)/)
  for (const box of boxes.slice(0, 3)) await user.click(box)
  // The same first three people as on the page, which relies on the API listing them in the order
  // the table shows.
  const ids = (await guruApi.list({ limit: 3 })).rows.map(({ id }) => id)
  for (const id of [ids[0], ids[2]]) answerOnce('delete', `${path}/${id}`, { body: { success: true, data: null } })
  // The middle one is refused, so the run has to go on after a failure to reach the third.
  answerOnce('delete', `${path}/${ids[1]}`, { status: 409, body: { message: 'Masih mengajar' } })
  await press('Hapus')
  await press('Ya, Hapus Data')
  await screen.findByText('Berhasil: 2, Gagal: 1')
  await screen.findByText('Masih mengajar')
  // Only the refused person is still ticked, ready for another try.
  await screen.findByText(/^1 guru dipilih/)
  // One request for each person, in list order, and none repeated.
  expect(requests('delete').map((one) => one.path)).toEqual(ids.map((id) => `${path}/${id}`))
})

test('a reset counts honestly, and the new password is changed at the next sign-in', async () => {
  await openApp(path)
  await user.click((await find('Budi Santoso, S.Pd.')).getByLabelText(/^Pilih /))
  await press('Reset Password')
  await user.selectOptions(await screen.findByLabelText('Kata Sandi Baru'), 'Satu kata sandi untuk semua')
  // Five characters, one short of the minimum of six, so the dialog has to refuse before anything
  // is sent.
  await user.type(screen.getByLabelText('Kata Sandi'), 'lima5')
  const dialog = within(screen.getByRole('dialog'))
  await user.click(dialog.getByText('Reset Password'))
  await screen.findByText('Kata sandi kustom minimal 6 karakter.')
  expect(requests('post')).toEqual([])
  // Adds three characters to what is already in the field, which makes eight and passes.
  await user.type(screen.getByLabelText('Kata Sandi'), '678')
  await user.click(dialog.getByText('Reset Password'))
  await screen.findByText('1 kata sandi diatur ulang, 0 gagal.')

  // Signs in as the person whose password was just reset, to see what the reset means for them.
  useAuthStore.getState().logout()
  await useAuthStore.getState().loginAction('guru@sekolah.test', 'lima5678')
  visit('/profile')
  const due = within(await screen.findByRole('dialog', { name: 'Ganti Password' }))
  // Escape must not close this dialog. The typing that follows needs it to be open still.
  await user.keyboard('{Escape}')
  await user.type(due.getByLabelText('Password Saat Ini'), 'lima5678')
  await user.type(due.getByLabelText('Password Baru'), 'hanya-saya')
  await user.type(due.getByLabelText('Konfirmasi Password Baru'), 'hanya-saya')
  await user.click(due.getByText('Ganti Password', { selector: 'button' }))
  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull())
  // The flag has to be cleared in the session as well, or the dialog would be due again.
  expect(useAuthStore.getState().user?.must_change_password).toBe(false)
})

test('an unticked subject ends in all classes of the period at work, after asking, and in no other period', async () => {
  await openApp(path)
  // Without an argument this reads the assignments of the period at work, and with a semester_id
  // those of another one.
  const held = (period: object = {}) => guruMapelApi.getGuruMapelList({ guru_id: 'guru-034', ...period })
  const { Guru, Mapel } = (await held())[0]!
  const periods = (await semesterApi.getAll({})).filter(({ is_active }) => !is_active)
  const elsewhere = () => Promise.all(periods.map(({ id }) => held({ semester_id: id })))
  const before = await elsewhere()
  // Guards the comparison at the end: with no assignments elsewhere, unchanged would prove
  // nothing.
  expect(before.flat().length).toBeGreaterThan(0)

  await user.click((await find(Guru!.nama_guru)).getByLabelText(/^Lihat & Kelola Guru/))
  await press('Ubah Mapel')
  await user.click(await screen.findByText(Mapel!.nama_mapel, { selector: 'label' }))
  await press('Simpan Perubahan')
  await screen.findByText(/^Semua penugasan di periode aktif akan dihapus: .* penugasan/)
  // The warning is on the screen, but nothing may be deleted before it is confirmed.
  expect(requests('delete')).toEqual([])
  await press('Akhiri Penugasan')
  await screen.findByText('Data guru berhasil diperbarui')
  expect(await held()).toEqual([])
  // Compares the full records of the other periods with those read at the start, so a changed
  // assignment would show as well as a lost one.
  expect(await elsewhere()).toEqual(before)
})

test.each([
  ['guru-pembimbing', 'XI PPLG 1 · 8 JP'],
  ['guru-059', 'Basis Data · 8 JP'],
])('whoever shares a subject is shown with his part of it: %s', async (id, part) => {
  // Opens the person straight from the address, without going through the list.
  await openApp(`${path}?guru=${id}`)
  expect(await screen.findByText(part)).toBeTruthy()
})

test('only administrators take over a session, and only from their own', async () => {
  await openApp(path, 'kepsek@sekolah.test')
  // Waits for the rows first, since the two absences checked below would also hold on a page still
  // loading.
  await screen.findAllByLabelText(/^Lihat & Kelola Guru/)
  expect(screen.queryByLabelText(/^Login sebagai/)).toBeNull()
  expect(screen.queryByLabelText(/^Hapus/)).toBeNull()

  await openApp(path)
  await user.click((await find('Dewi Anggraini Kusumawardhani, M.Pd.')).getByLabelText(/^Login sebagai/))
  await press('Ya, Login Sebagai Guru')
  await screen.findByText('Berhasil login sebagai Dewi Anggraini Kusumawardhani, M.Pd.')
  visit(path)
  await screen.findAllByLabelText(/^Lihat & Kelola Guru/)
  // Still the same list, but now in a session that was taken over, so a further take-over must not
  // be offered.
  expect(screen.queryByLabelText(/^Login sebagai/)).toBeNull()
})

test('others are told that the register is not theirs', async () => {
  await openApp(path, 'guru@sekolah.test')
  await screen.findByText('Anda tidak memiliki izin untuk mengakses data guru.')
  // The page must refuse before it asks for the list, not merely hide what it received.
  expect(requests('get', path)).toEqual([])
})

test('the export holds everybody, whatever the list shows', async () => {
  const downloads = catchDownloads()
  await openApp(path)
  // Narrows the table to one person, so that an export following the filter would come out too
  // short.
  await find('Budi Santoso, S.Pd.')
  await user.click(screen.getByLabelText('Ekspor ke Excel'))
  await screen.findByText('Data guru berhasil diekspor.')
  const [file] = downloads
  expect(file?.name).toBe('Laporan_Guru.xlsx')
  const { rows } = await readSheet(file!.file)
  // 110 people and three further rows, 113 in all.
  expect(rows).toHaveLength(3 + 110)
})

test('an employee card is printed once it is drawn, and leaves nothing for the next print', async () => {
  // Makes every image report itself as loaded, so the test does not depend on real image loading.
  vi.spyOn(HTMLImageElement.prototype, 'complete', 'get').mockReturnValue(true)
  const cards = () => document.getElementById('print-card-overlay-portal')
  // The check runs inside the replaced print call, so the card must already be in the document at
  // that moment. The text of neighbouring elements is joined without a space, hence the name
  // running straight into NIP.
  const print = vi.spyOn(window, 'print').mockImplementation(() => {
    expect(cards()?.textContent).toMatch(/KARTU PEGAWAI.*Budi Santoso, S\.Pd\.NIP 198703152011011004/)
  })
  await openApp(path)
  await user.click((await find('Budi Santoso, S.Pd.')).getByLabelText(/^Lihat & Kelola/))
  await press('Cetak Kartu Pegawai')
  await waitFor(() => expect(print).toHaveBeenCalled())
  // The replaced print fires no event of its own, so the end of printing is announced by hand,
  // after which the cards must be removed.
  dispatchEvent(new Event('afterprint'))
  await waitFor(() => expect(cards()).toBeNull())
})
