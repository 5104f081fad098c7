/*
 * Keeps the product catalogue, by form and by spreadsheet. Both ways end in save, which checks
 * category and code, stores the product through moveStock and then books the change in stock
 * value, so the shelves and the journal move together. After creation a product's stock can't be
 * set through here; only deletion clears it. Readers without access to stock figures get the list
 * without cost prices.
 */
import { UNITS } from '../../../src/cooperative/products/rules.ts'
import { may, signedIn } from '../../engine/access.ts'
import { action, found, Refusal, type Call, type Family } from '../../engine/action.ts'
import { is, readBody, required, texts } from '../../engine/body.ts'
import { workbook } from '../../engine/files.ts'
import { isSameName } from '../../engine/resource.ts'
import { importSheet } from '../../engine/sheet.ts'
import type { Records } from '../../engine/store.ts'
import { ACCOUNTS } from '../chart.ts'
import { productKeepers, stockReaders } from './access.ts'
import { announcing, whole } from './common.ts'
import { bookOpeningStock, bookStockChange, correctStock, moveStock, valueOf, type Product } from './stock.ts'

const kind = 'cooperative/products'
const path = 'cooperative/toko'

/**
 * A new product starts from these values, so whatever the form or sheet leaves out or sends as
 * null is still filled.
 */
export const blankProduct: Omit<Product, 'id'> = {
  code: '',
  name: '',
  category: '',
  unit: 'pcs',
  price: 0,
  costPrice: 0,
  stock: 0,
  minStock: 0,
  useStock: true,
  imageUrl: '',
  weight: 0,
  discount: 0,
  productType: 'Default',
}

const fields = {
  code: required(is.text, 'Kode barang wajib diisi'),
  name: required(is.text, 'Nama barang wajib diisi'),
  category: required(is.text, 'Kategori wajib diisi'),
  price: required(whole('Harga jual'), 'Harga jual wajib diisi'),
  costPrice: whole('Harga modal'),
  stock: whole('Stok'),
  minStock: whole('Stok minimum'),
  weight: is.number,
  discount: is.number,
  useStock: is.flag,
  unit: is.oneOf(...UNITS),
  ...texts('imageUrl', 'productType'),
}

/**
 * With numeric on, digits compare as numbers, so "Buku 2" comes before "Buku 10".
 */
const names = new Intl.Collator('id', { numeric: true })
export const allProducts = (records: Records) => records.find(kind).sort((a, b) => names.compare(a.name, b.name))

/** The stock of a listed product moves by sales, receipts and counts only: a form may have stood open for an hour. */
function save(call: Call, sent: object, before?: Product) {
  const { records } = call
  // A null counts as not given. Without this step it would overwrite the stored value, or the
  // blank default, in the merge below.
  const given = Object.fromEntries(Object.entries(sent).filter(([, value]) => value !== null))
  const typed: Product = { ...(before ?? { ...blankProduct, id: crypto.randomUUID() }), ...given }
  const category = records.find('cooperative/product-categories').find(({ name }) => isSameName(name, typed.category))
  if (!category) throw new Refusal(422, `Kategori "${typed.category}" tidak ditemukan.`)
  // The product's own id is left out, so an edit may keep its code.
  if (records.find(kind).some(({ id, code }) => id !== typed.id && isSameName(code, typed.code))) {
    throw new Refusal(409, `Kode barang "${typed.code}" sudah digunakan.`)
  }
  // Taken from the stored product and not from what was sent. A new product has 0 here, and its
  // opening quantity arrives as a movement further down.
  const stock = before?.stock ?? 0
  if (stock && !typed.useStock) throw new Refusal(409, 'Nolkan stok melalui opname sebelum mematikan pencatatan stok.')
  // Overrides a sent stock with the one on record, and takes the category's own spelling, because
  // products are looked up by that exact name.
  const product = { ...typed, code: typed.code.trim(), name: typed.name.trim(), category: category.name, stock }
  // This call also stores the product, which is why it runs on edits too, with a quantity of 0.
  // Only a new product that tracks stock gets its typed quantity as opening stock.
  moveStock(records, product, !before && typed.useStock ? typed.stock : 0, 'Stok awal')
  const saved = found(records.get(kind, product.id))
  // An edit leaves the quantity alone, so a difference in value comes from the cost price. It is
  // booked against the cost of sales, while a new product's value is booked as opening stock.
  if (before)
    bookStockChange(call, valueOf(saved) - valueOf(before), ACCOUNTS.costOfSales, `Perubahan harga modal ${saved.name}`)
  else bookOpeningStock(call, saved)
  return saved
}

/**
 * Export, template and import share these headings, so an exported workbook can be filled in and
 * imported again. A changed heading changes all three.
 */
const columns = {
  code: 'Kode',
  name: 'Nama Produk',
  category: 'Kategori',
  unit: 'Satuan',
  costPrice: 'Harga Modal',
  price: 'Harga Jual',
  stock: 'Stok',
  minStock: 'Stok Minimum',
}
const heads = Object.values(columns)

/**
 * Turns the amount cells into numbers, with dots accepted only between groups of three digits.
 * "1.500" and "1500" both give 1500, whereas "12.50" is refused instead of being read as 1250. An
 * empty cell is not converted and stays as the row has it.
 */
function readRow(row: Record<string, string>) {
  const amounts = (['costPrice', 'price', 'stock', 'minStock'] as const).flatMap((field) => {
    const cell = row[field]
    if (!cell) return []
    if (!/^(\d+|\d{1,3}(\.\d{3})+)$/.test(cell))
      throw new Refusal(422, `${columns[field]} "${cell}" bukan bilangan bulat yang sah.`)
    return [[field, Number(cell.replaceAll('.', ''))]]
  })
  return { ...row, ...Object.fromEntries(amounts) }
}

const importProducts = (call: Call) =>
  importSheet(call, kind, { columns, key: ['code'], read: readRow }, (cells, existing) => {
    // The cells lie over the existing product, so fields that have no column keep their values,
    // and the result passes the same checks as the form. For an existing product save ignores the
    // stock cell.
    save(call, readBody({ ...existing, ...cells }, fields), existing as Product | undefined)
  })

function exportProducts({ records }: Call) {
  const rows = allProducts(records).map((product) =>
    Object.keys(columns).map((field) => product[field as keyof typeof columns]),
  )
  return workbook('Katalog_Produk_Koperasi.xlsx', { Produk: [heads, ...rows] })
}

/**
 * Drops the cost price by taking it out and returning the rest, so the stored product is left
 * unchanged.
 */
const withoutCost = ({ costPrice: _cost, ...product }: Product) => product

export const products: Family = {
  actions: announcing([
    {
      method: 'get',
      path,
      who: signedIn,
      run: (call) => ({
        bare: may(stockReaders, call) ? allProducts(call.records) : allProducts(call.records).map(withoutCost),
      }),
    },
    action({
      method: 'post',
      path,
      who: productKeepers,
      body: fields,
      run: (call) => ({ bare: save(call, call.body) }),
    }),
    action({
      method: 'put',
      path: `${path}/:id`,
      who: productKeepers,
      body: fields,
      run: (call) => ({ data: save(call, call.body, found(call.records.get(kind, call.id))) }),
    }),
    {
      method: 'delete',
      path: `${path}/:id`,
      who: productKeepers,
      run: (call) => {
        const product = found(call.records.get(kind, call.id))
        // Must come before the removal: it takes the remaining stock down to zero while the
        // product is still there to be corrected. Removed straight away, its value would stay in
        // the books.
        correctStock(call, product, -product.stock, 'Produk dihapus')
        call.records.remove(kind, product.id)
        return { data: null }
      },
    },
    {
      method: 'get',
      path: `${path}/:id/movements`,
      who: stockReaders,
      run: ({ records, id }) => ({ data: records.find('cooperative/stock-movements', { productId: id }).toReversed() }),
    },
    { method: 'get', path: `${path}/export`, who: stockReaders, run: exportProducts },
    {
      method: 'get',
      path: `${path}/template`,
      who: productKeepers,
      run: () => workbook('Template_Impor_Produk.xlsx', { Produk: [heads] }),
    },
    { method: 'post', path: `${path}/import`, who: productKeepers, sheet: true, run: importProducts },
  ]),
}
