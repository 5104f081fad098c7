import { screen, waitFor } from '@testing-library/react'
import { openApp } from '@tests/app'
import { withoutPictures } from '@tests/files'
import { answer, fillIn, press, user } from '@tests/screen'
import { expect, test } from 'vitest'

test('a transfer out is filed under the number of its preview', async () => {
  withoutPictures()
  await openApp('/correspondence/mutasi', 'tu@sekolah.test')
  await user.click((await screen.findAllByText('Proses Mutasi Keluar'))[0]!)
  const number = (await screen.findByText(/^Nomor : 421/)).textContent.replace('Nomor : ', '')
  const print = await screen.findByRole<HTMLButtonElement>('button', { name: 'Cetak Dokumen' })
  await waitFor(() => expect(print.disabled).toBe(false))
  await user.click(print)
  await screen.findByText(/^Terbitkan surat ini lebih dahulu/)
  await fillIn('Sekolah Tujuan Pindah *', ' SMK 9 ')
  await press('Terbitkan & Kunci Status Mutasi')
  await answer('Ya, Terbitkan')
  await screen.findByText('Cetak Ulang Pindah')
  await press('Riwayat Mutasi')
  expect((await screen.findByText(number)).closest('tr')!.textContent).toContain('Ke: SMK 9')
})
