/*
 * Drives the duty roster page through the whole app, from single and bulk assignment to deletion
 * and print. The first test is one long story: later steps use the duty that earlier ones saved,
 * so their order matters. The others prepare their data before visiting the page, either by direct
 * calls or by a canned answer.
 */
import { screen, waitFor, within } from '@testing-library/react'
import { answerOnce, openApp, requests, signIn, visit } from '@tests/app'
import { withoutPictures } from '@tests/files'
import { answer, choose, fillIn, gone, press, pressLabel, row, user } from '@tests/screen'
import { expect, test } from 'vitest'

import { apiRequest } from '@/core/request'
import { piketGuruApi } from '@/student-affairs/duty-roster/api'
import { guruApi } from '@/teachers/api'

const path = '/kurikulum/jadwal-piket'

test("a new duty ends with its own day's last hour; an edit keeps the stored times", async () => {
  await openApp(path, 'kurikulum@sekolah.test')
  await press('Senin')
  await pressLabel('Tambah Guru Piket')
  // Saved with no teacher chosen: the dialog stays open and shows the message for the first
  // missing field.
  await press('Simpan Penugasan')
  await screen.findByText('Guru piket wajib dipilih')
  await user.click(screen.getByLabelText('Pilih Guru Bertugas'))
  await user.click((await screen.findAllByRole('option', { name: /,/ }))[0]!)
  await choose('Pilih hari penugasan', 'Jumat')
  await fillIn('Pos atau wilayah piket', 'Perpustakaan')
  await fillIn('Slot jam mulai', '4')
  await press('Simpan Penugasan')
  await gone('Simpan Penugasan')
  // Friday has no tenth hour, so the lookup gives its last one, which ends at 11:45, although slot
  // 10 is still what gets saved.
  const times = { jam_mulai: '09:15', jam_selesai: '11:45' }
  expect(requests('post')[0]?.body).toMatchObject({ hari: 'JUMAT', slot_mulai: 4, slot_selesai: 10, ...times })

  // The row can be found at once because the page follows the saved duty to its day.
  await user.click((await row('Perpustakaan')).getByTitle('Edit Penugasan Piket'))
  await choose('Pilih hari penugasan', 'Minggu')
  await press('Simpan Penugasan')
  await gone('Simpan Penugasan')
  // Only the day changed. Both slots are untouched, so the Friday times stay, even on a Sunday.
  expect(requests('put')[0]?.body).toMatchObject({ hari: 'MINGGU', ...times })

  // The times of hours that ring otherwise by now are brought up to date by typing the same hour again.
  await user.click((await row('Perpustakaan')).getByTitle('Edit Penugasan Piket'))
  await fillIn('Slot jam selesai', '10')
  await press('Simpan Penugasan')
  await gone('Simpan Penugasan')
  // Only the end was typed again, so it takes Sunday's time for hour 10, while the start keeps its
  // stored 09:15.
  expect(requests('put')[1]?.body).toMatchObject({ slot_selesai: 10, jam_mulai: times.jam_mulai, jam_selesai: '15:15' })

  await user.click((await row('Perpustakaan')).getByTitle('Hapus Penugasan Piket'))
  await answer('Ya, Hapus')
  await screen.findByText('Belum ada guru piket yang ditugaskan pada hari ini.')

  await press('Senin')
  await screen.findAllByTitle('Hapus Penugasan Piket')
  const before = await piketGuruApi.getList()
  const binOf = ({ Guru }: (typeof before)[number]) => `Hapus Penugasan Piket ${Guru?.nama_guru}`
  // Takes the last Monday duty whose delete button is on screen. Buttons are labelled by teacher
  // name, so the search goes through that label.
  const last = before.findLast((duty) => duty.hari === 'SENIN' && screen.queryByLabelText(binOf(duty)))!
  await pressLabel(binOf(last))
  await answer('Ya, Hapus')
  // The filter compares by identity, which works because the duty was taken from this same array.
  // Everything else must remain, in the same order.
  await waitFor(async () => expect(await piketGuruApi.getList()).toEqual(before.filter((duty) => duty !== last)))

  await press('Penugasan Massal')
  await choose('Pilih hari tugas massal', 'Jumat')
  await user.click(screen.getAllByRole('checkbox', { name: /NIP/ }).at(-1)!)
  await press('Tugaskan 1 Guru')
  await gone('Tugaskan 1 Guru')
  // Bulk assignment ends with Friday's own last hour too.
  expect(requests('post').at(-1)?.body).toMatchObject({ hari: 'JUMAT', jam_selesai: times.jam_selesai })
})

test('a turn of somebody who has left stands out until it is given away', async () => {
  await signIn('admin@sekolah.test')
  const [turn] = await piketGuruApi.getList({ hari: 'SENIN' })
  const { User } = await guruApi.detail(turn!.guru_id)
  // The account is made inactive while its duty stays, and before the visit, so that the page
  // reads it that way from the start.
  await apiRequest('put', `/users/${User!.id}`, { data: { status: 'INACTIVE' } })
  visit(path)
  await press('Senin')
  expect((await row('Nonaktif')).getByText(turn!.Guru!.nama_guru)).toBeTruthy()
})

test('a duty teacher finds the own row, and the print has six days whatever the roster', async () => {
  withoutPictures()
  await signIn('piket@sekolah.test')
  // One day is in lower case and the other is not among the printed days; neither entry has slots,
  // times or a post.
  const data = ['senin', 'MINGGU'].map((hari) => ({
    id: hari,
    hari,
    guru_id: 'guru-piket',
    Guru: { nama_guru: `Bu ${hari}` },
  }))
  answerOnce('get', path, { body: { success: true, data } })
  visit(path)
  await press('Senin')
  ;(await row('Saya')).getByText('Terjadwal')

  await pressLabel('Cetak Jadwal')
  await screen.findByText('JADWAL PENUGASAN GURU PIKET HARIAN')
  const sheet = within(document.getElementById('sheet-jadwal-piket')!)
  // The cells' texts run together: day, number, teacher, then the wording used where hours and
  // post are absent. The lower-case day is matched too.
  expect(sheet.getByText('Bu senin').closest('tr')?.textContent).toBe('SENIN1Bu seninSepanjang KBMPos Utama')
  // Six printed days less the filled Monday leave five empty ones.
  expect(sheet.getAllByText('Tidak ada penugasan piket')).toHaveLength(5)
  expect(sheet.queryByText('Bu MINGGU')).toBeNull()
})
