/*
 * Follows the repair of an asset from report to close, and keeps the asset's condition in step. A
 * report notes the condition before the repair, and closing depends on that note to undo or
 * complete what the report changed. A single item, or a batch not in good condition, changes as a
 * whole; in a good batch the count of broken units moves by one.
 */
import { isOut } from '../../src/facilities/rules.ts'
import { action, found, Refusal, text, type Call, type CallWith, type Family } from '../engine/action.ts'
import { is, required, texts } from '../engine/body.ts'
import { paged } from '../engine/resource.ts'
import { seedRepairs } from './seeds.ts'
import { asList, assetInBrief, countBroken, openRepairOf, overseers, repairManagers } from './stock.ts'

const path = 'sarpras/repairs'

function list({ records, query }: Call) {
  const { asset_id, status, search = '' } = query
  // Unlike that of loans, a repair's status is shown as stored, so the store can filter on it
  // directly. An empty filter adds no condition.
  const repairs = records
    .find(path, { ...(asset_id && { asset_id }), ...(status && { status }) })
    .map((repair) => ({ ...repair, Asset: assetInBrief(records, repair.asset_id) }))
    .filter(({ Asset, teknisi }) =>
      [Asset?.nama, Asset?.kode, teknisi].some((name) => text(name).toLowerCase().includes(search.toLowerCase())),
    )
    .sort((a, b) => Date.parse(b.tanggal_mulai) - Date.parse(a.tanggal_mulai))
  return asList(paged(query, repairs))
}

function stats({ records }: Call) {
  const repairs = records.find(path)
  // Cancelled repairs count in `total` but not in the cost. A repair without a price adds 0.
  const paid = repairs.filter(({ status }) => status !== 'BATAL')
  const count = (wanted: string) => repairs.filter(({ status }) => status === wanted).length
  const totalCost = paid.reduce((sum, { biaya }) => sum + Number(biaya ?? 0), 0)
  return { data: { total: repairs.length, inProgress: count('PROSES'), completed: count('SELESAI'), totalCost } }
}

const reported = {
  asset_id: required(is.id, 'Aset wajib dipilih.'),
  biaya: is.number,
  ...texts('teknisi', 'deskripsi'),
}

function report({ records, body }: CallWith<typeof reported>) {
  const asset = found(records.get('sarpras/assets', body.asset_id))
  if ((body.biaya ?? 0) < 0) throw new Refusal(422, 'Biaya tidak boleh negatif.')
  // An asset has at most one open repair, batches included, so there is a single `kondisi_sebelum`
  // to go back to.
  if (openRepairOf(records, asset.id)) throw new Refusal(409, 'Aset ini sedang dalam perbaikan.')
  // Next, something must be here to repair: with 3 units, none broken and 3 out, the report is
  // refused. A unit already counted as broken is enough to skip that test.
  if (asset.kondisi === 'HILANG') throw new Refusal(409, 'Aset ini tercatat hilang.')
  // One that is promised still stands here.
  if (!asset.rusak && asset.jumlah <= records.find('sarpras/loans', { asset_id: asset.id }).filter(isOut).length)
    throw new Refusal(409, 'Aset ini sedang dipinjam. Terima pengembaliannya dahulu.')
  const repair = {
    ...body,
    id: crypto.randomUUID(),
    status: 'PROSES',
    tanggal_mulai: new Date().toISOString(),
    // One of a batch that is known to be broken is the one that is repaired.
    kondisi_sebelum: asset.rusak ? 'RUSAK' : asset.kondisi,
  } as const
  records.put(path, repair)
  // In a good batch of 10 with none broken, `rusak` becomes 1 and the other 9 can still be lent.
  // If 2 were already broken, nothing changes, because the unit under repair is one of those 2.
  if (asset.jumlah === 1 || asset.kondisi !== 'BAIK') records.put('sarpras/assets', { ...asset, kondisi: 'PERBAIKAN' })
  else if (repair.kondisi_sebelum === 'BAIK') countBroken(records, asset, 1)
  return { data: repair }
}

const closed = { status: required(is.oneOf('SELESAI', 'BATAL'), 'Status wajib diisi.') }

function close({ records, id, body: { status } }: CallWith<typeof closed>) {
  const repair = found(records.get(path, id))
  if (repair.status !== 'PROSES') throw new Refusal(409, 'Perbaikan ini sudah ditutup.')
  // Looked up before the repair is stored as closed, so a missing asset does not leave the two
  // half updated.
  const asset = found(records.get('sarpras/assets', repair.asset_id))
  records.put(path, { ...repair, status })
  // Tells whether a good batch gets its unit back. A finished repair takes one off `rusak`, and so
  // does a cancelled one whose report had added it. Cancelling the repair of a unit that was
  // broken before leaves the count alone.
  const isWhole = status === 'SELESAI' || repair.kondisi_sebelum === 'BAIK'
  // When the record changed as a whole, finishing makes it BAIK with no broken units, and
  // cancelling restores the noted condition.
  if (asset.jumlah === 1 || asset.kondisi === 'PERBAIKAN')
    records.put('sarpras/assets', {
      ...asset,
      kondisi: status === 'SELESAI' ? 'BAIK' : repair.kondisi_sebelum,
      ...(status === 'SELESAI' && { rusak: 0 }),
    })
  else if (isWhole) countBroken(records, asset, -1)
  return { data: { ...repair, status } }
}

export const repairs: Family = {
  actions: [
    { method: 'get', path, who: overseers, run: list },
    { method: 'get', path: `${path}/stats`, who: overseers, run: stats },
    action({ method: 'post', path, who: [...repairManagers, 'sarpras.repairs.report'], body: reported, run: report }),
    action({ method: 'put', path: `${path}/:id`, who: repairManagers, body: closed, run: close }),
  ],
  seeds: { cakrawala: { [path]: seedRepairs } },
}
