/*
 * Plays students and school staff against a trial of the exam engine and checks who may enter,
 * which answers are kept, and how they are scored. A test opens its own trial, signs a student in
 * on one or more phones, starts the session and then sends syncs, violations or submissions, while
 * staff requests or direct writes to the records change things around it. Results are read from
 * the reply codes and from the stored sitting. A start has to come before answers can be built,
 * since they use the letters of the paper that the start returned.
 */
import { expect, onTestFinished, test, vi } from 'vitest'

import { reletter } from '../../src/exams/questions/rules.ts'
import { openTrial } from '../engine/trial.ts'
import { gradeOf, saveGrade, sheetIn } from '../grades/book.ts'
import { questionsOf } from './access.ts'

/**
 * The session that nearly everything here runs on. Five right answers score 25 and the full paper
 * 100, so one question is worth 5 points, and the expected scores below are multiples of that.
 */
const id = 'sesi-2-xi-pplg-1'
type Question = { id: string; opsi_jawaban_json: { kode: string; teks: string }[] }

/**
 * Builds a fresh trial and the helpers bound to it, so records changed in one trial do not reach
 * another. A test that needs several independent sittings calls this several times.
 */
async function open() {
  const trial = openTrial({ tokenSeconds: 24 * 3600 })
  const { records, login, send, ask } = trial
  const token_masuk = records.get('cbt/jadwal', id)!.token_ujian
  const siswa = records.find('academic/siswa', { user_id: 'siswa' })[0]!.id
  // Signs the same student in again and binds the requests to that sign-in's token. Two calls
  // therefore act as two devices, although both send the same device metadata.
  async function phone() {
    const { token } = (await login('siswa')).data
    const post = (path: string, body: object) => send(token, 'POST', `cbt/engine/${path}`, body)
    return {
      // The extra fields are spread last, so they replace whole top-level values: passing
      // metadata_perangkat drops the default signature instead of merging with it.
      start: (more = {}) =>
        post('start', { jadwal_ujian_id: id, token_masuk, metadata_perangkat: { tanda_tangan: 'x' }, ...more }),
      tell: (what: string, body: object) => post(`jadwal/${id}/${what}`, body),
    }
  }
  // Builds the right answer to a question as the student saw it. The stored key is turned into its
  // text, and the text into the letter on the student's paper, because shuffling may give them
  // different letters: a key B whose text was served under D yields D. It reads the stored
  // question at the time of the call, so answers must be built before a test edits or deletes it.
  // Of two options with equal text it picks the first one served.
  const right = (soal: Question) => {
    const { opsi_jawaban_json, kunci_jawaban } = records.get('cbt/soal', soal.id)!
    const { teks } = opsi_jawaban_json.find(({ kode }) => kode === kunci_jawaban)!
    return {
      soal_id: soal.id,
      jawaban_siswa: soal.opsi_jawaban_json.find((option) => option.teks === teks)!.kode,
      timestamp: 1,
    }
  }
  const supervise = (path: string, body?: object) => ask('pembimbing', 'POST', `cbt/jadwal/${id}/${path}`, body)
  const bank = records.get('cbt/jadwal', id)!.bank_soal_id
  const questions = () => questionsOf(records, bank)
  // Reads the record anew on each call, so a check after a request sees what that request stored.
  // The key joins session and student, and there is no such record to rely on before a start.
  const sitting = () => records.get('cbt/peserta', `${id}_${siswa}`)!
  return { ...trial, siswa, phone, right, supervise, bank, questions, sitting }
}
type Trial = Awaited<ReturnType<typeof open>>

test('students get no key, and teachers none of a bank that is not theirs', async () => {
  const { ask, phone, records } = await open()
  // Plants a recognisable secret in the active event, so that a leak of it would show in the
  // search below.
  records.put('cbt/event', { ...records.get('cbt/event', 'event-aktif')!, custom_token: 'RAHASIA' })
  const answers = [
    await (await phone()).start(),
    await ask('siswa', 'GET', 'cbt/engine/my-exams'),
    await ask('siswa', 'GET', 'cbt/settings/events'),
    await ask('sarpras', 'GET', `cbt/jadwal/${id}`),
  ]
  expect(answers.map(({ status }) => status)).toEqual([200, 200, 200, 200])
  // Searching the serialised replies finds a forbidden field at whatever depth it is nested.
  expect(JSON.stringify(answers)).not.toMatch(/kunci_jawaban|pembahasan|RAHASIA/)
  for (const path of ['cbt/bank-soal/bank-mtk-xi/soal', `cbt/jadwal/${id}/peserta`]) {
    for (const who of ['siswa', 'sarpras']) expect((await ask(who, 'GET', path)).status).toBe(403)
  }
})

test('students are told the room that was named for them, else that of their class', async () => {
  const { ask, records } = await open()
  const map = { 'xi-pplg-1': { slot_ruang: 'R.07', nama_ruang: 'Ruang 07' } }
  // Writes the room setting and then asks for the student's list, so the calls must run one after
  // the other, as the awaits in the array below make them do.
  const told = async (ruang_ujian: string) => {
    const jadwal = records.get('cbt/jadwal', id)!
    records.put('cbt/jadwal', {
      ...jadwal,
      setting_keamanan: { ...jadwal.setting_keamanan, ruang_ujian, kelas_room_map: map },
    })
    const exams: { id: string; ruang_ujian: string }[] = (await ask('siswa', 'GET', 'cbt/engine/my-exams')).data
    return exams.find((exam) => exam.id === id)!.ruang_ujian
  }
  // A named room is told as it stands. The multi-room value sends the lookup to the class map, and
  // there the slot R.07 is told, not the longer room name.
  expect([await told('Lab Bahasa'), await told('Multi-Ruang Kelas')]).toEqual(['Lab Bahasa', 'R.07'])
})

test('entry needs the class, the token, the time and the same device', async () => {
  const { ask, phone, supervise, siswa, records } = await open()
  const [first, second] = [await phone(), await phone()]
  expect((await first.start({ jadwal_ujian_id: 'sesi-2-x-akl-1' })).code).toBe('NOT_A_PARTICIPANT')
  expect((await first.start({ token_masuk: 'TOKENLESS' })).code).toBe('TOKEN_INVALID')
  // With no tolerance the trial's clock is already past the start, so the right class and token no
  // longer suffice.
  records.put('cbt/jadwal', { ...records.get('cbt/jadwal', id)!, toleransi_terlambat_menit: 0 })
  expect((await first.start()).code).toBe('LATE')
  // A remedial is open for its whole window.
  const { nama_sesi, ...jadwal } = records.get('cbt/jadwal', id)!
  // The name prefix alone makes the session a remedial. The tolerance is still zero here, yet the
  // token is accepted.
  records.put('cbt/jadwal', { ...jadwal, nama_sesi: `[REMEDIAL] ${nama_sesi}` })
  const { token_ujian } = jadwal
  expect((await ask('siswa', 'POST', 'cbt/engine/verify-token', { token_ujian })).status).toBe(200)
  // Takes the prefix off again, so that the entry below is owed to the dispensation and not to the
  // remedial rule.
  records.put('cbt/jadwal', { ...jadwal, nama_sesi })
  await supervise(`peserta/${siswa}/dispensasi`)
  expect((await first.start()).status).toBe(200)
  // Leaves 1000 seconds on record, a value that the second phone must get back after the reset
  // instead of a full exam.
  await first.tell('sync', { jawaban: [], sisa_waktu_detik: 1000 })
  expect((await second.start()).code).toBe('DEVICE_LOCKED')
  await supervise(`peserta/${siswa}/reset`, { mode: 'reconnect' })
  expect((await second.start()).data.sisa_waktu_detik).toBe(1000)
  // The reset moved the sitting to the second phone, so the first one's token is still signed in
  // but may no longer write.
  expect((await first.tell('sync', { jawaban: [] })).code).toBe('OTHER_DEVICE')
})

test('drawn signatures come with their papers, not with what is asked for again and again', async () => {
  const { phone, ask, records } = await open()
  const drawing = 'data:image/png;base64,DRAWING'
  await (await phone()).start({ metadata_perangkat: { tanda_tangan: drawing } })
  const jadwal = records.get('cbt/jadwal', id)!
  const setting_keamanan = { ...jadwal.setting_keamanan, tanda_tangan_pengawas_1: drawing }
  records.put('cbt/jadwal', { ...jadwal, setting_keamanan })
  const paths = [
    'cbt/jadwal',
    `cbt/jadwal/${id}/peserta?tanpa_ttd=true`,
    `cbt/jadwal/${id}`,
    `cbt/jadwal/${id}/peserta`,
  ]
  const answers = await Promise.all(paths.map((path) => ask('kurikulum', 'GET', path)))
  // In the order of the paths: the session list and the participants asked for without signatures
  // leave the drawing out, the single session and the full participant list carry it.
  expect(answers.map((one) => JSON.stringify(one).includes('DRAWING'))).toEqual([false, false, true, true])
  const listed = answers[0]!.data.items.find((one: { id: string }) => one.id === id)
  // The list still holds something truthy in place of the drawing, so a reader can tell that the
  // supervisor has signed.
  expect(listed.setting_keamanan.tanda_tangan_pengawas_1).toBeTruthy()
})

test('whom a pause has kept out is not late', async () => {
  const { phone, supervise, records } = await open()
  const { start } = await phone()
  // One minute of tolerance has already run out, which the refusal below confirms before the pause
  // is tried.
  records.put('cbt/jadwal', { ...records.get('cbt/jadwal', id)!, toleransi_terlambat_menit: 1 })
  expect((await start()).code).toBe('LATE')
  await supervise('pause')
  await supervise('activate')
  expect((await start()).status).toBe(200)
})

test("closing scores what was synced, and the student's own submission replaces that once", async () => {
  const { phone, right, supervise, sitting } = await open()
  const { start, tell } = await phone()
  const answers = (await start()).data.soal.map(right)
  // Five of twenty answers, so closing the session scores 25.
  await tell('sync', { jawaban: answers.slice(0, 5) })
  await supervise('complete')
  expect(sitting()).toMatchObject({ status: 'FINISHED', nilai_akhir: 25 })
  // These are five other questions. The score of 50 shows that they are joined to the five synced
  // ones, since alone they would give 25. The second submission holds all the answers and must
  // change nothing.
  await tell('submit', { jawaban_final: answers.slice(5, 10) })
  await tell('submit', { jawaban_final: answers })
  expect(sitting().nilai_akhir).toBe(50)
})

test.each([true, false])(
  'the third violation disqualifies, and the answers count (report first: %s)',
  async (isFirst) => {
    const { phone, right, sitting } = await open()
    const { start, tell } = await phone()
    const jawaban_final = (await start()).data.soal.map(right)
    const violate = () => tell('violation', { tipe_pelanggaran: 'TAB_SWITCH' })
    const submit = () => tell('submit', { jawaban_final })
    // Runs the steps strictly in turn. The third violation comes either before or after the
    // submission, and both orders must end in the same status with the full score.
    for (const step of [violate, violate, ...(isFirst ? [violate, submit] : [submit, violate])]) await step()
    expect(sitting()).toMatchObject({ status: 'DISQUALIFIED', nilai_akhir: 100 })
  },
)

test('answers handed in after closing keep the numbers that the student saw, and reach the report card', async () => {
  const { phone, right, records, ask, siswa } = await open()
  const jadwal = records.get('cbt/jadwal', id)!
  const automatic = { auto_transfer_rapor: true, target_rapor_slot: 'sumatif_4' as const }
  records.put('cbt/jadwal', { ...jadwal, setting_keamanan: { ...jadwal.setting_keamanan, ...automatic } })
  const sheet = sheetIn(records, { kelas_id: 'xi-pplg-1', mapel_id: 'MTK' })
  // Empties the grade slot first, so that the 100 found at the end can only have come from the
  // transfer.
  saveGrade(records, siswa, sheet, { sumatif_4: null })
  const { start, tell } = await phone()
  const soal: Question[] = (await start()).data.soal
  // The third question is synced first on purpose: numbering by order of arrival would make it
  // number 1.
  await tell('sync', { jawaban: [right(soal[2]!)] })
  await ask('pembimbing', 'POST', `cbt/jadwal/${id}/complete`)
  await tell('submit', { jawaban_final: soal.map(right) })
  // Matches the array by position and length, so the answers must lie in the order of the paper
  // and be numbered from 1.
  expect(records.get('cbt/peserta', `${id}_${siswa}`)!.jawaban_json).toMatchObject(
    soal.map((one, n) => ({ soal_id: one.id, nomor: n + 1 })),
  )
  expect(gradeOf(records, siswa, sheet)?.sumatif_4).toBe(100)
})

test('a phone that was cut off hands in late what was given in time, and nothing that came after the end', async () => {
  const { phone, right, sitting } = await open()
  const { start, tell } = await phone()
  const answers = (await start()).data.soal.map(right)
  const end = sitting().deadline!
  // Registered before the clock is moved, so the real time returns even when an expectation fails.
  // Without fake timers, setSystemTime replaces only Date, and awaited requests go on as usual.
  onTestFinished(() => void vi.useRealTimers())
  vi.setSystemTime(end + 9 * 60_000)
  const inTime = answers.slice(0, 5).map((item: object) => ({ ...item, dijawab_pada: end - 60_000 }))
  // Its clock was 40 minutes slow when the exam began, and has been corrected.
  const ahead = 40 * 60_000
  // Both stamps are 40 minutes ahead. The answer seems to be given 39 minutes after the end, but
  // its sending time is ahead of the server by the same 40 minutes. Taking that difference off
  // puts it one minute before the end, so it counts.
  Object.assign(inTime[0], { dijawab_pada: end - 60_000 + ahead, timestamp: Date.now() + ahead })
  const late = answers.slice(5, 10).map((item: object) => ({ ...item, dijawab_pada: Date.now() }))
  // Twenty answers go out: five given in time, five stamped after the end and ten with no time of
  // answering. Five are to be kept.
  await tell('sync', { jawaban: [...inTime, ...late, ...answers.slice(10)] })
  expect(sitting().jawaban_json).toHaveLength(5)
  // The school has finished for the student by now.
  vi.setSystemTime(end + 60 * 60_000)
  // Six answers now claim a time half a minute before the end, one more than was synced. The other
  // fourteen still have no such time, so the score is 6 times 5, or 30.
  const more = answers.slice(0, 6).map((item: object) => ({ ...item, dijawab_pada: end - 30_000 }))
  expect((await tell('submit', { jawaban_final: [...more, ...answers.slice(6)] })).status).toBe(200)
  expect(sitting().nilai_akhir).toBe(30)
})

// Both cases take the student out of the session's classes, one by moving the student and the
// other by moving the session.
test.each([
  [
    'changes class',
    ({ ask, siswa }: Trial) => ask('admin', 'PUT', `academic/siswa/${siswa}`, { kelas_id: 'xi-tjkt-1' }),
  ],
  [
    'is left out of the session',
    ({ ask }: Trial) =>
      ask('kurikulum', 'PUT', `cbt/jadwal/${id}`, { target_kelas_ids: ['xi-tjkt-1'], bypass_overlap_guard: true }),
  ],
])('who %s while at work hands in all the same', async (_, change) => {
  const trial = await open()
  const { start, tell } = await trial.phone()
  const jawaban_final = (await start()).data.soal.map(trial.right)
  // The change has to succeed, or the submission below would prove nothing.
  expect((await change(trial)).status).toBe(200)
  expect((await tell('submit', { jawaban_final })).status).toBe(200)
  expect(trial.sitting().nilai_akhir).toBe(100)
})

test('who signs in anew after the end hands in what the one phone holds that sat the exam', async () => {
  const { phone, right, supervise, siswa, sitting } = await open()
  const { attempt_id, soal } = (await (await phone()).start()).data
  const jawaban_final = soal.map(right)
  await supervise('complete')
  const anew = await phone()
  // A new sign-in is not the device that sat the exam. The attempt id from the start is what links
  // the answers to that sitting.
  expect((await anew.tell('submit', { jawaban_final })).code).toBe('OTHER_DEVICE')
  expect((await anew.tell('submit', { jawaban_final, attempt_id })).status).toBe(200)
  expect(sitting().nilai_akhir).toBe(100)

  // Here the same phone was reset and started again. It is still the one phone that sat the exam,
  // so a later sign-in may hand in with the id of its latest start.
  const again = await open()
  const page = await again.phone()
  await page.start()
  await again.supervise(`peserta/${siswa}/reset`, { mode: 'reconnect' })
  const now = (await page.start()).data
  await again.supervise('complete')
  const late = { jawaban_final: now.soal.map(again.right), attempt_id: now.attempt_id }
  expect((await (await again.phone()).tell('submit', late)).status).toBe(200)

  // Two different sign-ins have sat this one, so the first one's attempt id no longer suffices.
  // Nothing had been synced, and the refusal leaves the score at 0.
  const trial = await open()
  const first = (await (await trial.phone()).start()).data
  await trial.supervise(`peserta/${siswa}/reset`, { mode: 'reconnect' })
  await (await trial.phone()).start()
  await trial.supervise('complete')
  const { code } = await (await trial.phone()).tell('submit', { jawaban_final, attempt_id: first.attempt_id })
  expect([code, trial.sitting().nilai_akhir]).toEqual(['OTHER_DEVICE', 0])
})

test('who was to be let in again when the session closed hands in all the same, also after a lost answer', async () => {
  const { phone, right, supervise, siswa, sitting } = await open()
  const { start, tell } = await phone()
  const { attempt_id, soal } = (await start()).data
  const jawaban_final = soal.map(right)
  await supervise(`peserta/${siswa}/reset`, { mode: 'reconnect' })
  // While the session is open, a reset phone has to start again before it can hand in. Closing
  // lifts this, because starting is then no longer the way back.
  expect((await tell('submit', { jawaban_final, attempt_id })).code).toBe('SESSION_RESET')
  await supervise('complete')
  // The second round repeats the first, as a phone does that never received the reply. The same
  // submission must be accepted again and the score stay as it is.
  for (let n = 0; n < 2; n++) {
    expect((await tell('sync', { jawaban: jawaban_final, attempt_id })).code).toBe('SESSION_CLOSED')
    expect((await tell('submit', { jawaban_final, attempt_id })).status).toBe(200)
  }
  expect(sitting().nilai_akhir).toBe(100)
})

// The extra brackets are needed because test.each spreads the inner array into arguments; with
// them the whole order arrives as one.
test.each([[['add', 'admit']], [['admit', 'add']]])(
  'whose time was up has the minutes that were added: %s',
  async (order) => {
    const { phone, supervise, siswa, sitting, ask, records } = await open()
    const { start, tell } = await phone()
    await start()
    onTestFinished(() => void vi.useRealTimers())
    vi.setSystemTime(sitting().deadline!)
    await tell('sync', { jawaban: [], sisa_waktu_detik: 0 })
    await tell('submit', { jawaban_final: [] })
    const durasi_menit = records.get('cbt/jadwal', id)!.durasi_menit + 30
    // Functions rather than started requests, so that each step begins when its turn comes.
    const steps: Record<string, () => Promise<{ status: number }>> = {
      add: () => ask('kurikulum', 'PUT', `cbt/jadwal/${id}`, { durasi_menit }),
      admit: () => supervise(`peserta/${siswa}/reset`, { mode: 'reconnect' }),
    }
    for (const step of order) expect((await steps[step]!()).status).toBe(200)
    // Thirty added minutes are 1800 seconds. The clock stands at the old deadline, so nothing else
    // is left to add, whether the minutes came before or after the student was let in.
    expect((await start()).data.sisa_waktu_detik).toBe(1800)
  },
)

test('what comes after a day is refused, so that the phone keeps it', async () => {
  const { phone, right, records, sitting, supervise } = await open()
  const { start, tell } = await phone()
  const jawaban_final = (await start()).data.soal.map(right)
  await supervise('complete')
  // Closing must come first, since it makes the sitting a finished one. Its finishing time is then
  // moved back 25 hours, an hour beyond the day that is allowed.
  records.put('cbt/peserta', { ...sitting(), finalised_at: Date.now() - 25 * 3_600_000 })
  expect(await tell('sync', { jawaban: jawaban_final })).toMatchObject({ status: 409, code: 'TOO_LATE' })
  expect(await tell('submit', { jawaban_final })).toMatchObject({ status: 409, code: 'TOO_LATE' })
  expect(sitting().nilai_akhir).toBe(0)
})

test.each([
  [
    'an option is taken out of each question',
    async ({ ask, questions }: Trial) => {
      // Drops the first wrong option of each question. The remaining letters and the key may
      // shift, while the student's paper still shows the old ones.
      for (const { id: soal, opsi_jawaban_json: options, kunci_jawaban: key } of questions()) {
        const wrong = options.find(({ kode }) => kode !== key)
        const rest = options.filter((option) => option !== wrong).map((option) => ({ ...option, teks: option.teks! }))
        await ask('kurikulum', 'PUT', `cbt/soal/${soal}`, reletter(rest, key))
      }
    },
  ],
  [
    'all questions are deleted and imported again',
    async ({ ask, questions, bank }: Trial) => {
      // The questions are read before they are deleted, and their ids are left out, so the
      // imported ones cannot be recognised by id.
      const items = questions().map(({ id: _id, bank_soal_id: _bank, ...soal }) => soal)
      await ask('kurikulum', 'DELETE', `cbt/bank-soal/${bank}/soal`)
      expect((await ask('kurikulum', 'POST', `cbt/bank-soal/${bank}/soal/bulk-import`, { items })).status).toBe(200)
    },
  ],
  [
    'options are shuffled no longer',
    async ({ ask }: Trial) => {
      await ask('kurikulum', 'PUT', `cbt/jadwal/${id}`, { setting_keamanan: { shuffle_options: false } })
    },
  ],
])('who has begun keeps the questions that they were given: %s', async (_, change) => {
  const trial = await open()
  const { start, tell } = await trial.phone()
  const given: Question[] = (await start()).data.soal
  // Built before the change, because the lookup by id would find nothing once the questions have
  // been deleted.
  const answers = given.map(trial.right)
  await change(trial)
  // A repeated start must return the same questions in the same order with the same options and
  // letters.
  expect((await start({ metadata_perangkat: { recovery: true } })).data.soal).toEqual(given)
  await tell('submit', { jawaban_final: answers })
  expect(trial.sitting().nilai_akhir).toBe(100)
})

test('a mended text is shown to those at work, and a corrected key counts for those who have handed in', async () => {
  const { phone, right, ask, questions, sitting } = await open()
  const { start, tell } = await phone()
  const [first, second] = questions()
  const answers = (await start()).data.soal.map(right)
  const change = (soal: typeof first, body: object) => ask('kurikulum', 'PUT', `cbt/soal/${soal!.id}`, body)
  await change(first, { konten_pertanyaan: 'Tanpa salah ketik' })
  const again: { id: string; konten_pertanyaan: string }[] = (await start()).data.soal
  expect(again.find((soal) => soal.id === first!.id)!.konten_pertanyaan).toBe('Tanpa salah ketik')

  const isWrong = ({ kode }: { kode: string }) => kode !== second!.kunci_jawaban
  // Makes a wrong option the key before the student hands in. The answer that followed the old key
  // now fails, which costs one question: 95.
  await change(second, { kunci_jawaban: second!.opsi_jawaban_json.find(isWrong)!.kode })
  await tell('submit', { jawaban_final: answers })
  expect(sitting().nilai_akhir).toBe(95)
  // Puts the old key back after the submission. The score must rise to 100 without the student
  // sending anything again.
  await change(second, { kunci_jawaban: second!.kunci_jawaban })
  expect(sitting().nilai_akhir).toBe(100)
})

// Each letter before the space is the text of one option, and the letter after it is the key. So
// "xyx C" means A is x, B is y, C is x, and C is right. When the first x is taken out, the chosen
// C lives on as B, and "yx B" must still count it as right.
test.each([
  ['the first of two equal options is corrected', 'xyx C', 'zyx C'],
  ['the first of two equal options is taken out', 'xyx C', 'yx B'],
  ['a wrong key is corrected, and a slip in the right option', 'xyo A', 'xyz C'],
])('who has chosen C has answered well after %s', async (_, given, mended) => {
  const { phone, right, ask, records, questions, sitting } = await open()
  const saying = (text: string) => {
    const [options = '', kunci_jawaban = ''] = text.split(' ')
    return { opsi_jawaban_json: Array.from(options, (teks, n) => ({ kode: 'ABC'[n]!, teks })), kunci_jawaban }
  }
  const [soal] = questions()
  records.put('cbt/soal', { ...soal!, ...saying(given) })
  // With shuffling off, the C that the student sees is the C in the record.
  await ask('kurikulum', 'PUT', `cbt/jadwal/${id}`, { setting_keamanan: { shuffle_options: false } })
  const { start, tell } = await phone()
  const answers: { soal_id: string }[] = (await start()).data.soal.map(right)
  // The answer is set by hand, since looking it up by text would find A in "xyx", and in "xyo A"
  // the key is still the wrong one.
  const chosen = answers.map((one) => (one.soal_id === soal!.id ? { ...one, jawaban_siswa: 'C' } : one))
  await tell('submit', { jawaban_final: chosen })
  expect((await ask('kurikulum', 'PUT', `cbt/soal/${soal!.id}`, saying(mended))).status).toBe(200)
  expect(sitting().nilai_akhir).toBe(100)
})

// A corrected key is applied to papers already handed in only if the question is still the same.
// Mending "perangkta" keeps it the same, so the old answer turns wrong and the score is 95.
// Another word or number makes it a different question, and the 100 stands, even though 4 to 5 is
// a change of a single character.
test.each([
  ['numbers', 'Hasil 3 x 4?', 'Hasil 3 x 5?', 100],
  ['words', 'Mana perangkat masukan?', 'Mana perangkat keluaran?', 100],
  ['a slip', 'Mana perangkta masukan?', 'Mana perangkat masukan?', 95],
])('where %s and the key are changed, this class or the next is meant', async (_, given, now, score) => {
  const { phone, right, ask, records, questions, sitting } = await open()
  const [soal] = questions()
  records.put('cbt/soal', { ...soal!, konten_pertanyaan: given })
  const { start, tell } = await phone()
  await tell('submit', { jawaban_final: (await start()).data.soal.map(right) })
  const { kode } = soal!.opsi_jawaban_json.find((option) => option.kode !== soal!.kunci_jawaban)!
  await ask('kurikulum', 'PUT', `cbt/soal/${soal!.id}`, { konten_pertanyaan: now, kunci_jawaban: kode })
  expect(sitting().nilai_akhir).toBe(score)
})

test('of two pages on one phone the later answer counts, and added minutes reach both', async () => {
  const { phone, right, ask, records, sitting } = await open()
  const { start, tell } = await phone()
  const good = (await start()).data.soal.map(right)
  const now = Date.now()
  // Sets the time an answer was given apart from the time it was sent, both in milliseconds from
  // now.
  const at = (answers: typeof good, given: number, sent: number) =>
    answers.map((answer: object) => ({ ...answer, dijawab_pada: now + given, timestamp: now + sent }))
  // Any letter other than the right one will do, so A becomes B and the rest become A.
  const bad = good.map((answer: { jawaban_siswa: string }) => ({
    ...answer,
    jawaban_siswa: answer.jawaban_siswa === 'A' ? 'B' : 'A',
  }))
  const before = (await tell('sync', { jawaban: at(good, 5000, 6000) })).data.sisa_waktu_detik
  await ask('kurikulum', 'PUT', `cbt/jadwal/${id}`, { durasi_menit: records.get('cbt/jadwal', id)!.durasi_menit + 30 })
  // The wrong answers arrive later but were given earlier, at 1000 against 5000, so they must not
  // replace the good ones.
  const after = (await tell('sync', { jawaban: at(bad, 1000, 7000) })).data.sisa_waktu_detik
  // The full gain is 1800 seconds. The bound of 1740 leaves room for the time that passes between
  // the two syncs.
  expect(after - before).toBeGreaterThan(29 * 60)
  // No page learns in time that it is over already.
  records.put('cbt/peserta', { ...sitting(), deadline: sitting().deadline! - 20 * 60_000 })
  expect((await ask('kurikulum', 'PUT', `cbt/jadwal/${id}`, { durasi_menit: 10 })).status).toBe(409)
  await tell('submit', { jawaban_final: at(bad, 1000, 8000) })
  expect(sitting().nilai_akhir).toBe(100)
})
