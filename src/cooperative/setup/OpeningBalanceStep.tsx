/*
 * Takes the opening balance per account and posts it as of the cut-off date. The amounts come from
 * the wizard and go back to it through `onChange`; rows and totals are derived from them on each
 * render and not stored. Posting sends the rows with mode, date and notes, and `onDone` follows on
 * success. If a journal exists and nothing is entered, the step moves on without posting.
 */
import type { UseQueryResult } from '@tanstack/react-query'

import { normalSide, type CoopAccount } from '@/cooperative/accounting/rules'
import { formatCoopDocDate } from '@/cooperative/rules'
import { formatRupiah } from '@/core/format'
import { AppButton } from '@/ui/controls/AppButton'
import { LabelledSwitch } from '@/ui/controls/LabelledSwitch'
import { MoneyInput } from '@/ui/controls/MoneyInput'
import { ModalFooter } from '@/ui/dialog/Modal'
import { AppAlert } from '@/ui/feedback/AppAlert'
import { Badge } from '@/ui/feedback/Badge'
import { Reading } from '@/ui/feedback/Feedback'

import type { Start } from './ModeStep'
import { onNormalSides, openingRows, openingTotals, withAmount, type OpeningAmounts, type Side } from './rules'
import { usePostOpeningBalance } from './writes'

/**
 * Amounts and lock travel together because closing the lock changes both: the amounts are then
 * rebuilt by `onNormalSides`, while opening it leaves them as they are.
 */
export type Opening = { amounts: OpeningAmounts; isLocked: boolean }

type Props = {
  accounts: UseQueryResult<CoopAccount[]>
  start: Start
  opening: Opening
  /**
   * Taken from the recorded status, not from this session, so it also holds after the wizard has
   * been reopened.
   */
  isPosted: boolean
  onChange: (opening: Opening) => void
  onDone: () => void
}

const sides: [Side, string][] = [
  ['debit', 'Debit'],
  ['credit', 'Kredit'],
]

/**
 * With the lock on, the side that isn't the account's normal one is disabled. A zero shows as an
 * empty input, and a cleared input is passed on as 0.
 */
export function OpeningBalanceStep({
  accounts,
  start,
  opening: { amounts, isLocked },
  isPosted,
  onChange,
  onDone,
}: Props) {
  const post = usePostOpeningBalance()
  // Without the chart there are no accounts to list, so its loading or error state is shown
  // instead.
  if (!accounts.data) return <Reading query={accounts} name="Bagan akun" />
  const rows = openingRows(accounts.data, amounts)
  // `isBalanced` alone enables posting. The badge shows a difference if there is one; a difference
  // of 0 that still isn't balanced reads "Belum diisi". With a posted journal, totals of 0 and 0
  // give "Lanjutkan"; once either total is above 0, the posting button is back.
  const totals = openingTotals(rows, start.mode)
  // Whoever comes back to a later step must not empty what is posted on the way.
  const isKept = isPosted && !totals.debit && !totals.credit
  // Serves as the heading and as the notes sent with the posting, so both name the same date.
  const notes = `Saldo awal neraca per ${formatCoopDocDate(start.cutoffDate)}`
  return (
    <>
      {isPosted && (
        <AppAlert variant="warning" size="sm" className="mb-3">
          Saldo awal sudah pernah diposting. Isi hanya bila ingin menggantinya: posting baru menggantikan seluruhnya.
        </AppAlert>
      )}
      <div className="mb-2 flex flex-wrap items-center justify-between gap-2">
        <p className="font-semibold">{notes}</p>
        <LabelledSwitch
          label="Kunci sisi normal"
          checked={isLocked}
          onChange={(isOn) => onChange({ isLocked: isOn, amounts: isOn ? onNormalSides(rows) : amounts })}
        />
      </div>
      <ul className="divide-y">
        {rows.map(({ account, accountCode, ...row }) => (
          <li
            key={accountCode}
            className="grid grid-cols-2 items-center gap-x-2 gap-y-1 py-1.5 md:grid-cols-[1fr_13rem_13rem]"
          >
            <span className="max-md:col-span-2">
              <b className="font-mono">{accountCode}</b> {account.name}
            </span>
            {sides.map(([side, label]) => (
              <MoneyInput
                key={side}
                aria-label={`${label} ${accountCode}`}
                placeholder={label}
                disabled={isLocked && side !== normalSide(account)}
                value={row[side] || null}
                onChange={(amount) =>
                  onChange({ isLocked, amounts: withAmount(amounts, accountCode, side, amount ?? 0) })
                }
              />
            ))}
          </li>
        ))}
      </ul>
      <ModalFooter className="items-center">
        <p role="status" className="mr-auto flex flex-wrap items-center gap-x-4 text-sm tabular-nums max-sm:min-w-full">
          <span>Debit: {formatRupiah(totals.debit)}</span>
          <span>Kredit: {formatRupiah(totals.credit)}</span>
          {!isKept && (
            <Badge variant={totals.isBalanced ? 'success' : 'danger'}>
              {totals.isBalanced
                ? 'Seimbang'
                : totals.difference
                  ? `Selisih ${formatRupiah(totals.difference)}`
                  : 'Belum diisi'}
            </Badge>
          )}
        </p>
        {isKept ? (
          <AppButton onClick={onDone}>Lanjutkan</AppButton>
        ) : (
          <AppButton
            isLoading={post.isPending}
            disabled={!totals.isBalanced}
            onClick={() => post.mutate({ ...start, entries: rows, notes }, { onSuccess: onDone })}
          >
            Posting Saldo Awal
          </AppButton>
        )}
      </ModalFooter>
    </>
  )
}
