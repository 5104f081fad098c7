/*
 * Runs the timetable import against a trial school, from the request to the stored rows. Most
 * tests start from one sample file with mappings that create everything, and override only the
 * part they are about. They check that a repeated import adds nothing, that a refused one leaves
 * the counts as they were, and that namesakes are resolved as intended. The last two cover
 * permissions and teachers' time off.
 */
import { readFileSync } from 'node:fs'

import { expect, test } from 'vitest'

import { openTrial } from '../engine/trial.ts'

const xml = readFileSync('tests/samples/jadwal.xml', 'utf8')
const timetable = 'kurikulum/jadwal-kbm'
const created = (...ids: string[]) => ids.map((asc_id) => ({ asc_id, action: 'CREATE' }))

function openImport() {
  const trial = openTrial()
  const { id, tahun_pelajaran_id } = trial.records.find('academic/semester', { is_active: true })[0]!
  const body = { semester_id: id, tahun_pelajaran_id, xml_content: xml }
  const mappings = {
    teacher_mappings: created('T1'),
    class_mappings: created('C1', 'C2'),
    subject_mappings: created('S1', 'S2'),
  }
  // Later spreads win, so a test passes just the fields it wants to differ, and the rest of the
  // request stays valid.
  const run = (more = {}, who = 'kurikulum') =>
    trial.ask(who, 'POST', 'academic/asc-importer/execute', { ...body, ...mappings, ...more })
  return { ...trial, run }
}

test('an import counts each hour once, keeps manual rows and creates nothing twice', async () => {
  const { records, run, ask } = openImport()
  const manual = records.find(timetable, { asc_id: null }).length
  // The first run fills the school. The second must find those records by name and replace its own
  // five rows, hence 5 created, 5 replaced and no new teacher.
  await run()
  expect((await run()).data.summary).toMatchObject({ jadwal_created: 5, jadwal_replaced: 5, teachers_created: 0 })
  expect(records.find(timetable)).toHaveLength(manual + 5)
  expect(records.find('academic/guru', { nama_guru: 'Rina Wulandari & Tim' })).toHaveLength(1)

  // The file books its teacher twice: such a row stays editable, but no new one is taken.
  const { id, asc_id: _, ...row } = records.find(timetable, { slot_index: 11 })[0]!
  // The PUT keeps the teacher and changes only the subject, so the double booking that is already
  // there must not block it. The POST below would add another booking in that hour.
  expect((await ask('kurikulum', 'PUT', `${timetable}/${id}`, { guru_id: row.guru_id, mapel_id: 'BIN' })).status).toBe(
    200,
  )
  expect((await ask('kurikulum', 'POST', timetable, { ...row, kelas_id: 'xi-akl-1' })).status).toBe(409)
})

// Each row breaks one stage: parsing, the entity check, the search for scheduled cards, the length
// limit and the choice of targets. The padding alone equals the limit, so the sample's own length
// carries it over.
test.each([
  ['broken', { xml_content: xml.replace('</cards>', '') }, 422],
  ['with entities', { xml_content: xml.replace('<timetable>', '<!DOCTYPE t [<!ENTITY a "a">]><timetable>') }, 422],
  ['of another kind', { xml_content: '<surat/>' }, 422],
  ['too large', { xml_content: xml + ' '.repeat(5_000_000) }, 413],
  ['aimed at an unknown class', { class_mappings: [{ asc_id: 'C1', action: 'MATCH', target_id: 'asing' }] }, 422],
])('a file that is %s writes nothing', async (_, more, status) => {
  // Teachers are counted too, because they are resolved before the classes: the unknown class is
  // refused at a point where teachers may already have been written.
  const { records, run } = openImport()
  const count = () => [records.find(timetable).length, records.find('academic/guru').length]
  const before = count()
  expect((await run(more)).status).toBe(status)
  expect(count()).toEqual(before)
})

test('a lesson that a new file leaves as it was keeps its past and its unit', async () => {
  const { records, run } = openImport()
  const lesson = records.find(timetable, { hari: 'SENIN', unit_pengajaran_id: 'unit-1' })[0]!
  const { kelas_id, mapel_id, guru_id, slot_index } = lesson
  const entities = ['class', 'subject', 'teacher'].map((kind) => `<${kind} id="1" name="Sama"/>`).join('')
  // The card has no classroom and the lesson no periodspercard, so it yields one hour on SENIN
  // without a room. The id "1" can serve all three kinds, since each has its own mapping.
  const card = `<lesson id="1" classids="1" subjectid="1" teacherids="1"/><card lessonid="1" period="${slot_index}" days="1"/>`
  const as = (target_id: unknown) => [{ asc_id: '1', action: 'MATCH', target_id }]
  await run({
    xml_content: `<timetable>${entities}${card}</timetable>`,
    class_mappings: as(kelas_id),
    subject_mappings: as(mapel_id),
    teacher_mappings: as(guru_id),
  })
  // Class, day, hour, subject and teacher are the same, so the row keeps its id and all else the
  // file doesn't carry. Only the file's lesson id and the room are new.
  expect(records.get(timetable, lesson.id)).toEqual({ ...lesson, asc_id: '1', nama_ruangan: null })
})

test('of two teachers of one name somebody chooses the one who is meant', async () => {
  const { records, run, ask } = openImport()
  for (const nip of ['111', '222']) records.put('academic/guru', { id: nip, nama_guru: 'Rina Wulandari & Tim', nip })
  const form = new FormData()
  form.append('file', new File([xml], 'jadwal.xml'))
  const { teachers, db_teachers } = (await ask('kurikulum', 'POST', 'academic/asc-importer/analyze', form)).data
  expect(teachers[0]).toMatchObject({ matched_db_id: null })
  expect(db_teachers).toContainEqual({ id: '222', name: 'Rina Wulandari & Tim (222)' })
  // The default mapping says CREATE, which reuses a teacher of that name if there is one. With two
  // of them it is refused until a MATCH names the id.
  expect((await run()).status).toBe(409)
  await run({ teacher_mappings: [{ asc_id: 'T1', action: 'MATCH', target_id: '222' }] })
  expect(records.find(timetable, { guru_id: '222' }).length).toBeGreaterThan(0)
})

test('of two subjects of one name, which majors keep apart, the one with the file’s code is meant', async () => {
  const { records, run } = openImport()
  const [name, code] = ['Basis Data', 'BD']
  // OTHER is stored first, so a choice by name alone could land on it. Only the code leads to BD.
  for (const kode_mapel of ['OTHER', code])
    records.put('academic/mapel', { id: kode_mapel, nama_mapel: name, kode_mapel })
  await run()
  expect(['OTHER', code].map((mapel_id) => records.find(timetable, { mapel_id }).length > 0)).toEqual([false, true])
})

test('a teacher imports nothing, and saving time off keeps what the dialog cannot show', async () => {
  const { records, run, ask } = openImport()
  expect((await run({}, 'guru')).status).toBe(403)
  // This row has no hour, unlike the RABU entry that is saved. The save must return it alongside
  // the new one instead of replacing the whole list.
  records.put('kurikulum/guru-time-off', { id: 'sabtu', guru_id: 'guru-guru', hari: 'SABTU' })
  const save = (who: string) =>
    ask(who, 'POST', 'kurikulum/guru-time-off/save', {
      guru_id: 'guru-guru',
      time_offs: [{ hari: 'RABU', slot_index: 3 }],
    })
  expect((await save('guru')).status).toBe(403)
  expect((await save('kurikulum')).data).toMatchObject([{ hari: 'SABTU' }, { hari: 'RABU' }])
})

test('nobody gets a lesson in his time off, but one that stood there can be put back', async () => {
  const { records, ask } = openTrial()
  const { id, asc_id: _, ...lesson } = records.find(timetable, { asc_id: null }).find(({ guru_id }) => guru_id)!
  const { guru_id, hari, slot_index } = lesson
  records.put('kurikulum/guru-time-off', { id: 'off', guru_id: guru_id!, hari, slot_index })
  const place = (more = {}) => ask('kurikulum', 'POST', timetable, { ...lesson, ...more })
  await ask('kurikulum', 'DELETE', `${timetable}/${id}`)
  // The altered lesson goes first, while the hour is still empty, so its 409 comes from the time
  // off and not from a lesson standing there. The unchanged one is then accepted.
  expect([(await place({ mapel_id: 'BIN' })).status, (await place()).status]).toEqual([409, 200])
})
