/*
 * Checks that a semester which is over answers from its registrations, while the running one
 * answers from the students' own records. Each test freezes the date, opens a trial school,
 * changes a student as the office would, and then reads the ledger or the report card back. The
 * clock decides the outcome, so it is set before the school opens and moved before a new semester
 * begins.
 */
import { expect, test, vi } from 'vitest'

import { openTrial } from '../engine/trial.ts'
import { activeSemester } from './periods.ts'

test('a semester keeps its classes when students move or leave, and its teacher keeps their cards', async () => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-11-05T03:00:00Z') })
  const { ask, records } = openTrial()
  const { id: semester_id, tahun_pelajaran_id } = activeSemester(records)!
  const ledger = async (kelas_id: string) => {
    const { data } = await ask('admin', 'GET', `rapor/leger?kelas_id=${kelas_id}&semester_id=${semester_id}`)
    return data.students.map((one: { siswa_id: string }) => one.siswa_id)
  }
  const [leaver, mover] = records.find('academic/siswa', { kelas_id: 'xi-pplg-1', status: 'AKTIF' })
  await ask('admin', 'POST', 'academic/siswa/bulk-status', {
    ids: [leaver!.id],
    status: 'MUTASI',
    tanggal: '2026-10-01',
  })
  const before = await ledger('xi-pplg-1')
  expect(before).not.toContain(leaver!.id)
  expect((await ask('admin', 'GET', 'academic/kelas/xi-pplg-1')).data.jumlah_siswa).toBe(before.length)

  const even = { nama_semester: 'Genap', tahun_pelajaran_id, is_active: true }
  expect((await ask('admin', 'POST', 'academic/semester', even)).status).toBe(200)
  // By now the second half is running, so the move is entered there. The first half keeps its
  // registration in XI PPLG 1.
  await ask('admin', 'PUT', `academic/siswa/${mover!.id}`, { kelas_id: 'xi-tjkt-1' })
  expect(await ledger('xi-pplg-1')).toEqual(before)
  expect(await ledger('xi-tjkt-1')).not.toContain(mover!.id)
  const card = `rapor/detail?siswa_id=${mover!.id}`
  expect((await ask('walikelas', 'GET', `${card}&semester_id=${semester_id}`)).data.siswa.kelas).toBe('XI PPLG 1')
  // Without a semester the card is that of the running one, in which the student sits in XI TJKT
  // 1.
  expect((await ask('walikelas', 'GET', card)).status).toBe(403)
})

// A last day equal to the semester's end counts as having stayed: the registration remains AKTIF
// although the student becomes MUTASI. One day earlier the registration turns MUTASI too, and the
// ledger drops it.
test.each([
  ['2026-12-18', false],
  ['2026-12-19', true],
  ['2026-12-21', true],
])('who leaves on %s, near the semester’s end, takes its report card along: %s', async (tanggal, hasCard) => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-12-22T03:00:00Z') })
  const { ask, records } = openTrial()
  const [{ id } = { id: '' }] = records.find('academic/siswa', { kelas_id: 'xi-pplg-1', status: 'AKTIF' })
  await ask('admin', 'POST', 'academic/siswa/bulk-status', { ids: [id], status: 'MUTASI', tanggal })
  const ledger = `rapor/leger?kelas_id=xi-pplg-1&semester_id=${activeSemester(records)!.id}`
  const { students } = (await ask('admin', 'GET', ledger)).data
  expect(students.some((one: { siswa_id: string }) => one.siswa_id === id)).toBe(hasCard)
})

test('who changes class in the holidays has his report card from the one before', async () => {
  // After the last day of the first half, but with that half still running: the move leaves its
  // registration in the old class.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-12-28T03:00:00Z') })
  const { ask, records } = openTrial()
  const { id: semester_id, tahun_pelajaran_id } = activeSemester(records)!
  const [siswa] = records.find('academic/siswa', { kelas_id: 'xi-pplg-1', status: 'AKTIF' })
  await ask('admin', 'PUT', `academic/siswa/${siswa!.id}`, { kelas_id: 'xi-tjkt-1' })
  vi.setSystemTime(new Date('2027-01-05T03:00:00Z'))
  await ask('admin', 'POST', 'academic/semester', { nama_semester: 'Genap', tahun_pelajaran_id, is_active: true })
  const classIn = async (semester: string) =>
    (await ask('admin', 'GET', `rapor/detail?siswa_id=${siswa!.id}&semester_id=${semester}`)).data.siswa.kelas
  expect([await classIn(semester_id), await classIn(activeSemester(records)!.id)]).toEqual(['XI PPLG 1', 'XI TJKT 1'])
})
