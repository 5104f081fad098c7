/*
 * Tests the officers' dashboard and list through the app itself, by signing in, pressing buttons
 * and reading the screen. They cover reaching the dashboard by right, swapping one officer for
 * another, which rights allow changes, and names that an answer leaves out. Each test signs in
 * first, because its later requests run as that account.
 */
import { screen, waitFor } from '@testing-library/react'
import { answerOnce, openApp, requests, signIn, visit } from '@tests/app'
import { answer, choose, fillIn, gone, press, pressLabel, row, user } from '@tests/screen'
import { expect, test } from 'vitest'

import { cache } from '@/core/cache'
import { apiRequest } from '@/core/request'
import { useAuthStore } from '@/core/session'
import { deletePetugas, getPetugasList } from '@/dashboards/homeroom/api'

import { officersQuery } from './queries'

test("a teacher who is given the officer's right finds its dashboard from the workspace", async () => {
  await signIn('admin@sekolah.test')
  const permissions = ['dashboard.view.guru', 'dashboard.view.petugas']
  await apiRequest('put', '/users/roles/role-guru/permissions', { data: { permissions } })
  // The teacher signs in after the role was changed, so that the session begins with the new
  // right.
  await useAuthStore.getState().loginAction('guru@sekolah.test', 'rahasia')
  visit('/dashboard?tab=ringkasan')
  await press('Petugas Kelas')
  // The total has to begin with 1 to 9, so a missing figure or a total of 0 does not pass.
  expect(await screen.findByText(/dari [1-9]\d* sesi selesai/)).toBeTruthy()
})

test('a class gets another officer, and loses the one who is taken off', async () => {
  await openApp('/attendance/petugas', 'kesiswaan@sekolah.test')
  await row('X AKL 2')
  await choose('Kelas', /^X AKL 1/)
  // Waits until the other class has left the list; otherwise the first delete button could still
  // belong to it.
  await gone('X AKL 2')
  const [first] = screen.getAllByLabelText(/^Hapus /)
  // The label is kept as text, since the button has to be found again after the list is redrawn.
  const former = first!.getAttribute('aria-label')!

  await user.click(screen.getByRole('button', { name: 'Tambah Petugas' }))
  await user.type(await screen.findByRole('combobox', { name: /Siswa/ }), '262700005')
  await user.click(await screen.findByRole('option', { name: /262700005/ }))
  await fillIn('Jabatan', 'Wakil Ketua')
  await pressLabel('Ketua kelas')
  await press('Simpan')
  await (await row('Wakil Ketua')).findByText('X AKL 1')
  // Exactly one request is expected. Its class comes from the filter chosen above, as the form
  // steps never fill one in.
  expect(requests('post', '/attendance/petugas')).toMatchObject([
    { body: { kelas_id: 'x-akl-1', custom_title: 'Wakil Ketua', is_leader: true } },
  ])
  await pressLabel(former)
  await answer('Ya, Hapus')
  await waitFor(() => expect(screen.queryByLabelText(former)).toBeNull())
  // The new officer must still be listed, which shows that the removal did not take the wrong row.
  await row('Wakil Ketua')
})

// Both rights open the list, but only the first may change it.
test.each([
  ['academic.structures.update', true],
  ['attendance.reports.view', false],
])("a school's own role with %s opens the officers, and changes them: %s", async (capability, mayChange) => {
  await signIn()
  const role = await apiRequest<{ id: string }>('post', '/users/roles', { data: { name: 'PENDATA' } })
  const permissions = { permissions: [capability] }
  await apiRequest('put', `/users/roles/${role.data.id}/permissions`, { data: permissions })
  const account = { email: 'rini@sekolah.test', full_name: 'Rini', role: 'PENDATA', password: 'rahasia123' }
  await apiRequest('post', '/users', { data: account })
  await useAuthStore.getState().loginAction(account.email, account.password)
  visit('/attendance/petugas')
  await row('X AKL 2')
  // The screen is checked first, then the server: a role without the right must see no delete
  // button and also be refused when the call is made directly.
  expect(screen.queryAllByLabelText(/^Hapus /).length > 0).toBe(mayChange)
  const [officer] = (await getPetugasList()).rows
  // A refused call rejects and is turned into undefined, so `!!removed` tells whether the deletion
  // went through.
  const removed = await deletePetugas(officer!.id).catch(() => undefined)
  expect(!!removed).toBe(mayChange)
})

test('officers have their names also where only their ids are told', async () => {
  await signIn('kesiswaan@sekolah.test')
  const { rows } = await getPetugasList()
  // Cuts each student down to the id, leaving the rest of the row as it was, so the query has to
  // get the names from elsewhere.
  const data = rows.map(({ Siswa, ...row }) => ({ ...row, Siswa: { id: Siswa!.id } }))
  answerOnce('get', '/attendance/petugas', { body: { success: true, data } })
  const shown = await cache.fetchQuery(officersQuery({ page: 1, limit: 10, search: '', kelas_id: '' }))
  // The names are compared in order with those read before the cut, so a name put on the wrong row
  // fails as well.
  expect(shown.rows.map(({ Siswa }) => Siswa?.nama_siswa)).toEqual(rows.map(({ Siswa }) => Siswa!.nama_siswa))
})
