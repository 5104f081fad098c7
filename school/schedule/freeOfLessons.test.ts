/*
 * Checks on which days a class has no lessons because of internships, blocks, exams or its own
 * closing. Each test opens its own trial school, changes it mostly through requests, and then asks
 * the functions under test about days around today. The steps within a test build on one another,
 * so their order matters.
 */
import { expect, onTestFinished, test, vi } from 'vitest'

import { activeYear } from '../academic/periods.ts'
import { sessionsOf } from '../attendance/sessionsOfDay.ts'
import { addDays, dayHere, today } from '../engine/clock.ts'
import { openTrial } from '../engine/trial.ts'
import { freeDaysOf, suspendedOn } from './freeOfLessons.ts'

test('classes at an internship or in an exam have no lessons, and a block has only its own subjects', async () => {
  const { ask, records } = openTrial()
  // The hyphen keeps grade xi from matching classes of xii. Sessions without a subject, which are
  // not lessons, are left out.
  const lessonsOf = (grade: string) =>
    sessionsOf(records, today())
      .filter(({ kelas_id, mapel_id }) => mapel_id && kelas_id?.startsWith(`${grade}-`))
      .map(({ jadwal_kbm_id, mapel_id }) => ({ jadwal_kbm_id, mapel_id }))
  const change = (id: string, body: object) => ask('kurikulum', 'PUT', `kurikulum/periode-kbm/${id}`, body)
  const isVocational = ({ mapel_id }: { mapel_id?: unknown }) =>
    records.get('academic/mapel', mapel_id)?.kelompok === 'MATA PELAJARAN KEJURUAN'
  const planned = async () =>
    (await ask('kurikulum', 'GET', 'kurikulum/rekap-kbm')).data.reduce(
      (sum: number, row: { total_jp_rencana: number }) => sum + row.total_jp_rencana,
      0,
    )

  // The trial begins with grade xii at its internship, so there is nothing to teach today.
  expect(lessonsOf('xii')).toEqual([])
  const without = await planned()
  // With a later start the days before it are school days again, and the planned hours rise.
  await change('pkl-12', { tanggal_mulai: today() })
  expect(await planned()).toBeGreaterThan(without)
  await change('pkl-12', { aktif: false })
  expect(lessonsOf('xii')).not.toEqual([])

  // Read before the block starts, as the yardstick for the three comparisons that follow.
  const usual = lessonsOf('xi')
  await change('blok-11', { tanggal_mulai: today() })
  expect(lessonsOf('xi')).toEqual(usual.filter(isVocational))
  await change('blok-11', { kelompok_aktif: 'UMUM' })
  expect(lessonsOf('xi')).toEqual(usual.filter((lesson) => !isVocational(lesson)))
  // Without its id the copy is posted as a second block over the same days. One allows the general
  // subjects and the other the vocational ones, so together they leave the usual lessons whole.
  const { id: _id, ...block } = records.get('kurikulum/periode-kbm', 'blok-11')!
  await ask('kurikulum', 'POST', 'kurikulum/periode-kbm', {
    ...block,
    nama: 'Blok berikutnya',
    kelompok_aktif: 'PRODUKTIF',
  })
  expect(lessonsOf('xi')).toEqual(usual)

  const event = { ...records.get('cbt/event', 'event-aktif')!, suspend_kbm_during_exam: true }
  records.put('cbt/event', event)
  // The exam event suspends the entire school, not just one grade.
  expect(sessionsOf(records, today())).toEqual([])
  // On the days before exams have been held: nobody was absent from a lesson. Today's lessons are given again.
  await ask('kurikulum', 'POST', 'cbt/settings/events', {
    id: event.id,
    suspend_kbm_during_exam: false,
    days_config: [],
  })
  // A day on which the trial had an exam, to be set against today once the event no longer
  // suspends lessons.
  const held = dayHere(records.get('cbt/jadwal', 'sesi-1-xi-akl-1')!.tanggal_mulai)
  const isFree = (date: string) => suspendedOn(records, date)({ kelas_id: 'xi-akl-1', mapel_id: 'MTK' })
  expect([held, today()].map(isFree)).toEqual([true, false])
})

test('a period that is deleted or switched off leaves its past days free, until it is switched on again', async () => {
  const { ask, records } = openTrial()
  const change = (id: string, body: object) => ask('kurikulum', 'PUT', `kurikulum/periode-kbm/${id}`, body)
  const isFree = (days: number) => freeDaysOf(records, 'xii-akl-1')(addDays(today(), days))
  // The trial's internship began 60 days ago, so day -61 lies just outside it.
  expect([-61, -60, -1, 0].map(isFree)).toEqual([false, true, true, true])
  await change('pkl-12', { aktif: false })
  // Switching off takes effect today: yesterday stays free and today does not.
  expect([-61, -60, -1, 0].map(isFree)).toEqual([false, true, true, false])
  // A new start date does reach into the past: day -60 is no longer free, while day -10 is the
  // first that is.
  await change('pkl-12', { aktif: true, tanggal_mulai: addDays(today(), -10) })
  expect([-60, -10, 0].map(isFree)).toEqual([false, true, true])
  expect((await ask('kurikulum', 'DELETE', 'kurikulum/periode-kbm/pkl-12')).status).toBe(200)
  expect([-60, -10, 0].map(isFree)).toEqual([false, true, false])
})

test('a class that comes back early keeps its free days, and one that was entered by mistake has none', async () => {
  const { ask, records } = openTrial()
  const path = 'kurikulum/periode-kbm'
  const wasFree = (kelas: string) => freeDaysOf(records, kelas)(addDays(today(), -1))
  const dates = { tanggal_mulai: addDays(today(), -20), tanggal_selesai: addDays(today(), 20) }
  const period = { nama: 'PKL', tipe: 'PKL', tahun_pelajaran_id: 'tp-2026', ...dates }
  const { data } = await ask('kurikulum', 'POST', path, { ...period, target_kelas_ids: ['xi-akl-1', 'xi-akl-2'] })
  const sejak = { 'xi-akl-1': addDays(today(), -20) }
  // Written straight into the store, as if the first class had been in the period for 20 days. The
  // others have only been entered today.
  records.put(path, { ...records.get(path, data.id)!, sejak })
  const free = () => ['xi-akl-1', 'x-akl-1'].map(wasFree)
  await ask('kurikulum', 'PUT', `${path}/${data.id}`, { target_kelas_ids: ['xi-akl-2', 'x-akl-1'] })
  // The first class has left but keeps yesterday; the newcomer has yesterday because the period
  // now covers it.
  expect(free()).toEqual([true, true])
  await ask('kurikulum', 'DELETE', `${path}/${data.id}`)
  // Once the period is gone, only the class that was really away keeps its day. The one entered
  // today loses it.
  expect(free()).toEqual([true, false])
})

test('a class that is merged into another has no more lessons, and its teachers are free for other classes', async () => {
  const { ask, records } = openTrial()
  for (const siswa of records.find('academic/siswa', { kelas_id: 'x-akl-2' }))
    records.put('academic/siswa', { ...siswa, kelas_id: 'x-akl-1' })
  const lesson = records.find('kurikulum/jadwal-kbm', { kelas_id: 'x-akl-2' })[0]!
  const { hari, slot_index, guru_id, semester_id } = lesson
  const guru = String(records.find('academic/struktur-anggota', { struktur_id: 'walikelas-x-akl-2' })[0]!.guru_id)
  // Asks for the same teacher at the same hour in another class, which can only succeed once the
  // first class has let go.
  const take = (kelas_id: string) =>
    ask('kurikulum', 'POST', 'kurikulum/jadwal-kbm', { kelas_id, hari, slot_index, guru_id, semester_id })
  const isFree = (days: number) => suspendedOn(records, addDays(today(), days))(lesson)

  // The refusal names the class that still holds the teacher.
  expect((await take('x-dkv-2')).message).toContain('X AKL 2')
  expect((await ask('kurikulum', 'PUT', 'academic/kelas/x-akl-2', { is_active: false })).status).toBe(200)
  // Closing counts from today, so yesterday's lesson was still due.
  expect([-1, 0, 1].map(isFree)).toEqual([false, true, true])
  expect((await take('x-dkv-2')).status).toBe(200)
  // The homeroom teacher of the closed class can take on another, and is then listed under the new
  // one alone.
  await ask('kurikulum', 'POST', 'academic/struktur-organisasi/walikelas-x-dkv-2/guru', { guru_id: guru })
  expect((await ask('kurikulum', 'GET', `academic/guru/${guru}`)).data.wali_kelas_di.id).toBe('x-dkv-2')
  // Three weeks later it is needed after all.
  records.put('academic/kelas', { ...records.get('academic/kelas', 'x-akl-2')!, closed_on: addDays(today(), -21) })
  await ask('kurikulum', 'PUT', 'academic/kelas/x-akl-2', { is_active: true })
  // Reopening keeps the three weeks of closure free, from day -21 to yesterday, and lessons resume
  // today.
  expect([-22, -21, -1, 0, 1].map(isFree)).toEqual([false, true, true, false, false])
})

test('an internship that goes on over the summer frees nobody of the next grade', async () => {
  // Only Date is faked, so real timers keep running. The clock is set before the trial opens,
  // because its data are dated from today.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2027-05-03T09:00:00+07:00') })
  // Registered at once, so the real clock returns even if an assertion fails.
  onTestFinished(() => void vi.useRealTimers())
  const { ask, records } = openTrial()
  const { id: tahun_pelajaran_id } = activeYear(records)!
  // All three internships are entered under the old year with the same end. Only their start
  // differs: in May, after the new year has begun, and in the summer between.
  const period = { nama: 'PKL', tipe: 'PKL', tahun_pelajaran_id, tanggal_selesai: '2027-09-30' }
  const enter = (tanggal_mulai: string, kelas: string) =>
    ask('hubin', 'POST', 'kurikulum/periode-kbm', { ...period, tanggal_mulai, target_kelas_ids: [kelas] })
  await enter('2027-05-10', 'xi-akl-1')
  // Planned before the year that it is for has been entered.
  await enter('2027-07-19', 'xi-akl-2')
  await enter('2027-07-01', 'xi-dkv-1')
  const next = (await ask('admin', 'POST', 'academic/tahun-pelajaran', { tahun: '2027/2028' })).data
  const term = { nama_semester: 'Ganjil', tahun_pelajaran_id: next.id }
  const { data: semester } = await ask('admin', 'POST', 'academic/semester', term)
  vi.setSystemTime(new Date('2027-07-14T07:00:00+07:00'))
  // Activating the semester on 14 July is what turns the year; the dates checked below lie on both
  // sides of it.
  await ask('admin', 'PUT', `academic/semester/${semester.id}/activate`)
  const isFree = (kelas: string) => ['2027-05-10', '2027-07-09', '2027-07-21'].map(freeDaysOf(records, kelas))
  // By 21 July the class holds the next grade's pupils, so an internship begun in May no longer
  // frees it.
  expect(isFree('xi-akl-1')).toEqual([true, true, false])
  expect(isFree('xi-akl-2')).toEqual([false, false, true])
  // A start on 1 July already belongs to the coming year, though the old one is still active then,
  // so it carries on past the change.
  expect(isFree('xi-dkv-1')).toEqual([false, true, true])
  // Whoever planned it finds it in the new year, where it is changed or ended.
  const { data: listed } = await ask('hubin', 'GET', `kurikulum/periode-kbm?tahun_pelajaran_id=${next.id}&tipe=PKL`)
  // The internship begun in May is missing here, as it stays with the old year.
  expect(listed.map((one: { tanggal_mulai: string }) => one.tanggal_mulai)).toEqual(['2027-07-19', '2027-07-01'])
})
