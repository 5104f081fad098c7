/*
 * Tests the grids that grant rights to roles and to posts, and the view of one user's rights, by
 * clicking through the opened app. Single answers are replaced to supply a small catalogue or a
 * failure, and the recorded requests then show what was really sent. The order matters: an answer
 * has to be in place before the click that causes its request.
 */
import { screen, waitFor, within } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { answerOnce, openApp, requests } from '@tests/app'
import { beforeEach, expect, test } from 'vitest'

import { apiRequest } from '@/core/request'

const user = userEvent.setup()
const answer = (path: string, data: object[]) => answerOnce('get', path, { body: { success: true, data } })

/**
 * Two rights for loans and one for hubin: few enough that the Select All boxes can be picked by
 * their position.
 */
const catalog = ['sarpras.loans.view.list', 'sarpras.loans.manage', 'hubin.view'].map((id) => ({ id }))
const unit = (id: string) => ({ id, kode: id.toUpperCase(), nama: `Bagian ${id}`, tenant_id: 'cakrawala' })
const postPath = (id: string) => `/academic/struktur-organisasi/${id}/permissions`

/** In the last grid, that of the loans. */
const row = (name: string) => within(screen.getAllByText(name).at(-1)!.closest('tr')!)
/**
 * The state is read from the attribute, so it is the text 'true' or 'false', not a boolean.
 */
const isOn = (box: HTMLElement) => box.getAttribute('aria-checked')

// Scrolling is replaced by a function that does nothing. The void matters: without it the hook
// would return that function, and Vitest would run it as a cleanup after the test.
beforeEach(() => void (window.scrollTo = () => {}))

test('a role keeps all its other rights, also new ones, when one is ticked, and a whole column is granted at once', async () => {
  await openApp('/management/roles')
  answer('/users/permissions', catalog)
  await user.click(await screen.findByText('Izin Role'))
  await screen.findByText('Hubin - View')
  // Read only after the page has shown its grid, so that the change sent next happens behind the
  // page's back.
  const before = (await apiRequest<{ id: string; permissions: string[] }[]>('get', '/users/roles')).data
  const guru = [...before.find(({ id }) => id === 'role-guru')!.permissions, 'hubin.view']
  // Another administrator works there, too.
  await apiRequest('put', '/users/roles/role-guru/permissions', { data: { permissions: guru } })
  await user.type(screen.getByLabelText('Cari izin'), 'sarpras')
  // The positions used below count only once the other module's grid is gone.
  await waitFor(() => expect(screen.queryByText('Hubin - View')).toBeNull())

  await user.click(row('GURU').getByRole('checkbox', { name: 'List' }))
  await user.click(screen.getAllByRole('checkbox', { name: 'Select All' })[1]!)
  // Takes back for SISWA what the column has just given it. That leaves one List for GURU and
  // Manage for four roles, GURU among them: five changes in four roles.
  await user.click(row('SISWA').getByRole('checkbox', { name: 'Manage' }))
  screen.getByText('5 perubahan belum disimpan')
  await user.click(screen.getAllByText('Simpan Perubahan').at(-1)!)
  await screen.findByText('Berhasil menyimpan perubahan untuk 4 role')
  expect(screen.queryByText(/belum disimpan/)).toBeNull()
  const sent = requests('put').map(({ path, body }) => [path, body])
  // The expected list includes hubin.view, which was added after the page had loaded and is hidden
  // by the search. The test's own request is also among those sent, hence the search for one entry
  // instead of a comparison of the whole list.
  expect(sent).toContainEqual([
    '/users/roles/role-guru/permissions',
    { permissions: [...guru, 'sarpras.loans.view.list', 'sarpras.loans.manage'] },
  ])
})

test('a post whose rights could not be read is locked until they are', async () => {
  await openApp('/management/roles')
  answer('/users/permissions', catalog)
  answer('/academic/struktur-organisasi', [unit('sarpras'), unit('bkk')])
  // Only the first reading fails, so trying again later can succeed.
  answerOnce('get', postPath('sarpras'), { status: 500 })
  await user.click(await screen.findByText('Izin Jabatan'))
  await screen.findAllByText('Izin gagal dimuat, jadi belum dapat diubah.')
  expect(row('Bagian sarpras').queryByRole('checkbox')).toBeNull()

  // Whoever ticks the whole column leaves it alone.
  await user.click(screen.getAllByRole('checkbox', { name: 'Select All' })[0]!)
  await user.click(screen.getAllByText('Simpan Perubahan').at(-1)!)
  await screen.findByText('Berhasil menyimpan perubahan untuk 1 struktur')
  // An exact comparison: a request for the locked post would make it fail.
  expect(requests('put').map(({ path }) => path)).toEqual([postPath('bkk')])

  await user.click(screen.getAllByText('Coba lagi')[0]!)
  await waitFor(() => expect(isOn(row('Bagian sarpras').getByRole('checkbox', { name: 'List' }))).toBe('true'))
})

test('when one post cannot be saved, all stay marked and are sent again', async () => {
  await openApp('/management/roles')
  answer('/users/permissions', catalog)
  answer('/academic/struktur-organisasi', [unit('bkk'), unit('hubin')])
  await user.click(await screen.findByText('Izin Jabatan'))
  await user.click((await screen.findAllByRole('checkbox', { name: 'Select All' }))[1]!)
  // Set after the tick and before saving, and for bkk alone, so hubin is saved at the first
  // attempt.
  answerOnce('put', postPath('bkk'), { status: 500 })
  const save = async () => user.click(screen.getAllByText('Simpan Perubahan').at(-1)!)
  await save()
  await screen.findByText('Disimpan: 1, Gagal: 1')
  await save()
  await screen.findByText('Berhasil menyimpan perubahan untuk 2 struktur')
  // Two posts sent in each of two attempts make four: hubin goes out again although it had already
  // been saved.
  expect(requests('put')).toHaveLength(4)
})

test('the rights shown are those of the user who was chosen', async () => {
  await openApp('/management/roles')
  await user.click(await screen.findByText('Hak Pengguna'))
  await user.click(await screen.findByLabelText('Pengguna', { selector: '[role=combobox]' }))
  await user.keyboard('nurhaliza rahmawati')
  // The name may stand in the option itself or in an element inside it, so the selector allows
  // both.
  await user.click(await screen.findByText(/^Siti Nurhaliza Rahmawati/, { selector: '[role=option], [role=option] *' }))
  await user.click(screen.getByText('Periksa Hak Akses'))
  expect(await screen.findByText('Siti Nurhaliza Rahmawati, S.Pd.', { selector: 'strong' })).toBeTruthy()
})
