/*
 * Uploads a question's picture and fails unless an address comes back.
 */
import { Failure, uploadFileWithSocket } from '@/core/request'

/** Where the picture is kept now. */
export async function uploadQuestionImage(file: File) {
  const answer = await uploadFileWithSocket<{ url?: string } | null>('/upload', file)
  // The address may lie inside `data` or beside it.
  const url = answer.data?.url ?? (answer as { url?: string }).url
  if (!url) throw new Failure('Gagal mengunggah gambar')
  return url
}
