/*
 * Checks how exam scores reach the report cards, who may bring them there, and what still holds
 * after a corrected key, a change of class or a new school year. Each test opens a trial school of
 * its own, arranges its rows through records, and mostly acts through ask as a named user. Both
 * work on the same data, so a row put directly counts for the next request. The expectations then
 * read the answer's status or the stored rows and grades.
 */
import { expect, test } from 'vitest'

import { openTrial } from '../engine/trial.ts'
import { gradeOf, saveGrade, sheetIn } from '../grades/book.ts'
import { questionsOf } from './access.ts'
import { finished } from './participants.ts'

test('a transfer raises grades and fills gaps, never lowers one, and is not for the proctor', async () => {
  const { ask, records } = openTrial()
  const jadwal = records.get('cbt/jadwal', 'sesi-1-x-akl-1')!
  const mapel_id = records.get('cbt/bank-soal', jadwal.bank_soal_id)!.mapel_id
  const sheet = sheetIn(records, { kelas_id: 'x-akl-1', mapel_id })
  const sittings = records.find('cbt/peserta', { jadwal_ujian_id: jadwal.id, status: 'FINISHED' }).slice(0, 4)
  // Exam score first, existing grade second. 90 replaces 50, 60 leaves 80 alone and 70 fills the
  // gap, but a score of 0 does not fill one: that grade stays null.
  const cases = [
    [90, 50],
    [60, 80],
    [70, null],
    [0, null],
  ] as const
  for (const [n, [nilai_akhir, sumatif_4]] of cases.entries()) {
    records.put('cbt/peserta', { ...sittings[n]!, nilai_akhir })
    saveGrade(records, sittings[n]!.siswa_id, sheet, { sumatif_4 })
  }
  const body = { target_slot: 'sumatif_4', siswa_ids: sittings.map(({ siswa_id }) => siswa_id) }
  await ask('kurikulum', 'POST', `cbt/jadwal/${jadwal.id}/transfer-rapor`, body)
  expect(body.siswa_ids.map((id) => gradeOf(records, id, sheet)?.sumatif_4)).toEqual([90, 80, 70, null])
  // The body would do for the committee, so the refusal comes from who is asking.
  expect((await ask('pembimbing', 'POST', 'cbt/jadwal/sesi-2-xi-pplg-1/transfer-rapor', body)).status).toBe(403)
})

test('a session that nobody has closed is over with its day, and its scores arrive', async () => {
  const { ask, records } = openTrial()
  const jadwal = records.get('cbt/jadwal', 'sesi-1-x-akl-1')!
  const sheet = sheetIn(records, { kelas_id: 'x-akl-1', mapel_id: 'MTK', semester_id: jadwal.semester_id })
  const [sat] = records.find('cbt/peserta', { jadwal_ujian_id: jadwal.id, status: 'FINISHED' })
  // Emptied first, so that a grade found there later must have come from the closing.
  saveGrade(records, sat!.siswa_id, sheet, { sumatif_4: null })
  const settings = { ...jadwal.setting_keamanan, auto_transfer_rapor: true, target_rapor_slot: 'sumatif_4' as const }
  records.put('cbt/jadwal', { ...jadwal, status: 'ACTIVE', setting_keamanan: settings })
  // Nothing here closes the session explicitly: reading the list is what does it, and the transfer
  // comes along.
  await ask('kurikulum', 'GET', 'cbt/jadwal')
  expect(records.get('cbt/jadwal', jadwal.id)!.status).toBe('COMPLETED')
  // A second session is still running after the same request, so reading the list does not simply
  // close everything.
  expect(records.get('cbt/jadwal', 'sesi-2-x-akl-1')!.status).toBe('ACTIVE')
  // Puts a paused copy that ends the moment it starts, reads the list and returns what became of
  // it. The id is the same each time, so the second call replaces the first copy.
  const after = async (tanggal_mulai: string) => {
    records.put('cbt/jadwal', {
      ...jadwal,
      id: 'paused',
      status: 'PAUSED',
      tanggal_mulai,
      tanggal_selesai: tanggal_mulai,
    })
    await ask('kurikulum', 'GET', 'cbt/jadwal')
    return records.get('cbt/jadwal', 'paused')!.status
  }
  // On the day of the original session a paused copy is left waiting although its end has passed;
  // on the earlier date it is closed.
  expect([await after(jadwal.tanggal_mulai), await after('2026-01-05T07:30:00+07:00')]).toEqual(['PAUSED', 'COMPLETED'])
  // The copy shares the paper of the session under test, so it is taken away before the scores are
  // compared.
  records.remove('cbt/jadwal', 'paused')
  expect(gradeOf(records, sat!.siswa_id, sheet)?.sumatif_4).toBe(Math.round(sat!.nilai_akhir!))

  // What a wrong key has given is taken back with it.
  const isRight = ({ id, kunci_jawaban }: { id: string; kunci_jawaban: string }) =>
    sat!.jawaban_json.some((answer) => answer.soal_id === id && answer.jawaban_siswa === kunci_jawaban)
  // It has to be a question this student answered correctly, or changing its key would not cost
  // them any points.
  const soal = questionsOf(records, jadwal.bank_soal_id).find(isRight)!
  const kunci_jawaban = soal.opsi_jawaban_json.find(({ kode }) => kode !== soal.kunci_jawaban)!.kode
  await ask('kurikulum', 'PUT', `cbt/soal/${soal.id}`, { kunci_jawaban })
  const corrected = records.get('cbt/peserta', sat!.id)!.nilai_akhir!
  expect(corrected).toBeLessThan(sat!.nilai_akhir!)
  // Here the grade does go down, unlike in a transfer by hand: the session itself had supplied it,
  // so it follows the corrected score.
  expect(gradeOf(records, sat!.siswa_id, sheet)?.sumatif_4).toBe(Math.round(corrected))

  // But not below what another exam has given the same slot.
  await ask('kurikulum', 'PUT', `cbt/soal/${soal.id}`, { kunci_jawaban: soal.kunci_jawaban })
  // Read again, because jadwal still holds the row from before the closing and without the
  // automatic transfer.
  const over = records.get('cbt/jadwal', jadwal.id)!
  records.put('cbt/jadwal', { ...over, id: 'other' })
  // One point above the corrected score, so it is clear which of the two sittings the grade comes
  // from.
  const other = { ...sat!, id: 'other-one', jadwal_ujian_id: 'other', paper: undefined, nilai_akhir: corrected + 1 }
  records.put('cbt/peserta', other)
  await ask('kurikulum', 'PUT', `cbt/soal/${soal.id}`, { kunci_jawaban })
  // The wrong key brings this sitting back to corrected, but the other exam supports one point
  // more for the same slot, and the grade stops there.
  expect(gradeOf(records, sat!.siswa_id, sheet)?.sumatif_4).toBe(Math.round(corrected + 1))

  // In the next semester the report cards are out.
  const semester = records.get('academic/semester', jadwal.semester_id)!
  // The old semester is switched off and a copy under another id takes its place, which makes the
  // exam one of a past semester.
  records.put('academic/semester', { ...semester, is_active: false })
  records.put('academic/semester', { ...semester, id: 'genap', nama_semester: 'Genap' })
  await ask('kurikulum', 'PUT', `cbt/soal/${soal.id}`, { kunci_jawaban: soal.kunci_jawaban })
  // Restoring the key would raise the score if the semester were still running. Now neither the
  // sitting nor the grade moves.
  expect(records.get('cbt/peserta', sat!.id)!.nilai_akhir).toBe(corrected)
  expect(gradeOf(records, sat!.siswa_id, sheet)?.sumatif_4).toBe(Math.round(corrected + 1))
})

test('a teacher reaches a colleague’s sheet neither by a session of that subject nor by a transfer', async () => {
  const { ask, records } = openTrial()
  const bank = records.get('cbt/bank-soal', records.get('cbt/jadwal', 'sesi-1-x-akl-1')!.bank_soal_id)!
  // The paper belongs to this teacher but is in the colleague's subject, so owning the paper is
  // the one claim they have.
  const mine = { ...bank, id: 'bank-asing', guru_id: 'guru-bpbk', mapel_id: bank.mapel_id }
  records.put('cbt/bank-soal', mine)
  const session = {
    bank_soal_id: mine.id,
    nama_sesi: 'Remedial',
    tanggal_mulai: '2099-01-05T08:00:00+07:00',
    tanggal_selesai: '2099-01-05T09:00:00+07:00',
    durasi_menit: 60,
    target_kelas_ids: ['x-akl-1'],
  }
  expect(await ask('bpbk', 'POST', 'cbt/jadwal', session)).toMatchObject({ status: 403 })

  // The request above was refused, so the session is put in place directly to try the second way,
  // the transfer.
  const sat = records.get('cbt/jadwal', 'sesi-1-x-akl-1')!
  records.put('cbt/jadwal', { ...sat, bank_soal_id: mine.id })
  const siswa_ids = records.find('cbt/peserta', { jadwal_ujian_id: sat.id }).map(({ siswa_id }) => siswa_id)
  const transfer = { target_slot: 'sumatif_4', siswa_ids }
  expect(await ask('bpbk', 'POST', `cbt/jadwal/${sat.id}/transfer-rapor`, transfer)).toMatchObject({ status: 403 })
})

test('who has moved to a colleague’s class since is still called to the remedial of an automatic test', async () => {
  const { ask, records } = openTrial()
  const sat = records.get('cbt/jadwal', 'sesi-1-x-akl-1')!
  const automatic = { auto_transfer_rapor: true, target_rapor_slot: 'sumatif_1' as const }
  records.put('cbt/jadwal', { ...sat, setting_keamanan: automatic })
  const [moved] = records.find('cbt/peserta', { jadwal_ujian_id: sat.id, status: 'FINISHED' })
  await ask('kurikulum', 'PUT', `academic/siswa/${moved!.siswa_id}`, { kelas_id: 'x-titl-1' })
  // The token is left out so that the new session does not carry that of the one it was copied
  // from.
  const { token_ujian: _, ...session } = { ...sat, nama_sesi: 'Remedial', status: 'ACTIVE' }
  const remedialOf = async (parent_jadwal_id?: string) => {
    const setting_keamanan = { ...automatic, is_remedial: true, parent_jadwal_id, target_siswa_ids: [moved!.siswa_id] }
    return (await ask('guru', 'POST', 'cbt/jadwal', { ...session, setting_keamanan })).status
  }
  // The student is no longer in a class of this teacher. Naming the session they sat is what makes
  // the difference between 403 and 200.
  expect([await remedialOf(), await remedialOf(sat.id)]).toEqual([403, 200])

  // The score is the colleague's to bring over.
  const [assigned] = records.find('kurikulum/guru-mapel', { kelas_id: 'x-titl-1', mapel_id: 'MTK' })
  // Gives the subject in the student's new class to another teacher, so that the session and the
  // report card now belong to two different people.
  records.put('kurikulum/guru-mapel', { ...assigned!, guru_id: 'guru-pembimbing' })
  const body = { target_slot: 'sumatif_4', siswa_ids: [moved!.siswa_id] }
  const transferAs = async (who: string) => (await ask(who, 'POST', `cbt/jadwal/${sat.id}/transfer-rapor`, body)).status
  // The right follows the class the student is in now: the teacher who held the exam is refused,
  // and the one who teaches them today may transfer.
  expect([await transferAs('guru'), await transferAs('pembimbing')]).toEqual([403, 200])
})

test('after the promotion an exam keeps its students, their class and their way into the old report card', async () => {
  const { ask, records } = openTrial()
  const jadwal = records.get('cbt/jadwal', 'sesi-1-x-akl-1')!
  // With no student named in the session itself, a list drawn from today's classes would show the
  // wrong ones after the moves below.
  records.put('cbt/jadwal', { ...jadwal, setting_keamanan: { ...jadwal.setting_keamanan, target_siswa_ids: [] } })
  const list = async () => (await ask('guru', 'GET', `cbt/jadwal/${jadwal.id}/peserta`)).data as Participant[]
  type Participant = { siswa_id: string; status: string; nilai_akhir: number; Siswa: { Kelas: { id: string } } }
  const mine = async () => (await ask('siswa', 'GET', 'cbt/engine/my-exams')).data.map(({ id }: { id: string }) => id)
  const [before, own] = [await list(), await mine()]
  // The order matters: x-akl-1 must be emptied before x-akl-2 moves into it, or the newcomers
  // would be carried on to xi-akl-1 as well. Afterwards the exam's class is full of students who
  // never sat it.
  for (const [from, to] of [
    ['xi-pplg-1', 'xii-pplg-1'],
    ['x-akl-1', 'xi-akl-1'],
    ['x-akl-2', 'x-akl-1'],
  ] as const) {
    for (const siswa of records.find('academic/siswa', { kelas_id: from }))
      records.put('academic/siswa', { ...siswa, kelas_id: to })
  }
  // Makes another semester the single active one, so the exam lies in the past for the requests
  // that follow.
  const next = records.find('academic/semester').find(({ is_active }) => !is_active)!
  for (const semester of records.find('academic/semester'))
    records.put('academic/semester', { ...semester, is_active: semester.id === next.id })
  expect([await list(), await mine()]).toEqual([before, own])
  expect(own).toContain('sesi-1-xi-pplg-1')

  // Whoever uses the bank again changes it for this year's students alone.
  for (const { id, kunci_jawaban } of questionsOf(records, jadwal.bank_soal_id))
    await ask('kurikulum', 'PUT', `cbt/soal/${id}`, { kunci_jawaban: kunci_jawaban === 'A' ? 'B' : 'A' })
  // All keys were changed, A to B and the others to A, so scores counted again would differ from
  // those listed before.
  expect(await list()).toEqual(before)

  // A score of 0 would not fill the gap made below, so a sitting with points is needed.
  const sat = before.filter(({ status, nilai_akhir }) => status === 'FINISHED' && nilai_akhir > 0)
  const sheet = sheetIn(records, { kelas_id: 'x-akl-1', mapel_id: 'MTK', semester_id: jadwal.semester_id })
  saveGrade(records, sat[0]!.siswa_id, sheet, { sumatif_4: null })
  const body = { target_slot: 'sumatif_4', siswa_ids: [sat[0]!.siswa_id] }
  const answer = await ask('guru', 'POST', `cbt/jadwal/${jadwal.id}/transfer-rapor`, body)
  expect(answer.data).toMatchObject({ transferred_count: 1 })
  // The student is in xi-akl-1 by now, yet the grade is filed under the class they had at the time
  // of the exam.
  expect(gradeOf(records, sat[0]!.siswa_id, sheet)).toMatchObject({ kelas_id: 'x-akl-1' })
})

test('a remedial after the make-up is scored as a remedial, the make-up as a first sitting', () => {
  const { records } = openTrial()
  const [sat] = records.find('cbt/peserta', { jadwal_ujian_id: 'sesi-1-x-akl-1', status: 'FINISHED' })
  const main = records.get('cbt/jadwal', sat!.jadwal_ujian_id)!
  // Both follow-ups get these same settings, is_remedial included, so what tells them apart is
  // whether an earlier sitting exists. The threshold of 1 makes a capped score easy to recognise.
  const setting_keamanan = {
    parent_jadwal_id: main.id,
    is_remedial: true,
    remedial_policy: 'MAX_KKTP',
    kktp_threshold: 1,
  }
  // Stores the finished sitting as well, since the next call has to find it among the earlier
  // ones.
  const scoreIn = (id: string, waktu_mulai: string) => {
    const jadwal = { ...main, id, setting_keamanan }
    records.put('cbt/jadwal', jadwal)
    const sitting = finished(records, jadwal, { ...sat!, id: `${id}_siswa`, jadwal_ujian_id: id, waktu_mulai })
    records.put('cbt/peserta', sitting)
    return sitting.nilai_akhir
  }
  // Without the main sitting the student has missed the exam, which turns the first session that
  // follows into their first attempt.
  records.remove('cbt/peserta', sat!.id)
  // The list is evaluated from left to right, so the make-up is already stored when the remedial
  // is scored.
  const scores = [scoreIn('susulan', '2026-01-05T01:00:00Z'), scoreIn('remedial', '2026-01-06T01:00:00Z')]
  // The make-up keeps the full score in spite of its remedial setting, while the remedial, with
  // the same answers, is held to the threshold of 1.
  expect(scores).toEqual([sat!.nilai_akhir, 1])
})
