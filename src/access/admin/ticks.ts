import { useCallback, useState } from 'react'
import toast from 'react-hot-toast'

import type { runBatch } from '@/core/bulk'
import { logger } from '@/core/logger'
import { toastWarning } from '@/core/toasts'

/** What was switched on or off in one row of a grid, by column. */
export type RowTicks = ReadonlyMap<string, boolean>

/** The columns that are on: what was ticked lies over what is stored. An untouched row stays the same list. */
export function withTicks(stored: string[], ticks?: RowTicks) {
  if (!ticks) return stored
  const added = [...ticks].filter(([column, isOn]) => isOn && !stored.includes(column)).map(([column]) => column)
  return [...stored.filter((column) => ticks.get(column) !== false), ...added]
}

const difference = (stored: string[], wanted: string[]): RowTicks =>
  new Map([
    ...stored.filter((column) => !wanted.includes(column)).map((column) => [column, false] as const),
    ...wanted.filter((column) => !stored.includes(column)).map((column) => [column, true] as const),
  ])

/** The unsaved ticks of a grid. Only what differs is kept, so that a later read changes everything else. */
export function useTicks() {
  const [rows, setRows] = useState<ReadonlyMap<string, RowTicks>>(new Map())
  const set = useCallback((row: string, stored: string[], wanted: string[]) => {
    const ticks = difference(stored, wanted)
    setRows((old) => {
      const next = new Map(old)
      if (ticks.size) next.set(row, ticks)
      else next.delete(row)
      return next
    })
  }, [])
  /** Forgets what has been saved, but not what was ticked in the same row meanwhile. */
  const settle = (saved: [string, RowTicks][]) =>
    setRows(
      (old) => new Map([...old].filter(([row, ticks]) => !saved.some((one) => one[0] === row && one[1] === ticks))),
    )
  return {
    rows,
    set,
    settle,
    clear: () => setRows(new Map()),
    count: [...rows.values()].reduce((sum, { size }) => sum + size, 0),
  }
}

/** Says how many were saved, and warns of those that were not. */
export function tellSaved({ done, failed }: Awaited<ReturnType<typeof runBatch>>, success: string) {
  if (!failed.length) return toast.success(success)
  for (const { reason } of failed) logger.error('Perubahan gagal disimpan:', reason)
  return toastWarning(`Disimpan: ${done.length}, Gagal: ${failed.length}`)
}

/** The server copies what it has, not what is ticked here. */
export const unsavedFirst = 'Harap simpan perubahan terlebih dahulu sebelum mendistribusikan pengaturan.'
