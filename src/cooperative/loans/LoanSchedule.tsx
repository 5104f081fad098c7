/*
 * Lists a loan's instalments as a table or as cards, and offers on each either the taking of its
 * payment or its slip. The rows come from `scheduleOf`, which numbers them, and that number
 * follows an instalment into the confirmation, the request and the slip. Both layouts share
 * `badge` and `action`, so they differ in wording but not in what they allow. Before the loan is
 * disbursed the schedule can be read, but no action is shown.
 */
import { Calendar } from 'lucide-react'
import { lazy, useMemo, useState } from 'react'

import { formatRupiahRounded } from '@/cooperative/savings/rules'
import { AppButton } from '@/ui/controls/AppButton'
import { Table, type TableColumn } from '@/ui/data/Table'
import { useRowAction } from '@/ui/dialog/useRowAction'
import { Badge } from '@/ui/feedback/Badge'
import { OnDemand } from '@/ui/form/OnDemand'
import { Card } from '@/ui/frame/Page'

import { shortDate } from './LoanStatus'
import { installmentLabel, isDisbursed, scheduleOf, type CoopLoan, type NumberedInstallment } from './rules'
import { useInstallmentPayment } from './writes'

const PrintLoanRepayment = lazy(() => import('./PrintLoanRepayment'))

/**
 * Keyed by the labels that `installmentLabel` returns, not by the stored status; a new label needs
 * a colour here.
 */
const colours = { Lunas: 'success', Simulasi: 'warning', 'Belum Lunas': 'destructive' } as const

/** A loan's instalments, to be paid one by one and printed once they are. */
export function LoanSchedule({ loan, canReceive }: { loan: CoopLoan; canReceive: boolean }) {
  const schedule = useMemo(() => scheduleOf(loan), [loan])
  const [slip, showSlip] = useState<NumberedInstallment>()
  const payment = useInstallmentPayment()
  // The row's own id and number are sent, never its position, so sorting the table cannot shift a
  // payment to another instalment. The confirmation names the amount and the borrower because cash
  // changes hands outside the program.
  const pay = useRowAction<NumberedInstallment>(
    { mutateAsync: ({ id, no }) => payment.mutateAsync({ installmentId: id, installmentNo: no }) },
    ({ no, amount }) => ({
      title: `Terima Angsuran Ke-${no}?`,
      description: `Pastikan uang tunai ${formatRupiahRounded(amount)} dari ${loan.member.name} sudah diterima.`,
      confirmText: 'Ya, Terima',
      style: 'success',
    }),
  )

  const badge = (installment: NumberedInstallment) => {
    const label = installmentLabel(installment, loan)
    return <Badge variant={colours[label]}>{label}</Badge>
  }
  // An unpaid row gives a pay button, or `false` when the reader may not receive money; any other
  // status gives the slip, which needs no right. All rows share one `payment`, so while one is
  // being sent every pay button is disabled.
  const action = (installment: NumberedInstallment, payText: string, slipText: string) =>
    installment.status === 'UNPAID' ? (
      canReceive && (
        <AppButton
          variant="ecosystemSubtle"
          size="sm"
          disabled={payment.isPending}
          onClick={() => pay.run(installment)}
        >
          {payText}
        </AppButton>
      )
    ) : (
      <AppButton variant="outline" size="sm" onClick={() => showSlip(installment)}>
        {slipText}
      </AppButton>
    )

  // The actions have to stay the last column: for a loan that is not disbursed the table drops
  // them with `slice(0, -1)`.
  const columns: TableColumn<NumberedInstallment>[] = [
    { key: 'no', label: 'Angsuran Ke', className: 'w-36' },
    {
      key: 'dueDate',
      label: 'Jatuh Tempo',
      sortable: true,
      render: (date) => (
        <span className="inline-flex items-center gap-1.5 whitespace-nowrap">
          <Calendar size={14} className="text-muted" aria-hidden /> {shortDate(date)}
        </span>
      ),
    },
    {
      key: 'amount',
      label: 'Jumlah Tagihan',
      sortable: true,
      align: 'right',
      render: (amount) => formatRupiahRounded(amount),
    },
    { key: 'status', label: 'Status', sortable: true, render: (_, one) => badge(one) },
    { key: 'paidDate', label: 'Tanggal Bayar', render: (date) => shortDate(date) },
    {
      key: 'actions',
      label: 'Tindakan',
      align: 'right',
      // `action` returns `false` for an unpaid row when `canReceive` is off, and the dash fills
      // that otherwise blank cell.
      render: (_, one) => action(one, 'Terima Bayar', 'Slip Setor') || '-',
    },
  ]
  return (
    <Card>
      <Table
        data={schedule}
        columns={isDisbursed(loan) ? columns : columns.slice(0, -1)}
        emptyMessage="Belum ada jadwal angsuran."
        card={(one) => (
          <div className="grid w-full gap-1">
            <p className="flex items-center gap-2">
              <span className="grow font-medium">Angsuran Ke-{one.no}</span>
              <b className="font-semibold">{formatRupiahRounded(one.amount)}</b> {badge(one)}
            </p>
            <div className="flex items-end justify-between gap-2">
              <dl className="flex gap-3 text-sm [&_dt]:text-xs [&_dt]:text-muted">
                <div>
                  <dt>Jatuh Tempo</dt>
                  <dd>{shortDate(one.dueDate)}</dd>
                </div>
                <div>
                  <dt>Tanggal Bayar</dt>
                  <dd>{shortDate(one.paidDate)}</dd>
                </div>
              </dl>
              {isDisbursed(loan) && action(one, payment.isPending ? 'Memproses...' : 'Bayar Angsuran', 'Cetak Bukti')}
            </div>
          </div>
        )}
      />
      <OnDemand>
        {slip && <PrintLoanRepayment loan={loan} installment={slip} onClose={() => showSlip(undefined)} />}
      </OnDemand>
    </Card>
  )
}
