/*
 * Lends school assets: lists loans, takes requests and moves a loan from PENDING to its return.
 * Both writing paths go through the same stock check, and a return can change the asset's
 * condition or its number of units. Answers pass through `show`, which adds the asset and the
 * borrower and works out lateness by the school's own day. That lateness is not written back, so
 * the rules on status changes work on the stored status.
 */
import { isOut, type LoanStatus } from '../../src/facilities/rules.ts'
import { may, own, staff, students } from '../engine/access.ts'
import { action, forbidden, found, Refusal, text, type Call, type CallWith, type Family } from '../engine/action.ts'
import { is, required } from '../engine/body.ts'
import { clockIn } from '../engine/clock.ts'
import { paged } from '../engine/resource.ts'
import type { Records, Row } from '../engine/store.ts'
import { seedLoans } from './seeds.ts'
import { asList, assetInBrief, countBroken, loanManagers, overseers, unitsLeft } from './stock.ts'

const path = 'sarpras/loans'

/**
 * The school's timezone decides the day, so a loan does not turn late at another place's midnight.
 * The first ten characters are the date.
 */
const todayAt = ({ shared, records }: Call) => clockIn(shared.get('tenant', records.school)?.timezone).slice(0, 10)

/** A loan is overdue once its planned day has passed at the school. */
function show(call: Call, loan: Row<typeof path>, today = todayAt(call)) {
  // Dates in this form compare correctly as text. A loan due on 2025-03-10 is still ACTIVE on that
  // day and OVERDUE from 2025-03-11. Without a planned day it does not become late.
  const due = loan.tanggal_kembali_plan?.slice(0, 10)
  const borrower = call.records.get('user', loan.peminjam_id)
  return {
    ...loan,
    status: loan.status === 'ACTIVE' && due && due < today ? 'OVERDUE' : loan.status,
    Asset: assetInBrief(call.records, loan.asset_id),
    Peminjam: borrower ? { id: borrower.id, full_name: borrower.full_name } : null,
  }
}

/**
 * The status filter has to run after `show`, because OVERDUE exists only there: asking for ACTIVE
 * leaves late loans out. An empty search matches every loan, even one whose asset and borrower are
 * gone.
 */
function list(call: Call) {
  const { asset_id, status, search = '' } = call.query
  const today = todayAt(call)
  const loans = call
    .onlyAllowed(call.records.find(path, asset_id ? { asset_id } : {}))
    .map((loan) => show(call, loan, today))
    .filter((loan) => !status || loan.status === status)
    .filter(({ Asset, Peminjam }) =>
      [Asset?.nama, Asset?.kode, Peminjam?.full_name].some((name) =>
        text(name).toLowerCase().includes(search.toLowerCase()),
      ),
    )
    .sort((a, b) => Date.parse(b.created_at) - Date.parse(a.created_at))
  return asList(paged(call.query, loans))
}

/** Nothing is promised that is broken, lost or being repaired. An approved loan holds its unit, which may have broken. */
function checkStock(records: Records, asset_id: string, hasUnit = false) {
  const asset = found(records.get('sarpras/assets', asset_id))
  if (!asset.is_loanable) throw new Refusal(422, 'Aset ini tidak dapat dipinjamkan.')
  if (asset.kondisi !== 'BAIK') throw new Refusal(409, 'Aset ini tidak dalam kondisi baik dan belum dapat dipinjam.')
  // `hasUnit` is set at hand-over, where the loan's own unit must not count against it.
  if (!hasUnit && !unitsLeft(records, asset)) throw new Refusal(409, 'Semua unit aset ini sedang dipinjam.')
  // This second count looks at units that have left the school. With 4 units, 1 broken and 3 out,
  // 4 - 1 <= 3 refuses the hand-over even of an approved loan.
  const out = records.find(path, { asset_id }).filter(isOut).length
  if (asset.jumlah - (asset.rusak ?? 0) <= out)
    throw new Refusal(409, 'Tidak ada lagi unit yang baik untuk diserahkan.')
}

const asked = {
  asset_id: required(is.id, 'Aset wajib dipilih.'),
  peminjam_id: is.id,
  tanggal_kembali_plan: is.date,
  catatan: is.text,
}

function request(call: CallWith<typeof asked>) {
  const { records, body, user } = call
  // Without a named borrower the loan is for the caller. Naming somebody else takes the right to
  // manage loans.
  const peminjam_id = body.peminjam_id ?? user.id
  if (peminjam_id !== user.id && !may(loanManagers, call)) throw forbidden()
  if (!records.get('user', peminjam_id)) throw new Refusal(422, 'Peminjam tidak ditemukan.')
  if (body.tanggal_kembali_plan && body.tanggal_kembali_plan.slice(0, 10) < todayAt(call))
    throw new Refusal(422, 'Rencana pengembalian tidak boleh sebelum hari ini.')
  // Throws before anything is stored, so a refused request leaves no loan behind.
  checkStock(records, body.asset_id)
  const now = new Date().toISOString()
  const loan = {
    ...body,
    id: crypto.randomUUID(),
    peminjam_id,
    status: 'PENDING',
    created_at: now,
    tanggal_pinjam: now,
  } as const
  records.put(path, loan)
  return { data: show(call, loan) }
}

const moved = {
  status: required(is.oneOf('APPROVED', 'REJECTED', 'ACTIVE', 'RETURNED'), 'Status wajib diisi.'),
  condition_on_return: is.oneOf('BAIK', 'RUSAK', 'HILANG'),
  return_catatan: is.text,
}

/** What nobody collects can still be refused: it would hold its unit for ever. */
const comesAfter: Partial<Record<LoanStatus, LoanStatus[]>> = {
  APPROVED: ['PENDING'],
  REJECTED: ['PENDING', 'APPROVED'],
  ACTIVE: ['APPROVED'],
  RETURNED: ['ACTIVE'],
}

function move(call: CallWith<typeof moved>) {
  const { records, id, body } = call
  const { status, condition_on_return = 'BAIK', return_catatan } = body
  const loan = found(records.get(path, id))
  // The stored status is compared, so a late loan, still ACTIVE here, can be returned. Repeating a
  // step is refused, as no status follows itself.
  if (!comesAfter[status]?.includes(loan.status))
    throw new Refusal(409, 'Status peminjaman sudah berubah. Muat ulang daftarnya.')
  if (status === 'ACTIVE' && !records.get('user', loan.peminjam_id))
    throw new Refusal(409, 'Akun peminjam sudah dihapus. Tolak peminjaman ini.')
  // Stock is checked again at approval and at hand-over, since units may have broken or gone out
  // since the request.
  if (status === 'APPROVED' || status === 'ACTIVE') checkStock(records, loan.asset_id, status === 'ACTIVE')
  const now = new Date().toISOString()
  // At hand-over `tanggal_pinjam` changes from the moment of asking to the moment of collecting.
  const next = {
    ...loan,
    status,
    ...(status === 'ACTIVE' && { tanggal_pinjam: now }),
    ...(status === 'RETURNED' && { tanggal_kembali_real: now, condition_on_return, return_catatan }),
  }
  records.put(path, next)
  const asset = records.get('sarpras/assets', loan.asset_id)
  // A single item takes the reported condition itself. In a batch of 4, RUSAK raises `rusak` by 1
  // and leaves `jumlah` at 4, while HILANG lowers `jumlah` to 3. If the asset's record is gone,
  // the loan is closed all the same.
  if (status === 'RETURNED' && condition_on_return !== 'BAIK' && asset) {
    if (asset.jumlah === 1) records.put('sarpras/assets', { ...asset, kondisi: condition_on_return })
    else if (condition_on_return === 'RUSAK') countBroken(records, asset, 1)
    else records.put('sarpras/assets', { ...asset, jumlah: asset.jumlah - 1 })
  }
  return { data: show(call, next) }
}

export const loans: Family = {
  actions: [
    { method: 'get', path, who: [...overseers, own.user('peminjam_id')], run: list },
    action({ method: 'post', path, who: [staff, students], body: asked, run: request }),
    action({ method: 'put', path: `${path}/:id/status`, who: loanManagers, body: moved, run: move }),
  ],
  seeds: { cakrawala: { [path]: seedLoans } },
}
