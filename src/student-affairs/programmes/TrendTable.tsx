/*
 * Shows the past meetings of one programme as a table, with a card form of the same rows. The
 * programme picks the wording and the rating labels, and the column cells and the card share the
 * same helpers for a meeting's name and attendance. The colour of a percentage and its evaluation
 * badge both come from meetingRating, so they agree.
 */
import { formatTanggal } from '@/core/dates'
import { percentText } from '@/core/percent'
import { Table } from '@/ui/data/Table'

import { Shown, TrendDeltaChip } from './Badges'
import type { KegiatanStats, Programme } from './rules'
import { meetingRating } from './rules'

type Meeting = KegiatanStats['trend'][number]

/**
 * The keys are the looks that meetingRating can return; a further look there needs an ink here, or
 * the index below finds nothing.
 */
const inks = { success: 'text-success-ink', warning: 'text-warning-ink', error: 'text-danger-ink' }

/** One row for each past meeting. */
export function TrendTable({ programme, meetings }: { programme: Programme; meetings: Meeting[] }) {
  const isDhuha = programme === 'dhuha'
  const companions = isDhuha ? 'Pendamping' : 'Pembina'
  const nameOf = (sesi: Meeting['sesi_ke']) => (isDhuha ? `Pertemuan #${sesi}` : `#${sesi}`)
  // The percentage is taken from the row and not worked out from the counts. With 18 of 20 at 90,
  // Dhuha shows "18/20 siswa" and the cadets "(18/20)", both in the success ink.
  const attended = ({ persen_hadir_siswa: percent, hadir_siswa, total_siswa }: Meeting) => (
    <div className="items-baseline gap-2 md:flex">
      <p className={`font-semibold ${inks[meetingRating(programme, percent)[1]]}`}>{percentText(percent)}</p>
      <p className="text-xs text-muted">
        {isDhuha ? `${hadir_siswa}/${total_siswa} siswa` : `(${hadir_siswa}/${total_siswa})`}
      </p>
    </div>
  )
  return (
    <Table<Meeting>
      data={meetings}
      rowKey={({ tanggal, sesi_ke }) => `${tanggal} ${sesi_ke}`}
      emptyMessage="Belum ada riwayat pertemuan"
      columns={[
        { key: 'sesi_ke', label: 'Pertemuan', render: nameOf },
        { key: 'tanggal', label: 'Tanggal', render: (date) => formatTanggal(date) },
        {
          key: '_students',
          label: isDhuha ? 'Hadir Siswa' : 'Hadir Taruna',
          // A meeting has no field of this name, so the cell ignores the value and works from the
          // whole row.
          render: (_, row) => attended(row),
        },
        { key: 'delta_siswa', label: 'Perubahan', render: (delta) => <TrendDeltaChip delta={delta} /> },
        { key: 'persen_hadir_guru', label: companions, render: (percent) => percentText(percent) },
        {
          key: '_rating',
          label: 'Evaluasi',
          render: (_, row) => <Shown as={meetingRating(programme, row.persen_hadir_siswa)} />,
        },
      ]}
      card={(row) => {
        // The card shows the badge only below the success line; the ink of the percentage still
        // tells a good meeting.
        const rating = meetingRating(programme, row.persen_hadir_siswa)
        return (
          <div className="flex items-center gap-3">
            <div className="min-w-0 grow">
              <p className="flex flex-wrap items-center gap-x-2 font-semibold">
                {nameOf(row.sesi_ke)} <TrendDeltaChip delta={row.delta_siswa} />
                {rating[1] !== 'success' && <Shown as={rating} />}
              </p>
              <p className="text-sm text-muted">
                {formatTanggal(row.tanggal)} • {companions} {percentText(row.persen_hadir_guru)}
              </p>
            </div>
            <div className="shrink-0 text-right">{attended(row)}</div>
          </div>
        )
      }}
    />
  )
}
