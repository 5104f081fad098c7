/*
 * Turns payroll rows into a paged table with one column for each chosen deduction and a total.
 * payrollRecap does the sums, and a list of label and text pairs built from its categories then
 * serves both the wide columns and the narrow cards, so the two show the same figures. The parent
 * holds the page number; the slicing happens here.
 */
import { formatLedgerRupiah } from '@/cooperative/rules'
import type { TablePagination } from '@/ui/data/Pagination'
import { Table, type TableColumn } from '@/ui/data/Table'
import { Card } from '@/ui/frame/Page'

import { amountOrDash, figures } from './journalCells'
import { categoryHeading, payrollRecap, type PayrollColumns, type PayrollDeductionRow } from './rules'

type Props = PayrollColumns & {
  /** All rows: the table shows the page that `pagination` names. */
  data: PayrollDeductionRow[]
  loading: boolean
  /**
   * Required here because the slice below multiplies by it.
   */
  pagination: TablePagination & { itemsPerPage: number }
}

/**
 * Taken from what payrollRecap returns, so a change to the recap shows up here as a type error.
 */
type Row = ReturnType<typeof payrollRecap>['rows'][number]

export function PayrollDeductionsTable({ data, loading, pagination, ...chosen }: Props) {
  // Made from the full list before slicing, so the total above the table covers all pages, not
  // just the one in view.
  const { categories, rows, sums } = payrollRecap(data, chosen)
  const { currentPage, itemsPerPage } = pagination
  // The column index picks the amount, so a row's amounts must stand in the same order as
  // categories. The card leaves out parts whose text is '-', which keeps it short.
  const parts: [label: string, text: (row: Row) => string][] = categories.map((category, column) => [
    categoryHeading(category),
    ({ amounts }) => amountOrDash(amounts[column]!),
  ])
  // Loan parts come after the savings. A missing or zero installment number shows as '-'.
  if (chosen.showLoans) {
    parts.push(
      ['Angsuran Ke-', ({ loan }) => String(loan.installmentNo || '-')],
      ['Pokok Pinjaman', ({ loan }) => amountOrDash(loan.pokok)],
      ['Jasa', ({ loan }) => amountOrDash(loan.jasa)],
    )
  }
  const amount = { align: 'right', className: figures } as const
  // Keys such as _0 name no field of the row; those columns ignore the cell value and read the row
  // instead.
  const columns: TableColumn<Row>[] = [
    { key: 'no', label: 'No' },
    { key: 'name', label: 'Nama Anggota', render: (_, row) => <Member {...row} /> },
    ...parts.map(([label, text], place): TableColumn<Row> => ({
      key: `_${place}`,
      label,
      ...amount,
      render: (_: unknown, row: Row) => text(row),
    })),
    { key: 'total', label: 'Jumlah', ...amount, render: (total) => <b>{formatLedgerRupiah(total)}</b> },
  ]
  // Pages count from 1: page 2 at 25 a page takes rows 25 up to but not including 50.
  return (
    <Card>
      <Table
        name="Potongan gaji"
        data={rows.slice((currentPage - 1) * itemsPerPage, currentPage * itemsPerPage)}
        loading={loading}
        columns={columns}
        rowKey={({ memberNo }) => memberNo}
        pagination={pagination}
        emptyMessage="Tidak ada data potongan untuk periode ini."
        toolbarLeft={!loading && <p className="font-semibold">Jumlah potongan: {formatLedgerRupiah(sums.total)}</p>}
        card={(row) => (
          <div className="min-w-0 grow">
            <div className="flex justify-between gap-3">
              <Member {...row} />
              <b className={figures}>{formatLedgerRupiah(row.total)}</b>
            </div>
            <p className="text-sm text-muted">
              {parts
                .filter(([, text]) => text(row) !== '-')
                .map(([label, text]) => `${label} ${text(row)}`)
                .join(' · ')}
            </p>
          </div>
        )}
      />
    </Card>
  )
}

const Member = ({ name, memberNo }: Row) => (
  <div className="min-w-0">
    <p className="font-medium">{name}</p>
    <p className="text-xs text-muted">{memberNo}</p>
  </div>
)
