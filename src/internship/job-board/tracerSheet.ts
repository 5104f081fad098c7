/*
 * Exports graduates' survey answers to an Excel file and reports the outcome in a toast. The
 * caller supplies the function that reads the entries, which are then numbered and passed through
 * the column accessors. Stored codes are turned into plain wording on the way.
 */
import toast from 'react-hot-toast'

import { formatTanggal } from '@/core/dates'
import { errorText } from '@/core/request'
import { getTenantToday } from '@/core/time'
import { exportToExcel, type ExportColumn } from '@/print/xlsx/export.utils'

import { activityText, fullMajorOf, MATCHES, WAITING_TIMES, type TracerStudyEntry } from './rules'

/**
 * A known code gives its wording, so '3_SAMPAI_6_BULAN' becomes '3 - 6 Bulan'. An unknown one is
 * printed as stored rather than lost, and a missing or empty one becomes a dash.
 */
const worded = (choices: readonly { value: string; plain: string }[], stored?: string | null) =>
  choices.find(({ value }) => value === stored)?.plain || stored || '-'

/**
 * `no` is not part of an entry: the export adds it to each row.
 */
const columns: ExportColumn<TracerStudyEntry & { no: number }>[] = [
  { header: 'No', width: 6, accessor: ({ no }) => no },
  { header: 'Nama Alumni', width: 25, accessor: ({ Siswa }) => Siswa?.nama_siswa || '-' },
  { header: 'NIS', width: 14, accessor: ({ Siswa }) => Siswa?.nis || '-' },
  { header: 'Jurusan', width: 22, accessor: (entry) => fullMajorOf(entry) || '-' },
  { header: 'Tahun Lulus', width: 12, accessor: ({ tahun_lulus }) => tahun_lulus },
  { header: 'Status Alumni (BMW)', width: 18, accessor: ({ status_alumni }) => status_alumni },
  { header: 'Detail Aktivitas', width: 34, accessor: activityText },
  { header: 'Estimasi Gaji', width: 18, accessor: ({ gaji_estimasi }) => gaji_estimasi || '-' },
  { header: 'Keselarasan Jurusan', width: 20, accessor: ({ keselarasan }) => worded(MATCHES, keselarasan) },
  { header: 'Masa Tunggu', width: 18, accessor: ({ masa_tunggu }) => worded(WAITING_TIMES, masa_tunggu) },
  { header: 'No. WhatsApp', width: 16, accessor: ({ no_wa }) => no_wa || '-' },
  { header: 'Tanggal Submit', width: 16, accessor: ({ created_at }) => formatTanggal(created_at) },
]

/** Reads anew: the page may have been open since the morning. */
export async function exportTracerStudyExcel(read: () => Promise<TracerStudyEntry[]>, year: string) {
  // The year only names the file, so `read` must already be limited to it. '2025' gives
  // 'Angkatan_2025' and an empty year 'Semua_Angkatan', each followed by the day's date.
  const name = `Tracer_Study_${year ? `Angkatan_${year}` : 'Semua_Angkatan'}_${getTenantToday()}`
  try {
    const entries = await read()
    // Stops before a file is made, so an empty result produces a message and no empty workbook.
    if (!entries.length) return void toast.error('Tidak ada data tracer study untuk diekspor')
    const rows = entries.map((entry, place) => ({ ...entry, no: place + 1 }))
    await exportToExcel(rows, columns, name, 'LAPORAN REKAPITULASI TRACER STUDY ALUMNI')
    toast.success('Data Tracer Study berhasil diekspor ke Excel!')
  } catch (error) {
    // Catches failures of the read and of the export alike, so the caller needs no handling of its
    // own.
    toast.error(errorText(error, 'Gagal mengekspor data'))
  }
}
