/*
 * Draws the attendance list of accompanying teachers for one chosen day, with one component
 * serving both programmes. The day and the meeting ids go through useAgenda, and the ids it hands
 * back feed the report query. The rows that return are laid out by Table, as columns or as cards,
 * inside DayReport, which holds the date picker, the waiting and failure states and the printing.
 */
import { useQuery } from '@tanstack/react-query'

import { formatTanggal } from '@/core/dates'
import { useChosenDay } from '@/core/useToday'
import { Table, type TableColumn } from '@/ui/data/Table'

import { KegiatanStatusBadge } from './Badges'
import { DayReport } from './DayReport'
import { paramsOf, programmeQueries } from './queries'
import type { KegiatanLaporanTim, MeetingIds, PeriodIds, Programme } from './rules'
import { clockOf } from './rules'
import { useAgenda } from './useAgenda'

/**
 * Dhuha passes meeting ids alone, so CompanionReport has to work without a period.
 */
export const DhuhaLaporanTimTab = (ids: MeetingIds) => <CompanionReport programme="dhuha" {...ids} />
export const KetarunaanLaporanTimTab = (ids: MeetingIds & PeriodIds) => <CompanionReport programme="cadet" {...ids} />

/**
 * Title, subtitle and placeholders are spread into DayReport, so their keys must match its props.
 * The footer is taken out first and drawn below the table here.
 */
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
  const [day, setDay] = useChosenDay()
  const chosen = useAgenda(programme, day, ids)
  // The query takes the ids from useAgenda, not those of the props, so that the rows belong to the
  // agenda named in the head.
  const report = useQuery(programmeQueries.teamReport(programme, { tanggal: day, ...paramsOf(chosen.ids) }))
  // Until an answer arrives rows is an empty array and isEmpty is true. DayReport tests for
  // failure and waiting before it looks at isEmpty, so the empty notice does not show too early.
  const { rows = [], tanggal } = report.data ?? {}
  const { footer, ...frame } = texts[programme]
  return (
    <DayReport {...frame} agenda={chosen.agenda} day={day} onDay={setDay} query={report} isEmpty={!rows.length}>
      <Table columns={columns} card={Card} data={rows} rowKey={({ no }) => String(no)} />
      <p className="border-t px-4 py-2 text-right text-xs text-muted">
        {footer} • {formatTanggal(tanggal || day, { month: 'long' })}
      </p>
    </DayReport>
  )
}

/**
 * The subject counts only beside a class. Class "X-1" with subject "Fisika" gives "X-1 — Fisika",
 * the class alone gives "X-1", and a subject without a class gives an empty string, which the
 * callers use to leave the line out.
 */
const workOf = ({ kelas_nama, mapel_nama }: KegiatanLaporanTim) =>
  [kelas_nama, kelas_nama && mapel_nama].filter(Boolean).join(' — ')

/**
 * Keys that begin with an underscore are no fields of the row, so their render functions ignore
 * the first argument and read the whole row. The work column is hidden in print, where the name
 * cell shows the same text instead; change the two together.
 */
const columns: TableColumn<KegiatanLaporanTim>[] = [
  { key: 'no', label: 'No', align: 'right' },
  {
    key: 'nama_guru',
    label: 'Nama Guru / Pembina',
    className: 'print:whitespace-normal',
    // On upright paper a column of its own would push the signatures off the sheet.
    render: (name, companion) => (
      <>
        {name}
        {workOf(companion) && (
          <span className="hidden text-sm font-normal print:block">Binaan/KBM: {workOf(companion)}</span>
        )}
      </>
    ),
  },
  { key: 'jabatan', label: 'Jabatan', className: 'print:whitespace-normal' },
  {
    key: '_work',
    label: 'Binaan/KBM',
    className: 'w-1/2 max-w-0 truncate print:hidden',
    // The cell is cut off at its width, so the title keeps the full text within reach.
    render: (_, companion) => <span title={workOf(companion)}>{workOf(companion)}</span>,
  },
  { key: 'status', label: 'Status', render: (status) => <KegiatanStatusBadge status={status} /> },
  { key: 'waktu_tap', label: 'Waktu Tap', render: (time) => clockOf(time) },
  {
    key: '_signature',
    label: 'Tanda Tangan',
    // Only the exact status HADIR replaces the signature. Whatever else the status says, the
    // dotted line stays for signing by hand.
    render: (_, { status }) =>
      status === 'HADIR' ? <span className="text-success-ink">✓ Terverifikasi</span> : '..................',
  },
]

/**
 * The card form of a row must carry what the columns carry, including the line to sign, which
 * appears only in print and only for those who are not HADIR.
 */
const Card = (companion: KegiatanLaporanTim) => (
  <div className="flex items-center gap-3">
    <div className="min-w-0 grow">
      <p className="font-semibold">{companion.nama_guru}</p>
      <p className="truncate text-sm text-muted">
        {[companion.jabatan, workOf(companion)].filter(Boolean).join(' • ')}
      </p>
      {companion.status !== 'HADIR' && <p className="hidden text-sm print:block">Tanda tangan: ..................</p>}
    </div>
    <div className="shrink-0 text-right text-sm">
      <KegiatanStatusBadge status={companion.status} />
      {companion.waktu_tap && <p className="text-muted">{clockOf(companion.waktu_tap)}</p>}
    </div>
  </div>
)
