/*
 * Shows one prepared deposit for confirmation, then runs three steps in order: post it, read the
 * new balance, print the slip. A failed posting keeps the dialog open with its error. Once the
 * posting has gone through, a failure in the later steps is only reported, and the parent is told
 * that the work is done.
 */
import { useState } from 'react'
import toast from 'react-hot-toast'

import { officerName } from '@/cooperative/members/rules'
import { terbilang } from '@/cooperative/rules'
import { logger } from '@/core/logger'
import { errorText } from '@/core/request'
import { useAuthStore } from '@/core/session'
import { ConfirmDialog } from '@/ui/dialog/ConfirmDialog'
import { AppAlert } from '@/ui/feedback/AppAlert'

import { savingsApi } from './api'
import { formatRupiahRounded, type QuickSavingTransaction } from './rules'
import { printSavingSlipThermal } from './slip'
import { useCashTransaction } from './writes'

type Props = { transaction: QuickSavingTransaction; onClose: () => void; onDone: () => void }

/** Confirms one due, posts it and prints its slip. */
export default function QuickTxConfirmModal({ transaction, onClose, onDone }: Props) {
  const { savingId, type, amount, description, memberName, memberNo } = transaction
  const operator = useAuthStore(({ user }) => officerName(user, 'Teller'))
  const posting = useCashTransaction()
  // Covers the whole run, including the balance read and the printing, which go on after the
  // mutation has settled.
  const [isBusy, setBusy] = useState(false)

  async function confirm() {
    setBusy(true)
    // The rejection becomes undefined so that the function can simply stop; the message isn't
    // lost, because posting.error is drawn in the dialog.
    const posted = await posting.mutateAsync({ savingId, type, amount, description }).catch(() => undefined)
    if (!posted) return setBusy(false)
    toast.success('Transaksi berhasil diproses!')
    try {
      // Another counter may have served the member since the page was read.
      const { amount: newBalance } = await savingsApi.get(savingId)
      // The id and date come from the posted record, so the slip matches what was booked.
      await printSavingSlipThermal({ ...transaction, id: posted.id, date: posted.date, newBalance }, operator)
    } catch (error) {
      logger.error('Failed to read the balance for the slip', error)
      toast.error('Gagal mencetak slip thermal.')
    }
    // Runs after a failed slip too, because the money is already booked and confirming again would
    // post it twice.
    onDone()
  }

  return (
    <ConfirmDialog
      title="Konfirmasi Setoran"
      style="success"
      confirmText="Setor & Cetak Slip"
      loading={isBusy}
      onCancel={onClose}
      onConfirm={() => void confirm()}
      description={
        <>
          <p>
            {description} untuk {memberName} (No. {memberNo})
          </p>
          <p className="mt-2 text-xl font-semibold text-ink">{formatRupiahRounded(amount)}</p>
          <p className="italic">{terbilang(amount)} Rupiah</p>
          {posting.error && (
            <AppAlert variant="destructive" className="mt-2">
              {errorText(posting.error, 'Transaksi gagal diproses. Silakan coba lagi.')}
            </AppAlert>
          )}
        </>
      }
    />
  )
}
