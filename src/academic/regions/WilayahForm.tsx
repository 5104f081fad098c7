/*
 * Shows the dialog that adds a region or renames one. A given `wilayah` means renaming: the code
 * is then locked, its format is not checked and only the name is sent. Otherwise the new region
 * goes one level below `parent`, or becomes a province when there is none.
 */
import { z } from 'zod'

import { TextField } from '@/ui/form/Field'
import { FormModal, useRecordForm } from '@/ui/form/FormModal'

import { wilayahApi } from './api'
import { levelOf, type Wilayah } from './rules'
import { useSaveWilayah } from './writes'

type Props = {
  /** The region to rename; without it, one is added. */
  wilayah?: Wilayah
  /** Where a new region lies; provinces lie nowhere. */
  parent?: Pick<Wilayah, 'kode' | 'nama' | 'tingkat'>
  /**
   * Also called after a successful save; after a failed one the dialog stays open with what was
   * typed.
   */
  onClose: () => void
}

/**
 * Digits must follow each dot, so "34.71.01" passes and "34.71." does not.
 */
const schema = z.object({
  kode: z
    .string()
    .trim()
    .min(1, 'Kode wilayah wajib diisi')
    .regex(/^\d+(\.\d+)*$/, 'Kode terdiri atas angka yang dipisahkan titik (contoh: 32.04)'),
  nama: z.string().trim().min(1, 'Nama wilayah wajib diisi'),
})

// The code stays as it is, however it is written.
const renaming = schema.extend({ kode: z.string() })

/** A dialog of its own. */
export default function WilayahForm({ wilayah, parent, onClose }: Props) {
  // Under a parent of level 2 a new region gets level 3; without a parent it gets 1.
  const tingkat = wilayah?.tingkat ?? (parent ? parent.tingkat + 1 : 1)
  const { label } = levelOf(tingkat)
  const save = useSaveWilayah(wilayah?.id)
  // A new code starts with that of its parent and a dot, such as "34.71.". Left like that it fails
  // the check, so the region's own digits must be added.
  const form = useRecordForm({
    schema: wilayah ? renaming : schema,
    blank: { kode: parent ? `${parent.kode}.` : '', nama: '' },
    record: wilayah,
    readAgain: wilayahApi.detail,
    // A province is sent with null as `parent_kode`.
    save: ({ kode, nama }) =>
      save.mutate(wilayah ? { nama } : { kode, nama, tingkat, parent_kode: parent?.kode ?? null }, {
        onSuccess: onClose,
      }),
  })
  return (
    <FormModal
      title={`${wilayah ? 'Edit' : 'Tambah'} ${label}`}
      size="md"
      form={form}
      save={save}
      submitText={wilayah ? undefined : 'Tambah Wilayah'}
      onClose={onClose}
    >
      {parent && <p className="col-span-full text-base text-muted">Di bawah {parent.nama}</p>}
      <TextField
        form={form}
        name="kode"
        label="Kode"
        required
        wide
        inputMode="decimal"
        disabled={!!wilayah}
        hint={wilayah ? 'Kode tidak dapat diubah: sub-wilayah dan data lain merujuknya.' : undefined}
      />
      <TextField form={form} name="nama" label="Nama" required wide />
    </FormModal>
  )
}
