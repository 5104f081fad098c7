import { DocumentForm, documentMetadataSchema, MetadataFields, useSchemaForm } from './DocumentForm'
import type { OfficialDocument } from './rules'
import { useUpdateMetadata } from './writes'

export default function EditMetadataModal({ target, onClose }: { target: OfficialDocument; onClose: () => void }) {
  const { id, title, category, description } = target
  const save = useUpdateMetadata(id)
  const form = useSchemaForm(documentMetadataSchema, { title, category, description: description ?? '' })
  return (
    <DocumentForm
      title="Edit Metadata"
      description={`Perbarui metadata untuk "${title}"`}
      form={form}
      texts={['Simpan Perubahan', 'Menyimpan...']}
      isSubmitting={save.isPending}
      onSubmit={(values) => save.mutate(values, { onSuccess: onClose })}
      onClose={onClose}
    >
      <MetadataFields form={form} example="Judul dokumen" />
    </DocumentForm>
  )
}
