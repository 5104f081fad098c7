/*
 * Exports a day's lessons to Excel. The columns read the normalised lesson view, and the two
 * status columns go through the badge lookups, so they show labels instead of codes.
 */
import type { KbmSessionView } from '@/attendance/lesson/rules'
import { formatHariTanggal } from '@/core/dates'
import { exportToExcel, type ExportColumn } from '@/print/xlsx/export.utils'

import { getKbmSessionStatusBadge } from './badges'
import { teacherBadgeOf } from './rules'

const columns: ExportColumn<KbmSessionView>[] = [
  { header: 'Waktu', width: 14, accessor: (item) => `${item.jam_mulai} - ${item.jam_selesai}` },
  { header: 'Kelas', width: 14, accessor: (item) => item.kelas_nama },
  { header: 'Mapel', width: 36, accessor: (item) => item.mapel_nama },
  { header: 'Guru Pengampu', width: 32, accessor: (item) => item.guru_nama },
  { header: 'Guru Pengganti', width: 32, accessor: (item) => item.guru_pengganti_nama ?? '' },
  { header: 'Status Guru', width: 14, accessor: (item) => teacherBadgeOf(item).titleCaseLabel },
  { header: 'Status Sesi', width: 14, accessor: (item) => getKbmSessionStatusBadge(item).titleCaseLabel },
  { header: 'Hadir', accessor: ({ summary }) => summary.hadir },
  { header: 'Jumlah Siswa', width: 14, accessor: ({ summary }) => summary.total },
  { header: 'Jurnal', width: 40, accessor: (item) => item.ProgresMateri?.judul_materi ?? '' },
]

/**
 * Does no filtering of its own: the caller passes the lessons wanted. The date goes as given into
 * the first name and formatted into the second.
 */
export const exportSessions = (sessions: KbmSessionView[], tanggal: string) =>
  exportToExcel(sessions, columns, `Monitoring_KBM_${tanggal}`, `Monitoring KBM ${formatHariTanggal(tanggal)}`)
