/*
 * Takes one administrator through the preset list in the running application: paging, a refused
 * and an accepted entry, search and removal. The steps build on each other, since the preset added
 * halfway is the one found and deleted at the end.
 */
import { screen, waitFor, within } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { openApp, requests } from '@tests/app'
import { expect, test } from 'vitest'

test('the platform keeps its agenda templates', async () => {
  const user = userEvent.setup()
  await openApp('/superadmin/calendar-presets', 'superadmin@kelvora.test')
  // The heading is a row too: 19 presets make 20 rows.
  const shown = () => within(screen.getByRole('table')).getAllByRole('row').length - 1
  await waitFor(() => expect(shown()).toBe(19))
  await user.selectOptions(screen.getByLabelText('Atur batas data per halaman'), '10 / hal')
  await waitFor(() => expect(shown()).toBe(10))

  await user.click(screen.getByLabelText('Tambah Preset'))
  await user.type(await screen.findByLabelText('Nama Agenda / Event'), 'P')
  await user.click(screen.getByText('Simpan Preset'))
  await screen.findByText('Judul event minimal 2 karakter')
  // Typing continues after the refused `P`, which makes `Pekan Literasi`.
  await user.type(screen.getByLabelText('Nama Agenda / Event'), 'ekan Literasi')
  await user.click(screen.getByText('Simpan Preset'))
  await screen.findByText('Preset berhasil ditambahkan.')
  // The fields nobody touched must arrive with the form's starting values.
  expect(requests('post').at(-1)?.body).toEqual({
    judul: 'Pekan Literasi',
    jenis: 'KEGIATAN',
    jenjang: 'ALL',
    keterangan: '',
  })

  await user.type(screen.getByLabelText('Cari preset event kalender'), 'literasi')
  await waitFor(() => expect(shown()).toBe(1))
  await user.click(screen.getByLabelText('Hapus Pekan Literasi'))
  await screen.findByText('Hapus preset "Pekan Literasi"? Tindakan ini tidak dapat dibatalkan.')
  await user.click(within(screen.getByRole('alertdialog')).getByText('Hapus'))
  // The search still holds `literasi`, so the other presets stay hidden and the list is empty.
  await screen.findByText('Tidak ada preset event kalender ditemukan.')
})
