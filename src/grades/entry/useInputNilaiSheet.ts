/*
 * Keeps what is typed into one grade sheet apart from the rows last read, and joins the two when a
 * value is needed. Typing, pasting, copying descriptions and taking over compared rows all end in
 * `edit`, which writes to `grid.edits` but holds back final values that are derived from slot
 * scores. `current` lays those edits over a stored row, and saving, comparing and the checks
 * before overwriting read through it. A save therefore sends complete rows, not just the changed
 * cells.
 */
import { useMemo, useState, type KeyboardEvent } from 'react'
import toast from 'react-hot-toast'

import { readAnew } from '@/core/cache'
import { toastWarning, toastWarnings } from '@/core/toasts'
import { raporQueries } from '@/grades/queries'
import { type NilaiRapor, type SheetKey } from '@/grades/rules'
import { cellsOf, useSheet } from '@/ui/data/sheet'
import { useConfirm } from '@/ui/dialog/Confirm'

import {
  finalOf,
  emptiedBy,
  GRID_FIELDS,
  hasSlotScores,
  isWrittenForEach,
  placeBlock,
  replaceTexts,
  scoreFault,
  withEdits,
  type CellEdit,
  type EntryMode,
  type GridField,
} from './rules'
import { usePassMark } from './state'
import { useSaveSheet } from './writes'

type Setup = {
  sheetKey: SheetKey
  /** The school's pass mark for the subject. */
  kkm?: number | null
  /** As last read. What is typed lies over them, so that a later read discards none of it. */
  rows: NilaiRapor[]
  entryMode: EntryMode
  isReadOnly: boolean
  /**
   * Replaces the standard text when a save is refused; typing and pasting have their own.
   */
  readOnlyReason?: string
}

export type NilaiSheet = ReturnType<typeof useInputNilaiSheet>

const readOnlyMode = 'Anda berada dalam Mode Hanya Baca (Read-Only).'

/**
 * The description is free text; the other columns have to pass as a score.
 */
const faultOf = (column: string, value: string) => (column === 'deskripsi_cp' ? undefined : scoreFault(value))

/** The working state of one sheet. Its component has the sheet as its `key`, so that no typing reaches another. */
export function useInputNilaiSheet({ sheetKey, kkm, rows, entryMode, isReadOnly, readOnlyReason }: Setup) {
  // A Map keeps insertion order, so a grid row number and the same place in `rows` mean the same
  // student, provided no `siswa_id` occurs twice.
  const byId = useMemo(() => new Map(rows.map((row) => [row.siswa_id, row])), [rows])
  const ids = useMemo(() => [...byId.keys()], [byId])
  const fields = GRID_FIELDS[entryMode]
  const grid = useSheet({
    rows: ids,
    columns: fields,
    saved: (row, column) => byId.get(row)?.[column as GridField],
    faultOf,
    idPrefix: 'input-grid',
  })
  const save = useSaveSheet()
  const confirm = useConfirm()
  const [saveSuccessMsg, setSaveSuccessMsg] = useState<string | null>(null)

  /** What a value outside the range was typed over still counts. */
  const current = (row: NilaiRapor) =>
    withEdits(row, (field) => {
      const typed = grid.edits.get(row.siswa_id, field)
      // An emptied cell is '' and skips the check, so it counts as cleared; undefined means that
      // nothing was typed. With 80 stored, a faulty text gives undefined and the 80 stands.
      return typed && faultOf(field, typed) ? undefined : typed
    })
  const getScores = () => rows.map(current)

  function edit(cells: CellEdit[]) {
    // Judged by the row as it stands before this batch, so slot scores arriving in the same paste
    // do not count yet.
    const isDerived = ({ row, column }: CellEdit) => column === 'nilai' && hasSlotScores(current(byId.get(row)!))
    const shown = ({ row }: CellEdit) => {
      const stored = byId.get(row)!
      return String(finalOf(current(stored), stored) ?? '')
    }
    // A derived value that comes back unchanged, as when a copied block is pasted again, is
    // dropped without a warning. The comparison is by text: where 78 is shown, "78" passes
    // silently and "78.0" is counted as refused.
    const refused = cells.filter((cell) => isDerived(cell) && cell.value !== shown(cell))
    if (refused.length) toastWarning(`${refused.length} nilai tidak diubah: nilainya dihitung dari skor sumatif.`)
    grid.edits.set(
      cells.filter((cell) => !isDerived(cell)),
      grid.saved,
    )
    // The message speaks of a fully saved sheet, so it goes as soon as anything is entered.
    setSaveSuccessMsg(null)
  }

  function handleScoreChange(rowIndex: number, column: GridField, value: string) {
    const row = ids[rowIndex]
    // The fixed id makes repeated key presses renew one toast instead of piling up new ones.
    if (isReadOnly) toast.error(`Tidak dapat mengubah nilai: ${readOnlyMode}`, { id: 'read-only' })
    else if (row) edit([{ row, column, value }])
  }

  /** Whether anything was pasted. */
  function handleBulkPaste(row: number, column: number, text: string) {
    if (isReadOnly) {
      toast.error(`Tidak dapat menempel nilai: ${readOnlyMode}`)
      return false
    }
    // Line ends of either kind, CRLF or a lone CR, become \n before the text is split into cells.
    const block = cellsOf(text.replace(/\r\n?/g, '\n'))
    const { edits, height, width, warnings } = placeBlock(block, { row, column }, rows, entryMode)
    if (!height) {
      toastWarnings(warnings)
      return false
    }
    const valueOf = (cell: CellEdit) => current(byId.get(cell.row)!)[cell.column as GridField]
    // The edit is handed over as a callback; nothing else in this handler applies the pasted
    // cells.
    const emptied = emptiedBy(edits, rows, valueOf, () => edit(edits))
    toast.success(`Berhasil menempel ${height} baris × ${width} kolom dari Excel!`, { icon: '📋' })
    toastWarnings([...warnings, ...emptied])
    return true
  }

  /** Asks first where students have texts of their own: they may be an evening's work. */
  async function setAllCp(value: string) {
    // The first row is left out of the question because its text is the one being copied, but the
    // edit below covers it too.
    const others = getScores().slice(1)
    if (isWrittenForEach(others.map((row) => row.deskripsi_cp)) && !(await confirm(replaceTexts))) return false
    edit(ids.map((row) => ({ row, column: 'deskripsi_cp', value })))
    return true
  }

  async function handleCopyCpToAll(text: string) {
    if (isReadOnly) return
    // Copying a blank text would empty every description, which has its own command.
    if (!text.trim()) return void toastWarning('Teks Capaian Kompetensi (CP) baris pertama masih kosong.')
    if (await setAllCp(text)) toast.success('Berhasil menyalin Capaian Kompetensi ke seluruh siswa!')
  }

  async function handleClearCpAll() {
    if (!isReadOnly && (await setAllCp(''))) toast('Seluruh Capaian Kompetensi (CP) telah dikosongkan.')
  }

  /** Takes over the rows that the comparison hands back. */
  function setScores(next: NilaiRapor[]) {
    // Values are compared as text, so 80 equals "80" and null equals "". In category mode the text
    // is taken from `deskripsi`, while its cell remains `deskripsi_cp`.
    const valueOf = (row: NilaiRapor, column: GridField) =>
      String((column === 'deskripsi_cp' && entryMode === 'kategori' ? row.deskripsi : row[column]) ?? '')
    // Equal cells are left out so that they do not become edits, and students who are not in this
    // sheet are skipped.
    const changed = next.flatMap((row) => {
      const stored = byId.get(row.siswa_id)
      const differing = stored
        ? fields.filter((column) => valueOf(row, column) !== valueOf(current(stored), column))
        : []
      return differing.map((column) => ({ row: row.siswa_id, column, value: valueOf(row, column) }))
    })
    edit(changed)
  }

  /** Beyond what every sheet does: Shift+Enter goes up, and a cell that is selected whole is left sideways at once. */
  function handleKeyDownGrid(event: KeyboardEvent<HTMLInputElement>, row: number, column: number) {
    const { selectionStart, selectionEnd, value } = event.currentTarget
    // An empty input counts as well, since both ends are 0, so the arrows leave it at once.
    const isAllSelected = selectionStart === 0 && selectionEnd === value.length
    const move = (toRow: number, toColumn: number) => {
      // At the edge of the grid the key keeps its usual effect in the browser.
      if (!ids[toRow] || !fields[toColumn]) return
      event.preventDefault()
      grid.focusCell(toRow, toColumn)
    }
    if (event.key === 'Enter' && event.shiftKey) move(row - 1, column)
    else if (event.key === 'ArrowRight' && isAllSelected) move(row, column + 1)
    else if (event.key === 'ArrowLeft' && isAllSelected) move(row, column - 1)
    else grid.handleKeyDown(event, row, column)
  }

  /** Fails, after telling why, when nothing was saved. */
  async function handleSaveSubmit() {
    if (isReadOnly) {
      const reason = readOnlyReason ?? `Akses ditolak: ${readOnlyMode} Hanya Guru Pengampu yang berhak menyimpan nilai.`
      toast.error(reason)
      // The toast alone would let an awaiting caller go on as if the grades were saved.
      throw new Error(reason)
    }
    await save.mutateAsync({ ...sheetKey, rows: getScores() })
    // Faulty cells went out with their stored values, so with any of them left the sheet cannot be
    // called fully saved.
    if (!grid.faults().length)
      setSaveSuccessMsg('Seluruh nilai Sumatif & Capaian Kompetensi berhasil disimpan ke database!')
  }

  return {
    ...usePassMark(sheetKey.mapel_id, kkm),
    grid,
    refresh: () => readAnew(raporQueries.sheet(sheetKey)),
    rows,
    entryMode,
    isReadOnly,
    current,
    getScores,
    setScores,
    handleScoreChange,
    handleBulkPaste,
    handleCopyCpToAll,
    handleClearCpAll,
    handleKeyDownGrid,
    handleSaveSubmit,
    saveSuccessMsg,
  }
}
