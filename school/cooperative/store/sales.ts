/*
 * Sells goods over the counter and shows members their own purchases. checkout first settles who
 * buys and whether a savings payment is allowed, then moves the stock, applies the voucher, takes
 * the payment and finally stores the sale and posts its journal entry. The cost of the goods is
 * added up on the way and goes only into that entry, not into the sale. Open pages are told at the
 * end, once everything is recorded.
 */
import type { CoopSale } from '../../../src/cooperative/receipts/rules.ts'
import { sumBy } from '../../../src/cooperative/rules.ts'
import { afterVoucher } from '../../../src/cooperative/vouchers/rules.ts'
import { signedIn } from '../../engine/access.ts'
import { action, Refusal, type Answer, type CallWith, type Family } from '../../engine/action.ts'
import { is, required, texts } from '../../engine/body.ts'
import type { Records } from '../../engine/store.ts'
import { ACCOUNTS } from '../chart.ts'
import { credit, debit, entry, post } from '../ledger.ts'
import { activeMember, cashiers, dayAt, ownMember } from '../members/access.ts'
import { accountOf, categoryOf, newestFirst, noteMovement, rupiah } from '../members/accounts.ts'
import { showBuyer } from '../members/members.ts'
import { pinRefusal } from '../members/pins.ts'
import { saleMemo, now, whole } from './common.ts'
import { moveStock } from './stock.ts'
import { validVoucher } from './vouchers.ts'

/** `savingsCode` is the account of the books that holds the buyer's savings. */
export function saleEntry(
  { id, total, paymentMethod, member }: CoopSale,
  day: string,
  cost: number,
  savingsCode: string = ACCOUNTS.voluntarySavings,
) {
  // Two pairs that each balance: the payment against sales, and the cost of the goods against
  // stock. A sale paid from savings lowers what the store owes the member, so it debits the
  // savings account where a cash sale debits cash.
  const lines = [
    debit(paymentMethod === 'SAVING' ? savingsCode : ACCOUNTS.cash, total),
    credit(ACCOUNTS.sales, total),
    debit(ACCOUNTS.costOfSales, cost),
    credit(ACCOUNTS.stock, cost),
  ]
  return entry(`POS-${id}`, day, lines, `Penjualan toko - ${member?.name ?? 'Umum'}`)
}

/** The caller's entry covers it, by a debit to the account whose code is returned. */
export function payFromSavings(records: Records, memberId: string, amount: number, description: string) {
  // Only voluntary savings can pay for goods. A total of 0 leaves no movement behind, yet the
  // account code is still returned for the entry.
  const account = accountOf(records, memberId, 'SUKARELA')
  if (!account) throw new Refusal(409, 'Anggota ini belum memiliki Simpanan Sukarela.')
  if (amount) noteMovement(records, account, { type: 'WITHDRAWAL', amount, description })
  return categoryOf(records, account).accountCode
}

const fields = {
  items: is.list(is.object({ productId: required(is.id), quantity: required(whole('Jumlah', 1)) })),
  memberId: is.id,
  paymentMethod: required(is.oneOf('CASH', 'SAVING')),
  cashAmount: whole('Uang tunai'),
  ...texts('voucherCode', 'pin'),
}

function checkout(call: CallWith<typeof fields>): Answer {
  const { records, body } = call
  if (!body.items?.length) throw new Refusal(422, 'Keranjang masih kosong.')
  const buyer = body.memberId ? showBuyer(records, activeMember(records, body.memberId)) : undefined
  const isCash = body.paymentMethod === 'CASH'
  if (!isCash) {
    if (!buyer) throw new Refusal(422, 'Pembayaran dari tabungan hanya untuk anggota.')
    // A wrong PIN comes back as a ready answer and not as an exception, so it has to be returned
    // here, before stock, voucher or savings are touched.
    const refusal = pinRefusal(records, buyer.id, body.pin)
    if (refusal) return refusal
  }

  const id = crypto.randomUUID()
  let cost = 0
  // Each line reads its product afresh, so the same product on two lines draws from what the first
  // left over.
  const items = body.items.map(({ productId, quantity }) => {
    const product = records.get('cooperative/products', productId)
    if (!product) throw new Refusal(409, 'Ada barang di keranjang yang sudah dihapus dari katalog.')
    // Goods without stock tracking move nothing and add no cost, so their whole price counts as
    // profit in the reports.
    if (product.useStock) {
      moveStock(records, product, -quantity, saleMemo(id))
      cost += quantity * product.costPrice
    }
    // Name and price come from the catalogue and not from the caller, and are copied so that the
    // receipt keeps them when the product later changes.
    return { productId, product: { name: product.name }, quantity, price: product.price }
  })
  const worth = sumBy(items, ({ quantity, price }) => quantity * price)
  // The buyer's id goes along for the check and is undefined for a sale without a member.
  const voucher = body.voucherCode ? validVoucher(call, body.voucherCode, buyer?.id) : undefined
  if (voucher) records.put('cooperative/vouchers', { ...voucher, usedCount: (voucher.usedCount ?? 0) + 1 })
  const total = afterVoucher(worth, voucher)
  // A cash amount sent along with a savings payment is ignored, and a missing one counts as 0.
  const cashAmount = isCash ? (body.cashAmount ?? 0) : 0
  if (isCash && cashAmount < total) throw new Refusal(422, `Uang tunai kurang dari total belanja ${rupiah(total)}.`)
  // The buyer is certain here, because a savings payment without one was refused above. For cash
  // the code stays undefined, and saleEntry falls back on its default, which it then does not use.
  const savingsCode = isCash ? undefined : payFromSavings(records, buyer!.id, total, saleMemo(id))

  // Goods worth 45000 sold for 35000 and paid with 50000 give a discount of 10000 and change of
  // 15000. The buyer was read before the savings were drawn, so the receipt shows the balance
  // before this payment.
  const sale: CoopSale = {
    id,
    date: now(),
    items,
    discount: worth - total,
    voucherCode: voucher?.code ?? null,
    total,
    paymentMethod: body.paymentMethod,
    cashAmount,
    changeAmount: isCash ? cashAmount - total : 0,
    cashierName: call.user.full_name,
    memberId: buyer?.id ?? null,
    member: buyer ? { memberNo: buyer.memberNo, name: buyer.name, sukarelaBalance: buyer.sukarelaBalance } : null,
  }
  records.put('cooperative/sales', sale)
  const { reference, date, lines, description } = saleEntry(sale, dayAt(call), cost, savingsCode)
  post(call, reference, date, lines, description)
  call.announce('coop_pos_update')
  call.announce('coop_sales_update')
  return { data: sale }
}

export const sales: Family = {
  actions: [
    action({
      method: 'post',
      path: 'cooperative/toko/checkout',
      who: cashiers,
      body: fields,
      run: checkout,
    }),
    {
      method: 'get',
      path: 'cooperative/toko/sales/me',
      who: signedIn,
      run: (call) => {
        const member = ownMember(call)
        // A user who is not a member gets an empty list and not an error.
        return { data: member ? newestFirst(call.records.find('cooperative/sales', { memberId: member.id })) : [] }
      },
    },
  ],
}
