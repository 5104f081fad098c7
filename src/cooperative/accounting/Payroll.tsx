/*
 * Lets a user pick a month, choose which deductions count, and then print, export, post or cancel
 * them. The month drives one live query; its rows, saving kinds and last printed list give the
 * default ticks, and those ticks shape the columns shown, the totals asked about and the request
 * sent. Printing and exporting both go through listed, which may first note the list on the
 * server. Posting and cancelling both go through ask, which confirms before it writes.
 */
import { lazy, Suspense, useState, type ComponentProps } from 'react'
import toast from 'react-hot-toast'

import { getSignedPaperSettings } from '@/cooperative/papers/signers'
import { formatLedgerRupiah } from '@/cooperative/rules'
import { getCoopDocSettings } from '@/cooperative/settings/api'
import { readAnew } from '@/core/cache'
import { MONTH_NAMES } from '@/core/dates'
import { useLiveQuery } from '@/core/live'
import { errorText, orNull } from '@/core/request'
import { getCurrentMonth } from '@/core/time'
import { formatTanggalJamZona } from '@/core/zoned'
import { PrintAtOnce } from '@/print/preview/PrintAtOnce'
import { saveWorkbook } from '@/print/xlsx/saveWorkbook'
import { useConfirm, type ConfirmRequest } from '@/ui/dialog/Confirm'
import { AppAlert } from '@/ui/feedback/AppAlert'
import { Reading } from '@/ui/feedback/Feedback'

import { PayrollDeductionsSection } from './PayrollDeductionsSection'
import { payrollSheet } from './payrollSheet'
import { bookQueries } from './queries'
import { changedSince, payrollMonthName, payrollRecap, type PayrollCategory, type PayrollColumns } from './rules'
import { useKeepsBooks } from './state'
import { useCancelPayroll, usePostPayroll, usePrintPayroll } from './writes'

/**
 * Loaded when a paper is first rendered, so opening the page does not wait for the print layout.
 */
const PrintPayrollDeductions = lazy(() => import('./PrintPayrollDeductions'))

/**
 * Values are month numbers from 1 as text: place 0 gives '1', place 11 gives '12'.
 */
const monthOptions = MONTH_NAMES.map((label, place) => ({ value: String(place + 1), label }))

/**
 * The choice with nothing left out. Comparing its total with that of the ticked columns shows how
 * much a posting would leave unbooked.
 */
const everyColumn = (savingCategories: PayrollCategory[]): PayrollColumns => ({
  savingCategories,
  visibleColumns: Object.fromEntries(savingCategories.map(({ code }) => [code, true])),
  showLoans: true,
})

/**
 * Names at most three members and counts the rest: five changes give three amounts before and
 * after, then "dan 2 anggota lain". With three or fewer the tail is dropped, since others is 0.
 */
function wordChanges(changes: ReturnType<typeof changedSince>) {
  const told = changes.slice(0, 3).map(({ name, before, now }) => {
    return `${name}: ${formatLedgerRupiah(before)} menjadi ${formatLedgerRupiah(now)}`
  })
  const others = changes.length - told.length
  return `${told.join('; ')}${others ? `; dan ${others} anggota lain` : ''}.`
}

/** A month's deductions from pay: the choices, and what is done with them. */
export default function Payroll() {
  const [thisYear, thisMonth] = getCurrentMonth().split('-').map(Number) as [number, number]
  // Stays undefined until a month or year is picked, so the page opens on the current month.
  // Picking one of the two stores both, keeping the other as it stood.
  const [chosen, choose] = useState<{ month: number; year: number }>()
  const { month, year } = chosen ?? { month: thisMonth, year: thisYear }
  // A code missing here means the user has not decided, and the default below applies. The section
  // hands back the whole map at the first tick, so from then on the kinds shown at that moment are
  // decided, even after a change of month.
  const [ticked, setTicked] = useState<Record<string, boolean>>({})
  // Undefined means undecided, which must stay distinct from false: a user who switches loans off
  // must not get the default back.
  const [withLoans, setWithLoans] = useState<boolean>()
  const [page, setPage] = useState(1)
  const [limit, setLimit] = useState(25)
  const [paper, print] = useState<ComponentProps<typeof PrintPayrollDeductions>>()
  const monthQuery = bookQueries.payroll({ month, year })
  // With staleTime 0 a cached month counts as stale at once, so returning to it reads it again
  // instead of trusting old amounts.
  const payroll = useLiveQuery({ ...monthQuery, staleTime: 0 }, { shortestPause: 5000 })
  // The defaults hold while nothing has been read, so the code below can work with an empty,
  // unposted month.
  const { rows = [], savingCategories = [], isPosted = false, printed } = payroll.data ?? {}
  // Until the user says otherwise, the kinds that the pay office was told to deduct, or else those that somebody owes.
  const told = isPosted ? [...rows, ...(printed?.rows ?? [])] : (printed?.rows ?? rows)
  // A kind is on when the user ticked it or, failing that, when at least one row in told has a
  // nonzero saving under its code. The ?? matters here: a stored false is kept, where || would
  // turn the kind on again.
  const visibleColumns = Object.fromEntries(
    savingCategories.map(({ code }) => [code, ticked[code] ?? told.some(({ savings }) => savings[code])]),
  )
  // Until a list is printed or posted, loans are shown even if nobody owes one. Afterwards they
  // start shown only if a row in told carries pokok or jasa.
  const isDecided = isPosted || !!printed
  const showLoans = withLoans ?? (!isDecided || told.some(({ loan }) => loan.pokok || loan.jasa))
  const columns = { savingCategories, visibleColumns, showLoans }
  // Sent both when posting and when noting a print. It holds the month, codes and loan flag but no
  // amounts, and it is built from the same choices as the columns, so the request and the screen
  // name the same kinds.
  const deductions = {
    month,
    year,
    savingCodes: savingCategories.map(({ code }) => code).filter((code) => visibleColumns[code]),
    includeLoans: showLoans,
  }
  const monthText = `${payrollMonthName(month)} ${year}`

  // Compared under the present columns, so changing the ticks can change what the warning lists.
  // Without a printed list there is nothing to compare.
  const changed = printed ? changedSince(printed.rows, rows, columns) : []
  const isOperator = useKeepsBooks()

  const confirm = useConfirm()
  const post = usePostPayroll()
  const cancel = useCancelPayroll()
  // Stops without writing if the user declines. A failed write is swallowed, so setLoading(false)
  // is reached on success and failure alike and the dialog does not stay busy.
  async function ask(question: ConfirmRequest, write: () => Promise<unknown>) {
    if (!(await confirm({ ...question, withProgress: true }))) return
    await write().catch(() => {}) // its toast has told why
    confirm.setLoading(false)
  }
  // Reads the month again before asking, so the amounts in the question are newer than those on
  // screen may be.
  async function askToPost() {
    // Members pay at the counter while this page is open.
    const now = await readAnew(monthQuery).catch((error: unknown) => void toast.error(errorText(error)))
    // A failed read has shown its toast and left undefined. A month that someone else has posted
    // meanwhile ends here too, without a question.
    if (!now || now.isPosted) return
    const { sums } = payrollRecap(now.rows, columns)
    const given = now.printed?.rows
    // Stays undefined when nothing was printed and false when nothing changed; either way the
    // sentence about the printed total is filtered out of the description.
    const isChanged = given && changedSince(given, now.rows, columns).length > 0
    const dicetak = isChanged && formatLedgerRupiah(payrollRecap(given, columns).sums.total)
    // The ticks follow the last list that was made, which may have been one of several.
    const left = payrollRecap(now.rows, everyColumn(savingCategories)).sums.total - sums.total
    // If everything comes to 500.000 and the ticked columns to 420.000, left is 80.000 and the
    // question says so. At 0 that sentence is dropped.
    const description = [
      `Potongan yang dicentang, sebesar ${formatLedgerRupiah(sums.total)} untuk seluruh anggota, dibukukan ke simpanan dan angsuran mereka.`,
      dicetak && `Daftar yang dicetak berjumlah ${dicetak}.`,
      left > 0 && `Yang tidak dicentang, sebesar ${formatLedgerRupiah(left)}, tidak dibukukan untuk bulan ini.`,
    ]
      .filter(Boolean)
      .join(' ')
    void ask({ title: `Posting potongan gaji ${monthText}?`, description, confirmText: 'Posting' }, () =>
      post.mutateAsync(deductions),
    )
  }
  function askToCancel() {
    const description = 'Setoran dan angsuran dari posting ini dibalik, dan bulan ini terbuka kembali.'
    void ask(
      { title: `Batalkan posting ${monthText}?`, description, confirmText: 'Batalkan Posting', style: 'danger' },
      () => cancel.mutateAsync({ month, year }),
    )
  }

  /** What whoever keeps the books hands to the pay office is noted. A school that keeps no such lists refuses it. */
  const note = usePrintPayroll()
  // Gives the rows to hand out. For a bookkeeper in an unposted month these are the ones the
  // noting returns, so the paper matches what was recorded; for others, for a posted month, or
  // when noting yields null, they are the rows on screen.
  async function listed() {
    const noted = isOperator && !isPosted ? await note.mutateAsync(deductions).catch(orNull) : null
    return noted ?? rows
  }

  // Setting the paper mounts the print view below, and its onDone clears it again. The columns are
  // copied in at this moment, so later ticks do not alter a paper under way.
  async function handlePrintPayroll() {
    const [data, coopSettings] = await Promise.all([listed(), getSignedPaperSettings()])
    print({ data, coopSettings, ...columns, month, year })
  }

  // Errors in noting, reading the settings or saving the workbook that reach this point end in the
  // same toast, so the caller needs no catch of its own.
  async function handleExportExcel() {
    try {
      const [data, { cooperative_name }] = await Promise.all([listed(), getCoopDocSettings()])
      const fileName = `Rekap_Potongan_Koperasi_${payrollMonthName(month).toUpperCase()}_${year}.xlsx`
      await saveWorkbook([payrollSheet(data, columns, cooperative_name, monthText)], fileName)
      toast.success('Rekap potongan gaji koperasi berhasil diekspor ke Excel!')
    } catch {
      toast.error('Gagal mengekspor data ke Excel.')
    }
  }

  // Runs from next year down to 2020: in 2025 the length is 7, giving 2026 to 2020.
  const years = Array.from({ length: thisYear - 2018 }, (_, place) => String(thisYear + 1 - place))
  return (
    <>
      {changed.length > 0 && (
        <AppAlert variant="warning">
          {isPosted ? 'Yang dibukukan berbeda dari daftar yang dicetak' : 'Daftar ini berubah sejak dicetak'}{' '}
          {formatTanggalJamZona(printed!.at)}, sedangkan gaji dipotong menurut yang dicetak. {wordChanges(changed)}
          {!isPosted && ' Cetak lagi untuk bagian gaji sebelum posting.'}
        </AppAlert>
      )}
      <PayrollDeductionsSection
        {...columns}
        {...{ monthOptions, isPosted }}
        setShowLoans={setWithLoans}
        selectedMonth={month}
        setSelectedMonth={(next) => choose({ month: next, year })}
        selectedYear={year}
        setSelectedYear={(next) => choose({ month, year: next })}
        yearOptions={years.map((value) => ({ value, label: value }))}
        handlePrintPayroll={() =>
          void handlePrintPayroll().catch((error: unknown) =>
            toast.error(errorText(error, 'Gagal menyiapkan cetakan.')),
          )
        }
        handleExportExcel={() => void handleExportExcel()}
        isOperator={isOperator}
        setShowPostConfirm={() => void askToPost()}
        setShowCancelConfirm={askToCancel}
        payrollData={rows}
        setVisibleColumns={setTicked}
        loading={payroll.isLoading}
        failure={payroll.isError && <Reading query={payroll} name="Potongan gaji" />}
        payrollPage={page}
        payrollLimit={limit}
        setPayrollPage={setPage}
        setPayrollLimit={setLimit}
      />
      {paper && (
        <Suspense>
          <PrintAtOnce onDone={() => print(undefined)}>
            <PrintPayrollDeductions {...paper} />
          </PrintAtOnce>
        </Suspense>
      )}
    </>
  )
}
