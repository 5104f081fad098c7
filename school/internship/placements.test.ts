import { expect, test, vi } from 'vitest'

import { addDays, today } from '../engine/clock.ts'
import { openTrial } from '../engine/trial.ts'

const day = `pkl-1-${today()}`

test('everybody reaches only their own placements', async () => {
  const { ask } = openTrial()
  const counts = await Promise.all(
    ['petugas', 'siswa', 'pembimbing', 'guru', 'walikelas'].map(
      async (who) => (await ask(who, 'GET', 'hubin/penempatan')).data.length,
    ),
  )
  expect(counts.slice(0, 4)).toEqual([1, 0, 12, 0])
  expect(counts[4]).toBeLessThan(2)
  const refused = await Promise.all([
    ask('petugas', 'GET', 'hubin/absensi/pkl-2'),
    ask('petugas', 'POST', 'hubin/absensi/check-in', { siswaPklId: 'pkl-3' }),
    ask('petugas', 'POST', 'hubin/penempatan/pkl-1/kunjungan', { catatan: 'Baik' }),
    ask('pembimbing', 'PUT', `hubin/absensi/pkl-14-${today()}/verify`),
    ask('pembimbing', 'POST', 'hubin/penempatan/kunjungan-kolektif', { pkl_ids: ['pkl-1', 'pkl-14'], catatan: 'Baik' }),
    ask('pembimbing', 'DELETE', 'hubin/penempatan/pkl-1'),
  ])
  expect(refused.map(({ status }) => status)).toEqual(Array(6).fill(403))
})

test("an intern's day: the school measures, keeps the supervisor's note, and leave spares it", async () => {
  const { ask, records } = openTrial()
  const here = { siswaPklId: 'pkl-1', latitude: -6.96, longitude: 107.63, is_dinas_luar: false }
  expect((await ask('petugas', 'POST', 'hubin/absensi/check-out', here)).status).toBe(409)
  expect((await ask('petugas', 'POST', 'hubin/absensi/check-in', here)).data).toMatchObject({
    is_outside_radius: true,
    distance_meters: 1112,
  })
  expect((await ask('petugas', 'POST', 'hubin/absensi/check-in', here)).status).toBe(409)

  const write = (who: string, ...entries: object[]) =>
    ask(who, 'PUT', 'hubin/absensi/pkl-1/logbook', { absensiId: day, kegiatan: JSON.stringify(entries) })
  const [work, note] = [
    { time: '08:00', text: 'Rapat' },
    { time: '09.00', text: 'Lengkapi', type: 'FEEDBACK' },
  ]
  await write('pembimbing', note)
  expect(JSON.parse((await write('petugas', work, { ...note, text: 'Bagus' })).data.kegiatan)).toEqual([work, note])

  const leave = {
    siswaPklId: 'pkl-1',
    status: 'SAKIT',
    keterangan: 'Demam',
    tanggal_mulai: today(),
    tanggal_selesai: addDays(today(), 2),
  }
  expect((await ask('petugas', 'POST', 'hubin/absensi/izin-sakit', leave)).data.count).toBe(2)
  expect(records.get('hubin/absensi', day)?.jam_masuk).toBeTruthy()
})

test('a verified day is closed to the intern, by the journal as by a later leave', async () => {
  const { ask, records } = openTrial()
  expect(await ask('petugas', 'POST', 'hubin/absensi/check-in', { siswaPklId: 'pkl-1' })).toMatchObject({ status: 200 })
  const write = () => ask('petugas', 'PUT', 'hubin/absensi/pkl-1/logbook', { absensiId: day, kegiatan: '[]' })
  expect(await write()).toMatchObject({ status: 200 })
  expect(await ask('pembimbing', 'PUT', `hubin/absensi/${day}/verify`)).toMatchObject({ status: 200 })
  expect(await write()).toMatchObject({ status: 409 })
  records.put('hubin/absensi', { ...records.get('hubin/absensi', day)!, status: 'IZIN', jam_masuk: null })
  const leave = { siswaPklId: 'pkl-1', status: 'SAKIT', keterangan: 'Demam', tanggal_mulai: today() }
  expect(await ask('petugas', 'POST', 'hubin/absensi/izin-sakit', leave)).toMatchObject({ status: 409 })
})

test('a planned transfer leaves the intern at work until its day, and counts once', async () => {
  const { ask, records } = openTrial()
  const statuses = async () =>
    (await ask('petugas', 'GET', 'hubin/penempatan/me')).data.map((row: { status: string }) => row.status)
  const eligible = async () =>
    (await ask('hubin', 'GET', 'hubin/penempatan/rekap?status=ELIGIBLE&limit=1000')).data.filter(
      (row: { siswa_id: string }) => row.siswa_id === records.get('hubin/penempatan', 'pkl-1')?.siswa_id,
    )
  const move = (last: number, first: number) =>
    ask('hubin', 'POST', 'hubin/penempatan/pkl-1/mutasi', {
      mitra_id_baru: 'mitra-8',
      tanggal_selesai_lama: addDays(today(), last),
      tanggal_mulai_baru: addDays(today(), first),
    })
  expect((await move(7, 6)).status).toBe(422)
  expect((await move(7, 8)).data).toMatchObject({ status: 'AKTIF', mitra_id: 'mitra-8' })
  expect(await statuses()).toEqual(['AKTIF', 'AKTIF'])
  expect(await eligible()).toMatchObject([{ id: 'pkl-1' }])
  expect((await ask('petugas', 'POST', 'hubin/absensi/check-in', { siswaPklId: 'pkl-1' })).status).toBe(200)

  vi.setSystemTime(Date.now() + 9 * 86_400_000)
  expect((await statuses()).toSorted()).toEqual(['AKTIF', 'SELESAI'])
  expect(await eligible()).toMatchObject([{ mitra_id: 'mitra-8' }])
})

test('a refused transfer leaves the old placement open, and an import places nobody twice', async () => {
  const { ask, records } = openTrial()
  const move = { tanggal_selesai_lama: today(), tanggal_mulai_baru: today(), mitra_id_baru: 'tidak-ada' }
  expect((await ask('hubin', 'POST', 'hubin/penempatan/pkl-1/mutasi', move)).status).toBe(422)
  expect(records.get('hubin/penempatan', 'pkl-1')?.status).toBe('AKTIF')

  const items = ['siswa-0001', 'siswa-0002', 'siswa-0001'].map((siswa_id, n) => ({
    siswa_id,
    mitra_nama: n ? 'BENGKEL MAJU' : 'Bengkel Maju',
    create_mitra_if_missing: true,
    tanggal_mulai: today(),
  }))
  expect((await ask('hubin', 'POST', 'hubin/penempatan/import-excel', { items })).data).toEqual({
    created: 2,
    skipped: 1,
    mitra_created: 1,
  })
})
