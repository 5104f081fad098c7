/*
 * Shows one report as a card and offers it for print and as a spreadsheet. The caller supplies a
 * query and a function that turns its data into lines; the screen, the paper and the workbook are
 * built from that function's result, so they agree in content. Both printing and exporting read
 * the query again first. A shared table component draws the screen and paper forms, with small
 * differences in spacing and colour.
 */
import type { UseQueryResult } from '@tanstack/react-query'
import clsx from 'clsx'
import { FileSpreadsheet, Printer } from 'lucide-react'
import { lazy, useState, type ReactNode } from 'react'
import toast from 'react-hot-toast'

import { formatLedgerRupiah } from '@/cooperative/rules'
import { getCoopDocSettings } from '@/cooperative/settings/api'
import { useDocumentRead } from '@/print/preview/readiness'
import { saveWorkbook } from '@/print/xlsx/saveWorkbook'
import { AppButton } from '@/ui/controls/AppButton'
import { FailedRead } from '@/ui/feedback/FailedRead'
import { Reading } from '@/ui/feedback/Feedback'
import { OnDemand } from '@/ui/form/OnDemand'
import { Card } from '@/ui/frame/Page'

import { figures } from './journalCells'

/**
 * Fetched when a print is first opened, as many visits to a report need no print view.
 */
const AccountingReportPrintModal = lazy(() => import('./AccountingReportPrintModal'))

/** A line of a report: one text, then its amounts. A heading has none. */
export type ReportLine = { text: string; amounts: (number | null)[]; look?: 'heading' | 'total'; badge?: ReactNode }

type Props<Data> = {
  title: string
  periodLabel: string
  query: UseQueryResult<Data>
  /**
   * The first label heads the text column and the rest head the amounts. Labels serve as React
   * keys, so they must differ from one another.
   */
  head: string[]
  lines: (data: Data) => ReportLine[]
  /** Stands above the lines. */
  notice?: ReactNode
}

/** One report: the same lines on screen, on paper and in a spreadsheet. */
export function ReportCard<Data>({ title, periodLabel, query, head, notice, ...props }: Props<Data>) {
  const [isPrinting, setPrinting] = useState(false)
  // Undefined until the first read succeeds, which keeps both buttons disabled. Data already read
  // stays in the query when a later read fails, so the old lines remain on screen with the failure
  // notice above them.
  const lines = query.data && props.lines(query.data)
  // The page may have been open since before the last bookings.
  useDocumentRead(title, { ...query, isLoading: query.isFetching }, { enabled: isPrinting })
  // Opens the print view at once while the new read runs. The hook above is given isFetching as
  // isLoading, so this repeat read counts as loading although older data is present.
  function print() {
    void query.refetch()
    setPrinting(true)
  }
  // Dots go and spaces become underscores: "Neraca" with "Des. 2025" gives Neraca_Des_2025.
  const fileName = `${title} ${periodLabel}`.replaceAll('.', '').replaceAll(' ', '_')

  // With throwOnError a failed read rejects here, where refetch would otherwise resolve with the
  // old data and old figures would be saved. The button catches the rejection and shows the toast.
  async function exportLines() {
    const [{ data }, { cooperative_name }] = await Promise.all([
      query.refetch({ throwOnError: true }),
      getCoopDocSettings(),
    ])
    const bold = { bold: true }
    // Three title rows and a blank one come before the headings. A null amount is passed on as
    // null, not as the '-' seen on screen, and a line with either look is bold.
    const rows = [
      ...[cooperative_name, title, periodLabel, ''].map((text) => ({ values: [text], style: bold })),
      { values: head, style: bold },
      ...props.lines(data!).map(({ text, amounts, look }) => ({ values: [text, ...amounts], style: { bold: !!look } })),
    ]
    // The text column is 55 wide and the amount columns 20.
    await saveWorkbook([{ name: title, columns: head.map((_, place) => ({ width: place ? 20 : 55 })), rows }], fileName)
  }

  return (
    <Card>
      <div className="flex flex-wrap items-center gap-2 border-b px-4 py-3">
        <div className="grow max-sm:w-full">
          <h2 className="font-semibold">{title}</h2>
          <p className="text-sm text-muted">{periodLabel}</p>
        </div>
        <AppButton
          variant="toolbarOutline"
          disabled={!lines}
          onClick={() => void exportLines().catch(() => toast.error('Gagal mengekspor data ke Excel.'))}
        >
          <FileSpreadsheet aria-hidden />
          Ekspor Excel
        </AppButton>
        <AppButton variant="toolbarOutline" disabled={!lines} onClick={print}>
          <Printer aria-hidden />
          Cetak
        </AppButton>
      </div>
      {lines ? (
        <div className="grid grid-cols-1 gap-3 p-2 sm:p-4">
          <FailedRead query={query} name="Angka terbaru" />
          {notice}
          <div className="overflow-x-auto max-sm:text-xs">
            <ReportTable head={head} lines={lines} />
          </div>
        </div>
      ) : (
        <Reading query={query} name={title} />
      )}
      {isPrinting && lines && (
        <OnDemand>
          <AccountingReportPrintModal
            onClose={() => setPrinting(false)}
            modalTitle={`Cetak ${title}`}
            reportTitle={title}
            periodLabel={periodLabel}
            fileName={`${fileName}.pdf`}
          >
            <ReportTable head={head} lines={lines} isPaper />
          </AccountingReportPrintModal>
        </OnDemand>
      )}
    </Card>
  )
}

/**
 * Paper gets tighter rows and black rules, and leaves out badges and the hover colour.
 */
function ReportTable({ head, lines, isPaper }: { head: string[]; lines: ReportLine[]; isPaper?: boolean }) {
  const cell = isPaper ? 'px-2 py-px' : 'px-2 py-1.5'
  const rule = isPaper ? 'border-black' : 'border-line-strong'
  // The text cell spans whatever the amounts leave free: with three headings, a line with two
  // amounts spans 1 and a heading with none spans 3. A line must therefore have fewer amounts than
  // there are headings. A null amount shows '-', while 0 is formatted as money.
  return (
    <table className="w-full border-collapse">
      <thead>
        <tr className={clsx('border-b', rule)}>
          {head.map((label, place) => (
            <th key={label} className={clsx(cell, place ? 'text-right' : 'text-left')}>
              {label}
            </th>
          ))}
        </tr>
      </thead>
      <tbody>
        {lines.map(({ text, amounts, look, badge }, place) => (
          <tr
            key={place}
            className={clsx(look && 'font-bold', look === 'total' && ['border-t', rule], !isPaper && 'hover:bg-hover')}
          >
            <td colSpan={head.length - amounts.length} className={clsx(cell, look === 'heading' && 'pt-3 uppercase')}>
              {text} {!isPaper && <span className="max-sm:hidden">{badge}</span>}
            </td>
            {amounts.map((amount, column) => (
              <td key={column} className={clsx(cell, figures, 'text-right')}>
                {amount === null ? '-' : formatLedgerRupiah(amount)}
              </td>
            ))}
          </tr>
        ))}
      </tbody>
    </table>
  )
}
