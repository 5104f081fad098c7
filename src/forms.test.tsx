/*
 * Puts forms from different parts of the app through the same trials: an answer that gets lost,
 * and a session that ends before saving. A table tells for each form who signs in, where it is,
 * how it is opened and filled, and which button sends it. A last trial edits existing records and
 * checks that a colleague's change to another field survives.
 */
import { screen, waitFor } from '@testing-library/react'
import { answerOnce, openApp, requests } from '@tests/app'
import { answer, choose, fillIn, press, pressLabel, rowAction, user } from '@tests/screen'
import { expect, test } from 'vitest'

import { apiRequest } from '@/core/request'
import { saveTokens } from '@/core/storage'

// What every form has by itself. A new one needs no line here, unless it is not made with the form kit.

const NAME = 'AA Uji Coba' // first in every list
/**
 * Returns a function, so that the button is pressed when a trial opens the form and not while the
 * table is being built.
 */
const open = (label: string) => () => pressLabel(label)
/**
 * Waits for "Ganti Siswa", the sign that a student has been taken, before the next field is
 * filled.
 */
const pickStudent = async (label: string) => {
  await fillIn(label, 'siswa-0300{Enter}')
  await screen.findByText('Ganti Siswa')
}

/**
 * One form under trial. Its fill has to put NAME into something the list shows, since that is how
 * the stored record is found.
 */
type Form = {
  who: string
  at: string
  /** Where a new record is sent. */
  path: string
  open: () => Promise<unknown>
  /**
   * Runs twice in the first trial, each time on a newly opened form.
   */
  fill: () => Promise<unknown>
  submit: string
}

const forms: [name: string, Form][] = [
  [
    'a class',
    {
      who: 'kurikulum',
      at: '/academic/kelas',
      path: '/academic/kelas',
      // The first button only offers ways to add a class, so a second press is needed to reach the
      // form.
      open: () => pressLabel('Tambah Kelas').then(() => press('Tambah Manual')),
      fill: () => fillIn('Nama Kelas', NAME),
      submit: 'Buat Kelas Baru',
    },
  ],
  [
    "a student's case",
    {
      who: 'bpbk',
      at: '/dashboard?tab=bpbk&subtab=cases',
      path: '/bpbk/cases',
      open: open('Tambah Kasus'),
      fill: () => pickStudent('Pilih Siswa').then(() => fillIn('Judul Kasus', NAME)),
      submit: 'Buka Kasus',
    },
  ],
  [
    'an incoming letter',
    {
      who: 'tu',
      at: '/correspondence/surat-masuk',
      path: '/correspondence/surat-masuk',
      open: open('Tambah Surat Masuk'),
      fill: async () => {
        await fillIn('Nomor Surat', '12/UJI')
        await fillIn('Perihal', NAME)
        await fillIn('Asal Surat', 'Dinas')
      },
      submit: 'Simpan',
    },
  ],
  [
    'an asset',
    {
      who: 'sarpras',
      at: '/sarpras/inventory',
      path: '/sarpras/assets',
      open: open('Tambah Aset'),
      // The catalogue item is chosen first because it brings a name of its own, which NAME then
      // has to replace.
      fill: () => choose('Isi dari katalog standar', 'Switch 24 Port').then(() => fillIn('Nama Aset', NAME)),
      submit: 'Simpan',
    },
  ],
  [
    'a partner',
    {
      who: 'hubin',
      at: '/hubin/mitra',
      path: '/hubin/mitra',
      open: open('Tambah Mitra'),
      fill: () => fillIn(/Nama Mitra/, NAME),
      submit: 'Simpan',
    },
  ],
]

/**
 * Looks only in table cells, so a message or a form that mentions NAME does not count. Both checks
 * are repeated until the dialog has gone and exactly one match is left.
 */
const isStoredOnce = () =>
  waitFor(() => {
    expect(screen.queryByRole('dialog')).toBeNull()
    expect(screen.getAllByText(NAME, { selector: 'td, td *' })).toHaveLength(1)
  })

test.each(forms)('%s whose answer was lost is stored once, though its form was closed meanwhile', async (_, form) => {
  await openApp(form.at, `${form.who}@sekolah.test`)
  answerOnce('post', form.path, { isLost: true })
  await form.open()
  await form.fill()
  await press(form.submit)
  await screen.findAllByText(/^Jawaban server tidak diterima/)
  // Closing a filled form brings up a question, and the answer discards what was typed. The second
  // attempt therefore starts from an empty form.
  await user.keyboard('{Escape}')
  await answer('Buang isian')
  await form.open()
  await form.fill()
  await press(form.submit)
  // The time is written with a dot, as in 07.45. Declining to record again must leave the first
  // record as the only one.
  await screen.findByText(/^Sudah tercatat pukul \d\d\.\d\d\. Catat lagi\?$/)
  await answer('Jangan, sudah cukup')
  await isStoredOnce()
  // Both attempts were sent, so the single row does not come from the second one being held back
  // in the browser.
  expect(requests('post', form.path)).toHaveLength(2)
})

test.each(forms)(
  '%s is still in its form when the session has ended, and is saved after the next sign-in',
  async (_, form) => {
    await openApp(form.at, `${form.who}@sekolah.test`)
    await form.open()
    await form.fill()
    // The tokens are spoiled only after the form is filled, so that sending it is what meets the
    // ended session.
    saveTokens({ token: 'expired', refreshToken: 'used' })
    await press(form.submit)
    await fillIn('Kata Sandi', 'rahasia{Enter}')
    await waitFor(() => expect(screen.queryByText('Sesi login Anda telah berakhir')).toBeNull())
    // Nothing is filled in again: the entries must have outlasted the sign-in.
    await press(form.submit)
    await isStoredOnce()
  },
)

// Each case types into one field while the colleague changes another, such as the number of units
// against the brand.
test.each([
  [
    'kurikulum',
    '/academic/kelas',
    'X AKL 1',
    'Edit Data Kelas',
    'Nama Kelas',
    '/academic/kelas/x-akl-1',
    { device_id: 'pintu-9' },
  ],
  [
    'sarpras',
    '/sarpras/inventory',
    'Bola Voli',
    'Ubah',
    'Jumlah Unit',
    '/sarpras/assets/aset-bola',
    { brand: 'Molten' },
  ],
  // Its screen shows it in a form of its own.
  [
    'kesiswaan',
    '/kesiswaan/jenis-pelanggaran',
    'Membolos Jam Pelajaran',
    'Ubah',
    'Poin',
    '/kesiswaan/jenis-pelanggaran/jenis-pelanggaran-6',
    { kategori: 'BERAT' },
  ],
])(
  'what %s types does not undo what a colleague has saved meanwhile',
  async (who, at, name, action, label, path, theirs) => {
    await openApp(at, `${who}@sekolah.test`)
    await rowAction(name, action)
    await fillIn(label, '12')
    // Sent while the form is open, so the form still holds the record as it was before this
    // change.
    await apiRequest('put', path, { data: theirs })
    await press('Simpan Perubahan')
    await waitFor(() => expect(requests('put', path)).toHaveLength(2))
    // The first put is the colleague's, the second the form's. The second has to carry the
    // colleague's value as well.
    expect(requests('put', path)[1]!.body).toMatchObject(theirs)
  },
)
