import { formatTanggal } from '@/core/dates'
import { LATE_ARRIVAL, type ViolationRecord, type ViolationStatus } from '@/student-affairs/rules'
import type { TableColumn } from '@/ui/data/Table'
import { Badge } from '@/ui/feedback/Badge'
import { StudentChip } from '@/ui/people/StudentIdentityChip'

import { pointsOf, pointsTone, violationStates, type StudentSum } from './rules'

const day = (date: string) => formatTanggal(date, { day: '2-digit' })
const points = (sum: number) => <Badge variant={pointsTone(sum)}>+{sum} Poin</Badge>

function status(code: ViolationStatus) {
  const { label, tone } = violationStates[code] ?? { label: code, tone: 'outline' }
  return <Badge variant={tone}>{label}</Badge>
}

const behaviour = ({ jenis_pelanggaran, keterangan }: ViolationRecord) => (
  <>
    <p className="font-medium">{jenis_pelanggaran || '-'}</p>
    {keterangan && (
      // The gate writes the same words for everybody.
      <p className={`${keterangan === LATE_ARRIVAL.keterangan ? 'line-clamp-1' : 'line-clamp-2'} text-muted`}>
        "{keterangan}"
      </p>
    )}
  </>
)

export const recordColumns: TableColumn<ViolationRecord>[] = [
  { key: 'Siswa', label: 'Siswa', render: (student) => <StudentChip student={student} /> },
  { key: 'tanggal', label: 'Tanggal', render: day },
  {
    key: 'jenis_pelanggaran',
    label: 'Kategori Perilaku',
    className: 'py-1.5 text-sm whitespace-normal',
    render: (_, record) => behaviour(record),
  },
  { key: 'poin', label: 'Poin', render: (_, record) => points(pointsOf(record)) },
  { key: 'status', label: 'Status', render: status },
]

export const RecordCard = (record: ViolationRecord) => (
  <div className="grid gap-1 text-sm">
    <StudentChip student={record.Siswa} />
    <div>{behaviour(record)}</div>
    <p className="text-muted">
      {points(pointsOf(record))} {status(record.status)} {day(record.tanggal)}
    </p>
  </div>
)

export const sumColumns: TableColumn<StudentSum>[] = [
  { key: 'Siswa', label: 'Siswa', render: (student) => <StudentChip student={student} /> },
  { key: 'points', label: 'Total Poin', render: points },
  { key: 'count', label: 'Kejadian', align: 'right' },
  { key: 'open', label: 'Belum Selesai', align: 'right' },
  { key: 'latest', label: 'Terakhir', render: day },
]

export const SumCard = (sum: StudentSum) => (
  <div className="grid gap-1 text-sm">
    <StudentChip student={sum.Siswa} />
    <p className="text-muted">
      {points(sum.points)} {sum.count} kejadian • terakhir {day(sum.latest)}
    </p>
  </div>
)
