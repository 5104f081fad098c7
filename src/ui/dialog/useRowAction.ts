import { useState } from 'react'
import toast from 'react-hot-toast'

import { errorText } from '@/core/request'

import { useConfirm, type ConfirmRequest } from './Confirm'

type Question = ConfirmRequest & {
  /** The dialog only says why it cannot be done. */
  isBlocked?: boolean
}

type Write<Row> = { mutateAsync: (row: Row) => Promise<unknown> }

/**
 * An action on one record that asks first. The question stays open and shows progress until the write has ended; a
 * toast of the write tells how. What the question needs to know may be read before it is put.
 */
export function useRowAction<Row extends { id: string }>(
  write: Write<Row>,
  ask: (row: Row) => Question | Promise<Question>,
) {
  const confirm = useConfirm()
  const [pendingId, setPending] = useState<string>()

  async function run(row: Row) {
    setPending(row.id)
    try {
      const { isBlocked, ...question } = await ask(row)
      const isAgreed = await confirm({ withProgress: !isBlocked, ...question })
      if (!isAgreed || isBlocked) return
      await write.mutateAsync(row).catch(() => {}) // its toast has told why
      confirm.setLoading(false)
    } catch (error) {
      toast.error(errorText(error))
    } finally {
      setPending(undefined)
    }
  }
  return { run: (row: Row) => void run(row), pendingId }
}
