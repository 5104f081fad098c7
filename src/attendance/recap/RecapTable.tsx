/*
 * Shows the students of an attendance recap in the form that fits the screen and the chosen view.
 * On a phone, a matrix with rows becomes a narrow scrolling table of all students; otherwise
 * `Table` gets one page of rows and a card renderer. The parent loads the rows and the paging is
 * done here on the full list. `kind` and `view` travel along with the layout: they set the page
 * size, the order of the counts on a card, and what opening a name does.
 */
import type { UseQueryResult } from '@tanstack/react-query'
import clsx from 'clsx'
import { useNavigate } from 'react-router'

import {
  attendanceBand,
  attendanceLetters,
  attendancePercent,
  attendanceShare,
  type AttendanceRecapRow as Row,
  type CountedStatus,
} from '@/attendance/rules'
import { useIsMobile } from '@/core/breakpoints'
import { pageOf } from '@/core/records'
import { LetterLegend, letterLook, Share, statusInk } from '@/pickers/AttendanceMarks'
import { Table } from '@/ui/data/Table'
import { useListFilter } from '@/ui/data/useListFilter'

import { DayCell, daysOfRecap, ExamBadge, NameLink, recapColumns, type RecapLayout } from './columns'
import { matrixOrder, totalsOrder } from './rules'

type Props = RecapLayout & {
  /**
   * Tells how the request stands. The rows come separately, so that a parent can pass an empty
   * list while nothing is chosen yet.
   */
  query: Pick<UseQueryResult, 'isError' | 'error' | 'isFetching' | 'refetch'>
  /** None while the query has not answered. */
  rows: Row[] | undefined
  emptyMessage: string
}

/** The students of a recap, page by page: as a table, and as cards or a narrow matrix on phones. */
export function RecapTable({ query, rows, emptyMessage, ...layout }: Props) {
  // Recaps of a subject or a teacher show 50 students a page, the others 10.
  const isOfSubject = layout.kind === 'subject' || layout.kind === 'teacher'
  const { filter, paging } = useListFilter({}, isOfSubject ? 50 : 10)
  const isMobile = useIsMobile()
  // Stays undefined as long as `rows` is. Numbers run on over the pages: on page 3 with 10 a page,
  // the columns start after (3 - 1) * 10 = 20, while a card looks up its place in the full list.
  const page = rows && pageOf<Row>(filter)(rows)
  // An empty matrix does not count as one, so a phone then gets `Table` as well, which is handed
  // the empty message.
  const isMatrix = layout.view === 'MATRIX' && !!rows?.length
  return (
    <>
      {isMobile && <h2 className="sr-only">Daftar Rekap Siswa</h2>}
      {isMobile && isMatrix ? (
        <NarrowMatrix rows={rows} {...layout} />
      ) : (
        <Table
          name="Rekap presensi"
          compact
          data={{ ...query, data: page }}
          columns={recapColumns(layout, ((page?.page ?? 1) - 1) * filter.limit, rows)}
          rowKey={(row, index) => row.siswa_id || String(index)}
          card={(row) => <RecapCard row={row} number={rows!.indexOf(row) + 1} {...layout} />}
          emptyMessage={emptyMessage}
          {...paging}
        />
      )}
      {isMatrix && <LetterLegend />}
    </>
  )
}

/**
 * Used for class recaps; the other kinds take their order from the rules.
 */
const cardOrder: CountedStatus[] = ['HADIR', 'TERLAMBAT', 'SAKIT', 'IZIN', 'ALPA']

/**
 * A name leads to the student's profile in a class recap and to the tracking in the other kinds. A
 * good share is shown in muted text; any other is drawn by `Share`, and in a teacher's recap with
 * the exam badge beside it.
 */
function RecapCard({ row, number, kind, onTrack }: RecapLayout & { row: Row; number: number }) {
  const navigate = useNavigate()
  const isGood = attendanceBand(attendancePercent(row)) === 'good'
  const isCollective = kind === 'collective'
  // Does nothing for a row without a student's id. The id is encoded because it becomes part of
  // the path.
  const openProfile = () =>
    row.siswa_id &&
    void navigate(`/academic/siswa/${encodeURIComponent(row.siswa_id)}`, { state: { isFromList: true } })
  const order = { class: cardOrder, teacher: matrixOrder, subject: totalsOrder, collective: totalsOrder }[kind]
  return (
    <div className="grid grid-cols-[minmax(0,1fr)_auto] items-center gap-x-2">
      <NameLink
        row={row}
        before={isCollective && `${number}.`}
        title={isCollective ? 'Detail Tracking Siswa' : undefined}
        className="max-w-full"
        onOpen={kind === 'class' ? openProfile : onTrack}
      />
      <span className="flex items-center justify-end gap-1 text-sm">
        {kind === 'teacher' && !isGood && <ExamBadge row={row} />}
        {isGood ? <span className="text-muted">{attendanceShare(row)}</span> : <Share of={row} />}
      </span>
      <p className="text-sm text-muted">
        NIS: {row.nis || '-'} <span aria-hidden>• {row.total_poin} poin</span>
      </p>
      {/* All is read out; what catches the eye is who was missing, and how often. */}
      <dl className="flex justify-end gap-1 text-xs">
        {order.map((status) => {
          // With HADIR 18, SAKIT 2 and ALPA 0 the eye sees just the 2; the other counts stay in
          // the markup for screen readers.
          const isMissed = status !== 'HADIR' && row[status] > 0
          const look = clsx('flex gap-1 rounded-sm px-1.5', letterLook(attendanceLetters[status]))
          return (
            <div key={status} className={isMissed ? look : 'sr-only'}>
              <dt>{attendanceLetters[status]}</dt>
              <dd>{row[status]}</dd>
            </div>
          )
        })}
        <div className="sr-only">
          <dt>{isCollective ? 'POIN' : 'Total Poin'}</dt>
          <dd>{row.total_poin}</dd>
        </div>
      </dl>
    </div>
  )
}

/** Opens the month at its last day, which is asked for most. */
const showLatest = (box: HTMLElement | null) => {
  // The header cell of the last shown day carries `data-last`. If no day is shown there is none,
  // and the table stays at its left edge.
  const last = box?.querySelector<HTMLElement>('[data-last]')
  // Brings the right edge of that cell to the right edge of the box: 900 + 28 - 360 scrolls to
  // 568. A negative result is taken as 0 by the browser. The function stands outside the component
  // because React calls a ref again when its identity changes, which would undo the user's own
  // scrolling at each render.
  if (box && last) box.scrollLeft = last.offsetLeft + last.offsetWidth - box.clientWidth
}

/** Only the days on which there was something to record. */
function NarrowMatrix({ rows, bulan, onTrack }: RecapLayout & { rows: Row[] }) {
  // One entry in any row keeps a day. If nobody has one for the 17th, that column is left out;
  // with no entries at all the totals alone remain.
  const days = daysOfRecap(bulan).filter(({ day }) => rows.some(({ dailyMap }) => dailyMap[day]))
  return (
    <div ref={showLatest} className="max-h-[70dvh] overflow-auto">
      <table className="text-center text-sm">
        <thead className="sticky top-0 z-10 bg-sunken text-2xs text-muted">
          <tr className="h-8 *:min-w-7">
            <th className="sticky left-0 bg-sunken pl-gutter text-left">Nama Siswa</th>
            {days.map(({ day, isSunday }) => (
              <th
                key={day}
                data-last={day === days.at(-1)?.day || undefined}
                className={clsx(isSunday && 'bg-holiday')}
              >
                {day}
              </th>
            ))}
            {[...matrixOrder.map((status) => attendanceLetters[status]), '%', 'POIN'].map((head) => (
              <th key={head}>{head}</th>
            ))}
          </tr>
        </thead>
        <tbody className="divide-y">
          {rows.map((row) => (
            <tr key={row.siswa_id}>
              <td className="sticky left-0 bg-surface py-1 pr-1 pl-gutter text-left">
                <NameLink
                  row={row}
                  title={`Lacak presensi multi-channel: ${row.nama_siswa}`}
                  className="max-w-32"
                  onOpen={onTrack}
                />
                <span className="text-2xs text-muted">{row.nis || '-'}</span>
              </td>
              {days.map(({ day, isSunday }) => (
                <td key={day} className={clsx(isSunday && 'bg-holiday')}>
                  <DayCell row={row} day={day} tip="Tgl" isDotted={isSunday} />
                </td>
              ))}
              {matrixOrder.map((status) => (
                <td key={status} className={statusInk[status]}>
                  {row[status]}
                </td>
              ))}
              <td className="px-1">
                <Share of={row} />
              </td>
              <td className="px-2">{row.total_poin}</td>
            </tr>
          ))}
        </tbody>
      </table>
    </div>
  )
}
