/*
 * Keeps one class's grade sheet, with typed texts lying over the stored rows and a search
 * narrowing what is shown. Pasting, filling and outside callers all change cells through the same
 * set function. Keyboard moves count in shown rows, whereas filling a column reaches the whole
 * class. A component that needs one cadet's value reads it through useRowValue, which listens to
 * that row alone.
 */
import { useCallback, useMemo, useSyncExternalStore, type ClipboardEvent, type KeyboardEvent } from 'react'
import toast from 'react-hot-toast'

import { mentions } from '@/core/search'
import { toastWarnings } from '@/core/toasts'
import { emptiedBy, scoreFault } from '@/grades/entry/rules'
import { cellsOf, useSheet } from '@/ui/data/sheet'

import {
  cellFault,
  GRID_COLUMNS,
  nextCell,
  readPaste,
  storedValue,
  workingValues,
  type GridColumn,
  type KetarunaanNilaiRow,
  type KetarunaanSkema,
  type Pillar,
} from './scores'

export const GRID_ID = 'ketarunaan-grid'

/**
 * Copied once outside the hook, so that each render hands the sheet the same array.
 */
const columns = [...GRID_COLUMNS]

type Setup = { rows: KetarunaanNilaiRow[]; skema: KetarunaanSkema; search?: string; isReadOnly: boolean }
type Field = HTMLInputElement | HTMLTextAreaElement
/**
 * The row is a siswa_id, not a position, so a change still finds its cadet when the search alters
 * the order of shown rows.
 */
export type Change = { row: string; column: GridColumn; value: string }

/** A class's grades, with what has been typed lying over what is stored. */
export function useCadetSheet({ rows, skema, search = '', isReadOnly }: Setup) {
  const byId = useMemo(() => new Map(rows.map((row) => [row.siswa_id, row])), [rows])
  const shown = rows.filter(({ nama_siswa, nis }) => mentions(search, `${nama_siswa} ${nis ?? ''}`))
  const ids = shown.map(({ siswa_id }) => siswa_id)
  const sheet = useSheet({
    rows: ids,
    columns,
    idPrefix: GRID_ID,
    faultOf: cellFault,
    // An id that is not among the rows yields undefined instead of an error.
    saved: (id, column) => (byId.has(id) ? storedValue(byId.get(id)!, column as GridColumn) : undefined),
  })
  const set = (changes: Change[]) => sheet.edits.set(changes, sheet.saved)
  const setAll = (column: GridColumn, value: string) =>
    set(rows.map(({ siswa_id }) => ({ row: siswa_id, column, value })))
  /** What was typed before a colleague locked the class is not what the locked sheet shows. */
  const typed = (id: string, column: GridColumn) => (isReadOnly ? undefined : sheet.edits.get(id, column))
  // An emptied cell stays empty, since only undefined falls back to the stored value. A stored 0
  // shows as 0, and a stored null as nothing.
  const textOf = (id: string, column: GridColumn) => typed(id, column) ?? String(sheet.saved(id, column) ?? '')

  function move(event: KeyboardEvent<Field>, place: [number, number]) {
    // The place and the row count both refer to the shown rows. Without a target the function
    // returns before preventDefault, so the caret still moves within the text and Tab can leave
    // the grid.
    const to = nextCell(event, event.currentTarget, place, ids.length)
    if (!to) return
    event.preventDefault()
    sheet.focusCell(...to)
    // With the whole description selected, the next left or right arrow leaves the cell at once
    // instead of walking through the text.
    if (document.activeElement instanceof HTMLTextAreaElement) document.activeElement.select()
  }

  function paste(event: ClipboardEvent<Field>, [top, left]: [number, number]) {
    if (isReadOnly) return void toast.error('Tidak dapat menempel nilai: Mode Hanya Baca aktif.')
    const block = cellsOf(event.clipboardData.getData('text/plain').replace(/\r\n?/g, '\n'))
    const { edits, height, width, warnings } = readPaste(block, { row: top, column: left }, rows, shown)
    // Returning before preventDefault lets the browser paste the text into the field as usual.
    if (!edits.length) return toastWarnings(warnings)
    event.preventDefault()
    const cadets = rows.map(({ siswa_id, nama_siswa: nama }) => ({ siswa_id, nama }))
    // The edits are applied through the callback given here; no other line of this function sets
    // them.
    const emptied = emptiedBy(
      edits,
      cadets,
      ({ row, column }) => textOf(row, column),
      () => set(edits),
    )
    toast.success(`Berhasil menempel ${height} baris × ${width} kolom dari Excel!`, { icon: '📋' })
    toastWarnings([...warnings, ...emptied])
  }

  function fill(pillar: Pillar) {
    const name = pillar.toUpperCase()
    // Null stands for both a read-only sheet and a cancelled prompt.
    const answer = isReadOnly ? null : prompt(`Isi nilai serentak untuk aspek ${name} (0 - 100):`, '80')
    if (answer === null) return
    // Only the leading whole number is used: 85.7 fills 85.
    const score = Number.parseInt(answer, 10)
    const fault = scoreFault(score)
    if (fault) return void toast.error(fault)
    setAll(pillar, String(score))
    toast.success(`Berhasil mengisi nilai ${name} = ${score} untuk ${rows.length} taruna.`)
  }

  return {
    rows,
    shown,
    cells: sheet,
    skema,
    isReadOnly,
    edits: sheet.edits,
    changes: sheet.changes,
    faults: sheet.faults,
    textOf,
    isChanged: (id: string, column: GridColumn) => typed(id, column) !== undefined,
    /** What a value outside the range was typed over still counts. */
    valuesOf: (row: KetarunaanNilaiRow) =>
      workingValues(row, (column) => {
        const text = typed(row.siswa_id, column)
        // An empty text skips the range check and counts as 0. With 80 stored, typing 120 still
        // counts 80.
        return text && cellFault(column, text) ? undefined : text
      }),
    set,
    setAll,
    move,
    paste,
    fill,
  }
}

export type CadetSheet = ReturnType<typeof useCadetSheet>

/** Something of one cadet, drawn again only when a key in that cadet's row changes it. */
export function useRowValue<Value extends string | number | boolean>(
  { edits }: CadetSheet,
  id: string,
  read: () => Value,
) {
  // A new subscribe function would make React subscribe again on each render, hence useCallback.
  // The snapshot is limited to primitives because React compares it by identity, and a fresh
  // object per read would never settle.
  return useSyncExternalStore(
    useCallback((listener: () => void) => edits.subscribe(listener, id), [edits, id]),
    read,
  )
}
