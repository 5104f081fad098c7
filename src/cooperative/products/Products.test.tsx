/*
 * Drives the cooperative's pages as a user would and checks what reached the screen, the requests,
 * the stock and the books. Stock and ledger are watched by difference: a first reading is taken
 * before the user acts, and the returned function tells what has changed since. Several tests type
 * at the speed of a barcode reader, to tell a scanned code from a typed number. Replies set with
 * answerOnce stand in for the server where a test needs a failure or an unusual record.
 */
import { screen, waitFor } from '@testing-library/react'
import { answerOnce, openApp, requests, signIn, visit } from '@tests/app'
import { atReaderSpeed, answer, choose, fillIn, gone, press, pressLabel, row, rowAction, user } from '@tests/screen'
import { expect, test } from 'vitest'

import { watchLedger } from '@/cooperative/accounting/fixtures'
import { supplierApi } from '@/cooperative/purchases/api'
import { voucherApi } from '@/cooperative/vouchers/api'

import { productApi, productCategoryApi } from './api'

const CHAIR = 'ketuakoperasi@sekolah.test'

/**
 * The first reading is taken at once, so this must be awaited before anything moves stock. The
 * function it returns can be called repeatedly and compares with that first reading each time.
 */
async function watchStock() {
  const read = async () => new Map((await productApi.list()).map(({ id, stock }) => [id, stock]))
  const before = await read()
  // Unchanged products are dropped, so an empty object means that nothing moved. A product added
  // since the first reading gives NaN, which the filter drops as well, and a deleted one is not in
  // the second reading: neither shows up here.
  return async () =>
    Object.fromEntries(
      Array.from(await read(), ([id, stock]) => [id, stock - before.get(id)!] as const).filter(([, units]) => units),
    )
}

// The test begins with a draft already there, hence the button to resume. Only after that draft is
// thrown away does the button to start a count appear.
test('a dropped count changes nothing; one of two products corrects both, and the books by their cost', async () => {
  await signIn(CHAIR)
  const [moved, counted] = [await watchLedger(), await watchStock()]
  visit('/cooperative/products')
  await press('Stock Opname')
  await press('Lanjutkan Opname')
  await press('Batalkan')
  await answer('Buang Hitungan')
  await press('Mulai Opname')
  // 57 is 3 below the recorded stock of SRG-001 and 98 is 2 above that of ATK-004, so one count
  // holds both a loss and a gain.
  for (const [code, units] of [
    ['SRG-001', 57],
    ['ATK-004', 98],
  ] as const) {
    await fillIn('Barang yang Dihitung', `${code}{Enter}`)
    await fillIn('Hitungan Fisik', `${units}{Enter}`)
    // Waits until the counted product is listed before the next code is entered.
    await row(code)
  }
  // Neither the dropped count nor the entries of the new one may touch stock or books before the
  // count is finished.
  expect([await moved(), await counted()]).toEqual([{}, {}])
  await press('Selesaikan Opname')
  await answer('Selesaikan')
  // Finishing is asynchronous; the button's disappearance shows that it is done and the figures
  // can be read.
  await gone('Selesaikan Opname')
  expect(await counted()).toEqual({ 'srg-001': -3, 'atk-004': 2 })
  // 3 lost at 11,000 make 33,000 and 2 found at 2,200 make 4,400, which leaves a net loss of
  // 28,600.
  const lost = 3 * 11_000 - 2 * 2200
  // The gain is set off against the loss: 1030 falls by 28,600 and 5090 rises by as much, so the
  // changes add up to zero.
  expect(await moved()).toEqual({ 1030: -lost, 5090: lost })
})

// After a product is chosen the next field wants a number, and a second code could land in it.
test('a code scanned twice is not taken for the count', async () => {
  await openApp('/cooperative/products', CHAIR)
  await press('Stock Opname')
  await press('Lanjutkan Opname')
  const pause = atReaderSpeed()
  await fillIn('Barang yang Dihitung', 'SRG-999{Enter}')
  await user.keyboard('SRG-001{Enter}')
  pause()
  // This code consists of digits alone and could pass for a quantity. The message that the product
  // was not found shows that it was looked up instead.
  await user.keyboard('89912345{Enter}')
  await screen.findByText('Barang tidak ditemukan')
  await fillIn('Hitungan Fisik', '57{Enter}')
  await row('SRG-001')
  // A single request, with the typed 57 and the right product: none of the scans was sent as a
  // count.
  expect(requests('put').map(({ body }) => body)).toEqual([{ productId: 'srg-001', physicalStock: 57 }])
})

// Goes through the product form, the stock adjustment and a purchase line in turn, as each has a
// number field that a scan could spoil.
test('a code scanned while an article is changed, adjusted or bought is no number of it', async () => {
  await openApp('/cooperative/products', CHAIR)
  const pause = atReaderSpeed()
  // Types 40, scans a code into the same field and expects the 40 to survive with a message. A
  // number typed next must then replace it.
  async function typeThenScan(field: string) {
    await fillIn(field, '40')
    pause()
    await user.keyboard('8991234567890{Enter}')
    await screen.findByText(/^Yang dipindai adalah kode barang/)
    const input = screen.getByLabelText<HTMLInputElement>(field)
    expect(input.value).toBe('40')
    pause()
    await user.keyboard('57')
    expect(input.value).toBe('57') // in place of the old number, not behind it
  }
  // A function and not a value, because the field is looked up anew in each form that is opened.
  const findCode = () => screen.findByLabelText<HTMLInputElement>('Kode Barang')
  await pressLabel('Tambah Produk')
  await fillIn('Nama Barang', 'Kertas')
  // In the form for a new product a scan made from the name field belongs in the code field, and
  // the name has to stay as typed.
  pause()
  await user.keyboard('8991234567892{Enter}')
  expect((await findCode()).value).toBe('8991234567892')
  expect(screen.getByLabelText<HTMLInputElement>('Nama Barang').value).toBe('Kertas')
  await press('Batal')
  await rowAction('Dasi Abu-abu', 'Edit')
  await typeThenScan('Harga Jual (Rp)')
  const code = await findCode()
  // With the code field itself in focus a scan is welcome and replaces the code of an existing
  // product.
  await user.click(code)
  pause()
  await user.keyboard('8991234567891{Enter}')
  expect(code.value).toBe('8991234567891') // in place of the old one, not behind it
  await press('Batal')
  await rowAction('Dasi Abu-abu', 'Opname')
  await typeThenScan('Jumlah Stok Fisik Baru')
  await press('Batal')
  await press('Input Barang Masuk')
  await press('Penghapus')
  await user.click(await screen.findByTitle('Ubah jumlah dan harga Penghapus'))
  await typeThenScan('Jumlah (pcs)')
  // Each form was left without saving, so a scanner's Enter that submitted one of them would show
  // up here.
  expect(requests('put')).toEqual([])
})

// The scans are made while the focus is in the invoice number or the shipping cost, and these
// fields must keep exactly what was typed.
test('goods scanned on after the invoice was typed off join the purchase', async () => {
  await openApp('/cooperative/products', CHAIR)
  await press('Input Barang Masuk')
  const pause = atReaderSpeed()
  // Two products that join the purchase, a code that no product has, and one that is already in
  // the purchase. The codes are in lower case and are still found.
  for (const [field, typed, code] of [
    ['No. Faktur', 'INV-77', 'srg-001'],
    ['Ongkos Kirim', '5.000', 'srg-002'],
    ['Ongkos Kirim', '5.000', '8991234567890'],
    ['Ongkos Kirim', '5.000', 'srg-001'],
  ] as const) {
    await fillIn(field, typed)
    pause()
    await user.keyboard(`${code}{Enter}`)
    expect(screen.getByLabelText<HTMLInputElement>(field).value).toBe(typed)
  }
  await screen.findByText('Barang dengan kode 8991234567890 tidak ditemukan.')
  await screen.findByText('Dasi Abu-abu sudah ada di pembelian. Ubah jumlahnya di daftar barang.')
  // 5,000 of this is shipping, which leaves 27,000 for one each of srg-001 and srg-002. Had the
  // repeated scan added another srg-001, the total would be higher.
  await screen.findByText('Total Rp 32.000')
})

// A negative stock is a legitimate state here and must not stop the form from saving other fields.
test('a product of which more was sold than there was can still be changed', async () => {
  await signIn(CHAIR)
  const [product] = await productApi.list()
  const body = { success: true, data: [{ ...product, stock: -2 }] }
  // Both replies carry the same stock of -2, so a second reading of the list within the test does
  // not bring back the stored number.
  for (let reads = 0; reads < 2; reads++) answerOnce('get', '/cooperative/toko', { body })
  visit('/cooperative/products')
  await rowAction(product!.name, 'Edit')
  await fillIn('Harga Jual (Rp)', '4500')
  // The save gets a prepared reply, so what is tested is that the form lets the product through
  // and sends one request.
  answerOnce('put', `/cooperative/toko/${product!.id}`, { body: { success: true } })
  await press('Simpan Perubahan')
  await screen.findByText('Produk berhasil diperbarui')
  expect(requests('put')).toHaveLength(1)
})

// Covers a purchase from picking the goods to its place in the history, with one failed save on
// the way.
test('goods bought on credit cost their shipping, too', async () => {
  await signIn(CHAIR)
  const [moved, bought] = [await watchLedger(), await watchStock()]
  visit('/cooperative/products')
  await press('Input Barang Masuk')
  await press('Pensil 2B')
  await fillIn('Cari produk', 'hapus')
  // The search is debounced, so the list is given time to narrow before a product is pressed.
  await gone('Buku Gambar A3')
  await press('Penghapus')
  await user.keyboard('atk-001{Enter}') // the scanner's Enter does not press it again, and the article joins it
  expect((await screen.findByLabelText<HTMLInputElement>('Cari produk')).value).toBe('')
  await user.click(await screen.findByTitle('Ubah jumlah dan harga Penghapus'))
  await fillIn('Jumlah (pcs)', '12')
  await press('Terapkan')
  await user.keyboard('atk-001{Enter}') // onto the line's button
  await screen.findByText(/^Buku Tulis 38 Lembar sudah ada di pembelian/)
  await choose('Pembayaran', 'Tempo (kredit)')
  await fillIn('Ongkos Kirim', '5.000')
  await screen.findByText('Total Rp 22.200')
  // The delay keeps the first save running while the user tries to leave the tab, and the error
  // then makes a second save necessary. The purchase must survive both.
  answerOnce('post', '/cooperative/toko/stock-in', { status: 500, delay: 500 })
  await press('Simpan Barang Masuk')
  await answer('Simpan')
  await press('Katalog Barang') // the save may yet fail
  await answer('Lanjut mengisi')
  await press('Simpan Barang Masuk')
  await answer('Simpan')
  // The goods arrive once in spite of two attempts to save: 12 of the changed line and 1 of each
  // other product.
  await waitFor(async () => expect(await bought()).toEqual({ 'atk-001': 1, 'atk-004': 1, 'atk-005': 12 }))
  // 22,200 in total less 5,000 shipping leaves 17,200 for the goods. 1030 takes the goods and 5010
  // the shipping, while 2090 carries the whole 22,200 with the opposite sign, so the three add up
  // to zero.
  expect(await moved()).toEqual({ 1030: 17_200, 2090: -22_200, 5010: 5000 })
  await user.click((await screen.findAllByText(/^Supplier: Supplier Umum/))[0]!)
  await screen.findByText('Rp 12.000')
  await screen.findAllByText('Supplier: Grosir Berkah Pangan')
  await fillIn('Supplier', 'Konveksi')
  await gone('Supplier: Grosir Berkah Pangan')
  // getAllByText throws when nothing matches, so the call is a check in itself.
  screen.getAllByText('Supplier: Konveksi Maju Bersama')
})

// Works on several categories at once, so that a change applied to the wrong row would be noticed.
test('a category is renamed, and another deleted, among several', async () => {
  await openApp('/cooperative/products', CHAIR)
  const before = await productCategoryApi.list()
  await press('Kategori Barang')
  await pressLabel('Tambah Kategori')
  await fillIn('Nama Kategori', 'Titipan')
  await press('Simpan')
  await row('Titipan')
  // The form must be closed before the next row is used.
  await gone('Simpan')
  await rowAction('Minuman', 'Edit Kategori')
  await fillIn('Nama Kategori', 'Minuman Dingin')
  await press('Simpan Perubahan')
  await row('Minuman Dingin')
  await rowAction('Titipan', 'Hapus Kategori')
  await answer('Hapus')
  await gone('Titipan')
  // Compares the whole list: the renamed category keeps its other fields and its place, the added
  // one is gone again, and the rest is untouched.
  expect(await productCategoryApi.list()).toEqual(
    before.map((one) => (one.name === 'Minuman' ? { ...one, name: 'Minuman Dingin' } : one)),
  )
})

// Does the same check on three pages, for products, suppliers and vouchers: the action hits the
// named row and leaves its neighbours alone.
test('what is taken out of use or deleted is that one', async () => {
  await openApp('/cooperative/products', CHAIR)
  const goods = await productApi.list()
  await rowAction('Biskuit Kelapa', 'Hapus')
  await answer('Hapus')
  await gone('Biskuit Kelapa')
  expect(await productApi.list()).toEqual(goods.filter(({ name }) => name !== 'Biskuit Kelapa'))

  visit('/cooperative/suppliers')
  await pressLabel('Nonaktifkan supplier Konveksi Maju Bersama')
  await answer('Nonaktifkan')
  // Switched off and on again, so this supplier has to be among the active ones at the end, while
  // the next one stays off.
  await pressLabel('Aktifkan supplier Konveksi Maju Bersama')
  await screen.findByLabelText('Nonaktifkan supplier Konveksi Maju Bersama')
  await pressLabel('Nonaktifkan supplier Grosir Berkah Pangan')
  await answer('Nonaktifkan')
  await screen.findByLabelText('Aktifkan supplier Grosir Berkah Pangan')
  const active = (await supplierApi.list()).filter(({ isActive }) => isActive)
  expect(active.map(({ id }) => id)).toEqual(['sinar-ilmu', 'konveksi-maju'])

  visit('/cooperative/vouchers')
  await pressLabel('Tambah Voucher')
  await fillIn('Kode Voucher', 'PRAMUKA')
  await fillIn('Nominal Diskon', '7.500')
  await fillIn('Keterangan', 'Hari Pramuka')
  await press('Simpan')
  await row('PRAMUKA')
  await pressLabel('Hapus voucher SEMESTERBARU')
  await answer('Hapus')
  await gone('SEMESTERBARU')
  const left = (await voucherApi.list()).map(({ code, discount, description }) => [code, discount, description])
  // The amount typed as 7.500 must be stored as the number 7500, with the dot read as a thousands
  // separator.
  expect(left).toContainEqual(['PRAMUKA', 7500, 'Hari Pramuka'])
  // arrayContaining lets further codes pass, such as the new PRAMUKA. That the deleted voucher has
  // left the screen is what the wait before it checks.
  expect(left.map(([code]) => code)).toEqual(expect.arrayContaining(['MERDEKA', 'HEMAT5']))
})
