/*
 * Leads the cooperative's books from an empty start to a completed setup, and can take them back
 * again. Mode, cut-off date, completion and the traces of the opening balance and import sit in
 * one setup record, read through setupOf and altered through changeSetup. The status is worked out
 * anew from that record and the stored kinds whenever it is asked for. Completion is refused until
 * the profile and the chart of accounts are there and, except in mode NEW, the opening balance is
 * posted. A reset removes the chosen kinds and then brings the setup record into line with what is
 * left.
 */
import { administrators, holdersOf } from '../../engine/access.ts'
import { action, Refusal, type Answer, type Call, type CallWith, type Family } from '../../engine/action.ts'
import { is, required } from '../../engine/body.ts'
import type { Kind, Records } from '../../engine/store.ts'
import { ACCOUNTS } from '../chart.ts'
import { checkOpen, credit, debit, entry, post } from '../ledger.ts'
import { OPENING } from '../members/accounts.ts'
import { coverStock } from '../store/stock.ts'
import { ensureAccounts } from './accounts.ts'
import { accountAt, bookkeepers, bookReaders, lastYear, pastDay } from './common.ts'
import { profileOf } from './settings.ts'
import { changeSetup, importFields, importSubledger, reconcile, setupOf } from './subledger.ts'

/**
 * The opening entry has one fixed id, by which a later one finds and replaces it and a reset
 * recognises what to keep.
 */
const OPENING_BALANCE = 'AJP-SALDO-AWAL'

function statusOf(records: Records) {
  const { mode, cutoffDate, completedAt, hasOpeningBalance } = setupOf(records)
  const count = (kind: Kind) => records.find(kind).length
  const stats = {
    journals: count('cooperative/journal'),
    members: count('cooperative/members'),
    products: count('cooperative/products'),
  }
  // Five checks, each worth 20 points in progressPercentage below: another check needs another
  // weight there.
  const checklist = {
    profileConfigured: !!profileOf(records).cooperative_name,
    coaInitialized: Object.values(ACCOUNTS).every((code) => accountAt(records, code)),
    openingBalancePosted: hasOpeningBalance,
    membersImported: stats.members > 0,
    storeProductsImported: stats.products > 0,
  }
  // completedAt outranks mode. With three checks met and no completion the progress is 60. All
  // five give 100 while the status still says IN_PROGRESS, and a completed setup shows 100 even
  // without members or products.
  return {
    status: completedAt ? 'COMPLETED' : mode ? 'IN_PROGRESS' : 'NOT_STARTED',
    mode,
    cutoffDate,
    completedAt,
    checklist,
    progressPercentage: completedAt ? 100 : Object.values(checklist).filter(Boolean).length * 20,
    simulationStats: stats,
  }
}

const startFields = {
  mode: required(is.oneOf('NEW', 'ANNUAL_TRANSITION', 'MID_YEAR_CUTOFF'), 'Mode wajib dipilih.'),
  cutoffDate: required(is.date, 'Tanggal cut-off wajib diisi.'),
}

/**
 * Also the last step of postOpeningBalance, whose body carries the same two fields.
 */
function setMode(call: CallWith<typeof startFields>): Answer {
  changeSetup(call.records, { mode: call.body.mode, cutoffDate: pastDay(call, call.body.cutoffDate) })
  return { data: statusOf(call.records) }
}

const openingFields = {
  ...startFields,
  notes: is.text,
  entries: required(
    is.list(
      is.object({
        accountCode: required(is.text),
        type: required(is.oneOf('DEBIT', 'CREDIT')),
        amount: required(is.number),
      }),
    ),
  ),
}

/** A second opening balance takes the place of the first. */
function postOpeningBalance(call: CallWith<typeof openingFields>): Answer {
  const { records, body } = call
  const date = pastDay(call, body.cutoffDate)
  const before = records.get('cooperative/journal', OPENING_BALANCE)
  // Taking the old entry away changes the books on its own date, which may differ from the new
  // one, so that date is checked before the removal.
  if (before) checkOpen(records, before.date)
  records.remove('cooperative/journal', OPENING_BALANCE)
  const lines = body.entries.map(({ accountCode, type, amount }) =>
    (type === 'DEBIT' ? debit : credit)(accountCode, amount),
  )
  const posted = post(call, OPENING_BALANCE, date, lines, `[AJP] ${body.notes || 'Saldo awal neraca'}`)
  // Judged by the lines of the posted entry, not by the entries sent. A cooperative in mode NEW
  // may begin with none.
  if (!posted.lines.length && body.mode !== 'NEW')
    throw new Refusal(422, 'Saldo awal wajib diisi untuk migrasi pembukuan.')
  // An import may have come before this balance. Its loans then have to be reconciled with the
  // entry just posted, so this must follow post.
  if (setupOf(records).importedLoans) reconcile(call, date)
  coverStock(call)
  changeSetup(records, { hasOpeningBalance: true })
  // Stores mode and cut-off from this body, so posting an opening balance works without a separate
  // call to set the mode.
  return setMode(call)
}

/**
 * Members and products are on the checklist but are not demanded here. Completing again is not
 * refused and moves completedAt to the new moment.
 */
function complete(call: Call): Answer {
  const { records } = call
  const { checklist, mode } = statusOf(records)
  if (!checklist.profileConfigured) throw new Refusal(409, 'Profil koperasi belum diisi di Pengaturan Koperasi.')
  if (!checklist.coaInitialized) throw new Refusal(409, 'Bagan akun belum diinisialisasi.')
  if (!checklist.openingBalancePosted && mode !== 'NEW') throw new Refusal(409, 'Saldo awal neraca belum diposting.')
  coverStock(call)
  changeSetup(records, { completedAt: new Date().toISOString() })
  return { data: statusOf(records) }
}

/** What a reset takes away whole. Whoever adds a kind to the cooperative names it here. */
const purged: Record<'transactions' | 'members' | 'products', Kind[]> = {
  transactions: [
    'cooperative/closing',
    'cooperative/cash-voucher',
    'cooperative/asset',
    'cooperative/payroll',
    'cooperative/payroll-list',
    'cooperative/shu-period',
    'cooperative/receipts',
    'cooperative/sales',
    'cooperative/stock-in',
    'cooperative/stock-movements',
    'cooperative/opname',
    'cooperative/vouchers',
    'cooperative/point-exchanges',
    'cooperative/bills',
    'cooperative/rat',
    'cooperative/rat-agenda',
    'cooperative/rat-attendance',
    'cooperative/rat-vote',
    'cooperative/rat-vote-key',
    'cooperative/rat-voter',
    'cooperative/rat-resolution',
    'cooperative/rat-minute',
    'cooperative/tickets',
  ],
  members: [
    'cooperative/members',
    'cooperative/pins',
    'cooperative/savings',
    'cooperative/saving-transactions',
    'cooperative/loans',
  ],
  products: ['cooperative/products', 'cooperative/product-categories', 'cooperative/suppliers'],
}

/** What the books are made of, and must go on agreeing with. */
const lasting: Kind[] = [
  'cooperative/account',
  'cooperative/journal',
  'cooperative/closing',
  'cooperative/cash-voucher',
  'cooperative/asset',
  'cooperative/shu-period',
  'cooperative/setup',
  'cooperative/members',
  'cooperative/savings',
  'cooperative/saving-transactions',
  'cooperative/loans',
  'cooperative/products',
  'cooperative/sales',
  'cooperative/stock-in',
  'cooperative/stock-movements',
  'cooperative/opname',
]

const resetFields = {
  purgeTransactions: is.flag,
  purgeOpeningBalances: is.flag,
  purgeMembers: is.flag,
  purgeProducts: is.flag,
  resetSetupStatus: is.flag,
}

/**
 * The order matters: transactions go first, sparing opening records where asked, then members and
 * products go whole, and the setup record is adjusted last. Without any flag nothing is removed.
 */
function reset(call: CallWith<typeof resetFields>): Answer {
  const { records, body } = call
  // Without a second argument the whole kind goes; otherwise the records whose id passes the test
  // stay.
  const purge = (kind: Kind, stays = (_id: string) => false) => {
    for (const { id } of records.find(kind)) if (!stays(id)) records.remove(kind, id)
  }
  // Transactions left behind would go on pointing to members or products that are gone.
  // resetSetupStatus is not bound by this and may come alone.
  if (!body.purgeTransactions && (body.purgeOpeningBalances || body.purgeMembers || body.purgeProducts)) {
    throw new Refusal(409, 'Saldo awal, anggota, dan produk hanya dapat dihapus bersama transaksinya.')
  }
  if (body.purgeTransactions) {
    const keepsOpening = !body.purgeOpeningBalances
    const { importedLoans } = setupOf(records)
    for (const kind of purged.transactions) purge(kind)
    // With purgeTransactions alone, the opening entry and the SAV-INIT- entries stay. With
    // purgeMembers as well, the SAV-INIT- entries go and the opening entry stays. With
    // purgeOpeningBalances the whole journal goes.
    purge(
      'cooperative/journal',
      (id) => keepsOpening && (id === OPENING_BALANCE || (id.startsWith('SAV-INIT-') && !body.purgeMembers)),
    )
    purge('cooperative/saving-transactions', (id) => keepsOpening && id.startsWith(OPENING))
    // Loans from the import belong to the opening position. Any other loan was granted in the
    // transactions being purged.
    purge('cooperative/loans', (id) => keepsOpening && !!importedLoans?.includes(id))
    // What is left here are imported loans. Their payments went with the journal and the receipts,
    // so the schedule starts over: a loan with 3 of 10 installments paid comes out with all 10
    // unpaid.
    for (const loan of records.find('cooperative/loans')) {
      const installments = loan.installments.map((one) => ({ ...one, status: 'UNPAID', paidDate: null }) as const)
      records.put('cooperative/loans', { ...loan, status: 'APPROVED', installments })
    }
  }
  // Takes the whole kinds, so opening savings and imported loans spared above go here after all.
  if (body.purgeMembers) for (const kind of purged.members) purge(kind)
  // Products that stay have just lost their stock movements, which is why the stock is covered
  // again.
  if (body.purgeProducts) for (const kind of purged.products) purge(kind)
  else if (body.purgeTransactions) coverStock(call)
  // Either flag has removed the loans by now. If the list stayed, the next opening balance would
  // reconcile loans that no longer exist.
  if (body.purgeOpeningBalances || body.purgeMembers) changeSetup(records, { importedLoans: null })
  // purgeMembers alone leaves the opening entry in the journal, so the flag falls only together
  // with that entry.
  if (body.purgeOpeningBalances) changeSetup(records, { hasOpeningBalance: false })
  if (body.resetSetupStatus) changeSetup(records, { mode: null, cutoffDate: null, completedAt: null })
  call.announce('coop_accounting_update')
  call.announce('cooperative_sync')
  return { data: null }
}

const path = (name: string) => `cooperative/setup/${name}`

/**
 * Reading the status is open to bookReaders and the steps of the setup to bookkeepers. The reset
 * has a list of its own.
 */
export const setup: Family = {
  lasting,
  actions: [
    { method: 'get', path: path('status'), who: bookReaders, run: ({ records }) => ({ data: statusOf(records) }) },
    action({ method: 'post', path: path('mode'), who: bookkeepers, body: startFields, run: setMode }),
    { method: 'post', path: path('initialize-coa'), who: bookkeepers, run: ({ records }) => ensureAccounts(records) },
    action({
      method: 'post',
      path: path('opening-balance'),
      who: bookkeepers,
      body: openingFields,
      run: postOpeningBalance,
    }),
    action({
      method: 'post',
      path: path('import-subledger'),
      who: bookkeepers,
      body: importFields,
      run: importSubledger,
    }),
    { method: 'post', path: path('complete'), who: bookkeepers, run: complete },
    action({
      method: 'post',
      path: path('reset-simulation-data'),
      who: [holdersOf('KETUA_KOPERASI'), administrators],
      body: resetFields,
      run: reset,
    }),
  ],
  seeds: {
    cakrawala: {
      'cooperative/setup': () => {
        const cutoffDate = `${lastYear()}-01-01`
        const completedAt = `${cutoffDate}T08:00:00+07:00`
        return [
          {
            id: 'setup',
            mode: 'ANNUAL_TRANSITION',
            cutoffDate,
            completedAt,
            hasOpeningBalance: true,
            importedLoans: null,
          },
        ]
      },
      'cooperative/journal': () => {
        // Both sides must come to the same sum: 35 and 60 million in debit, 70 and 25 million in
        // credit, 95 million each.
        const lines = [
          debit(ACCOUNTS.cash, 35_000_000),
          debit(ACCOUNTS.bank, 60_000_000),
          credit(ACCOUNTS.equity, 70_000_000),
          credit(ACCOUNTS.reserve, 25_000_000),
        ]
        return [entry(OPENING_BALANCE, `${lastYear()}-01-01`, lines, '[AJP] Saldo awal neraca')]
      },
    },
  },
}
