/*
 * The writes behind a student's record: saving the wizard, filing photos and attachments,
 * completing an exit and undoing one. Each hook wraps calls to the student or document API in
 * useWrite, with the names of the data it touches and the texts to show. Saving the wizard is the
 * one with several steps, since a photo and the biodata travel in separate requests.
 */
import { useRef } from 'react'
import toast from 'react-hot-toast'

import { useWrite } from '@/core/cache'
import { logger } from '@/core/logger'
import { Failure } from '@/core/request'
import { useRoleFlags } from '@/core/rights'
import { createSiswa, deleteSiswaAttachment, siswaApi, submitSiswaKeluar, uploadSiswaAttachment } from '@/students/api'
import { useUpdateMySiswaProfile } from '@/students/identity/writes'
import { isAttending, type Siswa, type SiswaBody } from '@/students/rules'
import { getMemberDocumentUrl, uploadSiswaDocument } from '@/teachers/personal-documents/api'

/** Stands for a student where the product is shown around: nothing is stored for it. */
const DEMO_STUDENT = 'demo-siswa-id'

type Biodata = { id?: string; isNew: boolean; body: SiswaBody; name: string; photo?: File }

/** Saves the wizard. A photo that fails is told of, but never costs the biodata. */
export function useSaveBiodata() {
  const { isSiswa } = useRoleFlags()
  const { mutateAsync: saveOwn } = useUpdateMySiswaProfile()
  /** A second try after a refusal must not file the same photo again. */
  const stored = useRef<File>(undefined)

  // Never rejects: a failed upload is logged and shown, and the caller goes on to the biodata.
  // Without an id or a photo it does nothing.
  async function storePhoto({ id: siswaId, name, photo: file }: Biodata) {
    if (!siswaId || !file || file === stored.current) return
    try {
      await uploadSiswaDocument({ siswaId, file, kategori: 'FOTO', judul: `Foto Profil - ${name || 'Siswa'}` })
      // Set only after success, so a failed photo is tried again with the next save. The
      // comparison is by File object: the same picture picked anew counts as another file.
      stored.current = file
    } catch (error) {
      logger.error('Failed uploading photo document', error)
      toast.error('Gagal mengunggah foto.')
    }
  }

  async function save(biodata: Biodata) {
    const { id, isNew, body, name } = biodata
    if (isNew) {
      // The student comes first because the photo needs an id. The spread below lets the created
      // record's id replace the missing one; isWaiting is taken out, as it only shapes the
      // message.
      const { isWaiting, ...created } = await createSiswa(body)
      await storePhoto({ ...biodata, ...created })
      // The register opens without those who are yet to begin.
      const since = isWaiting ? ` ${name} masuk daftar kelas saat semester berikutnya dimulai.` : ''
      return `Siswa baru berhasil ditambahkan!${since}`
    }
    // The photo goes before the biodata, so it may already be stored when these are refused.
    await storePhoto(biodata)
    if (id === DEMO_STUDENT) return 'Data profil berhasil disimpan!'
    // Only the photo was new.
    if (Object.keys(body).length) await (id && !isSiswa ? siswaApi.update(id, body) : saveOwn(body))
    return 'Biodata siswa berhasil diperbarui!'
  }
  return useWrite(save, ['siswa', 'siswa-docs'], { done: (text) => text })
}

/** Files a passport photo, and tells where it lies. */
export const useStorePhoto = (siswaId: string) =>
  useWrite(
    async (file: File) => {
      const { data, message } = await uploadSiswaDocument({ siswaId, file, judul: 'Pas Foto Siswa', kategori: 'FOTO' })
      // An answer without a document id counts as a failure, as no address could be formed from
      // it.
      if (!data?.id) throw new Failure(message || 'Gagal mengunggah foto.')
      return getMemberDocumentUrl('SISWA', siswaId, data.id)
    },
    ['siswa', 'siswa-docs'],
    { failed: false },
  )

/**
 * Someone who still attends but has a leaving date keeps the present status; any other becomes
 * AKTIF. The date and reason are sent as null because undefined would drop out of the JSON and
 * leave them standing.
 */
export const useReactivate = (done: string) =>
  useWrite(
    (siswa: Siswa) =>
      siswaApi.update(siswa.id, {
        status: isAttending(siswa) ? siswa.status : 'AKTIF',
        tanggal_keluar: null,
        alasan_keluar: null,
      }),
    ['siswa'],
    { done, failed: 'Gagal mengaktifkan kembali siswa' },
  )

export const useAttach = (siswaId: string) =>
  useWrite(
    ({ file, judul, kategori }: { file: File; judul: string; kategori: string }) =>
      uploadSiswaAttachment(siswaId, file, judul, kategori),
    ['siswa'],
    { done: 'Dokumen berhasil diunggah' },
  )

export const useDeleteAttachment = (siswaId: string) =>
  useWrite(({ id }: { id: string }) => deleteSiswaAttachment(siswaId, id), ['siswa'], {
    done: 'Dokumen berhasil dihapus',
    failed: 'Gagal menghapus dokumen',
  })

export const useExit = (siswaId: string) =>
  useWrite(
    ({ file, status, reason }: { file: File; status: string; reason: string }) =>
      submitSiswaKeluar(siswaId, file, status, reason.trim() || undefined),
    ['siswa', 'users'],
    { done: 'Siswa berhasil dinyatakan keluar resmi' },
  )
