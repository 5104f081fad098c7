/*
 * Defines how violations look as table rows and as cards, both one by one and summed by student.
 * Columns and cards draw on the same small helpers for dates, points and status, so a record reads
 * alike in both layouts. Tones and labels come from the rules, not from here.
 */
import { formatTanggal } from '@/core/dates'
import { LATE_ARRIVAL, type ViolationRecord, type ViolationStatus } from '@/student-affairs/rules'
import { note, studentColumns } from '@/student-affairs/studentColumns'
import { RowCard } from '@/ui/data/RowCard'
import type { TableColumn } from '@/ui/data/Table'
import { UnfoldingCard } from '@/ui/data/UnfoldingCard'
import { Badge } from '@/ui/feedback/Badge'
import { StudentChip } from '@/ui/people/StudentIdentityChip'

import { pointsOf, pointsTone, violationStates, type StudentSum } from './rules'

const day = (date: string) => formatTanggal(date, { day: '2-digit' })
/**
 * The badge form of points is for table cells, while `sum` below is plain text for the summary
 * line of a card. Both take their colour from `pointsTone`, so a total is marked as serious in
 * both or in neither.
 */
const points = (sum: number) => <Badge variant={pointsTone(sum)}>+{sum} Poin</Badge>
const sum = (points: number) => (
  <span className={`font-medium ${pointsTone(points) === 'danger' ? 'text-danger-ink' : 'text-ink'}`}>
    +{points} Poin
  </span>
)

function status(code: ViolationStatus) {
  // A code missing from the rules is shown as it is, in a neutral tone, instead of breaking the
  // row.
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

/**
 * `render` receives the value under the key first and the whole record second. The page removes
 * the date column by its key `tanggal` in today's view, so that key must not change alone.
 */
export const recordColumns: TableColumn<ViolationRecord>[] = [
  ...studentColumns,
  { key: 'tanggal', label: 'Tanggal', render: day },
  {
    key: 'jenis_pelanggaran',
    label: 'Kategori Perilaku',
    ...note,
    // The title repeats the full text in case the cell is cut short. Empty parts are filtered out
    // first, so a record without a note gives "Jenis lama" and not "Jenis lama: ".
    render: (name, { keterangan }) => (
      <span title={[name, keterangan].filter(Boolean).join(': ')}>
        {name || '-'} <span className="text-muted">{keterangan}</span>
      </span>
    ),
  },
  { key: 'poin', label: 'Poin', align: 'right', render: (_, record) => points(pointsOf(record)) },
  { key: 'status', label: 'Status', render: status },
]

/** Where all are one student's, as in his own list, the violation names the card. */
export function RecordCard({ record, isOwn }: { record: ViolationRecord; isOwn: boolean }) {
  const { Siswa, jenis_pelanggaran } = record
  // The first entry becomes the title, the second follows the points. In a student's own list
  // there is no second entry, so the date takes its place.
  const about = isOwn ? [jenis_pelanggaran] : [Siswa?.nama_siswa ?? 'Siswa', jenis_pelanggaran]
  return (
    <UnfoldingCard
      title={about[0] || '-'}
      line={
        <>
          {sum(pointsOf(record))} • {about[1] || day(record.tanggal)}
        </>
      }
    >
      {!isOwn && <StudentChip student={Siswa} />}
      <div>{behaviour(record)}</div>
      <p className="text-muted">
        {status(record.status)} {day(record.tanggal)}
      </p>
    </UnfoldingCard>
  )
}

/**
 * Apart from the student columns, the keys are the fields of `StudentSum`, and `count` and `open`
 * are shown without a renderer.
 */
export const sumColumns: TableColumn<StudentSum>[] = [
  ...studentColumns,
  { key: 'points', label: 'Total Poin', align: 'right', render: points },
  { key: 'count', label: 'Kejadian', align: 'right' },
  { key: 'open', label: 'Belum Selesai', align: 'right' },
  { key: 'latest', label: 'Terakhir', render: day },
]

export const SumCard = ({ of, onOpen }: { of: StudentSum; onOpen: () => void }) => (
  <RowCard title={of.Siswa?.nama_siswa ?? 'Siswa'} onOpen={onOpen}>
    {sum(of.points)} • {of.Siswa?.Kelas?.nama_kelas ?? '-'} • {of.count} kali
  </RowCard>
)
