/*
 * Tests the rules of the timetable import and the labels of its day groups. Most cases build a
 * small analysis from `file`, run it through `initialMappings` with a given memory, and look at
 * the resulting action or target. The class checks pass those mappings on to `classRefusal`. One
 * case reads the stored memory itself and so needs a `localStorage`.
 */
import { expect, test } from 'vitest'

import { formatDayGroupLabel } from './bellTimes'
import { classRefusal } from './classFit'
import {
  initialMappings,
  memoryOf,
  type AscAnalysisResult,
  type AscChoice,
  type AscEntity,
  type AscMappings,
} from './mappings'
import { loadAscImportMemory } from './state'

/**
 * An analysis with nothing but one subject record, 'a'; the tests spread it and replace the lists
 * they need.
 */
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

// The columns are the title, what the server says of the entity, the remembered choice, and the
// action expected. With the target 'gone', no record of that id is found, so the choice falls away
// and the entity, having no match, becomes CREATE.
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
  // The memory has no entry for id 7, so the choice is found by name: ' Bubut' is trimmed and
  // lowercased to 'bubut'.
  const analysis = { ...file, subjects: [{ asc_id: '7', name: ' Bubut', ...entity }] }
  expect(initialMappings(analysis, { subjects: { bubut: choice } }).subjects[7]?.action).toBe(action)
})

test("whoever takes another's place in the file does not get his record; who has a new title does", () => {
  const teacher = (asc_id: string, name: string, more = {}) => ({ asc_id, name, ...more })
  // Two teachers share the name 'Siti'. In the memory the later one takes the name's key, so only
  // their ids 3 and 4 can tell them apart.
  const [ani, budi, siti, another] = [
    teacher('1', 'Siti Ani, S.Pd.'),
    teacher('2', 'Budi'),
    teacher('3', 'Siti'),
    teacher('4', 'Siti'),
  ]
  const db_teachers = ['ani', 'budi', 'siti', 'another', 'citra'].map((id) => ({ id, name: id }))
  const analysis = (teachers: AscEntity[]) => ({ ...file, db_teachers, teachers })
  // Ids that are whole numbers come out of an object in ascending order, so the targets can be
  // compared as a list.
  const targets = (mappings: AscMappings) => Object.values(mappings.teachers).map(({ target_id }) => target_id)
  const matched = [ani, budi, siti, another].map((one, n) => ({ ...one, matched_db_id: db_teachers[n]!.id }))
  const memory = memoryOf(initialMappings(analysis(matched), {}))
  const citra = { match_status: 'EXACT_MATCH', matched_db_id: 'citra' }
  // Id 1 now belongs to Citra, so Siti Ani's choice is passed over and the server's match is used.
  // Budi's title is cut at the comma before names are compared. The last three carry no match, so
  // their targets can only come from the memory.
  const again = [teacher('1', 'Citra', citra), teacher('2', 'Budi, M.Pd.'), siti, another]
  expect(targets(initialMappings(analysis(again), memory))).toEqual(['citra', 'budi', 'siti', 'another'])
  // Nobody knows her yet.
  expect(targets(initialMappings(analysis([teacher('1', 'Siti Citra, S.Pd.')]), memory))).toEqual([undefined])
  // Nor is a new class the one whose place it takes.
  const grown = { ...file, classes: [{ asc_id: '1', name: 'X TKJ 3' }], db_classes: [{ id: 'a', name: 'A' }] }
  const second = { action: 'MATCH', target_id: 'a', name: 'X TKJ 2' } as const
  // Id 1 was remembered for 'X TKJ 2', which differs from 'X TKJ 3', and the new name has no entry
  // of its own; without a proposal the class is to be created.
  expect(initialMappings(grown, { classes: { 1: second } }).classes[1]?.action).toBe('CREATE')
})

test('a class that has been closed since gives way to the one that the server proposes', () => {
  const db_classes = ['former', 'new'].map((id) => ({ id, name: 'X TKJ 1', is_active: id === 'new' }))
  const memory = { classes: { 1: { action: 'MATCH', target_id: 'former', name: 'X TKJ 1' } as const } }
  const targetOf = (matched_db_id?: string) =>
    initialMappings({ ...file, db_classes, classes: [{ asc_id: '1', name: 'X TKJ 1', matched_db_id }] }, memory)
      .classes[1]?.target_id
  // Without a proposal the closed class stays the target, as nothing is there to replace it.
  expect([targetOf('new'), targetOf()]).toEqual(['new', 'former'])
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
  // The record has grade 11, which agrees with XI, until a case overrides it with 10. With an
  // empty memory the class is matched to record 'a' by the server's proposal.
  const analysis = { ...file, classes, db_classes: [{ id: 'a', name: 'A', tingkat: 11, ...target }] }
  expect(classRefusal(analysis, initialMappings(analysis, {}))?.split('\n')[0]).toBe(heading)
})

// The grade is read from the Roman numeral: 'X 11' fits grade 10, though 11 would be a grade too.
test.each([
  ['X 11', 10],
  ['XI-12', 11],
  ['VIII 10', 8],
])('the number of %s is no grade', (name, tingkat) => {
  const analysis = { ...file, classes: [{ asc_id: '1', name, ...exact }], db_classes: [{ id: 'a', name, tingkat }] }
  expect(classRefusal(analysis, initialMappings(analysis, {}))).toBeUndefined()
})

// Days in an unbroken run shrink to the first and last; separate days are joined by an ampersand
// if two, by commas if three.
test.each([
  ['SENIN SELASA RABU KAMIS', 'SENIN – KAMIS'],
  ['SENIN RABU', 'SENIN & RABU'],
  ['SENIN RABU JUMAT', "SENIN, RABU, JUM'AT"],
])('the days %s', (days, label) => expect(formatDayGroupLabel(days.split(' '))).toBe(label))
