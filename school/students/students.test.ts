import { expect, test } from 'vitest'

import { openTrial } from '../engine/trial.ts'

test('pupils see the names of others, not their papers', async () => {
  const { data } = await openTrial().ask('siswa', 'GET', 'academic/siswa/siswa-0001')
  expect(data).toMatchObject({ id: 'siswa-0001', nama_siswa: expect.any(String) })
  expect(Object.keys(data)).not.toContain('nik')
})
