import { Failure } from '@/core/request'
import { uploadLooseFile } from '@/core/uploads'

/** Where the picture is kept now. */
export async function uploadQuestionImage(file: File) {
  const url = await uploadLooseFile(file)
  if (!url) throw new Failure('Gagal mengunggah gambar')
  return url
}
