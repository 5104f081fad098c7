/*
 * Tries the copying of a curriculum structure from one school year to another through the real
 * routes, with and without overwriting.
 */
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
  // The elements are awaited from left to right, so the careful copy runs first and finds the 9
  // intact; the second then brings in the 4.
  expect([await hoursAfter(false), await hoursAfter(true)]).toEqual([[9], [4]])
})
