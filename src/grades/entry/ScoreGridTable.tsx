/*
 * Draws the grade sheet of a class as a spreadsheet whose columns depend on the entry mode. The
 * sheet object owns the rows, edits and handlers; the code here turns them into columns and passes
 * typing, key presses and pastes back with a row and column number. Each cell subscribes to the
 * edits of its own student and reads one value from the current row, so typing need not redraw the
 * whole grid. Calculated cells read the same edits and follow the scores as they are typed.
 */
import clsx from 'clsx'
import { useCallback, useMemo, useSyncExternalStore, type ReactNode } from 'react'

import { formatDecimal } from '@/core/format'
import { formativeMean, SUMATIF_SLOTS, type NilaiRapor, type Score } from '@/grades/rules'
import { SheetSaveBar } from '@/ui/data/sheet'
import { SpreadsheetCellInput } from '@/ui/data/SpreadsheetCellInput'
import { SpreadsheetGridTable, type SpreadsheetColumn } from '@/ui/data/SpreadsheetGridTable'

import { finalOf, GRID_FIELDS, hasSlotScores, scoreBand, type GridField } from './rules'
import type { NilaiSheet } from './useInputNilaiSheet'

/** The sheet's cells. A key redraws only the row that it is typed into. */
export function ScoreGridTable({ sheet }: { sheet: NilaiSheet }) {
  // Columns are rebuilt only when the sheet object changes. They hold no typed values, which the
  // cells fetch through their own subscriptions.
  const columns = useMemo(() => columnsOf(sheet), [sheet])
  const footer = !sheet.isReadOnly && sheet.rows.length > 0 && (
    <>
      <SheetSaveBar sheet={sheet.grid} onSave={sheet.handleSaveSubmit} refresh={sheet.refresh} />
      {sheet.saveSuccessMsg && <p className="text-sm text-success-ink">{sheet.saveSuccessMsg}</p>}
    </>
  )
  return (
    <SpreadsheetGridTable
      data={sheet.rows}
      columns={columns}
      rowKey={({ siswa_id }) => siswa_id}
      enableFullscreen={false}
      emptyMessage="Belum ada siswa di kelas ini pada periode yang dipilih."
      footerActions={footer}
      className="rounded-none! border-0! shadow-none!"
    />
  )
}

type Column = SpreadsheetColumn<NilaiRapor>

function columnsOf(sheet: NilaiSheet): Column[] {
  // Makes an editable column. The field doubles as the column key, and the description gets room
  // for sentences while scores stay narrow.
  const input = (field: GridField, header: ReactNode, title: string): Column => ({
    key: field,
    header,
    ...(field === 'deskripsi_cp' ? { minWidth: 240 } : { width: 62, align: 'center' }),
    renderCell: (row, index) => <GradeCell sheet={sheet} stored={row} rowIndex={index} field={field} title={title} />,
  })
  // Makes a column that is only calculated, with no input and no place in keyboard movement or
  // pasting.
  const derived = (key: 'mean' | 'final', header: string): Column => ({
    key,
    header,
    width: 62,
    align: 'center',
    renderCell: (row) => <DerivedCell sheet={sheet} stored={row} shows={key} />,
  })
  const student: Column = {
    key: 'nama',
    header: 'Nama Siswa',
    freeze: 'left',
    freezeOffset: 0,
    width: 290,
    maxWidth: 290,
    minWidth: 140,
    renderCell: ({ nama, nis }, index) => (
      <div title={`${nama} (${nis})`} className="flex items-baseline gap-2">
        <span className="w-5 shrink-0 text-right text-muted">{index + 1}</span>
        <span className="grow font-medium max-lg:line-clamp-2 max-lg:leading-tight lg:truncate lg:text-base">
          {nama}
        </span>
        <span className="text-xs text-muted max-lg:hidden">{nis}</span>
      </div>
    ),
  }
  // The bulk actions sit in the header and appear only while the sheet can be edited.
  const text = (title: string) =>
    input(
      'deskripsi_cp',
      <>
        {title} {!sheet.isReadOnly && <CompetenceActions sheet={sheet} />}
      </>,
      title,
    )
  if (sheet.entryMode === 'kategori') return [student, input('nilai', 'NILAI', 'Nilai'), text('Deskripsi Rapor')]
  const slots = SUMATIF_SLOTS.map(({ key, short, title, meaning }) =>
    input(key, <span title={`${title}: ${meaning}`}>{short}</span>, title),
  )
  // The mean stands after the first four slots and the final score after the fifth. This relies on
  // SUMATIF_SLOTS having at least five entries in that order; a sixth would not be drawn.
  return [
    student,
    ...slots.slice(0, 4),
    derived('mean', 'RATA2'),
    slots[4]!,
    derived('final', 'RAPOR'),
    text('Capaian Kompetensi (CP)'),
  ]
}

/**
 * Both actions work on the whole class. The text to copy is that of the first row, read at the
 * moment of the click, so what was just typed there is included; without rows it is an empty
 * string.
 */
function CompetenceActions({ sheet }: { sheet: NilaiSheet }) {
  const link = 'target font-semibold text-work-ink hover:underline'
  return (
    <div className="flex gap-3">
      <button
        type="button"
        className={link}
        onClick={() => void sheet.handleCopyCpToAll(sheet.getScores()[0]?.deskripsi_cp ?? '')}
      >
        Salin ke semua
      </button>
      <button type="button" className={link} onClick={() => void sheet.handleClearCpAll()}>
        Kosongkan
      </button>
    </div>
  )
}

const bands = {
  neutral: '',
  below: 'font-bold text-danger-ink',
  meets: 'font-bold text-ink',
  good: 'font-bold text-success-ink',
}
const getScoreInputStyle = (value: Score, passMark: number) => bands[scoreBand(value, passMark)]

type CellProps = { sheet: NilaiSheet; stored: NilaiRapor }

/** Something of a row as it stands now. Its cell is drawn again only when that changes. */
function useOfRow<Value>({ sheet, stored }: CellProps, read: (row: NilaiRapor) => Value) {
  // The subscription names one student. The callback is memoized because useSyncExternalStore
  // subscribes anew whenever it receives a different function.
  const { edits } = sheet.grid
  const subscribe = useCallback((listener: () => void) => edits.subscribe(listener, stored.siswa_id), [edits, stored])
  // React compares successive results of read by identity, so read must return a plain value. A
  // new object on each call would look like an endless change.
  return useSyncExternalStore(subscribe, () => read(sheet.current(stored)))
}

function GradeCell({
  rowIndex,
  field,
  title,
  ...props
}: CellProps & { rowIndex: number; field: GridField; title: string }) {
  const { sheet, stored } = props
  // In the single-score column a student who has slot scores gets the calculated final score, and
  // the cell is locked so that it cannot contradict them.
  const isDerived = field === 'nilai' && hasSlotScores(sheet.current(stored))
  const { edits, faultOf } = sheet.grid
  // The raw edit comes first, so the input shows exactly what was typed, even when it is not yet a
  // valid number.
  const value = useOfRow(props, (row) =>
    isDerived ? finalOf(row, stored) : (edits.get(stored.siswa_id, field) ?? row[field]),
  )
  // This number goes into the element id, the key handler and the paste handler, and all must mean
  // the same column. It is the position in GRID_FIELDS for the current mode, not among the drawn
  // columns, where the name comes first.
  const column = GRID_FIELDS[sheet.entryMode].indexOf(field)
  const isText = field === 'deskripsi_cp'
  // A calculated cell is compared with what the stored scores would give, not with the stored
  // field, so it is marked only when an edit moves the result.
  const before = isDerived ? finalOf(stored, stored) : stored[field]
  // Compared as text: a typed 80 equals the stored number 80, and null, undefined and an empty
  // string are all the same blank. Typing 80.0 over 80 does count as changed.
  const isChanged = String(value ?? '') !== String(before ?? '')
  return (
    <SpreadsheetCellInput
      id={`input-grid-${rowIndex}-${column}`}
      aria-label={`${title} ${stored.nama}`}
      title={isDerived ? 'Dihitung dari skor sumatif' : undefined}
      kind={isText ? 'text' : 'decimal'}
      placeholder=""
      value={value}
      fault={faultOf?.(field, String(value ?? ''))}
      saved={stored[field]}
      readOnly={sheet.isReadOnly || isDerived}
      className={clsx(!isText && getScoreInputStyle(value, sheet.kkmThreshold), isChanged && 'changed')}
      onChange={(typed) => sheet.handleScoreChange(rowIndex, field, typed)}
      onKeyDown={(event) => {
        // A locked input takes no key and says nothing.
        const isTyping = event.key.length === 1 && !event.ctrlKey && !event.metaKey
        // The key is passed on as if typed, so the sheet can respond. Only single characters
        // count: Enter has a longer name, and Ctrl or Cmd combinations such as copying are left
        // out.
        if (sheet.isReadOnly && isTyping) sheet.handleScoreChange(rowIndex, field, event.key)
        sheet.handleKeyDownGrid(event, rowIndex, column)
      }}
      onPaste={(event) => {
        const text = event.clipboardData.getData('text')
        // A few words go into the sentence, where the caret is.
        if (isText && !sheet.isReadOnly && !/[\t\n]/.test(text)) return
        // The paste starts at this cell. The browser's own paste is stopped only if the sheet took
        // the text, so a refused one still behaves normally.
        if (sheet.handleBulkPaste(rowIndex, column, text)) event.preventDefault()
      }}
    />
  )
}

function DerivedCell({ shows, ...props }: CellProps & { shows: 'mean' | 'final' }) {
  const value = useOfRow(props, (row) => (shows === 'mean' ? formativeMean(row) : finalOf(row, props.stored)))
  // Tested against undefined and null rather than for truth, so a mean of 0 is still printed.
  if (shows === 'mean')
    return <span className="text-muted">{value === undefined || value === null ? null : formatDecimal(value)}</span>
  return <span className={getScoreInputStyle(value, props.sheet.kkmThreshold)}>{value}</span>
}
