/*
 * Checks picked image files, compresses them and uploads them, either one for a question or
 * several for its options. Both exported functions report by toast and give undefined on refusal
 * or failure, so callers test the result instead of catching.
 */
import toast from 'react-hot-toast'

import { formatFileSize } from '@/core/format'
import { compressImage } from '@/ui/people/compressImage'

import { uploadQuestionImage } from './api'
import { LETTERS } from './rules'
import { isImage } from './transfers'

const LARGEST = 15 * 1024 * 1024

async function upload(source: File, side: number, quality: number) {
  const blob = await compressImage(source, side, side, quality)
  // The extension follows the compressed type: foto.png that comes back as image/webp is sent as
  // foto.webp.
  const name = `${source.name.replace(/\.\w+$/, '')}.${blob.type.split('/')[1]}`
  const url = await uploadQuestionImage(new File([blob], name, { type: blob.type }))
  // False unless the source was over 300 KB and really shrank, which keeps sizes out of the toast.
  const isWorthTelling = source.size > 300 * 1024 && blob.size < source.size
  return { url, saving: isWorthTelling && `${formatFileSize(source.size)} → ${formatFileSize(blob.size)}` }
}

const refuse = (message: string) => void toast.error(message)

/** The picture's address. A toast tells how it went. */
export async function uploadStimulus(file: File) {
  if (!isImage(file)) return refuse('File harus berupa gambar (PNG, JPG, WEBP)')
  if (file.size > LARGEST) return refuse('Ukuran sumber gambar maksimal 15 MB')
  try {
    const { url, saving } = await upload(file, 1280, 0.84)
    toast.success(`Gambar soal berhasil disisipkan${saving ? ` (dikompres ${saving})` : ''}`)
    return url
  } catch {
    return refuse('Gagal mengunggah gambar')
  }
}

/** Addresses for the options from one place on: all of them, or none. */
export async function uploadOptionImages(given: File[], from: number) {
  const [only] = given.length === 1 ? given : []
  // Only a lone oversized picture gets this message; among several, those too large are dropped by
  // the filter below.
  if (only && isImage(only) && only.size > LARGEST) return refuse('Ukuran sumber gambar opsi maksimal 15 MB')
  // Starting at place 3, at most two files are kept, for D and E.
  const files = given.filter((file) => isImage(file) && file.size <= LARGEST).slice(0, 5 - from)
  if (!files.length) return refuse('Tidak ada file gambar valid (PNG/JPG maks 15 MB)')
  try {
    // Results keep the order of the files, so each address fits its letter. One failed upload
    // rejects them all.
    const done = await Promise.all(files.map((file) => upload(file, 800, 0.82)))
    const letters = LETTERS.slice(from, from + done.length).join(', ')
    toast.success(
      done.length > 1
        ? `${done.length} gambar otomatis disebar ke Opsi ${letters}`
        : `Gambar opsi ${letters} berhasil disisipkan${done[0]!.saving ? ` (${done[0]!.saving})` : ''}`,
    )
    return done.map(({ url }) => url)
  } catch {
    return refuse(files.length > 1 ? 'Gagal mengunggah beberapa gambar opsi' : 'Gagal mengunggah gambar opsi')
  }
}
