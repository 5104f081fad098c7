/*
 * Shows a student's report grades as a table of subjects by semester and copies the same history
 * as a text message. The query's answer goes through `filled`, which feeds both the table and the
 * copy button. Colours and states come from flags in the answer, such as `has_red` and each
 * score's status; no grade is compared with the pass mark here.
 */
import { useQuery } from '@tanstack/react-query'
import clsx from 'clsx'
import { Copy, Inbox } from 'lucide-react'
import toast from 'react-hot-toast'

import { useJenjang } from '@/academic/state'
import { copyText } from '@/core/clipboard'
import { errorText } from '@/core/request'
import { shownKodeMapel } from '@/grades/rules'
import { AppButton } from '@/ui/controls/AppButton'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'
import { Badge } from '@/ui/feedback/Badge'
import { Notice, Reading } from '@/ui/feedback/Feedback'

import { remedialQueries } from './queries'
import {
  matrixMessage,
  type GradeMatrix,
  type MatrixSemesterColumn,
  type MatrixSubjectRow,
  type RemedialRadarRow,
} from './rules'

type Props = { student: RemedialRadarRow; onClose: () => void }

/** One student's report values over all semesters, with those below the pass mark in red. */
export default function StudentMultiSemesterMatrixModal({ student, onClose }: Props) {
  const matrix = useQuery(remedialQueries.matrix(student.siswa_id))
  const { jenjang } = useJenjang()
  // Undefined while there is no answer and also when the answer has no subjects, so one test
  // covers both for the table and the button.
  const filled = matrix.data?.rows.length ? matrix.data : undefined
  // The message is built at the click from the history passed in, and the toast waits for the
  // copying to settle either way.
  const copyHistory = (history: GradeMatrix) =>
    copyText(matrixMessage(history, student, jenjang)).then(
      () => toast.success('Pola riwayat nilai siswa berhasil disalin ke clipboard!'),
      (error: unknown) => toast.error(errorText(error)),
    )
  // One of three bodies shows: the table, the reading state while there is no data, or the notice
  // when the answer lists no subjects. Copying stays disabled in the last two.
  return (
    <Modal
      title={`Riwayat Nilai ${student.nama_siswa}`}
      description={`NIS: ${student.nis || '-'} · ${student.nama_kelas} · ${jenjang}`}
      size="6xl"
      onClose={onClose}
    >
      {filled && <Matrix {...filled} kkm={student.kkm} />}
      {!matrix.data && <Reading query={matrix} name="Riwayat nilai" />}
      {matrix.data && !filled && <Notice icon={Inbox} title="Belum ada mata pelajaran tercatat" />}
      <ModalFooter>
        <AppButton variant="outline" onClick={onClose}>
          Tutup
        </AppButton>
        <AppButton disabled={!filled} onClick={() => filled && void copyHistory(filled)}>
          <Copy aria-hidden /> Salin Riwayat
        </AppButton>
      </ModalFooter>
    </Modal>
  )
}

/**
 * The header and every row walk the same `columns` in the same order, which keeps each grade under
 * its semester. `kkm` is the value from the student's radar row and is only displayed.
 */
const Matrix = ({ kkm, columns, rows }: GradeMatrix & { kkm: number }) => (
  <div className="overflow-x-auto rounded-md border">
    <table className="w-full text-center text-sm [&_:is(td,th)]:px-2 [&_:is(td,th)]:py-1.5">
      <thead className="bg-sunken whitespace-nowrap text-muted [&_th]:font-medium">
        <tr>
          <th>No</th>
          <th className="text-left">Mata Pelajaran</th>
          <th>KKM</th>
          {columns.map(({ index, label, sublabel, is_current }) => (
            <th key={index} className={clsx(is_current && 'bg-pick-soft')}>
              {label}
              <div className="text-2xs">{sublabel}</div>
            </th>
          ))}
          <th>Rata-rata</th>
          <th className="text-left">Status</th>
        </tr>
      </thead>
      <tbody className="divide-y">
        {rows.map((row, place) => (
          <tr key={row.mapel_id} className={clsx(row.has_red && 'bg-danger-tint')}>
            <td className="text-muted">{place + 1}</td>
            <td className="min-w-44 text-left">
              <div className="font-medium">{row.nama_mapel}</div>
              {row.kode_mapel && <div className="text-xs text-muted">{shownKodeMapel(row.kode_mapel)}</div>}
            </td>
            <td className="text-muted">{kkm}</td>
            {columns.map((column) => (
              <td key={column.index} className={clsx(column.is_current && 'bg-pick-soft')}>
                <SemesterValue row={row} column={column} kkm={kkm} />
              </td>
            ))}
            <td className="font-semibold">{row.rata_rata ?? '-'}</td>
            <td className="text-left">
              <RowState row={row} />
            </td>
          </tr>
        ))}
      </tbody>
    </table>
  </div>
)

/**
 * A grade comes first, whatever the column's flags say; only a cell without one goes on to tell
 * future, current and past semesters apart.
 */
function SemesterValue({ row, column, kkm }: { row: MatrixSubjectRow; column: MatrixSemesterColumn; kkm: number }) {
  // A semester may have no entry at all; the empty object then leads to null, just like an entry
  // without a grade. A grade of 0 still counts as one.
  const { nilai = null, status } = row.scores[column.index] ?? {}
  if (nilai !== null) {
    // For a 68 in Matematika the hover text starts with the subject, goes on with the column's
    // label and sublabel, and ends in ": 68", before the pass or fail mark is added.
    const title = `${row.nama_mapel} ${column.label} (${column.sublabel}): ${nilai}`
    if (status !== 'red') return <span title={`${title} [TUNTAS]`}>{nilai}</span>
    return (
      <Badge variant="danger" className="border border-danger-line font-bold" title={`${title} [DIBAWAH KKM ${kkm}]`}>
        {nilai}
      </Badge>
    )
  }
  // Tested before the current semester, so a column flagged as both would show the faint dash.
  if (column.is_future) return <span className="text-faint">-</span>
  return column.is_current ? (
    <span title="Semester aktif belum dinilai">Berjalan</span>
  ) : (
    <span title="Belum ada catatan nilai">-</span>
  )
}

/**
 * Red semesters outweigh all else: with `red_semesters` of 1 and 3 the badge reads "Merah S1, S3".
 * A subject without red counts as consistently passed only if it has scores; otherwise it is not
 * graded yet.
 */
function RowState({ row }: { row: MatrixSubjectRow }) {
  if (row.has_red)
    return <Badge variant="danger">Merah {row.red_semesters.map((number) => `S${number}`).join(', ')}</Badge>
  return row.has_scores ? <Badge variant="success">Tuntas Konsisten</Badge> : <Badge>Belum Dinilai</Badge>
}
