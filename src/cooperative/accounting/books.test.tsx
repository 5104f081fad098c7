/*
 * Runs the cooperative's bookkeeping screens from the user's side, with the requests they send on
 * record. A typical test signs in, visits a page, works it through labels and buttons, and then
 * compares the screen, the bodies that were sent or the movement of the ledger. watchLedger is
 * called before the action, as it tells the change from that moment on. answerOnce replaces a
 * single coming answer, so it has to be set before the request it is meant for.
 */
import { screen, waitFor } from '@testing-library/react'
import { answerOnce, openApp, requests, signIn, visit } from '@tests/app'
import {
  answer,
  atReaderSpeed,
  choose,
  column,
  fillIn,
  gone,
  press,
  pressLabel,
  row,
  rowAction,
  user,
} from '@tests/screen'
import { expect, test, vi } from 'vitest'

import { memberApi } from '@/cooperative/members/api'
import { formatLedgerRupiah } from '@/cooperative/rules'
import { savingsApi } from '@/cooperative/savings/api'
import { shuApi } from '@/cooperative/shu/api'
import { surplusOf, type ShuPeriod } from '@/cooperative/shu/rules'
import { dataChanged } from '@/core/cache'
import { getTenantToday } from '@/core/time'

import { coopAccountApi, coopPayrollApi, coopReportApi, coopVoucherApi } from './api'
import { watchLedger } from './fixtures'

const treasurer = 'koperasi@sekolah.test'
const chairman = 'ketuakoperasi@sekolah.test'
const sent = (method: string, path: string) => requests(method, `/cooperative/${path}`).map(({ body }) => body)

test('each voucher moves its own accounts, and the one that is deleted moves only its own back', async () => {
  await signIn(treasurer)
  // Later readings are counted from here, not from the reading before. Debits are positive and
  // credits negative, and accounts that end where they began are left out.
  const moved = await watchLedger()
  visit('/cooperative/cash-bank?action=bkk')
  await choose('Kategori Akun Beban (Chart of Accounts)', /^5023/)
  await press('Bank Koperasi (1011)')
  await fillIn('Nominal Pengeluaran (Rp)', '75.000')
  await fillIn('Pihak Penerima / Vendor (Opsional)', 'Hosting Nusantara')
  await fillIn('Keterangan & Rincian Pengeluaran', 'Sewa server')
  await press('Simpan & Bukukan Kas Keluar')
  await row('Sewa server')
  expect(sent('post', 'expenses')).toEqual([
    {
      date: getTenantToday(),
      amount: 75_000,
      categoryCode: '5023',
      categoryName: 'Beban Aplikasi & TI',
      paymentMethod: 'BANK_TRANSFER',
      payee: 'Hosting Nusantara',
      description: 'Sewa server',
    },
  ])
  await pressLabel('Tambah Kas Keluar')
  await fillIn('Nominal Pengeluaran (Rp)', '20.000')
  await fillIn('Keterangan & Rincian Pengeluaran', 'Token listrik')
  await press('Simpan & Bukukan Kas Keluar')
  await row('Token listrik')
  // 75,000 left the bank for 5023 and 20,000 left cash for 5021, so the four figures add up to 0.
  expect(await moved()).toEqual({ 1010: -20_000, 1011: -75_000, 5021: 20_000, 5023: 75_000 })

  // The older voucher is the one deleted, so a deletion that hit the latest instead would show in
  // the ledger.
  const older = await row('Sewa server')
  older.getByText('Beban Aplikasi & TI')
  older.getByText('Bank (1011)')
  older.getByText(/Penerima: Hosting Nusantara/)
  await user.click(older.getByLabelText(/^Hapus voucher/))
  await answer('Hapus')
  await gone('Sewa server')
  await press('Mutasi / Pindah Kas Bank')
  await pressLabel('Tambah Transfer')
  await fillIn('Nominal Transfer (Rp)', '300.000')
  await fillIn('Keterangan / Alasan Transfer', 'Setoran toko')
  await press('Proses Transfer Dana')
  ;(await row('Setoran toko')).getByText('Kas Tunai → Bank')
  // Cash is 20,000 and 300,000 down. The bank shows 300,000 alone because its 75,000 came back,
  // and 5023 is gone from the result for the same reason.
  expect(await moved()).toEqual({ 1010: -320_000, 1011: 300_000, 5021: 20_000 })
  visit('/cooperative/accounting')
  await row(/Setoran toko/)
  expect(requests('get', '/cooperative/reports/journals')[0]!.query.endDate).toContain('T23:59:59.999')
})

test('payroll posts what is ticked and tells what has changed since it was printed, and the earlier of two months is cancelled alone', async () => {
  // Fixes October 2026 as the current month. Faking Date alone leaves the timers real, on which
  // the waiting in findBy and waitFor depends.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-10-20T03:00:00Z') })
  await signIn(treasurer)
  // All of the staff have paid for September but one, whose deposit was a mistake.
  const { transactions } = await savingsApi.get('anggota-guru-wajib')
  // Reversing this deposit gives September something to post; it happens before watchLedger, so it
  // stays out of the figures.
  const mistaken = transactions.find(({ date }) => date.startsWith('2026-09'))!
  await savingsApi.reverse({ id: mistaken.id!, savingId: 'anggota-guru-wajib', reason: 'Salah anggota' })
  const moved = await watchLedger()
  visit('/cooperative/accounting')
  await press('Potongan Gaji')
  const post = async () => {
    await press('Posting Potongan Gaji')
    await answer('Posting')
    await screen.findByText('Posted')
  }
  await pressLabel('Tampilkan Kolom Pinjaman')
  // The export stores the list for the pay office, against which the posting is compared further
  // down.
  await press('Ekspor Excel')
  await screen.findByText(/berhasil diekspor/)
  const [due] = (await coopPayrollApi.get({ month: 10, year: 2026 })).rows
  const payer = (await memberApi.list()).find(({ memberNo }) => memberNo === due!.memberNo)!
  const account = payer.savings.find(({ type }) => type === 'WAJIB')!
  // A member pays 20,000 in cash after the printing, which lowers October's deductions from
  // 560,000 to 540,000.
  await savingsApi.transact({ savingId: account.id, type: 'DEPOSIT', amount: 20_000, description: '' })
  await press('Posting Potongan Gaji')
  await screen.findByText(/sebesar Rp 540.000 .* Daftar yang dicetak berjumlah Rp 560.000/)
  await answer('Batal')
  await post()
  // 20,000 is the cash payment and 540,000 the posted deductions; together they make the 560,000
  // credited to 2030.
  const october = { 1010: 20_000, 1011: 540_000, 2030: -560_000 }
  expect(await moved()).toEqual(october)
  await choose('Pilih Bulan Rekap Gaji', 'September')
  await screen.findByText('Posting Potongan Gaji')
  await pressLabel('Tampilkan Kolom Pinjaman')
  await post()
  // Shows that September did move the ledger. Without this check the last comparison would pass
  // even if neither posting nor cancelling had done a thing.
  expect(await moved()).not.toEqual(october)
  await press('Batalkan')
  await answer('Batalkan Posting')
  await screen.findByText('Posting Potongan Gaji')
  expect(await moved()).toEqual(october)
})

test('the list for the pay office is of the month that was shown when it was asked for', async () => {
  await openApp('/cooperative/accounting', treasurer)
  await press('Potongan Gaji')
  await choose('Pilih Bulan Rekap Gaji', 'September')
  // The delay holds the printing open long enough for the month to be changed underneath it.
  answerOnce('get', '/cooperative/settings', { delay: 500 })
  await press('Cetak Laporan')
  await choose('Pilih Bulan Rekap Gaji', 'Oktober')
  expect(await screen.findByText(/^BULAN SEPTEMBER/)).toBeTruthy()
})

test("another account's ledger ends at its own balance, and the cash flow begins with the earlier year's", async () => {
  await signIn(treasurer)
  const { rows } = await coopReportApi.trialBalance('')
  const { debit, credit } = rows.find(({ code }) => code === '1011')!
  visit('/cooperative/accounting')
  await press('Buku Besar')
  await choose('Pilih akun', /^1011/)
  // 1011 is an asset, so its closing balance is debit less credit; the trial balance supplies the
  // expected figure independently of the ledger screen.
  await screen.findByText(formatLedgerRupiah(debit - credit))

  await press('Arus Kas')
  const today = getTenantToday()
  const { summary } = await coopReportApi.cashFlow({ from: `${today.slice(0, 4)}-01-01`, to: today })
  const cash = (await screen.findByText(/^Kas & Bank Awal/)).closest('tr')!
  expect(cash.cells[1]!.textContent).toBe(formatLedgerRupiah(summary.openingCash))
  expect(summary.openingCash + summary.netChange).toBe(summary.closingCash)
})

test("a month's depreciation is booked once, and a new asset as it is bought", async () => {
  await signIn(treasurer)
  const moved = await watchLedger()
  visit('/cooperative/assets')
  const due = await screen.findByText(/^\d+ aset belum disusutkan, sebesar Rp /)
  // The first alternative removes the text up to the amount, count of assets included, and the
  // second the dots: a text that starts with 3 aset and ends in Rp 125.000 gives 125000. Without
  // the first, the count would end up in front as 3125000.
  const amount = Number(due.textContent.replace(/^.*Rp |\D/g, ''))
  await press('Bukukan Penyusutan')
  await answer('Bukukan')
  await screen.findByText(/^Sudah dibukukan: Rp /)
  expect(await moved()).toEqual({ 1520: -amount, 5030: amount })

  await pressLabel('Tambah Aset')
  await fillIn('Nama Aset', 'Mesin Laminasi')
  await fillIn('Lokasi Penempatan', 'Toko')
  await fillIn('Harga Perolehan', '1.200.000')
  await press('Simpan')
  await row('Mesin Laminasi')
  // Buying takes 1,200,000 from cash into 1510, while the depreciation stands as it was: the new
  // asset books none of its own.
  expect(await moved()).toEqual({ 1010: -1_200_000, 1510: 1_200_000, 1520: -amount, 5030: amount })
})

test('a link opens the cash-in voucher; a refusal keeps what was typed; deleting asks first', async () => {
  await openApp('/cooperative/cash-bank?action=bkm', treasurer)
  await press('Simpan & Bukukan Kas Masuk')
  await screen.findByText('Nominal penerimaan harus lebih besar dari Rp 0')
  await fillIn('Keterangan Penerimaan', 'Sewa etalase')
  // From here typing imitates a card reader. The digits and the Enter of a tapped card must
  // neither end up in the amount or the payer nor send the form.
  const pause = atReaderSpeed()
  await fillIn('Nominal Kas Masuk (Rp)', '15.000')
  pause()
  await user.keyboard('0012345678{Enter}') // a member's card, tapped meanwhile
  await fillIn(/^Penyetor/, 'Kantin')
  pause()
  await user.keyboard('0012345678{Enter}')
  answerOnce('post', '/cooperative/deposits', { body: { message: 'Buku sedang ditutup.' } })
  await press('Simpan & Bukukan Kas Masuk')
  await screen.findByText('Buku sedang ditutup.')
  await press('Simpan & Bukukan Kas Masuk')
  await screen.findByText('+ Rp 15.000')
  // The second body is the accepted one; an amount of 15,000 and a payer of Kantin prove that no
  // card digits slipped in.
  expect(sent('post', 'deposits')[1]).toMatchObject({
    amount: 15_000,
    accountCode: '4030',
    accountName: 'Pendapatan Sewa & Kerjasama',
    payer: 'Kantin',
  })
  await pressLabel(screen.getAllByLabelText(/^Hapus voucher/)[0]!.getAttribute('aria-label')!)
  await answer('Hapus')
  await gone('+ Rp 15.000')
})

test('a chart that is read again leaves the typing alone, and a system account sends no code', async () => {
  await openApp('/cooperative/chart-of-accounts', treasurer)
  await pressLabel('Edit Kas Bank Koperasi')
  await fillIn('Nama Akun', 'Bank Operasional')
  // Makes the accounts load again while a changed name is still unsaved; the form must not be
  // reset to the stored one.
  await dataChanged('coop-accounts')
  await press('Simpan Perubahan')
  await screen.findByText('Bank Operasional')
  // Neither code nor type is sent for this account, and toEqual would fail on an extra field.
  expect(sent('put', 'accounts/akun-1011')).toEqual([
    { name: 'Bank Operasional', isHeader: false, parentId: 'akun-1000' },
  ])
})

test('a cooperative is set up step by step, and its chosen mode outlives a reload', async () => {
  await openApp('/cooperative/accounting', 'admin@sekolah2.test')
  await press('Lanjutkan Setup')
  await press('Migrasi Awal Tahun')
  // The setup is read again after the mode was picked but before it was used, so the choice has to
  // survive the fresh data.
  await dataChanged('coop-setup')
  await press('Saldo Awal Neraca')
  await screen.findByText(/Bagan Akun \(COA\) belum diinisialisasi/)
  await press('Simpan & Lanjutkan')
  await press('Inisialisasi Akun Standar')
  await press('Lanjutkan')
  await fillIn('Debit 1010', '500000')
  await fillIn('Kredit 2020', '500000')
  await press('Posting Saldo Awal')
  await fillIn('Nama baris 1', 'Yosef')
  await fillIn('Sisa Pokok Pinjaman baris 1', '5000000')
  // dispatchEvent returns false when a listener has prevented the default, so false means that
  // leaving the page would be questioned.
  const mayLeave = () => dispatchEvent(new Event('beforeunload', { cancelable: true }))
  await user.keyboard('{Escape}')
  await gone('Impor Sub-Ledger')
  // Escape closed the wizard, but the typed member rows are still unsaved and have to hold the
  // page. The import below sends them, and the page may be left again.
  expect(mayLeave()).toBe(false)
  await press('Lanjutkan Setup')
  await press('Sub-Ledger Anggota')
  await press('Impor Sub-Ledger')
  await press('Aktifkan Koperasi')
  expect(mayLeave()).toBe(true)
  await screen.findByText('Profil koperasi belum diisi di Pengaturan Koperasi.')
  // Who leaves to fill in the profile finds the wizard at its beginning, and passes the balance that is posted.
  visit('/cooperative/accounting')
  await press('Lanjutkan Setup')
  await press('Saldo Awal Neraca')
  await press('Lanjutkan')
  await screen.findByText('Impor Sub-Ledger')
  // toMatchObject also compares the length of an array: the balance was sent once, although its
  // step was passed a second time.
  expect(sent('post', 'setup/opening-balance')).toMatchObject([
    {
      mode: 'ANNUAL_TRANSITION',
      entries: [{ accountCode: '1010', type: 'DEBIT', amount: 500_000 }, { type: 'CREDIT' }],
    },
  ])
  // The member number, the identity number and the twelve months were not typed here; the form
  // supplied them.
  expect(sent('post', 'setup/import-subledger')).toMatchObject([
    { members: [{ memberNo: 'MBR-0001', identityNo: 'ID-1', activeLoan: { remainingMonths: 12 } }] },
  ])
})

test('the rules cannot be saved before they are read, and decimals that make 100 are accepted', async () => {
  await openApp('/cooperative/settings', chairman)
  answerOnce('get', '/cooperative/shu/config', { status: 403 })
  await press('Aturan SHU')
  await screen.findByText('Aturan SHU gagal dimuat')
  expect(screen.queryByText('Simpan Aturan')).toBeNull()
  await press('Coba lagi')
  await fillIn('Dana Pembangunan (%)', '9')
  await press('Simpan Aturan')
  await screen.findByText('Total persentase harus tepat 100%! (Saat ini: 99%)')
  // Three times 22.2, twice 11.1 and 11.2 make 100. Such decimals have no exact binary form, so a
  // strict comparison of their sum could fail; one share is written with a comma, which must count
  // too.
  const shares = {
    'Jasa Modal': '22.2',
    'Jasa Transaksi': '22,2',
    'Dana Cadangan': '22.2',
    'Dana Pengurus': '11.1',
    'Dana Sosial': '11.1',
    'Dana Pembangunan': '11.2',
  }
  for (const [share, percent] of Object.entries(shares)) await fillIn(`${share} (%)`, percent)
  await press('Simpan Aturan')
  await screen.findByText('Aturan persentase distribusi SHU berhasil disimpan!')
})

test('a refused period says why, and another year becomes the active one', async () => {
  await openApp('/cooperative/shu', chairman)
  await pressLabel('Tambah Periode')
  await press('Tarik data Laba Rugi')
  await screen.findByText(/berhasil ditarik! Pendapatan: Rp /)
  // A status of 200 isn't enough: success false in the body has to count as a refusal.
  answerOnce('post', '/cooperative/shu/periods', { status: 200, body: { success: false } })
  await press('Buat Periode')
  await screen.findByText('Gagal membuat periode SHU')
  await press('Buat Periode')
  await screen.findByText(/Tahun Buku \d+ sudah ada/)
  const [running, last] = await shuApi.getPeriods()
  const { year, startDate, endDate, totalRevenue, totalExpense } = last!
  // The second attempt carries the year, dates and totals of the period that exists already, which
  // is why it is turned down.
  expect(sent('post', 'shu/periods')[1]).toEqual({ year, startDate, endDate, totalRevenue, totalExpense })

  await press('Batal')
  await rowAction(`Tahun Buku ${last!.year}`, 'Jadikan Tahun Aktif')
  await answer('Jadikan Aktif')
  const active = async () => (await shuApi.getPeriods()).map(({ isActive }) => isActive)
  await waitFor(async () => expect(await active()).toEqual([false, true]))
  // running was read before the change, so this proves that the active year really moved.
  expect(running!.isActive).toBe(true)
})

test("what no member has a claim to is shown apart from the reserve's own share", async () => {
  await signIn(chairman)
  const [, { id }] = (await shuApi.getPeriods()) as [ShuPeriod, ShuPeriod]
  const { result, rules, ...totals } = await shuApi.getPeriod(id)
  visit(`/cooperative/shu?periode=${id}`)
  const shown = async (label: RegExp) => (await screen.findByText(label)).closest('dl')!.lastChild!.textContent
  // Rounded down to whole rupiah: 25 percent of 1,000,003 gives 250,000.
  const reserve = Math.floor((surplusOf(totals) * rules.porsiCadangan) / 100)
  expect(await shown(/^Dana Cadangan/)).toBe(formatLedgerRupiah(reserve))
  // The stored reserve fund holds both parts; with 262,000 in the fund and a share of 250,000,
  // 12,000 is shown as undivided.
  expect(await shown(/^Tidak Terbagi/)).toBe(formatLedgerRupiah(result!.funds.porsiCadangan - reserve))
})

test('a period tells when the books have moved on, and shares out what it then holds', async () => {
  await signIn(chairman)
  const date = getTenantToday()
  const rent = { accountCode: '4030', accountName: '', receivedVia: 'CASH', description: 'Sewa' } as const
  const [running] = await shuApi.getPeriods()
  await coopVoucherApi.create('DEPOSIT', { ...rent, date, amount: 250_000 })
  visit(`/cooperative/shu?periode=${running!.id}`)
  await screen.findByText(/^SHU menurut pembukuan saat ini/)
  await press('Tarik data Laba Rugi')
  await waitFor(() => expect(screen.queryByText(/^SHU menurut pembukuan saat ini/)).toBeNull())

  await press('Hitung SHU')
  await screen.findByText('SHU anggota selesai dihitung')
  const { allocations } = (await shuApi.getPeriod(running!.id)).result!
  // A member with both kinds of share is picked, so the row's total can't be mistaken for either
  // part.
  const { name, total } = allocations.find(({ jasaModal, jasaTransaksi }) => jasaModal && jasaTransaksi)!
  ;(await row(name)).getByText(formatLedgerRupiah(total))
})

test('a statement is signed by whom the profile names, and else by the holder of the post', async () => {
  await openApp('/cooperative/accounting', 'ketuakoperasi@sekolah.test')
  const signatures = { ketua: "H. Nur'aini", bendahara: '' }
  answerOnce('get', '/cooperative/settings', { body: { success: true, data: { signatures } } })
  await press('Neraca Saldo')
  await press('Cetak')
  await screen.findByText("H. Nur'aini")
  expect(await screen.findByText('Nining Suryaningsih, A.Md.')).toBeTruthy()
})

test('the profit and loss stands also with the two totals alone', async () => {
  await signIn(treasurer)
  const summary = { totalRevenue: 900_000, totalExpense: 250_000 }
  answerOnce('get', '/cooperative/reports/laba-rugi', { body: { success: true, data: { summary } } })
  visit('/cooperative/accounting')
  await press('Laba Rugi')
  expect((await row('Sisa Hasil Usaha (SHU)')).getByText(formatLedgerRupiah(650_000))).toBeTruthy()
})

test("the profile's form saves no document defaults", async () => {
  await openApp('/cooperative/settings', 'admin@sekolah2.test')
  await fillIn('Nama Koperasi', 'Koperasi Samudra')
  await press('Simpan Perubahan')
  await waitFor(() =>
    expect(sent('put', 'settings')).toMatchObject([{ signatures: { ketua: '', bendahara: '', kepsek: '' } }]),
  )
})

test.each([
  ['guru', 'Estimasi, masih dapat berubah'],
  ['bpbk', 'Anda belum terdaftar sebagai anggota koperasi'],
])('%s sees only what is their own', async (login, text) => {
  await signIn(`${login}@sekolah.test`)
  visit('/cooperative/shu')
  await screen.findByText(text)
  expect(screen.queryByText('Periode SHU')).toBeNull()
})

test("a member's receipt names who sold, also when it is printed again", async () => {
  await openApp('/cooperative/shu', 'guru@sekolah.test')
  // The receipt is written into this detached document instead of a new window, so its text can be
  // read.
  const page = document.implementation.createHTMLDocument()
  vi.spyOn(window, 'open').mockReturnValue({ document: page, addEventListener: () => {} } as unknown as Window)
  await user.click((await screen.findAllByLabelText(/^Cetak ulang struk/))[0]!)
  await waitFor(() => expect(page.body.textContent).toContain('Kasir   : Yanti Rosmiati'))
})

// Each case is an argument list. The third needs its extra brackets, as test.each would otherwise
// spread the bare array and pass the record alone.
test.each([[{ flat: [{ id: 'a' }] }], [{ nodes: [{ id: 'a' }] }], [[{ id: 'a' }]]])(
  'the chart is found in %j',
  async (data) => {
    await signIn(treasurer)
    answerOnce('get', '/cooperative/accounts', { body: { success: true, data } })
    expect(await coopAccountApi.getAccounts({ tree: false })).toMatchObject([{ id: 'a' }])
  },
)

test('what was left out of the list for the pay office is not posted on another day', async () => {
  await signIn(treasurer)
  // Due are 20,000 of savings and 105,000 of loan; the printed list has the loan at 0, so just the
  // 20,000 may be posted.
  const member = { memberNo: 'A', name: 'A', savings: { WAJIB: 20_000 }, loan: { pokok: 100_000, jasa: 5000 } }
  const printed = { at: new Date().toISOString(), rows: [{ ...member, loan: { pokok: 0, jasa: 0 } }] }
  const body = { success: true, data: { rows: [member], isPosted: false, printed } }
  // It is read again before it is posted.
  for (let reads = 0; reads < 2; reads++) answerOnce('get', '/cooperative/payroll', { body })
  visit('/cooperative/accounting')
  await press('Potongan Gaji')
  expect(await screen.findByText('Jumlah potongan: Rp 20.000')).toBeTruthy()
  await press('Posting Potongan Gaji')
  await screen.findByText(/sebesar Rp 20.000 .* tidak dicentang, sebesar Rp 105.000/)
})

test('a month is exported with a kind of savings that has ended, also where no list for the pay office is kept', async () => {
  await signIn(treasurer)
  const ended = { id: 'raya', code: 'RAYA', name: 'Simpanan Hari Raya', isActive: false }
  answerOnce('get', '/cooperative/saving-categories/all', { body: { success: true, data: [ended] } })
  // The ended kind stays because a row has savings under its code. The loan lacks jasa, which
  // counts as 0: 20,000 and 100,000 make 120,000.
  const rows = [{ memberNo: 'A', name: 'Ani', savings: { RAYA: 20_000 }, loan: { pokok: 100_000 } }]
  answerOnce('get', '/cooperative/payroll', { body: { success: true, data: { rows, isPosted: false } } })
  // The export has to succeed although the print request finds nothing.
  answerOnce('post', '/cooperative/payroll/print', { status: 404 })
  visit('/cooperative/accounting')
  await press('Potongan Gaji')
  expect(await screen.findByText('Jumlah potongan: Rp 120.000')).toBeTruthy()
  await press('Ekspor Excel')
  await screen.findByText(/berhasil diekspor/)
})

test('no book value is made up where nobody tells what was depreciated', async () => {
  await signIn(treasurer)
  // Nothing is said of accumulated depreciation, so the book value is a dash and not the purchase
  // price.
  const fridge = { id: 'k1', name: 'Kulkas', purchasePrice: 3_000_000, status: 'IN_USE' }
  answerOnce('get', '/cooperative/assets', { body: { success: true, data: [fridge] } })
  visit('/cooperative/assets')
  await row('Kulkas')
  expect([column('Harga Perolehan'), column('Nilai Buku')]).toEqual([['Rp 3.000.000'], ['-']])
})

test('the next save of the rules keeps what another officer has changed meanwhile', async () => {
  await openApp('/cooperative/settings', chairman)
  const change = async (social: string, board: string) => {
    await fillIn('Dana Sosial (%)', social)
    await fillIn('Dana Pengurus (%)', board)
    await press('Simpan Aturan')
  }
  await press('Aturan SHU')
  await change('', '10')
  await screen.findByDisplayValue('0') // as it was stored
  // Saved behind the open form, the way a second officer would from another screen.
  await shuApi.saveConfig({ ...(await shuApi.getConfig()), porsiCadangan: 25, porsiPembangunan: 5 })
  await change('5', '5')
  // The third put, as the officer's save counts as well. The reserve of 25 is the officer's and
  // the 5 for the social fund is the form's, so the save has to merge the two.
  await waitFor(() => expect(sent('put', 'shu/config')[2]).toMatchObject({ porsiCadangan: '25', porsiSosial: '5' }))
})
