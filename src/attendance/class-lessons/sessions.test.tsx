/*
 * Runs the sessions page as a user would, from the toolbar through the form to the cards. The
 * first test creates a session by hand and deletes it again, comparing what the API returns before
 * and after. The second signs in as a homeroom teacher and follows a lesson of hers in a class
 * that is not her own.
 */
import { screen, waitFor } from '@testing-library/react'
import { openApp, requests } from '@tests/app'
import { answer, choose, fillIn, gone, press, pressLabel, user } from '@tests/screen'
import { expect, test } from 'vitest'

import { sesiApi } from '@/attendance/lesson/api'
import { addDays } from '@/core/days'
import { getTenantToday } from '@/core/time'

test('a session made by hand is that of its class, teacher and subject, and is deleted alone', async () => {
  await openApp('/attendance/sesi')
  const stored = () => sesiApi.getSesiAbsensiList({ tanggal: getTenantToday(), kelas_id: 'x-akl-2' })
  // Noted before anything is created, to tell the new session apart and to prove at the end that
  // nothing else was deleted.
  const before = (await stored()).map(({ id }) => id)
  // The second card is taken, so a dialog that opened for the first one would show up, provided
  // their classes differ.
  const scan = (await screen.findAllByText('Pindai'))[1]!
  const kelas = /X+I* \w+ \d/.exec(scan.closest('article')!.textContent)![0]
  await user.click(scan)
  await screen.findByText(`Pindai Siswa ${kelas}`)
  await user.keyboard('{Escape}')

  await choose('Kelas', /^X AKL 2/)
  const shown = () => Array.from(document.querySelectorAll('main article'), (card) => card.textContent)
  // The length is checked too, since `every` would also hold while the list is still empty.
  await waitFor(() => expect(shown().length > 0 && shown().every((text) => text.includes('X AKL 2'))).toBe(true))
  await press(/^Buat Sesi/)
  await choose('Guru (Opsional)', /^Budi Santoso/)
  // Nothing that accountants are taught.
  await fillIn('Mata Pelajaran (Opsional)', 'Kuliner')
  await choose('Mata Pelajaran (Opsional)', /^Konsentrasi Keahlian Kuliner/)
  await press('Simpan')
  await gone('Simpan')
  const added = (await stored()).filter(({ id }) => !before.includes(id))
  expect(added).toMatchObject([{ kelas_id: 'x-akl-2', guru_id: 'guru-guru', jenis_kegiatan: 'KBM' }])
  expect(added[0]!.mapel_id).toBeTruthy()

  await pressLabel(/^Hapus sesi Konsentrasi Keahlian Kuliner/)
  await answer('Hapus')
  await gone(/Konsentrasi Keahlian Kuliner/)
  expect((await stored()).map(({ id }) => id)).toEqual(before)
})

test('a homeroom teacher enters a lesson that she gave in another class days ago, and marks its roll', async () => {
  await openApp('/attendance/ops?tab=sesi', 'walikelas@sekolah.test')
  await press(/^Buat Sesi/)
  await choose('Kelas', /^X AKL 2/)
  const day = addDays(getTenantToday(), -3)
  await fillIn('Tanggal', day)
  await press('Simpan')
  await gone('Simpan')
  // The card can be found without changing the day by hand, because saving moves the list to the
  // day of the new session.
  await user.click(await screen.findByText(/X AKL 2/, { selector: 'article *' }))
  await user.click((await screen.findAllByLabelText('Hadir'))[1]!)
  await screen.findByText('Status absensi diperbarui')
  expect(requests('post').at(-1)!.body).toMatchObject({ status: 'HADIR' })
})
