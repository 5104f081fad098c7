/*
 * Draws the controls and the table of the payroll page. Month, year, ticks and page number belong
 * to the parent and come in as props with their setters, while the member type and the search text
 * live here. Those two narrow the rows passed to the table, and changing a filter goes back to the
 * first page. Printing, exporting and posting are handed up to the parent, which works from its
 * own unfiltered rows.
 */
import { FileSpreadsheet, Printer } from 'lucide-react'
import { useState, type ReactNode } from 'react'

import { AppButton } from '@/ui/controls/AppButton'
import { AppInput } from '@/ui/controls/AppInput'
import { Checkbox } from '@/ui/controls/Checkbox'
import { FieldFrame } from '@/ui/controls/FieldFrame'
import { Filters } from '@/ui/data/Filters'
import { ListTools } from '@/ui/data/ListTools'
import { Badge } from '@/ui/feedback/Badge'
import { SearchableSelect } from '@/ui/select/SearchableSelect'

import { PayrollDeductionsTable } from './PayrollDeductionsTable'
import { categoryHeading, filterPayroll, type PayrollColumns, type PayrollDeductionRow } from './rules'

/**
 * Values are text, so months and years are turned into strings for the select and back into
 * numbers on choice: '3' becomes 3.
 */
type Options = { value: string; label: string }[]

/**
 * Extends the column choice, so savingCategories, visibleColumns and showLoans can go to the table
 * unchanged.
 */
type Props = PayrollColumns & {
  selectedMonth: number
  setSelectedMonth: (month: number) => void
  selectedYear: number
  setSelectedYear: (year: number) => void
  monthOptions: Options
  yearOptions: Options
  handlePrintPayroll: () => void
  handleExportExcel: () => void
  /**
   * Hides posting and cancelling altogether when false; printing and exporting stay available.
   */
  isOperator: boolean
  isPosted: boolean
  /**
   * Typed as true because this button can only ask for the question to open. Closing it is not
   * this component's concern.
   */
  setShowPostConfirm: (isShown: true) => void
  setShowCancelConfirm: (isShown: true) => void
  /**
   * The rows of the whole month, before type and search are applied. Posting is disabled when this
   * is empty, not when a filter happens to match nobody.
   */
  payrollData: PayrollDeductionRow[]
  /**
   * Expects the complete map, not just the box that changed. The checkbox spreads the present map
   * first, because sending one code alone would make the parent forget the other choices.
   */
  setVisibleColumns: (columns: Record<string, boolean>) => void
  setShowLoans: (isShown: boolean) => void
  loading: boolean
  /** Stands in place of the rows when they could not be read. */
  failure?: ReactNode
  /**
   * May lie past the last page when a fresh read brings fewer rows, so it is capped at totalPages
   * before it reaches the table.
   */
  payrollPage: number
  payrollLimit: number
  setPayrollPage: (page: number) => void
  setPayrollLimit: (limit: number) => void
}

/**
 * 'ALL' is the resting value: it counts as no active filter, takes away the clear button, and is
 * what an emptied select falls back to.
 */
const typeOptions = [
  { value: 'ALL', label: 'Semua Tipe Anggota' },
  { value: 'TEACHER', label: 'Guru & Staf' },
  { value: 'STUDENT', label: 'Siswa' },
  { value: 'GENERAL', label: 'Umum' },
]

/**
 * Works out the visible rows on each render from props and local filters, so there is no second
 * copy of the data to keep in step.
 */
export function PayrollDeductionsSection(props: Props) {
  const { savingCategories, visibleColumns, showLoans, loading, failure, payrollLimit, setPayrollPage } = props
  // Narrows the view alone. A search that leaves 3 of 200 members on screen still prints, exports
  // and posts for the 200.
  const [type, setType] = useState('ALL')
  const [search, setSearch] = useState('')
  const rows = filterPayroll(props.payrollData, type, search)
  // At least 1, so an empty list still has a valid page: 0 rows give 1, and 51 rows at 25 a page
  // give 3.
  const totalPages = Math.max(1, Math.ceil(rows.length / payrollLimit))
  // While true, the print and export tools are left out and posting is disabled, so nobody acts on
  // rows that have not arrived. Cancelling a posted month does not depend on it.
  const isUnread = loading || !!failure
  // Wraps a setter so that a new month, filter or page size also returns to page 1; otherwise
  // someone on page 4 could land in the middle of a different list. Paging itself uses the bare
  // setter. The comma in <Value,> keeps the parser from reading it as a JSX tag.
  const anew =
    <Value,>(set: (value: Value) => void) =>
    (value: Value) => {
      set(value)
      // React batches this with the setter before it, so both take effect in one render.
      setPayrollPage(1)
    }

  return (
    <>
      <div className="grid card grid-cols-1 gap-3 p-3">
        <div className="grid grid-cols-2 items-end gap-2 lg:grid-cols-4">
          <FieldFrame label="Bulan:">
            <SearchableSelect
              aria-label="Pilih Bulan Rekap Gaji"
              placeholder="Pilih Bulan..."
              emptyMessage="Tidak ditemukan."
              options={props.monthOptions}
              value={String(props.selectedMonth)}
              onValueChange={anew((month: string) => props.setSelectedMonth(Number(month)))}
            />
          </FieldFrame>
          <FieldFrame label="Tahun:">
            <SearchableSelect
              aria-label="Pilih Tahun Rekap Gaji"
              placeholder="Pilih Tahun..."
              emptyMessage="Tidak ditemukan."
              options={props.yearOptions}
              value={String(props.selectedYear)}
              onValueChange={anew((year: string) => props.setSelectedYear(Number(year)))}
            />
          </FieldFrame>
          <div className="flex items-end gap-2 max-lg:col-span-2 lg:contents">
            <div className="grow lg:order-last">
              <AppInput
                aria-label="Cari anggota potongan gaji"
                placeholder="Cari nama / no. anggota..."
                value={search}
                onChange={({ target }) => anew(setSearch)(target.value)}
              />
            </div>
            <Filters count={Number(type !== 'ALL')} onClear={() => anew(setType)('ALL')}>
              <FieldFrame label="Tipe:">
                <SearchableSelect
                  aria-label="Filter Tipe Anggota"
                  placeholder="Semua Tipe Anggota"
                  emptyMessage="Tidak ditemukan."
                  options={typeOptions}
                  clearable={type !== 'ALL'}
                  value={type}
                  onValueChange={anew((chosen: string) => setType(chosen || 'ALL'))}
                />
              </FieldFrame>
            </Filters>
          </div>
        </div>
        <div className="flex flex-wrap items-center gap-x-4 gap-y-2">
          <span className="text-sm font-medium">Potongan Simpanan:</span>
          {savingCategories.map((category) => (
            <Checkbox
              key={category.code}
              label={categoryHeading(category)}
              aria-label={`Potongan ${category.name}`}
              checked={!!visibleColumns[category.code]}
              onChange={(isOn) => props.setVisibleColumns({ ...visibleColumns, [category.code]: isOn })}
            />
          ))}
          <Checkbox
            label="Potongan Pinjaman"
            aria-label="Tampilkan Kolom Pinjaman"
            checked={showLoans}
            onChange={props.setShowLoans}
          />
        </div>
        <div className="flex flex-wrap items-center justify-end gap-2">
          <ListTools
            tools={[
              !isUnread && { label: 'Cetak Laporan', icon: Printer, onClick: props.handlePrintPayroll },
              !isUnread && { label: 'Ekspor Excel', icon: FileSpreadsheet, onClick: props.handleExportExcel },
            ]}
          />
          {props.isOperator &&
            (props.isPosted ? (
              <>
                <Badge variant="success">Posted</Badge>
                <AppButton
                  variant="remove"
                  title="Batalkan Posting Gaji"
                  onClick={() => props.setShowCancelConfirm(true)}
                >
                  Batalkan
                </AppButton>
              </>
            ) : (
              <AppButton
                disabled={isUnread || !props.payrollData.length}
                onClick={() => props.setShowPostConfirm(true)}
              >
                Posting Potongan Gaji
              </AppButton>
            ))}
        </div>
      </div>
      {failure || (
        <PayrollDeductionsTable
          data={rows}
          {...{ savingCategories, visibleColumns, showLoans, loading }}
          pagination={{
            currentPage: Math.min(props.payrollPage, totalPages),
            totalPages,
            totalItems: rows.length,
            itemsPerPage: payrollLimit,
            onPageChange: setPayrollPage,
            onLimitChange: anew(props.setPayrollLimit),
          }}
        />
      )}
    </>
  )
}
