import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'

import { formatTanggal } from '@/core/dates'
import { getTenantToday } from '@/core/time'
import { Tabular, type TabularColumn } from '@/ui/data/Tabular'

import { KegiatanStatusBadge } from './Badges'
import { DayReport } from './DayReport'
import { paramsOf, programmeQueries } from './queries'
import type { KegiatanLaporanTim, MeetingIds, PeriodIds, Programme } from './rules'
import { clockOf } from './rules'

export const DhuhaLaporanTimTab = (ids: MeetingIds) => <CompanionReport programme="dhuha" {...ids} />
export const KetarunaanLaporanTimTab = (ids: MeetingIds & PeriodIds) => <CompanionReport programme="cadet" {...ids} />

const texts = {
  dhuha: {
    title: 'Laporan Pendamping Pembiasaan Dhuha',
    subtitle: 'Daftar hadir fisik & verifikasi pendampingan ibadah bersama',
    footer: 'Laporan dicetak otomatis dari Terminal Pembiasaan Dhuha',
    placeholders: 6,
  },
  cadet: {
    title: 'Laporan Tim Ketarunaan',
    subtitle: 'Daftar hadir fisik & tanda tangan pendamping sekolah',
    footer: 'Laporan dicetak otomatis dari Terminal Ketarunaan',
    placeholders: 4,
  },
}

/** The day's list of accompanying teachers. Whoever has not tapped signs it by hand. */
function CompanionReport({ programme, ...ids }: MeetingIds & PeriodIds & { programme: Programme }) {
  const [day, setDay] = useState(() => getTenantToday())
  const report = useQuery(programmeQueries.teamReport(programme, { tanggal: day, ...paramsOf(ids) }))
  const { rows = [], tanggal } = report.data ?? {}
  const { footer, ...frame } = texts[programme]
  return (
    <DayReport {...frame} day={day} onDay={setDay} query={report} isEmpty={!rows.length}>
      <Tabular columns={columns} data={rows} rowKey={({ no }) => no} />
      <p className="border-t px-4 py-2 text-right text-xs text-muted">
        {footer} • {formatTanggal(tanggal || day, { month: 'long' })}
      </p>
    </DayReport>
  )
}

const columns: TabularColumn<KegiatanLaporanTim>[] = [
  { key: 'no', label: 'No', align: 'right' },
  {
    key: 'nama_guru',
    label: 'Nama Guru / Pembina',
    className: 'min-w-48',
    render: ({ nama_guru, kelas_nama, mapel_nama }) => (
      <>
        <p className="font-medium">{nama_guru}</p>
        {kelas_nama && (
          <p className="text-xs text-muted">
            Binaan/KBM: {kelas_nama}
            {mapel_nama && ` — ${mapel_nama}`}
          </p>
        )}
      </>
    ),
  },
  { key: 'jabatan', label: 'Jabatan' },
  { key: 'status', label: 'Status', render: ({ status }) => <KegiatanStatusBadge status={status} /> },
  { key: 'waktu_tap', label: 'Waktu Tap', render: ({ waktu_tap }) => clockOf(waktu_tap) },
  {
    key: 'signature',
    label: 'Tanda Tangan',
    className: 'whitespace-nowrap',
    render: ({ status }) =>
      status === 'HADIR' ? <span className="text-success-ink">✓ Terverifikasi</span> : '..................',
  },
]
