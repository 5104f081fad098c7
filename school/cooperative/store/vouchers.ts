/*
 * Manages the store's vouchers and the exchange of members' points for them. A voucher made by a
 * keeper has no member and can be used repeatedly, while one from an exchange belongs to a member
 * and works once. An exchange writes two records under the same id, the voucher and a negative
 * points entry, and deleting the voucher relies on that shared id to return the points. Balances
 * are not stored but summed from sales and exchanges whenever they are needed.
 */
import { pointsFor } from '../../../src/cooperative/receipts/rules.ts'
import { sumBy } from '../../../src/cooperative/rules.ts'
import { isExpired, type CoopVoucher } from '../../../src/cooperative/vouchers/rules.ts'
import type { CoopPointReward } from '../../../src/cooperative/vouchers/rules.ts'
import { signedIn } from '../../engine/access.ts'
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
import { isSameName } from '../../engine/resource.ts'
import type { Records } from '../../engine/store.ts'
import { cashiers, dayAt, ownMember } from '../members/access.ts'
import { newestFirst } from '../members/accounts.ts'
import { salesReaders, voucherKeepers } from './access.ts'
import { saleMemo, announcing, now, whole } from './common.ts'

const kind = 'cooperative/vouchers'
const path = 'cooperative/toko/vouchers'

/**
 * A request must name one of these point amounts exactly; exchange refuses anything between them.
 */
const rewards: CoopPointReward[] = [
  { points: 10, discount: 2000, desc: 'Cukup untuk segelas minuman.' },
  { points: 25, discount: 6000, desc: 'Potongan untuk alat tulis atau jajanan.' },
  { points: 100, discount: 25_000, desc: 'Hemat untuk belanja besar.' },
]

/**
 * Serves both looking up a code and refusing a duplicate, so the two agree on which codes are the
 * same.
 */
const withCode = (records: Records, code: string) => records.find(kind).find((one) => isSameName(one.code, code))
/**
 * Without a member the voucher is never spent, however high its count.
 */
const isSpent = ({ memberId, usedCount }: CoopVoucher) => !!memberId && !!usedCount

/**
 * Throws the first reason that applies and otherwise returns the voucher without marking it as
 * used. A member's voucher is also refused when no buyer is given, since undefined doesn't match
 * the member's id.
 */
export function validVoucher(call: Call, code: string, buyerId?: string) {
  const voucher = withCode(call.records, code)
  if (!voucher) throw new Refusal(422, 'Kode voucher tidak ditemukan.')
  if (isExpired(voucher, dayAt(call))) throw new Refusal(409, 'Voucher sudah kedaluwarsa.')
  if (isSpent(voucher)) throw new Refusal(409, 'Voucher sudah pernah digunakan.')
  if (voucher.memberId && voucher.memberId !== buyerId)
    throw new Refusal(409, 'Voucher ini hanya berlaku bagi anggota yang menukarkan poinnya.')
  return voucher
}

/**
 * Exchanges carry negative points, so one sum gives the balance: 15 earned and 10 exchanged leave
 * 5. Sales too small to earn a point are left out of the history.
 */
function pointsOf(records: Records, memberId: string) {
  const earned = records
    .find('cooperative/sales', { memberId })
    .map(({ id, date, total }) => ({ id, date, description: saleMemo(id), points: pointsFor(total) }))
    .filter(({ points }) => points)
  const history = newestFirst([...earned, ...records.find('cooperative/point-exchanges', { memberId })])
  return { balance: sumBy(history, ({ points }) => points), history }
}

/**
 * A user without a membership is refused here as well, because the missing status is not 'ACTIVE'.
 * Callers can therefore use the member without a further check.
 */
export function ownActiveMember(call: Call) {
  const member = ownMember(call)
  if (member?.status !== 'ACTIVE') throw new Refusal(409, 'Layanan ini hanya untuk anggota koperasi yang aktif.')
  return member
}

const exchangeFields = { points: required(is.number) }

/**
 * The checks come before the first write, so a refused exchange leaves neither a voucher nor a
 * points entry.
 */
function exchange(call: CallWith<typeof exchangeFields>): Answer {
  const { records } = call
  const { id: memberId, name } = ownActiveMember(call)
  const reward = rewards.find(({ points }) => points === call.body.points)
  if (!reward) throw new Refusal(422, 'Pilihan penukaran tidak ditemukan.')
  if (pointsOf(records, memberId).balance < reward.points) throw new Refusal(409, 'Poin Anda tidak mencukupi.')
  // Both records below take this id. With separate ids, deleting an unused voucher would not find
  // the entry that holds its points.
  const id = crypto.randomUUID()
  const code = `POIN-${id.slice(0, 8).toUpperCase()}`
  const voucher = {
    id,
    code,
    discount: reward.discount,
    description: `Penukaran ${reward.points} poin oleh ${name}`,
    validUntil: '',
    memberId,
  }
  records.put(kind, voucher)
  records.put('cooperative/point-exchanges', {
    id,
    memberId,
    date: now(),
    description: `Ditukar dengan voucher ${code}`,
    points: -reward.points,
  })
  return { data: voucher }
}

/**
 * Shared by the keepers' list and a member's own. It reverses the stored order on a filtered copy,
 * so the records keep theirs.
 */
const unspent = (records: Records) =>
  records
    .find(kind)
    .filter((one) => !isSpent(one))
    .toReversed()

export const vouchers: Family = {
  actions: announcing([
    { method: 'get', path, who: salesReaders, run: ({ records }) => ({ data: unspent(records) }) },
    {
      method: 'get',
      path: `${path}/me`,
      who: signedIn,
      run: (call) => {
        // May find no member; the filter below then lets nothing through and the answer is an
        // empty list.
        const member = ownMember(call)
        return { data: unspent(call.records).filter(({ memberId }) => member && memberId === member.id) }
      },
    },
    {
      method: 'get',
      path: `${path}/check`,
      who: cashiers,
      // Only looks the voucher up, so a cashier can ask repeatedly without using it. A member's
      // voucher needs the `memberId` in the query.
      run: (call) => ({ data: validVoucher(call, text(call.query.code), call.query.memberId) }),
    },
    action({
      method: 'post',
      path,
      who: voucherKeepers,
      body: {
        code: required(is.text, 'Kode voucher minimal 2 karakter'),
        discount: required(whole('Nominal diskon', 1)),
        description: is.text,
        validUntil: is.date,
      },
      run: ({ records, body }) => {
        // Checked against all stored vouchers, spent and expired ones included, so a code is free
        // again only once its voucher is deleted.
        if (withCode(records, body.code)) throw new Refusal(409, 'Kode voucher sudah digunakan.')
        // Has no `memberId`, which is what keeps it open to every buyer and reusable. The date is
        // cut to its first ten characters, and a missing description or date is stored as text.
        const voucher = {
          id: crypto.randomUUID(),
          code: body.code.trim().toUpperCase(),
          discount: body.discount,
          description: text(body.description),
          validUntil: text(body.validUntil).slice(0, 10),
        }
        records.put(kind, voucher)
        return { data: voucher }
      },
    }),
    {
      method: 'delete',
      path: `${path}/:id`,
      who: voucherKeepers,
      run: ({ records, id }) => {
        // A member gets back the points for a voucher that they could not use.
        if (!isSpent(found(records.get(kind, id)))) records.remove('cooperative/point-exchanges', id)
        records.remove(kind, id)
        return { data: null }
      },
    },
    {
      method: 'get',
      path: 'cooperative/toko/points/me',
      who: signedIn,
      run: (call) => ({ data: { ...pointsOf(call.records, text(ownMember(call)?.id)), rewards } }),
    },
    {
      method: 'get',
      path: 'cooperative/toko/points/:id',
      who: salesReaders,
      // Staff get the balance alone, without the history that members see of their own points.
      run: ({ records, id }) => ({ data: { balance: pointsOf(records, id).balance } }),
    },
    action({
      method: 'post',
      path: 'cooperative/toko/points/exchange',
      who: signedIn,
      body: exchangeFields,
      run: exchange,
    }),
  ]),
}
