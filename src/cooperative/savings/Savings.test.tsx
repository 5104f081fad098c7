/*
 * Runs the savings page as its users do, by typing, clicking and reading cards, and checks both
 * the screen and what the savings API holds afterwards. A scenario opens the app under some
 * account, swaps single server answers for late, failed or lost ones, and then counts the posts or
 * reads balances back. Such a swap has to be in place before the action that sends the request.
 * Printed papers are caught as files and read back as text, so that amounts, names and positions
 * can be compared.
 */
import { act, screen, waitFor, within } from '@testing-library/react'
import { answerOnce, hearColleagues, openApp, requests, signIn, visit } from '@tests/app'
import { catchDownloads, withoutPictures } from '@tests/files'
import { readPdf } from '@tests/pdf'
import { atReaderSpeed, fillIn, gone, press, pressLabel, row, user } from '@tests/screen'
import { expect, onTestFinished, test, vi } from 'vitest'

import { loanApi } from '@/cooperative/loans/api'
import { memberApi } from '@/cooperative/members/api'
import { readSheet } from '@/core/sheets'
import { getCurrentMonth, getTenantToday } from '@/core/time'

import { savingCategoryApi, savingsApi } from './api'
import { formatRupiahRounded, totalsOf } from './rules'
import { printSavingSlipThermal, savingSlipPdf } from './slip'
import { printSavingMutationPdf } from './statements'

const TREASURER = 'koperasi@sekolah.test'

/** As a reader types the code of a member's card. */
async function serve(memberNo: string) {
  // Returns once the bill's total is on the screen, so a test that calls this can go straight to
  // the amount fields and the payment button.
  await openApp('/cooperative/savings', TREASURER)
  await fillIn('Cari Anggota / Tempelkan Kartu', `${memberNo}{Enter}`)
  await screen.findByText('Total Pembayaran')
}

test('part of a number serves nobody', async () => {
  await openApp('/cooperative/savings', TREASURER)
  // KOP-00 is the beginning of both KOP-0001 and KOP-0002, so a search by prefix would find
  // somebody. The code has to match in full before anyone is served.
  await fillIn('Cari Anggota / Tempelkan Kartu', 'KOP-00{Enter}')
  await screen.findByText('Tidak ada yang cocok dengan "KOP-00".')
  expect(screen.queryByText('Total Pembayaran')).toBeNull()
  // The next card is read, though something else was pressed.
  await press('Petunjuk Mesin Kasir Terpadu:')
  // These keys are sent to no particular field. They reach the search only if the page leads them
  // there, since the press before has moved the focus to the guide's button.
  await user.keyboard('KOP-0002{Enter}')
  await screen.findByText('Total Pembayaran')
})

test('a card that is found late takes nobody away who is being served by then', async () => {
  await openApp('/cooperative/savings', TREASURER)
  await row(/^Nining/)
  // The search for the card is held back for 1.5 seconds, which leaves time to choose Nining from
  // the list while it is still under way.
  answerOnce('get', '/cooperative/toko/members', { delay: 1500 })
  await fillIn('Cari Anggota / Tempelkan Kartu', 'KOP-0002{Enter}')
  await user.click((await row(/^Nining/)).getByText('Transaksi'))
  await screen.findByText('Ganti Anggota')
  // Two seconds outlast the delay of 1.5, so the late answer has arrived when the heading is
  // looked for. Without the wait the check would pass before anything could go wrong.
  await new Promise((resolve) => setTimeout(resolve, 2000))
  expect(screen.queryByRole('heading', { name: 'Joko Widianto' })).toBeNull()
})

test('the next card, tapped while an amount is typed, is no money and books nothing', async () => {
  await serve('KOP-0002')
  const pause = atReaderSpeed()
  await fillIn('Nominal Simpanan Sukarela', '50.000')
  // A school may number its members from 001.
  for (const code of ['0012345678', '017']) {
    // Called before each code, so that a card's digits count as a burst of their own and not as a
    // continuation of the keys before.
    pause()
    await user.keyboard(`${code}{Enter}`)
    await screen.findByText(/^Selesaikan transaksi ini dahulu/)
    // Both codes are plain digits and would fit an amount field: 017 typed behind 50.000 would
    // make 50.000.017. The field must still show what the teller typed.
    expect(screen.getByLabelText<HTMLInputElement>('Nominal Simpanan Sukarela').value).toBe('50.000')
  }
  // No path is given, so a post to any address would fail this. The Enter that ends each code must
  // not submit the payment either.
  expect(requests('post')).toEqual([])
})

test('the next card, tapped after a deposit, opens no other for the member before', async () => {
  await serve('KOP-0002')
  await press('Setor Tunai')
  await fillIn('Jumlah Nominal (Rp)', '5000')
  await press('Setor Sekarang')
  // The card may come only after the deposit dialog has closed. While it is open, the scan would
  // meet the dialog and not the button that opened it.
  await gone('Setor Tunai Tabungan')
  atReaderSpeed()
  await user.keyboard('0012345678{Enter}')
  await screen.findByText(/^Selesaikan layanan/)
  expect(screen.queryByText('Setor Tunai Tabungan')).toBeNull()
})

test('nobody is billed for the loans of others, though the answer has them all', async () => {
  await openApp('/cooperative/savings', TREASURER)
  // The real list is fetched while the argument is worked out, before the swap is set up. The page
  // then receives every member's loans, and has to pick out those of the member served.
  answerOnce('get', '/cooperative/loans', { body: { success: true, data: await loanApi.list({}) } })
  await fillIn('Cari Anggota / Tempelkan Kartu', 'KOP-0001{Enter}')
  await screen.findByText('Total Pembayaran')
  // KOP-0001 has no instalment due, so a single such line would be somebody else's loan.
  expect(screen.queryByText(/^Angsuran Pinjaman/)).toBeNull()
})

test('a record that only names its kinds of savings is billed by their terms, by whoever reads no loans, too', async () => {
  await openApp('/cooperative/savings', TREASURER)
  // Read before the answers are swapped below, because this call goes to the same address and
  // would otherwise use up the swapped answer itself.
  const member = await memberApi.get('anggota-anggota')
  // Cuts each category down to four fields, so the account no longer tells what is due. With a
  // zero amount and no transactions, nothing counts as paid already.
  const savings = member.savings.map(({ category, ...one }) => {
    const { code, name, isActive, order } = category!
    return { ...one, amount: 0, transactions: [], category: { code, name, isActive, order } }
  })
  // The default is set to 35.000, while the other tests see 20.000 booked for this saving. The
  // amount on the screen can therefore come only from the category list.
  const [wajib] = (await savingCategoryApi.all()).filter(({ code }) => code === 'WAJIB')
  answerOnce('get', '/cooperative/saving-categories/all', {
    body: { success: true, data: [{ ...wajib, defaultAmount: 35_000 }] },
  })
  answerOnce('get', '/cooperative/members/anggota-anggota', { body: { success: true, data: { ...member, savings } } })
  // A refused loan list must not hold up the bill for the savings.
  answerOnce('get', '/cooperative/loans', { status: 403 })
  await fillIn('Cari Anggota / Tempelkan Kartu', 'KOP-0002{Enter}')
  await screen.findByText('Total Pembayaran')
  expect(screen.getByLabelText<HTMLInputElement>('Nominal Simpanan Wajib').value).toBe('35.000')
  // An assertion without expect: the query throws when the quick deposit button is not there.
  screen.getByLabelText('Setor cepat Simpanan Wajib')
})

test('a payment whose answer was lost is posted once, and has its receipt', async () => {
  withoutPictures()
  await serve('KOP-0002')
  // 400.000 is less than the 444.000 due, so the page turns the payment down itself. The count of
  // posts further down would show it if this attempt had been sent.
  await fillIn('Uang Tunai Diterima', '400000')
  await press('Proses Pembayaran')
  await screen.findByText(/kurang dari total pembayaran \(Rp 444.000\)/)
  await press('Mengerti')

  const before = (await savingsApi.get('anggota-anggota-wajib')).amount
  // The payment is booked but its answer does not come back, so the page cannot tell success from
  // failure. The balance taken just before is what the booking is measured against.
  answerOnce('post', '/cooperative/teller', { isLost: true })
  await fillIn('Uang Tunai Diterima', '450000')
  await press('Proses Pembayaran')
  await screen.findByText(/Jawaban server tidak diterima/)
  // By now the accounts have been read again, and another instalment is due.
  await waitFor(() => expect(screen.queryByLabelText('Setor cepat Simpanan Wajib')).toBeNull())
  // This press must find the earlier payment in the accounts and finish it, not send another. One
  // post in all and a rise of 20.000, not 40.000, prove that.
  await press('Proses Pembayaran')
  await screen.findByText('Pembayaran Terpadu Berhasil!')
  // The change still belongs to the first payment: 450.000 received less 444.000 due leaves 6.000.
  expect(screen.getByText('Kembalian:').nextSibling!.textContent).toBe('Rp 6.000')
  expect(requests('post', '/cooperative/teller')).toHaveLength(1)
  expect((await savingsApi.get('anggota-anggota-wajib')).amount).toBe(before + 20_000)

  await press('Cetak Ulang Struk Kasir')
  await screen.findByText('Empat Ratus Empat Puluh Empat Ribu')
  // The receipt names instalment 3, which was paid, although the bill read since then has moved on
  // to the next one.
  screen.getByText('Angsuran Pinjaman #3')
})

test('who changes a payment after a lost answer does not book again what it has booked', async () => {
  await serve('KOP-0002')
  const before = (await savingsApi.get('anggota-anggota-sukarela')).amount
  await fillIn('Nominal Simpanan Sukarela', '75000')
  answerOnce('post', '/cooperative/teller', { isLost: true })
  // The first read after it fails as well, so nothing may be posted yet.
  for (const _ of ['read', 'again']) answerOnce('get', '/cooperative/members/anggota-anggota', { status: 502 })
  // Books 75.000, but neither the answer nor the reads after it get through, so the page is left
  // not knowing.
  await press('Proses Pembayaran')
  await screen.findByText(/Jawaban server tidak diterima/)
  // A changed amount makes this look like a new payment. It has to be held back until the fate of
  // the first one is known.
  await fillIn('Nominal Simpanan Sukarela', '80000')
  await press('Proses Pembayaran')
  await screen.findByText(/belum diketahui apakah sudah tercatat/)
  await press('Mengerti')
  await screen.findByText(/sudah tercatat di rekening/)
  // By now the accounts have shown the 75.000 as booked, so nothing is left selected and the press
  // is answered with a request to choose something.
  await press('Proses Pembayaran')
  await screen.findByText(/^Pilih setidaknya satu komponen/)
  // Had the changed amount been posted too, the balance would have risen by 155.000.
  expect((await savingsApi.get('anggota-anggota-sukarela')).amount).toBe(before + 75_000)
})

test('who is served again after a lost answer does not pay the next instalment unseen', async () => {
  await serve('KOP-0002')
  answerOnce('post', '/cooperative/teller', { isLost: true })
  await press('Proses Pembayaran')
  await screen.findByText(/Jawaban server tidak diterima/)
  // Leaving and returning gives the same member a fresh bill. It now offers instalment 4, since 3
  // went through with the lost answer.
  await press('Ganti Anggota')
  await fillIn('Cari Anggota / Tempelkan Kartu', 'KOP-0002{Enter}')
  await screen.findByText('Angsuran Pinjaman #4')
  // The first press only warns that the earlier payment may have been booked, and the count stays
  // at one post. The second press is the teller's informed consent and goes through.
  await press('Proses Pembayaran')
  await screen.findByText(/mungkin sudah tercatat/)
  expect(requests('post', '/cooperative/teller')).toHaveLength(1)
  await press('Proses Pembayaran')
  await screen.findByText('Pembayaran Terpadu Berhasil!')
})

test('what another counter has taken is not asked for again, and what was typed stays', async () => {
  await serve('KOP-0002')
  await fillIn('Nominal Simpanan Sukarela', '75000')
  // The amount stands beside its label, so the text of their common parent is searched. It waits
  // because the total changes only after the page has rendered again.
  const total = async (amount: string) =>
    waitFor(() => expect(screen.getByText('Total Pembayaran').parentElement!.textContent).toContain(amount))
  await total('Rp 519.000')
  // Has to come before the deposit below, or the page would not hear of it.
  await hearColleagues()
  const due = { savingId: 'anggota-anggota-wajib', type: 'DEPOSIT', amount: 20_000, description: '' } as const
  // The deposit is made past the screen, and act lets the updates it sets off in React settle
  // before the total is read.
  await act(() => savingsApi.transact(due))
  // 519.000 less the 20.000 paid elsewhere is 499.000. That sum still holds the 75.000 typed
  // earlier, so the refresh has not wiped the field.
  await total('Rp 499.000')
})

test('the slip shows the balance after posting, with what another counter has taken meanwhile', async () => {
  await serve('KOP-0002')
  const savingId = 'anggota-anggota-wajib'
  // An amount that no bill contains. A slip that added 20.000 to the balance read earlier would be
  // short by exactly 1.111.
  await savingsApi.transact({ savingId, type: 'DEPOSIT', amount: 1111, description: '' })
  catchDownloads()
  // Makes the browser claim that it can show PDFs, which leads the slip into a print frame. It
  // must be configurable, or the property could not be deleted when the test ends.
  Object.defineProperty(navigator, 'pdfViewerEnabled', { configurable: true, value: true })
  onTestFinished(() => void Reflect.deleteProperty(navigator, 'pdfViewerEnabled'))
  // Keeps hold of the PDF handed to the print frame, while the frame itself is given an empty page
  // to load.
  const printed = vi.spyOn(URL, 'createObjectURL').mockReturnValue('about:blank')
  await pressLabel('Setor cepat Simpanan Wajib')
  await press('Setor & Cetak Slip')
  await screen.findByText('Slip transaksi berhasil dikirim ke printer!')
  document.querySelector('iframe')?.remove() // by itself within a second
  const { amount, transactions } = await savingsApi.get(savingId)
  // The newest movement comes first, so place 0 is this deposit and not the 1.111 before it.
  expect(transactions[0]).toMatchObject({ type: 'DEPOSIT', amount: 20_000, description: 'Setoran Simpanan Wajib' })
  expect((await readPdf(printed.mock.lastCall![0] as Blob)).all).toContain(`Rp ${amount.toLocaleString('id-ID')}`)
  // After the slip the desk lets the member go, and the search is back for the next one.
  await screen.findByLabelText('Cari Anggota / Tempelkan Kartu')
})

test('a refused withdrawal keeps what was typed; a wrong one is corrected in the passbook', async () => {
  await serve('KOP-0002')
  await press('Tarik Saldo')
  await fillIn('Jumlah Nominal (Rp)', '12345')
  await fillIn('Keterangan (Opsional)', 'Uang buku')
  // Refuses one withdrawal only. The second press then sends the same amount and note without
  // anything being typed again.
  answerOnce('post', '/cooperative/savings/anggota-anggota-sukarela/transactions', {
    status: 409,
    body: { message: 'Kas ditutup.' },
  })
  await press('Tarik Sekarang')
  await screen.findByText('Kas ditutup.')
  await press('Tarik Sekarang')
  // The history puts a space after the sign and the passbook does not, so this text and the one
  // looked for below cannot be mistaken for each other.
  await screen.findByText('- Rp 12.345')

  await user.click(screen.getAllByTitle('Pratinjau Rekap Buku Tabungan')[0]!)
  const book = within(await screen.findByRole('dialog', { name: 'Buku Tabungan Anggota' }))
  // Stays within the row of this withdrawal, so that the note and the correction button are surely
  // its own.
  const taken = within((await book.findByText('-Rp 12.345')).closest('tr')!)
  taken.getByText('Uang buku')
  await user.click(taken.getByText('Koreksi'))
  await fillIn('Alasan Koreksi', 'Salah anggota')
  await press('Buat Jurnal Balik')
  await book.findByText('[KOREKSI/REVERSAL] Salah anggota')
  book.getByText('Jurnal Balik')
  // Just the withdrawal is marked as corrected. The entry that reverses it bears its own label.
  expect(book.getAllByText('Dikoreksi')).toHaveLength(1)
})

test("a period's cash recap adds up, on paper and as a spreadsheet", async () => {
  await signIn(TREASURER)
  const [start, end] = [`${getCurrentMonth()}-01`, getTenantToday()]
  // Read for the same days as the recap, from the first of the month to today, to have figures
  // that do not come from the sheet.
  const movements = await savingsApi.movements(start, end)
  const { deposits, withdrawals } = totalsOf(movements)
  const downloads = catchDownloads()
  visit('/cooperative/savings')
  await press('Rekap Mutasi Kas')
  await press('Ekspor Excel')
  await screen.findByText('Rekap mutasi kas berhasil diunduh.')
  const { rows } = await readSheet(downloads[0]!.file)
  const total = rows.findIndex((row) => row.includes('TOTAL'))
  // Adds the cells above the TOTAL row and passes over those that are not numbers, such as
  // headings. The sheet is thus added up afresh and its own total is not relied on.
  const sumAt = (column: number) =>
    rows.slice(0, total).reduce((sum, row) => sum + (typeof row[column] === 'number' ? row[column] : 0), 0)
  expect([sumAt(6), sumAt(7)]).toEqual([deposits, withdrawals])
  // The row right above TOTAL must be the last movement, which shows that none is cut off at the
  // end.
  expect(rows[total - 1]!.slice(2, 4)).toEqual([movements.at(-1)!.memberNo, movements.at(-1)!.memberName])
  withoutPictures()
  await press('Cetak PDF')
  await screen.findByText(`+${formatRupiahRounded(deposits)}`)
})

test('a member sees their own accounts and no counter; who is none is told so', async () => {
  await openApp('/cooperative/savings', 'anggota@sekolah.test')
  await screen.findByText('Riwayat: Joko Widianto (Simpanan Sukarela)')
  // The pattern takes Setor only as a whole text, besides the two longer button names, so that
  // none of the counter's buttons slips through.
  expect(screen.queryByText(/Tarik Saldo|Setor Tunai|^Setor$/)).toBeNull()
  await openApp('/cooperative/savings', 'bpbk@sekolah.test')
  await screen.findByText('Anda belum terdaftar sebagai anggota koperasi')
})

test('long texts on paper push the rest down and stay in their columns', async () => {
  await signIn(TREASURER)
  const memberName = 'Raden Mas Muhammad Abdurrahman Wirakusumah Notonegoro'
  // The slip's number is made of the last eight characters of the id in capitals: abqrstuvwx gives
  // SLP-QRSTUVWX.
  const slip = {
    id: 'abqrstuvwx',
    date: '',
    type: 'DEPOSIT',
    amount: 20_000,
    newBalance: 1,
    savingType: 'WAJIB',
    memberNo: '1',
  } as const
  // The note is repeated to 180 characters and the name is long too, so both have to run over
  // several lines.
  const long = await readPdf(
    await savingSlipPdf({ ...slip, memberName, description: 'titipan arisan '.repeat(12) }, 'Nining'),
  )
  // Takes the last piece of text that matches, which is the lowest line of a wrapped text, as y
  // grows down the page. The closing balance must stand clear below the final line of the note.
  const yOf = (start: RegExp) => long.texts.findLast(({ text }) => start.test(text))!.y
  expect(long.pages).toBe(1)
  expect(long.all).toContain('SLP-QRSTUVWX')
  expect(yOf(/NOTONEGORO/)).toBeGreaterThan(yOf(/^Nama/))
  expect(yOf(/^SALDO AKHIR/)).toBeGreaterThan(yOf(/arisan/) + 8)

  withoutPictures()
  const downloads = catchDownloads()
  // With no window to open, the statement arrives as a download, where it can be read.
  vi.spyOn(window, 'open').mockReturnValue(null)
  await printSavingMutationPdf({
    ...(await savingsApi.get('anggota-guru-pokok')),
    member: { name: memberName, memberNo: '1' },
  })
  const statement = await readPdf(downloads[0]!.file)
  expect(statement.all).toContain('SETORAN (+)')
  // Picks the bold lines at the left edge of the name's column. More than one proves that the name
  // wraps, and joined they must give all of it, with no word lost or pushed elsewhere.
  const signed = statement.texts.filter(({ x, bold }) => Math.round(x) === 15 && bold)
  expect(signed.length).toBeGreaterThan(1)
  expect(signed.map(({ text }) => text).join(' ')).toBe(memberName.toUpperCase())

  // A phone's browser prints no PDF from inside a page.
  await printSavingSlipThermal({ ...slip, memberName }, 'Nining')
  expect(downloads.at(-1)!.name).toBe('SLP-QRSTUVWX.pdf')
})
