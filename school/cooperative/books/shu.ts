/*
 * Runs the yearly division of the surplus, the SHU, from its rules to the payout. A period starts
 * as DRAFT, where its totals can be synced and its shares calculated; approving closes the year,
 * and distributing books the shares to savings and funds. The transitions return a changed period,
 * which step then saves and announces. New totals or rules clear the result, so it must be
 * calculated again before approval. Members see their own share of closed years and, if the
 * configuration allows it, an estimate for the running one.
 */
import { z } from 'zod'

import {
  DEFAULT_SHU_CONFIG,
  isClosed,
  SHU_SHARES,
  shuShares,
  sumOfShares,
  type MyShu,
  type ShuConfig,
  type ShuShare,
} from '../../../src/cooperative/shu/rules.ts'
import { signedIn, type Who } from '../../engine/access.ts'
import {
  action,
  found,
  Refusal,
  type Action,
  type Answer,
  type Call,
  type CallWith,
  type Family,
} from '../../engine/action.ts'
import { is, required } from '../../engine/body.ts'
import type { Row, Seed } from '../../engine/store.ts'
import { ACCOUNTS, systemAccount } from '../chart.ts'
import { credit, debit, post, type Reader } from '../ledger.ts'
import { dayAt, ownMember } from '../members/access.ts'
import { accountOf, categoryOf, noteMovement, openAccounts } from '../members/accounts.ts'
import { ensureAccounts } from './accounts.ts'
import { bookReaders, lastYear, sum } from './common.ts'
import { closingOf, divide, spanOf, totalsOf } from './shuShares.ts'

const kind = 'cooperative/shu-period'
const path = 'cooperative/shu/periods'
type Period = Row<typeof kind>

const managers = 'cooperative.shu.manage'
const calculators = ['cooperative.shu.calculate', managers]
const approvers = ['cooperative.shu.approve', managers]
const readers = ['cooperative.shu.view.report', 'cooperative.shu.approve', ...calculators]

/**
 * Until a configuration is stored the defaults apply. The id is dropped, so that the result can be
 * copied into a period as its rules.
 */
function configOf(records: Reader): ShuConfig {
  const { id: _, ...config } = records.get('cooperative/shu-config', 'config') ?? { id: '', ...DEFAULT_SHU_CONFIG }
  return config
}

/**
 * Accepts a number or its text, so "12.5" becomes 12.5. Text that is no number turns into NaN,
 * which the second z.number() refuses.
 */
const percent = z.union([z.number(), z.string().transform(Number)]).pipe(z.number().min(0).max(100))

const configFields = {
  ...(Object.fromEntries(shuShares.map((share) => [share, percent])) as Record<ShuShare, typeof percent>),
  includeStorePurchases: is.flag,
  includeLoans: is.flag,
  includeSavingsDeposit: is.flag,
  enableLiveEstimation: is.flag,
}

/**
 * Serves both the general configuration and the rules of a single period. The defaults lie
 * underneath, not the stored values, so a key absent from the body returns to its default.
 */
function rulesIn({ body }: CallWith<typeof configFields>): ShuConfig {
  if (sumOfShares(body) !== 100)
    throw new Refusal(422, `Total persentase harus tepat 100%, bukan ${sumOfShares(body)}%.`)
  return { ...DEFAULT_SHU_CONFIG, ...body }
}

/**
 * May be undefined. It goes to divide, which uses it to decide on which day a movement or payment
 * falls.
 */
const zoneOf = ({ shared, records }: Call) => shared.get('tenant', records.school)?.timezone

/** Every screen of the cooperative names the year; its figures are for those who may read them. */
function list({ records, can }: Call): Answer {
  const periods = records.find(kind).sort((a, b) => b.year - a.year)
  // Rules and result are left out for everyone, as the result holds the amounts of individual
  // members. For those who may not read the totals, can yields false, and spreading that adds
  // nothing.
  return {
    data: periods.map(({ rules: _rules, result: _result, totalRevenue, totalExpense, ...period }) => ({
      ...period,
      ...(can(...readers, ...bookReaders) && { totalRevenue, totalExpense }),
    })),
  }
}

const periodFields = {
  year: required(is.number, 'Tahun buku wajib diisi.'),
  startDate: required(is.date, 'Tanggal mulai wajib diisi.'),
  endDate: required(is.date, 'Tanggal selesai wajib diisi.'),
  totalRevenue: required(is.number),
  totalExpense: required(is.number),
}

/**
 * spanOf takes the first ten characters back off, so a day survives being stored whatever the
 * zone.
 */
const midnight = (day: string) => `${day}T00:00:00.000Z`

function create({ records, body }: CallWith<typeof periodFields>): Answer {
  const { from, to } = spanOf(body)
  const others = records.find(kind)
  if (!/^\d{4}$/.test(String(body.year))) throw new Refusal(422, 'Tahun buku harus empat angka.')
  if (from > to) throw new Refusal(422, 'Tanggal selesai tidak boleh mendahului tanggal mulai.')
  // Refuses fractions, negative amounts and numbers too large to be held exactly.
  if (![body.totalRevenue, body.totalExpense].every((amount) => Number.isSafeInteger(amount) && amount >= 0)) {
    throw new Refusal(422, 'Pendapatan dan beban harus berupa Rupiah utuh, tidak negatif.')
  }
  if (others.some(({ year }) => year === body.year)) throw new Refusal(409, `Tahun Buku ${body.year} sudah ada.`)
  // Both ends count as part of a year, and days written this way compare correctly as text. After
  // a year ending 2024-12-31 the next may start on 2025-01-01; a start on 2024-12-31 would
  // overlap.
  const crossed = others.find((other) => spanOf(other).from <= to && from <= spanOf(other).to)
  if (crossed) throw new Refusal(409, `Tanggalnya bertumpang tindih dengan Tahun Buku ${crossed.year}.`)
  // The rules are copied in, so a later change of the general configuration leaves this period as
  // it is. The first period ever made becomes the active one.
  const period: Period = {
    ...body,
    id: crypto.randomUUID(),
    startDate: midnight(from),
    endDate: midnight(to),
    status: 'DRAFT',
    isActive: !others.length,
    rules: configOf(records),
    result: null,
  }
  records.put(kind, period)
  return { data: period }
}

/**
 * The gate for whatever alters, approves or deletes a period. Distributing and setting the active
 * period do not pass through it, as they also concern closed years.
 */
function draftOf({ records, id }: Call) {
  const period = found(records.get(kind, id))
  if (isClosed(period)) throw new Refusal(409, `Tahun Buku ${period.year} sudah ditutup.`)
  return period
}

function save({ records, announce }: Call, period: Period): Answer {
  records.put(kind, period)
  announce('coop_accounting_update')
  return { data: null }
}

function approve(call: Call): Period {
  const period = draftOf(call)
  if (!period.result) throw new Refusal(409, 'Hitung SHU terlebih dahulu.')
  // A closed year takes no postings: the till and the counter would stand still.
  if (spanOf(period).to >= dayAt(call)) throw new Refusal(409, `Tahun Buku ${period.year} belum berakhir.`)
  // Built from what the books hold for these dates, not from the totals kept in the period. It is
  // stored under a kind of its own, apart from the journal.
  call.records.put('cooperative/closing', closingOf(call.records, period))
  return { ...period, status: 'APPROVED' }
}

/** What the cooperative owes to those who are no members. The accounts are opened with the first distribution. */
const fundAccounts = { porsiPengurus: '2910', porsiSosial: '2920', porsiPembangunan: '2930' } as const

/**
 * Credits each entitled member's voluntary savings, then books the whole payout as one journal
 * entry. The status check keeps a second call from paying twice.
 */
function distribute(call: Call): Period {
  const { records } = call
  const period = found(records.get(kind, call.id))
  if (period.status === 'DISTRIBUTED') throw new Refusal(409, `SHU ${period.year} sudah dibagikan.`)
  if (period.status !== 'APPROVED') throw new Refusal(409, 'SHU harus disahkan sebelum dibagikan.')
  // Approval demands a result, and a closed period can no longer lose it, hence the assertion.
  const { funds, allocations } = period.result!
  // After a year without surplus all funds are 0, since divide does not go below that.
  if (!sum(Object.values(funds))) throw new Refusal(409, 'Tidak ada SHU yang dapat dibagikan.')
  const description = `Pembagian SHU Tahun Buku ${period.year}`
  const voluntary = records.find('cooperative/saving-categories', { code: 'SUKARELA' })
  // One code serves the single credit line below, as all shares go to accounts of the same
  // category. The default remains when no member receives anything.
  let savingsCode: string = ACCOUNTS.voluntarySavings
  for (const { memberId, total } of allocations.filter((share) => share.total)) {
    // Who joined while voluntary savings were closed has no such account yet.
    openAccounts(records, found(records.get('cooperative/members', memberId)), voluntary)
    const account = found(accountOf(records, memberId, 'SUKARELA'))
    savingsCode = categoryOf(records, account).accountCode
    noteMovement(records, account, { type: 'INTEREST', amount: total, description })
  }
  const others = Object.entries(fundAccounts) as [ShuShare, string][]
  ensureAccounts(
    records,
    others.map(([share, code]) => systemAccount(code, SHU_SHARES[share])),
  )
  // The debit is the sum of all funds, so every share needs its credit here. A share added to the
  // rules without a line of its own would leave the entry unbalanced. The savings line equals the
  // movements noted above, because divide sets both member funds to the sum of the allocations.
  const lines = [
    debit(ACCOUNTS.equity, sum(Object.values(funds))),
    credit(savingsCode, funds.porsiJasaModal + funds.porsiJasaTransaksi),
    credit(ACCOUNTS.reserve, funds.porsiCadangan),
    ...others.map(([share, code]) => credit(code, funds[share])),
  ]
  post(call, `AJP-SHU-${period.year}`, dayAt(call), lines, `[AJP] ${description}`)
  return { ...period, status: 'DISTRIBUTED' }
}

/**
 * The flag is cleared first and the period read afterwards, so choosing the one already active
 * sets it again. The returned period is stored by step.
 */
function setActive({ records, id }: Call): Period {
  for (const other of records.find(kind, { isActive: true })) records.put(kind, { ...other, isActive: false })
  return { ...found(records.get(kind, id)), isActive: true }
}

/**
 * A refusal thrown inside change comes before save, so the period is then neither stored nor
 * announced.
 */
const step = (name: string, who: Who, change: (call: Call) => Period): Action => ({
  method: 'post',
  path: `${path}/:id/${name}`,
  who,
  run: (call) => save(call, change(call)),
})

/**
 * Someone who is no member has an undefined id, which matches no allocation, and a period without
 * a result gives an empty list.
 */
function ownShare(call: Call, { year, status, result }: Period): MyShu[] {
  const memberId = ownMember(call)?.id
  return (result?.allocations ?? [])
    .filter((share) => share.memberId === memberId)
    .map((share) => ({ ...share, year, status }))
}

/**
 * Calculated on request and not stored. Whether it is shown depends on the present configuration,
 * while the division follows the rules of the period itself. Null means no active draft, no
 * permission to estimate, or no share.
 */
function ownEstimate(call: Call) {
  const [running] = call.records.find(kind, { isActive: true, status: 'DRAFT' })
  if (!running || !configOf(call.records).enableLiveEstimation) return null
  const soFar = { ...running, ...totalsOf(call.records, running) }
  return ownShare(call, { ...soFar, result: divide(call.records, soFar, zoneOf(call)) })[0] ?? null
}

/** Last year is closed and waits for its distribution; this one runs. */
const seed: Seed<typeof kind> = (school) =>
  [lastYear(), lastYear() + 1].map((year, isRunning) => {
    // isRunning is the index of the map: 0 for last year, 1 for this one.
    const dates = { startDate: midnight(`${year}-01-01`), endDate: midnight(`${year}-12-31`) }
    const status = isRunning ? 'DRAFT' : 'APPROVED'
    const period = {
      id: `shu-${year}`,
      year,
      ...dates,
      ...totalsOf(school, dates),
      status,
      isActive: !!isRunning,
      rules: configOf(school),
    }
    return { ...period, result: isRunning ? null : divide(school, period) }
  })

export const shu: Family = {
  actions: [
    {
      method: 'get',
      path: 'cooperative/shu/config',
      who: signedIn,
      run: ({ records }) => ({ data: configOf(records) }),
    },
    action({
      method: 'put',
      path: 'cooperative/shu/config',
      who: managers,
      body: configFields,
      run: (call) => {
        call.records.put('cooperative/shu-config', { id: 'config', ...rulesIn(call) })
        return { data: configOf(call.records) }
      },
    }),
    { method: 'get', path, who: signedIn, run: list },
    action({ method: 'post', path, who: calculators, body: periodFields, run: create }),
    {
      method: 'get',
      path: `${path}/:id`,
      who: readers,
      run: ({ records, id }) => {
        const period = found(records.get(kind, id))
        // Sends the booked totals beside the stored ones, so that a reader can see when the period
        // needs another sync.
        return { data: { ...period, booked: totalsOf(records, period) } }
      },
    },
    {
      method: 'delete',
      path: `${path}/:id`,
      who: managers,
      run: (call) => {
        // draftOf runs first, so a closed year cannot be deleted.
        call.records.remove(kind, draftOf(call).id)
        return { data: null }
      },
    },
    // Other rules or totals void what was calculated.
    action({
      method: 'put',
      path: `${path}/:id/rules`,
      who: managers,
      body: configFields,
      run: (call) => save(call, { ...draftOf(call), rules: rulesIn(call), result: null }),
    }),
    step('sync', calculators, (call) => ({ ...draftOf(call), ...totalsOf(call.records, draftOf(call)), result: null })),
    step('calculate', calculators, (call) => ({
      ...draftOf(call),
      result: divide(call.records, draftOf(call), zoneOf(call)),
    })),
    step('approve', approvers, approve),
    step('distribute', approvers, distribute),
    step('set-active', managers, setActive),
    {
      method: 'get',
      path: 'cooperative/shu/my-history',
      who: signedIn,
      run: (call) => {
        // Drafts stay out, even when they have a result, because it can still change.
        const closed = call.records.find(kind).filter(isClosed)
        return { data: closed.flatMap((period) => ownShare(call, period)).sort((a, b) => b.year - a.year) }
      },
    },
    { method: 'get', path: 'cooperative/shu/my-estimate', who: signedIn, run: (call) => ({ data: ownEstimate(call) }) },
  ],
  seeds: {
    cakrawala: {
      'cooperative/shu-config': () => [{ id: 'config', ...DEFAULT_SHU_CONFIG, enableLiveEstimation: true }],
      [kind]: seed,
      'cooperative/closing': (school) =>
        school.find(kind, { status: 'APPROVED' }).map((period) => closingOf(school, period)),
    },
  },
}
