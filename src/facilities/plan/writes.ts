import { cache, useWrite } from '@/core/cache'

import { createDenah, updateDenah, type NewPlan } from './api'
import { denahQueryKeys } from './queries'
import { elementsOf, keepGuides, type DenahPlan, type Drawing } from './rules'

// Plans may weigh megabytes: the server's answer goes into the lists, which are not read again.
async function changeLists(change: (plans: DenahPlan[]) => DenahPlan[]) {
  const lists = { queryKey: denahQueryKeys.list() }
  await cache.cancelQueries(lists) // a read under way would bring back what was there before
  cache.setQueriesData<DenahPlan[]>(lists, (plans) => change(plans ?? []))
}

export const useCreatePlan = () =>
  useWrite(
    async (plan: NewPlan) => {
      const created = await createDenah(plan)
      await changeLists((plans) => [created, ...plans])
      return created
    },
    [],
    { done: 'Denah baru berhasil dibuat', failed: 'Gagal membuat denah' },
  )

export const useSavePlan = (id: string) =>
  useWrite(
    async (drawing: Drawing) => {
      const { elements } = await updateDenah(id, { elements: elementsOf(drawing) })
      keepGuides(id, drawing)
      await changeLists((plans) => plans.map((plan) => (plan.id === id ? { ...plan, elements } : plan)))
    },
    [],
    { done: 'Denah spasial, peta satelit & gambar latar berhasil disimpan!', failed: 'Gagal menyimpan denah' },
  )
