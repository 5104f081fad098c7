/*
 * Runs the loan pages through the whole app, signed in as different people, and checks both what
 * they see and what is sent. Most tests open a page, act as a user would and then compare the
 * recorded requests, which shows fields left out as well as those sent. `answerOnce` replaces a
 * single reply where a test needs a slow, partial or altered one, so it has to be set before the
 * read that should receive it.
 */
import { screen, waitFor } from '@testing-library/react'
import { answerOnce, openApp, openNewSchool, requests, signIn, visit } from '@tests/app'
import { withoutPictures } from '@tests/files'
import { answer, atReaderSpeed, choose, column, fillIn, gone, press, row, user } from '@tests/screen'
import { expect, test } from 'vitest'

import { cache } from '@/core/cache'
import { formatTenantDateTime } from '@/core/dates'
import { useAuthStore } from '@/core/session'

import { loanApi } from './api'
import { loanQueries } from './queries'
import type { CoopLoan } from './rules'

const CHAIR = 'ketuakoperasi@sekolah.test'

test('a request has no papers until it is approved; then its instalments are paid by their own numbers', async () => {
  withoutPictures()
  await openApp('/cooperative/loans?search=Asep Saepudin', CHAIR)
  await press('Detail')
  await screen.findByText('Keputusan Pengurus')
  // The heading of the decision card has been awaited just before, so the detail is on screen and
  // the absence of the receipt is not merely a page still loading.
  expect(screen.queryByText('Kuitansi Pencairan')).toBeNull()
  await press('Setujui Pengajuan')
  await answer('Ya, Setujui')
  await screen.findByText('Rp 11.820.000')
  await press('Selesai')

  await press('Jadwal Angsuran')
  // Sorting by due date twice turns the order round, which puts instalment 1 in the last row. A
  // number taken from the row's position would therefore not be 1, and the request at the end
  // would show it.
  await press('Jatuh Tempo')
  await press('Jatuh Tempo')
  await user.click(screen.getAllByText('Terima Bayar').at(-1)!)
  await answer('Ya, Terima')
  await press('Slip Setor')
  await screen.findByText('LUNAS (Angsuran 1/24)')
  expect(requests('post').map(({ body }) => body)).toEqual([{ installmentNo: 1 }])
})

// The first dialog is left with the free-text reason chosen and its error showing. The second loan
// is then rejected without choosing anything, which succeeds only if that choice was not carried
// over.
test('the rejection starts anew for each loan, and its reason stays with the loan', async () => {
  await openApp('/cooperative/loans?status=PENDING', CHAIR)
  await user.click((await row('Asep Saepudin')).getByText('Tolak'))
  expect(column('Status')).toEqual(['PENDING', 'PENDING'])
  await press('Lainnya (Ketik Alasan Khusus)')
  await press('Tolak Pengajuan Ini')
  await screen.findByText('Harap ketikkan alasan penolakan secara spesifik.')
  await press('Batal')
  await user.click((await row(/Siti Nurhaliza/)).getByText('Tolak'))
  await press('Tolak Pengajuan Ini')
  await gone(/Siti Nurhaliza/)
  // A single request proves that the attempt without a typed reason sent nothing.
  expect(requests('put').map(({ body }) => body)).toEqual([
    { status: 'REJECTED', rejectionReason: 'Kapasitas Pembayaran Melebihi Batas' },
  ])
})

test('a member asks for one loan at a time, and decides nothing', async () => {
  await openApp('/cooperative/loans', 'siswa@sekolah.test')
  await press('Ajukan Pinjaman')
  await fillIn('Nominal Pinjaman', '600000')
  // 600,000 over 12 months is 50,000 a month, and 1% interest on the full sum adds 6,000, which
  // makes 56,000.
  await screen.findByText('Rp 56.000')
  await press('Kirim Pengajuan')
  await screen.findByText(/sedang ditinjau pengurus/)
  // Neither a member nor a rate is sent with an own request.
  expect(requests('post')[0]!.body).toEqual({ amount: 600_000, duration: 12 })
  expect(screen.queryByText(/^(Ajukan Pinjaman|Setuju|Tolak)$/)).toBeNull()
})

test('an own request does not wait for the rate, which the school sets', async () => {
  await openApp('/cooperative/loans', 'siswa@sekolah.test')
  // Holds the settings back for two seconds, so the form is sent while the rate is still unknown.
  answerOnce('get', '/cooperative/settings', { delay: 2000 })
  await press('Ajukan Pinjaman')
  await fillIn('Nominal Pinjaman', '600000')
  await press('Kirim Pengajuan')
  await screen.findByText(/sedang ditinjau pengurus/)
  expect(requests('post')).toHaveLength(1)
})

test('an officer who files her own loan gets the usual rate', async () => {
  await openApp('/cooperative/loans', 'koperasi@sekolah.test')
  await press('Ajukan Pinjaman')
  // The rate is typed before the member is chosen: picking herself has to put it back to 1, and
  // the request below carries no `interestRate` at all.
  await fillIn('Bunga per Bulan (%)', '2')
  await choose('Anggota', /^Nining Suryaningsih/)
  await screen.findByDisplayValue('1')
  await fillIn('Nominal Pinjaman', '600000')
  await press('Kirim Pengajuan')
  await gone('Kirim Pengajuan')
  expect(requests('post')[0]!.body).toEqual({ memberId: 'anggota-koperasi', amount: 600_000, duration: 12 })
})

test('the board files a request in the name of one member, at the rate that it types', async () => {
  await openApp('/cooperative/loans', CHAIR)
  await press('Ajukan Pinjaman')
  await choose('Anggota', /^Nining Suryaningsih/)
  const pause = atReaderSpeed()
  await fillIn('Nominal Pinjaman', '2.000.000')
  pause()
  // A card read straight after the amount types digits and an Enter. The request below still holds
  // 2,000,000 and the later fields, so the digits did not land in the amount and the Enter did not
  // send the form early.
  await user.keyboard('0012345678{Enter}') // the next member's card
  await fillIn('Tenor (Bulan)', '10')
  await fillIn('Bunga per Bulan (%)', '1.5')
  // 2,000,000 over 10 months is 200,000, and 1.5% of the full sum adds 30,000.
  await screen.findByText('Rp 230.000')
  await press('Kirim Pengajuan')
  await row(/^Nining Suryaningsih/)
  expect(requests('post')[0]!.body).toEqual({
    memberId: 'anggota-koperasi',
    amount: 2_000_000,
    duration: 10,
    interestRate: 1.5,
  })
})

test("the store's manager finds the borrower to whom the desk leads, and takes an instalment but decides nothing", async () => {
  await openApp('/cooperative/loans?search=Joko Widianto', 'toko@sekolah.test')
  await row('Joko Widianto')
  expect(screen.queryByText(/^(Ajukan Pinjaman|Setuju|Tolak)$/)).toBeNull()
  await press('Detail')
  await screen.findAllByText('Terima Bayar')
})

test('the board opens the savings of a borrower whom the loan names by the number alone', async () => {
  await openApp('/cooperative/loans', CHAIR)
  // Takes `memberId` off the loan, and the member below is rebuilt without its id, so the reply
  // identifies the borrower by name and number only.
  const [{ id, memberId: _, ...loan }] = (await loanApi.list({})) as [CoopLoan]
  const { id: borrower, name, memberNo } = loan.member
  answerOnce('get', `/cooperative/loans/${id}`, {
    body: { success: true, data: { ...loan, id, member: { name, memberNo } } },
  })
  visit(`/cooperative/loans?pinjaman=${id}`)
  await press('Kelayakan')
  await press('Buku Tabungan')
  // The request carries the id that the reply lacked, so it must have been found by way of the
  // member number.
  await waitFor(() => expect(requests('get', `/cooperative/members/${borrower}`)).toHaveLength(1))
})

test('who is two instalments behind is told to pay both', async () => {
  await openApp('/cooperative/loans', 'anggota@sekolah.test')
  await screen.findByText('2/6 Cicilan')
  await press('Cara Bayar →')
  expect(await screen.findAllByText(/^Rp 424.000, jatuh tempo/)).toHaveLength(2)
})

test.each(['this', 'another'])(
  'the agreement of %s year is signed by who chaired the cooperative then',
  async (year) => {
    withoutPictures()
    const records = openNewSchool().store.of('cakrawala')
    const [former] = records.find('academic/tahun-pelajaran', { is_active: false })
    const [{ id: struktur_id }] = records.find('academic/struktur-organisasi', { kode: 'KETUA_KOPERASI' }) as [
      { id: string },
    ]
    const { nama_guru, user_id } = records.get('academic/guru', 'guru-bpbk')!
    // Makes a teacher the chair for a year that is no longer active, so the two cases have
    // different signers to tell apart.
    const member = { struktur_id, guru_id: 'guru-bpbk', user_id, is_active: true, tahun_pelajaran_id: former!.id }
    records.put('academic/struktur-anggota', { id: 'dulu', ...member })
    const [loan] = records.find('cooperative/loans', { status: 'APPROVED' })
    const isThis = year === 'this'
    // The year of the decision is what selects the signer: now for the current chair, or 15
    // September of the year that the former period's name begins with.
    const decidedAt = isThis ? new Date().toISOString() : `${former!.tahun.slice(0, 4)}-09-15T03:00:00Z`
    records.put('cooperative/loans', { ...loan!, decidedAt })
    await useAuthStore.getState().loginAction(CHAIR, 'rahasia')
    const signatures = { ketua: "H. Nur'aini" } // in the profile: today's
    answerOnce('get', '/cooperative/settings', { body: { success: true, data: { signatures } } })
    visit(`/cooperative/loans?pinjaman=${loan!.id}`)
    await press('Akad Pinjaman')
    const signer = isThis ? signatures.ketua : nama_guru
    // The name has to stand within the printed sheet; finding it elsewhere on the page would prove
    // nothing about the agreement.
    expect((await screen.findByText(signer)).closest('.print-sheet')).not.toBeNull()
  },
)

test('money is not received on the day on which it was asked for', async () => {
  withoutPictures()
  await openApp('/cooperative/loans', CHAIR)
  const loan = (await loanApi.list({})).find(({ status }) => status === 'APPROVED')!
  // Without `decidedAt` there is no day of payment to print, and the receipt is expected to bear
  // today's date instead of that of the request.
  const body = { success: true, data: { ...loan, decidedAt: undefined } }
  // The paper reads it once more.
  for (let reads = 0; reads < 2; reads++) answerOnce('get', `/cooperative/loans/${loan.id}`, { body })
  visit(`/cooperative/loans?pinjaman=${loan.id}`)
  await press('Kuitansi Pencairan')
  const signed = await screen.findByText(`Bandung, ${formatTenantDateTime(new Date())}`)
  expect(signed.closest('.print-sheet')).not.toBeNull()
})

test('for an officer who may read the whole loan book, his own loans are still his own', async () => {
  await signIn('koperasi@sekolah.test')
  // The ids repeat the member numbers, so the result tells directly whose loan was kept. The reply
  // holds both loans, which means the narrowing to his own has to happen on this side.
  const data = ['KOP-0001', 'KOP-0002'].map((memberNo) => ({ id: memberNo, member: { memberNo } }))
  answerOnce('get', '/cooperative/loans', { body: { success: true, data } })
  expect(await cache.fetchQuery(loanQueries.list({ own: true }))).toMatchObject([{ id: 'KOP-0001' }])
})
