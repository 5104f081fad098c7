/*
 * Lists the product categories with the number of products and the stock in each, and lets the
 * user add, edit and delete them. The figures are not part of a category: they are gathered from
 * the products and joined to it by a key made from its name. One dialog state serves both adding
 * and editing, and the form closes itself once a save has succeeded. Deleting runs through
 * useRowAction with its own confirmation text.
 */
import { Trash2, Pencil } from 'lucide-react'
import { useMemo, useState } from 'react'
import { z } from 'zod'

import { inList } from '@/core/records'
import { AddButton } from '@/ui/data/AddButton'
import { RowActions } from '@/ui/data/RowActions'
import { Table } from '@/ui/data/Table'
import { useRowAction } from '@/ui/dialog/useRowAction'
import { TextareaField, TextField } from '@/ui/form/Field'
import { FormModal, useRecordForm } from '@/ui/form/FormModal'
import { Card } from '@/ui/frame/Page'

import { productCategoryApi } from './api'
import { categoryKey, type CoopProduct, type CoopProductCategory, categoryStatistics } from './rules'
import { useDeleteProductCategory, useSaveProductCategory } from './writes'

type Props = { categories: CoopProductCategory[]; products: CoopProduct[] }

export default function ProductCategoriesTab({ categories, products }: Props) {
  // Three states: undefined is closed, an empty object is open for a new category, and an object
  // with a category is open to edit it. The render must therefore test the object and not the
  // category, or adding would never open.
  const [dialog, open] = useState<{ category?: CoopProductCategory }>()
  // One pass over the products for all rows, repeated only when the products change and not when a
  // dialog opens.
  const statistics = useMemo(() => categoryStatistics(products), [products])
  const remove = useRowAction<CoopProductCategory>(useDeleteProductCategory(), ({ name }) => ({
    title: 'Hapus Kategori',
    description: `Kategori ${name} akan dihapus.`,
    confirmText: 'Hapus',
    style: 'danger',
  }))

  // A category without products may be absent from the map; the defaults then give 0 Produk and
  // Stok: 0 pcs instead of failing on undefined. The lookup has to go through categoryKey, the
  // form of the name that the map is keyed by.
  function figuresOf({ name }: CoopProductCategory) {
    const { productCount = 0, totalStock = 0 } = statistics.get(categoryKey(name)) ?? {}
    return `${productCount} Produk • Stok: ${totalStock} pcs`
  }

  return (
    <Card>
      <Table
        name="Kategori"
        data={categories}
        columns={[
          { key: 'name', label: 'Nama Kategori', sortable: true, className: 'font-semibold' },
          { key: 'code', label: 'Kode', sortable: true },
          { key: 'description', label: 'Deskripsi', render: (text) => text || '-' },
          {
            key: '_figures',
            label: 'Jumlah Produk / Stok',
            // The key _figures names no field of a category, so the value passed first is of no
            // use and the text comes from the whole row. The column is not sortable for the same
            // reason.
            render: (_: unknown, category: CoopProductCategory) => figuresOf(category),
          },
        ]}
        card={(category) => (
          <>
            <p className="font-semibold">{category.name}</p>
            <p className="text-sm text-muted">{figuresOf(category)}</p>
          </>
        )}
        actions={(category) => (
          <RowActions
            name={category.name}
            actions={[
              { label: 'Edit Kategori', icon: Pencil, onClick: () => open({ category }) },
              { label: 'Hapus Kategori', icon: Trash2, isDanger: true, onClick: () => remove.run(category) },
            ]}
          />
        )}
        emptyMessage="Belum ada kategori barang"
        toolbarRight={<AddButton name="Kategori" onClick={() => open({})} />}
      />
      {dialog && <CategoryForm category={dialog.category} onClose={() => open(undefined)} />}
    </Card>
  )
}

/**
 * Trimming comes before the length check, so a name of three spaces shrinks to nothing and is
 * refused, and a valid one is saved without outer spaces. Code and description may stay empty.
 */
const schema = z.object({
  name: z.string().trim().min(1, 'Nama kategori wajib diisi'),
  code: z.string(),
  description: z.string(),
})

/**
 * Without a category there is no id, and saving creates a new one. The parent mounts this only
 * while its dialog is set, so each opening starts from fresh form state.
 */
function CategoryForm({ category, onClose }: { category?: CoopProductCategory; onClose: () => void }) {
  const save = useSaveProductCategory(category?.id)
  const form = useRecordForm({
    schema,
    blank: { name: '', code: '', description: '' },
    record: category,
    readAgain: inList(productCategoryApi.list),
    // Closing waits for success. After a failed save the form stays open with what was typed.
    save: (values) => save.mutate(values, { onSuccess: onClose }),
  })
  return (
    <FormModal
      title={category ? 'Edit Kategori' : 'Tambah Kategori'}
      size="lg"
      form={form}
      save={save}
      failed="Gagal menyimpan kategori"
      onClose={onClose}
    >
      <TextField form={form} name="name" label="Nama Kategori" required />
      <TextField form={form} name="code" label="Kode" />
      <TextareaField form={form} name="description" label="Deskripsi" rows={2} />
    </FormModal>
  )
}
