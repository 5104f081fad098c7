/*
 * Lets managers keep the kinds of savings that members can hold, while whoever is signed in can
 * read them. Creating and changing both end in save, which checks the whole merged row, stores it
 * and then brings the members' accounts in line. Before that, update and remove refuse what
 * existing accounts could not follow: a new code or a removal for a built-in kind, another ledger
 * account while money is held, a removal once there are movements.
 */
import { signedIn } from '../../engine/access.ts'
import { action, found, Refusal, type Answer, type Call, type CallWith, type Family } from '../../engine/action.ts'
import { is, required, texts } from '../../engine/body.ts'
import type { Records, Row } from '../../engine/store.ts'
import { balanceOf, movementsOf, openAccounts } from './accounts.ts'

const path = 'cooperative/saving-categories'
const managers = 'coop.manage'
const builtIn = ['POKOK', 'WAJIB', 'SUKARELA']

/**
 * Code, name and account may be left out, so that a change can send a single field. The merged row
 * is checked in save, which also catches a new category without them.
 */
const fields = {
  code: required(is.text, 'Kode wajib diisi.').optional(),
  name: required(is.text, 'Nama wajib diisi.').optional(),
  accountCode: required(is.text, 'Akun jurnal wajib dipilih.').optional(),
  ...texts('color', 'withdrawRule'),
  defaultAmount: is.number,
  order: is.number,
  isMandatory: is.flag,
  isWithdrawable: is.flag,
  isIncludedInShu: is.flag,
  isActive: is.flag,
}

const accountsIn = (records: Records, categoryId: string) => records.find('cooperative/savings', { categoryId })

function save(records: Records, changed: Row<typeof path>): Answer {
  const category = { ...changed, code: changed.code.trim().toUpperCase() }
  const { id, code, name, accountCode, defaultAmount } = category
  if (!code || !name || !accountCode) throw new Refusal(422, 'Kode, nama dan akun jurnal wajib diisi.')
  if ((defaultAmount ?? 0) < 0) throw new Refusal(422, 'Nominal default tidak boleh negatif.')
  // Codes are compared trimmed and in capitals, so ' wajib ' clashes with WAJIB. The row's own id
  // is passed over, or no category could be saved a second time.
  if (records.find(path, { code }).some((other) => other.id !== id))
    throw new Refusal(409, 'Kode simpanan sudah digunakan.')
  const [ledgerAccount] = records.find('cooperative/account', { code: accountCode })
  if (!ledgerAccount || ledgerAccount.isHeader) throw new Refusal(422, `Akun ${accountCode} tidak dapat dijurnal.`)
  records.put(path, category)
  // Accounts carry a copy of the code as their type, so a changed code has to be copied to them.
  for (const account of accountsIn(records, id)) {
    if (account.type !== code) records.put('cooperative/savings', { ...account, type: code })
  }
  // Has to follow the put, as openAccounts finds the categories in the records. This is how a new
  // or reactivated category reaches members who joined earlier.
  for (const member of records.find('cooperative/members', { status: 'ACTIVE' })) openAccounts(records, member)
  return { data: category }
}

function update({ records, id, body }: CallWith<typeof fields>) {
  const before = found(records.get(path, id))
  const category = { ...before, ...body }
  if (builtIn.includes(before.code) && category.code.trim().toUpperCase() !== before.code) {
    throw new Refusal(409, 'Kode simpanan bawaan tidak dapat diubah.')
  }
  // The money would stay behind in the old account of the books.
  if (
    category.accountCode !== before.accountCode &&
    accountsIn(records, id).some((one) => balanceOf(records, one.id))
  ) {
    throw new Refusal(409, 'Akun jurnal tidak dapat diganti selama simpanan ini masih bersaldo.')
  }
  return save(records, category)
}

function remove({ records, id }: Call): Answer {
  if (builtIn.includes(found(records.get(path, id)).code))
    throw new Refusal(409, 'Simpanan bawaan tidak dapat dihapus.')
  for (const account of accountsIn(records, id)) {
    if (movementsOf(records, account.id).length) {
      throw new Refusal(409, 'Jenis simpanan ini sudah memiliki transaksi. Nonaktifkan saja.')
    }
    records.remove('cooperative/savings', account.id)
  }
  records.remove(path, id)
  return { data: null }
}

const inOrder = (rows: Row<typeof path>[]) => rows.sort((a, b) => (a.order ?? 999) - (b.order ?? 999))

export const savingCategories: Family = {
  actions: [
    {
      method: 'get',
      path,
      who: signedIn,
      run: ({ records }) => ({ data: inOrder(records.find(path, { isActive: true })) }),
    },
    {
      method: 'get',
      path: `${path}/all`,
      who: signedIn,
      run: ({ records }) => ({ data: inOrder(records.find(path)) }),
    },
    action({
      method: 'post',
      path,
      who: managers,
      body: fields,
      run: ({ records, body }) => {
        // What the body omits stays blank, and save refuses a blank code, name or account with
        // 422. With six categories stored, the new one gets order 7 unless the body gives another.
        const blank = { code: '', name: '', accountCode: '', isActive: true, order: records.find(path).length + 1 }
        return save(records, { id: crypto.randomUUID(), ...blank, ...body })
      },
    }),
    action({ method: 'put', path: `${path}/:id`, who: managers, body: fields, run: update }),
    { method: 'delete', path: `${path}/:id`, who: managers, run: remove },
  ],
}
