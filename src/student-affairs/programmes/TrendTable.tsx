import { formatTanggal } from '@/core/dates'
import { percentText } from '@/core/percent'
import { Tabular } from '@/ui/data/Tabular'

import { Shown, TrendDeltaChip } from './Badges'
import type { KegiatanStats, Programme } from './rules'
import { meetingRating } from './rules'

const inks = { success: 'text-success-ink', warning: 'text-warning-ink', error: 'text-danger-ink' }

/** One row for each past meeting. */
export function TrendTable({ programme, meetings }: { programme: Programme; meetings: KegiatanStats['trend'] }) {
  const isDhuha = programme === 'dhuha'
  return (
    <Tabular
      className="whitespace-nowrap [&_td]:py-2"
      data={meetings}
      rowKey={({ tanggal, sesi_ke }) => `${tanggal} ${sesi_ke}`}
      emptyMessage="Belum ada riwayat pertemuan"
      columns={[
        {
          key: 'sesi_ke',
          label: 'Pertemuan',
          render: ({ sesi_ke }) => (isDhuha ? `Pertemuan #${sesi_ke}` : `#${sesi_ke}`),
        },
        { key: 'tanggal', label: 'Tanggal', render: ({ tanggal }) => formatTanggal(tanggal) },
        {
          key: 'students',
          label: isDhuha ? 'Hadir Siswa' : 'Hadir Taruna',
          render: ({ persen_hadir_siswa: percent, hadir_siswa, total_siswa }) => (
            <>
              <p className={`font-semibold ${inks[meetingRating(programme, percent)[1]]}`}>{percentText(percent)}</p>
              <p className="text-xs text-muted">
                {isDhuha ? `${hadir_siswa}/${total_siswa} siswa` : `(${hadir_siswa}/${total_siswa})`}
              </p>
            </>
          ),
        },
        { key: 'change', label: 'Perubahan', render: ({ delta_siswa }) => <TrendDeltaChip delta={delta_siswa} /> },
        {
          key: 'teachers',
          label: isDhuha ? 'Pendamping' : 'Pembina',
          render: (row) => percentText(row.persen_hadir_guru),
        },
        {
          key: 'rating',
          label: 'Evaluasi',
          render: (row) => <Shown as={meetingRating(programme, row.persen_hadir_siswa)} />,
        },
      ]}
    />
  )
}
