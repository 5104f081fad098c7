/*
 * Edits one asset in a dialog, or creates one when no id is given. The record is read afresh,
 * poured into a form checked by `schema`, and written through `useSaveAsset`, with unset choices
 * turned into null on the way out. Besides typing, the user can pick a catalog item, whose values
 * are copied into the fields. That copy needs the category list as well as the catalog, so the
 * picker waits for both.
 */
import { useQuery } from '@tanstack/react-query'
import { z } from 'zod'

import { sarprasApi } from '@/facilities/api'
import { assetQueries, catalogQuery, useRuanganOptions, useSarprasKategoriOptions } from '@/facilities/queries'
import {
  assetConditions,
  choicesOf,
  fromCatalog,
  fundingSources,
  type AssetCondition,
  type FundingSource,
} from '@/facilities/rules'
import { useSaveAsset } from '@/facilities/writes'
import { FieldFrame } from '@/ui/controls/FieldFrame'
import { SelectField, SwitchField } from '@/ui/form/Choice'
import { Field, NumberField, TextareaField, TextField } from '@/ui/form/Field'
import { FormModal, FormSection, useRecordForm } from '@/ui/form/FormModal'
import { SearchableSelect } from '@/ui/select/SearchableSelect'

type Props = { assetId?: string; onSuccess: () => void; onCancel: () => void }

/**
 * Trimming comes before later checks, so a name of three spaces becomes '' and fails `min(1)`.
 */
const text = z.string().trim()
/**
 * One message for text that is no number, for fractions and for negatives: 2.5 and -1 are refused
 * with the same words, 0 passes.
 */
const units = 'Jumlah harus bilangan bulat, minimal 0'

/**
 * Only the name and the number of units can realistically stop a save. `z.custom` without a check
 * accepts whatever it is given, so `kondisi` and `sumber_dana` rely on their selects to offer
 * valid values.
 */
const schema = z.object({
  nama: text.min(1, 'Nama aset wajib diisi'),
  kode: text,
  brand: text,
  serial_number: text,
  category_id: text,
  location_id: text,
  kondisi: z.custom<AssetCondition>(),
  jumlah: z.number(units).int(units).min(0, units),
  is_loanable: z.boolean(),
  purchase_date: text,
  sumber_dana: z.custom<FundingSource | ''>(),
  nomor_pesanan: text,
  deskripsi: text,
})

/**
 * Typed by the schema's input, so a field added there must get a starting value here too. A new
 * asset starts at one unit, whereas a stored one without a number is read as 0.
 */
const blank: z.input<typeof schema> = {
  nama: '',
  kode: '',
  brand: '',
  serial_number: '',
  category_id: '',
  location_id: '',
  kondisi: 'BAIK',
  jumlah: 1,
  is_loanable: false,
  purchase_date: '',
  sumber_dana: '',
  nomor_pesanan: '',
  deskripsi: '',
}

/** Adds an asset, or changes the one with this id. A dialog of its own. */
export default function AssetForm({ assetId, onSuccess, onCancel }: Props) {
  // With `staleTime: 0` a cached copy counts as old and is read again on opening; otherwise the
  // form could start from values that have since changed.
  const asset = useQuery({ ...assetQueries.detail(assetId), staleTime: 0 })
  const catalog = useQuery(catalogQuery())
  // Serves two ends: `options` fill the category picker, and `rawList` lets `takeOver` match a
  // catalog item to a category.
  const categories = useSarprasKategoriOptions()
  const rooms = useRuanganOptions()
  // The id settles here whether saving adds or changes, so the save function below has no branch
  // for it.
  const save = useSaveAsset(assetId)
  const form = useRecordForm({
    schema,
    blank,
    mode: assetId ? 'edit' : 'create',
    record: asset.data,
    readAgain: sarprasApi.getAssetById,
    // The form holds '' for a choice or date that is not set, but the write sends null: an asset
    // without a room goes out with `location_id: null`. Plain text fields keep their ''.
    // `onSuccess` runs after the write has succeeded, so a failed save leaves the dialog open with
    // its values.
    save: (values) =>
      save.mutate(
        {
          ...values,
          category_id: values.category_id || null,
          location_id: values.location_id || null,
          purchase_date: values.purchase_date || null,
          sumber_dana: values.sumber_dana || null,
        },
        { onSuccess },
      ),
  })

  // Copies a catalog item into the form. Fields that `fromCatalog` does not return keep what the
  // user typed.
  function takeOver(id: string) {
    // Before the catalog has loaded, or for an unknown id, there is no item, and the empty object
    // below makes the loop do nothing.
    const item = catalog.data?.find((one) => one.id === id)
    for (const [name, value] of Object.entries(item ? fromCatalog(item, categories.rawList) : {})) {
      // `Object.entries` loses the field names' types, hence the casts: what `fromCatalog` returns
      // must carry names of this form. Marking the fields dirty makes the copy count as an edit,
      // and validating clears a message such as the missing name at once.
      form.setValue(name as keyof typeof blank, value as string, { shouldDirty: true, shouldValidate: true })
    }
  }

  // Builds both pickers from one label: 'Kategori' gives "Pilih kategori" and "Kategori tidak
  // ditemukan.". The name is limited to the two id fields, which hold strings and may be cleared.
  const picker = (name: 'category_id' | 'location_id', label: string, choices: typeof categories | typeof rooms) => (
    <Field form={form} name={name} label={label}>
      {(control) => (
        <SearchableSelect
          {...control}
          clearable
          placeholder={`Pilih ${label.toLowerCase()}`}
          emptyMessage={`${label} tidak ditemukan.`}
          options={choices.options.map((option) => ({ value: option.value, label: option.label }))}
          isLoading={choices.isLoading}
          isError={choices.isError}
          refetch={choices.refetch}
        />
      )}
    </Field>
  )

  // The catalog select is not a form field. Its value stays '', so it works as a trigger: a pick
  // fills other fields and no link to the item is saved.
  return (
    <FormModal
      title={assetId ? 'Perbarui Data Aset' : 'Tambah Aset Baru'}
      size="3xl"
      form={form}
      record={asset}
      name="Data aset"
      save={save}
      failed="Gagal menyimpan aset"
      onClose={onCancel}
    >
      <FormSection title="Barang">
        <FieldFrame label="Isi dari katalog standar" className="col-span-full">
          <SearchableSelect
            value=""
            placeholder="Cari item katalog..."
            emptyMessage="Item katalog tidak ditemukan."
            // An item brings its category, which must be known by then.
            options={
              categories.isLoading ? undefined : catalog.data?.map(({ id, nama }) => ({ value: id, label: nama }))
            }
            isLoading={catalog.isLoading || categories.isLoading}
            isError={catalog.isError}
            refetch={catalog.refetch}
            onValueChange={takeOver}
          />
        </FieldFrame>
        <TextField form={form} name="nama" label="Nama Aset" required />
        <TextField form={form} name="kode" label="Kode Aset" hint="Menjadi isi label QR." />
        <TextField form={form} name="brand" label="Merek / Brand" />
        <TextField form={form} name="serial_number" label="Nomor Seri (S/N)" />
        {picker('category_id', 'Kategori', categories)}
        {picker('location_id', 'Lokasi', rooms)}
        <SelectField form={form} name="kondisi" label="Kondisi" options={choicesOf(assetConditions)} />
        <NumberField form={form} name="jumlah" label="Jumlah Unit" required min={0} inputMode="numeric" />
        <SwitchField
          form={form}
          name="is_loanable"
          label="Dapat Dipinjamkan"
          hint="Aset ini muncul di form peminjaman."
        />
      </FormSection>
      <FormSection title="Pengadaan">
        <TextField form={form} name="purchase_date" type="date" label="Tanggal Pembelian" />
        <SelectField
          form={form}
          name="sumber_dana"
          label="Sumber Dana"
          options={[{ value: '', label: 'Tidak dicatat' }, ...choicesOf(fundingSources)]}
        />
        <TextField form={form} name="nomor_pesanan" label="Nomor Pesanan SIPLaH" />
        <TextareaField form={form} name="deskripsi" label="Deskripsi" />
      </FormSection>
    </FormModal>
  )
}
