/*
 * Shows the dialog that adds a saving category or edits an existing one; whether `category` is
 * given decides the title and the id handed to the save hook. The form starts from the record or
 * from `blank`, and the schema tidies and checks the values on their way to the save. The ledger
 * accounts come from a separate query and feed the account picker, so the dialog can open before
 * they have loaded.
 */
import { useQuery } from '@tanstack/react-query'
import { Check } from 'lucide-react'
import { z } from 'zod'

import { accountQueries } from '@/cooperative/accounting/queries'
import { postingOptions } from '@/cooperative/accounting/rules'
import { savingCategoryApi } from '@/cooperative/savings/api'
import type { CoopSavingCategory } from '@/cooperative/savings/rules'
import { inList } from '@/core/records'
import { SwitchField } from '@/ui/form/Choice'
import { Field, MoneyField, TextField } from '@/ui/form/Field'
import { FormModal, useRecordForm } from '@/ui/form/FormModal'
import { SearchableSelect } from '@/ui/select/SearchableSelect'

import { CATEGORY_COLOURS } from './rules'
import { useSaveCategory } from './writes'

/**
 * The order of the steps matters: trimming comes before the length check, so a name of spaces
 * alone is refused. A code typed as ` hari_raya ` is saved as `HARI_RAYA`. The default amount may
 * be null, which keeps "no amount" apart from zero.
 */
const schema = z.object({
  name: z.string().trim().min(1, 'Nama simpanan wajib diisi'),
  code: z.string().trim().toUpperCase().min(1, 'Kode simpanan wajib diisi'),
  color: z.string(),
  defaultAmount: z.number().nullable(),
  accountCode: z.string().min(1, 'Akun jurnal wajib dipilih'),
  isMandatory: z.boolean(),
  isWithdrawable: z.boolean(),
  withdrawRule: z.string().trim(),
  isIncludedInShu: z.boolean(),
})

/**
 * Typed as the schema's input, because these are the raw field values before trimming and
 * upper-casing. An untouched new form fails on name and code, while the account is already filled
 * in.
 */
const blank: z.input<typeof schema> = {
  name: '',
  code: '',
  color: '#6B7280',
  defaultAmount: null,
  accountCode: '2010',
  isMandatory: false,
  isWithdrawable: true,
  withdrawRule: '',
  isIncludedInShu: false,
}

export default function CategoryModal({ category, onClose }: { category?: CoopSavingCategory; onClose: () => void }) {
  const save = useSaveCategory(category?.id)
  const form = useRecordForm({
    schema,
    blank,
    record: category,
    readAgain: inList(savingCategoryApi.all),
    // The dialog closes only once the save has succeeded; after a failure it stays open with the
    // typed values.
    save: (values) => save.mutate(values, { onSuccess: onClose }),
  })
  // The empty default lets the options be worked out before the accounts arrive. The loading and
  // error flags go to the picker along with them, so it can tell a list still on its way or failed
  // from one that is really empty.
  const { data = [], isLoading, isError, refetch } = useQuery(accountQueries.flat())
  // Only liability and equity accounts are offered: members' savings are either money the
  // cooperative owes them or part of its capital, not income, expense or an asset.
  const options = postingOptions(data.filter(({ type }) => type === 'LIABILITY' || type === 'EQUITY'))
  return (
    <FormModal
      title={category ? `Ubah ${category.name}` : 'Tambah Jenis Simpanan'}
      form={form}
      save={save}
      failed="Gagal menyimpan jenis simpanan"
      onClose={onClose}
    >
      <TextField form={form} name="name" label="Nama Simpanan" required placeholder="Simpanan Hari Raya" />
      <TextField form={form} name="code" label="Kode" required placeholder="HARI_RAYA" />
      <MoneyField form={form} name="defaultAmount" label="Nominal Default" />
      <Field form={form} name="accountCode" label="Akun Jurnal" required>
        {(control) => (
          <SearchableSelect
            {...control}
            {...{ options, isLoading, isError, refetch }}
            placeholder="Pilih akun..."
            emptyMessage="Tidak ditemukan."
          />
        )}
      </Field>
      <Field form={form} name="color" label="Warna" wide>
        {({ value, onChange }) => (
          <div role="group" aria-label="Warna" className="flex flex-wrap gap-2">
            {CATEGORY_COLOURS.map((colour, place) => (
              <button
                key={colour}
                type="button"
                aria-label={`Warna ${place + 1}`}
                aria-pressed={colour === value}
                className="grid size-8 place-items-center rounded-full text-white"
                style={{ background: colour }}
                onClick={() => onChange(colour)}
              >
                {colour === value && <Check size={18} aria-hidden />}
              </button>
            ))}
          </div>
        )}
      </Field>
      <SwitchField
        form={form}
        name="isMandatory"
        label="Wajib disetor setiap bulan"
        hint="Nominal default ikut dalam potongan gaji."
      />
      <SwitchField form={form} name="isIncludedInShu" label="Saldo dihitung untuk SHU" />
      <SwitchField form={form} name="isWithdrawable" label="Dapat ditarik" />
      <TextField form={form} name="withdrawRule" label="Aturan Penarikan" wide placeholder="Menjelang hari raya" />
    </FormModal>
  )
}
