import type { ReactNode } from 'react'

import type { TableColumn } from '@/ui/data/Table'
import { Badge } from '@/ui/feedback/Badge'

import { remedialState, type RemedialRadarRow } from './rules'

const Student = ({ row }: { row: RemedialRadarRow }) => <div className="text-sm text-muted">NIS: {row.nis || '-'}</div>

const Subject = ({ row }: { row: RemedialRadarRow }) => (
  <>
    <div>{row.nama_mapel}</div>
    {row.nama_guru && <div className="text-sm text-muted">Pengajar: {row.nama_guru}</div>}
  </>
)

const State = ({ status, wording }: { status: string; wording: 'short' | 'long' }) => (
  <Badge variant={remedialState(status).tone}>
    {status === 'needs_remedial' && <span className="size-1.5 rounded-full bg-danger motion-safe:animate-pulse" />}
    {remedialState(status)[wording]}
  </Badge>
)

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
    render: (value, { status }) => <Badge variant={remedialState(status).tone}>{value ?? 'Kosong'}</Badge>,
  },
  { key: 'kkm', label: 'KKM' },
  { key: 'status', label: 'Status', render: (status) => <State status={status} wording="long" /> },
  { key: '_action', label: 'Aksi', align: 'right', render: (_, row) => action(row) },
]

export const RadarCard = ({
  row,
  number,
  children,
}: {
  row: RemedialRadarRow
  number: number
  children: ReactNode
}) => (
  <div className="grid gap-1.5">
    <div className="flex items-start justify-between gap-2">
      <div>
        <span className="font-semibold">
          {number}. {row.nama_siswa}
        </span>{' '}
        <Badge>{row.nama_kelas}</Badge>
        <Student row={row} />
      </div>
      <State status={row.status} wording="short" />
    </div>
    <div className="flex justify-between gap-3 rounded-md bg-sunken px-2.5 py-1.5 text-base">
      <div>
        <div className="text-xs text-muted">Mata Pelajaran</div>
        <Subject row={row} />
      </div>
      <div className="shrink-0 text-right">
        <div className="text-xs text-muted">Nilai vs KKM</div>
        <span className="font-semibold">{row.nilai_saat_ini ?? '-'}</span>/{row.kkm}
      </div>
    </div>
    {children}
  </div>
)
