import { getList, getPage } from '@/core/lists'
import { chosen } from '@/core/records'
import { apiRequest, Failure, resolveMediaUrl } from '@/core/request'

import {
  isOwnerId,
  type ArchivedDocument,
  type ArchiveFilter,
  type DocumentOwner,
  type MemberDocument,
  type OwnerKind,
} from './rules'

function pathOf({ kind, id }: DocumentOwner, document?: string) {
  const owner = `/academic/${kind === 'SISWA' ? 'siswa' : 'guru'}/${encodeURIComponent(id.trim())}/documents`
  return document === undefined ? owner : `${owner}/${encodeURIComponent(document)}`
}

/** Where a document's file is, as records name it: without the server's address, which may change. */
export const memberDocumentPath = (kind: OwnerKind, ownerId: string, documentId: string) =>
  `${pathOf({ kind, id: ownerId }, documentId)}/download`

/** The same from here. Only a request with the session's token gets it: show it through `useFileUrl`. */
export const getMemberDocumentUrl = (...document: Parameters<typeof memberDocumentPath>) =>
  resolveMediaUrl(memberDocumentPath(...document))

type RawArchived = MemberDocument & {
  Siswa?: { nama_siswa?: string } | null
  Guru?: { nama_guru?: string } | null
}

const cleanArchived = ({ Siswa, Guru, ...doc }: RawArchived): ArchivedDocument => ({
  ...doc,
  owner_name: Siswa?.nama_siswa || Guru?.nama_guru || '',
})

type Upload = { judul: string; kategori: string; file: File; onProgress?: (percent: number) => void }

export const memberDocsApi = {
  /** One person's, the newest first: it takes the place of an older one of its kind. */
  list: async (owner: DocumentOwner) =>
    (await getList<MemberDocument>(pathOf(owner))).toSorted(
      (a, b) => Date.parse(b.created_at) - Date.parse(a.created_at) || 0,
    ),

  /** Everybody's documents of one kind of owner. */
  archive: ({ kind, ...filter }: ArchiveFilter) =>
    getPage(`/academic/${kind === 'SISWA' ? 'siswa' : 'guru'}/documents`, {
      params: { limit: 20, ...chosen(filter) },
      clean: cleanArchived,
    }),

  async upload(owner: DocumentOwner, { judul, kategori, file, onProgress }: Upload) {
    if (!isOwnerId(owner.id)) {
      const name = owner.kind === 'SISWA' ? 'Siswa' : 'Guru'
      throw new Failure(`ID ${name} tidak valid. Harap muat ulang halaman sebelum mengunggah berkas.`)
    }
    const data = new FormData()
    data.append('judul', judul)
    data.append('kategori', kategori)
    data.append('file', file)
    return apiRequest<MemberDocument>('post', pathOf(owner), { data, onUploadProgress: onProgress })
  },

  remove: (owner: DocumentOwner, document: string) => apiRequest('delete', pathOf(owner, document)),

  /** The owner is asked by WhatsApp to scan the paper again. */
  requestRescan: (owner: DocumentOwner, document: string, message: string) =>
    apiRequest('post', `${pathOf(owner, document)}/rescan-request`, { event: true, data: { message } }),
}

type OwnUpload<Owner extends string> = Upload & Record<Owner, string>

export const uploadSiswaDocument = ({ siswaId, ...upload }: OwnUpload<'siswaId'>) =>
  memberDocsApi.upload({ kind: 'SISWA', id: siswaId }, upload)
export const uploadGuruDocument = ({ guruId, ...upload }: OwnUpload<'guruId'>) =>
  memberDocsApi.upload({ kind: 'GURU', id: guruId }, upload)
