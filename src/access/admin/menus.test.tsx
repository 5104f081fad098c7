/*
 * Tests the grid that decides which roles and posts see which menu entries, from the click to the
 * request that leaves. Most tests open the page as super admin, change boxes, save and compare
 * both the message and the recorded bodies. Where a test needs a certain state on the server, it
 * writes or reads it before visiting the page, so that the page starts from it.
 */
import { screen, waitFor } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { answerOnce, openApp, requests, signIn, visit } from '@tests/app'
import { expect, test } from 'vitest'

import { strukturApi } from '@/academic/organisation/api'
import { apiRequest } from '@/core/request'

const user = userEvent.setup()
const admin = 'superadmin@kelvora.test'

/** Looking for labels takes seconds in a grid of five hundred boxes. */
function box(label: string) {
  const found = document.querySelector(`[aria-label="${label}"]`)
  // Throwing instead of returning null lets waitFor try again until the box is there; a null would
  // end the waiting at once.
  if (!found) throw new Error(`Tidak ada: ${label}`)
  return found
}

/**
 * Saves the empty form first to see that a name is demanded, and only then fills it in. The
 * refused attempt must send nothing, since the test that uses this later counts a single post.
 */
async function addMenu(name: string, parent: string) {
  await user.click(await screen.findByLabelText('Tambah Menu'))
  await user.click(await screen.findByText('Simpan Menu'))
  await screen.findByText('Nama menu wajib diisi')
  await user.type(document.querySelector('[name=name]')!, name)
  await user.click(document.querySelector('[name=parent_id]')!)
  await user.click(await screen.findByText(parent))
  await user.click(screen.getByText('Simpan Menu'))
}

test('a menu entry three levels down is shown to one more role, and its other rights stay', async () => {
  await signIn(admin)
  // Rights besides viewing, with mixed values, so that a save which reset them would be noticed.
  const some = { can_create: true, can_update: true, can_delete: false }
  const permissions = [{ role_id: 'role-admin', can_view: true, ...some }]
  await apiRequest('put', '/menus/menu-academic-semester/permissions', { data: { permissions } })
  visit('/management/menus')
  await addMenu('Rombel', '— Kelas')
  await screen.findByText('Rombel')
  await user.click(box('GURU: Rombel'))
  await user.click(box('ADMIN: Semester'))
  await user.click(box('GURU: Semester'))
  // The second click undoes the first, so GURU's box for Semester is no change and the count stays
  // at two.
  await user.click(box('GURU: Semester'))
  screen.getByText('2 perubahan belum disimpan')
  await user.click(screen.getByText('Simpan Perubahan'))
  await screen.findByText('Berhasil menyimpan perubahan pada 2 menu')
  const none = { can_create: false, can_update: false, can_delete: false }
  // The first recorded put is the one this test sent itself to prepare the entry, so it is left
  // out.
  const [, ...saved] = requests('put').map(({ body }) => body) // side by side, in any order
  expect(saved).toHaveLength(2)
  // A role that had no line for the entry gets one with viewing alone.
  expect(saved).toContainEqual({ permissions: [{ role_id: 'role-guru', can_view: true, ...none }] })
  // Taking away the view keeps the role's line and its other three values, instead of dropping the
  // line.
  expect(saved).toContainEqual({ permissions: [{ role_id: 'role-admin', can_view: false, ...some }] })

  await user.click(box('Ubah menu Rombel'))
  const name = await waitFor(() => document.querySelector('[name=name]')!)
  // Typing goes on after the present text: 'Rombel' and 'an' make 'Rombelan'.
  await user.type(name, 'an')
  await user.click(screen.getByText('Simpan Perubahan'))
  await screen.findByText('Rombelan')
  // The old name is gone and there is still only one post, so the renaming did not create a second
  // entry.
  expect([screen.queryByText('Rombel'), requests('post').length]).toEqual([null, 1])
})

test('a tick whose page refuses the role says which right is missing', async () => {
  await openApp('/management/menus', admin)
  await screen.findByText('Mata Pelajaran')
  await user.click(box('TENDIK: Mata Pelajaran'))
  // This is the wording entryNeeds gives when the entry's own right would open the page for the
  // role; otherwise it says that the page is closed to it.
  const need = 'Juga perlu hak "Mata pelajaran: melihat daftar"'
  await screen.findByText(need)
  await user.click(box('TENDIK: Mata Pelajaran'))
  // The hint belongs to the tick and goes with it, without anything being saved.
  expect(screen.queryByText(need)).toBeNull()
})

test('after a failure the grid shows what the server holds', async () => {
  await openApp('/management/menus', admin)
  await user.click(await waitFor(() => box('GURU: Semester')))
  await user.click(box('GURU: Kelas'))
  // One of the two saves fails, so the grid has to end up with one change kept and one dropped.
  answerOnce('put', '/menus/menu-academic-kelas/permissions', { status: 500 })
  await user.click(screen.getByText('Simpan Perubahan'))
  await screen.findByText('Disimpan: 1, Gagal: 1')
  await waitFor(() => expect(screen.queryByText(/belum disimpan/)).toBeNull())
  const states = ['Semester', 'Kelas'].map((menu) => box(`GURU: ${menu}`).getAttribute('aria-checked'))
  // Semester was saved and stays ticked, while Kelas falls back to unticked. Nothing remains
  // marked as unsaved, unlike the grid of posts, which keeps its marks after a failure.
  expect(states).toEqual(['true', 'false'])
})

test('a post gets one more right beside its own, and they go to all schools only once they are saved', async () => {
  await signIn(admin)
  const path = '/academic/struktur-organisasi/bkk/permissions'
  // The post's rights as they are before the change; the saved list must begin with them.
  const before = await strukturApi.getUnitPermissions('bkk')
  visit('/management/menus')
  const data = [
    { id: 'kesiswaan', kode: 'KESISWAAN', nama: 'Kesiswaan', tenant_id: 'cakrawala' },
    { id: 'bkk', kode: 'BKK', nama: 'Bursa Kerja', tenant_id: 'cakrawala' },
  ]
  await user.click(await screen.findByText('Akses per Struktur Sekolah'))
  // Put in place before a school is chosen, so that the list of posts is answered with these two.
  answerOnce('get', '/academic/struktur-organisasi', { body: { success: true, data } })
  await user.click(box('Pilih penyaring tenant'))
  await user.click(await screen.findByText(/Cakrawala/))
  await user.click(await waitFor(() => box('Siswa: Bursa Kerja')))
  // Tried while the tick is still unsaved: the app must ask for saving first.
  await user.click(box('Distribusikan izin Bursa Kerja'))
  await screen.findByText('Harap simpan perubahan terlebih dahulu sebelum mendistribusikan pengaturan.')
  await user.click(screen.getByText('Simpan Perubahan'))
  await screen.findByText('Berhasil menyimpan perubahan untuk 1 struktur')
  // The whole list is sent, the old rights followed by the new one, and exactly one put is
  // expected.
  expect(requests('put')).toMatchObject([
    { path, body: { permission_ids: [...before, 'academic.students.view.list'] } },
  ])
  await user.click(box('Distribusikan izin Bursa Kerja'))
  await user.click(await screen.findByText('Distribusikan'))
  await screen.findByText('Izin disalin ke 2 jabatan.')
  // The first post recorded is the confirmed distribution, with the chosen school as a parameter.
  // Had the earlier click sent one already, that would stand here instead.
  expect(requests('post')[0]!.query.tenant_id).toBe('cakrawala')
})
