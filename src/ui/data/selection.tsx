/*
 * Builds the check boxes of a table from its rows and layout: one for all rows, one for each. It
 * stores nothing itself: a tick hands the owner a new list of keys, and the boxes follow once that
 * list comes back through the layout.
 */
import { Checkbox } from '@/ui/controls/Checkbox'

import { fieldText, rowKeyOf } from './rows'
import type { TableLayout } from './Table'

export type Selection<Row> = ReturnType<typeof selectionOf<Row>>

/** The check boxes of a table whose rows can be selected. */
export function selectionOf<Row>(rows: readonly Row[], layout: TableLayout<Row>) {
  const { columns, rowKey = rowKeyOf, selectedRowKeys, onSelectedRowKeysChange } = layout
  const selected = new Set(selectedRowKeys)
  if (!onSelectedRowKeysChange) return undefined
  const keys = rows.map(rowKey)
  // Counts only the rows given: 2 of 3 makes the upper box indeterminate, 3 of 3 ticks it.
  const count = keys.filter((key) => selected.has(key)).length
  const change = (changed: string[], isSelected: boolean) => {
    // Taking the changed keys out first prevents duplicates. With a and b selected, ticking all of
    // b and c gives a, b, c.
    const others = [...selected].filter((key) => !changed.includes(key))
    onSelectedRowKeysChange(isSelected ? [...others, ...changed] : others)
  }
  return {
    all: (
      <Checkbox
        aria-label="Pilih semua"
        checked={count > 0 && (count === keys.length || 'indeterminate')}
        onCheckedChange={(isSelected) => change(keys, isSelected)}
      />
    ),
    has: (key: string) => selected.has(key),
    one: (key: string, row: Row) => (
      <Checkbox
        className="print:hidden"
        aria-label={`Pilih ${layout.rowName?.(row) || (columns[0] && fieldText(row, columns[0].key)) || 'baris'}`}
        checked={selected.has(key)}
        onCheckedChange={(isSelected) => change([key], isSelected)}
      />
    ),
  }
}
