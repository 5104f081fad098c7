import clsx from 'clsx'
import {
  useCallback,
  useEffect,
  useMemo,
  useRef,
  useState,
  useSyncExternalStore,
  type ClipboardEvent,
  type ComponentProps,
} from 'react'
import toast from 'react-hot-toast'

import { firstOf } from '@/core/format'
import { readLatest } from '@/core/live'
import { errorText } from '@/core/request'
import { AppButton } from '@/ui/controls/AppButton'
import { useConfirm } from '@/ui/dialog/Confirm'
import { useDiscardGuard } from '@/ui/dialog/useDiscardGuard'

import { pastedValue, type CellKind } from './cellKinds'
import { SpreadsheetCellInput } from './SpreadsheetCellInput'
import { useSpreadsheetNavigation } from './useSpreadsheetNavigation'

type Value = string | number | null | undefined
export type CellChange = { row: string; column: string; value: string }

type Setup = {
  /** Keys of the rows and of the columns that can be filled in, in the order on screen. */
  rows: string[]
  columns: string[]
  /** What the server has, as last read. Typing lies over it, so that a refresh discards none. */
  saved: (row: string, column: string) => Value
  /** Whole numbers, unless this says otherwise of a column. */
  kindOf?: (column: string) => CellKind
  /** Why a cell cannot hold this. It stays as it was typed, and is not saved. */
  faultOf?: (column: string, value: string) => string | undefined
  /** Tells the cells of two sheets on one page apart. */
  idPrefix?: string
}

const LOCKED = ':disabled, [readonly], [aria-disabled=true], [aria-readonly=true]'

const textOf = (value: Value) => String(value ?? '')
const keyOf = (row: string, column: string) => `${row}\n${column}`

/** What has been typed into a sheet and not been saved yet. Only the cells that change are drawn again. */
function createEdits() {
  const edits = new Map<string, CellChange>()
  /** What their cells held when somebody began to type. */
  const before = new Map<string, string>()
  /** What has been sent from here, though its answer may have been lost: nobody else has written it. */
  const sent = new Map<string, string>()
  const unanswered = new Set<string>()
  /** Whether a cell differs from what is stored, as far as anybody knows. */
  const isOpen = ({ row, column, value }: CellChange, saved: Setup['saved']) => {
    const key = keyOf(row, column)
    return value !== textOf(saved(row, column)) || (unanswered.has(key) && value !== sent.get(key))
  }
  /** Each with the row that it listens to, unless it listens to all. */
  const listeners = new Map<() => void, string | undefined>()
  let version = 0
  const change = (cells: CellChange[], work: () => void) => {
    const rows = new Set(cells.map(({ row }) => row))
    work()
    version++
    listeners.forEach((row, listener) => (row === undefined || rows.has(row)) && listener())
  }
  return {
    get: (row: string, column: string) => edits.get(keyOf(row, column))?.value,
    all: () => [...edits.values()],
    isOpen,
    /** A cell that is as it was before counts as untouched: someone else may still change it. */
    set: (changes: CellChange[], saved: Setup['saved']) =>
      change(changes, () => {
        for (const cell of changes) {
          const key = keyOf(cell.row, cell.column)
          if (!edits.has(key)) before.set(key, textOf(saved(cell.row, cell.column)))
          if (isOpen(cell, saved)) edits.set(key, cell)
          else edits.delete(key)
        }
      }),
    /**
     * Forgets what has been saved, but not what was typed into the same cell meanwhile: that lies over one's own value
     * from now on, not over somebody else's.
     */
    settle: (changes: CellChange[]) =>
      change(changes, () => {
        for (const cell of changes) {
          const key = keyOf(cell.row, cell.column)
          unanswered.delete(key)
          if (edits.get(key) === cell) edits.delete(key)
          else before.set(key, cell.value)
        }
      }),
    clear: () =>
      change([...edits.values()], () => {
        edits.clear()
        unanswered.clear()
      }),
    /** Those whose cell somebody else has changed meanwhile. */
    overtaken: (changes: CellChange[], saved: Setup['saved']) =>
      changes.filter(({ row, column }) => {
        const [key, now] = [keyOf(row, column), textOf(saved(row, column))]
        return now !== before.get(key) && now !== sent.get(key)
      }),
    /** They are on their way to the server. */
    send: (changes: CellChange[]) => {
      for (const { row, column, value } of changes) {
        sent.set(keyOf(row, column), value)
        unanswered.add(keyOf(row, column))
      }
    },
    version: () => version,
    subscribe: (listener: () => void, row?: string) => {
      listeners.set(listener, row)
      return () => void listeners.delete(listener)
    },
  }
}

/** A sheet to fill in: its cells are drawn by `SheetCell`, its unsaved ones counted and saved by `SheetSaveBar`. */
export function useSheet({ rows, columns, saved, kindOf = () => 'digits', faultOf, idPrefix = 'ss-input' }: Setup) {
  const [edits] = useState(createEdits)
  const places = useMemo(
    () => ({ rows: new Map(rows.map((key, i) => [key, i])), columns: new Map(columns.map((key, i) => [key, i])) }),
    [rows, columns],
  )
  const navigation = useSpreadsheetNavigation({ totalRows: rows.length, totalCols: columns.length, idPrefix })

  const typed = () => edits.all().filter((cell) => edits.isOpen(cell, saved))
  const isFaulty = ({ column, value }: CellChange) => !!faultOf?.(column, value)
  const changes = () => typed().filter((cell) => !isFaulty(cell))
  const faults = () => typed().filter(isFaulty)

  /** Spreads a block copied from a spreadsheet over the cells from here on. */
  function paste(event: ClipboardEvent, top: number, left: number) {
    const block = cellsOf(event.clipboardData.getData('text'))
    if (block.length < 2 && (block[0]?.length ?? 0) < 2) return
    event.preventDefault()
    const pasted: CellChange[] = []
    let refused = 0
    block.forEach((texts, i) =>
      texts.forEach((text, j) => {
        const [row, column] = [rows[top + i], columns[left + j]]
        const cell = navigation.getCellElement(top + i, left + j)
        const value = column === undefined ? undefined : pastedValue(kindOf(column), text)
        const isOpen = row !== undefined && column !== undefined && cell && !cell.matches(LOCKED)
        if (isOpen && value !== undefined) pasted.push({ row, column, value })
        else if (text.trim()) refused++
      }),
    )
    edits.set(pasted, saved)
    const wanted = columns.some((column) => kindOf(column) === 'decimal') ? 'angka' : 'angka bulat'
    if (refused) toast.error(`${refused} sel tidak ditempel: bukan ${wanted}, terkunci, atau di luar lembar.`)
  }
  return { ...navigation, edits, saved, kindOf, faultOf, places, idPrefix, changes, faults, paste }
}

type Sheet = ReturnType<typeof useSheet>

/** Rows and cells as spreadsheets copy them. A cell with a line break stands in quotes. */
export function cellsOf(text: string): string[][] {
  const rows: string[][] = [[]]
  for (const [, quoted, plain, end] of text.matchAll(/(?:"((?:[^"]|"")*)"|([^\t\r\n]*))(\t|\r?\n|$)/g)) {
    rows.at(-1)!.push(quoted?.replaceAll('""', '"') ?? plain ?? '')
    if (!end) break
    if (end !== '\t') rows.push([])
  }
  // Spreadsheets end the last row, too.
  return rows.at(-1)!.join('') === '' ? rows.slice(0, -1) : rows
}

type CellProps = Omit<ComponentProps<typeof SpreadsheetCellInput>, 'id' | 'kind' | 'value' | 'onChange'> & {
  sheet: Sheet
  row: string
  column: string
}

export function SheetCell({ sheet, row, column, className, ...input }: CellProps) {
  const { edits } = sheet
  const subscribe = useCallback((listener: () => void) => edits.subscribe(listener, row), [edits, row])
  const edit = useSyncExternalStore(subscribe, () => edits.get(row, column))
  const saved = textOf(sheet.saved(row, column))
  const at = [sheet.places.rows.get(row) ?? -1, sheet.places.columns.get(column) ?? -1] as const
  return (
    <SpreadsheetCellInput
      {...input}
      id={`${sheet.idPrefix}-${at.join('-')}`}
      kind={sheet.kindOf(column)}
      value={edit ?? saved}
      fault={edit && sheet.faultOf?.(column, edit)}
      saved={saved}
      onChange={(value) => sheet.edits.set([{ row, column, value }], sheet.saved)}
      onKeyDown={(event) => sheet.handleKeyDown(event, ...at)}
      onPaste={(event) => sheet.paste(event, ...at)}
      className={`${edit !== undefined && edit !== saved ? 'changed' : ''} ${className ?? ''}`}
    />
  )
}

/**
 * Reads the sheet again, and asks before it replaces what somebody else has filled in meanwhile. Gives the changes that
 * may be saved, also those typed during the read. `refresh` must fail where the sheet cannot be read.
 */
export function useReplacing(
  sheet: Pick<Sheet, 'edits' | 'saved' | 'places' | 'getCellElement' | 'changes'>,
  refresh?: () => Promise<unknown>,
) {
  const now = useRef(sheet)
  useEffect(() => {
    now.current = sheet
  })
  const confirm = useConfirm()

  return async function changesToSave() {
    try {
      if (refresh) await readLatest(refresh)
    } catch (error) {
      toast.error(errorText(error, 'Belum tersimpan: nilai terbaru tidak dapat dibaca. Coba lagi.'))
      return undefined
    }
    await new Promise((resolve) => setTimeout(resolve)) // until the sheet shows what has been read
    const { edits, saved, places, getCellElement } = now.current
    const changes = now.current.changes()
    const theirs = edits.overtaken(changes, saved).map(({ row, column }) => {
      const cell = getCellElement(places.rows.get(row) ?? -1, places.columns.get(column) ?? -1)
      return `${cell?.getAttribute('aria-label') ?? column}: ${textOf(saved(row, column)) || 'kosong'}`
    })
    if (theirs.length && !(await confirm(replacingQuestion(theirs)))) return undefined
    edits.send(changes)
    return changes
  }
}

/** Whether to save over what somebody else has filled in: "Sikap Eka: 80". */
export function replacingQuestion(theirs: string[]) {
  return {
    title: 'Ganti nilai orang lain?',
    description: `Sementara itu diisi orang lain: ${firstOf(theirs, 5, '; ')}.`,
    confirmText: 'Ganti dan simpan',
    cancelText: 'Kembali',
    style: 'warning',
  } as const
}

type SaveBarProps = {
  sheet: Sheet
  /** The cells stay marked until this succeeds. */
  onSave: (changes: CellChange[]) => Promise<unknown>
  /** Reads the sheet again, so that a colleague's value is not replaced unseen: `() => readAnew(query)`. */
  refresh?: () => Promise<unknown>
}

/** At the foot of a sheet: how many cells are not saved yet, and the button that saves them. */
export function SheetSaveBar({ sheet, onSave, refresh }: SaveBarProps) {
  useSyncExternalStore(sheet.edits.subscribe, sheet.edits.version)
  const [isSaving, setSaving] = useState(false)
  const changes = sheet.changes()
  const count = changes.length
  const faults = sheet.faults().length

  const guard = useDiscardGuard(count + faults > 0)

  const changesToSave = useReplacing(sheet, refresh)
  const latest = useRef(onSave)
  useEffect(() => {
    latest.current = onSave
  })

  async function save(isByKeyboard: boolean) {
    setSaving(true)
    try {
      const sent = await changesToSave()
      if (!sent) return
      await latest.current(sent)
      sheet.edits.settle(sent)
      // This button is gone: by keyboard one goes on where the typing ended.
      const { row, column } = changes.at(-1)!
      if (isByKeyboard) sheet.focusCell(sheet.places.rows.get(row)!, sheet.places.columns.get(column)!)
    } catch {
      // The write has told why.
    } finally {
      setSaving(false)
    }
  }
  return (
    <div className="flex min-h-control flex-wrap items-center gap-x-4 gap-y-2 text-base">
      <span role="status" className={clsx(count ? 'font-semibold' : 'text-muted')}>
        {count ? `${count} nilai belum disimpan` : !faults && 'Semua nilai tersimpan'}
        {faults > 0 && <span className="font-semibold text-danger-ink"> {faults} nilai tidak sah, tidak disimpan</span>}
      </span>
      <span className="text-sm text-muted max-lg:hidden">
        Tab: kolom berikut · Enter: baris berikut · Ctrl V: tempel dari Excel
      </span>
      {count + faults > 0 && (
        <div className="ml-auto flex gap-2">
          <AppButton variant="ghost" disabled={isSaving} onClick={() => guard(sheet.edits.clear)}>
            Buang perubahan
          </AppButton>
          <AppButton isLoading={isSaving} disabled={!count} onClick={({ detail }) => void save(!detail)}>
            Simpan Nilai
          </AppButton>
        </div>
      )}
    </div>
  )
}
