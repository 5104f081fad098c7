/*
 * Drives the users page as a user would, through labels and visible text, and then checks the
 * screen and the requests that were sent. Some tests also call the API directly, to prepare
 * accounts and student records or to read back the result. The steps within a test build on each
 * other, so their order matters.
 */
import { screen, waitFor, within } from '@testing-library/react'
import { answerOnce, openApp, requests, signIn, visit } from '@tests/app'
import { answer, choose, gone, row, rowAction, user } from '@tests/screen'
import { expect, test } from 'vitest'

import { apiRequest } from '@/core/request'

import { userApi } from './api'

/**
 * The search box waits before it reports, so this holds on until the latest list request carries
 * the whole text. Without that, the next step could act on rows of the earlier list.
 */
async function search(text: string) {
  await user.type(await screen.findByLabelText('Cari Nama atau Email Pengguna'), text)
  await waitFor(() => expect(requests('get', '/users').at(-1)!.query.search).toBe(text))
}

test('an account is refused, created, found again and changed without its password', async () => {
  await openApp('/users')
  await user.click(await screen.findByLabelText('Tambah Pengguna'))
  const form = within(await screen.findByRole('dialog'))
  // The role field is drawn only after the roles have arrived.
  await form.findByRole('option', { name: 'GURU' })
  // The blanks around the name are there to be trimmed: the request below must hold the name
  // without them.
  await user.type(form.getByLabelText(/^Nama Lengkap/), ' Yulia Safitri ')
  await user.type(form.getByLabelText(/^Email/), 'yulia@sekolah')
  // Has 7 characters, one too few. The confirmation and the role are left empty, so a single
  // submit has to bring up all four messages.
  await user.type(form.getByLabelText(/^Password/), 'rahasia')
  await user.click(form.getByText('Simpan Pengguna'))
  for (const text of [
    'Format email tidak valid',
    'Password minimal 8 karakter',
    'Konfirmasi password tidak cocok',
    'Role wajib dipilih',
  ]) {
    form.getByText(text)
  }
  // Typing adds to what is already there: the address gets its ending, and the password grows to
  // the 8 characters of 'rahasia1'.
  await user.type(form.getByLabelText(/^Email/), '.test')
  await user.type(form.getByLabelText(/^Password/), '1')
  await user.type(form.getByLabelText(/^Konfirmasi/), 'rahasia1')
  await user.selectOptions(form.getByLabelText(/^Role/), 'GURU')
  await user.click(form.getByText('Simpan Pengguna'))
  await screen.findByText('Pengguna berhasil ditambahkan.')
  // Compares the whole body, so a confirmation sent along would fail the test. The school was
  // never chosen in the form; it is the viewer's own.
  expect(requests('post', '/users')[0]!.body).toEqual({
    email: 'yulia@sekolah.test',
    full_name: 'Yulia Safitri',
    status: 'ACTIVE',
    password: 'rahasia1',
    role: 'GURU',
    tenant_id: 'cakrawala',
  })

  await search('yulia@')
  await rowAction('Yulia Safitri', 'Lihat')
  // Looks inside the dialog only, because the table behind it can show the same address.
  await screen.findByText('yulia@sekolah.test', { selector: '[role=dialog] *' })
  expect(screen.queryByText('Simpan Perubahan')).toBeNull()
  await user.keyboard('{Escape}')
  await user.click((await row('Yulia Safitri')).getByLabelText('Ubah Yulia Safitri'))
  await user.selectOptions(await screen.findByLabelText(/^Status/), 'INACTIVE')
  await user.click(screen.getByText('Simpan Perubahan'))
  await (await row('Yulia Safitri')).findByText('Nonaktif')
  const [saved] = requests('put')
  expect(saved!.body).toMatchObject({ role_id: 'role-guru', status: 'INACTIVE' })
  // The password was left blank while editing, so it must be absent and not sent as an empty text.
  expect(saved!.body).not.toHaveProperty('password')
  // Only students have a record that follows the account.
  expect(requests('get', '/academic/siswa')).toEqual([])

  await choose('FILTER STATUS', 'NON-AKTIF')
  // The filter's own value is 'inactive'; the request has to carry the account's spelling.
  await waitFor(() => expect(requests('get', '/users').at(-1)!.query.status).toBe('INACTIVE'))
})

test('a new address whose answer was lost is saved by the next try', async () => {
  await openApp('/users')
  await search('walikelas@')
  const { full_name } = (await userApi.getUsers({ search: 'walikelas@' })).rows[0]!
  await user.click((await row(full_name)).getByLabelText(`Ubah ${full_name}`))
  const email = await screen.findByLabelText(/^Email/)
  await user.clear(email)
  await user.type(email, 'wali@sekolah.test')
  // Changes the address behind the open form, just as a first save would have done whose answer
  // never came back.
  await apiRequest('put', '/users/walikelas', { data: { email: 'wali@sekolah.test' } })
  await user.click(screen.getByText('Simpan Perubahan'))
  await screen.findByText('Pengguna berhasil diperbarui.')
  // Index 1, because the direct call above was the first put and the form's save is the second.
  expect(requests('put')[1]?.body).toMatchObject({ email: 'wali@sekolah.test' })
})

// The student's record follows the account only when the account's status really changes, and a
// graduate is left alone. Deactivating turns AKTIF into TIDAK_AKTIF; activating a graduate's
// account keeps LULUS; and an account that was INACTIVE before and after leaves AKTIF as it is.
test.each([
  ['AKTIF', 'ACTIVE', 'INACTIVE', 'TIDAK_AKTIF'],
  ['LULUS', 'INACTIVE', 'ACTIVE', 'LULUS'],
  ['AKTIF', 'INACTIVE', 'INACTIVE', 'AKTIF'],
])('a student who is %s and whose account goes from %s to %s is then %s', async (before, from, to, after) => {
  await openApp('/users')
  const [siswa] = (await apiRequest<{ id: string }[]>('get', '/academic/siswa', { params: { user_id: 'siswa' } })).data
  const path = `/academic/siswa/${siswa!.id}`
  // Both states are set before the search, so that the form opens on the account as the case
  // describes it.
  await apiRequest('put', path, { data: { status: before } })
  await apiRequest('put', '/users/siswa', { data: { status: from } })
  await search('siswa@sekolah.test')
  await user.click((await row('siswa@sekolah.test')).getByLabelText(/^Ubah/))
  await user.selectOptions(await screen.findByLabelText(/^Status/), to)
  // Changes the name too, so the third case has something to save although its status stays the
  // same.
  await user.type(screen.getByLabelText(/^Nama Lengkap/), ' P.')
  await user.click(screen.getByText('Simpan Perubahan'))
  await screen.findByText('Pengguna berhasil diperbarui.')
  expect((await apiRequest('get', path)).data).toMatchObject({ status: after })
})

test('of several accounts one cannot be deleted and stays selected, and nobody deletes himself', async () => {
  await openApp('/users')
  await search('@sekolah.test')
  await choose('FILTER ROLE', 'TENDIK')
  // Tries again until the first row shows the chosen role, as rows of the former filter may still
  // be on screen. The first row is the head and is skipped; the name is in the second cell.
  const [first, second] = await waitFor(() => {
    const rows = screen.getAllByRole('row').slice(1)
    expect(rows[0]!.textContent).toContain('Tenaga Kependidikan')
    return rows.map((one) => one.querySelector('td:nth-child(2)')!.textContent)
  })
  await user.click(screen.getByLabelText(`Pilih ${first}`))
  await user.click(screen.getByLabelText(`Pilih ${second}`))
  // Switching the filter must not lose the two ticks, so adding the viewer's own account makes
  // three.
  await choose('FILTER ROLE', 'ADMIN')
  await user.click(await screen.findByLabelText('Pilih Ratna Wulandari, S.Kom.'))
  screen.getByText('3 pengguna dipilih')

  const id = (await apiRequest<{ id: string }[]>('get', '/users', { params: { search: first } })).data[0]!.id
  // Only one delete of this account is answered with the refusal; the other account is deleted
  // normally.
  answerOnce('delete', `/users/${id}`, { status: 409, body: { message: 'Masih menjadi wali kelas.' } })
  await user.click(screen.getByText('Hapus'))
  await screen.findByText('Akun Anda sendiri dilewati.')
  await user.click(within(screen.getByRole('alertdialog')).getByText('Hapus'))
  await screen.findByText('Berhasil: 1, Gagal: 1')
  const failures = within(await screen.findByRole('dialog'))
  failures.getByText(first!)
  failures.getByText('Masih menjadi wali kelas.')
  // Three were selected but two requests went out, since the viewer's own account is skipped: one
  // succeeded and one failed.
  expect(requests('delete')).toHaveLength(2)
  await user.click(failures.getByText('Tutup'))
  // The selection drops from three to one: the deleted account and the skipped one no longer
  // count.
  screen.getByText('1 pengguna dipilih')

  await rowAction('Ratna Wulandari, S.Kom.', 'Hapus')
  await screen.findByText('Anda tidak boleh menghapus akun sendiri')
})

test("the platform's administrator names the school of every new account", async () => {
  await openApp('/users', 'superadmin@kelvora.test')
  await user.click(await screen.findByLabelText('Tambah Pengguna'))
  const form = within(await screen.findByRole('dialog'))
  await form.findByRole('option', { name: 'GURU' })
  await user.type(form.getByLabelText(/^Nama Lengkap/), 'Ones Rumbiak')
  await user.type(form.getByLabelText(/^Email/), 'ones@sekolah2.test')
  await user.type(form.getByLabelText(/^Password/), 'rahasia-baru')
  await user.type(form.getByLabelText(/^Konfirmasi/), 'rahasia-baru')
  await user.selectOptions(form.getByLabelText(/^Role/), 'GURU')
  await user.click(form.getByText('Simpan Pengguna'))
  // All else is filled in by now, so the missing school is what holds the form back.
  await form.findByText('SUPERADMIN wajib memilih tenant untuk membuat user')
  await user.click(form.getByLabelText(/^Tenant/))
  await user.click(await screen.findByRole('option', { name: 'SMP Samudra' }))
  await user.click(form.getByText('Simpan Pengguna'))
  await screen.findByText('Pengguna berhasil ditambahkan.')
  // As this is the first post, the refused attempt sent nothing. The chosen school is part of the
  // path.
  expect(requests('post')[0]!.path).toBe('/superadmin/tenants/samudra/users')
  await search('ones@')
  await (await row('Ones Rumbiak')).findByText('SMP Samudra')
})

test('of an account and its twin in a cloned school, only the chosen one is deleted', async () => {
  // Signs in without opening the page, so that the copy exists before the list is first read.
  await signIn('superadmin@kelvora.test')
  const backups = '/admin/backups'
  const made = await apiRequest<{ id: string }>('post', `${backups}/create-snapshot`, { data: { tenantId: 'samudra' } })
  const data = { targetSubdomain: 'salinan', targetName: 'Salinan' }
  // Needs the id of the snapshot made just before.
  await apiRequest('post', `${backups}/${made.data.id}/clone`, { data })
  visit('/users')
  // Matches the addresses of both twins; the copy's differs by '+salinan'.
  await search('sekolah2.test')
  await rowAction('admin+salinan@sekolah2.test', 'Hapus')
  await answer('Hapus Pengguna')
  await gone('admin+salinan@sekolah2.test')
  // Checked after the copy has vanished, so the list already reflects the delete when the original
  // is looked for.
  expect(await row('admin@sekolah2.test')).toBeTruthy()
})
