/*
 * Runs the cooperative's screens and its till store against an answering test server, one story
 * per test, mostly from sign-in to the stock, request body or receipt that results. Some tests
 * drive the store and API directly with changeBasket, holdBasket and checkout; others open a page
 * and type, press or scan like a cashier. The server's next answer can be delayed, replaced or
 * lost through answerOnce, which has to be set before the step that sends the request. Results are
 * read back through the APIs, the basket store or the recorded requests, so a message on the
 * screen is seldom the sole proof.
 */
import { screen, waitFor } from '@testing-library/react'
import { signIn, visit, answerOnce, openApp, requests } from '@tests/app'
import { catchDownloads } from '@tests/files'
import {
  atReaderSpeed,
  user,
  answer,
  choose,
  fillIn,
  gone,
  onPhone,
  press,
  pressLabel,
  row,
  rowAction,
} from '@tests/screen'
import { expect, onTestFinished, test, vi } from 'vitest'

import { billApi } from '@/cooperative/bills/api'
import type { PpobService } from '@/cooperative/bills/rules'
import { memberApi } from '@/cooperative/members/api'
import { productApi } from '@/cooperative/products/api'
import { formatLedgerRupiah, sumBy } from '@/cooperative/rules'
import { voucherApi } from '@/cooperative/vouchers/api'
import { dataChanged } from '@/core/cache'
import { onRecordedBefore } from '@/core/client'
import { useAuthStore } from '@/core/session'
import { readSheet } from '@/core/sheets'
import { recall, remember } from '@/core/storage'
import { getTenantToday } from '@/core/time'

import { checkout } from './api'
import { changeBasket, dropHeldCart, holdBasket, useTill } from './state'
import { updateQty } from './usePosState'

const manager = 'toko@sekolah.test'
/**
 * Gives the bodies in the order of sending, and requests that were refused or whose answer was
 * lost count as well. An index into the list therefore counts attempts, not sales.
 */
const sent = (method: string, path: string) => requests(method, `/cooperative/${path}`).map(({ body }) => body)
/**
 * Reads the products anew at each call, so it tells what the server has booked and not what a page
 * still shows.
 */
const stockOf = async (id: string) => (await productApi.list()).find((product) => product.id === id)!.stock
const valueAt = (label: string) => screen.getByLabelText<HTMLInputElement>(label).value

test('a held cart waits on the device, for its own cashier alone', async () => {
  await signIn(manager)
  const [product] = await productApi.list()
  changeBasket({ cart: [{ ...product!, qty: 2 }] })
  holdBasket()
  await signIn('koperasi@sekolah.test')
  // The manager's cart must be out of the store as soon as another cashier signs in, and come back
  // with the manager.
  expect(useTill.getState().heldCarts).toEqual([])
  await signIn(manager)
  expect(useTill.getState().heldCarts).toMatchObject([{ cart: [{ id: product!.id, qty: 2 }] }])

  // Another tab has been paid for it, and holds the next customer's.
  const key = `kelvora_held_carts_${useAuthStore.getState().user!.id}`
  // The list is overwritten with a cart numbered 2, as if another tab had dropped cart 1 and held
  // its own. A browser sends the storage event to other tabs and not to the one that wrote, so the
  // test dispatches it by hand.
  remember(key, [{ ...useTill.getState().heldCarts[0]!, id: 2 }])
  dispatchEvent(new StorageEvent('storage', { key }))
  changeBasket({ cart: [{ ...product!, qty: 1 }] })
  holdBasket()
  // The new cart joins what the other tab has stored: it takes number 3 after the 2, and the paid
  // cart 1 does not come back from this tab's memory.
  expect(recall(key)).toMatchObject([{ id: 2 }, { id: 3 }])
  for (const id of [2, 3]) dropHeldCart(id)
})

test('who puts everything back leaves no voucher to the next customer, and may close the page', async () => {
  await signIn(manager)
  // dispatchEvent returns false when a listener has called preventDefault on a cancelable event.
  // False thus means that the page would ask before closing, and true that nothing holds it.
  const mayClose = () => dispatchEvent(new Event('beforeunload', { cancelable: true }))
  const [[product], voucher] = [await productApi.list(), await voucherApi.check({ code: 'HEMAT5' })]
  changeBasket({ cart: [{ ...product!, qty: 2 }], appliedVoucher: voucher, voucherCode: 'HEMAT5' })
  // Going from 2 pieces to 1 leaves a line in the cart, so the voucher stays. At 0 the cart is
  // empty, and updateQty clears the voucher and its code in the same change.
  updateQty(product!, 1)
  expect([useTill.getState().basket.appliedVoucher, mayClose()]).toEqual([voucher, false])
  updateQty(product!, 0)
  expect(mayClose()).toBe(true)
  expect(useTill.getState().basket).toMatchObject({ appliedVoucher: null, voucherCode: '' })
})

test('the next customer may buy the same after a sale whose answer was lost', async () => {
  await signIn(manager)
  const product = (await productApi.list()).find(({ id }) => id === 'srg-001')!
  const sell = () =>
    checkout({ items: [{ productId: product.id, quantity: 1 }], paymentMethod: 'CASH', cashAmount: 100_000 })
  changeBasket({ cart: [{ ...product, qty: 1 }] })
  // With isLost the sale is booked, but the caller gets an error in place of the answer. The stock
  // counts below rest on this.
  answerOnce('post', '/cooperative/toko/checkout', { isLost: true })
  await expect(sell()).rejects.toThrow('Jawaban server tidak diterima')
  await sell()
  // Two calls have taken one piece: the second repeats the unanswered sale and is not booked
  // again.
  expect(await stockOf(product.id)).toBe(product.stock - 1)
  answerOnce('post', '/cooperative/toko/checkout', { isLost: true })
  await expect(sell()).rejects.toThrow('Jawaban server tidak diterima')
  // Emptying the cart marks the end of that customer, so the same items sold next are a new sale
  // and no retry.
  changeBasket({ cart: [] })
  await sell()
  // Counted from the start: 1 piece for the lost sale and its retry, 1 for the second lost sale, 1
  // for the sale after the cart was emptied.
  expect(await stockOf(product.id)).toBe(product.stock - 3)

  // While the first one's cart is held, the cashier says that it is another.
  const ask = vi.fn<() => Promise<boolean>>().mockResolvedValue(true)
  // onRecordedBefore hands back what undoes the registration, and onTestFinished runs it even when
  // an expectation fails, so the mock does not answer for later tests.
  onTestFinished(onRecordedBefore(ask))
  changeBasket({ cart: [{ ...product, qty: 1 }] })
  answerOnce('post', '/cooperative/toko/checkout', { isLost: true })
  await expect(sell()).rejects.toThrow('Jawaban server tidak diterima')
  holdBasket()
  changeBasket({ cart: [{ ...product, qty: 2 }] })
  // Emptying a basket does not settle the matter here, because the cart of the unanswered sale is
  // still held. The cashier has to be asked.
  changeBasket({ cart: [] })
  await sell()
  expect(ask).toHaveBeenCalledOnce()
  // Two more pieces than before: one for the lost sale, one for the sale that the cashier declared
  // to be another. Without the question, the second might pass for a retry and the count would
  // stop at 4.
  expect(await stockOf(product.id)).toBe(product.stock - 5)
  dropHeldCart(1)
})

test('the change and who has sold stand on the receipt, which its sale need not tell', async () => {
  await signIn(manager)
  answerOnce('get', '/cooperative/toko', { delay: 300 }) // the first code is scanned before the products are there
  visit('/cooperative/pos')
  await fillIn('Cari Produk', 'srg-001{Enter}')
  await screen.findByLabelText('Hapus Item')
  await press(/^Bayar Sekarang/)
  // The answer carries an id and a total, but neither change nor cashier. The till has to work out
  // 20.000 - 15.000 = 5.000 itself and take the cashier's name from the session.
  answerOnce('post', '/cooperative/toko/checkout', { body: { success: true, data: { id: 'struk-1', total: 15_000 } } })
  await fillIn('Tunai Diterima', '20000{Enter}')
  await screen.findByText('Kembalian Rp 5.000')
  const page = document.implementation.createHTMLDocument()
  // The receipt is written into a detached document in place of a new window, where its text can
  // be read.
  vi.spyOn(window, 'open').mockReturnValue({ document: page, addEventListener: () => {} } as unknown as Window)
  await press('Cetak Struk')
  await waitFor(() => expect(page.body.textContent).toContain('Kasir   : Yanti Rosmiati'))
})

test('a store that answers with the bare record has sold, too', async () => {
  await signIn(manager)
  // The record's fields stand at the top level of the body, without the data envelope that the
  // test above uses. The amounts come as strings and must leave the API as numbers.
  const bare = (record: object) => ({ body: { success: undefined, ...record } })
  answerOnce('get', '/cooperative/toko/vouchers/check', bare({ id: 'v', code: 'HEMAT5', discount: '5000' }))
  expect(await voucherApi.check({ code: 'HEMAT5' })).toMatchObject({ discount: 5000 })
  answerOnce('post', '/cooperative/toko/checkout', bare({ id: 'struk-1', total: '15000' }))
  const items = [{ productId: 'srg-001', quantity: 1 }]
  expect(await checkout({ items, paymentMethod: 'CASH', cashAmount: 20_000 })).toMatchObject({
    id: 'struk-1',
    total: 15_000,
  })
})

test('a sale changed after a lost answer is not booked beside it unseen', async () => {
  await openApp('/cooperative/pos', manager)
  await fillIn('Cari Produk', 'srg-001{Enter}')
  await screen.findByLabelText('Hapus Item')
  await press(/^Bayar Sekarang/)
  answerOnce('post', '/cooperative/toko/checkout', { isLost: true })
  await fillIn('Tunai Diterima', '50000{Enter}')
  await screen.findByText(/periksa Laporan Penjualan/)
  await fillIn('Tunai Diterima', '100000{Enter}')
  await screen.findByText(/mungkin sudah tercatat/)
  // The attempt with 50.000 is the one request so far. The changed one, with 100.000, was stopped
  // by a warning before it was sent, since the first may already be booked.
  expect(sent('post', 'toko/checkout')).toHaveLength(1)
  // Pressing again with nothing changed is the cashier's consent, and now the sale goes through.
  await press('Proses Pembayaran')
  await screen.findByText('Transaksi berhasil')
})

test('a parked cart is resumed and paid from savings once, through a wrong PIN and a lost answer', async () => {
  await openApp('/cooperative/pos', manager)
  // Nothing of this article may enter the cart; the body compared below lists srg-001 alone.
  await press('Map Plastik Berkancing') // sold out
  await fillIn('Cari Produk', 'srg-999{Enter}')
  await screen.findByText('Barang "srg-999" tidak ditemukan.')
  await fillIn('Cari Produk', 'srg-001{Enter}')
  await fillIn('Cari Anggota', 'KOP-0002{Enter}')
  await screen.findByLabelText('Ganti pembeli')
  await press('Tahan')
  // Something must lie in the new basket, or resuming the held cart would have nothing to
  // overwrite and would not ask.
  await press('Fotokopi')
  await press('Antrean (1)')
  await press('Lanjutkan')
  await answer('Timpa')
  await press('Bayar Sekarang')
  await fillIn('Kode Voucher', 'MERDEKA{Enter}')
  await screen.findByText('Voucher sudah kedaluwarsa.')
  await fillIn('Kode Voucher', 'HEMAT5{Enter}')
  await screen.findByText('Voucher HEMAT5')
  await press('Tabungan')
  await fillIn('PIN Transaksi', '111111{Enter}')
  await screen.findByText('PIN transaksi salah.')

  answerOnce('post', '/cooperative/toko/checkout', { isLost: true })
  // user.type adds to what the field holds. It works because submitCheckout empties the PIN after
  // a refusal; with the six wrong digits still there, the new ones would not count.
  await user.type(screen.getByLabelText('PIN Transaksi'), '907152{Enter}') // without deleting the wrong one
  await screen.findByText(/periksa Laporan Penjualan/)
  // A lost answer is no refusal, so the PIN is kept and one press repeats the same sale.
  await press('Proses Pembayaran')
  await press('Lihat Struk')
  await screen.findByText('Joko Widianto (KOP-0002)')
  screen.getByText('+1 Poin')
  screen.getByText('DISKON VOUCHER (HEMAT5)')
  // Index 2 is the third attempt, after the wrong PIN and the lost answer. The body names the held
  // cart's article and member, and the service from the overwritten basket is absent.
  expect(sent('post', 'toko/checkout')[2]).toEqual({
    items: [{ productId: 'srg-001', quantity: 1 }],
    memberId: 'anggota-anggota',
    voucherCode: 'HEMAT5',
    paymentMethod: 'SAVING',
    pin: '907152',
  })
  expect(await stockOf('srg-001')).toBe(59)

  const opened = vi.spyOn(window, 'open').mockReturnValue(null)
  await press('Kirim WhatsApp')
  // The total is the 15.000 of the article less the voucher's 5.000. No window has to open, as the
  // text is read from the address passed to window.open.
  expect(new URL(opened.mock.calls[0]![0]!).searchParams.get('text')).toContain(
    '*TOTAL: Rp 10.000*\nMetode Bayar: Saldo Tabungan',
  )
})

test("cash goes with the buyer, and the report shows a guest's sale without the officer or points", async () => {
  await openApp('/cooperative/pos', manager)
  const search = await screen.findByLabelText('Cari Produk')
  await waitFor(() => expect(document.activeElement).toBe(search))
  await press('Topi Sekolah')
  await press('Dasi Abu-abu')
  await pressLabel('Tambah Dasi Abu-abu')
  // The second line is removed, both of its pieces at once, which leaves one cap for 22.000. The
  // 20.000 offered below is thus too little.
  await user.click(screen.getAllByLabelText('Hapus Item')[1]!)
  await fillIn('Cari Anggota', 'KOP-0002{Enter}')
  await screen.findByLabelText('Ganti pembeli')
  await press('Bayar Sekarang')
  await fillIn('Tunai Diterima', '20.000{Enter}')
  await screen.findByText(/kurang dari total/)
  await user.click(screen.getAllByLabelText('Ganti pembeli')[1]!)
  // Removing the member turns the served customer from an id into 'guest', and usePosState resets
  // the payment on any such change. Cash counted for one buyer must not stand for the next.
  expect(valueAt('Tunai Diterima')).toBe('')
  await press('Rp 100.000')
  await user.keyboard('{Escape}')
  await pressLabel('Hapus Item')
  await press('Topi Sekolah')
  await press('Bayar Sekarang')
  // Here it was the emptied cart that ended the customer: the 100.000 is gone although a guest is
  // served before and after.
  expect(valueAt('Tunai Diterima')).toBe('')
  await press('Rp 50.000')
  await press('Proses Pembayaran')
  // 50.000 - 22.000 for the cap. The pieces removed earlier no longer count.
  await screen.findByText('Kembalian Rp 28.000')
  await press('Transaksi berhasil') // on no button
  // The scanner types into whatever has the focus: here a button.
  await user.keyboard('srg-001{Enter}{F8}')
  await screen.findByLabelText('Tunai Diterima')
  await user.keyboard('{Escape}')
  // Closing a dialog goes through open without an argument, which sends the focus back to the
  // search field for the next scan.
  expect(document.activeElement).toBe(screen.getByLabelText('Cari Produk'))
  await pressLabel('Laporan Penjualan')
  await pressLabel(/^Lihat struk/)
  expect((await screen.findByText('Pembeli:')).nextSibling!.textContent).toBe('Tamu')
  expect(screen.queryByText('Poin Diperoleh:')).toBeNull()
  await user.keyboard('{Escape}')
  await screen.findByText('1 Struk')
  await choose('Metode pembayaran', 'Tabungan')
  await screen.findByText('0 Struk')
})

test('a code scanned into a quantity or during the payment is an article, and neither number nor cash', async () => {
  await openApp('/cooperative/pos', manager)
  await press('Topi Sekolah')
  // The returned function puts a gap between keystrokes. A scanner's burst is told from typing by
  // its speed, so each scan below that follows typing needs the gap first.
  const pause = atReaderSpeed()
  screen.getByLabelText('Jumlah Topi Sekolah').focus()
  await user.keyboard('2') // in place of the 1
  pause()
  await user.keyboard('atk-003{Enter}')
  const bought = () => useTill.getState().basket.cart.map(({ id, qty }) => `${id} ${qty}`)
  // The code was typed into the quantity field, yet the cap keeps its 2 and the scanned article
  // has a line of its own: takeScanned takes the typed code back before it adds the article.
  expect(bought()).toEqual(['srg-002 2', 'atk-003 1'])
  await press('Antrean (0)')
  await screen.findByText('Tidak ada antrean yang sedang ditahan.')
  pause()
  await user.keyboard('atk-003{Enter}')
  await gone('Tidak ada antrean yang sedang ditahan.')
  expect(bought()).toContain('atk-003 2')
  await fillIn('Cari Anggota', '22110099{Enter}') // a student who is no member
  await screen.findByText('Anggota "22110099" tidak ditemukan.')
  pause()
  await user.keyboard('atk-003{Enter}')
  expect(bought()).toContain('atk-003 3')
  await user.keyboard('KOP-0002{Enter}')
  await screen.findByLabelText('Ganti pembeli')
  await press(/^Bayar Sekarang/)
  await fillIn('Kode Voucher', 'HEMAT5{Enter}')
  await pressLabel('Hapus voucher') // and the focus goes with the button
  pause()
  // With its button removed, nothing on the page has the focus, and the code must still reach the
  // cart while the payment dialog is open.
  await user.keyboard('atk-003{Enter}')
  expect(bought()).toContain('atk-003 4')
  await fillIn('Tunai Diterima', '1.000')
  pause() // the cashier reaches for the scanner
  for (const code of ['srg-001', '8991234567890']) await user.keyboard(`${code}{Enter}`)
  await screen.findByText('Barang dengan kode 8991234567890 tidak ditemukan.')
  // One known and one unknown code were scanned into the cash field. Neither leaves a digit: the
  // first becomes an article, the second a message.
  expect(valueAt('Tunai Diterima')).toBe('1.000')
  await user.keyboard('2000')
  // What is typed next replaces the old amount; added to it, the cash would have become far too
  // much.
  expect(valueAt('Tunai Diterima')).toBe('2000')
  expect(bought()).toContain('srg-001 1')
  await press('Tabungan')
  pause()
  await user.keyboard('srg-001{Enter}')
  expect(bought()).toContain('srg-001 2')
  expect(sent('POST', 'toko/checkout')).toEqual([])

  await press('Tunai')
  await press('Uang Pas')
  // The delay keeps the checkout pending long enough for a scan to fall into it. takeScanned then
  // refuses with a message and leaves the cart alone, because a finished sale empties the basket.
  answerOnce('post', '/cooperative/toko/checkout', { delay: 1500 })
  await press('Proses Pembayaran')
  ;(document.activeElement as HTMLElement).blur() // browsers take the focus off what is disabled
  pause()
  await user.keyboard('srg-002{Enter}')
  await screen.findByText(/^Transaksi ini masih diproses/)
  await screen.findByText('Transaksi berhasil')
})

test.for(['mouse', 'touch'])('a code scanned after a search and a press is the next article: %s', async (pointer) => {
  const media = matchMedia
  const isCoarse = (query: string) => pointer === 'touch' && query === '(pointer: coarse)'
  // Just the query for a coarse pointer is answered differently, and for touch alone. Other
  // queries go to the matchMedia saved before the stub, which would otherwise call itself.
  vi.stubGlobal('matchMedia', (query: string) => (isCoarse(query) ? { matches: true } : media(query)))
  await openApp('/cooperative/pos', manager)
  // The basket lives in a store outside the page, so it is emptied before the exact list below is
  // compared.
  changeBasket({ cart: [] })
  await fillIn('Cari Produk', 'topi')
  await press('Topi Sekolah')
  // The search field may still hold 'topi' from before. The code has to count by itself, as the
  // two joined together would match no article.
  await user.keyboard('srg-001{Enter}')
  expect(useTill.getState().basket.cart.map(({ id, qty }) => `${id} ${qty}`)).toEqual(['srg-002 1', 'srg-001 1'])
})

test('beside the cart on a tablet, a scanned article presses no button', async () => {
  onPhone()
  atReaderSpeed()
  await openApp('/cooperative/pos', manager)
  changeBasket({ cart: [] })
  await press('Topi Sekolah')
  await press('Lihat Keranjang (1)')
  // The test's DOM would focus the field even while the cart hides it. With focus made idle, it
  // stays on the plus button, as in a browser.
  screen.getByLabelText('Cari Produk').focus = () => {} // browsers focus nothing hidden
  await pressLabel('Tambah Topi Sekolah')
  await user.keyboard('srg-001{Enter}')
  // The cap has 2 pieces, one from its card and one from the plus button. Had the scanner's Enter
  // pressed that button, there would be 3.
  expect(useTill.getState().basket.cart.map(({ id, qty }) => `${id} ${qty}`)).toEqual(['srg-002 2', 'srg-001 1'])
})

test('a bill that the provider declines is no purchase, and keeps its number', async () => {
  await openApp('/cooperative/ppob', 'guru@sekolah.test')
  await pressLabel(/^Pilih produk Pulsa 25.000/)
  await fillIn('Nomor Tujuan / ID Pelanggan', '08120000{Enter}')
  await answer('Bayar')
  await screen.findByText(/tidak dikenal oleh penyedia/)
  expect(valueAt('Nomor Tujuan / ID Pelanggan')).toBe('08120000')
  await fillIn('Nomor Tujuan / ID Pelanggan', '08121234{Enter}')
  await answer('Bayar')
  // The prompt to choose a product shows that the form was cleared after the accepted bill; the
  // declined one had left the number in place.
  await screen.findByText('Silakan pilih produk terlebih dahulu')
  const [, { id: productId }] = (await billApi.services()) as [PpobService, PpobService]
  // Index 1 is the second attempt, the first being the declined one. The amount is the price
  // asked, 26.500, and not the 25.000 in the product's name.
  expect(sent('post', 'ppob/transaction')[1]).toEqual({ productId, customerNo: '08121234', amount: 26_500 })
})

test('a saved receipt deletes only its own draft, and a retyped supplier is no longer the chosen one', async () => {
  const draft = () => localStorage.getItem('kelvora_coop_purchase_draft')
  async function save() {
    await press('Simpan Barang Masuk')
    await answer('Simpan')
    await screen.findByText('Reset')
  }
  await openApp('/cooperative/products', manager)
  await press('Input Barang Masuk')
  await screen.findByText('Muat Draft')
  await press('Pensil 2B')
  await choose('Supplier Terdaftar', 'CV Sinar Ilmu')
  // Typing over the name must undo the choice from the list. Otherwise the receipt would still be
  // booked to the registered supplier.
  await fillIn('Nama Supplier', 'Warung Sebelah')
  await press('Manajemen Stok')
  await answer('Lanjut mengisi')
  await press('Simpan Draft')

  await press('Manajemen Stok')
  await screen.findByText(/^Stok menipis/)
  await press('Dasi Abu-abu')
  await press('Beli Barang Ini')
  await save()
  // This receipt began from a product and not from the draft, so saving it must leave the draft on
  // the device.
  expect(draft()).not.toBeNull()

  await press('Input Barang Masuk')
  await press('Muat Draft')
  await save()
  expect(draft()).toBeNull()
  const usual = { paymentMethod: 'CASH', shippingFee: 0 }
  // The receipts stand in the order of saving, the direct one first. toEqual would fail on a
  // leftover supplier id in the second.
  expect(sent('post', 'toko/stock-in')).toEqual([
    { ...usual, supplier: 'Supplier Umum', items: [{ productId: 'srg-001', quantity: 1, costPrice: 11_000 }] },
    { ...usual, supplier: 'Warung Sebelah', items: [{ productId: 'atk-004', quantity: 1, costPrice: 2200 }] },
  ])
})

test('a typed count outlives a sale, an emptied one is refused, and a service needs no stock', async () => {
  await openApp('/cooperative/products', manager)
  await rowAction('Dasi Abu-abu', 'Opname')
  const field = await screen.findByLabelText('Jumlah Stok Fisik Baru')
  await waitFor(() => expect(document.activeElement).toBe(field))
  await user.keyboard('57')
  expect(valueAt('Jumlah Stok Fisik Baru')).toBe('57')
  // fillIn empties the field before Enter is sent. An empty count must be refused and not read as
  // zero, which would write off the whole stock.
  await fillIn('Jumlah Stok Fisik Baru', '{Enter}')
  await screen.findByText('Jumlah stok harus berupa angka')
  await fillIn('Jumlah Stok Fisik Baru', '40')
  await checkout({
    items: [{ productId: 'srg-001', quantity: 1 }],
    paymentMethod: 'CASH',
    cashAmount: 15_000,
  })
  // Awaited so that the sale's new stock has reached the page while the dialog is open with 40
  // typed in.
  await dataChanged('coop-products')
  await press('Simpan Penyesuaian')
  await gone('Simpan Penyesuaian')
  // The count is absolute: it is neither overwritten by the fresh stock nor lowered to 39 by the
  // sale made meanwhile.
  expect(await stockOf('srg-001')).toBe(40)

  await pressLabel('Tambah Produk')
  await fillIn('Nama Barang', 'Antar Pesanan')
  await fillIn('Kode Barang', 'JSA-009')
  await choose('Kategori', 'Jasa')
  await fillIn('Harga Modal (Rp)', '0')
  await fillIn('Harga Jual (Rp)', '2.000')
  await press('Simpan')
  await screen.findByText('Stok wajib diisi')
  // With stock keeping switched off, the required stock field no longer blocks saving, and the
  // request carries zeros.
  await pressLabel('Catat stok')
  await press('Simpan')
  await screen.findByText('Antar Pesanan')
  expect(sent('post', 'toko')).toMatchObject([{ price: 2000, useStock: false, stock: 0, minStock: 0, weight: 0 }])
})

test('a shopper is told of a failed read, and is offered no back office', async () => {
  await signIn('siswa@sekolah.test')
  // Only the first read fails, so the retry button must bring the list without a reload.
  answerOnce('get', '/cooperative/toko', { status: 403 })
  visit('/cooperative/products')
  await press('Coba lagi')
  ;(await row('Dasi Abu-abu')).getByText('Rp 15.000')
  expect(screen.queryByText(/^Modal:|^Ubah$|Manajemen Stok/)).toBeNull()
})

test('the valuation is saved with its total, and the stock report finds what runs out and names its signers', async () => {
  const downloads = catchDownloads()
  await openApp('/cooperative/inventory-report', 'koperasi@sekolah.test')
  await press('Nilai Persediaan')
  await screen.findByText('TOTAL')
  await press('Ekspor Excel')
  await screen.findByText('Laporan nilai persediaan berhasil diekspor')
  const { name, file } = downloads[0]!
  const rows = await readSheet(new File([file], name))
  expect(name).toBe(`Laporan_Nilai_Persediaan_${getTenantToday()}.xlsx`)
  // The expected total is worked out here from the products, stock times cost price, and must be
  // found among the cells of the saved sheet.
  expect(JSON.stringify(rows)).toContain(
    String(sumBy(await productApi.list(), ({ stock, costPrice }) => stock * costPrice)),
  )

  await press('Stok Barang')
  await row('Air Mineral 600 ml')
  await press('Stok Rendah/Habis')
  await gone('Air Mineral 600 ml')
  const low = await row('Map Plastik Berkancing')
  const { price, costPrice } = (await productApi.list()).find(({ name }) => name === 'Map Plastik Berkancing')!
  // The amounts in the row are cost price, selling price and stock value. The last is 0 because
  // none of this article is left.
  expect(low.getAllByText(/^Rp /).map(({ textContent }) => textContent)).toEqual(
    [costPrice, price, 0].map(formatLedgerRupiah),
  )

  await press('Cetak')
  const chairman = await screen.findByText('Drs. Wahyu Nugroho')
  expect(chairman.closest('.print-sheet')!.textContent).toMatch(
    /Ketua Koperasi,Drs\. Wahyu Nugroho.*Bendahara Koperasi,Nining Suryaningsih.*Kepala Sekolah,Dr\. H\. Bambang/,
  )
})

test("a member exchanges points for a voucher of their own, and is told that a receipt's id is copied only when it is", async () => {
  await openApp('/cooperative/vouchers', 'guru@sekolah.test')
  const [chip] = await screen.findAllByTitle('Salin ID Struk')
  // The clipboard refuses once, and the second click reaches the real method again.
  vi.spyOn(navigator.clipboard, 'writeText').mockRejectedValueOnce(new Error('denied'))
  await user.click(chip!)
  await user.click(screen.getAllByText('Tukar Poin Sekarang')[1]!)
  await screen.findByText(/^POIN-/)
  expect(await voucherApi.own()).toMatchObject([{ discount: 6000 }])
  // Looked for after the exchange has been awaited, so that a message wrongly shown for the first
  // click would have had time to appear.
  expect(screen.queryByText('ID Struk disalin!')).toBeNull()
  await user.click(chip!)
  await screen.findByText('ID Struk disalin!')

  const [[voucher], member] = [await voucherApi.own(), await memberApi.me()]
  await useAuthStore.getState().loginAction(manager, 'rahasia')
  visit('/cooperative/pos')
  await press('Topi Sekolah')
  // The voucher belongs to this member, so the buyer is chosen before the code is entered.
  // setSelectedMember would drop it for anybody else.
  await fillIn('Cari Anggota', `${member!.memberNo}{Enter}`)
  await screen.findByLabelText('Ganti pembeli')
  await press('Bayar Sekarang')
  await fillIn('Kode Voucher', `${voucher!.code}{Enter}`)
  await screen.findByText(`Voucher ${voucher!.code}`)
})
