/*
 * Plays whole exam sittings through the exam room on a hand-driven clock and checks its state, the
 * requests it makes and what the device keeps. Most tests let `begun` bring a student into the
 * room against a mocked API, then change what that API tells, let time pass and perhaps load the
 * page again. `started` is shared and mutable: the mock reads it at each start, so a test changes
 * it before the load that should notice. The last test lets a simulated school answer in place of
 * the fixed replies, since there the two sides' clocks must disagree.
 */
import { openExamSchool } from '@tests/examSchool'
import { expect, onTestFinished, test, vi } from 'vitest'

import { Failure } from '@/core/request'
import { cleanMyExam } from '@/exams/answers'
import type { StartedExam } from '@/exams/rules'

import { handClock, phone, settle } from './fixtures'
import type { World } from './roomState'

type Api = World['api']
const soal = ['s1', 's2'].map((id) => ({ id, konten_pertanyaan: id, gambar_stimulus_url: null, opsi_jawaban_json: [] }))

/**
 * Fields in `first` win over the defaults even when they are undefined, which is how a test takes
 * away the attempt's name or the violation count. Unless overridden, 600 of 3600 seconds are left.
 */
async function begun(first: Partial<StartedExam> = {}) {
  const clock = handClock()
  const started: StartedExam = {
    soal,
    durasi_menit: 60,
    sisa_waktu_detik: 600,
    setting_keamanan: {},
    jawaban_tersimpan: [],
    attempt_id: 'first',
    jumlah_pelanggaran: 0,
    ...first,
  }
  // The start reply is spread anew at each call, so later changes to `started` reach the next
  // load. It carries a server time only for a named attempt; without one the answer sheet leaves
  // its clock offset at 0.
  const api = {
    getMyExams: vi.fn<Api['getMyExams']>(async () => []),
    verifyToken: vi.fn<Api['verifyToken']>(async () => ({ jadwal_id: 'j', mapel: 'Sejarah' })),
    startExamSession: vi.fn<Api['startExamSession']>(async () => ({
      ...started,
      ...(started.attempt_id && { waktu_server: clock.now() }),
    })),
    syncAnswers: vi.fn<Api['syncAnswers']>(async () => null),
    recordViolation: vi.fn<Api['recordViolation']>(async () => null),
    submitFinal: vi.fn<Api['submitFinal']>(async () => ({})),
  }
  const device = phone(api, clock)
  const room = device.load({ jadwalId: 'j' })
  await settle()
  // Must come before `start`, which turns back a student who has not signed and would leave the
  // room at the confirmation.
  room.sign('data:image/png;base64,')
  room.start()
  await settle()
  // No link is passed, so the new room can get back in only through the running exam that the tab
  // remembers. Another `student` does not match the key stored with it and lands at the token
  // gate.
  async function reload(student?: string) {
    const next = device.load(undefined, student)
    await clock.pass(0)
    return next
  }
  return { api, clock, device, room, started, reload }
}

test('answers close to each other cost one request, and nothing counts as sent before it is', async () => {
  const { api, clock, device, room } = await begun()
  // Each choice puts the sync off to 1200 ms after itself. Choices at 0, 1100 and 2200 ms leave
  // one sync due at 3400 ms, which the loop's 3300 ms and the 100 ms after it just reach.
  for (const kode of 'ABC') {
    room.choose('s1', kode)
    await clock.pass(1100)
  }
  await clock.pass(100)
  expect(api.syncAnswers).toHaveBeenCalledOnce()
  room.choose('s2', 'D')
  // The device loses its network without the room being told, so the sync that is already
  // scheduled has to find this out itself when it comes due.
  device.network.isOn = false
  await clock.pass(1200)
  expect(room.state.getState().sync).toBe('offline')
  device.network.isOn = true
  room.setOnline(true)
  await clock.pass(1200)
  expect(api.syncAnswers.mock.lastCall![1].jawaban).toMatchObject([{ jawaban_siswa: 'C' }, { jawaban_siswa: 'D' }])
  expect(room.state.getState().sync).toBe('synced')
})

test('a reload goes on with the subject, the times, the violations and the question of the last answer', async () => {
  const { api, clock, room, started, reload } = await begun()
  room.goTo(1)
  await clock.pass(40_000)
  // Moving to a question does not store its index; answering does. Without this choice the reload
  // would open the first question.
  room.choose('s2', 'B')
  started.jumlah_pelanggaran = 2
  started.jawaban_tersimpan = [{ soal_id: 's2', jawaban_siswa: 'A', is_ragu: false }]
  expect((await reload()).state.getState()).toMatchObject({
    stage: 'EXAM_ROOM',
    session: { mapel: 'Sejarah' },
    index: 1,
    violations: 2,
  })
  // The stored record holds 40 seconds and one visit. Reopening the question adds the second
  // visit, and the 1.2 seconds until the sync round to one more second, which makes 41.
  await clock.pass(1200)
  expect(api.syncAnswers.mock.lastCall![1].jawaban).toMatchObject([
    { jawaban_siswa: 'B', durasi_detik: 41, revisit_count: 2 },
  ])
})

test('a page that is loaded again after a retake begins at the first question', async () => {
  const { clock, device, room, started, reload } = await begun()
  room.goTo(1)
  room.choose('s2', 'B')
  await clock.pass(60_000)
  // The stored answer carries the attempt 'first', so it is stale under 'second'. That alone makes
  // the load a retake: answers dropped, index 0 and a new start time.
  started.attempt_id = 'second'
  expect((await reload()).state.getState()).toMatchObject({ index: 0, answers: {} })
  expect(device.tab.started).toBe(clock.now())
})

/** What a school tells that gives no attempt a name, and counts the violations for itself. */
const unnamed = { attempt_id: undefined, jumlah_pelanggaran: undefined }

test.each([3600, 0])('who begins anew finds no old answers, though no attempt is named (%s s)', async (whole) => {
  const { clock, device, room, started, reload } = await begun({ ...unnamed, sisa_waktu_detik: whole })
  room.goTo(1)
  room.choose('s2', 'B')
  // Long enough for the sync at 1.2 seconds to mark the answer as sent. An unsent answer would not
  // be taken as a sign of a wiped attempt.
  await clock.pass(60_000)
  // The time runs on: the device's answers may be the only ones.
  started.sisa_waktu_detik = 3540
  // With 3540 of 3600 seconds left, the attempt is reckoned to have begun 60 + 30 seconds ago. The
  // answer is 60 seconds old, thus younger than that, and stays.
  expect((await reload()).state.getState()).toMatchObject({ index: 1, answers: { s2: { jawaban: 'B' } } })
  started.sisa_waktu_detik = whole
  // With the whole time left, the attempt is reckoned to have begun only 30 seconds ago. An answer
  // sent 60 seconds ago, which the server no longer lists, must belong to an earlier one. A told
  // time of 0 counts as the whole 3600.
  expect((await reload()).state.getState()).toMatchObject({ index: 0, answers: {}, secondsLeft: 3600 })
  expect([device.records.size, device.tab.started]).toEqual([0, clock.now()])
})

test('answers that reach the server while the questions are read again are not taken for lost', async () => {
  const { api, clock, room, started } = await begun({ ...unnamed, sisa_waktu_detik: 0 })
  api.syncAnswers.mockRejectedValue(new Failure(''))
  room.choose('s1', 'A')
  await clock.pass(60_000)
  // Told before they arrived, and long on its way.
  api.startExamSession.mockReturnValueOnce(new Promise((arrive) => clock.after(21_000, () => arrive(started))))
  room.reloadQuestions()
  // From here syncs succeed. The periodic one at 80 seconds arrives while the questions are on
  // their way until 81, so the answer is not marked as sent. If it were, the empty list in the
  // late reply would make the room discard it.
  api.syncAnswers.mockResolvedValue(null)
  await clock.pass(23_000)
  expect(room.state.getState().answers).toMatchObject({ s1: { jawaban: 'A' } })
})

test('only a refusal discards a running exam, and the next student never resumes it', async () => {
  const { api, device, reload } = await begun()
  expect((await reload('salsa')).state.getState()).toMatchObject({ stage: 'TOKEN_GATE', signature: null })
  // This failure is no refusal, so the tab keeps the running exam and a retry can still enter. The
  // 409 further down is one, and makes the room forget it.
  api.startExamSession.mockRejectedValueOnce(new Failure('Tidak ada jaringan'))
  const room = await reload()
  expect(room.state.getState().restoring).toBe('unreachable')
  room.retryRestore()
  await settle()
  expect(room.state.getState().stage).toBe('EXAM_ROOM')
  api.startExamSession.mockRejectedValueOnce(new Failure('Sesi ditutup', { isRefusal: true, status: 409 }))
  expect((await reload()).state.getState().tokenError?.message).toBe('Sesi ditutup')
  expect(device.tab.running).toBeUndefined()
})

test('whoever is let in again after the token has changed types the new one, and keeps the answers', async () => {
  const { api, clock, room } = await begun()
  const refusal = (code: string) => new Failure(code, { isRefusal: true, status: 409, code })
  async function reload() {
    api.startExamSession.mockRejectedValueOnce(refusal('TOKEN_INVALID'))
    room.reloadQuestions()
    await settle()
    return room.state.getState().stage
  }
  room.choose('s1', 'A')
  // A token that no longer holds does not put out a student whose syncs are accepted. Only after
  // the refused sync below does the same error lead to the token gate.
  expect(await reload()).toBe('EXAM_ROOM')
  api.syncAnswers.mockRejectedValueOnce(refusal('SESSION_RESET'))
  await clock.pass(1200)
  expect(await reload()).toBe('TOKEN_GATE')
  room.typeToken('baru')
  room.submitToken()
  await settle()
  // No new signature is needed, since the way back to the token gate clears the token but keeps
  // the signature.
  room.start()
  await settle()
  expect(api.startExamSession.mock.lastCall![0].token_masuk).toBe('BARU')
  expect(room.state.getState()).toMatchObject({ stage: 'EXAM_ROOM', answers: { s1: { jawaban: 'A' } } })
})

test('a page that is opened once the school has finished hands in what only the phone holds', async () => {
  const { api, device, room } = await begun()
  room.choose('s1', 'A')
  // With no running exam in the tab, the new page follows its link instead of restoring, and meets
  // the refusal there.
  device.tab.running = undefined
  const over = new Failure('Anda sudah menyelesaikan ujian ini.', {
    isRefusal: true,
    status: 409,
    code: 'ALREADY_FINISHED',
  })
  api.verifyToken.mockRejectedValue(over)
  api.submitFinal.mockRejectedValueOnce(new Failure(''))
  device.load({ jadwalId: 'j' })
  await settle()
  // The failed hand-in must leave the record on the device, or the next page would have nothing to
  // send.
  expect(device.records.size).toBe(1)
  const next = device.load({ jadwalId: 'j' })
  await settle()
  // Only s1 is expected: this hand-in lists the answered questions, while a normal submission
  // lists all of them.
  const jawaban_final = [expect.objectContaining({ soal_id: 's1', jawaban_siswa: 'A' })]
  expect(api.submitFinal.mock.lastCall).toEqual(['j', { jawaban_final, attempt_id: 'first' }])
  expect([next.state.getState().stage, device.records.size]).toEqual(['COMPLETED', 0])
})

test('so does one that waits for a new token when the exam is closed', async () => {
  const { api, room, reload } = await begun()
  room.choose('s1', 'A')
  const refused = (code: string) => new Failure(code, { isRefusal: true, status: 409, code })
  api.startExamSession.mockRejectedValueOnce(refused('TOKEN_INVALID'))
  // The refused restore forgets the tab's exam but leaves the session in the state. Its id tells
  // the later refusal whose answers to hand in, as this room has no link.
  const next = await reload()
  api.verifyToken.mockRejectedValueOnce(refused('ALREADY_FINISHED'))
  next.typeToken('baru')
  next.submitToken()
  await settle()
  expect(api.submitFinal.mock.lastCall![1].jawaban_final).toMatchObject([{ soal_id: 's1', jawaban_siswa: 'A' }])
  expect(next.state.getState().stage).toBe('COMPLETED')
})

test('no time told is the whole duration, also after a reload', async () => {
  const { room, reload } = await begun({ sisa_waktu_detik: 0 })
  expect(room.state.getState().secondsLeft).toBe(3600)
  expect((await reload()).state.getState()).toMatchObject({ stage: 'EXAM_ROOM', secondsLeft: 3600 })
})

test('who has finished by now leaves the room, unless the server lacks answers', async () => {
  const sit = async () => {
    const { api, clock, room } = await begun(unnamed)
    api.getMyExams.mockResolvedValue([cleanMyExam({ id: 'j', status_peserta: 'FINISHED' })])
    api.submitFinal.mockRejectedValue(new Failure('Sudah diselesaikan.', { isRefusal: true, status: 400 }))
    async function handIn() {
      room.submit()
      await settle()
      return room.state.getState()
    }
    return { clock, room, handIn }
  }
  const { clock, room, handIn } = await sit()
  room.choose('s1', 'A')
  // The exam is listed as finished, but no sync has delivered the answer yet, so leaving would
  // lose it. The failed submission schedules a sync, and once that arrives the next attempt may
  // complete.
  expect(await handIn()).toMatchObject({ stage: 'EXAM_ROOM', submitError: 'Sudah diselesaikan.' })
  await clock.pass(1200)
  expect(await handIn()).toMatchObject({ stage: 'COMPLETED' })
  // Without any answer there is nothing that the server could lack, so the first refusal is enough
  // to leave.
  const idle = await sit()
  expect(await idle.handIn()).toMatchObject({ stage: 'COMPLETED' })
})

test('a session that is closed, and takes no submission either, is not asked without end', async () => {
  const { api, clock, room } = await begun()
  const closed = new Failure('Sesi ditutup.', { isRefusal: true, status: 409, code: 'SESSION_CLOSED' })
  api.syncAnswers.mockRejectedValue(closed)
  api.submitFinal.mockRejectedValue(closed)
  room.choose('s1', 'A')
  // Time for about twelve rounds of 1.2 seconds if sync and submission kept calling each other,
  // yet short of the periodic sync at 20 seconds, which would ask again.
  await clock.pass(15_000)
  expect(api.submitFinal).toHaveBeenCalledOnce()
  expect(room.state.getState()).toMatchObject({ stage: 'EXAM_ROOM', submitError: 'Sesi ditutup.' })
})

test('time runs on while the phone sleeps; a failed submission keeps the answers for the next', async () => {
  const { api, clock, device, room } = await begun()
  room.choose('s1', 'A')
  api.submitFinal.mockRejectedValueOnce(new Failure(''))
  // One second more than the 600 that are left, so the first tick afterwards finds the deadline
  // passed.
  clock.sleep(601_000)
  await clock.pass(5000)
  expect(api.submitFinal).toHaveBeenCalledOnce()
  expect(room.state.getState()).toMatchObject({
    stage: 'EXAM_ROOM',
    secondsLeft: 0,
    submitError: expect.stringContaining('Gagal'),
  })
  // Ignored, because no time is left: s2 is handed in below with an empty answer.
  room.choose('s2', 'B')
  device.tab.started = undefined
  room.submit()
  await settle()
  expect(api.submitFinal.mock.lastCall![1].jawaban_final).toMatchObject([{ jawaban_siswa: 'A' }, { jawaban_siswa: '' }])
  expect(room.state.getState()).toMatchObject({ stage: 'COMPLETED', minutesSpent: undefined })
  expect(device.records.size).toBe(0)
})

test('the third violation submits once, and what the submission itself raises is not counted', async () => {
  const { api, clock, room } = await begun({ jumlah_pelanggaran: undefined })
  room.choose('s1', 'A')
  // The third call reaches the default limit and marks the room as submitting before it returns,
  // so the fourth is already ignored.
  for (let n = 0; n < 4; n++) room.countViolation('TAB_SWITCH')
  // Read before any promise settles, since completing the exam removes the warning.
  expect(room.state.getState().warning).toContain('Pelanggaran 3 dari 3 - Terjadi pada Soal No. 1')
  await clock.pass(30_000)
  room.countViolation('FULLSCREEN_EXIT')
  // Three violations, one submission and no sync: submitting cancels the sync that the choice had
  // scheduled for 1.2 seconds later.
  expect([api.recordViolation, api.submitFinal, api.syncAnswers].map(({ mock }) => mock.calls.length)).toEqual([
    3, 1, 0,
  ])
})

test('whoever is let in again has the violations cleared', async () => {
  const { api, room } = await begun({ ...unnamed, sisa_waktu_detik: 3600 })
  async function reload() {
    room.reloadQuestions()
    await settle()
    return room.state.getState()
  }
  room.choose('s1', 'A')
  room.countViolation('TAB_SWITCH')
  expect((await reload()).violations).toBe(1)
  api.submitFinal.mockRejectedValueOnce(new Failure('Anda didiskualifikasi.', { isRefusal: true, status: 403 }))
  for (let n = 0; n < 2; n++) room.countViolation('TAB_SWITCH')
  await settle()
  // The server gives no count, so the room keeps its own, as with the 1 above. At 3 of 3 it starts
  // again from 0, because a student over the limit would not have been let in.
  expect(await reload()).toMatchObject({ stage: 'EXAM_ROOM', violations: 0, answers: { s1: { jawaban: 'A' } } })
})

test('a phone that was 40 minutes slow, and is corrected, goes on: with and without a network', async () => {
  const school = openExamSchool(60)
  const clock = handClock()
  const realNow = Date.now
  // Everything that reads `Date.now` now follows the hand clock, while the phone sees that clock
  // shifted by `wrongBy`. The real function is put back even if the test fails.
  Date.now = clock.now
  onTestFinished(() => void (Date.now = realNow))
  let wrongBy = -40 * 60_000
  const ask = async (address: string, body: object) => {
    if (!device.network.isOn) throw new Failure('')
    return school.ask(address, 'one', body) as never
  }
  const api: Api = {
    getMyExams: async () => [],
    verifyToken: async () => ({ jadwal_id: school.jadwal.id, durasi_menit: 60 }),
    startExamSession: (body) => ask('start', body),
    syncAnswers: (_, body) => ask('sync', body),
    recordViolation: (_, body) => ask('violation', body),
    submitFinal: (_, body) => ask('submit', body),
  }
  const device = phone(api, { ...clock, now: () => clock.now() + wrongBy })
  const room = device.load({ jadwalId: school.jadwal.id, token: school.jadwal.token_ujian })
  await clock.pass(500)
  room.sign('x')
  room.start()
  await clock.pass(25 * 60_000)
  // The phone's clock jumps 40 minutes ahead, so 25 minutes into the exam it reads 65 and the
  // deadline seems past. The room asks the school before submitting and takes over its time: 3600
  // - 1500 - 3 = 2097 seconds.
  wrongBy = 0
  await clock.pass(3000)
  expect(room.state.getState()).toMatchObject({ stage: 'EXAM_ROOM', secondsLeft: 2097 })

  const setOnline = (isOn: boolean) => room.setOnline((device.network.isOn = isOn))
  setOnline(false)
  // The same jump without a network: nobody can correct the deadline, so the room tries to submit,
  // fails and stays.
  wrongBy = 40 * 60_000
  await clock.pass(3000)
  expect(room.state.getState()).toMatchObject({ stage: 'EXAM_ROOM', secondsLeft: 0 })
  setOnline(true)
  await clock.pass(3000)
  // The sync after reconnecting brings the school's time, which moves the deadline and clears the
  // error of the failed submission.
  expect(room.state.getState()).toMatchObject({ stage: 'EXAM_ROOM', submitError: undefined })
  expect(room.state.getState().secondsLeft).toBeGreaterThan(2000)
})
