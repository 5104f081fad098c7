/*
 * Checks how a student's grade group is found: by the grade number first, then by the class name,
 * else "Lainnya".
 */
import { expect, test } from 'vitest'

import { tingkatGroupOf } from './ages'

test.each([
  [{ tingkat_pendidikan_id: '8' }, 'Kelas VIII'],
  [{ tingkat_pendidikan_id: '', nama_rombel: 'ix b' }, 'Kelas IX'],
  [{ nama_rombel: 'XIII TOI 1' }, 'Kelas XIII'],
  [{ nama_rombel: '10 A' }, 'Kelas X'],
  [{ nama_rombel: 'Pramuka' }, 'Lainnya'],
])('the minutes count %j in the group %s', (dapodikRaw, group) => {
  expect(tingkatGroupOf({ dapodikRaw } as never)).toBe(group)
})
