/*
 * Shows that a transaction was posted, with its number, the member, the total and any change, and
 * offers the printable receipt. All it shows comes from the receipt it is given. Its only state is
 * whether the paper has been opened: undefined until the first press, which keeps UnifiedReceipt
 * unmounted, then open or closed. Leaving goes through onDone.
 */
import clsx from 'clsx'
import { CircleCheck, Printer } from 'lucide-react'
import { lazy, useState } from 'react'

import { formatRupiahRounded } from '@/cooperative/savings/rules'
import { AppButton } from '@/ui/controls/AppButton'
import { OnDemand } from '@/ui/form/OnDemand'

import type { TellerReceipt } from './rules'

/**
 * Loaded at the first press of the print button, so a teller who prints nothing does not wait for
 * it.
 */
const UnifiedReceipt = lazy(() => import('./UnifiedReceipt'))

/** On a phone it may lie above what has been scrolled to. */
const reveal = (card: HTMLElement | null) => card?.scrollIntoView({ block: 'nearest' })

export function PostingSuccess({ receipt, onDone }: { receipt: TellerReceipt; onDone: () => void }) {
  // Once opened, the receipt stays mounted and keeps its signature switches.
  const [paper, setPaper] = useState<'open' | 'closed'>()
  // Chooses the colours, the heading and the label of the total together; whatever is not a
  // deposit is worded as a withdrawal.
  const isDeposit = receipt.transactionType === 'DEPOSIT'
  // The order of the keys is the order of the rows. A change that is undefined or 0 spreads false,
  // which adds no row.
  const facts = {
    'Anggota:': receipt.memberName,
    [isDeposit ? 'Total Diterima:' : 'Total Diserahkan ke Anggota:']: formatRupiahRounded(receipt.totalAmount),
    ...(!!receipt.change && { 'Kembalian:': formatRupiahRounded(receipt.change) }),
  }
  // The ref is a function defined outside the component, so React calls it when the card mounts
  // and not at every render. Defined inline, it would scroll again each time the paper is opened
  // or closed.
  return (
    <div ref={reveal} className="grid gap-4">
      <div
        role="status"
        className={clsx(
          'grid justify-items-center gap-1 rounded-md p-5',
          isDeposit ? 'bg-success-soft text-success-ink' : 'bg-danger-soft text-danger-ink',
        )}
      >
        <CircleCheck size={36} aria-hidden />
        <h3 className="text-lg font-semibold">
          {isDeposit ? 'Pembayaran Terpadu Berhasil!' : 'Penarikan Kasir Berhasil!'}
        </h3>
        <p className="font-mono text-sm">{receipt.receiptNumber}</p>
      </div>
      <dl className="grid gap-1.5">
        {Object.entries(facts).map(([name, value]) => (
          <div key={name} className="flex justify-between gap-4">
            <dt className="text-muted">{name}</dt>
            <dd className="text-right font-semibold">{value}</dd>
          </div>
        ))}
      </dl>
      <div className="flex flex-wrap gap-2 *:grow">
        <AppButton variant="outline" onClick={() => setPaper('open')}>
          <Printer aria-hidden /> Cetak Ulang Struk Kasir
        </AppButton>
        <AppButton onClick={onDone}>Selesai / Layani Anggota Lain</AppButton>
      </div>
      <OnDemand>
        {paper && <UnifiedReceipt isOpen={paper === 'open'} onClose={() => setPaper('closed')} receiptData={receipt} />}
      </OnDemand>
    </div>
  )
}
