// What the three voucher dialogs share.
import type { ReactNode } from 'react'
import { useWatch, type FieldValues, type UseFormReturn } from 'react-hook-form'
import { z } from 'zod'

import { useMoneyOnly } from '@/cooperative/savings/useMoneyOnly'
import { formatRupiah } from '@/core/format'
import { Chip } from '@/ui/controls/Chip'
import { AppAlert, AppAlertTitle } from '@/ui/feedback/AppAlert'
import { Field, MoneyField, type FieldProps } from '@/ui/form/Field'
import { SearchableSelect } from '@/ui/select/SearchableSelect'

import type { useAccountChoice } from './useAccountChoice'

/**
 * The contract between a voucher dialog and its opener: the dialog hands over the form's values
 * and leaves the writing to `onSubmit`.
 */
export type VoucherDialogProps<Values> = {
  onClose: () => void
  onSubmit: (values: Values) => void
  isLoading?: boolean
}

/** The rules of every voucher, in the words of its kind: "pengeluaran". */
export const bookingSchema = (kind: string) => ({
  date: z.string().min(1, `Tanggal ${kind} wajib diisi`),
  amount: z
    .number()
    .nullable()
    .refine((amount) => (amount ?? 0) >= 1, `Nominal ${kind} harus lebih besar dari Rp 0`)
    .transform(Number),
  description: z.string().min(3, `Keterangan ${kind} minimal 3 karakter`),
})

type AccountProps<Values extends FieldValues> = FieldProps<Values> & {
  /**
   * The dialog calls the hook and passes its whole result down, so this field makes no query of
   * its own.
   */
  choice: ReturnType<typeof useAccountChoice>
  placeholder: string
}

/**
 * Spreading `choice` gives the select its options along with the loading state, the error state
 * and `refetch`.
 */
export const AccountField = <Values extends FieldValues>({ choice, placeholder, ...field }: AccountProps<Values>) => (
  <Field required wide {...field}>
    {(control) => (
      <SearchableSelect {...control} {...choice} placeholder={placeholder} emptyMessage="Tidak ditemukan." />
    )}
  </Field>
)

/**
 * `name` is restricted to the paths of this form's own values, so a misspelt field fails to
 * compile.
 */
type OwnForm<Values extends FieldValues> = { form: UseFormReturn<Values>; name: FieldProps<Values>['name'] }

/** Around a field into which a member's card might be read: it is neither amount nor name, and books nothing. */
export function WithoutCards<Values extends FieldValues>({
  form,
  name,
  children,
}: OwnForm<Values> & { children: ReactNode }) {
  // The hook is given a way to read this one field and a way to write it. `getValues` reads the
  // value at the moment of the call and does not subscribe, so typing causes no render here.
  const hearReader = useMoneyOnly(
    () => form.getValues(name),
    (before) => form.setValue(name, before),
  )
  // Key presses bubble up from the field to this element. `contents` takes its box out of the
  // layout, so the field inside still sits directly in the dialog's grid.
  return (
    <div role="presentation" className="contents" onKeyDown={hearReader}>
      {children}
    </div>
  )
}

/**
 * `field` is spread last, so a placeholder or hint given by the caller replaces the one set here.
 */
export function AmountField<Values extends FieldValues>(field: FieldProps<Values> & OwnForm<Values>) {
  // Subscribes to this field alone, to keep the hint in step with the typing. Null and 0 both give
  // no hint, while 25000 is written out in rupiah below the field.
  const amount: number | null = useWatch({ control: field.form.control, name: field.name })
  return (
    <WithoutCards form={field.form} name={field.name}>
      <MoneyField required wide placeholder="0" hint={!!amount && `Terbilang: ${formatRupiah(amount)}`} {...field} />
    </WithoutCards>
  )
}

/**
 * The keys are the values stored in the form; the texts are only shown.
 */
const channels = { CASH: 'Kas Tunai (1010)', BANK_TRANSFER: 'Bank Koperasi (1011)' }

/**
 * Pressing a chip stores its key, such as `CASH`. A value that equals neither key leaves both
 * chips off.
 */
export const ChannelField = <Values extends FieldValues>(field: FieldProps<Values>) => (
  <Field wide {...field}>
    {({ value, onChange }) => (
      <div role="group" aria-label={field.label} className="grid grid-cols-2 gap-2">
        {Object.entries(channels).map(([channel, label]) => (
          <Chip key={channel} isOn={value === channel} onClick={() => onChange(channel)}>
            {label}
          </Chip>
        ))}
      </div>
    )}
  </Field>
)

/**
 * `debit` and `credit` are finished texts, printed after "Akun"; nothing is looked up or
 * calculated from them.
 */
type NoteProps = { title: string; debit: string; credit: string; children?: ReactNode }

/** What the voucher is going to book. */
export const JournalNote = ({ title, debit, credit, children }: NoteProps) => (
  <AppAlert variant="info" size="sm" icon={null} className="col-span-full">
    <AppAlertTitle>{title}</AppAlertTitle>
    {children}
    <p>• Debit: Akun {debit}</p>
    <p>• Kredit: Akun {credit}</p>
  </AppAlert>
)
