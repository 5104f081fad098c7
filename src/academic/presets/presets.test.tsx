/*
 * Runs the preset pages through the whole app: who is let in, then how programmes, majors and
 * topics are added and found. Each test works like a user, and its later steps build on the
 * records that its earlier ones saved, so their order matters.
 */
import { screen, waitFor, within } from '@testing-library/react'
import { openApp, requests } from '@tests/app'
import { press, user } from '@tests/screen'
import { expect, test } from 'vitest'

/**
 * Waits for the field, as dialogs are loaded on demand, and empties it first, so that a second
 * call replaces the text instead of adding to it.
 */
const type = async (label: string, text: string) => {
  const field = await screen.findByLabelText(label)
  await user.clear(field)
  await user.type(field, text)
}

// Opened without naming an account, unlike the tests below, which sign in as the super admin.
test.each(['jurusan-presets', 'topik-presets', 'wilayah'])('no school changes /superadmin/%s', async (page) => {
  await openApp(`/superadmin/${page}`)
  expect(await screen.findByText('Access Denied')).toBeTruthy()
})

test('programmes open to show their majors, also when one of those is looked for', async () => {
  await openApp('/superadmin/jurusan-presets', 'superadmin@kelvora.test')
  await user.click(await screen.findByLabelText('Tambah Program'))
  await type('Bidang Keahlian', 'K')
  await type('Nama Program Keahlian', 'Nautika Kapal Niaga')
  await type('Kode', 'N')
  await type('Singkatan', 'NKN')
  const save = await screen.findByText('Tambah Program', { selector: 'button' })
  await user.click(save)
  // "K" is one character short, whereas "N" is enough for a code, so the first field is the one
  // that complains.
  await screen.findByText('Bidang keahlian wajib diisi')
  await type('Bidang Keahlian', 'Kemaritiman')
  await user.click(save)

  await press('Nautika Kapal Niaga')
  // Bound to the list item of this programme, as other cards have the same buttons and texts.
  const program = within(screen.getByText('Nautika Kapal Niaga').closest('li')!)
  program.getByText('Belum ada konsentrasi keahlian di bawah program ini.')
  await user.click(program.getByText('Tambah Konsentrasi'))
  await type('Nama Konsentrasi Keahlian', 'Nautika Pelayaran Niaga')
  await type('Kode', 'NPN')
  await type('Singkatan', 'NPN')
  // The button on the card bears the same words, so the submit button is picked by its type.
  await user.click(await screen.findByText('Tambah Konsentrasi', { selector: '[type=submit]' }))
  await program.findByText('1 Konsentrasi Keahlian Terdaftar')

  await type('Pencarian', 'ototronik')
  await screen.findByLabelText('Ubah Teknik Ototronik')
  // The search box is debounced, so the list narrows a little after the typing.
  await waitFor(() => expect(screen.queryByText('Nautika Kapal Niaga')).toBeNull())
})

test('a topic belongs to a grade of its level, whose phase comes with it', async () => {
  await openApp('/superadmin/topik-presets', 'superadmin@kelvora.test')
  await user.click(await screen.findByLabelText('Tambah Topik AI'))
  await type('Mata Pelajaran', 'Fikih')
  await type('Judul Topik', 'A')
  await user.selectOptions(screen.getByLabelText('Jenjang'), 'MTs')
  const grade = screen.getByLabelText('Tingkat dan Fase')
  // The choice of level has to replace the grades on offer before one of them is picked.
  expect(within(grade).getAllByRole('option')).toHaveLength(3)
  await user.selectOptions(grade, 'Kelas 8 / VIII (Fase D)')
  await press('Tambah Topik')
  await screen.findByText('Judul topik minimal 2 karakter')
  // The title "A" is too short, and the form must stop it before anything is sent.
  expect(requests('post')).toEqual([])
  await type('Judul Topik', 'Zakat')
  await press('Tambah Topik')
  // Groups are labelled with level and subject. The phase was never typed: it came with grade 8.
  const group = within(await screen.findByLabelText('MTs - Fikih'))
  group.getByText(/^Fase D • Kelas 8/)

  await user.selectOptions(screen.getByLabelText('Filter Jenjang Sekolah'), 'MTs')
  await waitFor(() => expect(screen.queryByText('Barisan dan Deret')).toBeNull())
  await user.type(screen.getByLabelText('Cari nama mapel atau judul topik'), 'puasa')
  await screen.findByText('Tidak ada hasil yang sesuai dengan kriteria filter.')
})
