// What the families of facilities share: who keeps the stock, and how much of it is left.
import { holdsUnit, isOut } from '../../src/facilities/rules.ts'
import { holdersOf } from '../engine/access.ts'
import { Refusal, text, type Answer } from '../engine/action.ts'
import type { Records, Row } from '../engine/store.ts'

export const stockKeepers = ['sarpras.inventory.manage', 'sarpras.manage']
export const loanManagers = ['sarpras.loans.manage', 'sarpras.manage']
export const repairManagers = ['sarpras.repairs.manage', 'sarpras.manage']

/** Those who see the figures, and everybody's loans and repairs. */
export const overseers = [
  ...new Set([...stockKeepers, ...loanManagers, ...repairManagers]),
  'sarpras.view',
  'sarpras.inventory.view.list',
  'sarpras.loans.view.list',
  holdersOf('KEPALA_SEKOLAH', 'TU_KEPALA'),
]

export const unitsHeld = (records: Records, asset_id: string) =>
  records.find('sarpras/loans', { asset_id }).filter(holdsUnit).length

export const unitsLeft = (records: Records, { id, jumlah, rusak = 0 }: Row<'sarpras/assets'>) =>
  Math.max(0, jumlah - rusak - unitsHeld(records, id))

/** Units that are broken or being repaired: a whole batch, or some of it. */
export const unitsBroken = ({ kondisi, jumlah, rusak = 0 }: Row<'sarpras/assets'>) =>
  kondisi === 'RUSAK' || kondisi === 'PERBAIKAN' ? jumlah : rusak

/** One unit of a batch is broken, or mended. The others can still be lent. */
export function countBroken(records: Records, asset: Row<'sarpras/assets'>, change: 1 | -1) {
  records.put('sarpras/assets', { ...asset, rusak: Math.max(0, (asset.rusak ?? 0) + change) })
}

/** With an account would go who has the borrowed item. */
export function checkNothingOut(records: Records, peminjam_id: string) {
  if (!records.find('sarpras/loans', { peminjam_id }).some(isOut)) return
  const name = text(records.get('user', peminjam_id)?.full_name) || 'Pengguna ini'
  throw new Refusal(409, `${name} masih meminjam barang sekolah. Terima pengembaliannya dahulu.`)
}

export const openRepairOf = (records: Records, asset_id: string) =>
  records.find('sarpras/repairs', { asset_id, status: 'PROSES' })[0]

/** Every class is also a room, under the class's id. */
export const placesOf = (records: Records) => [
  ...records.find('sarpras/locations'),
  ...records.find('academic/kelas').map(({ id, nama_kelas }) => ({ id, nama: `Kelas ${nama_kelas}`, is_kelas: true })),
]

export function placeOf(records: Records, id: unknown) {
  const kelas = records.get('academic/kelas', id)
  return records.get('sarpras/locations', id) ?? (kelas && { id: kelas.id, nama: `Kelas ${kelas.nama_kelas}` })
}

export function assetInBrief(records: Records, id: string) {
  const asset = records.get('sarpras/assets', id)
  return asset ? { id, nama: asset.nama, kode: asset.kode } : null
}

/** Here a page stands in `data.list`. */
export const asList = ({ data, pagination }: Answer): Answer => ({ data: { list: data, pagination } })
