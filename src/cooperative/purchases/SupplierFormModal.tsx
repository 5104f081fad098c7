/*
 * Collects the details of a supplier, for a new one or for one that is being edited. The presence
 * of editingSupplier picks the title, the button text and the starting values. Valid values go to
 * onSubmit; the write itself, its pending state and the closing afterwards are the caller's work.
 */
import { z } from 'zod'

import { inList } from '@/core/records'
import { TextareaField, TextField } from '@/ui/form/Field'
import { FormModal, useRecordForm } from '@/ui/form/FormModal'

import { supplierApi } from './api'
import { EMPTY_SUPPLIER_FORM, type CoopSupplier, type SupplierFormValues } from './rules'

/**
 * An empty email passes, because the format is tested just when there is text. The notes have no
 * field in the form below but stay listed, since z.object drops keys it does not name and
 * SupplierFormValues requires them.
 */
const schema = z.object({
  name: z.string().min(2, 'Nama supplier minimal 2 karakter'),
  contact: z.string(),
  phone: z.string(),
  email: z.string().refine((email) => !email || z.email().safeParse(email).success, 'Format email tidak valid'),
  address: z.string(),
  notes: z.string(),
})

type Props = {
  editingSupplier?: CoopSupplier
  isSubmitting: boolean
  onSubmit: (values: SupplierFormValues) => void
  onClose: () => void
}

export default function SupplierFormModal({ editingSupplier, isSubmitting, onSubmit, onClose }: Props) {
  const form = useRecordForm({
    schema,
    blank: EMPTY_SUPPLIER_FORM,
    record: editingSupplier,
    readAgain: inList(supplierApi.list),
    save: (values) => onSubmit(values),
  })
  // The error is null because this form does not own the write: the failure text is given to
  // useWrite by the caller's hooks.
  return (
    <FormModal
      title={editingSupplier ? 'Edit Data Supplier' : 'Tambah Supplier Baru'}
      size="xl"
      form={form}
      save={{ isPending: isSubmitting, error: null }}
      submitText={editingSupplier ? undefined : 'Tambahkan'}
      onClose={onClose}
    >
      <TextField
        form={form}
        name="name"
        label="Nama Supplier / Badan Usaha"
        placeholder="PT Sumber Makmur / Toko Berkah"
        required
        wide
      />
      <TextField form={form} name="contact" label="Kontak Person (Sales / PIC)" placeholder="Bpk. Hendra" wide />
      <TextField form={form} name="phone" type="tel" label="No. Telepon / WhatsApp" placeholder="08xxxxxxxxxx" />
      <TextField form={form} name="email" type="email" label="Email" placeholder="sales@contoh.test" />
      <TextareaField
        form={form}
        name="address"
        label="Alamat Lengkap"
        rows={2}
        placeholder="Alamat kantor atau gudang..."
      />
    </FormModal>
  )
}
