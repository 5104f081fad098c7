/*
 * Draws a finished matrix as a table and reports presses on its gaps. All figures come ready in
 * `matrix`; the only state here is whether the wide layout with teachers' names is on, and it goes
 * down to heads and cells alike. A cell is a dash, a filled box or a reminder button, and pressing
 * the button hands the cell to `onNudge`. Sending and recording are the caller's work, and a new
 * `history` is what turns a red cell yellow.
 */
import { clsx } from 'clsx'
import { BellRing, Check, Grid3x3, Repeat } from 'lucide-react'
import { useState } from 'react'

import type { NudgeHistory } from '@/exams/rules'
import { formatNudgeRelativeTime } from '@/exams/state'
import { Checkbox } from '@/ui/controls/Checkbox'
import { Notice } from '@/ui/feedback/Feedback'
import { Progress } from '@/ui/feedback/Progress'

import { teacherOf, type ClassSubjectMatrixResult, type MatrixCell } from './rules'

/**
 * Passed through the table untouched to the cells, which are the only ones to use it.
 */
type Reminding = { history: NudgeHistory; onNudge: (cell: MatrixCell) => void }
type Props = Reminding & { matrix: ClassSubjectMatrixResult; actions: React.ReactNode }

/** Classes across, subjects down. A missing cell is the button that reminds its teacher. */
export function CbtClassSubjectMatrix({ matrix, actions, ...reminding }: Props) {
  // `cellMap` is keyed by subject id, underscore, class id. It needs an entry for each pair of a
  // listed subject and class, also where the subject is not taught, because `Cell` reads its
  // fields without a check.
  const { classes, subjects, cellMap } = matrix
  const [isWide, setWide] = useState(false)
  // Takes the place of the whole view, so the caller's `actions` are not shown either when there
  // are no classes.
  if (!classes.length) return <Notice icon={Grid3x3} title="Belum ada penugasan guru pada tingkat ini." />
  return (
    <section className="grid grid-cols-1 gap-3">
      <div className="flex flex-wrap items-center gap-x-4 gap-y-2">
        <p className="mr-auto">
          <b className="text-lg tabular-nums">{matrix.overallPercentage}%</b> terisi: {matrix.totalCellsCovered} dari{' '}
          {matrix.totalCellsRequired} slot
        </p>
        <Checkbox label="Tampilkan nama guru" checked={isWide} onChange={setWide} />
        {actions}
      </div>
      <div className="max-h-[75dvh] overflow-auto rounded-lg border border-line bg-surface">
        <table aria-label="Matriks kesiapan soal" className="w-full border-separate border-spacing-0 text-sm">
          <thead className="sticky top-0 z-2 bg-sunken">
            <tr>
              <th className="sticky left-0 border-b border-line bg-sunken p-2 text-left align-bottom">
                Mata Pelajaran
              </th>
              {classes.map((column) => (
                <ClassHead key={column.kelasId} {...column} isWide={isWide} />
              ))}
            </tr>
          </thead>
          <tbody>
            {subjects.map(({ mapelId, mapelName, covered, required }) => (
              <tr key={mapelId} className="*:border-b *:border-line">
                <th
                  scope="row"
                  className="sticky left-0 z-1 min-w-32 bg-surface p-2 text-left font-medium max-sm:max-w-36"
                >
                  {mapelName}
                  <span className="block text-xs font-normal text-muted">
                    {covered}/{required} rombel
                  </span>
                </th>
                {classes.map(({ kelasId }) => (
                  <td key={kelasId} className="p-0.5 text-center">
                    <Cell cell={cellMap[`${mapelId}_${kelasId}`]!} isWide={isWide} {...reminding} />
                  </td>
                ))}
              </tr>
            ))}
          </tbody>
        </table>
      </div>
      <p className="text-xs text-muted">
        Hijau: jumlah butir soal. Merah: belum ada soal, tekan untuk mengingatkan. Kuning: sudah diingatkan.
      </p>
    </section>
  )
}

/**
 * One column's entry from the matrix, spread into props, so a field added to the matrix classes
 * reaches the head by itself.
 */
type HeadProps = ClassSubjectMatrixResult['classes'][number] & { isWide: boolean }

function ClassHead({ kelasName, covered, required, percentage, isWide }: HeadProps) {
  // Full is green, begun is indigo, empty is red: 5 of 5 at 100% is green, 3 of 5 at 60% indigo,
  // and 0 of 5 red. The test for 100 comes first, as a full class has `covered` above zero too.
  const colour = percentage === 100 ? 'text-success-ink' : covered ? 'text-indigo-ink' : 'text-danger-ink'
  // The narrow head turns the name on its side to keep columns slim and leaves the full figures to
  // the tooltip. The wide one has room for them and a bar.
  return (
    <th
      scope="col"
      title={isWide ? kelasName : `${kelasName} (${covered}/${required} Mapel - ${percentage}%)`}
      className="border-b border-line p-1 align-bottom font-medium"
    >
      {isWide ? (
        <div className="mx-auto grid w-32 gap-1">
          <span className="truncate">{kelasName}</span>
          <span className={clsx('text-xs', colour)}>
            {covered}/{required} ({percentage}%)
          </span>
          <Progress value={percentage} aria-label={kelasName} />
        </div>
      ) : (
        <div className="grid justify-items-center text-xs">
          <span className="mb-1 rotate-180 whitespace-nowrap [writing-mode:vertical-rl]">{kelasName}</span>
          <b className={colour}>{percentage}%</b>
          <span className="font-normal text-muted">
            {covered}/{required}
          </span>
        </div>
      )}
    </th>
  )
}

/**
 * Shared by filled and missing cells, so that they keep one size and a row does not jump when a
 * gap is filled.
 */
const box = 'flex min-h-10 w-full min-w-10 flex-col items-center justify-center rounded-sm px-1 text-xs'

/**
 * The order of the checks matters: a pair that does not apply is a dash whatever else it holds,
 * then a bank makes the cell filled, and only what is left becomes a button.
 */
function Cell({ cell, isWide, history, onNudge }: Reminding & { cell: MatrixCell; isWide: boolean }) {
  const { bankSoal: bank, targetId = '' } = cell
  if (cell.status === 'NOT_APPLICABLE') return <span className="text-muted">–</span>
  // Having a bank is what makes the cell green; the number of questions is only displayed.
  if (bank) {
    const author = bank.Guru?.nama_guru || 'Guru Penyusun'
    return (
      <div
        title={`${bank.judul || bank.kode_bank} • ${author}`}
        className={clsx(box, 'bg-success-soft text-success-ink')}
      >
        <span className="flex items-center gap-0.5 font-semibold">
          <Check size={12} aria-hidden />
          {bank.jumlah_soal}
          {isWide && ' Soal'}
        </span>
        {isWide && <span className="max-w-30 truncate">{author}</span>}
      </div>
    )
  }
  // Reminders are looked up by the cell's target, so this one value decides colour, icon and
  // wording together: with a time the button is yellow and offers a repeat, without one it is red
  // with a bell.
  const sent = formatNudgeRelativeTime(history[targetId]?.sent_at)
  // Serves as tooltip and as accessible name, since the narrow button has nothing but an icon. It
  // names teacher, subject and class, and adds the time of the last reminder if there was one.
  const label = `Ingatkan ${teacherOf(cell)}: ${cell.mapelName}, ${cell.kelasName}${sent ? `. Di-WA (${sent})` : ''}`
  const Icon = sent ? Repeat : BellRing
  return (
    <button
      type="button"
      title={label}
      aria-label={label}
      className={clsx(box, sent ? 'bg-warning-soft text-warning-ink' : 'bg-danger-soft text-danger-ink')}
      onClick={() => onNudge(cell)}
    >
      <span className="flex items-center gap-1">
        <Icon size={14} aria-hidden />
        {isWide && (sent ?? 'Ingatkan')}
      </span>
      {isWide && <span className="max-w-30 truncate">{teacherOf(cell)}</span>}
    </button>
  )
}
