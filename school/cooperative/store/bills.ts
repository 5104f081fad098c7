/*
 * Sells phone credit, electricity tokens and the like to members, who pay from their savings. A
 * purchase checks membership, price and customer number, then takes the money, posts the ledger
 * entry and keeps the bill. The products come from a fixed list of offers, the same for both
 * schools.
 */
import { signedIn } from '../../engine/access.ts'
import { action, found, Refusal, type Answer, type CallWith, type Family } from '../../engine/action.ts'
import { is, required } from '../../engine/body.ts'
import type { Seed } from '../../engine/store.ts'
import { ACCOUNTS } from '../chart.ts'
import { credit, debit, post } from '../ledger.ts'
import { dayAt } from '../members/access.ts'
import { rupiah } from '../members/accounts.ts'
import { now } from './common.ts'
import { payFromSavings } from './sales.ts'
import { ownActiveMember } from './vouchers.ts'

const kind = 'cooperative/bill-products'
const fields = {
  productId: required(is.id, 'Produk wajib dipilih'),
  customerNo: required(is.text, 'Nomor tujuan wajib diisi.'),
  amount: required(is.number),
}

/** Stands in for the provider, which knows every number but those that end in four zeros. */
function providerRefusal(customerNo: string) {
  // Spaces, plus signs and hyphens don't count, so `0812 340-0000` becomes 08123400000 and is
  // refused for its four zeros.
  const digits = customerNo.replace(/[\s+-]/g, '')
  if (!/^\d{4,20}$/.test(digits) || digits.endsWith('0000'))
    return 'Nomor tujuan / ID pelanggan tidak dikenal oleh penyedia.'
  return undefined
}

function buy(call: CallWith<typeof fields>): Answer {
  const { records, body } = call
  const member = ownActiveMember(call)
  const { name, price, cost } = found(records.get(kind, body.productId))
  // The page sends the price it showed; if that has changed since, the buyer has to see the new
  // one before paying.
  if (body.amount !== price) throw new Refusal(409, `Harga ${name} sekarang ${rupiah(price)}. Muat ulang halaman ini.`)
  const message = providerRefusal(body.customerNo)
  // This "no" is returned, not thrown, so it has to come before anything is written.
  if (message) return { success: false, message }
  const bill = { id: crypto.randomUUID(), date: now(), memberId: member.id, ...body }
  const savingsCode = payFromSavings(records, member.id, price, `PPOB ${name} (${body.customerNo.trim()})`)
  // Both sides must be equal: a product costing 10,500 and sold at 12,000 debits savings 12,000
  // and credits the bank 10,500 and income 1,500.
  const lines = [debit(savingsCode, price), credit(ACCOUNTS.bank, cost), credit(ACCOUNTS.otherIncome, price - cost)]
  post(call, `POS-PPOB-${bill.id}`, dayAt(call), lines, `PPOB ${name} - ${member.name}`)
  records.put('cooperative/bills', bill)
  return { data: bill }
}

const offers: [type: string, provider: string, name: string, cost: number][] = [
  ['PULSA', 'Nusasel', 'Pulsa 10.000', 10_500],
  ['PULSA', 'Nusasel', 'Pulsa 25.000', 25_000],
  ['PULSA', 'Garuda Seluler', 'Pulsa 50.000', 50_000],
  ['PLN', 'Listrik Prabayar', 'Token Listrik 20.000', 20_500],
  ['PLN', 'Listrik Prabayar', 'Token Listrik 100.000', 100_500],
  ['DATA', 'Nusasel', 'Internet 3 GB, 30 hari', 22_000],
  ['DATA', 'Garuda Seluler', 'Internet 15 GB, 30 hari', 64_000],
  ['OTHER', 'Dompet Kita', 'Saldo Dompet Digital 50.000', 50_000],
]

/**
 * Ids follow the place in the list, so a new offer belongs at the end; elsewhere it would shift
 * the ids that bills refer to.
 */
const offered: Seed<typeof kind> = () =>
  offers.map(([type, provider, name, cost], n) => ({
    id: `ppob-${n + 1}`,
    type,
    provider,
    name,
    cost,
    price: cost + 1500,
  }))

export const bills: Family = {
  seeds: { cakrawala: { [kind]: offered }, samudra: { [kind]: offered } },
  actions: [
    {
      method: 'get',
      path: 'cooperative/ppob',
      who: signedIn,
      // The cost is left out because anyone signed in can read this list, and what the store pays
      // is for stock readers.
      run: ({ records }) => ({ data: records.find(kind).map(({ cost: _cost, ...product }) => product) }),
    },
    action({
      method: 'post',
      path: 'cooperative/ppob/transaction',
      who: signedIn,
      body: fields,
      run: buy,
    }),
  ],
}
