import { useState } from 'react'

/** The ticked rows of a register, as they were last read. Those on other pages stay ticked. */
export function useTickedRows<Row extends { id: string }>(shown: Row[] = [], keyOf = (row: Row) => row.id) {
  const [ticked, tick] = useState<Row[]>([])
  const latest = ticked.map((one) => shown.find((row) => keyOf(row) === keyOf(one)) ?? one)
  if (latest.some((row, place) => row !== ticked[place])) tick(latest)
  const keep = (ids: string[]) =>
    tick(
      [...ticked.filter((one) => !shown.some((row) => keyOf(row) === keyOf(one))), ...shown].filter((row) =>
        ids.includes(keyOf(row)),
      ),
    )
  return {
    ticked,
    /** Unticks all but these: those that an action failed for. */
    keep,
    /** For `Table`. */
    ticks: { selectedRowKeys: ticked.map(keyOf), onSelectedRowKeysChange: keep },
  }
}
