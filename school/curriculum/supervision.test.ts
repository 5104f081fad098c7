import { expect, test } from 'vitest'

import { openTrial } from '../engine/trial.ts'

test('only the observed teacher assesses himself, until the visit is over, and he never scores it', async () => {
  const { ask, records } = openTrial()
  const path = `kurikulum/supervisi/${records.find('kurikulum/supervisi', { guru_id: 'guru-guru', status: 'SCHEDULED' })[0]!.id}`
  const assess = async (who: string) =>
    (await ask(who, 'PUT', `${path}/self-assessment`, { target_pembelajaran: 'Siswa memahami matriks' })).status
  const score = async (who: string) => (await ask(who, 'PUT', path, { nilai: 90, status: 'COMPLETED' })).status
  expect([await assess('walikelas'), await assess('kurikulum'), await assess('guru')]).toEqual([403, 403, 200])
  expect([await score('guru'), await score('kurikulum'), await assess('guru')]).toEqual([403, 200, 409])
})

test("a teacher neither reads the evaluation nor takes over a colleague's flow", async () => {
  const { ask } = openTrial()
  const flow = {
    id: 'atp-E',
    guru_id: 'guru-walikelas',
    mapel_id: 'MTK',
    fase: 'E',
    nama_atp: 'ATP',
    tujuan_pembelajaran: [],
  }
  expect((await ask('guru', 'GET', 'kurikulum/evaluasi-kinerja')).status).toBe(403)
  expect((await ask('walikelas', 'POST', 'kurikulum/atp', flow)).status).toBe(403)
})
