/*
 * Checks the rules for digest, attendance counts, journal book and module shelf on small literal
 * data, without rendering or requests. Raw lessons go in directly or through
 * `normalizeKbmSession`, as the function under test expects.
 */
import { expect, test } from 'vitest'

import { normalizeKbmSession } from '@/attendance/lesson/rules'

import {
  adoptionSubjectOf,
  countsOf,
  digestRowOf,
  isAllPresent,
  journalBookCsv,
  phaseGroupsOf,
  studioTargetOf,
} from './rules'

// A journal title wins over the status texts. The last case has neither journal nor status, so it
// gets no line at all.
test.each([
  [{ status: 'AKTIF' }, 'Belum Diisi'],
  [{ status: 'BERLANGSUNG' }, 'Sedang Berlangsung'],
  [{ progres: [{ judul_materi: 'Deret' }] as never }, 'Deret'],
  [{ progres: [] as never }, undefined],
])('the digest shows %j as %s', (raw, material) => {
  expect(digestRowOf({ id: 's', ...raw })?.materiPokok).toBe(material)
})

// In the second case the given total decides: 12 of 30. Summed up from the counts it would be 12
// of 12, and wrongly complete. The empty summary fails because its total is 0.
test.each([
  [{ HADIR: 30 }, true],
  [{ HADIR: 12, total: 30 }, false],
  [{}, false],
])('%j: all are present: %s', (summary, expected) => {
  expect(isAllPresent(countsOf({ id: 's', summary }))).toBe(expected)
})

const counted = { HADIR: 30, TERLAMBAT: 2, total: 36 }

// The normalized summary counts late students as present, 30 + 2 = 32, while `countsOf` keeps them
// apart. The last case makes sure that a `_summary` without counts does not hide those in
// `summary`.
test.each([
  { summary: counted },
  { _summary: counted },
  { _summary: { attendance_counts: counted } },
  { summary: counted, _summary: { isLive: true } },
])('the book and the monitoring find the students in %j', (told) => {
  const { summary, session } = normalizeKbmSession({ id: 's', ...told })
  expect([summary.hadir, summary.total]).toEqual([32, 36])
  expect(countsOf(session)).toMatchObject({ hadir: 30, terlambat: 2, total: 36 })
})

// Index 1 skips the head. The missing end time becomes `--:--`, and the formula gets an apostrophe
// in front before its quotes are doubled.
test('the journal book doubles quotes and lets no cell run as a formula', () => {
  const ProgresMateri = { judul_materi: '=SUM("a")' }
  const sesi = normalizeKbmSession({ id: 's', tanggal: '2025-05-05', jam_mulai: '07:00', ProgresMateri })
  expect(journalBookCsv([sesi], false).split('\n')[1]).toBe(
    `"1","05 Mei 2025","07:00---:--","-","-","H:0 S:0 I:0 A:0","'=SUM(""a"") (0%)","-"`,
  )
})

const Mapel = { id: 'MTK', nama_mapel: 'Matematika' }

// 'BAB 2 saya' serves 'Modul 2 Deret' through the number they share. A document that serves no
// chapter must turn up among the custom items, so that it does not vanish from the shelf.
test.each([
  ['Modul 2', 'Modul 2 Deret', true],
  ['BAB 2 saya', 'Modul 2 Deret', true],
  [null, 'Modul 2 Deret', false],
  ['Statistika', 'Peluang', false],
])('the document %s serves the chapter %s: %s', (judul, judul_modul, isReady) => {
  const presets = [{ id: 'p', fase: 'E', nama_mapel_ref: 'Matematika', judul_modul }]
  const [phaseE] = phaseGroupsOf('Matematika', { documents: [{ id: 'd', judul, Mapel }], presets })
  expect([phaseE!.chapters[0]!.isReady, phaseE!.customItems.length]).toEqual([isReady, isReady ? 0 : 1])
})

// The second document names no phase, yet with grades 7 to 9 it has to count under D and open for
// grade 7.
test("a junior school's shelf holds its own phase, and opens its modules for its own grades", () => {
  const documents = [
    { id: 'd', fase: 'D', Mapel },
    { id: 'unnamed', Mapel },
  ]
  const [phaseD, ...others] = phaseGroupsOf('Matematika', { documents, presets: [] }, [7, 8, 9])
  expect([phaseD!.readyCount, others]).toEqual([2, []])
  for (const document of documents)
    expect(studioTargetOf(document, phaseD!, 'Matematika', [])).toMatchObject({ fase: 'D', tingkat: 7 })
})

// The first id comes from a document, the second from an assignment, and a subject found in
// neither gets the default. The longer name must not be taken for plain 'Matematika'.
test('a module is adopted under the subject on whose shelf it stands', () => {
  const assigned = [{ id: 'MTL', name: 'Matematika Tingkat Lanjut' }]
  const sources = { assigned, documents: [{ id: 'd', Mapel }], presets: [] }
  const subjects = ['Matematika', 'Matematika Tingkat Lanjut', 'Sejarah']
  expect(subjects.map((subject) => adoptionSubjectOf(subject, sources))).toEqual(['MTK', 'MTL', 'mapel-default'])
})
