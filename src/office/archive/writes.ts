/*
 * Wraps each document change in a mutation hook with its success and failure texts. All of them
 * name the 'documents' key, with which the document list and version queries begin. The two
 * uploads share a hook that also tracks progress.
 */
import { useState } from 'react'

import { useWrite } from '@/core/cache'

import {
  generateMouDocument,
  softDeleteDocument,
  updateDocumentMetadata,
  uploadDocument,
  uploadDocumentVersion,
} from './api'
import type { DocumentMetadata } from './rules'

/** An upload, and while it runs how many percent of it have been sent. */
function useUpload<Input extends { file: File }>(
  send: (input: Input & { onProgress: (percent: number) => void }) => Promise<unknown>,
  texts: { done: string; failed: string },
) {
  // The state setter itself serves as the progress callback, so each report from the request
  // redraws the bar.
  const [percent, onProgress] = useState(0)
  function write(input: Input) {
    // Without this reset a second upload would start at the percentage where the last one ended.
    onProgress(0)
    return send({ ...input, onProgress })
  }
  const upload = useWrite(write, ['documents'], texts)
  // Outside a running upload the progress is undefined and not 0, which tells "no upload" apart
  // from "just begun".
  return { upload, uploadProgress: upload.isPending ? percent : undefined }
}

export const useUploadOfficialDocument = () =>
  useUpload<DocumentMetadata & { file: File }>(uploadDocument, {
    done: 'Dokumen berhasil diunggah',
    failed: 'Gagal mengunggah dokumen',
  })

export const useUploadVersion = () =>
  useUpload<{ id: string; file: File }>(uploadDocumentVersion, {
    done: 'Versi baru berhasil diunggah',
    failed: 'Gagal mengunggah versi baru',
  })

/**
 * The id is fixed when the hook is called, so mutate receives only the changed fields.
 */
export const useUpdateMetadata = (id: string) =>
  useWrite((changes: Partial<DocumentMetadata>) => updateDocumentMetadata(id, changes), ['documents'], {
    done: 'Metadata dokumen berhasil diperbarui',
    failed: 'Gagal memperbarui metadata',
  })

export const useGenerateMou = () =>
  useWrite(generateMouDocument, ['documents'], { done: 'MoU berhasil dibuat', failed: 'Gagal membuat MoU' })

export const useDeleteOfficialDocument = () =>
  useWrite(({ id }: { id: string }) => softDeleteDocument(id), ['documents'], {
    done: 'Dokumen berhasil dihapus',
    failed: 'Gagal menghapus dokumen',
  })
