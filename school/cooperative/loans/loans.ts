/*
 * Handles loans from request to settlement. A request is stored as PENDING with a provisional
 * plan. A decision then makes it REJECTED with a reason, or APPROVED with a plan counted from that
 * day and a disbursement in the journal. Instalments live inside the loan's row and are paid
 * strictly in order, each payment writing the whole row again, until the last one turns the loan
 * to PAID. Answers about single loans pass through `showLoan`, which joins the borrower's savings
 * and other loans at the moment of asking.
 */
import { billedInstallments } from '../../../src/cooperative/loans/rules.ts'
import { signedIn } from '../../engine/access.ts'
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
import type { Records, Row } from '../../engine/store.ts'
import { activeMember, dayAt, loanReaders, ownAsMember, ownMember, tellers } from '../members/access.ts'
import { accountsOf, balanceOf, categoryOf, rupiah } from '../members/accounts.ts'
import { book, disbursementEntry, repaymentEntry } from '../members/journal.ts'
import { planInstallments } from './schedule.ts'

const path = 'cooperative/loans'
type Loan = Row<typeof path>

const sum = (amounts: number[]) => amounts.reduce((total, amount) => total + amount, 0)
/**
 * Keeps the stored order, which is the order of the due dates. `noteInstallment` relies on this
 * when it takes the first entry as the next one to pay.
 */
const unpaidOf = ({ installments }: Loan) => installments.filter(({ status }) => status === 'UNPAID')

/**
 * Days are compared as text, so both need the same year-first form. An instalment due on
 * 2030-02-05 is not overdue on that day but is on 2030-02-06. A pending request has unpaid
 * instalments too, hence the check of the status.
 */
export const isOverdue = (loan: Loan, today: string) =>
  loan.status === 'APPROVED' && unpaidOf(loan).some(({ dueDate }) => dueDate < today)

function showLoan(records: Records, loan: Loan) {
  const { id, name, memberNo, type, siswaId, guruId } = found(records.get('cooperative/members', loan.memberId))
  const savingsBreakdown = accountsOf(records, id).map((account) => {
    return { categoryName: categoryOf(records, account).name, amount: balanceOf(records, account.id) }
  })
  // The loan shown is left out of its own history. `file` and `decide` store the loan before they
  // show it, so it would otherwise turn up here as well.
  const loanHistory = records
    .find(path, { memberId: id })
    .filter((other) => other.id !== loan.id)
    .map((other) => ({ id: other.id, amount: other.amount, status: other.status }))
  const totalSavings = sum(savingsBreakdown.map(({ amount }) => amount))
  return { ...loan, member: { id, name, memberNo, type, siswaId, guruId, totalSavings, savingsBreakdown, loanHistory } }
}

/** Those of the member whom the query names, or the asker's own. */
function loansAskedFor(call: Call) {
  // The fallback keeps `memberId` defined for an asker who is not a member. If it were undefined,
  // the next line would take the branch without a filter.
  const memberId = call.query.own ? (ownMember(call)?.id ?? '') : call.query.memberId
  return call.onlyAllowed(call.records.find(path, memberId === undefined ? {} : { memberId }))
}

function list(call: Call): Answer {
  const { status, search } = call.query
  const wanted = text(search).trim().toLowerCase()
  // The search comes last because name and member number exist only after `showLoan` has joined
  // them. An empty search matches every loan. `createdAt` is an ISO time in UTC, so comparing the
  // text puts the newest first.
  const data = loansAskedFor(call)
    .filter((loan) => !status || loan.status === status)
    .sort((a, b) => b.createdAt.localeCompare(a.createdAt))
    .map((loan) => showLoan(call.records, loan))
    .filter(({ member }) => `${member.name} ${member.memberNo}`.toLowerCase().includes(wanted))
  return { data }
}

/**
 * Gives two different sets of cards. Without `own` they count files for the office, even if the
 * query names one member; with `own` they describe the asker's debt.
 */
function metrics(call: Call): Answer {
  const loans = loansAskedFor(call)
  const being = (...states: Loan['status'][]) => loans.filter(({ status }) => states.includes(status))
  const [waiting, running] = [being('PENDING'), being('APPROVED')]
  if (!call.query.own) {
    // Sums the amounts lent, settled loans included, and takes off nothing for what has been
    // repaid.
    const card3Val = rupiah(sum(being('APPROVED', 'PAID').map(({ amount }) => amount)))
    return { data: { card1Val: `${waiting.length} Berkas`, card2Val: `${running.length} Berjalan`, card3Val } }
  }
  const today = dayAt(call)
  const billed = running.flatMap((loan) => billedInstallments(loan, today))
  // Shows on the first card only when no request is waiting, so a pending request hides a running
  // loan there. The second card then adds up unpaid principal without interest, while the third
  // uses full amounts.
  const standing = running.length ? 'Berjalan' : 'Tidak Ada'
  return {
    data: {
      card1Val: waiting.length ? 'Menunggu' : standing,
      card2Val: rupiah(sum(running.flatMap(unpaidOf).map(({ principal }) => principal))),
      card3Val: rupiah(sum(billed.map(({ amount }) => amount))),
      isOverdue: running.some((loan) => isOverdue(loan, today)),
      hasApprovedLoans: running.length > 0,
    },
  }
}

const requestFields = {
  memberId: is.id,
  amount: required(is.number, 'Nominal pinjaman wajib diisi.'),
  duration: required(is.number, 'Tenor wajib diisi.'),
  interestRate: is.number,
}

/**
 * A missing profile, a missing setting or one that is no number all end as a rate of 0.
 */
const usualRate = (records: Records) =>
  Number(records.get('cooperative/settings', 'profile')?.cooperative_default_interest_rate) || 0

function file(call: CallWith<typeof requestFields>): Answer {
  const { records, body } = call
  const own = ownMember(call)?.id
  const memberId = body.memberId ?? own
  if (!memberId) throw new Refusal(409, 'Anda belum terdaftar sebagai anggota koperasi.')
  // A member may file for themselves without a permission; filing for somebody else needs one.
  if (memberId !== own && !call.can('cooperative.loans.approve', 'cooperative.members.manage')) throw forbidden()
  activeMember(records, memberId)
  // Nobody sets the rate of their own loan.
  const interestRate = (memberId === own ? null : body.interestRate) ?? usualRate(records)
  const { amount, duration } = body
  // Whole rupiah only: fractions would upset the rounding in `planInstallments`, which also
  // divides by the duration and so needs at least 1.
  if (!Number.isSafeInteger(amount) || amount < 100_000) throw new Refusal(422, 'Nominal pinjaman minimal Rp 100.000.')
  if (!Number.isInteger(duration) || duration < 1 || duration > 60)
    throw new Refusal(422, 'Tenor harus 1 sampai 60 bulan.')
  if (interestRate < 0 || interestRate > 100) throw new Refusal(422, 'Bunga harus 0 sampai 100 persen.')
  // A running loan without arrears does not stop a new request; a pending one or an overdue
  // instalment does.
  for (const other of records.find(path, { memberId })) {
    if (other.status === 'PENDING') throw new Refusal(409, 'Masih ada pengajuan yang menunggu keputusan pengurus.')
    if (isOverdue(other, dayAt(call))) throw new Refusal(409, 'Masih ada angsuran yang melewati jatuh tempo.')
  }
  const terms = { amount, duration, interestRate }
  const createdAt = new Date().toISOString()
  const loan: Loan = {
    id: crypto.randomUUID(),
    memberId,
    ...terms,
    ...planInstallments(terms, dayAt(call)),
    status: 'PENDING',
    createdAt,
  }
  records.put(path, loan)
  call.announce('cooperative_sync')
  return { data: showLoan(records, loan) }
}

const decisionFields = { status: required(is.oneOf('APPROVED', 'REJECTED')), rejectionReason: is.text }

function decide(call: CallWith<typeof decisionFields>): Answer {
  const { records, body } = call
  const request = found(records.get(path, call.id))
  // Once decided, a loan never passes here again, so its disbursement is not booked twice.
  if (request.status !== 'PENDING') throw new Refusal(409, 'Pengajuan ini sudah diputuskan.')
  let loan: Loan = { ...request, status: body.status, decidedAt: new Date().toISOString() }
  if (body.status === 'APPROVED') {
    // Membership may have ended while the request was waiting, so it is checked again before money
    // goes out.
    activeMember(records, loan.memberId)
    // Replaces the provisional plan, its ids and due dates included. Asked for on 5 January and
    // approved on the 20th, the loan has its first instalment due on 20 February.
    loan = { ...loan, ...planInstallments(loan, dayAt(call)) }
    book(call, disbursementEntry(records, loan))
  } else {
    loan = { ...loan, rejectionReason: text(body.rejectionReason).trim() }
    if (!loan.rejectionReason) throw new Refusal(422, 'Alasan penolakan wajib diisi.')
  }
  records.put(path, loan)
  call.announce('cooperative_sync')
  return { data: showLoan(records, loan) }
}

/** Marks the next unpaid instalment as paid, without an entry in the journal. The last one settles the loan. */
export function noteInstallment(records: Records, installmentId: string, paidDate = new Date().toISOString()) {
  const before = found(
    records.find(path).find(({ installments }) => installments.some(({ id }) => id === installmentId)),
  )
  // A loan that is not running yields an empty list, so the next check refuses it. Passing that
  // check also proves that the list has a first entry, on which the `!` below depends.
  const unpaid = before.status === 'APPROVED' ? unpaidOf(before) : []
  if (!unpaid.some(({ id }) => id === installmentId))
    throw new Refusal(409, 'Angsuran ini sudah lunas atau belum ditagihkan.')
  if (unpaid[0]!.id !== installmentId) throw new Refusal(409, 'Angsuran sebelumnya harus dilunasi terlebih dahulu.')
  const paid = { ...unpaid[0]!, status: 'PAID', paidDate } as const
  const installments = before.installments.map((one) => (one.id === paid.id ? paid : one))
  // `unpaid` was taken before this payment, so a length of 1 means that nothing is left after it.
  const loan: Loan = { ...before, installments, status: unpaid.length > 1 ? 'APPROVED' : 'PAID' }
  records.put(path, loan)
  return { loan, paid }
}

/** The same, paid in cash and booked. */
export function payInstallment(call: Call, installmentId: string) {
  // The function is exported, so it checks the permission itself and does not lean on the route.
  if (!call.can('cooperative.loans.repay')) throw forbidden()
  const { loan, paid } = noteInstallment(call.records, installmentId)
  book(call, repaymentEntry(call.records, loan, paid))
  return loan
}

const readers = [...loanReaders, ownAsMember()]

export const loans: Family = {
  actions: [
    // The counter bills the next instalment, so every teller reads the list.
    { method: 'get', path, who: [...readers, ...tellers], run: list },
    { method: 'get', path: `${path}/metrics`, who: readers, run: metrics },
    {
      method: 'get',
      path: `${path}/:id`,
      who: readers,
      run: ({ records, id, allowed }) => ({ data: showLoan(records, allowed(records.get(path, id))) }),
    },
    action({ method: 'post', path, who: signedIn, body: requestFields, run: file }),
    action({
      method: 'put',
      path: `${path}/:id/status`,
      who: 'cooperative.loans.approve',
      body: decisionFields,
      run: decide,
    }),
    {
      method: 'post',
      path: `${path}/installments/:id/pay`,
      who: 'cooperative.loans.repay',
      // The id in this path is the instalment's, not the loan's.
      run: (call) => ({ data: showLoan(call.records, payInstallment(call, call.id)) }),
    },
  ],
}
