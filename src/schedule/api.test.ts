/*
 * Runs the timetable requests against prepared answers and checks two things: which addresses are
 * asked after a failure, and how uneven answers are brought into one shape. A test signs in, sets
 * the answers it needs with `answerOnce`, calls `jadwalApi` and then looks at the result or at the
 * requests sent. The order matters, as an answer has to be in place before the call that meets it.
 */
import { answerOnce, requests, signIn } from '@tests/app'
import { expect, test } from 'vitest'

import { jadwalApi } from './api'

/**
 * In the order in which `getJadwalKegiatan` tries them; the tests below rely on that.
 */
const paths = ['/kesiswaan/jadwal-kegiatan', '/kurikulum/jadwal-kegiatan', '/academic/jenis-kegiatan-master']

// The last column is how many addresses are asked. An empty list ends the search at 1, while
// `data: null` counts as no answer and goes on, here through a 500 as well, to the third.
test.each([
  ['an empty list is an answer', [{ body: { success: true, data: [] } }], 1],
  ['a refusal moves on', [{ status: 403 }], 2],
  ['so does an answer without data', [{ body: { success: true, data: null } }, { status: 500 }], 3],
])('the activities: %s', async (_, steps, asked) => {
  await signIn()
  steps.forEach((step, index) => answerOnce('get', paths[index]!, step))
  await jadwalApi.getJadwalKegiatan({ aktif: true })
  // Other requests, such as those for signing in, are left out before the order is compared.
  expect(requests().flatMap(({ path }) => (paths.includes(path) ? path : []))).toEqual(paths.slice(0, asked))
})

test("an activity's times come without seconds", async () => {
  await signIn()
  const data = [{ id: 'apel', waktu_mulai: '06:30:00', waktu_selesai: '07:00:00' }]
  answerOnce('get', paths[0]!, { body: { success: true, data } })
  // The week compares times as texts, where `07:00:00` would come after `07:00`.
  expect(await jadwalApi.getJadwalKegiatan()).toMatchObject([{ waktu_mulai: '06:30', waktu_selesai: '07:00' }])
})

test('activities that no address gives are a failure, not an empty week', async () => {
  await signIn()
  // A 404 is an answer, so it leads on from the first two addresses. The failure of the last one
  // is what the caller gets.
  for (const path of paths) answerOnce('get', path, { status: 404 })
  await expect(jadwalApi.getJadwalKegiatan()).rejects.toMatchObject({ status: 404 })
})

test('after a lost answer, the types of activity are not taken for the week', async () => {
  await signIn()
  // 502 lies above the limit of 500 in `leadOn`, so the first failure comes out unchanged and the
  // list of types is not asked for.
  answerOnce('get', paths[0]!, { status: 502 })
  await expect(jadwalApi.getJadwalKegiatan()).rejects.toMatchObject({ status: 502 })
})

test('a rule that one office refuses is saved at the other', async () => {
  await signIn('kesiswaan@sekolah.test')
  const [policy] = (await jadwalApi.getJadwalKegiatanPolicySummary()).policies
  // Refuses the first address alone, so the change can only arrive through the second.
  answerOnce('put', `${paths[0]}/policy/${policy!.id}`, { status: 404 })
  await jadwalApi.updateJadwalKegiatanPolicy(policy!.id, { ...policy!, wajib_position_ids: ['WALIKELAS'] })
  // Read afresh, since the call itself does not show whether the change was stored.
  expect((await jadwalApi.getJadwalKegiatanPolicySummary()).policies[0]?.wajib_position_ids).toEqual(['WALIKELAS'])
})

test('a position without an id is chosen by its code', async () => {
  await signIn('kesiswaan@sekolah.test')
  // `policies` is absent as well, which checks that it becomes an empty list and not `undefined`.
  const data = { available_positions: [{ code: 'BPBK', name: 'Guru BK' }] }
  answerOnce('get', `${paths[0]}/policy-summary`, { body: { success: true, data } })
  expect(await jadwalApi.getJadwalKegiatanPolicySummary()).toMatchObject({
    available_positions: [{ id: 'BPBK' }],
    policies: [],
  })
})

test('a lesson may name its class, subject, teacher and room instead of holding their records', async () => {
  await signIn()
  // The hour comes as `jam_ke` here and has to arrive as the number `slot_index`.
  const lesson = { jam_ke: 3, nama_kelas: 'X AKL 1', nama_mapel: 'Akuntansi', nama_guru: 'Ani', ruangan: 'Lab 1' }
  answerOnce('get', '/kurikulum/jadwal-kbm', { body: { success: true, data: [lesson] } })
  expect(await jadwalApi.getJadwalKBM()).toMatchObject([
    {
      slot_index: 3,
      Kelas: { nama_kelas: 'X AKL 1' },
      Mapel: { nama_mapel: 'Akuntansi' },
      Guru: { nama_guru: 'Ani' },
      MasterRuangan: { nama_ruangan: 'Lab 1' },
    },
  ])
})

test('a lesson that was handed over never reads as given by its own teacher, also where his substitute is unnamed', async () => {
  await signIn()
  const lesson = { guru_id: 'ani', nama_guru: 'Ani' }
  const data = [{ ...lesson, guru_pelaksana_id: 'budi' }, { ...lesson, guru_pelaksana_id: 'ani' }, lesson]
  answerOnce('get', '/kurikulum/jadwal-kbm', { body: { success: true, data } })
  const rows = await jadwalApi.getJadwalKBM({})
  expect(rows.map(({ GuruPelaksana }) => GuruPelaksana?.nama_guru)).toEqual(['Guru pengganti', undefined, undefined])
})
