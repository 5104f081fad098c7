/*
 * Stores the photo of a person and tells the screen which picture to show meanwhile.
 * `usePhotoUpload` checks the file, shows a local preview, uploads, and then puts the stored
 * address in its place; after a failure it shows nothing of its own, so the caller can fall back
 * on the earlier photo. The form and the profile share this path and differ in their texts.
 */
import { useState } from 'react'
import toast from 'react-hot-toast'

import { useWrite } from '@/core/cache'
import { errorText, Failure } from '@/core/request'
import { uploadLooseFile } from '@/core/uploads'
import { memberDocumentPath, uploadGuruDocument } from '@/teachers/personal-documents/api'
import { storageOutage } from '@/teachers/personal-documents/writes'
import { photoProblem } from '@/ui/people/photoProblem'

/**
 * The first match decides: size, then an outage of the storage, then the server's own message.
 * Whatever is not a `Failure` counts as having no message, so a `TypeError('x')` ends as a lost
 * connection and its 'x' is not shown.
 */
export function photoFailure(error: unknown): [text: string, duration: number] {
  const { status, message } = error instanceof Failure ? error : { status: undefined, message: '' }
  if (status === 413 || message.includes('too large')) {
    return ['Ukuran file terlalu besar. Maksimum ukuran file foto adalah 5MB.', 5000]
  }
  const outage = storageOutage(error)
  if (outage) return [outage, 6000]
  return [`Gagal mengunggah foto: ${message || 'Koneksi ke server terputus.'}`, 5000]
}

/**
 * `failed` may leave out the duration, in which case the toast library uses its default.
 */
type Texts = {
  judul: string
  loading: string
  done: string
  failed: (error: unknown) => [text: string, duration?: number]
}

export const inForm: Texts = {
  judul: 'Foto Formal - Guru',
  loading: 'Mengunggah foto...',
  done: 'Foto berhasil diperbarui & disinkronkan',
  failed: photoFailure,
}

export const inProfile: Texts = {
  judul: 'Foto Profil Guru',
  loading: 'Mengunggah foto profil guru...',
  done: 'Foto profil berhasil diunggah!',
  failed: (error) => [errorText(error, 'Gagal mengunggah foto.')],
}

/** Where the photo of a person lies from now on. Whoever is still being added has no archive to keep it in. */
async function store(guruId: string | undefined, judul: string, file: File) {
  if (!guruId) {
    const url = await uploadLooseFile(file)
    if (!url) throw new Failure('Layanan penyimpanan media belum siap.')
    return url
  }
  const { data, message } = await uploadGuruDocument({ guruId, judul, kategori: 'FOTO', file })
  // An answer without an id counts as a failure, because the address returned below is built from
  // it.
  if (!data?.id) throw new Failure(message || 'Gagal mengunggah foto.')
  return memberDocumentPath('GURU', guruId, data.id)
}

/** Stores a photo, and shows it from the moment it is chosen. */
export function usePhotoUpload(guruId: string | undefined, texts: Texts, onStored?: (foto: string) => void) {
  const [photo, show] = useState<string>()
  const { mutateAsync, isPending } = useWrite((file: File) => store(guruId, texts.judul, file), ['guru-docs', 'guru'], {
    failed: false,
  })

  async function upload(file: File) {
    const problem = photoProblem(file)
    if (problem) return toast.error(problem)
    // The object URL holds on to the file until it is revoked. That happens in `finally`, after
    // the stored address or undefined has taken the preview's place.
    const preview = URL.createObjectURL(file)
    show(preview)
    const id = toast.loading(texts.loading)
    try {
      const foto = await mutateAsync(file)
      show(foto)
      onStored?.(foto)
      // Passing the same `id` turns the loading toast into the result, here and in the `catch`.
      toast.success(guruId ? texts.done : 'Foto berhasil diperbarui', { id })
    } catch (error) {
      show(undefined)
      const [text, duration] = texts.failed(error)
      toast.error(text, { id, duration })
    } finally {
      URL.revokeObjectURL(preview)
    }
    return undefined
  }
  return { photo, isUploading: isPending, upload: (file: File) => void upload(file), forget: () => show(undefined) }
}
