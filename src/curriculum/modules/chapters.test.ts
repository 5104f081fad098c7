/*
 * Checks that firstChapter works out a stored module's grade and phase from whichever of the two
 * is given, with grade 10 and phase E for neither.
 */
import { expect, test } from 'vitest'

import { firstChapter } from './chapters'

test.each([
  [{ fase: 'F' }, 11, 'F'],
  [{ fase: 'D' }, 7, 'D'],
  [{ fase: 'F', tingkat: 12 }, 12, 'F'],
  [{ tingkat: 8 }, 8, 'D'],
  [{}, 10, 'E'],
])('a stored module that says %o opens for grade %i of phase %s', (perangkat, tingkat, fase) => {
  const content = { konten: [], perangkat } as unknown as Parameters<typeof firstChapter>[1]
  expect(firstChapter({ perangkatId: 'modul' }, content)).toMatchObject({ tingkat, fase })
})
