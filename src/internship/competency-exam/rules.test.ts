/*
 * Pins the rules of the competency exam and of the certificates made from it: editions and
 * predicates, school years, sessions, roster, minutes and signatures. Most tests build small
 * partial records, cast to the full type, and follow them through the real functions. Several
 * chain rosterOf with isRowShown, retakeOf or certificateDataOf, so a change to the roster row can
 * break tests that are about something else.
 */
import { expect, test } from 'vitest'

import { certificateDataOf, unitVerdictOf, type CertificateSources } from '@/internship/competency-certificates/rules'

import { getUkkEdition, getUkkPredikat } from './editions'
import {
  blankMinutes,
  isRowShown,
  isWithinSchoolYear,
  minutesOf,
  newMinutes,
  participantOf,
  retakeOf,
  rosterOf,
  splitEvenly,
  wholeRoster,
  withChanges,
  withParticipants,
  type UkkResult,
} from './rules'

// An empty key is valid and falls to 2026. "kemdikbud_2024" leads to edition 2025 although it
// names 2024.
test.each([
  ['', '2026'],
  ['2023/2024', '2023_2024'],
  ['2024/2025', '2025'],
  ['2025/2026', '2026'],
  ['kemdikbud_2024', '2025'],
])('"%s" means edition %s', (key, id) => {
  expect(getUkkEdition(key).id).toBe(id)
})

// 90.5 is still "Kompeten" and 91 is not, so a score must not be rounded up before it is judged.
// The certification body flag caps 91 at "Kompeten" in 2026 but leaves 2023_2024 as it was. Text
// that is no number gets the failing predicate instead of throwing.
test.each([
  [90.5, '2026', false, 'Kompeten'],
  [91, '2026', false, 'Sangat Kompeten'],
  [79, '2023_2024', false, 'Cukup Kompeten'],
  [64, '2025', false, 'Belum Kompeten'],
  [91, '2026', true, 'Kompeten'],
  [91, '2023_2024', true, 'Sangat Kompeten'],
  ['abc', '2026', false, 'Belum Kompeten'],
])('%s under %s (certification body: %s) is %s', (score, edition, lsp, predicate) => {
  expect(getUkkPredikat(score, edition, lsp).predikatId).toBe(predicate)
})

// The end of the year is exclusive and in UTC. The last millisecond of 30 June is inside;
// "2026-07-01" parses to midnight UTC, which is the limit itself, and is outside.
test.each([
  ['2026-06-30T23:59:59.999Z', true],
  ['2026-07-01', false],
  ['', true],
])('"%s" within 2025/2026: %s', (date, isWithin) => {
  expect(isWithinSchoolYear(date, '2025/2026')).toBe(isWithin)
})

/**
 * Name and date are the same for all sessions built here; tests that need another date spread over
 * it. Without the second argument the session has no list of students at all, which differs from
 * an empty one.
 */
const session = (id: string, siswa_ids?: string[]) => ({ id, nama_sesi: 'Pagi', tanggal: '2026-03-02', siswa_ids })

// "other" is not among the ids to split, so it keeps its seat in the first session and does not
// count as a turn. The three listed ids are taken out of both sessions and dealt in order: 1 to a,
// 2 to b, 3 to a.
test('an even split moves only the listed students', () => {
  const split = splitEvenly([session('a', ['other', '2']), session('b', ['1'])], ['1', '2', '3'])
  expect(split.map(({ siswa_ids }) => siswa_ids)).toEqual([['other', '1', '3'], ['2']])
})

// Three states are merged. The colleague took out 1 and added 4, the editor took out 2 and added
// 5, which leaves 3, 4 and 5. The room was missing when opened and is empty as typed; that counts
// as unchanged, so "Lab 2" survives.
test("an edit of a session keeps a colleague's changes to the same session", () => {
  const opened = session('a', ['1', '2', '3'])
  const now = { ...session('a', ['2', '3', '4']), ruang: 'Lab 2' }
  const typed = { ...opened, nama_sesi: 'Siang', ruang: '', siswa_ids: ['1', '3', '5'] }
  expect(withChanges(now, opened, typed)).toMatchObject({
    nama_sesi: 'Siang',
    ruang: 'Lab 2',
    siswa_ids: ['3', '4', '5'],
  })
})

// The id "left" is not among the students, so its row is built from the Siswa record inside the
// result and comes after the listed students.
test('graduates stay in the roster beside a student who repeats the year', () => {
  const result = { siswa_id: 'left', tanggal_terbit: '2026-03-02', Siswa: { nama_siswa: 'Eka' } } as UkkResult
  expect(rosterOf([{ id: 'stays' }], [result], [], '2025/2026')).toMatchObject([
    { siswa_id: 'stays', isCompleted: false },
    { nama_siswa: 'Eka', isCompleted: true },
  ])
})

// The exam was on 2 March. Two sessions, or a single one on 9 March, mean a second sitting; a
// single session on 2 March is the exam already failed and must give undefined.
test.each([
  ['the first session too', [session('a', ['s']), { ...session('b', ['s']), tanggal: '2026-03-09' }], 'b'],
  ['the later session alone', [session('a', []), { ...session('b', ['s']), tanggal: '2026-03-09' }], 'b'],
  ['the session of the exam alone', [session('a', ['s'])], undefined],
])('who has failed and is listed in %s', (_, sessions, id) => {
  const result = { siswa_id: 's', predikat: 'Belum Kompeten', tanggal_terbit: '2026-03-02' } as UkkResult
  const [row] = rosterOf([{ id: 's' }], [result], sessions, '2025/2026')
  expect(retakeOf(row!, sessions)?.id).toBe(id)
})

// With Kelas null the student has no class today. Both the roster and a rebuilt participant list
// must take it from the list stored in the session, or saving the session again would wipe it.
test('whoever has graduated since is listed in the class of that year', () => {
  const sessions = [{ ...session('a', ['s']), siswa_list: [{ id: 's', nama_siswa: 'Eka', kelas: 'XII TKJ 1' }] }]
  const student = { id: 's', nama_siswa: 'Eka', Kelas: null }
  expect(rosterOf([student], [], sessions, '2025/2026')).toMatchObject([{ kelas: 'XII TKJ 1' }])
  expect(withParticipants(sessions[0]!, [student]).siswa_list).toMatchObject([{ kelas: 'XII TKJ 1' }])
})

test.each([
  [{}, ['Ani', 'Budi', 'Citra']],
  [{ kelas: 'XII TKJ 1' }, ['Ani', 'Citra']],
  [{ sesi: 'pagi' }, ['Budi']],
  [{ sesi: 'UNPLOTTED' }, ['Ani', 'Citra']],
  [{ status: 'DONE' }, ['Citra']],
  [{ predikat: 'kompeten' }, ['Citra']],
  [{ search: 'luar', kelas: 'XII TKJ 1' }, ['Citra']],
])('a roster narrowed by %j shows %j', (filter, names) => {
  // The class arrives in two shapes, as nama_kelas and as a plain string in kelas. Ani and Citra
  // must still end up under the same filter value.
  const students = [
    { id: 'a', nama_siswa: 'Ani', nama_kelas: 'XII TKJ 1' },
    { id: 'b', nama_siswa: 'Budi', nama_kelas: 'XII TKJ 2' },
    { id: 'c', nama_siswa: 'Citra', kelas: 'XII TKJ 1' },
  ]
  expect(students.map((one) => participantOf(one).kelas)).toEqual(['XII TKJ 1', 'XII TKJ 2', 'XII TKJ 1'])
  // No issue date is given. A result whose year cannot be judged is let through, so Citra counts
  // as completed. The search for "luar" finds her by the external examiner.
  const result = { siswa_id: 'c', predikat: 'Kompeten', asesor_eksternal: 'Penguji Luar' } as UkkResult
  const roster = rosterOf(students, [result], [session('pagi', ['b'])], '2025/2026')
  const shown = roster.filter((row) => isRowShown(row, { ...wholeRoster, ...filter }))
  expect(shown.map(({ nama_siswa }) => nama_siswa)).toEqual(names)
})

// Minutes tied to session a must not show up under b merely because both are called "Pagi". The
// name decides when the minutes carry no jadwal_id.
test('sessions of one name do not share minutes, unless those belong to none', () => {
  const loose = { ...blankMinutes, id: 'ba', nama_sesi: 'Pagi' }
  expect(minutesOf(session('b'), [{ ...loose, jadwal_id: 'a' }])).toBeUndefined()
  expect(minutesOf(session('b'), [loose])).toBe(loose)
})

// A count of 0 has to stay 0 and not be taken for a missing value. The room does get a default,
// since this session names none.
test('minutes invent no participants', () => {
  const minutes = newMinutes({ session: session('a'), isLinked: false, count: 0, today: '2026-03-01', panitia: '' })
  expect(minutes).toMatchObject({ jumlah_peserta: 0, jumlah_hadir: 0, ruang: 'Lab Komputer 1' })
})

/**
 * The common base has no settings, results or sessions; tests that need them spread them over it.
 */
const sources = {
  sekolah: { kota: 'Garut' },
  editionId: '2026',
  jurusanNama: 'Tata Busana',
  today: '2026-05-01',
} as CertificateSources

// The last column is the verdict of the ninth unit and equals the others when left out. A score of
// 74 passes the first and eighth unit but not the ninth. The theory score of 86 does not alter the
// final 85, and a recorded predicate keeps its own spelling while still being translated.
test.each<[Partial<UkkResult>, number | null, string, string, string, string?]>([
  [{ nilai_praktik: 74 }, 74, 'Cukup Kompeten', 'Fairly Competent', 'Kompeten', 'Belum Kompeten'],
  [{ nilai_praktik: 60 }, 60, 'Belum Kompeten', 'Not Yet Competent', 'Belum Kompeten'],
  [
    { nilai_praktik: 85, nilai_teori: 86, predikat: 'SANGAT KOMPETEN' },
    85,
    'SANGAT KOMPETEN',
    'Very Competent',
    'Kompeten',
  ],
  [{ nilai_praktik: 80, predikat: 'Lulus' }, 80, 'Lulus', 'Competent', 'Kompeten'],
])(
  'a certificate states only what is recorded: %j',
  (result, nilai_akhir, predikat, predikat_en, verdict, ninth = verdict) => {
    const data = certificateDataOf({ id: 's', nama_siswa: 'Eka' }, result as UkkResult, sources)!
    expect(data.ukk).toMatchObject({
      nilai_akhir,
      predikat,
      predikat_en,
      judul_penugasan: 'Tata Busana',
      unit_kompetensi: [],
    })
    // Places count from zero, so 7 and 8 are the eighth and the ninth unit.
    expect([0, 7, 8].map((place) => unitVerdictOf(data, place))).toEqual([verdict, verdict, ninth])
  },
)

// A score on the student himself is enough for a certificate. The pattern accepts dots alone, so
// one real character in the number or in either examiner would fail it.
test('without a result there is no certificate, and no number or examiner is made up', () => {
  expect(certificateDataOf({ id: 's', nama_siswa: 'Eka', nis: '12' }, undefined, sources)).toBeUndefined()
  const data = certificateDataOf({ id: 's', nama_siswa: 'Eka', nis: '12', nilai_praktik: 80 }, undefined, sources)!
  expect([data.nomor_sertifikat, data.ukk.asesor_internal, data.ukk.asesor_eksternal].join('')).toMatch(/^\.+$/)
})

// Budi and Siti are two internal examiners, so the stored signature fits neither and is left out.
// "Rangga ", "rangga" and "Rangga" are one person once spaces and capitals are ignored, and B is
// printed.
test('a stored signature stands for the one examiner whom all results name', () => {
  const settings = { ttd_asesor_internal: 'A', ttd_asesor_eksternal: 'B' }
  const result = (siswa_id: string, asesor_internal: string | null, asesor_eksternal: string) =>
    ({ siswa_id, asesor_internal, asesor_eksternal, predikat: 'Kompeten' }) as UkkResult
  const results = [result('s', 'Budi', 'Rangga '), result('t', null, 'rangga'), result('u', 'Siti', 'Rangga')]
  const { ukk } = certificateDataOf({ id: 's', nama_siswa: 'Eka' }, results[0], { ...sources, settings, results })!
  expect([ukk.ttd_asesor_internal, ukk.ttd_asesor_eksternal]).toEqual([null, 'B'])
})

test('where a result names no company, every desk prints that of the session', () => {
  const result = { siswa_id: 's', predikat: 'Kompeten', asesor_eksternal: 'Rangga' } as UkkResult
  const sessions = [{ ...session('a', ['s']), mitra_nama: 'CV Maju' }]
  const student = { id: 's', nama_siswa: 'Eka' }
  const [fromRoster] = rosterOf([student], [result], sessions, '2025/2026')
  // A roster row's id is that of the result, so it is replaced by the student's before the
  // certificate is made. The row already carries the company; the bare student makes the
  // certificate look it up in the sessions.
  const printed = [student, { ...fromRoster!, id: 's' }].map(
    (one) => certificateDataOf(one, result, { ...sources, sessions })!.ukk.mitra_nama,
  )
  expect(printed).toEqual(['CV Maju', 'CV Maju'])
})
