/*
 * Provides the entry forms for money paid out and money received as one shared form with two sets
 * of settings. The form works with neutral names, code, channel and party, and the two exported
 * wrappers rename these to what each kind of voucher is saved with. While the user chooses, a note
 * below the fields shows which accounts will be debited and credited.
 */
import { useWatch } from 'react-hook-form'
import { z } from 'zod'

import { getTenantToday } from '@/core/time'
import { DateField, TextareaField, TextField } from '@/ui/form/Field'
import { FormModal, useRecordForm } from '@/ui/form/FormModal'

import {
  accountNameOf,
  DEPOSIT_SOURCE_FALLBACK,
  EXPENSE_CATEGORY_FALLBACK,
  isPaidOut,
  type CoopAccount,
  type VoucherValues,
} from './rules'
import { useAccountChoice } from './useAccountChoice'
import {
  AccountField,
  AmountField,
  bookingSchema,
  ChannelField,
  JournalNote,
  WithoutCards,
  type VoucherDialogProps,
} from './voucherFields'

/**
 * Renames the neutral fields for an expense: party becomes payee and channel becomes
 * paymentMethod. Whatever is not named here, such as date, amount and description, passes through
 * unchanged.
 */
export const ExpenseFormModal = ({ onSubmit, ...dialog }: VoucherDialogProps<VoucherValues['EXPENSE']>) => (
  <CashVoucherForm
    {...dialog}
    kind={cashOut}
    onSubmit={({ code, name, channel, party, ...booking }) =>
      onSubmit({ ...booking, categoryCode: code, categoryName: name, paymentMethod: channel, payee: party })
    }
  />
)

/**
 * The same renaming for a deposit, where party is the payer and channel tells where the money was
 * received.
 */
export const DepositFormModal = ({ onSubmit, ...dialog }: VoucherDialogProps<VoucherValues['DEPOSIT']>) => (
  <CashVoucherForm
    {...dialog}
    kind={cashIn}
    onSubmit={({ code, name, channel, party, ...booking }) =>
      onSubmit({ ...booking, accountCode: code, accountName: name, receivedVia: channel, payer: party })
    }
  />
)

/**
 * Both kinds share this shape, which is what lets one form serve them. An empty account code is
 * refused with the noAccount message, while party may stay empty.
 */
const schemaOf = (word: string, noAccount: string) =>
  z.object({
    ...bookingSchema(word),
    code: z.string().min(1, noAccount),
    channel: z.enum(['CASH', 'BANK_TRANSFER']),
    party: z.string(),
  })

/**
 * Everything that differs between the two forms sits in these objects. A setting added to one must
 * be added to the other, since the form reads them without asking which kind it has.
 */
const cashOut = {
  schema: schemaOf('pengeluaran', 'Kategori beban operasional wajib dipilih'),
  offer: { only: isPaidOut, fallback: EXPENSE_CATEGORY_FALLBACK },
  usualAccount: '5021',
  title: 'Catat Pengeluaran Operasional (Bukti Kas Keluar)',
  submit: 'Simpan & Bukukan Kas Keluar',
  date: 'Tanggal Transaksi',
  channel: 'Sumber Kas Pembayaran',
  account: { label: 'Kategori Akun Beban (Chart of Accounts)', placeholder: 'Pilih Kategori Beban...' },
  amount: 'Nominal Pengeluaran (Rp)',
  party: {
    label: 'Pihak Penerima / Vendor (Opsional)',
    placeholder: 'Contoh: PLN Rayon Pusat, IndiHome, Toko ATK Berkah...',
  },
  description: {
    label: 'Keterangan & Rincian Pengeluaran',
    placeholder: 'Contoh: Pembelian token listrik toko koperasi & kantor operasional bulan Oktober 2026...',
  },
  // Paying out debits the chosen account and credits the cash side. Code 5021 with no name found,
  // paid by bank transfer, gives debit "5021 (Beban)" and credit "1011 (Kas Bank)".
  note: (code: string, name: string, isBank: boolean) => ({
    title: 'Otomatisasi Jurnal Ganda (Double-Entry):',
    children: 'Sistem akan otomatis menerbitkan Bukti Kas Keluar (BKK) dan membukukan:',
    debit: `${code} (${name || 'Beban'})`,
    credit: isBank ? '1011 (Kas Bank)' : '1010 (Kas Koperasi)',
  }),
}

const cashIn = {
  schema: schemaOf('penerimaan', 'Kategori sumber penerimaan wajib dipilih'),
  offer: {
    // Limits the choice to revenue and equity accounts, so other types are not offered as a
    // source.
    only: ({ type }: CoopAccount) => type === 'REVENUE' || type === 'EQUITY',
    fallback: DEPOSIT_SOURCE_FALLBACK,
  },
  usualAccount: '4030',
  title: 'Catat Penerimaan Kas Lainnya (Bukti Kas Masuk)',
  submit: 'Simpan & Bukukan Kas Masuk',
  date: 'Tanggal Penerimaan',
  channel: 'Diterima Masuk Ke',
  account: { label: 'Akun Sumber Pendapatan (Kredit)', placeholder: 'Pilih Sumber Pendapatan...' },
  amount: 'Nominal Kas Masuk (Rp)',
  party: {
    label: 'Penyetor / Mitra / Pihak Ketiga (Opsional)',
    placeholder: 'Contoh: Mitra kantin, bank, donatur sekolah...',
  },
  description: {
    label: 'Keterangan Penerimaan',
    placeholder: 'Contoh: Penerimaan pembayaran sewa etalase snack bulan Oktober 2026...',
  },
  // The sides are reversed for a receipt: code 4030 received in cash debits "1010 (Kas Koperasi)"
  // and credits 4030 with its name.
  note: (code: string, name: string, isBank: boolean) => ({
    title: 'Otomatisasi Jurnal Penerimaan Kas (BKM):',
    debit: isBank ? '1011 (Kas Bank Koperasi)' : '1010 (Kas Koperasi)',
    credit: `${code} (${name})`,
  }),
}

/**
 * The values are typed from the deposit schema, which fits expenses too because both come from
 * schemaOf. The name is added because the form itself stores only the code.
 */
type Props = VoucherDialogProps<z.output<typeof cashIn.schema> & { name: string }> & {
  kind: typeof cashOut | typeof cashIn
}

/** Money leaves the cash box or the bank for one account, or comes in from one. */
function CashVoucherForm({ kind, onClose, onSubmit, isLoading = false }: Props) {
  const accounts = useAccountChoice(kind.offer)
  const form = useRecordForm({
    schema: kind.schema,
    blank: {
      date: getTenantToday(),
      amount: null,
      code: kind.usualAccount,
      channel: 'CASH',
      party: '',
      description: '',
    },
    // The account's name is looked up at the moment of saving, from the options on offer, so it
    // belongs to the code that is sent.
    save: (values) => onSubmit({ ...values, name: accountNameOf(accounts.options, values.code) }),
  })
  // Subscribes to just these two fields, so that the journal note follows each change of account
  // or channel.
  const [code, channel] = useWatch({ control: form.control, name: ['code', 'channel'] })
  return (
    <FormModal
      title={kind.title}
      size="md"
      form={form}
      save={{ isPending: isLoading, error: null }}
      submitText={isLoading ? 'Menyimpan...' : kind.submit}
      onClose={onClose}
    >
      <DateField form={form} name="date" label={kind.date} required wide />
      <ChannelField form={form} name="channel" label={kind.channel} />
      <AccountField form={form} name="code" choice={accounts} {...kind.account} />
      <AmountField form={form} name="amount" label={kind.amount} />
      <WithoutCards form={form} name="party">
        <TextField form={form} name="party" wide {...kind.party} />
      </WithoutCards>
      <TextareaField form={form} name="description" required rows={2} {...kind.description} />
      <JournalNote {...kind.note(code, accountNameOf(accounts.options, code), channel === 'BANK_TRANSFER')} />
    </FormModal>
  )
}
