import { expect, test } from 'vitest'

import { openTrial } from '../engine/trial.ts'

test('a semester brings its year along, and pupils who were promoted begin it', async () => {
  const { ask, school } = openTrial()
  const records = school.store.of('cakrawala')
  const [year] = records.find('academic/tahun-pelajaran', { is_active: false })
  const [semester] = records.find('academic/semester', { tahun_pelajaran_id: year!.id })
  records.put('academic/siswa', { ...records.get('academic/siswa', 'siswa-0001')!, status: 'NAIK' })

  await ask('kurikulum', 'PUT', `academic/semester/${semester!.id}/activate`)
  const running = (kind: 'academic/semester' | 'academic/tahun-pelajaran') =>
    records.find(kind, { is_active: true }).map(({ id }) => id)
  expect([running('academic/semester'), running('academic/tahun-pelajaran')]).toEqual([[semester!.id], [year!.id]])
  expect(records.get('academic/siswa', 'siswa-0001')).toMatchObject({ status: 'AKTIF' })
})
