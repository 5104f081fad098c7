import { useSharedRecord } from '@/ui/form/useSharedRecord'

import { DocumentForm, documentMetadataSchema, MetadataFields, useSchemaForm } from './DocumentForm'
import type { OfficialDocument } from './rules'
import { useUpdateMetadata } from './writes'

const metadataOf = ({ title, category, description }: OfficialDocument) => ({
  title,
  category,
  description: description ?? '',
})

export default function EditMetadataModal({ target, onClose }: { target: OfficialDocument; onClose: () => void }) {
  const { id, title } = target
  const save = useUpdateMetadata(id)
  const shared = useSharedRecord(target, metadataOf)
  const form = useSchemaForm(documentMetadataSchema, metadataOf(target))
  async function submit(typed: ReturnType<typeof metadataOf>) {
    const metadata = await shared.merge(typed)
    if (metadata) save.mutate(metadata, { onSuccess: onClose })
  }
  return (
    <DocumentForm
      title="Edit Metadata"
      description={`Perbarui metadata untuk "${title}"`}
      form={form}
      texts={['Simpan Perubahan', 'Menyimpan...']}
      isSubmitting={shared.isChecking || save.isPending}
      onSubmit={(values) => void submit({ description: '', ...values })}
      onClose={onClose}
    >
      <MetadataFields form={form} example="Judul dokumen" />
    </DocumentForm>
  )
}
