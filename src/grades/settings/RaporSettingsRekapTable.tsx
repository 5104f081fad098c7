/*
 * Lists the report card settings by school year, with their state, place and dates of issue, head
 * of school and print format. Until the rows are there it shows a spinner or the failed read.
 * `Table` gets each row in two forms, as columns and as a card, and both share the same status,
 * active mark and edit button. Nothing is changed here: the button hands the whole row to
 * `onEditSlot`, and the parent does the rest.
 */
import type { UseQueryResult } from '@tanstack/react-query'

import { MODE_CETAK_LABELS, type RaporYearSettings } from '@/grades/rules'
import { YearName } from '@/pickers/period/YearName'
import { Facts } from '@/ui/cards/Facts'
import { AppButton } from '@/ui/controls/AppButton'
import { Table, type TableColumn } from '@/ui/data/Table'
import { Badge } from '@/ui/feedback/Badge'
import { Reading, Spinner } from '@/ui/feedback/Feedback'

import { formatTanggalSlot } from './rules'
import { useSchoolCity } from './schoolCity'

type Props = {
  /** Absent until the summary has been read. */
  rows?: RaporYearSettings[]
  /**
   * Consulted only while `rows` is absent, to tell a failed read from one that is still running.
   */
  summary: UseQueryResult
  activeTahunAjaran?: string
  canManage: boolean
  onEditSlot: (row: RaporYearSettings) => void
}

/**
 * An empty `second` leaves the lower line out altogether.
 */
const TwoLines = ({ first, second }: { first: string; second?: string }) => (
  <>
    <div>{first}</div>
    {second && <div className="text-sm text-muted">{second}</div>}
  </>
)

/**
 * The main date decides: without it the cell reads as not set, even if `other` has a date. With
 * 2024-12-20 and 2024-10-04 it shows "20 Des 2024" above "PTS: 4 Okt 2024".
 */
function IssueDate({ date, name, other }: { date: string; name: string; other: string }) {
  if (!formatTanggalSlot(date)) return <span className="text-muted">(belum diset)</span>
  return <TwoLines first={formatTanggalSlot(date)} second={other && `${name}: ${formatTanggalSlot(other)}`} />
}

const Status = ({ row }: { row: RaporYearSettings }) =>
  row.is_configured ? <Badge variant="success">Tersimpan</Badge> : <Badge variant="warning">Belum diatur</Badge>

export function RaporSettingsRekapTable({ rows, summary, activeTahunAjaran, canManage, onEditSlot }: Props) {
  // Must stay above the early return, because React needs the same hooks in the same order at each
  // render.
  const city = useSchoolCity()
  // An empty list passes this check and reaches the table, which has its own message for it.
  if (!rows) {
    return summary.isError ? (
      <Reading query={summary} name="Pengaturan rapor" />
    ) : (
      <Spinner text="Memuat ringkasan konfigurasi slot rapor..." />
    )
  }
  // Either sign is enough: the flag on the row, or the name of the year that the parent holds to
  // be active.
  const isActive = (row: RaporYearSettings) => row.is_active || row.tahun_ajaran === activeTahunAjaran
  // In the table every button reads the same, so the label for screen readers adds the year.
  const button = (row: RaporYearSettings, text: string) => (
    <AppButton
      variant={isActive(row) ? 'primary' : 'outline'}
      size="sm"
      aria-label={`Atur Slot ${row.tahun_ajaran}`}
      disabled={!canManage}
      onClick={() => onEditSlot(row)}
    >
      {text}
    </AppButton>
  )
  // `render` gets the value under `key` and then the row. A missing place of issue falls back to
  // the city of the school, then to a dash. `_edit` is no field of the row, so its `render`
  // ignores the value.
  const columns: TableColumn<RaporYearSettings>[] = [
    {
      key: 'tahun_ajaran',
      label: 'Tahun Pelajaran',
      className: 'py-1.5',
      render: (name, row) => <YearName name={name} isActive={isActive(row)} />,
    },
    { key: 'is_configured', label: 'Status', render: (_, row) => <Status row={row} /> },
    { key: 'tempat_terbit', label: 'Tempat Terbit', render: (place) => place || city || '—' },
    {
      key: 'tanggal_rapor_ganjil',
      label: 'Titimangsa Ganjil',
      render: (date, row) => <IssueDate date={date} name="PTS" other={row.tanggal_pts_ganjil} />,
    },
    {
      key: 'tanggal_rapor_genap',
      label: 'Titimangsa Genap',
      render: (date, row) => <IssueDate date={date} name="Pleno" other={row.tanggal_pleno_genap} />,
    },
    {
      key: 'kepsek_nama',
      label: 'Kepala Sekolah',
      className: 'whitespace-normal',
      // The NIP line appears only under a name; a name without a number still gets it, with a
      // dash.
      render: (name, row) => (name ? <TwoLines first={name} second={`NIP. ${row.kepsek_nip || '-'}`} /> : '—'),
    },
    {
      key: 'ukuran_kertas',
      label: 'Format Blanko',
      render: (paper, row) => <TwoLines first={paper} second={MODE_CETAK_LABELS[row.mode_cetak_rapor]} />,
    },
    { key: '_edit', label: 'Aksi', align: 'right', render: (_, row) => button(row, 'Atur Slot') },
  ]
  // A shorter choice than the columns: the PTS and Pleno dates, the place and the paper are left
  // out. The button text carries the year, unlike the one in the table.
  const card = (row: RaporYearSettings) => (
    <div className="grid gap-2">
      <div className="flex items-start justify-between">
        <YearName name={row.tahun_ajaran} isActive={isActive(row)} />
        <Status row={row} />
      </div>
      <Facts
        facts={{
          'Tgl Rapor Ganjil': formatTanggalSlot(row.tanggal_rapor_ganjil) || '—',
          'Tgl Rapor Genap': formatTanggalSlot(row.tanggal_rapor_genap) || '—',
        }}
      />
      <Facts facts={{ 'Kepala Sekolah': row.kepsek_nama || '—' }} />
      {button(row, `Atur Slot ${row.tahun_ajaran}`)}
    </div>
  )
  return (
    <Table
      data={rows}
      columns={columns}
      card={card}
      rowKey={(row) => row.tahun_pelajaran_id}
      emptyMessage="Belum ada data tahun pelajaran di database."
    />
  )
}
