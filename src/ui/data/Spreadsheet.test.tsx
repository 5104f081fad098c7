/*
 * Drives the sheet as a user would, through a small harness whose state plays the server. The
 * tests cover moving by keys, pasting, the kinds of cell, large sheets, and saves that meet a
 * colleague's value, lose their answer or overlap with typing. Two more check the parsing of
 * copied text and a single input on its own.
 */
import { cleanup, fireEvent, render, screen, waitFor } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { Profiler, useState } from 'react'
import { afterEach, expect, onTestFinished, test, vi } from 'vitest'

import { ConfirmProvider } from '@/ui/dialog/Confirm'

import type { CellKind } from './cellKinds'
import { cellsOf, SheetCell, SheetSaveBar, useSheet, type CellChange } from './sheet'
import { SpreadsheetCellInput } from './SpreadsheetCellInput'
import { SpreadsheetGridTable } from './SpreadsheetGridTable'

// The tests reuse the same labels, so a sheet left over from the test before would make a lookup
// by label find two cells and throw.
afterEach(cleanup)

const few = ['eka', 'bagas', 'ahmad']
const columns = ['tugas', 'ujian']
/**
 * In a large sheet this may be a span instead of an input. It then has no `value`, and the test
 * reads `textContent`.
 */
const cell = (row: string, column: string) => screen.getByLabelText<HTMLInputElement>(`${row} ${column}`)

type Props = {
  rows?: string[]
  kindOf?: (column: string) => CellKind
  save?: (changes: CellChange[]) => Promise<void>
  drawn?: (cell: string) => void
  /** What a colleague has stored by the time of the save. */
  theirs?: Record<string, string>
}

/**
 * One row, "ahmad", is locked, and one grade, "eka tugas" at 85, is stored from the start.
 * `theirs` enters the state only when the save bar refreshes.
 */
function Grades({ rows = few, kindOf, save, drawn, theirs }: Props) {
  const [grades, setGrades] = useState<Record<string, string>>({ 'eka tugas': '85' })
  const sheet = useSheet({ rows, columns, kindOf, saved: (row, column) => grades[`${row} ${column}`] })
  const store = async (changes: CellChange[]) => {
    // When this rejects, the state below is not touched, so the sheet goes on showing the earlier
    // grade as the stored one.
    await save?.(changes)
    setGrades({ ...grades, ...Object.fromEntries(changes.map((c) => [`${c.row} ${c.column}`, c.value])) })
  }
  return (
    <SpreadsheetGridTable
      data={rows}
      rowKey={(row) => row}
      columns={columns.map((key) => ({
        key,
        header: key,
        // The profiler reports a cell by its id each time something inside it renders, which lets
        // a test count the cells drawn by one key.
        renderCell: (row: string) => (
          <Profiler id={`${row} ${key}`} onRender={(id) => drawn?.(id)}>
            <SheetCell sheet={sheet} row={row} column={key} aria-label={`${row} ${key}`} disabled={row === 'ahmad'} />
          </Profiler>
        ),
      }))}
      footerActions={
        <SheetSaveBar
          sheet={sheet}
          onSave={store}
          refresh={async () => theirs && setGrades({ ...grades, ...theirs })}
        />
      }
    />
  )
}

test('the keys move through the sheet, and a keystroke draws one cell', async () => {
  const user = userEvent.setup()
  const drawn = vi.fn<(cell: string) => void>()
  render(<Grades drawn={drawn} />)
  await user.click(cell('eka', 'tugas'))
  await user.keyboard('{ArrowRight}') // only leaves the selection
  expect(document.activeElement).toBe(cell('eka', 'tugas'))
  await user.keyboard('{ArrowRight}')
  expect(document.activeElement).toBe(cell('eka', 'ujian'))
  // Tab in the last column goes on to the first cell of the next row.
  await user.keyboard('{Tab}')
  expect(document.activeElement).toBe(cell('bagas', 'tugas'))
  // Drops the draws of mounting and moving, so that only those of the keystroke count.
  drawn.mockClear()
  await user.keyboard('7')
  expect(drawn.mock.calls).toEqual([['bagas tugas']])
  // Shift+Tab goes back to "eka ujian", and Enter moves down within that column.
  await user.keyboard('{Shift>}{Tab}{/Shift}{Enter}')
  expect(document.activeElement).toBe(cell('bagas', 'ujian'))
})

test("a colleague's value is shown before it is replaced", async () => {
  const user = userEvent.setup()
  const save = vi.fn<(changes: CellChange[]) => Promise<void>>().mockResolvedValue()
  render(<Grades save={save} theirs={{ 'eka tugas': '88', 'bagas tugas': '70' }} />, { wrapper: ConfirmProvider })
  await user.type(cell('eka', 'tugas'), '{Backspace}7')
  await user.click(screen.getByText('Simpan Nilai'))
  await screen.findByText(/eka tugas: 88\./)
  // Nothing is sent before the user agrees, while the colleague's grade in a cell nobody touched
  // here already shows.
  expect([save.mock.calls.length, cell('bagas', 'tugas').value]).toEqual([0, '70'])
  await user.click(screen.getByText('Ganti dan simpan'))
  await waitFor(() => expect(save).toHaveBeenCalledOnce())
})

test('a value whose answer was lost can be set back, though the sheet still shows the one before', async () => {
  const user = userEvent.setup()
  const sent: string[] = []
  const save = async ([change]: CellChange[]) => {
    sent.push(change!.value)
    // The value counts as sent although the save fails, as when a server stores it and its reply
    // goes missing. The harness still holds 85, yet typing 85 again must send it, for the server
    // may hold 90.
    if (sent.length === 1) throw new Error('lost')
  }
  render(<Grades save={save} />, { wrapper: ConfirmProvider })
  for (const [place, value] of ['90', '85'].entries()) {
    await user.clear(cell('eka', 'tugas'))
    await user.type(cell('eka', 'tugas'), value)
    await user.click(await screen.findByText('Simpan Nilai'))
    await waitFor(() => expect(sent[place]).toBe(value))
  }
  await screen.findByText('Semua nilai tersimpan')
})

test('a block from a spreadsheet fills open cells; what is typed during a save stays unsaved', async () => {
  const user = userEvent.setup()
  let finish = () => {}
  // The save stays open until the test calls `finish`, which leaves time to type in between.
  const save = vi.fn<(changes: CellChange[]) => Promise<void>>(() => new Promise((done) => (finish = done)))
  render(<Grades save={save} />)
  await user.click(cell('eka', 'tugas'))
  // The block is three rows by two columns. "80,0" arrives as 80, the "A" does not keep the 70
  // beside it from landing, and the third row meets the locked one.
  await user.paste('90\t80,0\r\nA\t70\r\n60\t50\r\n')
  expect([cell('eka', 'tugas'), cell('eka', 'ujian'), cell('bagas', 'ujian')].map(({ value }) => value)).toEqual([
    '90',
    '80',
    '70',
  ])
  expect(cell('ahmad', 'tugas').value).toBe('') // locked
  await user.click(screen.getByText('Simpan Nilai'))
  await user.clear(cell('eka', 'tugas'))
  await user.type(cell('eka', 'tugas'), '95')
  finish()
  // The save stored 90, but the cell has held 95 since, so one value is still open. Typing 90
  // again matches what is stored and leaves nothing to save.
  await screen.findByText('1 nilai belum disimpan')
  expect(cell('eka', 'tugas').value).toBe('95')
  await user.clear(cell('eka', 'tugas'))
  await user.type(cell('eka', 'tugas'), '90')
  await screen.findByText('Semua nilai tersimpan')
})

test('columns take decimals and text on request, typed or pasted', async () => {
  const user = userEvent.setup()
  render(<Grades kindOf={(column) => (column === 'tugas' ? 'decimal' : 'text')} />)
  const line = (row: string) => columns.map((column) => cell(row, column).value)
  await user.click(cell('eka', 'tugas'))
  // The letter and the second comma are dropped from the decimal and the first comma becomes a
  // point, giving 78.5. The text column keeps its comma and "2.0" as typed.
  await user.keyboard('7x8,5,{Tab}Baik, 2.0{Tab}')
  await user.paste('90,25\t"Perlu\nlatihan"\n')
  expect([line('eka'), line('bagas')]).toEqual([
    ['78.5', 'Baik, 2.0'],
    ['90.25', 'Perlu latihan'],
  ])
})

test('in a large sheet, keys and pastes reach rows that are not drawn, and the cell in use is the only input', async () => {
  // This observer reports nothing, so rows beyond the first ones can be drawn only because a key
  // or paste leads there.
  vi.stubGlobal(
    'IntersectionObserver',
    class {
      observe() {}
      disconnect() {}
    },
  )
  onTestFinished(() => void vi.unstubAllGlobals())
  const user = userEvent.setup()
  // 300 rows by two columns make 600 cells, above the 500 from which only rows near the view are
  // drawn. The locked row takes the place of s30.
  const rows = Array.from({ length: 300 }, (_, i) => (i === 30 ? 'ahmad' : `s${i}`))
  render(<Grades rows={rows} />)
  expect(screen.queryByLabelText('s20 tugas')).toBeNull()
  await user.click(cell('s0', 'tugas'))
  await user.keyboard(`85${'{Enter}'.repeat(20)}`)
  expect(cell('s0', 'tugas').textContent).toBe('85')
  // The event is fired without moving the focus. The cell is still the active element, so it must
  // remain an input.
  fireEvent.blur(cell('s20', 'tugas')) // another window comes to the front
  expect([...document.querySelectorAll('input')]).toEqual([cell('s20', 'tugas')])
  // Fifteen lines from s20 on end at s34 and pass over the locked row on the way.
  await user.paste('70\n'.repeat(15))
  expect([cell('ahmad', 'tugas'), cell('s34', 'tugas')].map(({ textContent }) => textContent)).toEqual(['', '70'])
})

// A line break at the end adds no row, while an empty line in between is a row with one empty
// cell. Breaks inside quotes belong to the cell.
test.each([
  [
    '1\t2\n3\t4\n',
    [
      ['1', '2'],
      ['3', '4'],
    ],
  ],
  ['"a\nb"\t""\t5', [['a\nb', '', '5']]],
  ['7', [['7']]],
  ['1\n\n3', [['1'], [''], ['3']]],
])('reads what spreadsheets copy: %j', (text, cells) => {
  expect(cellsOf(text)).toEqual(cells)
})

test('a score takes digits only', async () => {
  const user = userEvent.setup()
  const change = vi.fn<(text: string) => void>()
  render(<SpreadsheetCellInput value={8} onChange={change} />)
  // The caret goes behind the 8, so the keys add to the number instead of replacing the selected
  // text.
  await user.type(screen.getByRole('textbox'), '-a.', { initialSelectionStart: 1 })
  expect(change).not.toHaveBeenCalled()
  await user.clear(screen.getByRole('textbox'))
  expect(change.mock.calls).toEqual([['']])
})
