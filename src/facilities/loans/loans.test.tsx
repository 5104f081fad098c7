/*
 * Checks the loan rules twice over: as plain functions, and through the opened app as different
 * users. The app tests click and type as a user would, then look at the screen, at the recorded
 * requests, or at the loans read back through `sarprasApi`. Where a special answer is needed,
 * `answerOnce` has to be set before the click that sends the request.
 */
import { screen, waitFor, within } from '@testing-library/react'
import { answerOnce, openApp, requests, signIn, visit } from '@tests/app'
import { choose, column, fillIn, gone, press, row, user } from '@tests/screen'
import { expect, test } from 'vitest'

import { sarprasApi } from '@/facilities/api'

import { complaintAbout, requestFor } from './loanForm'

const openCounter = () => openApp('/sarpras/loans', 'toolman@sekolah.test')
/**
 * The dialog's title has the same words as its button, so the selector is needed to find just one
 * element.
 */
const confirmReturn = async () => user.click(await screen.findByText('Konfirmasi Pengembalian', { selector: 'button' }))

test('a borrower is named by their account, and needs one', () => {
  const terms = { borrower: { id: 'siswa-1', user_id: 'akun-1' }, day: '2026-07-14', note: '' }
  // `toEqual` passes over undefined properties, so the blank note, which becomes `catatan:
  // undefined`, need not be listed.
  expect(requestFor('a', terms)).toEqual({
    asset_id: 'a',
    peminjam_id: 'akun-1',
    tanggal_kembali_plan: '2026-07-14T00:00:00.000Z',
  })
  // The same borrower without `user_id`: the person is known, but there is no account to lend to.
  expect(complaintAbout('a', { ...terms, borrower: { id: 'siswa-1' } }, true)).toMatch(/tidak memiliki akun/)
})

test('a teacher asks for themselves, and decides nothing', async () => {
  await openApp('/sarpras/loans', 'guru@sekolah.test')
  await press('Ajukan Pinjaman')
  await choose('Aset yang Dipinjam', 'Bola Voli (ALT-008) - [Stok: 8]')
  await press('Kirim Permohonan')
  await gone('Detail Peminjaman')
  // Borrower, day and note were left blank and became undefined, which JSON drops, so the asset is
  // all that is sent.
  expect(requests('post', '/sarpras/loans')[0]?.body).toEqual({ asset_id: 'aset-bola' })
  // Stands for two things at once: no approve button, and no borrower's column in a list of one's
  // own loans.
  expect(screen.queryByText(/^(Setujui|Peminjam)$/)).toBeNull()
})

test('whoever is shown the loans of others is told whose they are', async () => {
  await openApp('/sarpras/loans', 'kaprog@sekolah.test')
  await row('Terlambat')
  // Two different entries prove both that the column is there and that it names more than one
  // borrower.
  expect(new Set(column('Peminjam')).size).toBeGreaterThan(1)
})

test('of several requests one is refused', async () => {
  await openCounter()
  const loans = async () => new Map((await sarprasApi.getAllLoans({})).map(({ id, status }) => [id, status]))
  const before = await loans()
  const waiting = [...before].filter(([, status]) => status === 'PENDING').map(([id]) => id)
  // Takes the second refuse button for the second pending loan, so the table and `getAllLoans`
  // must list the pending ones in the same order, and there must be at least two.
  await user.click((await screen.findAllByText('Tolak'))[1]!)
  // In a Map a later entry replaces an earlier one with the same id. The expected value is thus
  // the old state with one status changed, which also proves that the other loans were left alone.
  await waitFor(async () => expect(await loans()).toEqual(new Map([...before, [waiting[1]!, 'REJECTED']])))
})

test('an overdue item is taken back, and a failed try keeps what was found', async () => {
  await openCounter()
  await row('Terlambat')
  await choose('Status', 'Terlambat')
  await waitFor(() => expect(new Set(column('Status'))).toEqual(new Set(['Terlambat'])))
  await user.click((await row('Terlambat')).getByText('Kembalikan'))
  await choose('Kondisi Barang Saat Dikembalikan', 'Rusak')
  await fillIn('Catatan Pengembalian', 'Engsel patah')
  // Spoils the first attempt only; the second goes through to the usual answer.
  answerOnce('put', '/sarpras/loans/pinjam-6/status', { body: { message: 'Coba lagi nanti.' } })
  await confirmReturn()
  await screen.findByText('Coba lagi nanti.')
  // Nothing is filled in again before this second click, so the body checked below shows that the
  // dialog kept its input.
  await confirmReturn()
  await waitFor(() => expect(screen.queryByText('Terlambat', { selector: 'td *' })).toBeNull())
  // Index 1 is the second attempt, as the failed one was recorded too.
  expect(requests('put')[1]?.body).toEqual({
    status: 'RETURNED',
    condition_on_return: 'RUSAK',
    return_catatan: 'Engsel patah',
  })
})

test('a scanned item that is out is offered for return, and then lent in one go', async () => {
  await openCounter()
  await press('Scan Pinjam')
  await fillIn('Kode, nomor seri, atau ID aset', 'SN-48237')
  await screen.findByText('Semua unit aset ini sedang dipinjam.')
  await user.click(within(screen.getByRole('dialog')).getByText('Kembalikan'))
  await confirmReturn()
  // Enter in the picker takes the person found, and the line with their name confirms it before
  // the loan is sent.
  await fillIn('Peminjam (Guru / Siswa)', 'Budi Santoso, S{Enter}')
  await screen.findByText(/^Terpilih: Budi Santoso/)
  await press('Pinjamkan Sekarang')
  await screen.findByText('Barang berhasil dipinjamkan')
  expect(requests('post', '/sarpras/loans')[0]?.body).toEqual({ asset_id: 'aset-kamera', peminjam_id: 'guru' })
  // The first comes from taking the item back, the other two from lending: one press approves and
  // activates the new loan.
  expect(requests('put').map(({ body }) => (body as { status: string }).status)).toEqual([
    'RETURNED',
    'APPROVED',
    'ACTIVE',
  ])
})

test('a loan is handed over at once whose id is not told', async () => {
  await openCounter()
  const [late] = await sarprasApi.getAllLoans({ asset_id: 'aset-kamera', status: 'OUT' })
  // Taken back through the API, so that the unit is free and the counter offers the form.
  await sarprasApi.updateLoanStatus(late!.id, { status: 'RETURNED', condition_on_return: 'BAIK', return_catatan: '' })
  await press('Scan Pinjam')
  await fillIn('Kode, nomor seri, atau ID aset', 'SN-48237')
  await fillIn('Peminjam (Guru / Siswa)', 'Budi Santoso, S{Enter}')
  await screen.findByText(/^Terpilih: Budi Santoso/)
  // Puts a real loan in place, because the page's own request is about to get a made-up answer.
  await sarprasApi.requestLoan({ asset_id: 'aset-kamera', peminjam_id: 'guru' })
  // The answer says success but gives no id, so lending can only finish if the new loan is found
  // in some other way.
  answerOnce('post', '/sarpras/loans', { body: { success: true, message: 'Permohonan terkirim' } })
  await press('Pinjamkan Sekarang')
  expect(await screen.findByText('Barang berhasil dipinjamkan')).toBeTruthy()
})

test('a label without a code names its item', async () => {
  await signIn('toolman@sekolah.test')
  await sarprasApi.createAsset({ nama: 'Tang Potong', jumlah: 1 })
  // The server gives the id, so it is looked up by name; the default only keeps the destructuring
  // from failing on an empty list.
  const [{ id } = { id: '' }] = await sarprasApi.getAllAssets({ search: 'Tang Potong' })
  visit('/sarpras/loans')
  await press('Scan Pinjam')
  // The first eight characters of the id are enough to name the item.
  await fillIn('Kode, nomor seri, atau ID aset', id.slice(0, 8))
  expect(await screen.findByText('Tang Potong')).toBeTruthy()
})
