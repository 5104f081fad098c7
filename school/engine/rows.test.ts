import { expectTypeOf, test } from 'vitest'

import { texts } from './body.ts'
import { resource } from './resource.ts'
import type { Records, Row, Seeds } from './store.ts'

// Never run: the compiler reports each of these lines that it no longer refuses.
function mistakes(records: Records, siswa: Row<'academic/siswa'>) {
  const changed = { ...siswa, nama_sisw: 'Ani' }
  // @ts-expect-error a kind
  records.find('academic/sisw')
  // @ts-expect-error a field that is looked for
  records.find('academic/siswa', { kelas: 'x-akl-1' })
  // @ts-expect-error a field that is stored
  records.put('academic/siswa', changed)
  // @ts-expect-error a field that is only shown
  records.put('academic/siswa', { ...siswa, Kelas: null })
  resource('academic/kelas', {
    // @ts-expect-error a field that is searched
    search: ['nama'],
    // @ts-expect-error a filter
    filters: { tingkt: 'number' },
    // @ts-expect-error a relation
    count: { Siswa: 'academic/siswa.kelas' },
    // @ts-expect-error a field that requests set
    fields: texts('nama_klas'),
    read: [],
    write: 'academic.classes',
  })
  // @ts-expect-error a kind that is seeded
  return { cakrawala: { 'academic/klas': () => [] } } satisfies Seeds
}

test('a misspelt kind or field does not compile', () => expectTypeOf(mistakes).toBeFunction())
