import { useState } from 'react'
import toast from 'react-hot-toast'
import { z } from 'zod'

import { recall, remember } from '@/core/storage'

import type { ClassPlan } from './rules'

const ids = z.array(z.string())
const schema = z.object({
  posts: z.record(z.string(), ids),
  regus: z.record(z.string(), z.object({ members: ids, koordinator: z.string().optional() })),
})

const read = (key: string): ClassPlan => schema.safeParse(recall(key)).data ?? { posts: {}, regus: {} }

/** The chart and the roster of one class and year, kept on this device. `change` tells whether it was kept. */
export function useClassPlan(school: string, kelasId: string, year: string) {
  const key = `kelvora_walas_organisasi_${school}_${kelasId}_${year}`
  const [kept, keep] = useState(() => ({ key, plan: read(key) }))
  if (kept.key !== key) keep({ key, plan: read(key) })

  function change(changes: Partial<ClassPlan>) {
    const stored = read(key) // another tab may have changed other posts and days
    const plan = { posts: { ...stored.posts, ...changes.posts }, regus: { ...stored.regus, ...changes.regus } }
    if (!remember(key, plan)) {
      toast.error('Perubahan tidak dapat disimpan: penyimpanan perangkat ini penuh atau terkunci.')
      return false
    }
    keep({ key, plan })
    return true
  }
  return [kept.plan, change] as const
}

export type ChangePlan = ReturnType<typeof useClassPlan>[1]
