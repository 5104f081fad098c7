/*
 * Shows loans as a sorted, paged table or as unfolding cards, and opens the dialogs for a request
 * and a scan. The filter from `useListFilter` feeds `useSortedPages`, whose list and sorting go to
 * the table, while search box and status choice narrow the filter again. Two facts shape the view:
 * whether the user manages loans, which brings the action buttons, and whether the loans shown are
 * all their own, which drops the borrower.
 */
import { ArrowLeftRight, Plus, ScanLine } from 'lucide-react'
import { lazy, useState, type ReactNode } from 'react'
import { useSearchParams } from 'react-router'

import { formatTanggal } from '@/core/dates'
import { useRoleFlags } from '@/core/rights'
import { CardFacts } from '@/facilities/CardFacts'
import { loanQueries, useSarprasRights } from '@/facilities/queries'
import { OUT, type AssetLoan } from '@/facilities/rules'
import { AppButton } from '@/ui/controls/AppButton'
import { DebouncedSearchInput } from '@/ui/controls/DebouncedSearchInput'
import { Select } from '@/ui/controls/Select'
import { Filters } from '@/ui/data/Filters'
import { ListTools } from '@/ui/data/ListTools'
import { NoRows } from '@/ui/data/NoRows'
import { Table, type TableColumn } from '@/ui/data/Table'
import { UnfoldingCard } from '@/ui/data/UnfoldingCard'
import { useColumns } from '@/ui/data/useColumns'
import { useListFilter } from '@/ui/data/useListFilter'
import { useSortedPages } from '@/ui/data/useSortedPages'
import { OnDemand } from '@/ui/form/OnDemand'
import { AcademicPageLayout } from '@/ui/frame/AcademicPageLayout'
import { Card } from '@/ui/frame/Page'

import { LoanStatusActions } from './LoanStatusActions'
import { LoanStatusBadge, loanStatusChoices } from './LoanStatusBadge'

/**
 * Both dialogs are fetched when first opened, so the list itself does not wait for their code.
 */
const LoanRequestForm = lazy(() => import('./LoanRequestForm'))
const QuickScanLoanModal = lazy(() => import('./QuickScanLoanModal'))

/** The circulation desk. Most people have only their own loans here, without a borrower's name on each. */
export default function SarprasLoansPage({ hideLayout = false }) {
  // Inside another page the list comes without the frame and title, which the surrounding page has
  // already.
  if (hideLayout) return <Loans />
  return (
    <AcademicPageLayout title="Peminjaman Sarpras" hardeningModuleKey="sarpras_loans">
      <Loans />
    </AcademicPageLayout>
  )
}

function Loans() {
  const isManager = useSarprasRights().loans
  const { user } = useRoleFlags()
  // An address with `?status=PENDING` gives the filter its status. Without the parameter it is '',
  // the value of the choice for all statuses.
  const { filter, narrow, isNarrowed, clear, paging } = useListFilter({ search: '', status: '' }, 25, {
    status: useSearchParams()[0].get('status') ?? '',
  })
  const { list, sorting } = useSortedPages(loanQueries, filter)
  // Compares names, not ids, on the loaded page only. If Ani sees rows of Ani and Budi, `some`
  // finds Budi and the borrower is shown; if all are Ani's, the list is personal. It is also
  // personal for a non-manager while nothing has loaded or the page is empty, as there is then no
  // other name to find.
  const isPersonal = !isManager && !list.data?.rows.some(({ Peminjam }) => Peminjam?.full_name !== user?.full_name)
  // One state for both dialogs, so they can never be open together; undefined means neither.
  const [dialog, open] = useState<'request' | 'scan'>()
  const close = () => open(undefined)
  const actions: TableColumn<AssetLoan> = {
    key: 'actions',
    label: 'Aksi',
    align: 'right',
    // No field of a loan stands behind the key `actions`, so the first argument is ignored and the
    // whole loan is used.
    render: (_, loan) => <LoanStatusActions loan={loan} />,
  }
  // The columns depend on the loaded rows: the borrower's column can appear once a page holds a
  // loan of somebody else.
  const { layout, columnsTool } = useColumns(() => [
    ...columns.filter(({ key }) => !isPersonal || key !== 'Peminjam'),
    ...(isManager ? [actions] : []),
  ])
  // The filter's count is 1 with a status chosen and 0 without; the search text is not counted.
  // `OUT` is a value for the filter alone and has no entry among `loanStatusChoices`. The cards
  // carry the same action buttons as the table's last column.
  return (
    <Card>
      <Table
        data={list}
        name="Peminjaman"
        {...layout}
        card={(loan) => (
          <LoanCard loan={loan} isPersonal={isPersonal}>
            {isManager && <LoanStatusActions loan={loan} />}
          </LoanCard>
        )}
        toolbarLeft={
          <>
            <DebouncedSearchInput
              placeholder={isPersonal ? 'Cari aset...' : 'Cari aset atau peminjam...'}
              value={filter.search}
              onChange={(search) => narrow({ search })}
            />
            <Filters count={Number(!!filter.status)} onClear={() => narrow({ status: '' })}>
              <Select
                aria-label="Status"
                className="md:w-40"
                options={[
                  { value: '', label: 'Semua status' },
                  { value: OUT, label: 'Belum kembali' },
                  ...loanStatusChoices,
                ]}
                value={filter.status}
                onChange={(status) => narrow({ status })}
              />
            </Filters>
          </>
        }
        toolbarRight={
          <>
            <ListTools tools={[columnsTool]} />
            <AppButton variant="outline" aria-label="Scan Pinjam" onClick={() => open('scan')}>
              <ScanLine aria-hidden /> <span className="max-sm:hidden">Scan Pinjam</span>
            </AppButton>
            <AppButton onClick={() => open('request')}>
              <Plus aria-hidden /> Ajukan Pinjaman
            </AppButton>
          </>
        }
        emptyMessage={<NoRows name="peminjaman" icon={ArrowLeftRight} onClear={isNarrowed && clear} />}
        {...paging}
        {...sorting}
      />
      <OnDemand>
        {dialog === 'request' && <LoanRequestForm onSuccess={close} onCancel={close} />}
        {dialog === 'scan' && <QuickScanLoanModal onClose={close} />}
      </OnDemand>
    </Card>
  )
}

/**
 * Builds a column for either of the two days, so that both sort and print alike.
 */
const dayColumn = (key: 'tanggal_pinjam' | 'tanggal_kembali_plan', label: string): TableColumn<AssetLoan> => ({
  key,
  label,
  sortable: true,
  // Sorts by time instead of by text. A missing or unreadable day parses to NaN, which would
  // compare with nothing, so it becomes null.
  sortValue: (loan) => Date.parse(loan[key]) || null,
  className: 'whitespace-nowrap',
  render: (day: string) => formatTanggal(day),
})

/**
 * `render` gets the value under the column's key first and the whole loan second. `_kode` is no
 * field of the loan but only a distinct key, which is why that column reads the code from the
 * second argument.
 */
const columns: TableColumn<AssetLoan>[] = [
  {
    key: 'Asset',
    label: 'Aset',
    className: 'w-full max-w-0 min-w-32 truncate font-medium',
    sortable: true,
    // The value here is an object, so sorting needs the name taken out of it; the borrower's
    // column does the same.
    sortValue: ({ Asset }) => Asset?.nama,
    render: (asset) => asset?.nama || '-',
  },
  { key: '_kode', label: 'Kode', render: (_, { Asset }) => Asset?.kode || 'No Code' },
  {
    key: 'Peminjam',
    label: 'Peminjam',
    sortable: true,
    sortValue: ({ Peminjam }) => Peminjam?.full_name,
    render: (borrower) => borrower?.full_name || '-',
  },
  { key: 'catatan', label: 'Keperluan', isExtra: true, className: 'max-w-28 truncate', render: (note) => note || '-' },
  { ...dayColumn('tanggal_pinjam', 'Tanggal Pinjam'), isExtra: true },
  dayColumn('tanggal_kembali_plan', 'Rencana Kembali'),
  { key: 'status', label: 'Status', sortable: true, render: (status) => <LoanStatusBadge status={status} /> },
]

type CardProps = { loan: AssetLoan; isPersonal: boolean; children: ReactNode }

/**
 * The badge is rendered once, in one of two places: in the card's line while the loan is
 * unfinished, and in the body once it is `RETURNED`, which keeps the line of a finished loan
 * short. In a personal list the borrower is left out of both the line and the facts.
 */
const LoanCard = ({ loan, isPersonal, children }: CardProps) => (
  <UnfoldingCard
    title={loan.Asset?.nama || 'Aset Tanpa Nama'}
    line={
      <>
        {loan.status !== 'RETURNED' && <LoanStatusBadge status={loan.status} />}{' '}
        {formatTanggal(loan.tanggal_kembali_plan)}
        {!isPersonal && ` • ${loan.Peminjam?.full_name || '-'}`}
      </>
    }
  >
    <p className="flex items-center justify-between gap-2 text-xs text-muted">
      {loan.Asset?.kode || '-'} {loan.status === 'RETURNED' && <LoanStatusBadge status={loan.status} />}
    </p>
    <CardFacts
      facts={{
        Peminjam: isPersonal ? undefined : loan.Peminjam?.full_name || '-',
        Keperluan: loan.catatan,
        'Tgl Pinjam': formatTanggal(loan.tanggal_pinjam),
        'Rencana Kembali': formatTanggal(loan.tanggal_kembali_plan),
        'Tgl Kembali Real': loan.tanggal_kembali_real && (
          <span className="text-success-ink">{formatTanggal(loan.tanggal_kembali_real)}</span>
        ),
      }}
    />
    {children}
  </UnfoldingCard>
)
