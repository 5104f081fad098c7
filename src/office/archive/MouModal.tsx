/*
 * Collects the details of an agreement and asks the server to generate it as a document. The form
 * starts empty and each field may stay that way, since the schema demands none of them. The values
 * go to the mutation as they are, and the dialog closes once it succeeds.
 */
import { z } from 'zod'

import { DateField, TextareaField, TextField } from '@/ui/form/Field'

import { DocumentForm, useSchemaForm } from './DocumentForm'
import { useGenerateMou } from './writes'

/**
 * Accepts a missing value and an empty string alike, as no minimum length is set.
 */
const optional = z.string().optional()
const mouFormSchema = z.object({
  title: optional,
  nomor: optional,
  tanggal: optional,
  pihak_kedua_nama: optional,
  pihak_kedua_alamat: optional,
  description: optional,
})

export default function MouModal({ onClose }: { onClose: () => void }) {
  const generate = useGenerateMou()
  const form = useSchemaForm(mouFormSchema, {})
  // Shared by the text fields. The date field takes the form alone, without the placeholder.
  const field = { form, placeholder: 'Opsional' }
  return (
    <DocumentForm
      title="Generate MoU"
      description="Generate MoU dalam bentuk PDF dan simpan ke Document Center"
      form={form}
      texts={['Generate', 'Memproses...']}
      isSubmitting={generate.isPending}
      onSubmit={(values) => generate.mutate(values, { onSuccess: onClose })}
      onClose={onClose}
    >
      <TextField {...field} name="title" label="Judul" wide />
      <TextField {...field} name="nomor" label="Nomor" />
      <DateField form={form} name="tanggal" label="Tanggal" />
      <TextField {...field} name="pihak_kedua_nama" label="Pihak Kedua (Nama)" wide />
      <TextareaField {...field} name="pihak_kedua_alamat" label="Pihak Kedua (Alamat)" rows={2} />
      <TextareaField {...field} name="description" label="Deskripsi" rows={3} />
    </DocumentForm>
  )
}
