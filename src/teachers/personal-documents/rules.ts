import { formatFileSize } from '@/core/format'

// Students, teachers and staff each keep an archive of scanned papers at the school.

export type OwnerKind = 'SISWA' | 'GURU'

/** Whose papers they are. */
export type DocumentOwner = { kind: OwnerKind; id: string }

export type MemberDocument = {
  id: string
  judul: string
  kategori: MemberDocumentKind | (string & {})
  file_original_name: string
  mime_type: string
  size_bytes: number
  created_at: string
  siswa_id?: string | null
  guru_id?: string | null
}

/** A document in the archive of all, with the name of whom it belongs to. */
export type ArchivedDocument = MemberDocument & { owner_name: string }

export const ownerOf = ({ siswa_id, guru_id }: MemberDocument): DocumentOwner =>
  siswa_id ? { kind: 'SISWA', id: siswa_id } : { kind: 'GURU', id: guru_id ?? '' }

export type ArchiveFilter = { kind: OwnerKind; page: number; search: string; kategori: string }

/** Lists that have little room show the first word. */
const labels = {
  KTP: 'KTP',
  KK: 'KK (Kartu Keluarga)',
  AKTA: 'Akta Kelahiran',
  NISN: 'NISN',
  SK: 'SK Kepegawaian',
  SERTIFIKAT: 'Sertifikat Pendidik',
  IJAZAH_SMP: 'Ijazah SMP',
  IJAZAH_SD: 'Ijazah SD',
  SKHUN: 'SKHUN',
  KIP: 'KIP (Kartu Indonesia Pintar)',
  BPJS: 'BPJS Kesehatan',
  FOTO: 'Foto Formal',
  SURAT_PERINGATAN: 'Surat Peringatan',
  LAPORAN_BK: 'Laporan BK',
  SURAT_PERNYATAAN: 'Surat Pernyataan',
  LAINNYA: 'Lainnya',
}

export type MemberDocumentKind = keyof typeof labels

export const memberDocCategoryLabels: Record<string, string> = labels
export const memberDocCategoryOptions = Object.entries(labels).map(([value, label]) => ({ value, label }))

export const documentLabel = (kategori: string) => memberDocCategoryLabels[kategori] ?? kategori

export const isImage = ({ mime_type }: Pick<MemberDocument, 'mime_type'>) => mime_type.startsWith('image/')

export const ACCEPTED_FILES = '.pdf,.jpg,.jpeg,.png,.webp'
const acceptedTypes = ['application/pdf', 'image/jpeg', 'image/png', 'image/webp']
const MOST_BYTES = 10 * 1024 * 1024

/** Why the archive would not take this file; nothing when it does. */
export function fileProblem({ type, size }: Pick<File, 'type' | 'size'>) {
  if (!acceptedTypes.includes(type)) return 'Format tidak didukung. Gunakan PDF, JPG, PNG, atau WEBP.'
  return size > MOST_BYTES ? `Ukuran file terlalu besar (maks. ${formatFileSize(MOST_BYTES)}).` : undefined
}

/** `ijazah budi.final.pdf` is called "ijazah budi.final". */
export const baseName = (file: Pick<File, 'name'>) => file.name.replace(/\.[^.]*$/, '')

/** What lists of papers ask before they delete one. */
export const deletionQuestion = ({ judul }: MemberDocument) => ({
  title: 'Hapus Berkas',
  description: `Hapus berkas "${judul}"? Tindakan ini tidak dapat dibatalkan.`,
  confirmText: 'Hapus',
  progressLabel: 'Menghapus berkas...',
})

/** A page that was opened too early hands over the text "undefined". */
export const isOwnerId = (id: string | null | undefined): id is string =>
  !['', 'undefined', 'null'].includes(id?.trim() ?? '')
