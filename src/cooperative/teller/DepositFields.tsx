/*
 * Draws the deposit side of the counter: one row with a switch for each part of the bill that is
 * present, then the total, the cash received and the change. It keeps no form state of its own.
 * What the teller types or switches goes up through onStep as a step, and the resulting form comes
 * back down as a prop. DepositFields decides what stands at the right end of a row, while Line
 * supplies the switch, its label and the note.
 */
import { useId, type ReactNode } from 'react'

import { formatCoopDocDate } from '@/cooperative/rules'
import { formatRupiahRounded } from '@/cooperative/savings/rules'
import { MoneyInput } from '@/ui/controls/MoneyInput'
import { Switch } from '@/ui/controls/Switch'
import { Badge } from '@/ui/feedback/Badge'

import { isLocked, totalOf, type Bill, type Component, type CounterForm, type CounterStep, type Saving } from './rules'

/**
 * WithdrawalFields takes the same props, so the payment form can render either component in the
 * same place.
 */
export type FieldsProps = { bill: Bill; form: CounterForm; onStep: (step: CounterStep) => void }

/** What is paid in, its total, and the change. */
export function DepositFields(props: FieldsProps) {
  // The props are also kept whole, because each Line is given the same three by spreading.
  const { bill, form, onStep } = props
  // Worked out anew at each render and not stored, so neither figure can lag behind a typed amount
  // or a switch.
  const { total, change } = totalOf(bill, form)
  // The saving is both the key under which the shown amount is read and the one sent back in the
  // step, so a row must pass its own key. The input carries only an aria-label, since the visible
  // name in the row labels the switch.
  const amount = (saving: Saving, name: string) => (
    <div className="ml-auto w-32 sm:w-36">
      <MoneyInput
        aria-label={`Nominal ${name}`}
        className="text-right"
        value={form.amounts[saving]}
        onChange={(typed) => onStep({ amountOf: saving, amount: typed })}
      />
    </div>
  )
  // Stands where the input would be when a row is on the bill but takes no money: pokok once it is
  // not owed, wajib once it is not taken. A wajib that is taken without being owed keeps its input
  // and gets the addition "tidak ada tagihan" in its note.
  const paid = <Badge variant="success">Lunas</Badge>
  return (
    <>
      <div className="divide-y border-y">
        {bill.pokok && (
          <Line {...props} component="pokok" name="Simpanan Pokok" note="Sekali, saat menjadi anggota">
            {bill.owesPokok ? amount('pokok', 'Simpanan Pokok') : paid}
          </Line>
        )}
        {bill.wajib && (
          <Line
            {...props}
            component="wajib"
            name="Simpanan Wajib"
            note={`Bulan ${bill.monthName}${bill.takesWajib && !bill.owesWajib ? ' • tidak ada tagihan' : ''}`}
          >
            {bill.takesWajib ? amount('wajib', 'Simpanan Wajib') : paid}
          </Line>
        )}
        {bill.installment && (
          <Line
            {...props}
            component="installment"
            name={`Angsuran Pinjaman #${bill.installment.no}`}
            note={`Jatuh Tempo: ${formatCoopDocDate(bill.installment.dueDate)}`}
          >
            <b className="pr-3 font-semibold whitespace-nowrap">{formatRupiahRounded(bill.installment.amount)}</b>
          </Line>
        )}
        {bill.sukarela && (
          <Line
            {...props}
            component="sukarela"
            name="Simpanan Sukarela"
            note={`Saldo ${formatRupiahRounded(bill.sukarela.amount)}`}
          >
            {amount('sukarela', 'Simpanan Sukarela')}
          </Line>
        )}
      </div>
      <dl className="flex items-baseline justify-between rounded-md bg-sunken px-3 py-2">
        <dt>Total Pembayaran</dt>
        <dd className="text-xl font-semibold">{formatRupiahRounded(total)}</dd>
      </dl>
      <div className="grid grid-cols-2 items-start gap-3">
        <MoneyInput
          label="Uang Tunai Diterima"
          placeholder="Uang pas"
          value={form.cash}
          onChange={(cash) => onStep({ set: { cash } })}
        />
        <dl className="pr-3 text-right">
          <dt className="text-sm font-medium">Kembalian</dt>
          <dd className="mt-2 text-xl font-semibold">{formatRupiahRounded(change)}</dd>
        </dl>
      </div>
    </>
  )
}

/**
 * The children are the right end of the row: an input, the paid badge or, for an instalment, a
 * fixed amount that cannot be edited.
 */
type LineProps = FieldsProps & { component: Component; name: string; note: string; children: ReactNode }

function Line({ bill, form, onStep, component, name, note, children }: LineProps) {
  // Ties the label to its switch, and differs from row to row, so a click on a name reaches its
  // own switch.
  const id = useId()
  // The step names only the component, not the wanted position. The switch shows form.included, so
  // it moves only when the form that comes back says so, and a component that isLocked holds
  // cannot be switched here.
  return (
    <div className="flex min-h-14 items-center gap-3 py-2">
      <Switch
        id={id}
        checked={form.included[component]}
        disabled={isLocked(bill, form, component)}
        onCheckedChange={() => onStep({ switch: component })}
      />
      <div className="min-w-0 flex-1">
        <label htmlFor={id} className="font-medium">
          {name}
        </label>
        <p className="text-sm text-muted">{note}</p>
      </div>
      {children}
    </div>
  )
}
