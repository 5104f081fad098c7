/*
 * Draws the paying half of the till: voucher, sums, payment method, then cash or PIN, and the
 * button that pays. It keeps none of the typed values itself. Cash, PIN and method are read from
 * the till and written with changePayment, while the voucher lies in the basket store and is
 * written with changeBasket. Both groups of fields also listen for a scanner, and hand what it
 * typed to takeScanned together with a way to put the field back.
 */
import { useMutation } from '@tanstack/react-query'
import { clsx } from 'clsx'
import { X } from 'lucide-react'
import type { FormEvent } from 'react'

import { typedPin } from '@/cooperative/members/rules'
import { voucherApi } from '@/cooperative/vouchers/api'
import { formatRupiah } from '@/core/format'
import { errorText } from '@/core/request'
import { AppButton, IconButton } from '@/ui/controls/AppButton'
import { AppInput } from '@/ui/controls/AppInput'
import { Chip } from '@/ui/controls/Chip'
import { FieldFrame } from '@/ui/controls/FieldFrame'
import { MoneyInput } from '@/ui/controls/MoneyInput'
import { TabSwitcher } from '@/ui/controls/Tabs'
import { AppAlert } from '@/ui/feedback/AppAlert'
import { useScansWithin } from '@/ui/form/useScansWithin'

import { changeBasket } from './state'
import type { Till } from './usePosState'

/** The exact sum, and the notes that people usually hand over for it. */
const likelyCash = (total: number) => [
  ...new Set([1, 10_000, 50_000, 100_000].map((note) => Math.ceil(total / note) * note)),
]

export function CheckoutForm({ till, submitText }: { till: Till; submitText: string }) {
  // total is what the buyer pays, totalAmount the sum before the voucher. The cash chips, the
  // change and the remaining balance all start from total.
  const { totalAmount, discountedTotal: total, paymentMethod, cashReceived, pin, selectedMember, changePayment } = till
  // With "as const" the ids stay the literals CASH and SAVING, so what the tabs hand to
  // changePayment fits paymentMethod and is not just any string.
  const methods = [
    { id: 'CASH', label: 'Tunai' },
    { id: 'SAVING', label: 'Tabungan' },
  ] as const
  // One listener on the surrounding div hears the keys of both the cash and the PIN field, as they
  // bubble up to it. That is why the snapshot holds both values: a code that landed in either is
  // undone by writing the two back as they were before it.
  const hearScanner = useScansWithin(
    () => ({ cashReceived, pin }),
    (code, before, isSure) => till.takeScanned(code, () => changePayment(before), isSure),
  )
  // Without preventDefault the browser would load the page anew, and the basket lives in memory
  // only. Nothing waits for the promise here: progress and refusal come back through
  // till.processing and till.problem.
  function submit(event: FormEvent) {
    event.preventDefault()
    void till.submitCheckout()
  }
  // The voucher has a form of its own beside the payment form, as forms cannot be nested, so Enter
  // in it checks the code and does not pay. For a total of 37,500 the chips offer 37,500, 40,000,
  // 50,000 and 100,000; for 50,000 just two are left, since equal sums fall together. The change
  // stops at 0 while too little cash is entered, but the remaining balance may go below: 30,000
  // less 37,500 shows as -7,500.
  return (
    <div className="grid gap-3">
      <VoucherField till={till} />
      <div>
        {total < totalAmount && (
          <>
            <Amount label="Subtotal" amount={totalAmount} />
            <Amount label="Diskon voucher" amount={total - totalAmount} />
          </>
        )}
        <Amount label="Total Bayar" amount={total} isLarge />
      </div>
      <div role="presentation" className="grid gap-3" onKeyDown={hearScanner}>
        {selectedMember && (
          <TabSwitcher
            aria-label="Metode Bayar"
            className="w-auto *:grow"
            options={methods}
            activeTab={paymentMethod}
            onChange={(method) => changePayment({ paymentMethod: method })}
          />
        )}
        <form noValidate className="grid gap-3" onSubmit={submit}>
          {paymentMethod === 'CASH' ? (
            <>
              <MoneyInput
                label="Tunai Diterima"
                data-autofocus
                value={cashReceived}
                onChange={(cash) => changePayment({ cashReceived: cash })}
              />
              <div className="flex flex-wrap gap-1.5">
                {likelyCash(total).map((cash) => (
                  <Chip key={cash} isOn={cash === cashReceived} onClick={() => changePayment({ cashReceived: cash })}>
                    {cash === total ? 'Uang Pas' : formatRupiah(cash)}
                  </Chip>
                ))}
              </div>
              <Amount label="Kembalian" amount={Math.max(0, (cashReceived ?? 0) - total)} />
            </>
          ) : (
            <>
              <AppInput
                type="password"
                label="PIN Transaksi"
                inputMode="numeric"
                autoComplete="one-time-code"
                className="text-center tracking-widest"
                value={pin}
                onChange={({ target }) => changePayment({ pin: typedPin(pin, target.value) })}
              />
              <Amount label="Sisa saldo sukarela" amount={(selectedMember?.sukarelaBalance ?? 0) - total} />
            </>
          )}
          {/* On a phone it stays in view, and with it why a payment was refused. */}
          <div className="grid gap-2 bg-surface pt-2 [main_&]:foot-bar">
            {till.problem && <AppAlert variant="destructive">{till.problem}</AppAlert>}
            <AppButton type="submit" isLoading={till.processing}>
              {submitText}
            </AppButton>
          </div>
        </form>
      </div>
    </div>
  )
}

/**
 * The amount keeps its sign: a voucher that lowers 50,000 to 45,000 is passed in as -5,000.
 */
const Amount = ({ label, amount, isLarge }: { label: string; amount: number; isLarge?: boolean }) => (
  <p className="flex items-baseline justify-between gap-2">
    {label} <b className={clsx('font-semibold tabular-nums', isLarge && 'text-2xl')}>{formatRupiah(amount)}</b>
  </p>
)

/**
 * Shows either the applied voucher or the field to enter one. Both hooks stand above the early
 * return, because React needs them called in the same order on every render.
 */
function VoucherField({ till: { voucherCode, appliedVoucher, selectedMember, takeScanned } }: { till: Till }) {
  const check = useMutation({ mutationFn: voucherApi.check })
  // Here the code typed so far is all there is to restore, and it goes back into the basket, not
  // into the payment.
  const hearScanner = useScansWithin(
    () => voucherCode,
    (code, before) => takeScanned(code, () => changeBasket({ voucherCode: before })),
  )
  // Applying a voucher leaves its typed code in the basket. Removing it therefore clears both
  // values, or the field would come back with the old code in it.
  if (appliedVoucher) {
    return (
      <p className="flex items-center justify-between rounded-md bg-success-soft py-1 pr-1 pl-3 text-success-ink">
        Voucher {appliedVoucher.code}
        <IconButton
          small
          icon={X}
          label="Hapus voucher"
          onClick={() => changeBasket({ appliedVoucher: null, voucherCode: '' })}
        />
      </p>
    )
  }
  // The buyer's id goes along if one is chosen, otherwise it is undefined. A refused code stays in
  // the field to be corrected, with the error below it. As onSuccess is given to mutate and not to
  // useMutation, React Query does not call it once this field has been unmounted.
  function apply(event: FormEvent) {
    event.preventDefault()
    check.mutate(
      { code: voucherCode.trim(), memberId: selectedMember?.id },
      { onSuccess: (voucher) => changeBasket({ appliedVoucher: voucher }) },
    )
  }
  // A code of nothing but spaces is not sent: the button is disabled then, and a disabled submit
  // button also stops Enter from submitting the form.
  return (
    <form onSubmit={apply}>
      <FieldFrame error={check.error && errorText(check.error, 'Voucher gagal diperiksa.')}>
        <div className="flex gap-2">
          <AppInput
            aria-label="Kode Voucher"
            placeholder="Kode voucher"
            autoComplete="off"
            value={voucherCode}
            onChange={({ target }) => changeBasket({ voucherCode: target.value })}
            onKeyDown={hearScanner}
          />
          <AppButton type="submit" variant="outline" disabled={!voucherCode.trim()} isLoading={check.isPending}>
            Pakai
          </AppButton>
        </div>
      </FieldFrame>
    </form>
  )
}
