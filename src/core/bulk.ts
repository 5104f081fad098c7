import { useState } from 'react'
import toast from 'react-hot-toast'

import { logger } from './logger'
import { errorText } from './request'
import { toastWarning } from './toasts'

export type Failed<Item> = { item: Item; reason: string }

type Way = {
  /** One request after the other, for work that the server must not do all at once. */
  inTurn?: boolean
  stopOnError?: boolean
  /** Is told how many have ended. */
  onStep?: (count: number) => void
}

/** As many as browsers send at once. What has not begun by the end of the session never does. */
const AT_ONCE = 6

/** Does the same with many records, and tells which of them it worked for. */
export async function runBatch<Item>(items: readonly Item[], run: (item: Item) => Promise<unknown>, way: Way = {}) {
  const done: Item[] = []
  const failed: Failed<Item>[] = []
  const one = async (item: Item) => {
    try {
      await run(item)
      done.push(item)
    } catch (error) {
      failed.push({ item, reason: errorText(error, 'Operasi gagal') })
    }
    way.onStep?.(done.length + failed.length)
  }
  const waiting = items.values()
  async function work() {
    for (const item of waiting) {
      await one(item)
      if (way.stopOnError && failed.length) break
    }
  }
  await Promise.all(Array.from({ length: way.inTurn ? 1 : AT_ONCE }, work))
  return { done, failed }
}

type After = {
  successMessage?: string
  onSuccess?: (ids: string[]) => void
  onError?: (failed: Failed<string>[]) => void
  onSettled?: () => void
}

/** Does the same with the selected rows of a register. One toast counts what became of them. */
export function useBulkExecutor() {
  const [isExecuting, setExecuting] = useState(false)

  async function executeBulk(ids: string[], run: (id: string) => Promise<unknown>, after: After = {}) {
    if (!ids.length) return
    setExecuting(true)
    try {
      const { done, failed } = await runBatch(ids, run)
      if (failed.length) {
        toastWarning(`Berhasil: ${done.length}, Gagal: ${failed.length}`)
        after.onError?.(failed)
      } else toast.success(after.successMessage ?? `Berhasil mengeksekusi ${done.length} item`)
      if (done.length) after.onSuccess?.(done)
    } catch (error) {
      logger.error('Bulk action failed:', error)
      toast.error('Terjadi kesalahan tidak terduga saat mengeksekusi data')
    } finally {
      setExecuting(false)
      after.onSettled?.()
    }
  }
  return { executeBulk, isExecuting }
}
