/*
 * Tests the settings for job descriptions, once as a school writing its own and once as the
 * platform writing for a chosen school. Both go through the roles page to its tab, edit a role,
 * save it, and then check the request that was sent. The first also follows an unsaved draft
 * through changes of role and tab.
 */
import { screen, waitFor } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { answerOnce, openApp, requests } from '@tests/app'
import { expect, test } from 'vitest'

const user = userEvent.setup()

test('a school words its job descriptions; what is typed outlives a look at another one', async () => {
  await openApp('/management/roles')
  await user.click(await screen.findByRole('tab', { name: 'Uraian Tugas' }))
  await user.click(await screen.findByRole('button', { name: /^GURU/ }))
  const description = screen.getByLabelText('Deskripsi')
  await user.clear(description)
  // Nothing but spaces counts as no description: the saved body below carries `null`.
  await user.type(description, '   ')
  await user.click(screen.getByLabelText('Hapus tugas 2'))
  await user.click(screen.getByRole('button', { name: /^SISWA/ }))
  // The button's name now includes the mark for unsaved changes, so finding it proves that the
  // draft outlived the visit to the other role.
  await user.click(screen.getByRole('button', { name: /^GURU\s*Belum disimpan/ }))
  // Delays the reading of the roles after the save, so that the tabs are switched while the list
  // is still on its way.
  answerOnce('get', '/jobdesk/admin/roles', { delay: 500 })
  await user.click(screen.getByText('Simpan Jobdesk'))
  await screen.findByText('Berhasil memperbarui jobdesk peran utama')
  // What has been saved is no draft any more, whatever is looked at by then.
  await user.click(screen.getByRole('tab', { name: 'Jabatan Tambahan' }))
  await screen.findByRole('button', { name: /^Kepala Sekolah/ })
  await user.click(screen.getByRole('tab', { name: 'Peran Utama' }))
  await screen.findByRole('button', { name: /^GURU/ })
  expect(requests('put')[0]!.body).toEqual({
    description: null,
    tasks: ['Menyusun perangkat ajar', 'Menilai hasil belajar siswa'],
  })
  // Waits, since the mark may go only when the delayed list has arrived.
  await waitFor(() => expect(screen.queryByText('Belum disimpan')).toBeNull())
})

test('the platform chooses a school first, and writes to it', async () => {
  await openApp('/management/roles', 'superadmin@kelvora.test')
  await user.click(await screen.findByRole('tab', { name: 'Uraian Tugas' }))
  await user.type(await screen.findByRole('combobox', { name: 'Sekolah' }), 'Cakra')
  // Typing in the search is not yet a choice, so no roles may have been asked for.
  expect(requests('get', '/jobdesk/admin/roles')).toEqual([])
  await user.click(await screen.findByRole('option', { name: /Cakrawala/ }))
  await screen.findByRole('button', { name: /^GURU/ })
  expect(requests('get', '/jobdesk/admin/roles')[0]!.query).toEqual({ tenantId: 'cakrawala' })
  await user.type(screen.getByLabelText('Deskripsi'), ' Dan membina.')
  await user.click(screen.getByText('Simpan Jobdesk'))
  await screen.findByText('Berhasil memperbarui jobdesk peran utama')
  // The write must carry the same school as the reading did, or it would miss the one chosen.
  expect(requests('put')[0]!.query).toEqual({ tenantId: 'cakrawala' })
})
