/*
 * Checks a chosen picture's type, compresses it and stores it as a document under the user's own
 * student or teacher record. `upload` is the way in: it turns a wrong type away before any work
 * starts, then runs `store` through `useWrite` with a toast tied to the promise. What `store`
 * throws is worded by that toast, and the caller gets only true or false.
 */
import toast from 'react-hot-toast'

import { useWrite } from '@/core/cache'
import { errorText, Failure } from '@/core/request'
import { uploadGuruDocument, uploadSiswaDocument } from '@/teachers/personal-documents/api'
import { baseName } from '@/teachers/personal-documents/rules'
import { compressImage } from '@/ui/people/compressImage'

import { reloadSession, type MyProfile } from './useMyProfile'

const takenTypes = ['image/jpeg', 'image/png', 'image/webp']

/** Replaces the formal photo, which stands on the identity card and in the school's lists. */
export function useFormalPhoto({ owner, isSiswa, isGuru, name }: MyProfile) {
  async function store(file: File) {
    if (!isSiswa && !isGuru) {
      throw new Failure('Akun Administrator tidak memiliki profil siswa/guru untuk foto formal dokumen.')
    }
    // The role can be known while the record is not, so this stops an upload that would have no id
    // to go under.
    if (!owner) throw new Failure('Profil akademik Anda belum terhubung. Silakan muat ulang halaman.')
    const title = baseName(file)
    // Name and type are set to JPEG whatever was chosen, so `compressImage` has to return JPEG
    // data.
    const photo = new File([await compressImage(file)], `${title}.jpg`, { type: 'image/jpeg' })
    const upload = { judul: `Foto Formal - ${title.slice(0, 30)} - ${name}`, kategori: 'FOTO', file: photo }
    return owner.kind === 'SISWA'
      ? uploadSiswaDocument({ siswaId: owner.id, ...upload })
      : uploadGuruDocument({ guruId: owner.id, ...upload })
  }
  const { mutateAsync, isPending } = useWrite(store, isSiswa ? ['siswa-docs', 'siswa'] : ['guru-docs', 'guru'], {
    failed: false,
  })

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
        // Not awaited: the caller learns of the success without waiting for the session's copy.
        void reloadSession()
        return true
      },
      () => false,
    )
  }
  return { upload, isUploading: isPending }
}
