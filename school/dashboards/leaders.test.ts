import { expect, test } from 'vitest'

import { openTrial } from '../engine/trial.ts'

test('the briefing opens by its link alone, for a week, and names no student', async () => {
  const { ask, send, records, school } = openTrial()
  const path = 'reports/daily-briefing'
  const body = { targetPhoneOverride: '081234567890' }
  expect((await ask('guru', 'POST', `${path}/trigger-send`, body)).status).toBe(403)
  const { tokenUrl } = await ask('kepsek', 'POST', `${path}/trigger-send`, body)
  const read = (search: string) => send('', 'GET', path + search)
  const { search } = new URL(tokenUrl)

  const { data } = await read(search)
  const { siswa_hadir, total_siswa } = (await ask('kepsek', 'GET', 'dashboard/overview')).data
  expect(data.metrics[0].sub).toBe(`${siswa_hadir} dari ${total_siswa}`)
  const { hadirHariIni } = (await ask('kaprog', 'GET', 'dashboard/kaprog/stats')).data.penilaianStatus
  expect(Number(data.metrics[3].value)).toBeGreaterThanOrEqual(hadirHariIni)
  const [first] = (await ask('kepsek', 'GET', 'dashboard/kepsek/escalations')).data
  expect(JSON.stringify(data)).not.toContain(records.get('academic/siswa', first.id)!.nama_siswa)

  expect((await read('?token=lain')).status).toBe(404)
  const shared = school.store.of('system')
  for (const link of shared.find(`${path}/links`)) shared.put(`${path}/links`, { ...link, until: Date.now() - 1 })
  expect((await read(search)).status).toBe(404)
})

test('a head of programme reads the own major only', async () => {
  const { ask } = openTrial()
  const { data } = await ask('kaprog', 'GET', 'dashboard/kaprog/stats')
  expect(data.kelasKehadiranList.map(({ namaKelas }: { namaKelas: string }) => namaKelas.split(' ')[1])).toEqual([
    'PPLG',
    'PPLG',
    'PPLG',
  ])
  expect((await ask('kaprog', 'GET', 'dashboard/kaprog/stats?jurusan_id=AKL')).status).toBe(403)
  expect((await ask('guru', 'GET', 'dashboard/kaprog/stats')).status).toBe(403)
})
