/*
 * Adds or edits a catalogue item in a modal form, the presence of `id` deciding the wording. The
 * schema trims and checks the fields, then `save` folds the two category fields into one and hands
 * the result to the mutation. A save closes the modal only once it has succeeded.
 */
import { useWatch } from 'react-hook-form'
import { z } from 'zod'

import { inList } from '@/core/records'
import { sarprasApi } from '@/facilities/api'
import type { CatalogItem } from '@/facilities/rules'
import { useSaveCatalogItem } from '@/facilities/writes'
import { SelectField, SwitchField } from '@/ui/form/Choice'
import { TextareaField, TextField } from '@/ui/form/Field'
import { FormModal, useRecordForm } from '@/ui/form/FormModal'

type Props = {
  /** Of the item that is changed. */
  id?: string
  item?: CatalogItem
  categorySelectOptions: { value: string; label: string }[]
  onClose: () => void
}

/**
 * Marks the picker's last option and is not sent: `save` replaces it with the typed name.
 */
const CUSTOM = 'CUSTOM'
const noCategory = 'Kategori barang wajib dipilih'
/**
 * Trimming comes before the length checks, so " a " counts as one character and is refused as
 * `nama`.
 */
const text = z.string().trim()

/**
 * The custom name may be empty while a listed category is chosen; only with CUSTOM is it required,
 * and `path` puts the message on its own field.
 */
const schema = z
  .object({
    nama: text.min(2, 'Nama barang minimal 2 karakter'),
    brand: text,
    category_name: text.min(1, noCategory),
    custom_category: text,
    is_loanable: z.boolean(),
    deskripsi: text,
  })
  .refine((item) => item.category_name !== CUSTOM || !!item.custom_category, {
    path: ['custom_category'],
    message: noCategory,
  })

export default function SarprasCatalogFormModal({ id, item, categorySelectOptions, onClose }: Props) {
  const save = useSaveCatalogItem(id)
  const form = useRecordForm({
    schema,
    blank: { nama: '', brand: '', category_name: '', custom_category: '', is_loanable: true, deskripsi: '' },
    record: item,
    readAgain: inList(sarprasApi.getCatalog),
    // CUSTOM with "Jurusan: DKV" typed sends `category_name` "Jurusan: DKV". `custom_category` is
    // kept out of the values, so text left there after switching to a listed category is not sent.
    save: ({ category_name, custom_category, ...values }) =>
      save.mutate(
        { ...values, category_name: category_name === CUSTOM ? custom_category : category_name },
        { onSuccess: onClose },
      ),
  })
  // Watches this field so that the extra input comes and goes as the choice changes.
  const isCustom = useWatch({ control: form.control, name: 'category_name' }) === CUSTOM
  return (
    <FormModal
      title={id ? 'Edit Item Katalog' : 'Tambah Item Katalog Standar'}
      size="lg"
      form={form}
      save={save}
      submitText={id ? 'Simpan Perubahan' : 'Tambah Item'}
      onClose={onClose}
    >
      <TextField
        form={form}
        name="nama"
        label="Nama Barang Standar"
        required
        wide
        placeholder="Contoh: Router MikroTik RB750Gr3"
      />
      <TextField
        form={form}
        name="brand"
        label="Merek / Brand (Opsional)"
        wide
        placeholder="Contoh: MikroTik, Asus, IKEA"
      />
      <SelectField
        form={form}
        name="category_name"
        label="Kategori Standar"
        wide
        placeholder="Pilih Kategori"
        options={[...categorySelectOptions, { value: CUSTOM, label: 'Kategori baru...' }]}
      />
      {isCustom && (
        <TextField
          form={form}
          name="custom_category"
          label="Kategori Kustom Baru"
          required
          wide
          placeholder="Contoh: Jurusan: DKV - Kamera & Lensa"
        />
      )}
      <SwitchField
        form={form}
        name="is_loanable"
        label="Dapat Dipinjamkan"
        hint="Izinkan barang ini muncul di form peminjaman sarpras"
      />
      <TextareaField
        form={form}
        name="deskripsi"
        label="Deskripsi Ringkas"
        rows={3}
        placeholder="Tulis spesifikasi singkat atau fungsi barang..."
      />
    </FormModal>
  )
}
