import { fileWord } from '@/core/fileNames'
import { mentionsAsTyped } from '@/core/search'

import type { Exam } from './settings'

export type UkkRabItem = Record<'id' | 'nama_barang' | 'spesifikasi' | 'satuan' | 'keterangan', string> &
  Record<'rasio_per_siswa' | 'jumlah_total' | 'harga_satuan' | 'total_harga', number> & {
    kategori: 'ALAT' | 'BAHAN'
    status_ketersediaan: 'TERSEDIA' | 'PERLU_PENGADAAN'
  }

const states = {
  DRAFT: { label: 'Draf Pengajuan', colour: 'neutral' },
  DIAJUKAN_KE_SARPRAS: { label: 'Menunggu Verifikasi Sarpras', colour: 'blue' },
  DISETUJUI_SARPRAS: { label: 'Disetujui Sarpras', colour: 'green' },
  DITOLAK_SARPRAS: { label: 'Perlu Revisi Sarpras', colour: 'red' },
} as const

export type UkkRabStatus = keyof typeof states

export const rabStateOf = (status: UkkRabStatus) => states[status] ?? states.DRAFT

export type UkkRab = Record<'id' | 'jurusanId' | 'jurusanNama' | 'tahunPelajaran' | 'judulPenugasan', string> &
  Record<'tanggalPengajuan' | 'catatanPengantar' | 'catatanSarpras', string> & {
    jumlahPeserta: number
    statusPengajuan: UkkRabStatus
    items: UkkRabItem[]
  }

/** The budget as it is worked on, whatever the server has of it. */
export const budgetOf = (stored: Partial<UkkRab> | null, exam: Exam, examinees: number, today: string): UkkRab => ({
  id: stored?.id || `rab_${Date.now()}`,
  jurusanId: exam.jurusanId,
  jurusanNama: exam.jurusanNama,
  tahunPelajaran: exam.year,
  judulPenugasan: stored?.judulPenugasan || `Praktik Kejuruan ${exam.jurusanNama}`,
  jumlahPeserta: stored?.jumlahPeserta || examinees,
  statusPengajuan: stored?.statusPengajuan || 'DRAFT',
  tanggalPengajuan: stored?.tanggalPengajuan || today,
  catatanPengantar: stored?.catatanPengantar || '',
  catatanSarpras: stored?.catatanSarpras || '',
  items: Array.isArray(stored?.items) ? stored.items : [],
})

export const sumOf = (items: UkkRabItem[]) => items.reduce((sum, { total_harga }) => sum + (total_harga || 0), 0)

export function summaryOf({ items, statusPengajuan: status }: UkkRab) {
  const alat = items.filter(({ kategori }) => kategori === 'ALAT')
  const bahan = items.filter(({ kategori }) => kategori === 'BAHAN')
  return {
    alat,
    bahan,
    grandTotal: sumOf(alat) + sumOf(bahan),
    alatCount: alat.length,
    alatTersediaCount: alat.filter((item) => item.status_ketersediaan === 'TERSEDIA').length,
    alatPengadaanCount: alat.filter((item) => item.status_ketersediaan === 'PERLU_PENGADAAN').length,
    bahanCount: bahan.length,
    status,
  }
}

export const isLineShown = (item: UkkRabItem, kategori: string, search: string) =>
  ['ALL', item.kategori].includes(kategori) && mentionsAsTyped(search, item.nama_barang, item.spesifikasi, item.satuan)

/** `2,5 Kg` */
export const quantityOf = ({ jumlah_total, satuan }: UkkRabItem) =>
  `${(jumlah_total || 0).toLocaleString('id-ID')} ${satuan}`

export const availabilityOf = (item: UkkRabItem) =>
  item.status_ketersediaan === 'TERSEDIA' ? 'Tersedia' : 'Perlu Pengadaan'

export const budgetFileName = ({ jurusanNama, tahunPelajaran }: UkkRab) =>
  `RAB_UKK_${jurusanNama.replace(/\s+/g, '_')}_TA_${fileWord(tahunPelajaran || 'TA')}.pdf`
