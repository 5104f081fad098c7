// The cells of both grading sheets. Each listens to its own row alone.
import clsx from 'clsx'
import { Building2, Eraser } from 'lucide-react'
import type { ClipboardEvent, ComponentProps, ReactNode } from 'react'
import toast from 'react-hot-toast'

import { toastWarnings } from '@/core/toasts'
import { IconButton } from '@/ui/controls/AppButton'
import { cellsOf } from '@/ui/data/sheet'
import { SpreadsheetCellInput } from '@/ui/data/SpreadsheetCellInput'
import { useSpreadsheetNavigation } from '@/ui/data/useSpreadsheetNavigation'

import { readPaste, type NumberColumn, type NumberField } from './paste'
import PklSanggahBadge from './PklSanggahBadge'
import { NO_PARTNER, standingOf, type GradeKind, type NilaiPkl } from './rules'
import { isWrongScore, useEditedRow } from './state'
import type { GradeSheet } from './useGradeSheet'

type CellProps = { sheet: GradeSheet; row: NilaiPkl }

/** Draws something of a row with what has been typed into it. */
export const Edited = ({ sheet, row, show }: CellProps & { show: (row: NilaiPkl) => ReactNode }) =>
  show(useEditedRow(sheet.edits, row, sheet.scheme))

/**
 * `rows` are the lines drawn at present, a stretch of `sheet.rows`, which holds those of all
 * pages.
 */
type Block = {
  sheet: GradeSheet
  rows: NilaiPkl[]
  columns: readonly NumberColumn[]
  idPrefix: string
  isOpen: (row: NilaiPkl) => boolean
}

/** Columns of numbers that keys and pastes move through. Returns what draws one of their cells. */
export function useNumberCells({ sheet, rows, columns, idPrefix, isOpen }: Block) {
  // The cells below build their ids from this same prefix, then line and column, both counted from
  // 0. Change them together.
  const { handleKeyDown } = useSpreadsheetNavigation({ totalRows: rows.length, totalCols: columns.length, idPrefix })
  // Days are counted from 0, where a score may be absent.
  const valueOf = (field: NumberField, text: string) => (text ? Number(text) : field.endsWith('_pkl') ? 0 : null)

  function paste(event: ClipboardEvent, row: number, column: number) {
    const block = cellsOf(event.clipboardData.getData('text'))
    // A single value is left to the browser, whose own paste ends in the input's `onChange`.
    if (block.flat().length < 2) return
    event.preventDefault()
    // Read at the moment of pasting, not subscribed to, so typing in one row does not redraw the
    // whole block. Laid over the rows, it lets `readPaste` see scores that are typed but not yet
    // saved when it warns of blank cells.
    const typed = sheet.edits.store.getState()
    const asShown = (one: NilaiPkl) => ({ ...one, ...typed[one.siswa_pkl_id]?.edit })
    // `before` turns a line of this page into a place in the whole sheet: if the first row here is
    // the 21st, it is 20. There is a first row, since the paste came from one of its cells.
    const { edits, warnings } = readPaste(
      block,
      { row, column },
      { columns, rows: sheet.rows.map(asShown), before: sheet.rows.indexOf(rows[0]!) },
    )
    let refused = 0
    for (const { row: id, column: field, value } of edits) {
      const one = sheet.rows.find(({ siswa_pkl_id }) => siswa_pkl_id === id)
      // Checked for each target row, as a block may run over locked ones. Only whole numbers pass:
      // `85,00` has become `85` in `readPaste`, but `87,5` is refused and counted for the message
      // below.
      if (one && isOpen(one) && /^\d*$/.test(value)) sheet.edits.set([one], () => ({ [field]: valueOf(field, value) }))
      else refused += Number(!!value)
    }
    if (refused) toast.error(`${refused} sel tidak ditempel: bukan angka bulat atau terkunci.`)
    toastWarnings(warnings)
  }

  // `line` and `column` are places within `rows` and `columns`; a column outside that list would
  // fail here.
  return (row: NilaiPkl, line: number, column: number) => {
    const { field, title } = columns[column]!
    const isScore = !field.endsWith('_pkl')
    // `value` comes from the row with its edits, `row` is as it was read. Their difference marks
    // the cell as changed, and typing the old value again removes the mark.
    const draw = ({ [field]: value }: NilaiPkl) => {
      // A wrong score is marked, not dropped: `onChange` stores the number all the same. Days have
      // no such check.
      const isWrong = isScore && isWrongScore(value)
      return (
        <SpreadsheetCellInput
          id={`${idPrefix}-${line}-${column}`}
          aria-label={`${title} ${row.nama_siswa}`}
          aria-invalid={isWrong}
          title={isWrong ? 'Nilai harus di antara 0 dan 100' : undefined}
          className={value === row[field] ? undefined : 'changed'}
          max={isScore ? 100 : 999}
          maxLength={3}
          disabled={!isOpen(row)}
          value={value}
          onChange={(text) => sheet.edits.set([row], () => ({ [field]: valueOf(field, text) }))}
          onKeyDown={(event) => handleKeyDown(event, line, column)}
          onPaste={(event) => paste(event, line, column)}
        />
      )
    }
    return <Edited sheet={sheet} row={row} show={draw} />
  }
}

type TextProps = CellProps &
  ComponentProps<'input'> & {
    /**
     * `toGradeRow` gives these fields as texts, empty at the least, so the cell can trim them
     * without a check for null.
     */
    field: 'penanggung_jawab_nama' | 'instruktur_nama' | 'catatan_pkl' | 'catatan_sidang'
    /** Stands beside a text that is not empty. */
    beside?: (row: NilaiPkl) => ReactNode
  }

/**
 * The caller's input props are spread first, so they cannot replace the value or the change
 * handler that tie the cell to the edits. `beside` is given the edited row and so follows the
 * typing; it is left out for blanks and for a disabled cell.
 */
export function TextCell({ sheet, row, field, beside, disabled, placeholder, ...input }: TextProps) {
  const edited = useEditedRow(sheet.edits, row, sheet.scheme)
  const value = edited[field]
  return (
    <div className="flex items-center">
      <input
        {...input}
        autoComplete="off"
        disabled={disabled}
        readOnly={disabled}
        placeholder={disabled ? '-' : placeholder}
        className={clsx(
          'h-cell w-full min-w-0 truncate rounded-sm bg-transparent px-2 text-sm outline-offset-0 placeholder:text-faint',
          value !== row[field] && 'changed',
        )}
        value={value}
        onChange={({ target }) => sheet.edits.set([row], () => ({ [field]: target.value }))}
      />
      {!disabled && value.trim() && beside?.(edited)}
    </div>
  )
}

/**
 * Any other status gets the slate dot.
 */
const dots: Record<string, string> = { AKTIF: 'bg-green-solid', SELESAI: 'bg-blue-solid' }

export const StudentName = ({ row }: { row: NilaiPkl }) => (
  <span className="flex items-center gap-1.5">
    <span
      title={`Status PKL: ${row.status}`}
      className={`size-2 shrink-0 rounded-full ${dots[row.status] ?? 'bg-slate-solid'}`}
    />
    <span className="truncate font-medium" title={row.nama_siswa}>
      {row.nama_siswa}
    </span>
    <span className="shrink-0 text-xs text-muted">({row.nama_kelas || '-'})</span>
  </span>
)

/**
 * A row without a partner holds the `NO_PARTNER` dash, which the tooltip puts into words.
 */
export const PartnerName = ({ row: { mitra_nama } }: { row: NilaiPkl }) => (
  <span
    className="flex items-center gap-1 text-xs text-muted"
    title={mitra_nama === NO_PARTNER ? 'Belum ada tempat PKL' : mitra_nama}
  >
    <Building2 className="size-3 shrink-0" aria-hidden />
    <span className="truncate">{mitra_nama}</span>
  </span>
)

type KindProps = CellProps & { kind: GradeKind }

/**
 * Completeness is judged with what has been typed, so the badge can change before anything is
 * saved, while the claim itself comes from the row as read. Whoever may not grade this row has it
 * passed as complete, too.
 */
export const ClaimCell = ({ sheet, row, kind, onOpen }: KindProps & { onOpen: (row: NilaiPkl) => void }) => (
  <Edited
    sheet={sheet}
    row={row}
    show={(edited) => (
      <PklSanggahBadge
        score={row}
        isComplete={standingOf(edited, kind).isComplete || !sheet.rights[kind](row)}
        onOpen={onOpen}
      />
    )}
  />
)

/**
 * Yields `false`, which React draws as nothing, for a row that the user may not grade.
 */
export const ClearCell = ({ sheet, row, kind }: KindProps) =>
  sheet.rights[kind](row) && (
    <IconButton
      small
      icon={Eraser}
      label={`Kosongkan nilai ${row.nama_siswa}`}
      disabled={sheet.isBlocked}
      onClick={() => sheet.clear(kind, row)}
    />
  )
