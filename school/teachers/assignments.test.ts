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

test('a shared subject goes into the next semester with its units, as its export wrote them', async () => {
  const { upload, records } = openTrial()
  const path = 'kurikulum/guru-mapel'
  const [first, second] = records.find('academic/guru')
  const cell = (last: string) => `Web: Dasar: ${first!.nama_guru} (6 JP, Sumatif 1); Basis Data: ${last} (2 JP)`
  const { data } = await upload('kurikulum', `${path}/import`, [
    ['Nama Guru', 'Mata Pelajaran', 'Kelas', 'Jurusan', 'Unit Pengajaran'],
    [first!.nama_guru, 'Bahasa Sunda', 'X PPLG 1', '', cell(second!.nama_guru!)],
    [first!.nama_guru, 'Bahasa Sunda', 'XI PPLG 1', '', '-'],
    [first!.nama_guru, 'Bahasa Sunda', 'X AKL 1', '', cell('Siapa')],
  ])
  expect(data).toMatchObject({ created: 2, errors: [{ row: 4, message: '"Siapa" tidak ditemukan.' }] })
  const mapel_id = records.find('academic/mapel', { nama_mapel: 'Bahasa Sunda' })[0]!.id
  const made = records.find(path, { guru_id: first!.id, mapel_id }).filter(({ kelas_id }) => kelas_id)
  expect(made.map(({ teaching_mode }) => teaching_mode)).toEqual(['COLLABORATION', 'SINGLE'])
  expect(records.find('kurikulum/unit-pengajaran', { guru_mapel_id: made[0]!.id })).toMatchObject([
    { nama_unit: 'Web: Dasar', guru_id: first!.id, jp_alokasi: 6, target_sumatif_slot: 'sumatif_1' },
    { nama_unit: 'Basis Data', guru_id: second!.id, jp_alokasi: 2, target_sumatif_slot: null },
  ])
})
