// How a year's surplus is divided, and how the year is closed.
import { correctionOf, paysDue } from '../../../src/cooperative/savings/rules.ts'
import { countsForShu, shuShares, type ShuPeriodDetail, type ShuShare } from '../../../src/cooperative/shu/rules.ts'
import { clockIn } from '../../engine/clock.ts'
import { ACCOUNTS } from '../chart.ts'
import { credit, debit, entry, within, type Reader } from '../ledger.ts'
import { accountsOf, categoryOf, isMoneyIn, movementsOf } from '../members/accounts.ts'
import { sum } from './common.ts'
import { incomeStatement } from './statements.ts'

/**
 * Without the result, so that a period can be divided before it has one.
 */
type Period = Omit<ShuPeriodDetail, 'result'>

export const spanOf = ({ startDate, endDate }: Pick<Period, 'startDate' | 'endDate'>) => ({
  from: startDate.slice(0, 10),
  to: endDate.slice(0, 10),
})

/**
 * Works from the books alone and ignores any totals the period already has. Rounding gives the
 * whole rupiah that a period is meant to hold.
 */
export function totalsOf(records: Reader, period: Pick<Period, 'startDate' | 'endDate'>) {
  const { totalRevenue, totalExpense } = incomeStatement(records, spanOf(period)).summary
  return { totalRevenue: Math.round(totalRevenue), totalExpense: Math.round(totalExpense) }
}

/** What a member had saved at the year's end, and how much business they did within it. */
function standingOf(records: Reader, memberId: string, period: Period, zone: unknown) {
  const span = spanOf(period)
  // The day is taken in the given zone. Seven hours ahead of UTC, a sale at 18:00Z on 31 December
  // belongs to the next year.
  const dayOf = (at: string) => clockIn(zone, at).slice(0, 10)
  const isInYear = (at?: string | null) => !!at && within(span)({ date: dayOf(at) })
  const accounts = accountsOf(records, memberId)
  // Counts all movements up to the last day, also those of earlier years, whereas turnover looks
  // within the year alone. Money out is negative: 500,000 paid in and 200,000 withdrawn leave
  // 300,000.
  const capital = accounts
    .filter((account) => countsForShu({ category: categoryOf(records, account) }))
    .flatMap(({ id }) => movementsOf(records, id))
    // What was corrected after the year's end was never saved.
    .filter((movement) => dayOf(movement.date) <= span.to && !correctionOf(movement))
    .map((movement) => (isMoneyIn(movement) ? movement.amount : -movement.amount))
  // The period's own rules decide what counts as business, not the general configuration.
  const { includeStorePurchases, includeLoans, includeSavingsDeposit } = period.rules
  const purchases = includeStorePurchases ? records.find('cooperative/sales', { memberId }) : []
  const installments = includeLoans
    ? records.find('cooperative/loans', { memberId }).flatMap((loan) => loan.installments)
    : []
  const deposits = (includeSavingsDeposit ? accounts : []).flatMap(({ id }) => movementsOf(records, id)).filter(paysDue)
  // A sale counts with its total, a loan with just the interest of installments paid in the year,
  // and a deposit with its amount. Unpaid installments have no paidDate and drop out.
  const turnover = [
    ...purchases.filter(({ date }) => isInYear(date)).map(({ total }) => Number(total)),
    ...installments.filter(({ paidDate }) => isInYear(paidDate)).map(({ interest }) => interest),
    ...deposits.filter(({ date }) => isInYear(date)).map(({ amount }) => amount),
  ]
  return { capital: sum(capital), turnover: sum(turnover) }
}

/** Everything is rounded down to whole rupiah. What is left, and what no member has a claim to, goes to the reserve. */
export function divide(records: Reader, period: Period, zone?: unknown): NonNullable<ShuPeriodDetail['result']> {
  // A loss gives 0, so no share can turn negative.
  const surplus = Math.max(0, period.totalRevenue - period.totalExpense)
  const fund = (share: ShuShare) => Math.floor((surplus * period.rules[share]) / 100)
  // A member who is not active needs capital to be listed; their turnover then counts as well.
  const members = records
    .find('cooperative/members')
    .map((member) => ({ member, ...standingOf(records, member.id, period, zone) }))
    // Who has left since had still saved at the year's end.
    .filter(({ member, capital, turnover }) => capital || (member.status === 'ACTIVE' && turnover))
    .map(({ member: { id, memberNo, name }, ...standing }) => ({ memberId: id, memberNo, name, ...standing }))
  // Divides a fund in proportion to the chosen base. A fund of 40 among three equal members gives
  // 13 each. If nobody has any of that base the part is 0, which also avoids dividing by zero.
  const partOf = (share: ShuShare, base: 'capital' | 'turnover') => {
    const whole = sum(members.map((member) => member[base]))
    return (member: (typeof members)[number]) => (whole ? Math.floor((fund(share) * member[base]) / whole) : 0)
  }
  const [byCapital, byTurnover] = [partOf('porsiJasaModal', 'capital'), partOf('porsiJasaTransaksi', 'turnover')]
  const allocations = members.map((member) => {
    const [jasaModal, jasaTransaksi] = [byCapital(member), byTurnover(member)]
    return { ...member, jasaModal, jasaTransaksi, total: jasaModal + jasaTransaksi }
  })
  const funds = Object.fromEntries(shuShares.map((share) => [share, fund(share)])) as Record<ShuShare, number>
  // The two member funds shrink from their percentage to what was really allotted, in the example
  // from 40 to 39.
  funds.porsiJasaModal = sum(allocations.map(({ jasaModal }) => jasaModal))
  funds.porsiJasaTransaksi = sum(allocations.map(({ jasaTransaksi }) => jasaTransaksi))
  // Must come last, when the other funds are final. The missing rupiah goes to the reserve, after
  // which the funds add up to the surplus.
  funds.porsiCadangan += surplus - sum(Object.values(funds))
  return { funds, allocations }
}

/** Empties the year's revenue and expense accounts into the equity. */
export function closingOf(records: Reader, period: Period) {
  const { sections, summary } = incomeStatement(records, spanOf(period))
  // Turns a signed amount into a line: above zero a debit, otherwise a credit of the opposite
  // amount.
  const side = (code: string, amount: number) => (amount > 0 ? debit(code, amount) : credit(code, -amount))
  // Relies on incomeStatement giving revenue first and expenses second. With 1,000 revenue and 700
  // expenses, revenue is debited 1,000, expenses are credited 700 and equity is credited 300. A
  // loss debits the equity instead.
  const lines = [
    ...sections[0]!.rows.map(({ code, amount }) => side(code, amount)),
    ...sections[1]!.rows.map(({ code, amount }) => side(code, -amount)),
    side(ACCOUNTS.equity, -summary.netIncome),
  ]
  return entry(`AJP-TUTUP-${period.year}`, period.endDate, lines, `[AJP] Tutup buku ${period.year}`)
}
