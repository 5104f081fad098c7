/*
 * Draws one cash voucher as a list item: money out, money in or a transfer between accounts.
 * factsOf first recognises the kind by the fields the record has and reduces it to the same
 * handful of display facts. The component then builds its pieces once from them and arranges them
 * in one of two layouts, folding on a phone and a single row elsewhere.
 */
import clsx from 'clsx'
import { Trash2 } from 'lucide-react'

import { formatLedgerRupiah } from '@/cooperative/rules'
import { useIsMobile } from '@/core/breakpoints'
import { formatTanggal } from '@/core/dates'
import { IconButton } from '@/ui/controls/AppButton'
import { UnfoldingCard } from '@/ui/data/UnfoldingCard'
import { Badge } from '@/ui/feedback/Badge'

import type { CashVoucher } from './rules'

/**
 * False leaves out the delete button; a function is called right on the click, so asking for
 * confirmation is up to the caller.
 */
type Props = { voucher: CashVoucher; onDelete: false | (() => void) }

export function VoucherCard({ voucher, onDelete }: Props) {
  const isMobile = useIsMobile()
  const { colour, ink, sign, channel, title, account, party } = factsOf(voucher)
  const number = (
    <Badge variant={colour} className="font-mono">
      {voucher.voucherNumber}
    </Badge>
  )
  // A transfer has no channel, so the badge is left out: its title already tells both ends.
  const place = channel && (
    <Badge variant="outline">{channel === 'BANK_TRANSFER' ? 'Bank (1011)' : 'Tunai (1010)'}</Badge>
  )
  const booked = account && <span className="text-sm whitespace-nowrap text-muted">Akun: {account}</span>
  const amount = (
    <span className={clsx('font-semibold whitespace-nowrap tabular-nums', ink)}>
      {sign + formatLedgerRupiah(voucher.amount)}
    </span>
  )
  const remove = onDelete && (
    <IconButton small icon={Trash2} label={`Hapus voucher ${voucher.voucherNumber}`} onClick={onDelete} />
  )
  if (isMobile) {
    return (
      <li className="px-gutter py-2">
        <UnfoldingCard
          title={title}
          line={
            <>
              {amount} • {formatTanggal(voucher.date)} • {voucher.description}
            </>
          }
        >
          <p className="flex flex-wrap items-center gap-2">
            {number} {place} {booked}
          </p>
          <div className="flex items-center justify-between gap-2">
            <p className="min-w-0 wrap-anywhere text-muted">{party}</p>
            {remove}
          </div>
        </UnfoldingCard>
      </li>
    )
  }
  return (
    <li className="flex items-center gap-3 px-4 py-2">
      <div className="min-w-0 grow wrap-break-word">
        <p className="flex flex-wrap items-center gap-x-2">
          {number} <b className="font-semibold">{title}</b> {booked} {place}
        </p>
        <p className="text-sm text-muted">
          {formatTanggal(voucher.date)} • <span className="text-ink">{voucher.description}</span>
          {party && ` • ${party}`}
        </p>
      </div>
      {amount}
      {remove}
    </li>
  )
}

/**
 * Colour and sign tell the direction of the money. The optional facts stay undefined for a
 * transfer, and what is undefined is not drawn.
 */
type Facts = {
  colour: 'red' | 'green' | 'blue'
  sign: string
  title: string
  ink?: string
  channel?: string
  account?: string
  party?: string
}

/**
 * Cash is 1010 alone; other codes read as Bank, so 1010 to 1011 gives Kas Tunai → Bank.
 */
const place = (code: string) => (code === '1010' ? 'Kas Tunai' : 'Bank')

function factsOf(voucher: CashVoucher): Facts {
  // The presence of a key decides the kind, and TypeScript narrows the union by it. An expense has
  // categoryCode, a deposit accountCode, and what remains is a transfer.
  if ('categoryCode' in voucher) {
    const { categoryName: title, categoryCode: account, paymentMethod: channel, payee } = voucher
    return {
      colour: 'red',
      ink: 'text-danger-ink',
      sign: '- ',
      title,
      account,
      channel,
      party: payee && `Penerima: ${payee}`,
    }
  }
  if ('accountCode' in voucher) {
    const { accountName: title, accountCode: account, receivedVia: channel, payer } = voucher
    return {
      colour: 'green',
      ink: 'text-success-ink',
      sign: '+ ',
      title,
      account,
      channel,
      party: payer && `Dari: ${payer}`,
    }
  }
  return { colour: 'blue', sign: '', title: `${place(voucher.fromAccountCode)} → ${place(voucher.toAccountCode)}` }
}
