/*
 * Drives the teaching assignments through requests and list uploads, then reads the stored records
 * to see what really changed. Each test opens its own trial school, often bends a few records in
 * it directly, sends its requests under a role such as kurikulum, and compares the answer, the
 * store or both. Expected loads are mostly taken as differences from a first reading, since the
 * seeded teachers already have lessons.
 */
import { expect, test } from 'vitest'

import type { GuruMapel, UnitPengajaran } from '../../src/teachers/assignments/rules.ts'
import { openTrial } from '../engine/trial.ts'
import { activeTeachers } from './active.ts'
import { subjectsNow } from './assignments.ts'

test('clearing the assignments keeps those whose units have been taught', async () => {
  const { ask, school } = openTrial()
  const records = school.store.of('cakrawala')
  const lesson = records.find('kurikulum/jadwal-kbm', { kelas_id: 'xi-pplg-1', mapel_id: 'K-PPLG' })[0]!
  // A lesson that names the unit counts as its history, so clearing has to spare the assignment
  // above it together with the unit.
  records.put('kurikulum/jadwal-kbm', { ...lesson, unit_pengajaran_id: 'unit-1' })
  const [year] = records.find('academic/tahun-pelajaran', { is_active: true })
  // Only the year is sent, so the clearing goes by year rather than by a single semester.
  const { data } = await ask('kurikulum', 'POST', 'kurikulum/guru-mapel/clear', { tahun_pelajaran_id: year!.id })
  expect(data).toMatchObject({ kept: 1 })
  expect(records.find('kurikulum/guru-mapel', { tahun_pelajaran_id: year!.id })).toMatchObject([
    { id: 'tugas-kolaborasi' },
  ])
})

test('whoever has left is no teacher without lessons, and is listed until somebody has his', async () => {
  const { ask, records } = openTrial()
  const listed = async () => {
    const { data } = await ask('kurikulum', 'GET', 'kurikulum/struktur/beban-guru')
    return (data as { id: string }[]).map(({ id }) => id)
  }
  const all = await listed()
  expect(all).toHaveLength(activeTeachers(records).length)
  // guru-020 still has an assignment when he leaves, guru-081 has none. The first must therefore
  // stay on the list and the second must drop out of it.
  const [taught] = records.find('kurikulum/guru-mapel', { guru_id: 'guru-020' })
  for (const id of ['guru-020', 'guru-081']) records.put('user', { ...records.get('user', id)!, status: 'INACTIVE' })
  // Guards the premise: without an assignment for guru-020 the last expectation would not show why
  // he stays.
  expect(taught).toBeTruthy()
  expect(await listed()).toEqual(all.filter((id) => id !== 'guru-081'))
})

test('a shared subject goes into the next semester with its units, as its export wrote them', async () => {
  const { upload, records } = openTrial()
  const path = 'kurikulum/guru-mapel'
  const [first, second] = records.find('academic/guru')
  // The first unit's name contains a colon itself. The pattern that reads a cell is greedy, so it
  // splits at the last colon before the teacher, giving "Web: Dasar" and not "Web". The second
  // unit leaves out its Sumatif, which must be stored as null.
  const cell = (last: string) => `Web: Dasar: ${first!.nama_guru} (6 JP, Sumatif 1); Basis Data: ${last} (2 JP)`
  const { data } = await upload('kurikulum', `${path}/import`, [
    ['Nama Guru', 'Mata Pelajaran', 'Kelas', 'Jurusan', 'Unit Pengajaran'],
    [first!.nama_guru, 'Bahasa Sunda', 'X PPLG 1', '', cell(second!.nama_guru!)],
    [first!.nama_guru, 'Bahasa Sunda', 'XI PPLG 1', '', '-'],
    [first!.nama_guru, 'Bahasa Sunda', 'X AKL 1', '', cell('Siapa')],
    [first!.nama_guru, 'Bahasa Sunda', 'XII MPLB 2', '', '-'],
  ])
  // Rows are numbered as in the spreadsheet, with the heading as row 1, so the third assignment is
  // row 4. A row that is refused does not hold up the others: two of the four are still created.
  const errors = [
    { row: 4, message: '"Siapa" tidak ditemukan.' },
    { row: 5, message: 'Kelas XII MPLB 2 sudah nonaktif.' },
  ]
  expect(data).toMatchObject({ created: 2, errors })
  const mapel_id = records.find('academic/mapel', { nama_mapel: 'Bahasa Sunda' })[0]!.id
  const made = records.find(path, { guru_id: first!.id, mapel_id }).filter(({ kelas_id }) => kelas_id)
  // A cell without a semicolon is not read as units, so the "-" of the second row leaves that
  // assignment with a single teacher.
  expect(made.map(({ teaching_mode }) => teaching_mode)).toEqual(['COLLABORATION', 'SINGLE'])
  expect(records.find('kurikulum/unit-pengajaran', { guru_mapel_id: made[0]!.id })).toMatchObject([
    { nama_unit: 'Web: Dasar', guru_id: first!.id, jp_alokasi: 6, target_sumatif_slot: 'sumatif_1' },
    { nama_unit: 'Basis Data', guru_id: second!.id, jp_alokasi: 2, target_sumatif_slot: null },
  ])
})

test('the exported list may come back into its own semester: only what was changed there changes', async () => {
  const { ask, upload, records } = openTrial()
  const path = 'kurikulum/guru-mapel'
  const all = (await ask('kurikulum', 'GET', path)).data as GuruMapel[]
  // The Sumatif is written from `urutan`. An existing assignment accepts its units only when each
  // field equals what is stored, so this relies on seeded units whose slot has the same number as
  // their position.
  const unitCell = ({ nama_unit, Guru, jp_alokasi, urutan }: UnitPengajaran) =>
    `${nama_unit}: ${Guru!.nama_guru} (${jp_alokasi} JP, Sumatif ${urutan})`
  // Only the first row gets two hours more. All others send back the hours they already have,
  // which the import leaves out of the change.
  const hours = (row: GuruMapel) => row.total_jam! + (row === all[0] ? 2 : 0)
  const rows = all.map((row) => [
    row.Guru!.nama_guru,
    row.Guru!.nip ?? '-',
    row.Mapel!.nama_mapel,
    row.Kelas!.nama_kelas,
    hours(row),
    row.UnitPengajaran.map(unitCell).join('; ') || '-',
  ])
  // Taken before the upload, so that the comparison at the end covers every assignment and not
  // just the edited one.
  const before = records.find(path)
  const head = ['Nama Guru', 'NIP', 'Mata Pelajaran', 'Kelas', 'JP per Minggu', 'Unit Pengajaran']
  const { data } = await upload('kurikulum', `${path}/import`, [head, ...rows])
  expect(data).toMatchObject({ created: 0, updated: 1, errors: [] })
  // The edited row now departs from the hours it had, so its number is stored in the row itself.
  const changed = { ...records.get(path, all[0]!.id)!, total_jam: hours(all[0]!) }
  expect(records.find(path)).toEqual(before.map((row) => (row.id === changed.id ? changed : row)))
})

test('an assignment has the hours of the curriculum, and a shared one counts for whoever teaches a unit', async () => {
  const { ask, records } = openTrial()
  const path = 'kurikulum/guru-mapel'
  const load = async (id: string) => {
    const { data } = await ask('kurikulum', 'GET', 'kurikulum/struktur/beban-guru')
    return (data as { id: string; total_jp: number }[]).find((one) => one.id === id)!.total_jp
  }
  // Both teachers are measured first, because what counts below is how much each load grows.
  const before = [await load('guru-010'), await load('guru-011')]
  // The major's own row comes before that of all.
  const kelas = records.find('academic/kelas', { tingkat: 11, jurusan_id: 'AKL' })[0]!
  const place = { guru_id: 'guru-010', mapel_id: 'MTK', kelas_id: kelas.id }
  // No hours are sent, so the 5 in the answer come from the curriculum.
  const { data } = await ask('kurikulum', 'POST', path, place)
  expect(data).toMatchObject({ total_jam: 5 })
  expect(await load('guru-010')).toBe(before[0]! + 5)
  const unit = (guru_id: string, jp_alokasi: number) => ({ guru_id, jp_alokasi, nama_unit: guru_id })
  // The 5 hours are split into 2 and 3. Afterwards the holder of the assignment must count only
  // his 2, not the 5 of the whole, and the other teacher gains 3 without holding an assignment for
  // this class himself.
  const units = [unit('guru-010', 2), unit('guru-011', 3)]
  await ask('kurikulum', 'PUT', `${path}/${data.id}/mode`, { teaching_mode: 'COLLABORATION', units })
  expect([await load('guru-010'), await load('guru-011')]).toEqual([before[0]! + 2, before[1]! + 3])
  // The subject must also be found by way of a unit, not just through assignments in the teacher's
  // own name.
  expect(subjectsNow(records, 'guru-011')).toContain('Matematika')
})

test.each([
  ['take its own teacher for that of the first', 'guru-guru', (own: unknown) => [own, 'guru-guru']],
  ['stay with both where he shares the first', undefined, (own: unknown, first: unknown) => [first, own]],
])('units copied to a parallel class %s', async (_, other, expected) => {
  const { ask, records } = openTrial()
  const path = 'kurikulum/guru-mapel'
  const [source, parallel] = ['x-akl-1', 'x-akl-2'].map((kelas_id) =>
    records.find(path, { mapel_id: 'D-AKL', kelas_id }).at(-1)!,
  )
  const unit = (guru_id: unknown, nama_unit: string) => ({ guru_id, nama_unit, jp_alokasi: 5 })
  // In the first case guru-guru has the second unit, and the copy puts the parallel class's own
  // teacher in place of the source's. In the second case that own teacher already has the second
  // unit; replacing the first teacher would give him both, so the pair is expected unchanged.
  const units = [unit(source!.guru_id, 'Akuntansi'), unit(other ?? parallel!.guru_id, 'Perbankan')]
  const mode = { teaching_mode: 'COLLABORATION', confirmMidSemesterSplit: true, units }
  await ask('kurikulum', 'PUT', `${path}/${source!.id}/mode`, mode)
  // The empty body names no class, yet the parallel class has to receive the units.
  await ask('kurikulum', 'POST', `${path}/${source!.id}/units/copy-to-classes`, {})
  const copied = records.find('kurikulum/unit-pengajaran', { guru_mapel_id: parallel!.id })
  expect(copied.map(({ guru_id }) => guru_id)).toEqual(expected(parallel!.guru_id, source!.guru_id))
  // If both classes had the same teacher, a copy that replaced nobody would pass unnoticed.
  expect(parallel!.guru_id).not.toBe(source!.guru_id)
})

test('the timetable adds what is assigned for another major only, and nothing that a unit already gives', async () => {
  const { ask, records } = openTrial()
  const path = 'kurikulum/guru-mapel'
  const [lesson] = records.find('kurikulum/jadwal-kbm', { kelas_id: 'xi-pplg-1', mapel_id: 'MTK' })
  const { guru_id, mapel_id } = lesson!
  // Leaves the teacher without any assignment for this subject, so that the one for AKL made next
  // is all the timetable finds.
  for (const row of records.find(path, { guru_id, mapel_id })) records.remove(path, row.id)
  await ask('kurikulum', 'POST', path, { guru_id, mapel_id, jurusan_id: 'AKL' })
  await ask('kurikulum', 'POST', `${path}/sync-from-jadwal`, {})
  // The assignment for AKL does not hold for a PPLG class, so exactly one has to be added for
  // xi-pplg-1.
  expect(records.find(path, { guru_id, mapel_id, kelas_id: 'xi-pplg-1' })).toHaveLength(1)
  // A second run finds everything assigned, including lessons whose teacher has only a unit of a
  // shared subject, and so creates nothing.
  expect((await ask('kurikulum', 'POST', `${path}/sync-from-jadwal`, {})).data).toEqual({ created: 0 })

  // What was deleted with a class that closed does not come back either.
  records.put('academic/kelas', { ...records.get('academic/kelas', 'xi-pplg-1')!, is_active: false })
  // The lessons of the closed class are still in the timetable; only the class being inactive
  // keeps them from bringing its assignments back.
  for (const row of records.find(path, { kelas_id: 'xi-pplg-1' })) records.remove(path, row.id)
  expect((await ask('kurikulum', 'POST', `${path}/sync-from-jadwal`, {})).data).toEqual({ created: 0 })
})

test('a class that was closed within the semester is no load of its teachers', async () => {
  const { ask, records } = openTrial()
  const { guru_id } = records.find('kurikulum/jadwal-kbm', { kelas_id: 'x-akl-2' })[0]!
  // One lesson is one hour, so this count is exactly what both loads must lose when the class
  // closes.
  const own = records.find('kurikulum/jadwal-kbm', { kelas_id: 'x-akl-2', guru_id }).length
  const load = async (path: string) => {
    const { data } = await ask('kurikulum', 'GET', path)
    return (data as { guru_id: string; total_jp: number }[]).find((one) => one.guru_id === guru_id)!.total_jp
  }
  // Two requests report the load, and both have to leave the closed class out.
  const paths = ['kurikulum/struktur/beban-guru', 'kurikulum/jadwal-piket/teaching-load']
  // Looks for the duty of leading the class anywhere in the answer, so it does not depend on where
  // the list puts it.
  const led = async () => JSON.stringify((await ask('kurikulum', 'GET', paths[0]!)).data).includes('Wali Kelas X AKL 2')
  const before = await Promise.all(paths.map(load))
  expect(await led()).toBe(true)
  records.put('academic/kelas', { ...records.get('academic/kelas', 'x-akl-2')!, is_active: false })
  expect(await Promise.all(paths.map(load))).toEqual(before.map((hours) => hours - own))
  expect(await led()).toBe(false)
})

test('of a subject that is kept once for each grade, the import takes that of the class or the code', async () => {
  const { upload, records } = openTrial()
  const subject = records.get('academic/mapel', 'BSU')!
  records.put('academic/mapel', { ...subject, tingkat: 10 })
  // From here one name stands for two subjects, one for grade 10 and one for grade 11.
  records.put('academic/mapel', { ...subject, id: 'BSU-11', kode_mapel: 'BSU-11', tingkat: 11 })
  const { nama_guru } = records.get('academic/guru', 'guru-010')!
  // The class in grade 11 settles the first row, and the code settles the second, which names no
  // class. The third has neither, so both subjects remain possible and the row is refused as
  // ambiguous.
  const { data } = await upload('kurikulum', 'kurikulum/guru-mapel/import', [
    ['Nama Guru', 'Mata Pelajaran', 'Kode Mapel', 'Kelas', 'Jurusan'],
    [nama_guru!, 'Bahasa Sunda', '-', 'XI PPLG 1', ''],
    [nama_guru!, 'Bahasa Sunda', 'BSU-11', '', ''],
    [nama_guru!, 'Bahasa Sunda', '-', '', ''],
  ])
  const scopes = records.find('kurikulum/guru-mapel', { mapel_id: 'BSU-11' }).map(({ kelas_id }) => kelas_id)
  // The null is the assignment without a class, which stands for the whole school.
  expect(scopes).toEqual(['xi-pplg-1', null])
  expect(data.errors).toMatchObject([{ row: 4, message: expect.stringContaining('lebih dari sekali') }])
})

test('whoever registers teachers gives them their subjects, and takes them back', async () => {
  const { ask } = openTrial()
  const path = 'kurikulum/guru-mapel'
  const place = { guru_id: 'guru-guru', mapel_id: 'BSU' }
  // The refused request must leave nothing behind: the same place is asked for again below, and a
  // stored copy would make that a duplicate.
  expect((await ask('kepsek', 'POST', path, place)).status).toBe(403)
  const { status, data } = await ask('tu', 'POST', path, place)
  expect(status).toBe(200)
  expect((await ask('tu', 'DELETE', `${path}/${data.id}`)).status).toBe(200)
})
