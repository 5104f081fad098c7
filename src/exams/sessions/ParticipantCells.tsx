/*
 * Turns one exam participant into table cells for wide screens and into a card for narrow ones.
 * Both are built from the same small components, each of which takes the participant and decides
 * from its status what to show. Nothing here holds state or runs a timer, so the figures move only
 * when a new row is passed in.
 */
import clsx from 'clsx'
import { Clock, TriangleAlert } from 'lucide-react'

import { formatDecimal } from '@/core/format'
import type { ExamParticipant } from '@/exams/rules'
import { formatNudgeRelativeTime } from '@/exams/state'
import type { TableColumn } from '@/ui/data/Table'
import { Badge } from '@/ui/feedback/Badge'

import { answeredCountOf } from './rules'

type Props = { peserta: ExamParticipant }

/**
 * Label and badge variant by status; the const assertion keeps the variants as literal types that
 * Badge can check.
 */
const states = {
  IN_PROGRESS: ['UJIAN', 'info'],
  FINISHED: ['SELESAI', 'success'],
  DISQUALIFIED: ['DISKUALIFIKASI', 'danger'],
  STANDBY: ['STANDBY', 'outline'],
} as const

export const LiveDot = () => <span className="size-2 animate-pulse rounded-full bg-success" aria-hidden />

const Student = ({ peserta: { Siswa } }: Props) => (
  <p className="truncate" title={Siswa.nama_lengkap}>
    {Siswa.nama_lengkap || '-'}{' '}
    <span className="text-sm font-normal text-muted">
      NIS: {Siswa.nis || '-'} • {Siswa.Kelas?.nama_kelas ?? '-'}
    </span>
  </p>
)

function StatusBadge({ peserta: { status } }: Props) {
  // A status without an entry is shown as STANDBY instead of breaking the row.
  const [label, variant] = states[status] ?? states.STANDBY
  return (
    <Badge variant={variant}>
      {status === 'IN_PROGRESS' && <LiveDot />}
      {label}
    </Badge>
  )
}

function Signal({ peserta: { status, updated_at } }: Props) {
  // For any status but IN_PROGRESS this is false, which React renders as nothing, so an old signal
  // time is not shown for someone who has finished.
  const heard = status === 'IN_PROGRESS' && formatNudgeRelativeTime(updated_at)
  return (
    heard && (
      <span title="Sinyal terakhir dari perangkat siswa" className="text-xs whitespace-nowrap text-muted">
        Sinyal: {heard}
      </span>
    )
  )
}

function Time({ peserta }: Props) {
  if (peserta.status === 'FINISHED') {
    // Rounded to whole minutes: 90 seconds gives 2 mnt, while 29 seconds or no recorded duration
    // gives 0 and falls back to the plain word.
    const spent = Math.round((peserta.durasi_pengerjaan_detik ?? 0) / 60)
    return <span>{spent ? `${spent} mnt` : 'Selesai'}</span>
  }
  if (peserta.status !== 'IN_PROGRESS') return <span>-</span>
  // With 754 seconds left this shows 12:34 in the warning colour, which applies below 900; below
  // 300 the danger colour and the animations take over. Minutes are not split into hours, so 5400
  // seconds reads 90:00. A missing value counts as 0.
  const left = peserta.sisa_waktu_detik ?? 0
  const [minutes, seconds] = [Math.floor(left / 60), left % 60]
  return (
    <span
      title={`Sisa waktu: ${minutes} menit ${seconds} detik`}
      className={clsx(
        'inline-flex items-center gap-1 tabular-nums',
        left < 300 ? 'animate-pulse text-danger-ink' : left < 900 && 'text-warning-ink',
      )}
    >
      <Clock size={14} className={clsx(left < 300 && 'animate-spin')} aria-hidden />
      {[minutes, seconds].map((part) => String(part).padStart(2, '0')).join(':')}
    </span>
  )
}

function Conduct({ peserta }: Props) {
  // Counts the logged entries, so the log must be an array even for a student without any.
  const count = peserta.log_pelanggaran_json.length
  return count ? (
    <Badge variant="danger">
      <TriangleAlert aria-hidden /> {count} Curang
    </Badge>
  ) : (
    <span className="text-success-ink">Tertib (0)</span>
  )
}

function Score({ peserta }: Props) {
  // The zero is fixed here and does not depend on the stored nilai_akhir, so a disqualified
  // student never shows an earned score.
  if (peserta.status === 'DISQUALIFIED')
    return (
      <b className="text-danger-ink" title="Didiskualifikasi karena pelanggaran (Nilai 0.0)">
        0.0
      </b>
    )
  if (peserta.status !== 'FINISHED') return <span>-</span>
  const score = peserta.nilai_akhir ?? 0
  // The raw score stands beside the final one only where the remedial audit holds a different
  // number: a raw 90 counted as 75 shows both. Without an audit it equals the score and is left
  // out.
  const raw = peserta.metadata_perangkat.remedial_audit?.raw_remedial_score ?? score
  return (
    <span className="flex flex-wrap items-center gap-1">
      <b>{formatDecimal(score)}</b>
      {raw !== score && <span className="text-sm text-muted">(Murni: {formatDecimal(raw)})</span>}
      {peserta.unit_scores.map(({ unit_pengajaran_id, nama_unit, guru_nama, benar, total_soal, skor }) => (
        <Badge
          key={unit_pengajaran_id}
          title={`${nama_unit}${guru_nama ? ` (${guru_nama})` : ''}: ${benar}/${total_soal} benar`}
        >
          {nama_unit}: {Math.round(skor)}
        </Badge>
      ))}
    </span>
  )
}

export const participantColumns: TableColumn<ExamParticipant>[] = [
  { key: 'Siswa', label: 'Siswa', render: (_, row) => <Student peserta={row} /> },
  {
    key: 'status',
    label: 'Status',
    sortable: true,
    // The status and the last signal share a cell, yet the column sorts under the status key
    // alone.
    render: (_, row) => (
      <>
        <StatusBadge peserta={row} /> <Signal peserta={row} />
      </>
    ),
  },
  { key: '_waktu', label: 'Waktu', render: (_, row) => <Time peserta={row} /> },
  { key: '_progres', label: 'Terjawab', render: (_, row) => `${answeredCountOf(row)} Soal` },
  { key: '_pelanggaran', label: 'Anti-Curang', render: (_, row) => <Conduct peserta={row} /> },
  { key: 'nilai_akhir', label: 'Nilai', sortable: true, render: (_, row) => <Score peserta={row} /> },
]

/** Of two who are called alike, the wrong one must not lose her answers. */
export const ParticipantCard = ({ hasNamesake, ...props }: Props & { hasNamesake: boolean }) => {
  // The student number appears for namesakes and for those on standby, who have no progress to
  // show yet. The score waits until the work has ended.
  const { Siswa, status } = props.peserta
  return (
    <div className="min-w-0">
      <p className="flex flex-wrap items-center gap-x-2">
        <span className="font-semibold">{Siswa.nama_lengkap || '-'}</span> <StatusBadge {...props} />
      </p>
      <div className="flex flex-wrap items-center gap-x-2 text-sm text-muted">
        {(hasNamesake || status === 'STANDBY') && <span>NIS: {Siswa.nis || '-'}</span>}
        {status !== 'STANDBY' && (
          <>
            <Time {...props} />
            <span>{answeredCountOf(props.peserta)} Soal</span>
            <Conduct {...props} />
            {status !== 'IN_PROGRESS' && <Score {...props} />}
            <Signal {...props} />
          </>
        )}
      </div>
    </div>
  )
}
