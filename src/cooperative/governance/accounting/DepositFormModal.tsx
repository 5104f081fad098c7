/*
 * Takes down a cash receipt from another source and hands it to the caller as voucher values. The
 * accounts on offer feed both the select field and the lookup of the chosen account's name. The
 * schema checks the input first, then saving adds that name and calls `onSubmit`. Meanwhile a note
 * under the fields shows which accounts the current choice would debit and credit.
 */
import { useWatch } from 'react-hook-form'
import { z } from 'zod'

import { getTenantToday } from '@/core/time'
import { DateField, TextareaField, TextField } from '@/ui/form/Field'
import { FormModal, useRecordForm } from '@/ui/form/FormModal'

import { accountNameOf, DEPOSIT_SOURCE_FALLBACK, type VoucherValues } from './rules'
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
 * Adds this form's own fields to the shared booking ones. The account must be chosen, while the
 * payer may stay an empty string.
 */
const schema = z.object({
  ...bookingSchema('penerimaan'),
  accountCode: z.string().min(1, 'Kategori sumber penerimaan wajib dipilih'),
  receivedVia: channelSchema,
  payer: z.string(),
})

type Props = VoucherDialogProps<VoucherValues['DEPOSIT']>

/**
 * The form is mounted only while open, so each opening starts from blank values with the date
 * worked out anew. Its hooks live in the inner component because they may not follow a condition.
 */
export const DepositFormModal = (props: Props) => props.isOpen && <DepositForm {...props} />

function DepositForm({ onClose, onSubmit, isLoading = false }: Props) {
  // The credit side of a receipt is limited to revenue and equity accounts.
  const accounts = useAccountChoice({
    only: ({ type }) => type === 'REVENUE' || type === 'EQUITY',
    fallback: DEPOSIT_SOURCE_FALLBACK,
  })
  // A null amount leaves the field empty instead of showing a zero, and account 4030 is chosen
  // beforehand.
  const form = useRecordForm({
    schema,
    blank: {
      date: getTenantToday(),
      amount: null,
      accountCode: '4030',
      receivedVia: 'CASH',
      payer: '',
      description: '',
    },
    // The form holds just the account's code, so its name is looked up at the moment of saving.
    save: (values) => onSubmit({ ...values, accountName: accountNameOf(accounts.options, values.accountCode) }),
  })
  // Subscribes to these two fields so that the journal note follows them. With BANK_TRANSFER the
  // debit reads 1011, with any other channel 1010, and the credit is the chosen account.
  const [code, channel] = useWatch({ control: form.control, name: ['accountCode', 'receivedVia'] })
  return (
    <FormModal
      title="Catat Penerimaan Kas Lainnya (Bukti Kas Masuk)"
      size="md"
      form={form}
      save={{ isPending: isLoading, error: null }}
      submitText={isLoading ? 'Menyimpan...' : 'Simpan & Bukukan Kas Masuk'}
      cancelText="Batal"
      onClose={onClose}
    >
      <DateField form={form} name="date" label="Tanggal Penerimaan" required wide />
      <ChannelField form={form} name="receivedVia" label="Diterima Masuk Ke" />
      <AccountField
        form={form}
        name="accountCode"
        label="Akun Sumber Pendapatan (Kredit)"
        placeholder="Pilih Sumber Pendapatan..."
        choice={accounts}
      />
      <AmountField form={form} name="amount" label="Nominal Kas Masuk (Rp)" />
      <TextField
        form={form}
        name="payer"
        label="Penyetor / Mitra / Pihak Ketiga (Opsional)"
        wide
        placeholder="Contoh: Mitra kantin, bank, donatur sekolah..."
      />
      <TextareaField
        form={form}
        name="description"
        label="Keterangan Penerimaan"
        required
        rows={2}
        placeholder="Contoh: Penerimaan pembayaran sewa etalase snack bulan Oktober 2026..."
      />
      <JournalNote
        title="Otomatisasi Jurnal Penerimaan Kas (BKM):"
        debit={channel === 'BANK_TRANSFER' ? '1011 (Kas Bank Koperasi)' : '1010 (Kas Koperasi)'}
        credit={`${code} (${accountNameOf(accounts.options, code)})`}
      />
    </FormModal>
  )
}
