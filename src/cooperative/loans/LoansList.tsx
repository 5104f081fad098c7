/*
 * Lists loans in one Table that can draw each as a row or a card, narrowed by a search text, a
 * status and an optional book year. Search and status live in the query string: the controls call
 * narrow, the address changes, and the rerender gives Table a new matches test. The isOwn flag
 * swaps between a borrower's view of their own loans and a view over several members, changing
 * columns, toolbar and card layout. Opening, deciding and requesting are left to the callbacks
 * from the parent; nothing is sent from here.
 */
import type { UseQueryResult } from '@tanstack/react-query'
import { Banknote, Plus } from 'lucide-react'
import type { ReactNode } from 'react'
import { useSearchParams } from 'react-router'

import { formatRupiah } from '@/core/format'
import { mentions } from '@/core/search'
import { AppButton } from '@/ui/controls/AppButton'
import { DebouncedSearchInput } from '@/ui/controls/DebouncedSearchInput'
import { DecisionButtons } from '@/ui/controls/DecisionButtons'
import { Select } from '@/ui/controls/Select'
import { Filters } from '@/ui/data/Filters'
import { NoRows } from '@/ui/data/NoRows'
import { Table, type TableColumn } from '@/ui/data/Table'
import { UnfoldingCard } from '@/ui/data/UnfoldingCard'
import { Progress } from '@/ui/feedback/Progress'
import { Card } from '@/ui/frame/Page'

import { LoanStatus, shortDate } from './LoanStatus'
import { belongsTo, borrowerKind, isDisbursed, progressOf, type BookYear, type CoopLoan } from './rules'
import type { Decide } from './useDecision'

/**
 * Both onDecide and onRequest must be passed, with false meaning that the user gets no such
 * button. Leaving out year lists loans of every year.
 */
type Props = {
  loans: UseQueryResult<CoopLoan[]>
  isOwn: boolean
  year?: BookYear
  onOpen: (loan: CoopLoan) => void
  onDecide: false | Decide
  onRequest: false | (() => void)
}

/**
 * Serves both as the options of the select and as the list of statuses accepted from the address.
 * The empty value stands for no status filter.
 */
const statuses = [
  { value: '', label: 'Semua status' },
  { value: 'PENDING', label: 'Menunggu' },
  { value: 'APPROVED', label: 'Berjalan' },
  { value: 'PAID', label: 'Lunas' },
  { value: 'REJECTED', label: 'Ditolak' },
]

/** Search and status stand in the address, so that a dashboard can lead to one borrower. */
function useLoanFilter() {
  const [params, setParams] = useSearchParams()
  // A status in the address that is not among the options falls back to the empty one, so a
  // mistyped link shows all loans instead of an empty table.
  const status = statuses.find(({ value }) => value === params.get('status'))?.value ?? ''
  // Merges the change over the parameters of the current render, so parameters it does not name
  // survive. Two calls in one event would both start from the same params and the later would undo
  // the earlier, so change several filters in a single call, as the clear button of the empty
  // table does.
  const narrow = (change: { search?: string; status?: string }) => {
    const entries = Object.entries({ ...Object.fromEntries(params), ...change })
    // Empty values are dropped to keep the address short: with search=ani and status=PAID,
    // narrowing to an empty status leaves only search=ani. Replacing the history entry keeps the
    // back button from stepping through each filter change.
    setParams(
      entries.filter(([, value]) => value),
      { replace: true },
    )
  }
  return { search: params.get('search') ?? '', status, narrow }
}

export function LoansList({ loans, isOwn, year, onOpen, onDecide, onRequest }: Props) {
  const { search, status, narrow } = useLoanFilter()
  // All three tests must hold. Name and member number are joined into one text, so the search box
  // finds a borrower by either.
  const matches = (loan: CoopLoan) =>
    mentions(search, `${loan.member.name} ${loan.member.memberNo}`) &&
    (!status || loan.status === status) &&
    (!year || belongsTo(loan, year))
  // Shared by the actions column and the card, so both offer the same choices. Approve and refuse
  // show only while the loan is PENDING; Detail is there for each loan.
  const buttons = (loan: CoopLoan) => (
    <span className="inline-flex gap-1.5">
      {onDecide && loan.status === 'PENDING' && (
        <DecisionButtons
          small
          refuse={{ label: 'Tolak', title: 'Tolak Pinjaman', onClick: () => onDecide(loan, 'REJECTED') }}
          approve={{ label: 'Setuju', title: 'Setujui Pinjaman', onClick: () => onDecide(loan, 'APPROVED') }}
        />
      )}
      <AppButton variant="outline" size="sm" onClick={() => onOpen(loan)}>
        Detail
      </AppButton>
    </span>
  )
  // Built once and placed either bare in the toolbar of the own view or inside Filters beside the
  // search box.
  const statusSelect = (
    <Select
      aria-label="Status"
      className="md:w-40"
      options={statuses}
      value={status}
      onChange={(chosen) => narrow({ status: chosen })}
    />
  )
  // One column is left out per view: the borrower in the own view, the progress in the other. The
  // Filters count is 0 or 1, since only the status sits behind it, while the empty message offers
  // to clear when either search or status is set.
  return (
    <Card>
      <Table
        compact
        data={loans}
        name="Pinjaman"
        matches={matches}
        columns={[
          ...columns.filter(({ key }) => key !== (isOwn ? 'member' : '_progress')),
          { key: 'actions', label: 'Tindakan', align: 'right', render: (_, loan) => buttons(loan) },
        ]}
        card={(loan) => (
          <LoanCard loan={loan} isOwn={isOwn}>
            {buttons(loan)}
          </LoanCard>
        )}
        toolbarLeft={
          isOwn ? (
            statusSelect
          ) : (
            <>
              <DebouncedSearchInput
                placeholder="Cari nama anggota..."
                value={search}
                onChange={(text) => narrow({ search: text })}
              />
              <Filters count={Number(!!status)} onClear={() => narrow({ status: '' })}>
                {statusSelect}
              </Filters>
            </>
          )
        }
        toolbarRight={
          onRequest && (
            <AppButton onClick={onRequest}>
              <Plus aria-hidden /> Ajukan Pinjaman
            </AppButton>
          )
        }
        emptyMessage={
          <NoRows
            name="pinjaman"
            icon={Banknote}
            onClear={!!(search || status) && (() => narrow({ search: '', status: '' }))}
          />
        }
      />
    </Card>
  )
}

/**
 * Render gets the value under the key first and the whole loan second. The key _progress is no
 * field of the loan, so that column works from the second argument alone. LoansList can use this
 * constant from above because it reads it only when rendering, after the module has loaded.
 */
const columns: TableColumn<CoopLoan>[] = [
  {
    key: 'member',
    label: 'Anggota',
    className: 'min-w-44 whitespace-normal',
    sortable: true,
    // The value under this key is an object, so sorting needs the name picked out of it.
    sortValue: ({ member }) => member.name,
    render: (member) => (
      <>
        <span className="block">{member.name}</span>
        <span className="text-xs font-normal text-muted">
          {member.memberNo} • {borrowerKind(member)}
        </span>
      </>
    ),
  },
  {
    key: 'amount',
    label: 'Nominal Pinjaman',
    sortable: true,
    className: 'whitespace-nowrap',
    render: (amount, { totalAmount }) => (
      <>
        <span className="block font-medium">{formatRupiah(amount)}</span>
        <span className="text-xs font-normal text-muted">Total: {formatRupiah(totalAmount)}</span>
      </>
    ),
  },
  { key: 'interestRate', label: 'Bunga', render: (rate) => `${rate}%` },
  {
    key: 'duration',
    label: 'Tenor',
    sortable: true,
    className: 'whitespace-nowrap',
    render: (months) => `${months} Bulan`,
  },
  {
    key: '_progress',
    label: 'Progres Pelunasan',
    // A loan that was not paid out has no repayment to measure and shows a dash.
    render: (_, loan) => (isDisbursed(loan) ? <Repaid loan={loan} words={(count) => `${count} Cicilan`} /> : '-'),
  },
  { key: 'status', label: 'Status', sortable: true, render: (_, loan) => <LoanStatus loan={loan} /> },
  {
    key: 'createdAt',
    label: <span className="text-left whitespace-normal">Tanggal Pengajuan</span>,
    className: 'whitespace-nowrap',
    sortable: true,
    // Wrapped so that shortDate gets the date alone and not the loan that render passes second.
    render: (date) => shortDate(date),
  },
]

/**
 * The caller words the count: 3 paid of 12 reads "3/12 Cicilan" in the table and "Progress
 * Cicilan: 3/12" on a card. The printed percentage and the bar share one value.
 */
function Repaid({ loan, words }: { loan: CoopLoan; words: (count: string) => string }) {
  const { paid, total, percent } = progressOf(loan)
  return (
    <div className="min-w-36 text-sm">
      <p className="flex justify-between gap-2">
        <span>{words(`${paid}/${total}`)}</span> <span>{percent}%</span>
      </p>
      <Progress value={percent} aria-label="Progres pelunasan" />
    </div>
  )
}

/**
 * Both views share the same details; the own view shows them open, the other folds them under the
 * member's name. The children are the buttons of the row.
 */
function LoanCard({ loan, isOwn, children }: { loan: CoopLoan; isOwn: boolean; children: ReactNode }) {
  // The keys are printed as labels and also serve as React keys, so they must stay unique.
  const facts = {
    'Total Pengembalian': formatRupiah(loan.totalAmount),
    'Tenor / Bunga': `${loan.duration} Bln (${loan.interestRate}%)`,
    'Tanggal Pengajuan': shortDate(loan.createdAt),
  }
  // The own view leads with amount and status. The other view has these in its folded line, so
  // here it gives the member and, for a refused loan with a recorded reason, that reason.
  const details = (
    <>
      {isOwn ? (
        <div className="flex items-start justify-between gap-3">
          <b className="shrink-0 text-lg font-semibold">{formatRupiah(loan.amount)}</b>
          <div className="min-w-0 text-right">
            <LoanStatus loan={loan} />
          </div>
        </div>
      ) : (
        <p className="text-muted">
          {loan.member.memberNo} • {borrowerKind(loan.member)}
          {loan.status === 'REJECTED' && loan.rejectionReason && ` • Alasan: ${loan.rejectionReason}`}
        </p>
      )}
      <dl className="flex justify-between gap-2 text-sm">
        {Object.entries(facts).map(([name, value]) => (
          <div key={name}>
            <dt className="text-xs text-muted">{name}</dt>
            <dd>{value}</dd>
          </div>
        ))}
      </dl>
      <Repaid loan={loan} words={(count) => `Progress Cicilan: ${count}`} />
      <div className="text-right">{children}</div>
    </>
  )
  // Members have one or two, and look for how much is repaid.
  if (isOwn) return <div className="grid w-full grid-cols-1 gap-2">{details}</div>
  // Only the status is handed to LoanStatus here, so the folded line cannot show other details of
  // the loan. A loan that is PAID gets no status in it at all.
  return (
    <UnfoldingCard
      title={loan.member.name ?? '-'}
      line={
        <>
          {loan.status !== 'PAID' && <LoanStatus loan={{ status: loan.status }} />} {formatRupiah(loan.amount)} •{' '}
          {shortDate(loan.createdAt)}
        </>
      }
    >
      {details}
    </UnfoldingCard>
  )
}
