import toast from 'react-hot-toast'

import { dataChanged } from '@/academic/queries'
import { useWrite } from '@/core/cache'
import { errorText, Failure } from '@/core/request'
import { uploadGuruDocument, uploadSiswaDocument } from '@/teachers/documents/api'
import { memberDocsKey } from '@/teachers/documents/queries'
import { baseName } from '@/teachers/documents/rules'

import { reloadSession, type MyProfile } from './useMyProfile'

/** The size at which a picture fits, never larger than it is. */
export function fitInto(width: number, height: number, maxWidth: number, maxHeight: number) {
  if (width > height && width > maxWidth) return { width: maxWidth, height: Math.round((height * maxWidth) / width) }
  if (height >= width && height > maxHeight)
    return { width: Math.round((width * maxHeight) / height), height: maxHeight }
  return { width, height }
}

/** Redraws a photo as a JPEG that is quick to send and to show. */
export async function compressImage(file: Blob, maxWidth = 800, maxHeight = 800, quality = 0.85): Promise<Blob> {
  const picture = await createImageBitmap(file).catch(() => {
    throw new Failure('File gambar tidak valid')
  })
  const size = fitInto(picture.width, picture.height, maxWidth, maxHeight)
  const canvas = Object.assign(document.createElement('canvas'), size)
  const pen = canvas.getContext('2d')
  if (!pen) throw new Error('Canvas context unavailable')
  // JPEG knows no transparency: what was clear would turn black.
  pen.fillStyle = 'white'
  pen.fillRect(0, 0, size.width, size.height)
  pen.drawImage(picture, 0, 0, size.width, size.height)
  picture.close()
  const image = await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve, 'image/jpeg', quality))
  if (!image) throw new Error('Canvas toBlob failed')
  return image
}

const takenTypes = ['image/jpeg', 'image/png', 'image/webp']

/** Replaces the formal photo, which stands on the identity card and in the school's lists. */
export function useFormalPhoto({ owner, isSiswa, isGuru, name }: MyProfile) {
  async function store(file: File) {
    if (!isSiswa && !isGuru) {
      throw new Failure('Akun Administrator tidak memiliki profil siswa/guru untuk foto formal dokumen.')
    }
    if (!owner) throw new Failure('Profil akademik Anda belum terhubung. Silakan muat ulang halaman.')
    const title = baseName(file)
    const photo = new File([await compressImage(file)], `${title}.jpg`, { type: 'image/jpeg' })
    const upload = { judul: `Foto Formal - ${title.slice(0, 30)} - ${name}`, kategori: 'FOTO', file: photo }
    return owner.kind === 'SISWA'
      ? uploadSiswaDocument({ siswaId: owner.id, ...upload })
      : uploadGuruDocument({ guruId: owner.id, ...upload })
  }
  const stale = owner ? [memberDocsKey(owner), ...dataChanged(owner.kind === 'SISWA' ? 'siswa' : 'guru')] : []
  const { mutateAsync, isPending } = useWrite(store, stale)

  /** Tells whether the photo was stored. */
  async function upload(file: File) {
    if (!takenTypes.includes(file.type)) {
      toast.error('Format foto tidak didukung. Gunakan JPG, PNG, atau WEBP.')
      return false
    }
    const storing = toast.promise(mutateAsync(file), {
      loading: 'Memproses dan mengompresi foto...',
      success: 'Foto profil berhasil diperbarui',
      error: (error) => errorText(error, 'Gagal memperbarui foto profil'),
    })
    return storing.then(
      () => {
        void reloadSession()
        return true
      },
      () => false,
    )
  }
  return { upload, isUploading: isPending }
}
