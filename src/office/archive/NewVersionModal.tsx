/*
 * Uploads a new file as the next version of an existing document. Only the id and the file are
 * sent, so title, category and description are left out of the request. Progress comes from the
 * upload hook, and success closes the dialog.
 */
import { z } from 'zod'

import { chosenFile, DocumentForm, FileField, useSchemaForm } from './DocumentForm'
import type { OfficialDocument } from './rules'
import { useUploadVersion } from './writes'

const schema = z.object({ file: chosenFile })

export default function NewVersionModal({ target, onClose }: { target: OfficialDocument; onClose: () => void }) {
  const { upload, uploadProgress } = useUploadVersion()
  const form = useSchemaForm(schema, {})
  return (
    <DocumentForm
      title="Upload Versi Baru"
      description={`Versi sebelumnya dari "${target.title}" tetap tersimpan.`}
      form={form}
      texts={['Upload', 'Mengunggah...']}
      isSubmitting={upload.isPending}
      uploadProgress={uploadProgress}
      onSubmit={({ file }) => upload.mutate({ id: target.id, file }, { onSuccess: onClose })}
      onClose={onClose}
    >
      <FileField form={form} />
    </DocumentForm>
  )
}
