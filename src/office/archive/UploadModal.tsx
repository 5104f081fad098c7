/*
 * Uploads a new document by joining the shared metadata fields and the file field in one form.
 * Success closes the dialog, while a failure leaves it open with the form still mounted.
 */
import {
  chosenFile,
  DocumentForm,
  documentMetadataSchema,
  FileField,
  MetadataFields,
  useSchemaForm,
} from './DocumentForm'
import { useUploadOfficialDocument } from './writes'

/**
 * Extending the metadata schema keeps its rules the same here as in the edit dialog.
 */
const documentUploadSchema = documentMetadataSchema.extend({ file: chosenFile })

export default function UploadModal({ onClose }: { onClose: () => void }) {
  const { upload, uploadProgress } = useUploadOfficialDocument()
  // No file is preset, so the user has to choose one.
  const form = useSchemaForm(documentUploadSchema, { title: '', category: 'ADMINISTRATIVE', description: '' })
  return (
    <DocumentForm
      title="Upload Dokumen"
      description="Unggah dokumen baru ke Document Center"
      form={form}
      texts={['Upload', 'Mengunggah...']}
      isSubmitting={upload.isPending}
      uploadProgress={uploadProgress}
      onSubmit={(values) => upload.mutate(values, { onSuccess: onClose })}
      onClose={onClose}
    >
      <MetadataFields form={form} example="Contoh: Panduan Penggunaan" />
      <FileField form={form} />
    </DocumentForm>
  )
}
