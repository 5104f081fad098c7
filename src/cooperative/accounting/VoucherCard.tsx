import clsx from 'clsx'
import { Trash2 } from 'lucide-react'

import { formatLedgerRupiah } from '@/cooperative/rules'
import { formatTanggal } from '@/core/dates'
import { IconButton } from '@/ui/controls/AppButton'
import { Badge } from '@/ui/feedback/Badge'

import type { CashVoucher } from './rules'

export function VoucherCard({ voucher, onDelete }: { voucher: CashVoucher; onDelete: false | (() => void) }) {
  const { colour, ink, sign, channel, title, account, party } = factsOf(voucher)
  return (
    <li className="flex flex-wrap items-center justify-end gap-x-3 px-4 py-2.5">
      <div className="min-w-0 grow basis-64 wrap-break-word">
        <p className="mb-0.5 flex flex-wrap items-center gap-2 text-sm text-muted">
          <Badge variant={colour} className="font-mono">
            {voucher.voucherNumber}
          </Badge>
          {formatTanggal(voucher.date)}
          {channel && <Badge variant="outline">{channel === 'BANK_TRANSFER' ? 'Bank (1011)' : 'Tunai (1010)'}</Badge>}
        </p>
        <p>
          <b className="font-semibold">{title}</b>{' '}
          {account && <span className="text-sm whitespace-nowrap text-muted">Akun: {account}</span>}
        </p>
        <p className="text-sm">{voucher.description}</p>
        {party && <p className="text-sm text-muted">{party}</p>}
      </div>
      <span className={clsx('font-semibold whitespace-nowrap tabular-nums', ink)}>
        {sign + formatLedgerRupiah(voucher.amount)}
      </span>
      {onDelete && (
        <IconButton small icon={Trash2} label={`Hapus voucher ${voucher.voucherNumber}`} onClick={onDelete} />
      )}
    </li>
  )
}

type Facts = {
  colour: 'red' | 'green' | 'blue'
  sign: string
  title: string
  ink?: string
  channel?: string
  account?: string
  party?: string
}

const place = (code: string) => (code === '1010' ? 'Kas Tunai' : 'Bank')

function factsOf(voucher: CashVoucher): Facts {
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
