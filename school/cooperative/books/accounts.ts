/*
 * Keeps the cooperative's chart of accounts. Reading builds a tree from the flat records and adds
 * balances from the books; creating and updating both end in save, which checks the code, the
 * parent and the type before storing. Journal entries and saving categories refer to an account by
 * code, so isInUse guards against changing or removing a code they rely on.
 */
import type { CoopAccount } from '../../../src/cooperative/accounting/rules.ts'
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
import type { Records } from '../../engine/store.ts'
import { accountTypes, defaultChart, type Account } from '../chart.ts'
import { balanceOf, booksOf, sumsOf } from '../ledger.ts'
import { accountAt, bookkeepers, bookReaders, chartOf, sum } from './common.ts'

const kind = 'cooperative/account'
const path = 'cooperative/accounts'

/**
 * Sums the books once, then walks down from the accounts without a parent, at level 1. An account
 * appears only if its chain of parents ends in null.
 */
function treeOf(records: Records) {
  const chart = chartOf(records)
  const sums = sumsOf(booksOf(records))
  const below = (parentId: string | null, level: number): CoopAccount[] =>
    chart
      .filter((account) => account.parentId === parentId)
      .map((account) => {
        const children = below(account.id, level + 1)
        const own = sums.get(account.code)
        // A balance includes everything below it: 100 of its own and children with 30 and 20 give
        // 150. The journalCount is for the account itself, without its children.
        const balance = sum([balanceOf(account, own), ...children.map((child) => child.balance)])
        return { ...account, level, children, balance, journalCount: own?.count ?? 0 }
      })
  return below(null, 1)
}

/**
 * With tree=false the answer is a plain list of matching accounts. Otherwise it stays a tree,
 * where a parent that does not match is kept as long as something below it does.
 */
function list({ records, query }: Call): Answer {
  const wanted = text(query.search).trim().toLowerCase()
  const fits = ({ code, name, type }: CoopAccount) =>
    (!query.type || type === query.type) && `${code} ${name}`.toLowerCase().includes(wanted)
  const flat = (accounts: CoopAccount[]): CoopAccount[] =>
    accounts.flatMap((account) => [{ ...account, children: [] }, ...flat(account.children)])
  // Children are pruned before their parent is tested, so the test sees whether any match remains
  // beneath it. Balances stay those of the full tree.
  const pruned = (accounts: CoopAccount[]): CoopAccount[] =>
    accounts
      .map((account) => ({ ...account, children: pruned(account.children) }))
      .filter((account) => fits(account) || account.children.length)
  return { data: query.tree === 'false' ? flat(treeOf(records)).filter(fits) : pruned(treeOf(records)) }
}

/** Entries and saving categories name an account by its code. */
const isInUse = (records: Records, { code }: Account) =>
  sumsOf(booksOf(records)).has(code) || records.find('cooperative/saving-categories', { accountCode: code }).length > 0

function save(call: Call, account: Account): Answer {
  const { records } = call
  const { id, type, parentId } = account
  const code = account.code.trim()
  // The first digit of a code is the place of its type in accountTypes, counted from 1: the third
  // type needs codes that begin with 3.
  const digit = accountTypes.indexOf(type) + 1
  if (!code.startsWith(String(digit))) throw new Refusal(422, `Kode akun golongan ini harus diawali angka ${digit}.`)
  // The account's own record is left out, or saving it without a new code would clash with itself.
  if (records.find(kind, { code }).some((other) => other.id !== id))
    throw new Refusal(409, `Kode akun ${code} sudah digunakan.`)
  const parent = records.get(kind, parentId)
  // A parentId that matches no account is refused here too, since a missing parent has no type to
  // agree.
  if (parentId && parent?.type !== type) throw new Refusal(422, 'Akun induk harus berasal dari golongan yang sama.')
  // Walks up from the chosen parent to the top. Meeting the account itself would close a loop, and
  // treeOf, which starts from null, would no longer reach any account in it.
  for (let above = parent; above; above = records.get(kind, above.parentId)) {
    if (above.id === id) throw new Refusal(422, 'Akun tidak dapat ditempatkan di bawah dirinya sendiri.')
  }
  records.put(kind, { ...account, code, name: account.name.trim() })
  call.announce('coop_accounting_update')
  return { data: records.get(kind, id) }
}

const code = required(is.text, 'Kode akun wajib diisi')
/**
 * The code is optional for an update, which then keeps the old one; the create route puts the
 * required version back.
 */
const fields = {
  code: code.optional(),
  name: required(is.text, 'Nama akun wajib diisi'),
  isHeader: is.flag,
  parentId: is.id,
}

function update(call: CallWith<typeof fields>) {
  const before = found(call.records.get(kind, call.id))
  const account = { ...before, ...call.body }
  // A system account or one in use may still be renamed or moved, but its code stays and it cannot
  // become a header. One that is a header already may remain so.
  const isFixed = before.isSystem || isInUse(call.records, before)
  if (isFixed && account.code.trim() !== before.code)
    throw new Refusal(409, 'Kode akun yang sudah dipakai tidak dapat diubah.')
  if (isFixed && account.isHeader && !before.isHeader) {
    throw new Refusal(409, 'Akun yang dipakai untuk menjurnal tidak dapat dijadikan akun induk.')
  }
  return save(call, account)
}

/**
 * System accounts, parents and accounts in use are kept. Removing a parent would cut its children
 * off from the tree.
 */
function remove({ records, id, announce }: Call): Answer {
  const account = found(records.get(kind, id))
  if (account.isSystem) throw new Refusal(409, 'Akun sistem tidak dapat dihapus')
  if (records.find(kind, { parentId: id }).length) throw new Refusal(409, 'Akun ini masih memiliki sub-akun.')
  if (isInUse(records, account)) throw new Refusal(409, 'Akun yang sudah dipakai tidak dapat dihapus.')
  records.remove(kind, id)
  announce('coop_accounting_update')
  return { data: null }
}

/** Adds those of these accounts whose codes are free. */
export function ensureAccounts(records: Records, accounts = defaultChart()) {
  for (const account of accounts) {
    // The parent is looked up anew by the first digit of the code followed by 000, as its id here
    // may differ from the default one: 1100 goes under 1000. Parents must therefore come before
    // their children in the list.
    const parentId = account.parentId && (accountAt(records, `${account.code[0]}000`)?.id ?? null)
    // An existing code is left untouched, with whatever name it has been given, so a second run
    // adds nothing.
    if (!accountAt(records, account.code)) records.put(kind, { ...account, parentId })
  }
  return { data: { count: accounts.length } }
}

export const accounts: Family = {
  actions: [
    { method: 'get', path, who: bookReaders, run: list },
    action({
      method: 'post',
      path,
      who: bookkeepers,
      body: { ...fields, code, type: required(is.oneOf(...accountTypes)) },
      // These values come first, so the body overrides those it names. isSystem and isActive are
      // not among its fields.
      run: (call) =>
        save(call, {
          id: crypto.randomUUID(),
          isHeader: false,
          isSystem: false,
          isActive: true,
          parentId: null,
          ...call.body,
        }),
    }),
    action({ method: 'put', path: `${path}/:id`, who: bookkeepers, body: fields, run: update }),
    { method: 'delete', path: `${path}/:id`, who: bookkeepers, run: remove },
    {
      method: 'post',
      path: `${path}/ensure-defaults`,
      who: bookkeepers,
      run: ({ records }) => ensureAccounts(records),
    },
  ],
  seeds: { cakrawala: { [kind]: defaultChart } },
}
