/*
 * Drives the whole app through the committee's work, signed in as a curriculum user. The steps
 * build on each other: proctors can be assigned only to the timetable published just before.
 */
import { fireEvent, screen } from '@testing-library/react'
import { openApp } from '@tests/app'
import { expect, test } from 'vitest'

const click = async (text: string | RegExp) =>
  fireEvent.click(await screen.findByText(text, undefined, { timeout: 10_000 }))

test('the committee empties the timetable, publishes it again and staffs every room', async () => {
  await openApp('/dashboard?tab=kurikulum&subtab=cbt', 'kurikulum@sekolah.test')
  await click('3. Jadwal')
  await click('Kosongkan Jadwal Terbit')
  await click('Ya, Kosongkan')
  await screen.findByText(/sesi ujian berhasil dihapus/)
  await click('Terbitkan Jadwal')
  await screen.findByText(/^Berhasil memproses: \d+ jadwal baru!$/)
  await screen.findByText(/Sesi Ujian Belum Ada Pengawas/)

  await click('4. Pengawas')
  await click('Ploting Otomatis')
  await click('Jalankan Ploting')
  // The count must begin with 1 to 9, so a plan with nothing to save fails here.
  await click(/^Simpan \([1-9]/)
  await screen.findByText(/Berhasil menyimpan ploting/)
  expect(screen.getByText('100% Aman')).toBeTruthy()
}, 60_000)
