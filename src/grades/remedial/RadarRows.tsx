/*
 * Draws the same remedial row in two layouts: as the columns of a table and as a card that
 * unfolds. Both share the small parts for student, subject and state, so a change to one of those
 * shows in both.
 */
import type { ReactNode } from 'react'

import type { TableColumn } from '@/ui/data/Table'
import { UnfoldingCard } from '@/ui/data/UnfoldingCard'
import { Badge } from '@/ui/feedback/Badge'

import { remedialState, type RemedialRadarRow } from './rules'

const Student = ({ row }: { row: RemedialRadarRow }) => <div className="text-sm text-muted">NIS: {row.nis || '-'}</div>

const Subject = ({ row }: { row: RemedialRadarRow }) => (
  <>
    <div>{row.nama_mapel}</div>
    {row.nama_guru && <div className="text-sm text-muted">Pengajar: {row.nama_guru}</div>}
  </>
)

/**
 * Tone and wording both come from `remedialState`. The dot appears for 'needs_remedial' alone and
 * pulses only where the system doesn't ask for reduced motion.
 */
const State = ({ status, wording }: { status: string; wording: 'short' | 'long' }) => (
  <Badge variant={remedialState(status).tone}>
    {status === 'needs_remedial' && <span className="size-1.5 rounded-full bg-danger motion-safe:animate-pulse" />}
    {remedialState(status)[wording]}
  </Badge>
)

/**
 * The row carries no running number and no buttons, so the caller supplies both as functions of
 * the row.
 */
export const radarColumns = (
  numberOf: (row: RemedialRadarRow) => number,
  action: (row: RemedialRadarRow) => ReactNode,
): TableColumn<RemedialRadarRow>[] => [
  { key: 'id', label: 'No', className: 'w-10 text-muted', render: (_, row) => numberOf(row) },
  {
    key: 'nama_siswa',
    label: 'Siswa',
    className: 'py-1 whitespace-normal',
    render: (name, row) => (
      <>
        <div className="font-medium">{name}</div>
        <Student row={row} />
      </>
    ),
  },
  { key: 'nama_kelas', label: 'Kelas', render: (name) => <Badge>{name}</Badge> },
  {
    key: 'nama_mapel',
    label: 'Mata Pelajaran',
    className: 'py-1 whitespace-normal',
    render: (_, row) => <Subject row={row} />,
  },
  {
    key: 'nilai_saat_ini',
    label: 'Nilai',
    // The colour follows the row's status and is not worked out from the grade here. A grade of 0
    // is shown as 0; only a missing one reads 'Kosong'.
    render: (value, { status }) => <Badge variant={remedialState(status).tone}>{value ?? 'Kosong'}</Badge>,
  },
  { key: 'kkm', label: 'KKM' },
  { key: 'status', label: 'Status', render: (status) => <State status={status} wording="long" /> },
  { key: '_action', label: 'Aksi', align: 'right', render: (_, row) => action(row) },
]

/**
 * The folded line puts the grade before the pass mark: 60 against 75 starts with "60/75", and a
 * missing grade with "-/75". The children appear below the details when it is unfolded.
 */
export const RadarCard = ({
  row,
  number,
  children,
}: {
  row: RemedialRadarRow
  number: number
  children: ReactNode
}) => (
  <UnfoldingCard
    title={`${number}. ${row.nama_siswa}`}
    badge={<State status={row.status} wording="short" />}
    line={[`${row.nilai_saat_ini ?? '-'}/${row.kkm}`, row.nama_kelas, row.nama_mapel].join(' · ')}
  >
    <div className="flex justify-between gap-3">
      <div>
        <Subject row={row} />
        <Student row={row} />
      </div>
      <div className="shrink-0 text-right">
        <div className="text-muted">Nilai vs KKM</div>
        <span className="font-semibold">{row.nilai_saat_ini ?? '-'}</span>/{row.kkm}
      </div>
    </div>
    {children}
  </UnfoldingCard>
)
