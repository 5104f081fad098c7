import { expect, test } from 'vitest'

import { openTrial } from '../engine/trial.ts'

const path = 'kesiswaan/pembina-upacara'

test('a rotation made anew skips holidays and keeps what was held', async () => {
  const { ask, records } = openTrial()
  const before = records.find(path)
  const { semester_id, tanggal: holiday } = before.at(-1)!
  records.put('kurikulum/kalender', {
    id: 'l',
    jenis: 'LIBUR_SEKOLAH',
    tanggal_mulai: holiday,
    tanggal_selesai: holiday,
  })
  const body = { semester_id, guru_ids: ['guru-guru'], overwrite: true }
  expect((await ask('guru', 'POST', `${path}/auto-generate`, body)).status).toBe(403)
  expect((await ask('kesiswaan', 'POST', `${path}/auto-generate`, body)).status).toBe(200)

  const dates = records.find(path).map(({ tanggal }) => tanggal)
  expect(dates).not.toContain(holiday)
  expect(new Set(dates).size).toBe(dates.length)
  expect(records.find(path)).toEqual(expect.arrayContaining(before.filter(({ status }) => status !== 'TERJADWAL')))
})

test.each([
  ['kurikulum', 'tenants/cakrawala', { shift_jam_pelajaran: { shifts: [] } }, 200],
  ['kurikulum', 'tenants/cakrawala', { name: 'Sekolahku' }, 403],
  ['guru', 'tenants/cakrawala', { shift_jam_pelajaran: { shifts: [] } }, 403],
  ['hubin', 'kurikulum/periode-kbm/pkl-12', { aktif: false }, 200],
  ['hubin', 'kurikulum/periode-kbm/pkl-12', { tipe: 'KBM_BLOK' }, 403],
  ['hubin', 'kurikulum/periode-kbm/blok-11', { aktif: false }, 403],
])('%s changes %s with %j: %i', async (who, address, body, status) => {
  expect((await openTrial().ask(who, 'PUT', address, body)).status).toBe(status)
})

test("the ceremony reminder's trial goes through the school's gateway", async () => {
  const { ask, records } = openTrial()
  const { id } = records.find('whatsapp/groups')[0]!
  await ask('kesiswaan', 'POST', 'kesiswaan/pembina-upacara/test-wa', { targetGroupId: id })
  expect(records.find('whatsapp/outbox', { to: id })).toHaveLength(1)
})
