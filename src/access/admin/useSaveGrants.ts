import type { QueryKey } from '@tanstack/react-query'
import { useState } from 'react'

import { runBatch } from '@/core/bulk'
import { cache } from '@/core/cache'
import { Failure } from '@/core/request'

import { tellSaved, withTicks, type useTicks } from './ticks'

type Holder = { id: string; permissions?: string[] }

type Setup = {
  ticks: ReturnType<typeof useTicks>
  /** Under which the holders are cached, whatever filter they were read with. */
  queryKey: QueryKey
  /** What the holder is granted now: somebody else may have taken a right away since the grid was read. */
  read: (id: string) => Promise<string[] | undefined>
  /** Puts the list in place of everything that the holder was granted. */
  write: (id: string, permissions: string[]) => Promise<unknown>
  /** `role` or `struktur`, as the success is told. */
  name: string
}

/** Saves the rights ticked in a grid. When one holder's fail, all stay marked, and the next save sends all again. */
export function useSaveGrants({ ticks, queryKey, read, write, name }: Setup) {
  const [isSaving, setSaving] = useState(false)

  async function save() {
    const changed = [...ticks.rows]
    if (!changed.length || isSaving) return
    setSaving(true)
    const saved = new Map<string, string[]>()
    const sent = await runBatch(changed, async ([id, rowTicks]) => {
      const stored = await read(id)
      if (!stored) throw new Failure('Izin yang tersimpan tidak dapat dimuat.')
      const permissions = withTicks(stored, rowTicks)
      await write(id, permissions)
      saved.set(id, permissions)
    })
    cache.setQueriesData<Holder[]>({ queryKey }, (holders) =>
      holders?.map((holder) => ({ ...holder, permissions: saved.get(holder.id) ?? holder.permissions })),
    )
    if (!sent.failed.length) ticks.settle(changed)
    tellSaved(sent, `Berhasil menyimpan perubahan untuk ${sent.done.length} ${name}`)
    setSaving(false)
  }
  return { save: () => void save(), isSaving }
}
