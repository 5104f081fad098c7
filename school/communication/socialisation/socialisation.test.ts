/*
 * Checks the rules of the meeting through its routes, as different users and without signing in.
 * The tests lean on the seeded meeting, its token and its seeded attendance. Each opens a trial of
 * its own before it changes anything.
 */
import { expect, test } from 'vitest'

import type { SosialisasiAttendee } from '../../../src/communication/socialisation/rules.ts'
import { openTrial } from '../../engine/trial.ts'

const check = (tenantId: string, token: string) =>
  `public/sosialisasi/verify-session?tenantId=${tenantId}&token=${token}`

test('only the committee is told the token and the list; the link shows names and ids alone', async () => {
  const { ask } = openTrial()
  const { data: own } = await ask('guru', 'GET', 'academic/sosialisasi/session')
  // A teacher outside the committee gets their own row and no token. The student below has no row
  // at all.
  expect([own.qr_token, own.peserta.length]).toEqual([undefined, 1])
  expect((await ask('siswa', 'GET', 'academic/sosialisasi/session')).data.peserta).toEqual([])
  const { data } = await ask('', 'GET', check('cakrawala', 'LATIHAN2026'))
  expect(Object.keys(data.peserta[0])).toEqual(['guru_id', 'nama_guru'])
  // An empty token, another school's link and an unknown school get the same answer, so it does
  // not tell which part was wrong.
  for (const wrong of [check('cakrawala', ''), check('samudra', 'LATIHAN2026'), check('x', 'y')]) {
    expect((await ask('', 'GET', wrong)).status).toBe(404)
  }
})

test('a closed meeting takes no confirmation, and a new one ends the old token', async () => {
  const { ask } = openTrial()
  const entry = { tenantId: 'cakrawala', qrToken: 'LATIHAN2026', guruIdOrNip: '198703152011011004' }
  const confirm = async () => (await ask('', 'POST', 'public/sosialisasi/self-attend', entry)).status
  expect(await confirm()).toBe(200)
  await ask('kurikulum', 'POST', 'academic/sosialisasi/session', { status: 'SELESAI' })
  // The same person has already confirmed, yet the answer is 409: the meeting's status is checked
  // before an earlier record is looked for.
  expect(await confirm()).toBe(409)
  await ask('kurikulum', 'POST', 'academic/sosialisasi/reset', { namaAcara: 'Tahap 2' })
  expect(await confirm()).toBe(404)
})

test('who came stays on the list after leaving the school, and nobody else does', async () => {
  const { ask, records } = openTrial()
  const read = async (): Promise<SosialisasiAttendee[]> =>
    (await ask('kurikulum', 'GET', 'academic/sosialisasi/session')).data.peserta
  const before = await read()
  // Takes one person who came and one who did not, so the seeds must hold both kinds.
  const leaving = [true, false].map((came) => before.find(({ is_hadir }) => is_hadir === came)!.guru_id)
  for (const id of leaving) {
    // Leaving is played by switching off the account. The teacher's row stays, and the list still
    // finds the name there.
    const user = records.get('user', records.get('academic/guru', id)!.user_id)!
    records.put('user', { ...user, status: 'INACTIVE' })
  }
  const after = (await read()).map(({ guru_id }) => guru_id)
  expect(leaving.map((id) => after.includes(id))).toEqual([true, false])
})
