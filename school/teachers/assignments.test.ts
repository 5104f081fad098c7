import { expect, test } from 'vitest'

import { openTrial } from '../engine/trial.ts'
import { activeTeachers } from './active.ts'

test('clearing the assignments keeps those whose units have been taught', async () => {
  const { ask, school } = openTrial()
  const records = school.store.of('cakrawala')
  const lesson = records.find('kurikulum/jadwal-kbm', { kelas_id: 'xi-pplg-1', mapel_id: 'K-PPLG' })[0]!
  records.put('kurikulum/jadwal-kbm', { ...lesson, unit_pengajaran_id: 'unit-1' })
  const [year] = records.find('academic/tahun-pelajaran', { is_active: true })
  const { data } = await ask('kurikulum', 'POST', 'kurikulum/guru-mapel/clear', { tahun_pelajaran_id: year!.id })
  expect(data).toMatchObject({ kept: 1 })
  expect(records.find('kurikulum/guru-mapel', { tahun_pelajaran_id: year!.id })).toMatchObject([
    { id: 'tugas-kolaborasi' },
  ])
})

test('whoever has left is no teacher without lessons, and is listed until somebody has his', async () => {
  const { ask, records } = openTrial()
  const listed = async () => {
    const { data } = await ask('kurikulum', 'GET', 'kurikulum/struktur/beban-guru')
    return (data as { id: string }[]).map(({ id }) => id)
  }
  const all = await listed()
  expect(all).toHaveLength(activeTeachers(records).length)
  const [taught] = records.find('kurikulum/guru-mapel', { guru_id: 'guru-020' })
  for (const id of ['guru-020', 'guru-081']) records.put('user', { ...records.get('user', id)!, status: 'INACTIVE' })
  expect(taught).toBeTruthy()
  expect(await listed()).toEqual(all.filter((id) => id !== 'guru-081'))
})
