/*
 * Takes down an operating expense and hands it to the caller as voucher values. It mirrors the
 * receipt form with the sides of the journal turned round: the chosen category is debited and the
 * cash or bank account credited. The schema checks the input, then saving adds the category's name
 * from the same options that fill the select field. The note at the bottom follows the fields as
 * they change.
 */
import { useWatch } from 'react-hook-form'
import { z } from 'zod'

import { getTenantToday } from '@/core/time'
import { DateField, TextareaField, TextField } from '@/ui/form/Field'
import { FormModal, useRecordForm } from '@/ui/form/FormModal'

import { accountNameOf, EXPENSE_CATEGORY_FALLBACK, type VoucherValues } from './rules'
import { useAccountChoice } from './useAccountChoice'
import {
  AccountField,
  AmountField,
  bookingSchema,
  ChannelField,
  channelSchema,
  JournalNote,
  type VoucherDialogProps,
} from './voucherFields'

/**
 * The spread brings in the fields that expenses share with receipts. A category is required,
 * whereas the payee may be left as an empty string.
 */
const schema = z.object({
  ...bookingSchema('pengeluaran'),
  categoryCode: z.string().min(1, 'Kategori beban operasional wajib dipilih'),
  paymentMethod: channelSchema,
  payee: z.string(),
})

type Props = VoucherDialogProps<VoucherValues['EXPENSE']>

/**
 * Closing unmounts the form and discards what was typed, so the next opening begins with the blank
 * values again.
 */
export const ExpenseFormModal = (props: Props) => props.isOpen && <ExpenseForm {...props} />

function ExpenseForm({ onClose, onSubmit, isLoading = false }: Props) {
  // Here a single account type is enough, so it is named directly instead of through a filter
  // function as in the receipt form.
  const accounts = useAccountChoice({ type: 'EXPENSE', fallback: EXPENSE_CATEGORY_FALLBACK })
  // Category 5021 and cash are chosen beforehand, so an untouched form previews a debit to 5021
  // and a credit to 1010.
  const form = useRecordForm({
    schema,
    blank: {
      date: getTenantToday(),
      amount: null,
      categoryCode: '5021',
      paymentMethod: 'CASH',
      payee: '',
      description: '',
    },
    // The payload needs code and name together, but the form keeps the code alone; looking the
    // name up here keeps the two from drifting apart when the choice changes.
    save: (values) => onSubmit({ ...values, categoryName: accountNameOf(accounts.options, values.categoryCode) }),
  })
  // Watched for the journal note alone. If the code has no name among the options, the debit line
  // falls back to the word "Beban"; BANK_TRANSFER turns the credit from 1010 to 1011.
  const [code, channel] = useWatch({ control: form.control, name: ['categoryCode', 'paymentMethod'] })
  return (
    <FormModal
      title="Catat Pengeluaran Operasional (Bukti Kas Keluar)"
      size="md"
      form={form}
      save={{ isPending: isLoading, error: null }}
      submitText={isLoading ? 'Menyimpan...' : 'Simpan & Bukukan Kas Keluar'}
      cancelText="Batal"
      onClose={onClose}
    >
      <DateField form={form} name="date" label="Tanggal Transaksi" required wide />
      <ChannelField form={form} name="paymentMethod" label="Sumber Kas Pembayaran" />
      <AccountField
        form={form}
        name="categoryCode"
        label="Kategori Akun Beban (Chart of Accounts)"
        placeholder="Pilih Kategori Beban..."
        choice={accounts}
      />
      <AmountField form={form} name="amount" label="Nominal Pengeluaran (Rp)" />
      <TextField
        form={form}
        name="payee"
        label="Pihak Penerima / Vendor (Opsional)"
        wide
        placeholder="Contoh: PLN Rayon Pusat, IndiHome, Toko ATK Berkah..."
      />
      <TextareaField
        form={form}
        name="description"
        label="Keterangan & Rincian Pengeluaran"
        required
        rows={2}
        placeholder="Contoh: Pembelian token listrik toko koperasi & kantor operasional bulan Oktober 2026..."
      />
      <JournalNote
        title="Otomatisasi Jurnal Ganda (Double-Entry):"
        debit={`${code} (${accountNameOf(accounts.options, code) || 'Beban'})`}
        credit={channel === 'BANK_TRANSFER' ? '1011 (Kas Bank)' : '1010 (Kas Koperasi)'}
      >
        Sistem akan otomatis menerbitkan Bukti Kas Keluar (BKK) dan membukukan:
      </JournalNote>
    </FormModal>
  )
}
