/*
 * Edits a document's title, category and description, and sends the server just the fields that
 * differ from their values when the dialog opened. It closes only after the save has succeeded.
 */
import { useState } from 'react'

import { DocumentForm, documentMetadataSchema, MetadataFields, useSchemaForm } from './DocumentForm'
import type { OfficialDocument } from './rules'
import { useUpdateMetadata } from './writes'

/**
 * A null description becomes an empty string, so a field left blank compares as unchanged.
 */
const metadataOf = ({ title, category, description }: OfficialDocument) => ({
  title,
  category,
  description: description ?? '',
})

export default function EditMetadataModal({ target, onClose }: { target: OfficialDocument; onClose: () => void }) {
  const { id, title } = target
  const save = useUpdateMetadata(id)
  // The state initialiser runs once, so a target refreshed while the dialog is open does not move
  // the baseline.
  const [opened] = useState(() => metadataOf(target))
  const form = useSchemaForm(documentMetadataSchema, metadataOf(target))
  /** What was not changed here stays as others have left it. */
  function submit(typed: ReturnType<typeof metadataOf>) {
    // If only the title went from A to B, the request holds just the title. With no change at all
    // an empty object is still sent.
    const changes = Object.entries(typed).filter(([name, text]) => text !== opened[name as keyof typeof opened])
    save.mutate(Object.fromEntries(changes), { onSuccess: onClose })
  }
  return (
    <DocumentForm
      title="Edit Metadata"
      description={`Perbarui metadata untuk "${title}"`}
      form={form}
      texts={['Simpan Perubahan', 'Menyimpan...']}
      isSubmitting={save.isPending}
      onSubmit={(values) => submit({ description: '', ...values })}
      onClose={onClose}
    >
      <MetadataFields form={form} example="Judul dokumen" />
    </DocumentForm>
  )
}
