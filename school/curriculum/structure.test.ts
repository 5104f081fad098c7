import { expect, test } from 'vitest'

import { openTrial } from '../engine/trial.ts'

test("a copy keeps the target year's rows unless it is to overwrite them", async () => {
  const { ask, records } = openTrial()
  const [from, to] = records.find('academic/tahun-pelajaran').map(({ id }) => id)
  const place = { tahun_pelajaran_id: to!, tingkat: 10, mapel_id: 'MTK' }
  await ask('kurikulum', 'POST', 'kurikulum/struktur', { ...place, jp_per_minggu: 9 })
  const hoursAfter = async (overwrite: boolean) => {
    await ask('kurikulum', 'POST', 'kurikulum/struktur/clone', {
      from_tahun_pelajaran_id: from,
      to_tahun_pelajaran_id: to,
      overwrite,
    })
    return records.find('kurikulum/struktur', place).map(({ jp_per_minggu }) => jp_per_minggu)
  }
  expect([await hoursAfter(false), await hoursAfter(true)]).toEqual([[9], [4]])
})

test('a major’s own hours leave the subject where report cards have it', async () => {
  const { ask, records } = openTrial()
  const [shared] = records.find('kurikulum/struktur', { mapel_id: 'SEJ', tingkat: 10 })
  records.put('kurikulum/struktur', { ...shared!, urutan: 7, is_active: false })
  const { id: _id, urutan: _urutan, ...place } = { ...shared!, jurusan_id: 'TKJ', jp_per_minggu: 5 }
  const { data } = await ask('kurikulum', 'POST', 'kurikulum/struktur', place)
  expect(data).toMatchObject({ jurusan_id: 'TKJ', urutan: 7, is_active: false })
})
