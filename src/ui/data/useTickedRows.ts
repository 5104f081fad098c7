import { useState } from 'react'

/** The ticked rows of a register. Those on other pages stay ticked. */
export function useTickedRows<Row extends { id: string }>(shown: Row[] = []) {
  const [ticked, tick] = useState<Row[]>([])
  const keep = (ids: string[]) =>
    tick(
      [...ticked.filter(({ id }) => !shown.some((row) => row.id === id)), ...shown].filter(({ id }) =>
        ids.includes(id),
      ),
    )
  return {
    ticked,
    /** Unticks all but these: those that an action failed for. */
    keep,
    /** For `Table`. */
    ticks: { selectedRowKeys: ticked.map(({ id }) => id), onSelectedRowKeysChange: keep },
  }
}
