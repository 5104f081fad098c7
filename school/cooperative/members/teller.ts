/*
 * Books one visit to the counter: any number of savings movements, at most one loan instalment,
 * and a receipt number for the whole. Savings go through serve, so the rules of each category hold
 * here as they do for a single movement. A refusal thrown at any step takes back the steps before
 * it.
 */
import { action, found, Refusal, type Answer, type CallWith, type Family } from '../../engine/action.ts'
import { is, required } from '../../engine/body.ts'
import { payInstallment } from '../loans/loans.ts'
import { dayAt, tellers } from './access.ts'
import { cashFields, serve } from './savings.ts'

const fields = {
  memberId: required(is.id, 'ID Anggota tidak valid.'),
  savingsTransactions: is.list(is.object({ savingId: required(is.id), ...cashFields })),
  loanInstallments: is.list(is.object({ installmentId: required(is.id), installmentNo: is.number })),
  notes: is.text,
}

function post(call: CallWith<typeof fields>): Answer {
  const { records } = call
  const { memberId, savingsTransactions = [], loanInstallments = [] } = call.body
  found(records.get('cooperative/members', memberId))
  if (!savingsTransactions.length && !loanInstallments.length) throw new Refusal(422, 'Tidak ada yang dibayarkan.')
  if (loanInstallments.length > 1) throw new Refusal(422, 'Hanya satu angsuran yang dapat dibayar sekaligus.')
  const checkOwner = (row: { memberId: string }) => {
    if (row.memberId !== memberId) throw new Refusal(422, 'Rekening atau pinjaman itu milik anggota lain.')
  }

  const moves = savingsTransactions.map((move) => ({
    move,
    account: found(records.get('cooperative/savings', move.savingId)),
  }))
  // Principal savings go first, because serve refuses other deposits while they are unpaid. A
  // visit with 20,000 compulsory and 50,000 principal thus succeeds in whichever order it was
  // typed.
  const isPrincipal = ({ account }: (typeof moves)[number]) => Number(account.type === 'POKOK')
  for (const { account, move } of moves.sort((a, b) => isPrincipal(b) - isPrincipal(a))) {
    checkOwner(account)
    serve(call, account, move)
  }
  // The owner is known from the row that payInstallment returns, so the check follows the payment,
  // and its refusal undoes it.
  for (const { installmentId } of loanInstallments) checkOwner(payInstallment(call, installmentId))

  const day = dayAt(call).replaceAll('-', '')
  // Numbers start at 1 each day, as in KSR/20250315/0001. Counting last means a refused visit uses
  // none.
  const last = (records.get('cooperative/receipts', day)?.last ?? 0) + 1
  records.put('cooperative/receipts', { id: day, last })
  return { data: { receiptNumber: `KSR/${day}/${String(last).padStart(4, '0')}`, timestamp: new Date().toISOString() } }
}

export const teller: Family = {
  actions: [
    action({
      method: 'post',
      path: 'cooperative/teller',
      who: tellers,
      body: fields,
      run: post,
    }),
  ],
}
