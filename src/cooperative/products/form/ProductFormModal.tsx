/*
 * Shows the dialog that adds a product or edits a listed one. The raw form values, where an empty
 * number is `null`, pass through a zod schema that checks them and turns them into whole, saveable
 * values, which then go to `useSaveProduct`. A photo is uploaded as soon as it is picked, and only
 * its address becomes a form value. Key presses in the dialog are also passed to `useUnitsOnly`,
 * which can fill in a scanned code.
 */
import { useMutation } from '@tanstack/react-query'
import { useWatch } from 'react-hook-form'
import toast from 'react-hot-toast'
import { z } from 'zod'

import { productApi } from '@/cooperative/products/api'
import { PRODUCT_TYPES, UNITS, type CoopProduct, type CoopProductCategory } from '@/cooperative/products/rules'
import { useUnitsOnly } from '@/cooperative/products/useUnitsOnly'
import { useSaveProduct } from '@/cooperative/products/writes'
import { inList } from '@/core/records'
import { errorText } from '@/core/request'
import { SelectField, SwitchField } from '@/ui/form/Choice'
import { CodeField } from '@/ui/form/CodeField'
import { MoneyField, NumberField, TextField } from '@/ui/form/Field'
import { FormModal, FormSection, useRecordForm } from '@/ui/form/FormModal'
import { compressImage } from '@/ui/people/compressImage'

import { ProductImageUploadSection } from './ProductImageUploadSection'

const NEGATIVE = 'Tidak boleh bernilai negatif'
/**
 * Accepts `null` first so that an empty field is a legal form value, then refuses it with the
 * field's own message. 0 passes, -1 does not.
 */
const given = (missing: string) => z.number().nullable().pipe(z.number(missing).min(0, NEGATIVE))
/**
 * An empty field is fine here; the transforms below turn its `null` into 0.
 */
const optional = z.number().min(0, NEGATIVE).nullable()

const fields = z
  .object({
    code: z.string().trim().min(1, 'Kode barang wajib diisi'),
    name: z.string().trim().min(1, 'Nama barang wajib diisi'),
    category: z.string().min(1, 'Kategori wajib diisi'),
    price: given('Harga jual wajib diisi'),
    costPrice: given('Harga dasar wajib diisi'),
    useStock: z.boolean(),
    stock: z.number().nullable(),
    minStock: optional.transform((units) => Math.trunc(units ?? 0)),
    weight: optional.transform(Number),
    discount: optional.transform(Number),
    unit: z.string(),
    imageUrl: z.string(),
    productType: z.string(),
  })
  .refine(({ useStock, stock }) => !useStock || stock !== null, {
    path: ['stock'],
    message: 'Stok wajib diisi',
    // Runs the check even when other fields have failed, so a missing stock is reported along with
    // them and not on the next attempt.
    when: () => true,
  })

type Checked = z.output<typeof fields>

/**
 * Stock is counted in whole units, so 12.7 becomes 12. A product that keeps no stock is saved with
 * 0, whatever was typed before the switch went off.
 */
const withStock = (values: Checked) => ({ ...values, stock: values.useStock ? Math.trunc(values.stock ?? 0) : 0 })

/**
 * Both demand a stock figure when stock is kept, but only `new` refuses a negative one.
 */
const schemas = {
  new: fields
    .refine(({ useStock, stock }) => !useStock || (stock ?? 0) >= 0, {
      path: ['stock'],
      message: NEGATIVE,
      when: () => true,
    })
    .transform(withStock),
  // Here the stock is only shown, and sales may have taken it below 0.
  listed: fields.transform(withStock),
}

/**
 * Prices and stock start as `null` and not 0, so that they have to be filled in and are not saved
 * as 0 by oversight.
 */
const blank = {
  code: '',
  name: '',
  category: '',
  price: null,
  costPrice: null,
  useStock: true,
  stock: null,
  minStock: null,
  weight: null,
  discount: null,
  unit: 'pcs',
  imageUrl: '',
  productType: 'Default',
}

const choices = (names: string[]) => names.map((value) => ({ value, label: value }))

/**
 * Giving `product` turns the dialog from adding into editing.
 */
type Props = {
  product?: CoopProduct
  categories: CoopProductCategory[]
  /** Given where a product is listed as it arrives: what arrives is counted there. */
  onSaved?: (product: CoopProduct) => void
  onClose: () => void
}

export default function ProductFormModal({ product, categories, onSaved, onClose }: Props) {
  const save = useSaveProduct(product?.id)
  const upload = useMutation({
    // The compressed picture is wrapped in a new `File`, which gives the upload a fixed name and a
    // JPEG type whatever was picked.
    mutationFn: async (file: File) =>
      productApi.uploadPhoto(new File([await compressImage(file)], 'produk.jpg', { type: 'image/jpeg' })),
    onError: (error) => toast.error(errorText(error, 'Gagal mengunggah foto')),
  })
  // With `onSaved` the opening stock starts at 0 instead of empty, so it passes the required check
  // untouched. Goods being received are counted by the caller, and adding them here would count
  // them twice.
  const form = useRecordForm({
    schema: product ? schemas.listed : schemas.new,
    blank: onSaved ? { ...blank, stock: 0 } : blank,
    record: product,
    readAgain: inList(productApi.list),
    save: (values) =>
      save.mutate(values, {
        // The caller gets the saved product before the dialog is closed. After a failed save
        // neither runs, so the dialog stays open with its values.
        onSuccess: (saved) => {
          onSaved?.(saved)
          onClose()
        },
      }),
  })
  const [useStock, imageUrl] = useWatch({ control: form.control, name: ['useStock', 'imageUrl'] })
  // The hook gets three things: a way to read the form, a way to write an earlier set of values
  // back, and a taker for a code.
  const hearScanner = useUnitsOnly(
    () => form.getValues(),
    (before) => {
      for (const name of Object.keys(before) as (keyof typeof before)[])
        form.setValue(name, before[name], { shouldDirty: true })
    },
    // A new article's form opens at its name.
    (code) => {
      // A code already filled in is never overwritten. The result tells the hook whether the code
      // was taken.
      const isNew = !form.getValues('code')
      if (isNew) form.setValue('code', code, { shouldDirty: true })
      return isNew
    },
  )
  // `setValue` does not mark a field as changed by itself; without `shouldDirty` a new or removed
  // photo would not count as an edit.
  const setPhoto = (address: string) => form.setValue('imageUrl', address, { shouldDirty: true })

  // The wrapper hears keys from the fields inside it, except from the one named `code`, where
  // typed or scanned characters belong. Its `contents` class keeps it out of the layout. A running
  // upload counts as pending along with the save, as the photo's address is not in the form until
  // it ends.
  return (
    <FormModal
      title={product ? 'Ubah Produk' : 'Tambah Produk'}
      form={form}
      save={{ isPending: save.isPending || upload.isPending, error: null }}
      onClose={onClose}
    >
      <div
        role="presentation"
        className="contents"
        onKeyDown={(event) => (event.target as HTMLInputElement).name !== 'code' && hearScanner(event)}
      >
        <TextField form={form} name="name" label="Nama Barang" required wide />
        <CodeField form={form} name="code" label="Kode Barang" required placeholder="Kode atau barcode" />
        <SelectField
          form={form}
          name="category"
          label="Kategori"
          required
          placeholder="Pilih kategori"
          options={choices(categories.map(({ name }) => name))}
          hint={!categories.length && 'Buat kategori dahulu di tab Kategori Barang.'}
        />
        <MoneyField form={form} name="costPrice" label="Harga Modal (Rp)" required />
        <MoneyField form={form} name="price" label="Harga Jual (Rp)" required />
        <SwitchField
          form={form}
          name="useStock"
          label="Catat stok"
          hint="Matikan untuk jasa, yang selalu dapat dijual."
        />
        {useStock && (
          <>
            <NumberField
              form={form}
              name="stock"
              label={product ? 'Stok' : 'Stok Awal'}
              required
              min={0}
              inputMode="numeric"
              disabled={!!product}
              hint={
                product
                  ? 'Diubah melalui opname atau barang masuk.'
                  : onSaved && 'Yang sudah ada di toko, tanpa barang yang sedang diterima.'
              }
            />
            <NumberField form={form} name="minStock" label="Stok Minimum" min={0} inputMode="numeric" />
          </>
        )}
        <FormSection title="Rincian Lainnya">
          <SelectField form={form} name="unit" label="Satuan" options={choices(UNITS)} />
          <SelectField form={form} name="productType" label="Tipe Produk" options={choices(PRODUCT_TYPES)} />
          <NumberField form={form} name="weight" label="Berat" min={0} />
          <NumberField
            form={form}
            name="discount"
            label="Diskon"
            min={0}
            hint="Sebagai catatan; tidak mengurangi harga di kasir."
          />
          <ProductImageUploadSection
            imageUrl={imageUrl}
            isUploadingImage={upload.isPending}
            onRemoveImage={() => setPhoto('')}
            onPick={(file) => upload.mutate(file, { onSuccess: setPhoto })}
          />
        </FormSection>
      </div>
    </FormModal>
  )
}
