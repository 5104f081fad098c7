/*
 * Asks for a transfer of money between two cash or bank accounts and passes the checked values to
 * onSubmit. The schema guards the entry, useRecordForm holds the values, and both account fields
 * draw on one list of choices. The watched pair of codes feeds the swap button and the journal
 * note, so both follow what is selected. Saving and its pending state belong to the parent.
 */
import { ArrowUpDown } from 'lucide-react'
import { useWatch } from 'react-hook-form'
import { z } from 'zod'

import { getTenantToday } from '@/core/time'
import { AppButton } from '@/ui/controls/AppButton'
import { DateField, TextareaField } from '@/ui/form/Field'
import { FormModal, useRecordForm } from '@/ui/form/FormModal'

import { CASH_BANK_ACCOUNT_FALLBACK, isCashOrBank, type VoucherValues } from './rules'
import { useAccountChoice } from './useAccountChoice'
import { AccountField, AmountField, bookingSchema, JournalNote, type VoucherDialogProps } from './voucherFields'

const schema = z
  .object({
    ...bookingSchema('transfer'),
    fromAccountCode: z.string().min(1, 'Rekening sumber wajib dipilih'),
    toAccountCode: z.string().min(1, 'Rekening tujuan wajib dipilih'),
  })
  .refine(({ fromAccountCode, toAccountCode }) => fromAccountCode !== toAccountCode, {
    path: ['toAccountCode'],
    message: 'Rekening sumber dan rekening tujuan tidak boleh sama',
    // Zod skips a refinement when a field has failed its type check. With this, equal accounts are
    // reported together with such a mistake instead of after it is mended.
    when: () => true, // also beside other mistakes
  })

type Props = VoucherDialogProps<VoucherValues['TRANSFER']>

export function TransferFormModal({ onClose, onSubmit, isLoading = false }: Props) {
  const accounts = useAccountChoice({ type: 'ASSET', only: isCashOrBank, fallback: CASH_BANK_ACCOUNT_FALLBACK })
  // Starts as a move from cash, 1010, to the bank, 1011; the two differ, so the untouched pair
  // already passes the refinement.
  const form = useRecordForm({
    schema,
    blank: { date: getTenantToday(), amount: null, fromAccountCode: '1010', toAccountCode: '1011', description: '' },
    failing: 'last',
    save: onSubmit,
  })
  const [from, to] = useWatch({ control: form.control, name: ['fromAccountCode', 'toAccountCode'] })
  // An account that is not among the options repeats its code in place of a label, as in 1012
  // (1012).
  const named = (code: string) => `${code} (${accounts.options.find(({ value }) => value === code)?.label ?? code})`
  // Both codes come from the last render, so the second call still holds the old source although
  // the first has replaced it in the form. No temporary copy is needed.
  function swap() {
    form.setValue('fromAccountCode', to, { shouldDirty: true })
    form.setValue('toAccountCode', from, { shouldDirty: true })
  }
  return (
    <FormModal
      title="Transfer Dana Kas & Bank Koperasi"
      size="md"
      form={form}
      save={{ isPending: isLoading, error: null }}
      submitText={isLoading ? 'Memproses...' : 'Proses Transfer Dana'}
      onClose={onClose}
    >
      <DateField form={form} name="date" label="Tanggal Transfer" required wide />
      <div className="col-span-full flex items-center justify-between gap-2">
        <h3 className="font-semibold">Pengaturan Rekening Sumber & Tujuan</h3>
        <AppButton variant="toolbarOutline" title="Tukar Posisi Rekening" onClick={swap}>
          <ArrowUpDown aria-hidden />
          Tukar
        </AppButton>
      </div>
      <AccountField
        form={form}
        name="fromAccountCode"
        label="Dari Rekening (Sumber/Kredit)"
        placeholder="Pilih Rekening Sumber..."
        choice={accounts}
      />
      <AccountField
        form={form}
        name="toAccountCode"
        label="Ke Rekening (Tujuan/Debit)"
        placeholder="Pilih Rekening Tujuan..."
        choice={accounts}
      />
      <AmountField form={form} name="amount" label="Nominal Transfer (Rp)" />
      <TextareaField
        form={form}
        name="description"
        label="Keterangan / Alasan Transfer"
        required
        rows={2}
        placeholder="Contoh: Setoran uang tunai kasir toko ke rekening operasional Bank Koperasi..."
      />
      <JournalNote title="Otomatisasi Jurnal Transfer Kas & Bank (TRF):" debit={named(to)} credit={named(from)} />
    </FormModal>
  )
}
