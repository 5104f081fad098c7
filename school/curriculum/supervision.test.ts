/*
 * Plays the supervision of lessons and the yearly evaluation through the routes, with a fresh
 * trial school in each test. The requests are made as different users, and the answers are
 * compared by status or by data. Where a lesson is handed over or a teacher goes on leave, the
 * tests write straight into the records and then ask the route again, so they show that the
 * answers follow the current rows.
 */
import { expect, test } from 'vitest'

import { today } from '../engine/clock.ts'
import { openTrial } from '../engine/trial.ts'

test('only the observed teacher assesses himself, until the visit is over, and he never scores it', async () => {
  const { ask, records } = openTrial()
  const path = `kurikulum/supervisi/${records.find('kurikulum/supervisi', { guru_id: 'guru-guru', status: 'SCHEDULED' })[0]!.id}`
  const assess = async (who: string) =>
    (await ask(who, 'PUT', `${path}/self-assessment`, { target_pembelajaran: 'Siswa memahami matriks' })).status
  // The date defaults to today because a visit completed on a future date is refused, as the 2099
  // case below shows.
  const score = async (who: string, tanggal = today()) =>
    (await ask(who, 'PUT', path, { nilai: 90, status: 'COMPLETED', tanggal })).status
  // Neither a colleague nor the curriculum head may fill it in; the observed teacher may.
  expect([await assess('walikelas'), await assess('kurikulum'), await assess('guru')]).toEqual([403, 403, 200])
  expect([await score('guru'), await score('kurikulum', '2099-01-05')]).toEqual([403, 422])
  // The order counts: scoring completes the visit, and the same self-assessment that gave 200
  // before now gives 409.
  expect([await score('kurikulum'), await assess('guru')]).toEqual([200, 409])
})

test('a visit that passes to a colleague does not take the self-assessment along', async () => {
  const { ask, records } = openTrial()
  const { id } = records.find('kurikulum/supervisi', { guru_id: 'guru-guru', status: 'SCHEDULED' })[0]!
  const assessment = { target_pembelajaran: 'Siswa memahami matriks', nilai_self: 60, catatan_self: 'Saya sakit' }
  await ask('guru', 'PUT', `kurikulum/supervisi/${id}/self-assessment`, assessment)
  const { data } = await ask('kurikulum', 'PUT', `kurikulum/supervisi/${id}`, { guru_id: 'guru-walikelas' })
  // The score and the note belong to the teacher who wrote them, so they must be empty once the
  // visit has another teacher.
  expect(data).toMatchObject({ guru_id: 'guru-walikelas', nilai_self: null, catatan_self: null })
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
  // The flow names guru-walikelas as its teacher, yet sending it under the id atp-E is still
  // refused: one's own name in the body does not open a colleague's row.
  expect((await ask('walikelas', 'POST', 'kurikulum/atp', flow)).status).toBe(403)
})

test("a visit is planned into one of the teacher's lessons, with a supervisor who is free then", async () => {
  const { ask, records } = openTrial()
  const { tanggal, guru_id } = records.get('kurikulum/supervisi', 'supervisi-1')!
  const { data } = await ask(
    'kurikulum',
    'GET',
    `kurikulum/supervisi/rekomendasi?guru_id=${guru_id}&tanggal=${tanggal}`,
  )
  const [{ jam_ke, kelas, mapel, recommended_supervisors: free }] = data
  // The observed teacher must not be offered as his own supervisor.
  expect(free).not.toContainEqual(expect.objectContaining({ id: guru_id }))
  const visit = { guru_id, supervisor_id: free[0].id, tanggal, jam_ke, kelas, mapel, nilai: null }
  expect((await ask('kurikulum', 'POST', 'kurikulum/supervisi', visit)).data).toMatchObject({
    mapel,
    status: 'SCHEDULED',
  })
  // Supervising oneself is refused as invalid input with 422, whereas booking the same supervisor
  // for a second teacher at that hour is a conflict, 409.
  expect((await ask('kurikulum', 'POST', 'kurikulum/supervisi', { ...visit, supervisor_id: guru_id })).status).toBe(422)
  expect((await ask('kurikulum', 'POST', 'kurikulum/supervisi', { ...visit, guru_id: 'guru-walikelas' })).status).toBe(
    409,
  )
  const path = `kurikulum/supervisi/rekomendasi?guru_id=${guru_id}&tanggal=${tanggal}`
  const [again] = (await ask('kurikulum', 'GET', path)).data
  // The visit saved above now occupies this supervisor, so the same question no longer offers him.
  expect(again.recommended_supervisors).not.toContainEqual(expect.objectContaining({ id: free[0].id }))

  const away = again.recommended_supervisors[0].id
  // Borrows an existing leave row for its other fields. The new id keeps that row in place, and
  // the two dates narrow the approved leave to the day of the visit.
  const leave = { ...records.find('piket/guru-izin')[0]!, id: 'dinas', guru_id: away, status: 'DISETUJUI' }
  records.put('piket/guru-izin', { ...leave, tanggal_mulai: tanggal, tanggal_selesai: tanggal })
  const [now] = (await ask('kurikulum', 'GET', path)).data
  expect(now.recommended_supervisors).not.toContainEqual(expect.objectContaining({ id: away }))
})

test('lessons that are handed over are judged with whoever gives them, and nobody leaves the evaluation', async () => {
  const { ask, records } = openTrial()
  const path = 'kurikulum/evaluasi-kinerja'
  const read = async (id: string) => (await ask('kurikulum', 'GET', `${path}/${id}`)).data
  const { length } = (await ask('kurikulum', 'GET', path)).data
  const before = await read('guru-guru')
  // Hands over every lesson of the teacher while he stays its guru_id, so planned and actual
  // teacher differ.
  for (const row of records.find('kurikulum/jadwal-kbm', { guru_id: 'guru-guru' }))
    records.put('kurikulum/jadwal-kbm', { ...row, guru_pelaksana_id: 'guru-toolman' })
  expect((await ask('kurikulum', 'GET', path)).data).toHaveLength(length)
  // With no lessons left to give, his two lesson pillars stand at 100 instead of dropping, and the
  // other pillars must not move.
  expect((await read('guru-guru')).pillarScores).toEqual({ ...before.pillarScores, kbmJam: 100, jurnalKbm: 100 })
  expect((await read('guru-toolman')).pillarScores.kbmJam).toBeGreaterThan(0)
})

test('a lesson that is handed over is offered as a visit to whoever gives it', async () => {
  const { ask, records } = openTrial()
  const { tanggal, guru_id } = records.get('kurikulum/supervisi', 'supervisi-1')!
  const lessonsOf = async (id: string) =>
    (await ask('kurikulum', 'GET', `kurikulum/supervisi/rekomendasi?guru_id=${id}&tanggal=${tanggal}`)).data.length
  const before = await lessonsOf(guru_id)
  for (const row of records.find('kurikulum/jadwal-kbm', { guru_id }))
    records.put('kurikulum/jadwal-kbm', { ...row, guru_pelaksana_id: 'guru-toolman' })
  // The first element guards against an empty day, on which 0 lessons before and after would prove
  // nothing. The last one expects exactly the lessons handed over, so guru-toolman must have none
  // of his own offered on that date.
  expect([before > 0, await lessonsOf(guru_id), await lessonsOf('guru-toolman')]).toEqual([true, 0, before])
})
