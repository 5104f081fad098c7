/*
 * Shows one savings account with its balance, its movements and the two ways to print it. It keeps
 * no state and reads nothing itself: the account and both print handlers come from the parent,
 * which can also place its own buttons before the print buttons.
 */
import clsx from 'clsx'
import { BookOpen, Printer } from 'lucide-react'
import type { ReactNode } from 'react'

import { formatCoopDocDate } from '@/cooperative/rules'
import { AppButton } from '@/ui/controls/AppButton'

import { accountName, formatRupiahRounded, isMoneyIn, type CoopSavingAccount } from './rules'

type Props = {
  /**
   * Its movements are listed in the order they come in, so any sorting has to be done before.
   */
  selectedSaving: CoopSavingAccount
  handleExportSingleSavingPdf: () => void
  handleExportAllSavingsPdf: () => void
  /** What a teller may do with the account. */
  children?: ReactNode
}

/**
 * A type that is not listed here is shown under its own name, so a new kind of movement still
 * appears in the history.
 */
const words: Record<string, string> = { DEPOSIT: 'SETOR', WITHDRAWAL: 'TARIK' }

/**
 * The two print handlers are gathered in print, while the account and the extra buttons are taken
 * out by name.
 */
export function SavingsHistoryPanel({ selectedSaving: account, children, ...print }: Props) {
  return (
    <section className="card">
      <div className="flex flex-wrap items-center justify-between gap-2 border-b px-gutter py-3 lg:px-4">
        <div>
          <h2 className="font-semibold">
            Riwayat: {account.member?.name} ({accountName(account)})
          </h2>
          <p className="text-sm text-muted">
            Saldo Saat Ini <b className="text-base font-semibold text-ink">{formatRupiahRounded(account.amount)}</b>
          </p>
        </div>
        <div className="flex flex-wrap gap-2">
          {children}
          <AppButton
            variant="outline"
            size="sm"
            title="Cetak Mutasi Rekening Ini"
            onClick={print.handleExportSingleSavingPdf}
          >
            <Printer aria-hidden /> Cetak Mutasi
          </AppButton>
          <AppButton
            variant="outline"
            size="sm"
            title="Cetak Rekap Mutasi Semua Rekening"
            onClick={print.handleExportAllSavingsPdf}
          >
            <BookOpen aria-hidden /> Rekap Buku
          </AppButton>
        </div>
      </div>
      <ul className="max-h-125 divide-y overflow-y-auto">
        {!account.transactions.length && <li className="p-6 text-center text-muted">Belum ada histori transaksi.</li>}
        {account.transactions.map((movement, place) => {
          // Colour and sign both follow isMoneyIn, and only the word comes from the type. A
          // withdrawal of 12.345 reads TARIK and "- Rp 12.345", both in the danger colour. Keep
          // the two tied to the same test, or a movement could be red with a plus.
          const ink = clsx('font-semibold', isMoneyIn(movement) ? 'text-success-ink' : 'text-danger-ink')
          // The place in the list serves as key only for a movement without an id. Such a key
          // shifts when a newer movement is put in front.
          return (
            <li key={movement.id ?? place} className="flex justify-between gap-3 px-gutter py-2 lg:px-4">
              <div className="min-w-0 text-sm">
                <b className={ink}>{words[movement.type] ?? movement.type}</b> {formatCoopDocDate(movement.date)}
                {movement.description && (
                  <p className="wrap-break-word text-muted">&quot;{movement.description}&quot;</p>
                )}
              </div>
              <b className={clsx(ink, 'shrink-0')}>
                {isMoneyIn(movement) ? '+' : '-'} {formatRupiahRounded(movement.amount)}
              </b>
            </li>
          )
        })}
      </ul>
    </section>
  )
}
