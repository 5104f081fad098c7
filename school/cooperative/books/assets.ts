/*
 * Keeps the register of fixed assets and books their purchase, monthly depreciation and write-off.
 * Each asset carries a map from month to amount, and what is due, what has accumulated and what
 * may still be edited are all read from that map. An asset posted here gets its entries through
 * the ledger; one held by the opening balance has its earlier months filled in by withOpening
 * without entries. Creating and updating both pass through save, which checks the numbers before
 * it posts anything.
 */
import { ASSET_CATEGORIES, ASSET_CONDITIONS, ASSET_STATUSES } from '../../../src/cooperative/assets/rules.ts'
import { addMonths } from '../../../src/core/days.ts'
import {
  action,
  found,
  Refusal,
  text,
  type Answer,
  type Call,
  type CallWith,
  type Family,
} from '../../engine/action.ts'
import { is, required } from '../../engine/body.ts'
import type { Row, Seed } from '../../engine/store.ts'
import { ACCOUNTS } from '../chart.ts'
import { credit, debit, entry, post, reverse, type Entry } from '../ledger.ts'
import { dayAt } from '../members/access.ts'
import { bookingDayOf, lastDayOf, lastYear, monthFields, monthOf, pastDay, seededMonths, sum } from './common.ts'
import { setupOf } from './subledger.ts'

const kind = 'cooperative/asset'
const path = 'cooperative/assets'
type Asset = Row<typeof kind>

const managers = 'cooperative.assets.manage'
/**
 * Each list contains the narrower one, so managers can also create and creators can also read.
 */
const creators = ['cooperative.assets.create', managers]
const readers = ['cooperative.assets.view.list', ...creators]

const accumulated = (asset: Asset) => sum(Object.values(asset.depreciation))

const show = (asset: Asset) => ({ ...asset, accumulatedDepreciation: accumulated(asset) })

/** Straight-line, from the month of purchase. The last month takes what rounding has left. */
function dueIn(asset: Asset, month: string) {
  // Nothing is due once the asset is written off, before the month of purchase, or for a month
  // already in the map. The last rule keeps a month from being charged twice.
  if (asset.status === 'WRITTEN_OFF' || month < asset.purchaseDate.slice(0, 7) || month in asset.depreciation) return 0
  // Works from what is left over the months not yet charged: 1,000 over 3 months gives 333, then
  // 667 / 2 as 333, then the remaining 334. Months are counted from the map, not the calendar, so
  // a skipped month pushes the end back. The floor at zero covers a salvage value raised above
  // what is left.
  const left = asset.purchasePrice - asset.salvageValue - accumulated(asset)
  const months = asset.usefulLifeMonths - Object.keys(asset.depreciation).length
  return Math.max(0, months > 1 ? Math.floor(left / months) : left)
}

/**
 * Returns a copy with the month added, or the same asset if nothing is due. It takes and returns
 * an asset, so that reduce can run it over a list of months.
 */
const depreciated = (asset: Asset, month: string): Asset => {
  const due = dueIn(asset, month)
  return due ? { ...asset, depreciation: { ...asset.depreciation, [month]: due } } : asset
}

/**
 * This reference ties the purchase to its entry: remove reverses by it, and nextCode looks for the
 * same form in the journal.
 */
const acquisitionOf = (asset: Asset) => `AJP-${asset.code}`

/**
 * Every purchase goes from cash to fixed assets. With other funding the same amount also moves
 * from reserve to equity, so a price of 500 then gives 1,000 on either side.
 */
const acquisition = (asset: Asset) =>
  entry(
    acquisitionOf(asset),
    asset.purchaseDate,
    [
      debit(ACCOUNTS.fixedAssets, asset.purchasePrice),
      credit(ACCOUNTS.cash, asset.purchasePrice),
      ...(asset.fundingSource === 'CASH'
        ? []
        : [debit(ACCOUNTS.reserve, asset.purchasePrice), credit(ACCOUNTS.equity, asset.purchasePrice)]),
    ],
    `[AJP] Perolehan ${asset.name}`,
  )

/**
 * The amount is read from the map, so the asset must have gone through depreciated for this month
 * first. The month in the reference, as in AJP-AST-0001-203003, gives each asset one entry a
 * month.
 */
const depreciation = ({ code, name, depreciation: amounts }: Asset, month: string, date: string) =>
  entry(
    `AJP-${code}-${month.replace('-', '')}`,
    date,
    [debit(ACCOUNTS.depreciation, amounts[month]!), credit(ACCOUNTS.depreciated, amounts[month]!)],
    `[AJP] Penyusutan ${name}`,
  )

/**
 * Entries are built in one shape for the seeds and for live use; this posts such an entry through
 * the ledger.
 */
const book = (call: Call, { reference, date, lines, description }: Entry) =>
  post(call, reference, date, lines, description)

/** The day of the opening balance, which holds whatever older asset was not posted here. */
const cutoffOf = (call: Call) => setupOf(call.records).cutoffDate ?? dayAt(call)

/** What an opening balance holds has been depreciated there: up to the last month before its cut-off. */
function withOpening(call: Call, asset: Asset): Asset {
  // Starts from an empty map, so a changed price, date or life is worked out afresh. A month
  // counts if its last day is on or before the cut-off: 15 March covers up to February, 31 March
  // includes March. The cap of 1200 bounds the array, because save checks the useful life only
  // afterwards.
  const cutoff = cutoffOf(call)
  const first = asset.purchaseDate.slice(0, 7)
  const { depreciation: covered } = Array.from({ length: Math.min(asset.usefulLifeMonths, 1200) }, (_, n) =>
    addMonths(first, n),
  )
    .filter((month) => lastDayOf(month) <= cutoff)
    .reduce(depreciated, { ...asset, depreciation: {} })
  return { ...asset, depreciation: covered, openingMonths: Object.keys(covered).length }
}

/**
 * openingMonths says how many entries of the map came from the opening balance. More than that
 * means a month was posted here; without openingMonths any month does.
 */
const isDepreciatedHere = ({ depreciation: amounts, openingMonths }: Asset) =>
  Object.keys(amounts).length > (openingMonths ?? 0)

/**
 * Tells whether the ledger holds this asset at all, by a posting here or in the opening balance.
 * If not, a write-off gets no entry, for there is nothing to take off the accounts.
 */
const isInBooks = (call: Call, asset: Asset) =>
  asset.postToLedger || accumulated(asset) > 0 || asset.purchaseDate <= cutoffOf(call)

/**
 * Takes the allowed codes from the keys of the shared table, so that a new category, condition or
 * status is accepted here as soon as it is added there.
 */
const codesOf = <Code extends string>(table: Record<Code, unknown>) =>
  required(is.oneOf(...(Object.keys(table) as Code[])))
const optionalText = is.text.transform(text)

const fields = {
  name: required(is.text, 'Nama aset wajib diisi.'),
  category: codesOf(ASSET_CATEGORIES),
  location: required(is.text, 'Lokasi penempatan wajib diisi'),
  purchaseDate: required(is.date, 'Tanggal perolehan wajib diisi'),
  purchasePrice: required(is.number),
  condition: codesOf(ASSET_CONDITIONS),
  status: codesOf(ASSET_STATUSES),
  usefulLifeMonths: required(is.number),
  salvageValue: is.number.transform((amount) => amount ?? 0),
  serialNumber: optionalText,
  picName: optionalText,
  notes: optionalText,
}

/**
 * Without before the asset is new. The checks come first, so that a refused asset leaves no entry
 * in the journal.
 */
function save(call: Call, asset: Asset, before?: Asset): Answer {
  const { purchasePrice, salvageValue, usefulLifeMonths, status } = asset
  if (salvageValue < 0 || salvageValue > purchasePrice)
    throw new Refusal(422, 'Nilai sisa harus antara 0 dan harga perolehan.')
  if (!Number.isInteger(usefulLifeMonths) || usefulLifeMonths < 1)
    throw new Refusal(422, 'Masa manfaat harus bulan penuh, minimal 1.')
  // The purchase is posted on creation alone; a later update must not book it again.
  if (!before && asset.postToLedger) book(call, acquisition(asset))
  // Posts once, on the change to written off. Price 1,000 with 600 depreciated: 600 leaves
  // accumulated depreciation, the remaining 400 becomes other expense, and 1,000 leaves fixed
  // assets. The salvage value is part of that remainder.
  if (status === 'WRITTEN_OFF' && before?.status !== status && isInBooks(call, asset)) {
    const used = accumulated(asset)
    const lines = [
      debit(ACCOUNTS.depreciated, used),
      debit(ACCOUNTS.otherExpense, purchasePrice - used),
      credit(ACCOUNTS.fixedAssets, purchasePrice),
    ]
    post(call, `AJP-${asset.code}-HAPUS`, dayAt(call), lines, `[AJP] Hapus buku ${asset.name}`)
  }
  call.records.put(kind, asset)
  return { data: show(asset) }
}

/** A deleted asset's code stays in the journal, and is not given again. */
function nextCode({ records }: Call) {
  for (let n = 1; ; n++) {
    // Tries numbers from 1 and takes the first that is free in both register and journal; 12 is
    // written AST-0012.
    const code = `AST-${String(n).padStart(4, '0')}`
    if (!records.find(kind, { code }).length && !records.get('cooperative/journal', `AJP-${code}`)) return code
  }
}

function update(call: CallWith<typeof fields>) {
  const before = found(call.records.get(kind, call.id))
  const asset = { ...before, ...call.body, purchaseDate: pastDay(call, call.body.purchaseDate) }
  // Once posted, depreciated here or written off, price and purchase date are fixed, since entries
  // or past amounts rest on them. Name, place and condition remain open.
  const isFixed = before.postToLedger || isDepreciatedHere(before) || before.status === 'WRITTEN_OFF'
  if (isFixed && (asset.purchasePrice !== before.purchasePrice || asset.purchaseDate !== before.purchaseDate)) {
    throw new Refusal(409, 'Harga dan tanggal perolehan aset yang sudah dibukukan tidak dapat diubah.')
  }
  if (before.status === 'WRITTEN_OFF' && asset.status !== before.status)
    throw new Refusal(409, 'Aset ini sudah dihapusbukukan.')
  if (isFixed) return save(call, asset, before)
  // The opening months are worked out under the old status, because dueIn gives 0 for a
  // written-off asset and the map would come out empty. The new status goes on afterwards, so that
  // save sees the true accumulated amount when it books the write-off.
  return save(call, { ...withOpening(call, { ...asset, status: before.status }), status: asset.status }, before)
}

function remove(call: Call): Answer {
  const asset = found(call.records.get(kind, call.id))
  // Depreciation held by the opening balance does not stop a deletion; depreciation posted here
  // does.
  if (isDepreciatedHere(asset))
    throw new Refusal(409, 'Aset yang sudah disusutkan tidak dapat dihapus. Ubah statusnya menjadi Dihapusbukukan.')
  // The write-off is taken back before the purchase it rests on. Its reversal is dated today, that
  // of the purchase on the purchase date.
  reverse(call, `AJP-${asset.code}-HAPUS`, `Pembatalan hapus buku ${asset.name}`, dayAt(call))
  reverse(call, acquisitionOf(asset), `Pembatalan perolehan ${asset.name}`, asset.purchaseDate)
  call.records.remove(kind, asset.id)
  return { data: null }
}

function list({ records, query: { search, category, condition } }: Call): Answer {
  const rows = records
    .find(kind, { ...(category && { category }), ...(condition && { condition }) })
    .filter(({ name, code, location }) =>
      `${name} ${code} ${location}`.toLowerCase().includes(text(search).toLowerCase()),
    )
  return { data: rows.map(show) }
}

/**
 * Shows a month before and after the run: what dueIn would still charge, and what the maps already
 * hold for it, including months covered by the opening balance.
 */
function statusOf({ records, query }: Call): Answer {
  const month = monthOf(query)
  const due = records
    .find(kind)
    .map((asset) => dueIn(asset, month))
    .filter(Boolean)
  const postedAmount = sum(records.find(kind).map((asset) => asset.depreciation[month] ?? 0))
  return { data: { dueCount: due.length, dueAmount: sum(due), postedAmount } }
}

function depreciate(call: CallWith<typeof monthFields>): Answer {
  const month = monthOf(call.body)
  // Zero is falsy, so only assets with something to charge are taken. A second run for the same
  // month finds none of them and is refused.
  const due = call.records.find(kind).filter((asset) => dueIn(asset, month))
  if (!due.length) throw new Refusal(409, 'Tidak ada aset yang perlu disusutkan pada bulan ini.')
  // The month goes into the map first, since depreciation reads its amount from there; then the
  // entry is booked and the asset stored.
  for (const asset of due.map((one) => depreciated(one, month))) {
    book(call, depreciation(asset, month, bookingDayOf(call, month)))
    call.records.put(kind, asset)
  }
  return { data: { count: due.length } }
}

/** Bought last year, and depreciated up to last month. */
const seed: Seed<typeof kind> = () =>
  (
    [
      ['Komputer Kasir dan Pemindai Barcode', 'EQUIPMENT', 'Meja Kasir', '01-10', 7_200_000, 48, 'GOOD'],
      ['Rak Gondola Empat Susun', 'DISPLAY_FURNITURE', 'Toko Koperasi', '01-15', 4_800_000, 96, 'GOOD'],
      ['Showcase Minuman Dua Pintu', 'COOLING_APPLIANCE', 'Toko Koperasi', '03-04', 6_500_000, 60, 'FAIR'],
      ['Printer Struk 58 mm', 'EQUIPMENT', 'Gudang', '06-02', 650_000, 12, 'DAMAGED'],
    ] as const
  ).map(([name, category, location, day, purchasePrice, usefulLifeMonths, condition], n) => {
    const asset: Asset = {
      id: `aset-koperasi-${n + 1}`,
      code: `AST-000${n + 1}`,
      name,
      category,
      location,
      purchasePrice,
      usefulLifeMonths,
      condition,
      purchaseDate: `${lastYear()}-${day}`,
      status: condition === 'DAMAGED' ? 'IN_REPAIR' : 'IN_USE',
      salvageValue: 0,
      serialNumber: category === 'EQUIPMENT' ? `SN-48213${n}` : '',
      picName: '',
      notes: '',
      fundingSource: 'CASH',
      postToLedger: true,
      depreciation: {},
    }
    // Months are applied in turn, because each amount depends on those before it. The first asset,
    // 7,200,000 over 48 months, takes 150,000 a month. The last seeded month is left out and stays
    // open for a depreciation run.
    return seededMonths().slice(0, -1).reduce(depreciated, asset)
  })

/**
 * The journal seeds are derived from the seeded assets, one entry for the purchase and one for
 * each month in the map, so that register and ledger agree from the start.
 */
export const fixedAssets: Family = {
  actions: [
    { method: 'get', path, who: readers, run: list },
    action({
      method: 'post',
      path,
      who: creators,
      body: { ...fields, fundingSource: is.oneOf('CASH', 'RESERVE_CAPITAL'), postToLedger: is.flag },
      run: (call) => {
        const { fundingSource = 'CASH', postToLedger = false, ...rest } = call.body
        const given = { id: crypto.randomUUID(), code: nextCode(call), purchaseDate: pastDay(call, rest.purchaseDate) }
        // The values in given come after the body's, so the date returned by pastDay replaces the
        // one sent.
        const asset: Asset = { ...rest, ...given, fundingSource, postToLedger, depreciation: {} }
        // An asset posted here starts with an empty map and is depreciated by later runs. Any
        // other is treated as older stock and gets its opening months at once.
        return save(call, postToLedger ? asset : withOpening(call, asset))
      },
    }),
    action({ method: 'put', path: `${path}/:id`, who: managers, body: fields, run: update }),
    { method: 'delete', path: `${path}/:id`, who: managers, run: remove },
    { method: 'get', path: `${path}/depreciation`, who: readers, run: statusOf },
    action({ method: 'post', path: `${path}/depreciation`, who: managers, body: monthFields, run: depreciate }),
  ],
  seeds: { cakrawala: { [kind]: seed } },
  addsToSeeds: {
    cakrawala: {
      'cooperative/journal': (school) =>
        school
          .find(kind)
          .flatMap((asset) => [
            acquisition(asset),
            ...Object.keys(asset.depreciation).map((month) => depreciation(asset, month, lastDayOf(month))),
          ]),
    },
  },
}
