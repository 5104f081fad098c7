import { expectTypeOf, test } from 'vitest'

import { kelasApi } from '@/academic/classes/api'
import { useSaveKelas } from '@/academic/classes/writes'
import { useCan } from '@/core/auth'
import { cache, useWrite } from '@/core/cache'

// Never run: the type check fails as soon as one of these mistakes passes it.
function useMistakes() {
  const values = { tingkat: 10, nama_kelass: 'X AKL 1' }
  // @ts-expect-error a misspelt field, though the others are right
  void kelasApi.create(values)
  // @ts-expect-error the same from a form
  useSaveKelas().mutate(values)
  // @ts-expect-error a misspelt kind
  useWrite(kelasApi.remove, ['kelass'])
  // @ts-expect-error a misspelt family
  void cache.fetchQuery({ queryKey: ['kelass'] })
  // @ts-expect-error a misspelt kind that is shown
  void cache.fetchQuery({ queryKey: ['kelas'], meta: { shows: ['gurru'] } })
  // @ts-expect-error a misspelt capability
  useCan('academic.class.update')
}

test('misspelt names do not compile', () => {
  expectTypeOf(useMistakes).toBeFunction()
})
