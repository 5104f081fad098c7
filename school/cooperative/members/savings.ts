import {
  action,
  forbidden,
  found,
  Refusal,
  text,
  type Answer,
  type Call,
  type CallWith,
  type Family,
} from '../../engine/action.ts'
import { is, required } from '../../engine/body.ts'
import { activeMember, dayAt, ownAsMember, savingsReaders } from './access.ts'
import {
  accountOf,
  balanceOf,
  categoryOf,
  moveCash,
  newestFirst,
  showAccount,
  showMovement,
  type Account,
} from './accounts.ts'

const path = 'cooperative/savings'
const movements = 'cooperative/saving-transactions'
const rights = { DEPOSIT: 'cooperative.savings.deposit', WITHDRAWAL: 'cooperative.savings.withdraw' }

export const cashFields = {
  type: required(is.oneOf('DEPOSIT', 'WITHDRAWAL')),
  amount: required(is.number, 'Nominal wajib diisi.'),
  description: is.text,
}

/** A deposit or withdrawal at the counter, by the rules of the account's category. */
export function serve(
  call: Call,
  account: Account,
  { type, amount, description }: CallWith<typeof cashFields>['body'],
) {
  const { records } = call
  if (!call.can(rights[type])) throw forbidden()
  // Who has left may still fetch what came in afterwards, such as last year's share of the profit.
  if (type === 'DEPOSIT') activeMember(records, account.memberId)
  const { code, name, isActive, isWithdrawable } = categoryOf(records, account)
  if (type === 'WITHDRAWAL' && (['POKOK', 'WAJIB'].includes(code) || isWithdrawable === false)) {
    throw new Refusal(409, `${name} tidak dapat ditarik.`)
  }
  if (type === 'DEPOSIT' && isActive === false) throw new Refusal(409, `${name} tidak lagi menerima setoran.`)
  const principal = accountOf(records, account.memberId, 'POKOK')
  const owesPrincipal = principal && categoryOf(records, principal).isActive && !balanceOf(records, principal.id)
  if (type === 'DEPOSIT' && code !== 'POKOK' && owesPrincipal) throw new Refusal(409, 'Simpanan Pokok belum lunas.')
  // The markers of a correction are the school's alone to write.
  const memo = text(description).replace(/\[(DIBATALKAN|KOREKSI\/REVERSAL)\]/g, '($1)')
  return moveCash(call, account, { type, amount, description: memo })
}

/** What the counter took in and paid out. Sales, payrolls and opening balances moved no cash here. */
function cashBetween(call: Call): Answer {
  const { records, query } = call
  const rows = records.find(movements, { isCash: true }).filter(({ date }) => {
    const day = dayAt(call, date)
    return (!query.startDate || day >= query.startDate) && (!query.endDate || day <= query.endDate)
  })
  return {
    bare: newestFirst(rows).map((movement) => {
      const account = found(records.get(path, movement.savingId))
      const { name, memberNo } = found(records.get('cooperative/members', account.memberId))
      return { ...showMovement(movement), memberName: name, memberNo, savingType: categoryOf(records, account).name }
    }),
  }
}

function reverse(call: Call, reason: string): Answer {
  const { records } = call
  const wrong = found(records.get(movements, call.id))
  const account = found(records.get(path, wrong.savingId))
  activeMember(records, account.memberId)
  if (/\[(DIBATALKAN|KOREKSI\/REVERSAL)\]/.test(wrong.description))
    throw new Refusal(409, 'Transaksi ini tidak dapat dikoreksi lagi.')
  // Its other side is a sale, a payroll or a share of the profit, which would stay as it is.
  if (!wrong.isCash) throw new Refusal(409, 'Hanya transaksi tunai di loket yang dapat dikoreksi.')
  const type = wrong.type === 'DEPOSIT' ? 'WITHDRAWAL' : 'DEPOSIT'
  const opposite = moveCash(call, account, { type, amount: wrong.amount, description: `[KOREKSI/REVERSAL] ${reason}` })
  records.put(movements, { ...wrong, description: `${wrong.description} [DIBATALKAN]`.trim() })
  return { data: showMovement(opposite) }
}

export const savings: Family = {
  actions: [
    {
      method: 'get',
      path,
      who: savingsReaders,
      // All movements of all members would be megabytes; they come with one member or one account.
      run: ({ records }) => ({
        data: records.find(path).map((one) => showAccount(records, one, { withMovements: false })),
      }),
    },
    { method: 'get', path: `${path}/transactions`, who: savingsReaders, run: cashBetween },
    {
      method: 'get',
      path: `${path}/:id`,
      who: [...savingsReaders, 'cooperative.members.view', 'cooperative.loans.view.list', ownAsMember()],
      run: ({ records, id, allowed }) => ({ bare: showAccount(records, allowed(records.get(path, id))) }),
    },
    action({
      method: 'post',
      path: `${path}/:id/transactions`,
      who: Object.values(rights),
      body: cashFields,
      run: (call) => ({ data: showMovement(serve(call, found(call.records.get(path, call.id)), call.body)) }),
    }),
    action({
      method: 'post',
      path: `${path}/transactions/:id/reverse`,
      who: rights.WITHDRAWAL,
      body: { reason: required(is.text, 'Alasan koreksi wajib diisi.') },
      run: (call) => reverse(call, call.body.reason),
    }),
  ],
}
