/*
 * Takes an amount and an optional note for one account and posts them as a deposit or a
 * withdrawal. Submitting first runs the shared rule check; only a clean result reaches the
 * mutation. Problems from that check and failures of the posting share one error state and show in
 * the same alert. Success closes the dialog, while failure leaves it open with the typed values
 * for another try.
 */
import { useState, type FormEvent } from 'react'
import toast from 'react-hot-toast'

import { errorText } from '@/core/request'
import { DetailRow } from '@/ui/cards/SectionCard'
import { AppButton } from '@/ui/controls/AppButton'
import { AppInput } from '@/ui/controls/AppInput'
import { MoneyInput } from '@/ui/controls/MoneyInput'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'
import { AppAlert } from '@/ui/feedback/AppAlert'

import { AccountChip } from './AccountChip'
import { formatRupiahRounded, transactionProblem, type CashDirection, type CoopSavingAccount } from './rules'
import { useMoneyOnly } from './useMoneyOnly'
import { useCashTransaction } from './writes'

type Props = { saving: CoopSavingAccount; transactionType: CashDirection; onClose: () => void }

/** A deposit into one account, or a withdrawal from it. */
export default function SavingTransactionModal({ saving, transactionType: type, onClose }: Props) {
  // Starts at the category's usual amount for either direction; a default of 0 becomes null, so
  // the field is empty instead of showing 0. It is read at mounting only, which is why
  // MemberAccounts keys this dialog by account id.
  const [amount, setAmount] = useState(saving.category?.defaultAmount || null)
  const [description, setDescription] = useState('')
  const [error, setError] = useState<string>()
  const { mutate, isPending } = useCashTransaction()
  const isDeposit = type === 'DEPOSIT'
  // The hook gets one function that reads both fields and one that puts an earlier pair back. Its
  // key handler sits on both inputs, so the pair is restored as a whole, whichever field has the
  // focus.
  const hearReader = useMoneyOnly(
    () => ({ amount, description }),
    (before) => {
      setAmount(before.amount)
      setDescription(before.description)
    },
  )

  function submit(event: FormEvent) {
    // Without this the browser would submit the form itself and reload the page. Its built-in
    // checks are off through noValidate, which leaves the verdict to transactionProblem.
    event.preventDefault()
    const problem = transactionProblem(saving, type, amount)
    // Set even when there is no problem, so that an old message disappears on the next try.
    setError(problem)
    // The pending check stops a second submit, such as another press of Enter, from posting the
    // same money twice.
    if (problem || isPending) return
    // The `!` on the amount rests on transactionProblem having refused null; keep that check ahead
    // of this call.
    mutate(
      { savingId: saving.id, type, amount: amount!, description },
      {
        onSuccess: () => {
          toast.success('Transaksi berhasil diproses!')
          onClose()
        },
        // The dialog can't be closed while the posting runs, so this message has somewhere to
        // appear.
        onError: (failure) => setError(errorText(failure, 'Transaksi gagal diproses. Silakan coba lagi.')),
      },
    )
  }

  return (
    <Modal
      title={isDeposit ? 'Setor Tunai Tabungan' : 'Tarik Tunai Tabungan'}
      disableClose={isPending}
      onClose={onClose}
    >
      <form noValidate onSubmit={submit} className="grid gap-3">
        <div className="grid grid-cols-2 rounded-md bg-sunken">
          <DetailRow label="Nama Anggota" value={saving.member?.name} />
          <DetailRow label="No. Anggota" value={saving.member?.memberNo} />
          <DetailRow label="Jenis Simpanan" value={saving.category && <AccountChip account={saving} />} />
          <DetailRow label="Saldo Saat Ini" value={formatRupiahRounded(saving.amount)} />
        </div>
        {error && <AppAlert variant="destructive">{error}</AppAlert>}
        <MoneyInput
          id="transaction-amount-input"
          name="transactionAmount"
          label="Jumlah Nominal (Rp)"
          required
          data-autofocus
          placeholder="Contoh: 50000"
          value={amount}
          onChange={setAmount}
          onKeyDown={hearReader}
        />
        <AppInput
          id="transaction-desc-input"
          name="transactionDescription"
          label="Keterangan (Opsional)"
          placeholder="Contoh: Setoran Bulan Juni"
          maxLength={200}
          value={description}
          onChange={({ target }) => setDescription(target.value)}
          onKeyDown={hearReader}
        />
        <ModalFooter>
          <AppButton variant="outline" disabled={isPending} onClick={onClose}>
            Batal
          </AppButton>
          <AppButton type="submit" variant={isDeposit ? 'primary' : 'danger'} isLoading={isPending}>
            {isDeposit ? 'Setor Sekarang' : 'Tarik Sekarang'}
          </AppButton>
        </ModalFooter>
      </form>
    </Modal>
  )
}
