/*
 * Adds an asset or edits an existing one. The option lists are made once from the rule tables and
 * feed both the schema and the selects, so what can be chosen is also what validates. The record
 * form checks the values, the save hook sends them, and success closes the dialog. Whether the
 * asset is already in the books decides which fields are locked and which warning appears.
 */
import { z } from 'zod'

import { inList } from '@/core/records'
import { getTenantToday } from '@/core/time'
import { SelectField, SwitchField } from '@/ui/form/Choice'
import { DateField, MoneyField, NumberField, TextareaField, TextField } from '@/ui/form/Field'
import { FormModal, useRecordForm } from '@/ui/form/FormModal'

import { blankAsset, coopAssetApi } from './api'
import { ASSET_CATEGORIES, ASSET_CONDITIONS, ASSET_STATUSES, optionsOf, type CoopAsset } from './rules'
import { useSaveAsset } from './writes'

/**
 * The form has room for the long names; the list's filter takes the short ones.
 */
const categories = optionsOf(ASSET_CATEGORIES, ({ long }) => long)
const conditions = optionsOf(ASSET_CONDITIONS, ({ label }) => label)
const statuses = optionsOf(ASSET_STATUSES, ({ label }) => label)
/**
 * The entries are plain texts already, so `String` returns each label as it is.
 */
const sources = optionsOf({ CASH: 'Kas Koperasi (1010)', RESERVE_CAPITAL: 'Modal Cadangan (3020)' }, String)

/**
 * Builds the check from the offered options, so a code added to a table is accepted without
 * touching the schema.
 */
const oneOf = <Code extends string>(options: { value: Code }[]) => z.enum(options.map(({ value }) => value))

/**
 * Null is allowed in, because an emptied number field holds it, and it counts as 0. With a least
 * value of 0 it passes and becomes 0; with a least value of 1 it is refused with the message.
 */
const atLeast = (least: number, message: string) =>
  z
    .number()
    .nullable()
    .refine((value) => (value ?? 0) >= least, message)
    .transform(Number)

/**
 * Trimming precedes the length checks, so a name of two letters and four spaces counts as 2 and
 * fails. Keys not listed here, such as `code` and `accumulatedDepreciation`, are dropped from the
 * parsed values.
 */
const schema = z.object({
  name: z.string().trim().min(3, 'Nama aset minimal 3 karakter').max(100, 'Nama aset maksimal 100 karakter'),
  category: oneOf(categories),
  location: z.string().trim().min(2, 'Lokasi penempatan wajib diisi'),
  purchaseDate: z.string().min(1, 'Tanggal perolehan wajib diisi'),
  purchasePrice: atLeast(0, 'Harga perolehan tidak boleh negatif'),
  usefulLifeMonths: atLeast(1, 'Masa manfaat minimal 1 bulan'),
  salvageValue: atLeast(0, 'Nilai sisa tidak boleh negatif'),
  condition: oneOf(conditions),
  status: oneOf(statuses),
  serialNumber: z.string(),
  picName: z.string(),
  notes: z.string(),
  fundingSource: oneOf(sources),
  postToLedger: z.boolean(),
})

export default function AssetFormModal({ asset, onClose }: { asset?: CoopAsset; onClose: () => void }) {
  const save = useSaveAsset(asset?.id)
  // Both amounts start as null instead of the 0 in `blankAsset`, so the fields open empty and show
  // their placeholder. A new asset is posted to the ledger unless the switch is turned off,
  // whereas `blankAsset` assumes false for a record that does not say.
  const form = useRecordForm({
    schema,
    blank: {
      ...blankAsset,
      purchaseDate: getTenantToday(),
      purchasePrice: null,
      salvageValue: null,
      postToLedger: true,
    },
    record: asset,
    readAgain: inList(() => coopAssetApi.getAll({})),
    // The dialog closes on success alone; after a failure it stays open with what was typed.
    save: (values) => save.mutate(values, { onSuccess: onClose }),
  })
  // Decides whether writing off needs its warning. Depreciation that was never told is NaN, and
  // `NaN > 0` is false, so it does not count as booked.
  const isInBooks = !!asset && (asset.postToLedger || asset.accumulatedDepreciation > 0)
  // One of the opening balance can be corrected until it is depreciated here.
  const isPosted = !!asset?.postToLedger
  // Goes to the purchase date and the price, the two facts that the acquisition journal rests on.
  // The hint is false, and so not shown, while they are open.
  const locked = { disabled: isPosted, hint: isPosted && 'Sudah dibukukan, tidak dapat diubah.' }
  // A written-off asset keeps its status, as the select is then disabled. The ledger switch and
  // the funding source are offered only while adding.
  return (
    <FormModal
      title={asset ? `Ubah Aset ${asset.code}` : 'Tambah Aset Koperasi'}
      form={form}
      save={save}
      failed="Gagal menyimpan aset"
      onClose={onClose}
    >
      <TextField form={form} name="name" label="Nama Aset" required wide />
      <SelectField form={form} name="category" label="Kategori" required options={categories} />
      <TextField form={form} name="location" label="Lokasi Penempatan" required />
      <DateField form={form} name="purchaseDate" label="Tanggal Perolehan" required {...locked} />
      <MoneyField form={form} name="purchasePrice" label="Harga Perolehan" placeholder="0" {...locked} />
      <NumberField form={form} name="usefulLifeMonths" label="Masa Manfaat (Bulan)" required />
      <MoneyField form={form} name="salvageValue" label="Nilai Sisa" placeholder="0" />
      <SelectField form={form} name="condition" label="Kondisi Fisik" required options={conditions} />
      <SelectField
        form={form}
        name="status"
        label="Status Penggunaan"
        required
        options={statuses}
        disabled={asset?.status === 'WRITTEN_OFF'}
        hint={isInBooks && 'Hapus buku membebankan sisa nilainya, dan tidak dapat dibatalkan.'}
      />
      <TextField form={form} name="serialNumber" label="No. Seri Pabrik" />
      <TextField form={form} name="picName" label="Penanggung Jawab" />
      <TextareaField form={form} name="notes" label="Catatan" rows={2} />
      {!asset && (
        <>
          <SwitchField
            form={form}
            name="postToLedger"
            label="Bukukan perolehan ke jurnal"
            hint="Matikan bila nilainya sudah termasuk dalam saldo awal."
          />
          <SelectField form={form} name="fundingSource" label="Sumber Dana" wide options={sources} />
        </>
      )}
    </FormModal>
  )
}
