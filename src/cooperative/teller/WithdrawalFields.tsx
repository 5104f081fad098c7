/*
 * Lets the teller choose the account to withdraw from, the amount and an optional note. Nothing is
 * kept here: each entry goes up as a set step and returns in the form. Since none of these steps
 * sets the cash, the payment form treats each of them as making it another transaction.
 */
import { accountName, formatRupiahRounded } from '@/cooperative/savings/rules'
import { AppInput } from '@/ui/controls/AppInput'
import { MoneyInput } from '@/ui/controls/MoneyInput'

import type { FieldsProps } from './DepositFields'
import { withdrawalAccount } from './rules'

/** From which account how much is paid out. */
export function WithdrawalFields({ bill, form, onStep }: FieldsProps) {
  // The buttons below mark the chosen account by identity, so this must be the very object from
  // bill.withdrawable; an equal copy would leave none of them pressed.
  const chosen = withdrawalAccount(bill, form)
  // Without a chosen account the sentence appears, but the amount and the note stay on screen.
  return (
    <>
      {!chosen && <p className="text-muted">Anggota ini tidak memiliki simpanan yang dapat ditarik.</p>}
      <div className="grid gap-2 sm:grid-cols-2">
        {bill.withdrawable.map((account) => (
          <button
            key={account.id}
            type="button"
            aria-pressed={account === chosen}
            className="rounded-md border px-3 py-2 text-left hover:bg-hover aria-pressed:border-pick aria-pressed:bg-pick-soft"
            onClick={() => onStep({ set: { withdrawFrom: account.id } })}
          >
            <span className="block font-medium">{accountName(account, 'Simpanan Sukarela')}</span>
            <span className="block text-sm text-muted">No. Rek: {account.accountNumber || '-'}</span>
            <span className="mt-1 flex items-baseline justify-between gap-2 text-sm">
              Saldo Tersedia <b className="text-base font-semibold">{formatRupiahRounded(account.amount)}</b>
            </span>
          </button>
        ))}
      </div>
      <MoneyInput
        label="Nominal Penarikan"
        value={form.withdrawal}
        onChange={(withdrawal) => onStep({ set: { withdrawal } })}
      />
      <AppInput
        label="Catatan (Opsional)"
        maxLength={200}
        value={form.note}
        onChange={({ target }) => onStep({ set: { note: target.value } })}
      />
    </>
  )
}
