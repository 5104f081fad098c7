/*
 * Uploads a teacher's profile photo and keeps the address of the picture to show meanwhile.
 * `photoProblem` turns a bad file away first; then a local preview appears, the file is sent, and
 * the preview gives way to the stored document's address. On failure the picture is cleared and
 * `uploadFailure` picks the words and their duration. One toast id carries the message from
 * loading to its end.
 */
import { useState } from 'react'
import toast from 'react-hot-toast'

import { useWrite } from '@/core/cache'
import { Failure } from '@/core/request'
import { getMemberDocumentUrl, uploadGuruDocument } from '@/teachers/personal-documents/api'

import { reloadSession } from './useMyProfile'

const MOST_BYTES = 5 * 1024 * 1024

/** Why a photo cannot be sent; nothing when it can. */
export function photoProblem(guruId: string | undefined, { type, size }: Pick<File, 'type' | 'size'>) {
  if (!guruId) return 'ID guru tidak ditemukan. Coba refresh halaman.'
  if (!type.startsWith('image/')) return 'File harus berupa gambar (JPG, PNG, WebP).'
  return size > MOST_BYTES ? 'Ukuran file maksimum adalah 5 MB.' : undefined
}

/** Says what went wrong, and leaves the time to read it. */
export function uploadFailure(error: unknown): [text: string, duration: number] {
  // Anything but a `Failure` loses its message here and so ends as "Koneksi terputus." below.
  const { status, message } = error instanceof Failure ? error : { status: undefined, message: '' }
  // The order matters: a message with both "too large" and "storage" is reported as a size
  // problem.
  if (status === 413 || message.includes('too large')) return ['File terlalu besar. Maks 5 MB.', 5000]
  if (status === 500 || message.includes('storage')) return ['Layanan penyimpanan belum aktif. Hubungi Admin.', 6000]
  return [`Gagal: ${message || 'Koneksi terputus.'}`, 5000]
}

/** Stores a new photo of the signed-in teacher as it is. It is shown from the moment it is chosen. */
export function useStaffPhoto(guruId: string | undefined, onStored?: () => void) {
  const [photo, show] = useState<string>()
  // The empty id only satisfies the type; `photoProblem` stops an upload without a teacher id.
  const owner = { kind: 'GURU', id: guruId ?? '' } as const
  const { mutateAsync, isPending } = useWrite(
    (file: File) => uploadGuruDocument({ guruId: owner.id, judul: 'Foto Profil Guru', kategori: 'FOTO', file }),
    ['guru-docs', 'guru'],
    { failed: false },
  )

  async function uploadGuruProfilePhoto(file: File) {
    const problem = photoProblem(guruId, file)
    if (problem) return toast.error(problem)
    const preview = URL.createObjectURL(file)
    show(preview)
    const id = toast.loading('Mengunggah foto profil guru...')
    try {
      const { data, message } = await mutateAsync(file)
      // A reply without a document id counts as a failure, since the address below is built from
      // it.
      if (!data?.id) throw new Failure(message || 'Gagal mengunggah foto.')
      // This replaces the preview before `finally` revokes the preview's address.
      show(getMemberDocumentUrl('GURU', owner.id, data.id))
      toast.success('Foto profil berhasil diunggah!', { id })
      void reloadSession()
      onStored?.()
    } catch (error) {
      show(undefined)
      const [text, duration] = uploadFailure(error)
      toast.error(text, { id, duration })
    } finally {
      // Runs after success and failure alike, so the browser can let go of the file.
      URL.revokeObjectURL(preview)
    }
  }
  return { photo, isUploading: isPending, uploadGuruProfilePhoto }
}
