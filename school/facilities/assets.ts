/*
 * Serves the school's assets with their categories and catalogue, and sums them up for the
 * dashboards. A spreadsheet row first passes `readRow`, which turns names into ids and words into
 * values; then it meets `check`, as an edit by hand does, so both obey the same rules on amounts,
 * repairs and places. How many units are held, left or broken is worked out in stock.ts from the
 * records, so nothing here keeps a tally of its own. The figures are likewise summed anew at a
 * request.
 */
import {
  assetConditions,
  fundingSources,
  isOut,
  type AssetCondition,
  type FundingSource,
} from '../../src/facilities/rules.ts'
import { staff, students, where } from '../engine/access.ts'
import { Refusal, type Action, type Call, type Family } from '../engine/action.ts'
import { is, texts } from '../engine/body.ts'
import { workbook } from '../engine/files.ts'
import { isSameName, listOf, resource } from '../engine/resource.ts'
import type { Records, Row } from '../engine/store.ts'
import { seedAssets, seedCatalog, seedCategories } from './seeds.ts'
import {
  asList,
  openRepairOf,
  overseers,
  placeOf,
  placesOf,
  stockKeepers,
  unitsBroken,
  unitsHeld,
  unitsLeft,
} from './stock.ts'

/**
 * Declared as a constant, this is a literal type too: `Row<typeof path>` is the row of this very
 * table.
 */
const path = 'sarpras/assets'

/** Students see what they may ask for. */
const readers = [staff, ...overseers, where(students, ({ is_loanable }) => is_loanable === true)]

/**
 * The rules that need other records and so cannot stand among the field types. `before` is the
 * asset as it was, and is absent for a new one. A broken rule throws; one case is put right
 * instead, the number of broken units at the end.
 */
function check({ records, rows }: Call, asset: Row<typeof path>, before?: Row<typeof path>) {
  const { id, jumlah, kondisi, category_id, location_id } = asset
  const refuse = (message: string) => new Refusal(422, message)
  if (!Number.isInteger(jumlah) || jumlah < 1) throw refuse('Jumlah harus bilangan bulat, minimal 1.')
  // A twin has the same name, no code and the same place. The asset's own id is left out, so that
  // it cannot be its own twin.
  const isTwin = (other: Row<typeof path>) => other.id !== id && !other.kode && other.location_id === location_id
  // An import matches by code, so a row without one would be created again whenever its file is
  // sent again. By hand, where there are no `rows`, two such assets may stand side by side.
  if (rows && !before && !asset.kode && records.find(path, { nama: asset.nama }).some(isTwin)) {
    throw new Refusal(409, `"${asset.nama}" tanpa kode sudah terdaftar di lokasi ini. Beri kode untuk membedakannya.`)
  }
  // What is out on loan sets two bounds. With 3 units held, `jumlah` may drop to 3 but not to 2.
  // With `jumlah` 10 and 3 held, no more than 7 can be broken, so a `rusak` of 8 is written back
  // as 7.
  const held = unitsHeld(records, id)
  if (jumlah < held) throw refuse(`Jumlah tidak boleh kurang dari ${held} unit yang sedang dipinjam.`)
  // An open repair decides the condition until it ends. Other fields can still be changed
  // meanwhile, since just a differing `kondisi` is refused.
  if (kondisi !== before?.kondisi && openRepairOf(records, id))
    throw refuse('Aset sedang diperbaiki. Selesaikan atau batalkan perbaikannya dahulu.')
  // Looked up at each save that carries a category, while a place is looked up just when it
  // changes.
  if (category_id && !records.get('sarpras/categories', category_id)) throw refuse('Kategori tidak ditemukan.')
  // A class's room goes with its class: what stood there can still be changed.
  if (location_id && location_id !== before?.location_id && !placeOf(records, location_id))
    throw refuse('Lokasi tidak ditemukan.')
  // Those that are out were whole: what the list has lost, it has lost of the broken ones.
  if ((asset.rusak ?? 0) > jumlah - held) records.put(path, { ...asset, rusak: jumlah - held })
}

/**
 * The headings of the import sheet, which also name the field in a refusal. A field added to
 * `choicesOf` needs its heading here: the casts below hide a missing one from the type checker,
 * and the text would read "undefined".
 */
const columns = {
  nama: 'Nama Aset',
  kode: 'Kode',
  brand: 'Merek',
  serial_number: 'Nomor Seri',
  category_id: 'Kategori',
  location_id: 'Lokasi',
  kondisi: 'Kondisi',
  jumlah: 'Jumlah',
  is_loanable: 'Dapat Dipinjam',
  sumber_dana: 'Sumber Dana',
  purchase_date: 'Tanggal Pembelian',
  deskripsi: 'Deskripsi',
}

/**
 * Gives a table of labels the shape of stored rows, so that conditions and funding sources are
 * matched and listed just as categories and places are.
 */
const named = (labels: Record<string, string>) => Object.entries(labels).map(([id, nama]) => ({ id, nama }))

/** The columns in which one of a list is named. */
const choicesOf = (records: Records) => ({
  category_id: records.find('sarpras/categories'),
  location_id: placesOf(records),
  kondisi: named(assetConditions),
  sumber_dana: named(fundingSources),
})

/**
 * Turns the texts of one row into the values that the asset's fields take. It throws at the first
 * cell it cannot read, so a row with two bad cells reports one of them.
 */
function readRow(row: Record<string, string>, records: Records) {
  const chosen = Object.entries(choicesOf(records)).flatMap(([field, choices]) => {
    const cell = row[field]
    // An empty cell chooses nothing and is passed on as it came.
    if (!cell) return []
    // A cell may hold the name or the id. The first match wins, so of two places with one name the
    // later can be reached by its id alone.
    const choice = choices.find(({ id, nama }) => isSameName(nama, cell) || isSameName(id, cell))
    if (!choice) throw new Refusal(422, `${columns[field as keyof typeof columns]} "${cell}" tidak dikenal.`)
    return [[field, choice.id]]
  })
  const { jumlah, is_loanable, purchase_date } = row
  // The minus sign is let through on purpose of the message: "dua" is refused here as no whole
  // number, while "-2" becomes a number and is refused by `check` for being below 1.
  if (jumlah && !/^-?\d+$/.test(jumlah)) throw new Refusal(422, `Jumlah "${jumlah}" bukan bilangan bulat.`)
  if (is_loanable && !/^(ya|tidak)$/i.test(is_loanable)) throw new Refusal(422, 'Dapat Dipinjam diisi Ya atau Tidak.')
  // By now the date has to begin with year, month and day, as in 2026-07-14. Just the beginning is
  // tested, so a time may follow.
  if (purchase_date && !/^\d{4}-\d\d-\d\d/.test(purchase_date))
    throw new Refusal(422, 'Tanggal Pembelian ditulis seperti 14/07/2026.')
  // Later spreads win, so an id replaces the name that was typed. An empty or absent cell spreads
  // nothing and leaves the row's own value. "0" is a text and not empty: it becomes the number 0,
  // which `check` refuses.
  return {
    ...row,
    ...Object.fromEntries(chosen),
    ...(jumlah && { jumlah: Number(jumlah) }),
    ...(is_loanable && { is_loanable: /^ya$/i.test(is_loanable) }),
  }
}

/**
 * The lists of permitted names are read from the records at the time of the download, so a new
 * category or place shows up in the next template.
 */
function template({ records }: Call) {
  const choices = Object.entries(choicesOf(records))
  // The lists stand side by side as columns, so the longest sets the number of rows. With lists of
  // 3 and 5 names there are 5 rows, and the first column ends in two empty cells.
  const length = Math.max(...choices.map(([, list]) => list.length))
  return workbook('template_import_aset.xlsx', {
    Aset: [Object.values(columns)],
    Petunjuk: [
      ['Nama Aset wajib diisi. Baris dengan Kode yang sudah terdaftar memperbarui aset tersebut.'],
      ['Dapat Dipinjam diisi Ya atau Tidak. Tanggal Pembelian ditulis seperti 14/07/2026.'],
      [],
      choices.map(([field]) => columns[field as keyof typeof columns]),
      ...Array.from({ length }, (_, n) => choices.map(([, list]) => list[n]?.nama ?? null)),
    ],
  })
}

/** The import names each refused row in one text. */
const inWords = (action: Action): Action => ({
  ...action,
  // Only the errors change shape: row 4 with its message becomes "Baris 4: ...". The counts beside
  // them stay. The cast holds for an import's answer alone, which is why the list of actions wraps
  // just those with a `sheet`.
  run: (call) => {
    const answer = action.run(call)
    const result = answer.data as { errors: { row: number; message: string }[] }
    return {
      ...answer,
      data: { ...result, errors: result.errors.map(({ row, message }) => `Baris ${row}: ${message}`) },
    }
  },
})

/**
 * Mixes two measures. `total`, `available` and `repair` add up units, so one asset of 200 chairs
 * counts 200; `borrowed` and `repairing` count loans and repairs, one for each record. An asset
 * whose condition is not BAIK adds nothing to `available`, however many units it has.
 */
function count(records: Records) {
  const assets = records.find(path)
  const unitsOf = (count: (asset: Row<typeof path>) => number) => assets.reduce((sum, asset) => sum + count(asset), 0)
  return {
    total: unitsOf(({ jumlah }) => jumlah),
    available: unitsOf((asset) => (asset.kondisi === 'BAIK' ? unitsLeft(records, asset) : 0)),
    borrowed: records.find('sarpras/loans').filter(isOut).length,
    repair: unitsOf(unitsBroken),
    repairing: records.find('sarpras/repairs', { status: 'PROSES' }).length,
  }
}

/**
 * One set of counts under the names that each dashboard expects.
 */
const figures = (at: string, shape: (counts: ReturnType<typeof count>, call: Call) => object): Action => ({
  method: 'get',
  path: at,
  who: overseers,
  run: (call) => ({ data: shape(count(call.records), call) }),
})

/**
 * The dashboards differ in what they call broken: `totalBroken` takes the broken units, while
 * `pending_repairs` and `damaged_reports` take the repairs in progress. In the resources, `count`
 * and `keepWhile` share their keys: the first says which records point here, the second what is
 * answered when they stand in the way of a deletion.
 */
export const assets: Family = {
  actions: [
    ...resource('sarpras/categories', {
      search: ['nama'],
      all: true,
      fields: texts('nama', 'deskripsi'),
      required: { nama: 'Nama kategori wajib diisi.' },
      unique: { nama: 'Nama kategori sudah digunakan.' },
      count: { Asset: 'sarpras/assets.category_id' },
      keepWhile: { Asset: 'Kategori masih dipakai oleh aset.' },
      read: [staff, students],
      write: stockKeepers,
    }),
    ...resource('sarpras/catalog', {
      search: ['nama', 'brand'],
      all: true,
      fields: { ...texts('nama', 'category_name', 'brand', 'deskripsi', 'image_url'), is_loanable: is.flag },
      defaults: { is_loanable: true },
      required: { nama: 'Nama barang wajib diisi.', category_name: 'Kategori barang wajib dipilih.' },
      read: staff,
      write: stockKeepers,
    }),
    ...resource(path, {
      search: ['nama', 'kode', 'serial_number', 'brand'],
      filters: { category_id: 'id', location_id: 'id', kondisi: 'text' },
      one: { Category: 'sarpras/categories' },
      // Worked out when read and not among the fields that can be written. `Location` is null
      // where the place is gone, though the asset still carries its id.
      derive: (asset, { records }) => ({
        Location: placeOf(records, asset.location_id) ?? null,
        tersedia: unitsLeft(records, asset),
      }),
      fields: {
        ...texts('nama', 'kode', 'serial_number', 'brand', 'deskripsi', 'nomor_pesanan'),
        category_id: is.id,
        location_id: is.id,
        kondisi: is.oneOf(...(Object.keys(assetConditions) as AssetCondition[])),
        sumber_dana: is.oneOf(...(Object.keys(fundingSources) as FundingSource[])).nullable(),
        jumlah: is.number,
        is_loanable: is.flag,
        purchase_date: is.date,
      },
      defaults: { kondisi: 'BAIK', jumlah: 1, is_loanable: false },
      required: { nama: 'Nama aset wajib diisi.' },
      unique: { kode: 'Kode aset sudah digunakan.' },
      count: { Loans: 'sarpras/loans.asset_id', Repairs: 'sarpras/repairs.asset_id' },
      keepWhile: {
        Loans: 'Aset memiliki riwayat peminjaman dan tidak dapat dihapus.',
        Repairs: 'Aset memiliki riwayat perbaikan dan tidak dapat dihapus.',
      },
      saved: check,
      sheet: { columns, key: ['kode'], read: readRow },
      read: readers,
      write: stockKeepers,
      actions: [
        { method: 'get', path, who: readers, run: (call) => asList(listOf(call, path, call.records)) },
        { method: 'get', path: `${path}/import/template`, who: stockKeepers, run: template },
      ],
    }).map((action) => (action.sheet ? inWords(action) : action)),
    figures(`${path}/stats`, ({ total, available, borrowed, repair }) => ({
      total,
      available,
      borrowed,
      repair,
      jurisdiction: { name: 'Sarana Prasarana Seluruh Kampus' },
    })),
    figures('sarpras/stats', (counts) => ({
      totalAssets: counts.total,
      totalLoaned: counts.borrowed,
      totalBroken: counts.repair,
    })),
    figures('dashboard/sarpras/stats', (counts, { records }) => ({
      total_assets: counts.total,
      total_rooms: placesOf(records).length,
      active_loans: counts.borrowed,
      pending_repairs: counts.repairing,
    })),
    figures('dashboard/toolman/stats', (counts) => ({
      tools_borrowed: counts.borrowed,
      tools_available: counts.available,
      damaged_reports: counts.repairing,
      total_tools: counts.total,
    })),
  ],
  seeds: { cakrawala: { [path]: seedAssets, 'sarpras/categories': seedCategories, 'sarpras/catalog': seedCatalog } },
}
