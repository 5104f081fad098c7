import type { KeyboardEvent } from 'react'

type Setup = { totalRows: number; totalCols: number; idPrefix?: string }

/** Moves between the inputs of a sheet as spreadsheets do. Each input has the id `{idPrefix}-{row}-{col}`. */
export function useSpreadsheetNavigation({ totalRows, totalCols, idPrefix = 'ss-input' }: Setup) {
  /** In a large sheet this is an input only while it has the focus, and none in a row far out of view. */
  const getCellElement = (row: number, col: number) => document.getElementById(`${idPrefix}-${row}-${col}`)

  function focusCell(row: number, col: number) {
    const cell = getCellElement(row, col)
    cell?.focus()
    if (cell instanceof HTMLInputElement) cell.select()
  }

  function handleKeyDown(event: KeyboardEvent<HTMLInputElement>, row: number, col: number) {
    const { selectionStart: start, selectionEnd: end, value } = event.currentTarget
    const isCaretAt = (place: number) => start === end && start === place
    const moves: Record<string, [condition: boolean, row: number, col: number][]> = {
      ArrowDown: [[row < totalRows - 1, row + 1, col]],
      ArrowUp: [[row > 0, row - 1, col]],
      ArrowRight: [[isCaretAt(value.length) && col < totalCols - 1, row, col + 1]],
      ArrowLeft: [[isCaretAt(0) && col > 0, row, col - 1]],
      Tab: [
        [col < totalCols - 1, row, col + 1],
        [row < totalRows - 1, row + 1, 0],
      ],
      BackTab: [
        [col > 0, row, col - 1],
        [row > 0, row - 1, totalCols - 1],
      ],
    }
    const key = event.key === 'Enter' ? 'ArrowDown' : event.key === 'Tab' && event.shiftKey ? 'BackTab' : event.key
    const move = moves[key]?.find(([condition]) => condition)
    if (!move) return
    event.preventDefault()
    focusCell(move[1], move[2])
  }

  return { getCellElement, focusCell, handleKeyDown }
}
