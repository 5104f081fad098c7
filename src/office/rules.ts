import { fill, type ListFilter, type Raw } from '@/core/records'
import type { Siswa } from '@/students/rules'

/** An outgoing letter, as the print centres enter it in the register. */
export type SuratKeluar = {
  nomor_surat: string
  judul: string
  tujuan_surat: string
  /** `2026-12-26` */
  tanggal_surat: string
  isi_ringkas: string
  kategori_surat: string
  siswa_id?: string
}

export type SuratKeluarRecord = SuratKeluar & {
  id: string
  /** Only a letter that was sent counts as signed. */
  status: string
  /** The student it is about. */
  Siswa: Siswa | null
}

export type SuratKeluarFilter = ListFilter & { kategori_surat?: string }

/** The office's own form calls subject and addressee otherwise. */
export const cleanSuratKeluar = (raw: Raw<SuratKeluarRecord> & { perihal?: string; tujuan?: string }) =>
  fill<SuratKeluarRecord>(
    { ...raw, judul: raw.judul || raw.perihal, tujuan_surat: raw.tujuan_surat || raw.tujuan },
    {
      nomor_surat: '',
      judul: '',
      tujuan_surat: '',
      tanggal_surat: '',
      isi_ringkas: '',
      kategori_surat: '',
      status: 'DRAFT',
      Siswa: null,
    },
  )
