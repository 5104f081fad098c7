/*
 * Checks the member screens from enrolment to termination, along with their imports, printed cards
 * and spreadsheet. Each test signs in first, by openApp or signIn, because the rights of the
 * account decide what it may do. Steps are taken as a user would take them, or through the api
 * where the screen is not the point. Results are then looked for on the page, in the recorded
 * requests, in the address or in files read back.
 */
import { screen, waitFor } from '@testing-library/react'
import { answerOnce, hearColleagues, openApp, requests, signIn, visit } from '@tests/app'
import { showDialog } from '@tests/dialog'
import { catchDownloads, withoutPictures } from '@tests/files'
import { readPdf } from '@tests/pdf'
import { answer, choose, column, fillIn, gone, press, pressLabel, row, rowAction, user } from '@tests/screen'
import { writeXlsx } from 'hucre'
import { expect, test, vi } from 'vitest'

import { savingsApi } from '@/cooperative/savings/api'
import { formatRupiahRounded } from '@/cooperative/savings/rules'
import { delegationApi, getCoopDocSettings } from '@/cooperative/settings/api'
import { useAuthStore } from '@/core/session'
import { readSheet } from '@/core/sheets'

import { memberApi } from './api'
import { memberCardsPdf } from './cards'
import { account, member } from './fixtures'
import QuickRegisterModal from './QuickRegisterModal'
import { payoutOf } from './rules'
import { exportMembersExcel } from './sheets'

const TREASURER = 'koperasi@sekolah.test'

test('a teacher is enrolled under the proposed number; the list asks nothing for each member', async () => {
  await openApp('/cooperative/members', TREASURER)
  await screen.findByText('Joko Widianto')
  // Counted once the list is on screen and before any dialog opens: a request for each member
  // would raise this above one.
  expect(requests('get').filter(({ path }) => path.startsWith('/cooperative/members'))).toHaveLength(1)
  await choose('Jenis anggota', 'Siswa')
  // However many rows are listed, the set holds one value if the filter works; a row of another
  // kind or an empty list would fail.
  expect(new Set(column('Jenis'))).toEqual(new Set(['Siswa']))
  await pressLabel('Tambah Anggota')
  await press('Guru & Staf')
  await fillIn('Pilih Guru / Tenaga Kependidikan', 'Yuliana Pusp')
  await choose('Pilih Guru / Tenaga Kependidikan', /^Yuliana Pusp/)
  await screen.findByPlaceholderText('Masukkan 6 digit angka (Default: 907152)')
  // Three digits must be refused on the form itself, without a request.
  await fillIn('PIN Transaksi Koperasi (6-Digit)', '123{Enter}')
  await screen.findByText('PIN harus berupa 6 digit angka.')
  await fillIn('PIN Transaksi Koperasi (6-Digit)', '123456{Enter}')
  await screen.findByText('Anggota berhasil ditambahkan.')
  // The first post recorded already carries 123456, which shows that the attempt with 123 was
  // never sent. The number is matched by its pattern because the form proposes it.
  expect(requests('post')[0]!.body).toMatchObject({
    personType: 'guru',
    personId: 'guru-bpbk',
    pin: '123456',
    memberNo: expect.stringMatching(/^KOP-\d{4}$/),
  })
})

test('a registrant is verified, and nobody else, by whom the chair has given that right alone', async () => {
  await signIn('ketuakoperasi@sekolah.test')
  // Saved as the chair, before the switch of account below; the store account then acts with this
  // one capability delegated to it.
  await delegationApi.save({ targets: ['MANAJER_TOKO_KOPERASI'], capabilities: ['cooperative.members.activate'] })
  await useAuthStore.getState().loginAction('toko@sekolah.test', 'rahasia')
  visit('/cooperative/members')
  const before = await memberApi.list()
  await rowAction('Lilis Karlina', 'Verifikasi')
  await answer('Verifikasi')
  await screen.findByText('Keanggotaan berhasil diverifikasi.')
  // Reduces members to id, name and status, so that other fields cannot upset the comparison.
  const standings = (members: typeof before) => members.map(({ id, name, status }) => [id, name, status])
  // Only the registrant's status may differ from the list read before. Comparing the whole list
  // also catches a change to anybody else.
  const expected = before.map((one) => (one.name === 'Lilis Karlina' ? { ...one, status: 'ACTIVE' } : one))
  expect(standings(await memberApi.list())).toEqual(standings(expected))
})

test('an import names its bad rows by their place in the file, and saves the others', async () => {
  await openApp('/cooperative/members', TREASURER)
  const nip = '198507242010012011'
  // The head is the third row and blank rows count too, so 001 is row 4, 002 is row 6 and 003 is
  // row 7. The last identity is a number cell, and 1.98e17 lies beyond 2^53, up to which a double
  // holds every whole number exactly; its row is expected to fail.
  const rows = [
    ['PETUNJUK'],
    [],
    ['memberNo', 'type', 'identityNo'],
    ['001', 'SISWA', '000'],
    [],
    ['002', 'GURU', nip],
    ['003', 'GURU', 1.98e17],
  ]
  const book = await writeXlsx({ sheets: [{ name: 'Data', rows }] })
  await press('Impor')
  await user.upload(await screen.findByLabelText('Pilih File Excel'), new File([new Uint8Array(book)], 'anggota.xlsx'))
  await press('Mulai Impor')
  await screen.findByText('Sukses: 1')
  // "Baris 4 (No: 001)" is 17 characters long, so the cut keeps row and number and leaves the
  // wording of the error out of the test.
  expect(screen.getAllByText(/^Baris /).map(({ textContent }) => textContent.slice(0, 17))).toEqual([
    'Baris 4 (No: 001)',
    'Baris 7 (No: 003)',
  ])
})

test('somebody who leaves is paid out, and closing the profile keeps the rest of the address', async () => {
  // openId opens the profile straight from the address; tab=x belongs to something else and must
  // outlive the closing.
  await openApp('/cooperative/members?openId=anggota-siswa&tab=x', 'admin@sekolah.test')
  await press('Berhentikan')
  await press('Minta Pemberhentian')
  await screen.findByText('NONAKTIF')
  // With the membership ended, the still open profile must withdraw the change of PIN without
  // being opened again.
  await gone('Ganti PIN')
  await press('Tutup')
  expect(location.search).toBe('?tab=x')
})

test('at the till the new member becomes the buyer, not another whom their number finds', async () => {
  await signIn(TREASURER)
  // A search as broad as one letter brings 15 candidates.
  expect(await memberApi.firstCandidates({ type: 'STUDENT', search: 'a' })).toHaveLength(15)
  const onRegistered = vi.fn<() => void>()
  showDialog(<QuickRegisterModal onClose={() => {}} onRegistered={onRegistered} />)
  await press('Guru / Staf')
  await fillIn('Cari Calon Anggota', 'Yuliana Pusp')
  await press('Yuliana Puspitasari, S.Psi.')
  await screen.findByDisplayValue(/^KOP-/)
  // Prepared only after the proposed number has appeared: the next reading of the till's members
  // then answers with somebody else. If the modal took the buyer from that answer, the expectation
  // below would fail.
  answerOnce('get', '/cooperative/toko/members', { body: { success: true, data: [{ id: 'other', name: 'Lain' }] } })
  // The letter is dropped and the digits stop at six, so 12a34567 is posted as 123456.
  await fillIn('PIN Transaksi Pendaftaran', '12a34567{Enter}')
  await waitFor(() =>
    expect(onRegistered.mock.lastCall).toMatchObject([
      { name: 'Yuliana Puspitasari, S.Psi.', type: 'TEACHER', sukarelaBalance: 0 },
    ]),
  )
  expect(requests('post')[0]!.body).toMatchObject({ pin: '123456' })
})

test('cards and the spreadsheet print an outsider as such', async () => {
  await signIn(TREASURER)
  withoutPictures()
  const members = [
    member({
      type: 'GENERAL',
      name: 'Abcdefghij Klmnopqrst',
      savings: [account('WAJIB', 20_000), account('RAYA', 5000)],
    }),
    member(),
  ]
  // Two members give four pages, two for each card. The name of 21 characters is printed as its
  // first 18, in capitals, followed by dots.
  const cards = await readPdf(await memberCardsPdf(members, await getCoopDocSettings()))
  expect(cards.pages).toBe(4)
  expect(cards.all).toMatch(/ABCDEFGHIJ KLMNOPQ\.\.\s+Klasifikasi: UMUM/)

  const downloads = catchDownloads()
  await exportMembersExcel(members)
  const { rows } = await readSheet(downloads[0]!.file)
  const person = [1, '001', 'Abcdefghij Klmnopqrst', 'UMUM', 'AKTIF']
  // Index 12 is the thirteenth row of the sheet. After the person come four amounts, with WAJIB in
  // the second and RAYA in the fourth, then their total: 20,000 + 5000 = 25,000.
  expect(rows[12]).toEqual([...person, 0, 20_000, 0, 5000, 25_000, '05 Maret 2026'])
})

test('a deposit at another counter is in the register that lies open, and so in its reports', async () => {
  await openApp('/cooperative/members', TREASURER)
  await hearColleagues()
  // Read before the deposit, so its balances do not yet hold the 75,000 that is added to the
  // expected total further down.
  const joko = (await memberApi.list()).find(({ id }) => id === 'anggota-anggota')!
  const account = joko.savings.find(({ type }) => type === 'SUKARELA')!
  await savingsApi.transact({ savingId: account.id, type: 'DEPOSIT', amount: 75_000, description: '' })
  const saved = formatRupiahRounded(payoutOf(joko).total + 75_000)
  // getByText throws while the old amount is shown, and waitFor tries again until the new one
  // arrives. Nothing here reloads the page.
  await waitFor(async () => (await row('Joko Widianto')).getByText(saved))
  expect(saved).toMatch(/^Rp /)
})
