/*
 * Builds the table columns of a recap from its layout: what kind of recap it is, of which month,
 * and whether single days or only totals are shown. `recapColumns` writes down the possible
 * columns in screen order and drops those that the layout does not want. The cells for names, days
 * and exam standing are components of their own, exported so that they can be used outside the
 * table too. Names and the action button both lead to the layout's `onTrack`.
 */
import clsx from 'clsx'
import { ArrowUpRight } from 'lucide-react'

import {
  attendanceBand,
  attendanceLabels,
  attendanceLetters,
  attendancePercent,
  daysCounted,
  dayNumbersOf,
  type AttendanceRecapRow as Row,
  type CountedStatus,
} from '@/attendance/rules'
import { weekdayIndex } from '@/core/days'
import { bandBadge, LetterBox, Share, statusInk } from '@/pickers/AttendanceMarks'
import { AppButton } from '@/ui/controls/AppButton'
import type { TableColumn } from '@/ui/data/Table'
import { Badge } from '@/ui/feedback/Badge'

import { matrixOrder, totalsOrder, type RecapViewMode } from './rules'

/**
 * What decides the columns; the rows themselves only influence the width of the day columns.
 */
export type RecapLayout = {
  kind: 'class' | 'subject' | 'teacher' | 'collective'
  view: RecapViewMode
  /**
   * Written as YYYY-MM. It is read only when the view is the matrix.
   */
  bulan: string
  onTrack: (row: Row) => void
}

/**
 * The day is padded to make a full date: day 5 of 2026-11 is looked up as 2026-11-05. Index 6
 * stands for Sunday, the week being counted from Monday.
 */
export const daysOfRecap = (bulan: string) =>
  dayNumbersOf(bulan).map((day) => ({ day, isSunday: weekdayIndex(`${bulan}-${String(day).padStart(2, '0')}`) === 6 }))

function nameTip(kind: RecapLayout['kind'], name: string) {
  if (kind === 'collective') return `Klik untuk Buka Tracking Presensi: ${name}`
  const tip =
    kind === 'teacher'
      ? 'Klik untuk Melacak Matriks Presensi Multi-Channel Siswa'
      : 'Klik untuk Melacak Matriks Presensi & Aktivitas Siswa'
  return `${tip}: ${name}`
}

/** The columns of a recap on a wide screen. `before` counts the rows of earlier pages. */
export function recapColumns(layout: RecapLayout, before: number, rows: readonly Row[] = []): TableColumn<Row>[] {
  const { kind, view, bulan, onTrack } = layout
  const isMatrix = view === 'MATRIX'
  const isTeacher = kind === 'teacher'
  // Both the matrix and the collective recap head their counts with letters, and leave out the
  // green dot beside the days present.
  const isShort = isMatrix || kind === 'collective'
  const figure = { align: 'center', className: isMatrix ? 'px-1.5' : '' } as const
  // A teacher's summary shortens only the word for being late; the other labels stay whole.
  const countLabel = (status: CountedStatus) =>
    isShort ? attendanceLetters[status] : isTeacher && status === 'TERLAMBAT' ? 'Telat' : attendanceLabels[status]

  // A column that the layout lacks stands here as false and is filtered out at the end, which
  // keeps the order readable in one place. Keys that begin with an underscore name no field of the
  // row, so each such column must bring its own `render`. The running number goes on over the
  // pages: with 20 rows before, the first row here is number 21.
  const columns: (TableColumn<Row> | false)[] = [
    kind === 'collective' && { key: '_no', label: 'No', className: 'w-10', render: (_, __, i) => before + i + 1 },
    {
      key: 'nama_siswa',
      label: 'Nama Siswa',
      className: clsx('sticky left-0 bg-inherit', isMatrix && 'w-full max-w-0 min-w-44'),
      render: (name, row) => (
        <NameLink
          row={row}
          title={nameTip(kind, name)}
          onOpen={onTrack}
          className={isMatrix ? 'max-w-full' : 'max-w-80'}
        />
      ),
    },
    {
      key: 'nis',
      label: 'NIS',
      className: clsx('text-muted', isMatrix && 'px-1.5'),
      render: (nis) => nis || (kind === 'collective' ? '-' : '—'),
    },
    ...(isMatrix ? daysOfRecap(bulan) : []).map(({ day, isSunday }): TableColumn<Row> => ({
      key: `_day_${day}` as const,
      label: day,
      align: 'center',
      // A whole month stands beside the unfolded menu at 1366 px: days without lessons give way to the others.
      className: clsx(
        'px-0 text-2xs',
        rows.some(({ dailyMap }) => dailyMap[day]) ? 'min-w-5' : 'min-w-4',
        isSunday && 'bg-holiday',
      ),
      // Only a teacher's recap gives an empty Sunday a dot instead of a dash.
      render: (_: unknown, row: Row) => (
        <DayCell row={row} day={day} tip={isTeacher ? 'Pertemuan Tgl' : 'Tanggal'} isDotted={isTeacher && isSunday} />
      ),
    })),
    ...(isMatrix || isTeacher ? matrixOrder : totalsOrder).map((status): TableColumn<Row> => ({
      key: `_${status}` as const,
      label: countLabel(status),
      ...figure,
      // A zero is shown, but faintly, so that the counts above zero stand out in the colour of
      // their status.
      render: (_: unknown, row: Row) => (
        <span className={row[status] ? statusInk[status] : 'text-faint'}>
          {status === 'HADIR' && !isShort && (
            <span className="mr-1.5 inline-block size-1.5 rounded-full bg-green-solid align-middle" />
          )}
          {row[status]}
        </span>
      ),
    })),
    !(isMatrix && kind === 'class') && {
      key: '_percent',
      label: isShort ? '%' : '% Kehadiran',
      ...figure,
      render: (_, row) => <Share of={row} />,
    },
    isTeacher && {
      key: '_exam',
      label: isMatrix ? 'Syarat' : 'Status Ujian',
      ...figure,
      render: (_, row) => <ExamBadge row={row} />,
    },
    { key: 'total_poin', label: isShort ? 'POIN' : isTeacher ? 'Poin' : 'Total Poin', ...figure },
    {
      key: '_track',
      label: isMatrix && !isTeacher ? 'Lacak' : 'Aksi',
      ...figure,
      render: (_, row) => (
        <AppButton
          variant="ghost"
          size="xs"
          title="Buka Matriks Tracking Multi-Channel Siswa"
          onClick={() => onTrack(row)}
        >
          Lacak
        </AppButton>
      ),
    },
  ]
  // Takes out the false entries, which the table's column type does not allow.
  return columns.filter((column) => !!column)
}

type NameProps = {
  row: Row
  /** Its number in the list. */
  before?: string | false
  title?: string
  className?: string
  onOpen: (row: Row) => void
}

/**
 * A button and not a link, since opening is left to the caller, who gets the whole row and not
 * just its id.
 */
export const NameLink = ({ row, before, title, className, onOpen }: NameProps) => (
  <button
    type="button"
    title={title}
    className={clsx(
      'target flex items-center gap-1 text-left font-medium hover:text-work-ink hover:underline',
      className,
    )}
    onClick={() => onOpen(row)}
  >
    {before && <span className="font-normal text-muted">{before}</span>}
    <span className="lg:truncate">{row.nama_siswa}</span>
    <ArrowUpRight className="size-3 shrink-0 text-faint" aria-hidden />
  </button>
)

export function DayCell({ row, day, tip, isDotted }: { row: Row; day: number; tip: string; isDotted?: boolean }) {
  // The map is keyed by the day without a leading zero: day 5 is found under "5", not under "05".
  const letter = row.dailyMap[day]
  if (!letter) return <span className="text-faint">{isDotted ? '·' : '—'}</span>
  return <LetterBox letter={letter} title={`${tip} ${day}: ${letter}`} />
}

const examLabels = { good: 'Memenuhi', warning: 'Waspada', low: 'Kritis (<75%)' }

export function ExamBadge({ row }: { row: Row }) {
  // Without a counted day there is no share to judge, so the student gets no badge at all.
  if (!daysCounted(row)) return null
  const percent = attendancePercent(row)
  // Colour and wording come from the same percentage, so the two must keep to the same bands when
  // one of them is changed.
  return <Badge variant={bandBadge(percent)}>{examLabels[attendanceBand(percent)]}</Badge>
}
