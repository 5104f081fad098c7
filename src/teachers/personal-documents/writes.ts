import { useState } from 'react'
import toast from 'react-hot-toast'

import { useWrite, type Kind } from '@/core/cache'
import { logger } from '@/core/logger'
import { errorText, Failure } from '@/core/request'

import { memberDocsApi } from './api'
import { ownerOf, type DocumentOwner, type MemberDocument, type OwnerKind } from './rules'

// A new photo is shown wherever its owner is.
const changedWith = (kind: OwnerKind): Kind[] => (kind === 'SISWA' ? ['siswa-docs', 'siswa'] : ['guru-docs', 'guru'])

type Upload = { judul: string; kategori: string; file: File }

/** An upload, and how many percent of it have been sent. */
export function useUploadDocument(owner: DocumentOwner, done: string, tellFailure: (error: unknown) => void) {
  const [percent, setPercent] = useState(0)
  const write = async (upload: Upload) => {
    setPercent(0)
    try {
      return await memberDocsApi.upload(owner, { ...upload, onProgress: setPercent })
    } catch (error) {
      logger.error('Upload berkas gagal:', error)
      tellFailure(error)
      throw error
    }
  }
  return { ...useWrite(write, changedWith(owner.kind), { done, failed: false }), percent }
}

/** Schools that keep files on a server of their own often find it switched off. Then this says so. */
export function storageOutage(error: unknown) {
  const { status = 0, message } = error instanceof Failure ? error : { status: 0, message: '' }
  if (status < 500 && !message.includes('storage')) return undefined
  return 'Layanan Penyimpanan File (Storage Server) belum aktif atau mengalami kendala internal. Harap hubungi Administrator.'
}

export function tellStorageFailure(error: unknown) {
  const outage = storageOutage(error)
  toast.error(outage ?? errorText(error, 'Gagal mengupload berkas.'), outage ? { duration: 6000 } : undefined)
}

export const useDeleteDocument = (kind: OwnerKind, done = 'Berkas berhasil dihapus.') =>
  useWrite((doc: MemberDocument) => memberDocsApi.remove(ownerOf(doc), doc.id), changedWith(kind), {
    done,
    failed: 'Gagal menghapus berkas.',
  })

/** Asks the owner by WhatsApp to scan a paper again. */
export const useRequestRescan = (owner: DocumentOwner) =>
  useWrite(
    ({ document, message }: { document: string; message: string }) =>
      memberDocsApi.requestRescan(owner, document, message),
    [],
    { done: 'Permintaan rescan terkirim ke pemilik berkas.', failed: 'Gagal mengirim permintaan rescan.' },
  )
