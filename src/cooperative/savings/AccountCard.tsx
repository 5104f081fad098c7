/*
 * Shows one savings account as a card: name, member number, balance, the latest movement's
 * direction and day, and up to three movements. It keeps no state; the parent says whether the
 * card is chosen, and hears of taps through onChoose and of preview requests through onPreview.
 * Colours come from the account's category through colourOf and tintOf, while the direction of a
 * movement decides between the tones of money in and money out.
 */
import clsx from 'clsx'
import { ArrowDownLeft, ArrowUpRight } from 'lucide-react'

import { formatTanggal } from '@/core/dates'
import { AppButton } from '@/ui/controls/AppButton'
import { openOnTap } from '@/ui/data/tap'
import { Badge } from '@/ui/feedback/Badge'

import { colourOf, tintOf } from './AccountChip'
import {
  accountName,
  cleanTransactionMemo,
  formatRupiahRounded,
  isMoneyIn,
  signedRupiah,
  type CoopSavingAccount,
} from './rules'

type Props = {
  account: CoopSavingAccount
  /**
   * Drives both the ring around the card and aria-pressed on the name, so the choice can be seen
   * and is also announced.
   */
  isChosen: boolean
  /**
   * Handed to the card's surface as well as to the button with the name, and also called when the
   * account is already chosen.
   */
  onChoose: () => void
  /** Is told the account's id, or `ALL` for the whole passbook. */
  onPreview: (tab: string) => void
}

/**
 * A movement without a description is named by its direction, 'Setoran' or 'Penarikan', and one
 * without an id is keyed by its place in the list.
 */
export function AccountCard({ account, isChosen, onChoose, onPreview }: Props) {
  // Takes the first transaction as the latest, so the list has to arrive newest first; the three
  // rows further down are cut from the same end. An empty list leaves this undefined: the badge
  // goes away and 'Belum ada transaksi' appears.
  const [latest] = account.transactions
  return (
    <div
      {...openOnTap(onChoose)}
      className={clsx('flex card cursor-pointer flex-col gap-2 border-t-4 p-3', isChosen && 'ring-2 ring-pick')}
      style={{ borderTopColor: colourOf(account) }}
    >
      <div className="flex items-start justify-between gap-2">
        <button type="button" aria-pressed={isChosen} className="text-left" onClick={onChoose}>
          <span className="block font-semibold">{accountName(account)}</span>
          <span className="text-sm text-muted">No. {account.member?.memberNo}</span>
        </button>
        {latest && (
          <Badge variant={isMoneyIn(latest) ? 'success' : 'danger'}>
            {isMoneyIn(latest) ? <ArrowDownLeft aria-label="Masuk" /> : <ArrowUpRight aria-label="Keluar" />}
            {formatTanggal(latest.date, { day: '2-digit', year: undefined })}
          </Badge>
        )}
      </div>
      <div>
        <p className="text-sm text-muted">Saldo Saat Ini</p>
        <p className="text-xl font-semibold">{formatRupiahRounded(account.amount)}</p>
      </div>
      <ul className="grow text-sm">
        {!latest && <li className="text-muted">Belum ada transaksi</li>}
        {account.transactions.slice(0, 3).map((movement, place) => (
          <li key={movement.id ?? place} className="flex items-center gap-1.5">
            <span
              className={clsx('size-1.5 shrink-0 rounded-full', isMoneyIn(movement) ? 'bg-success' : 'bg-danger')}
            />
            <span className="grow truncate text-muted">
              {movement.description
                ? cleanTransactionMemo(movement.description)
                : isMoneyIn(movement)
                  ? 'Setoran'
                  : 'Penarikan'}
            </span>
            <span className="shrink-0">{signedRupiah(movement)}</span>
          </li>
        ))}
      </ul>
      <div className="grid grid-cols-2 gap-2">
        <AppButton
          variant="ghost"
          size="sm"
          style={tintOf(account)}
          title="Pratinjau Mutasi Rekening"
          onClick={() => onPreview(account.id)}
        >
          Cetak Mutasi
        </AppButton>
        <AppButton
          variant="ghost"
          size="sm"
          style={tintOf(account)}
          title="Pratinjau Rekap Buku Tabungan"
          onClick={() => onPreview('ALL')}
        >
          Rekap Buku
        </AppButton>
      </div>
    </div>
  )
}
