import { expect, test } from 'vitest'

import { formatDayGroupLabel } from './bellTimes'
import { classRefusal } from './classFit'
import { initialMappings, memoryOf, type AscAnalysisResult, type AscChoice, type AscEntity } from './mappings'
import { loadAscImportMemory } from './state'

const file: AscAnalysisResult = {
  filename: '',
  xml_content: '',
  teachers: [],
  classes: [],
  subjects: [],
  db_teachers: [],
  db_classes: [],
  db_subjects: [{ id: 'a', name: 'A' }],
}
const exact = { match_status: 'EXACT_MATCH', matched_db_id: 'a' }

test.each<[string, Partial<AscEntity>, AscChoice, string]>([
  ['a choice is found by name', exact, { action: 'IGNORE' }, 'IGNORE'],
  ['what was created is matched', exact, { action: 'CREATE' }, 'MATCH'],
  ['an unknown target is dropped', {}, { action: 'MATCH', target_id: 'gone' }, 'CREATE'],
  [
    "the server's unit wins",
    { saved_action: 'UNIT_OF_PARENT', saved_target_id: 'a' },
    { action: 'IGNORE' },
    'UNIT_OF_PARENT',
  ],
])('remembered: %s', (_, entity, choice, action) => {
  const analysis = { ...file, subjects: [{ asc_id: '7', name: ' Bubut', ...entity }] }
  expect(initialMappings(analysis, { subjects: { bubut: choice } }).subjects[7]?.action).toBe(action)
})

test("whoever takes another's place in the file does not get his record; namesakes keep theirs", () => {
  const db_teachers = ['ani', 'citra', 'siti 1', 'siti 2'].map((id) => ({ id, name: id }))
  const [ani, ...sitis] = [
    { asc_id: '1', name: 'Ani', match_status: 'EXACT_MATCH', matched_db_id: 'ani' },
    { asc_id: '2', name: 'Siti', matched_db_id: 'siti 1' },
    { asc_id: '3', name: 'Siti', matched_db_id: 'siti 2' },
  ]
  const first = initialMappings({ ...file, db_teachers, teachers: [ani!, ...sitis] }, {})
  const citra = { ...ani!, name: 'Citra', matched_db_id: 'citra' }
  const again = initialMappings({ ...file, db_teachers, teachers: [citra, ...sitis] }, memoryOf(first)).teachers
  expect(Object.values(again).map(({ name, target_id }) => [name, target_id])).toEqual([
    ['Citra', 'citra'],
    ['Siti', 'siti 1'],
    ['Siti', 'siti 2'],
  ])
})

test("another school's choices are not remembered", () => {
  localStorage.setItem('kelvora_asc_import_mappings_v1', '{"tenant_id":"lain","teachers":{}}')
  expect(loadAscImportMemory()).toEqual({})
})

test.each([
  [{ tingkat: 10 }, '⛔ PEMETAAN TINGKAT KELAS SALAH:'],
  [{ jurusan_nama: 'Akuntansi' }, '⛔ PEMETAAN JURUSAN / KONSENTRASI KEAHLIAN SALAH:'],
  [{ jurusan_kode: 'TJKT' }, undefined],
  [{}, undefined],
])('XI TKJ 2 mapped to %o', (target, heading) => {
  const classes = [{ asc_id: '1', name: 'XI TKJ 2', ...exact }]
  const analysis = { ...file, classes, db_classes: [{ id: 'a', name: 'A', tingkat: 11, ...target }] }
  expect(classRefusal(analysis, initialMappings(analysis, {}))?.split('\n')[0]).toBe(heading)
})

test.each([
  ['X 11', 10],
  ['XI-12', 11],
  ['VIII 10', 8],
])('the number of %s is no grade', (name, tingkat) => {
  const analysis = { ...file, classes: [{ asc_id: '1', name, ...exact }], db_classes: [{ id: 'a', name, tingkat }] }
  expect(classRefusal(analysis, initialMappings(analysis, {}))).toBeUndefined()
})

test.each([
  ['SENIN SELASA RABU KAMIS', 'SENIN – KAMIS'],
  ['SENIN RABU', 'SENIN & RABU'],
  ['SENIN RABU JUMAT', "SENIN, RABU, JUM'AT"],
])('the days %s', (days, label) => expect(formatDayGroupLabel(days.split(' '))).toBe(label))
