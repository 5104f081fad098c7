/*
 * Sends small spreadsheets through the imports of students, teachers and candidates and checks
 * which person each row reaches. Every test opens its own trial, puts special starting numbers
 * straight into records where it needs them, uploads the rows, then looks at the answer, at the
 * stored rows or at both. The rows are arrays with the headings first, so the first person stands
 * in row 2, and messages count the same way.
 */
import { expect, test } from 'vitest'

import { openTrial } from '../engine/trial.ts'

const [students, teachers, candidates] = ['academic/siswa', 'academic/guru', 'academic/ppdb'] as const

// One body runs for four pairs of path and heading, since the rule about shared numbers must hold
// for each importer alike.
test.each([
  [students, 'NISN', '0123456789'],
  [students, 'NIS', '262799999'],
  [teachers, 'NIP', '198503122010011004'],
  [candidates, 'NISN', '0123456789'],
])(
  'in the import of %s, a second person with the same %s does not replace the first',
  async (path, heading, number) => {
    const { upload, records } = openTrial()
    // Row 3 is another person with the number of row 2. Row 4 is the first person again, her
    // number written as spreadsheets often keep it: `'0123 456789` must be read as `0123456789`.
    const { data } = await upload('admin', `${path}/import`, [
      ['Nama Lengkap', heading],
      ['Ani Lestari', number],
      ['Bima Saputra', number],
      ['Ani Lestari', `'${number.slice(0, 4)} ${number.slice(4)}`],
    ])
    const message = `Baris 3 memakai ${heading} yang sama dengan baris 2.`
    // Row 3 gives the single error. Row 4 adds neither a person nor an error, as name and number
    // both agree with row 2.
    expect(data).toMatchObject({ created: 1, updated: 0, skipped: 1, errors: [{ row: 3, message }] })
    // Candidates have no kind of their own: they are stored as students, so their import is
    // checked there.
    const kind = path === candidates ? students : path
    expect(records.find(kind, { [heading.toLowerCase()]: number })).toHaveLength(1)
  },
)

test('a number that arrives later, or with the next file, goes to whoever lacked it', async () => {
  const { upload, records } = openTrial()
  const [siswa] = records.find(students, { kelas_id: 'x-akl-1' })
  // Gives the student a temporary NISN, which the first upload replaces with `0101010101`.
  records.put(students, { ...siswa!, nisn: '9999000001' })
  const rows = [
    ['Nama Lengkap', 'NIS', 'NISN'],
    [siswa!.nama_siswa, siswa!.nis, '0101010101'],
  ]
  expect((await upload('tu', `${students}/import`, rows)).data).toMatchObject({ created: 0, updated: 1 })
  expect(records.get(students, siswa!.id)!.nisn).toBe('0101010101')
  // An older list does not bring the temporary one back.
  rows[1]![2] = '9999000001'
  await upload('tu', `${students}/import`, rows)
  expect(records.get(students, siswa!.id)!.nisn).toBe('0101010101')

  // Two files for the same teacher, the first without a NIP. The second must fill the gap in the
  // existing row; a second Sari Dewi would make the match below fail on its length.
  for (const nip of ['', '198503122010011004'])
    await upload('admin', `${teachers}/import`, [
      ['Nama Lengkap', 'NIP'],
      ['Sari Dewi', nip],
    ])
  expect(records.find(teachers, { nama_guru: 'Sari Dewi' })).toMatchObject([{ nip: '198503122010011004' }])
})

test('a candidate keeps the zero that the spreadsheet dropped', async () => {
  const { upload, records } = openTrial()
  await upload('tu', `${candidates}/import`, [
    ['Nama Lengkap', 'NISN'],
    ['Ani Lestari', '112345678'],
  ])
  // Nine digits came in, `112345678`, and ten are stored. A spreadsheet that reads the cell as a
  // number loses the leading zero.
  expect(records.find(students, { nama_siswa: 'Ani Lestari' })).toMatchObject([{ nisn: '0112345678' }])
})

test('a NIS keeps its zeros, and finds its student without them', async () => {
  const { upload, records } = openTrial()
  const [siswa, other] = records.find(students, { kelas_id: 'x-akl-1' })
  records.put(students, { ...siswa!, nis: '00451' })
  records.put(students, { ...other!, nis: '00452' })
  // The NIS cells are real numbers here, 451 and 452, so they differ from the stored `00451` and
  // `00452` in type as well as in length.
  const { data } = await upload('tu', `${students}/import`, [
    ['Nama Lengkap', 'NIS', 'NISN', 'Sekolah Asal'],
    [siswa!.nama_siswa, 451, siswa!.nisn, 'SMPN 1'],
    [other!.nama_siswa, 452, '', 'SMPN 2'],
  ])
  expect(data).toMatchObject({ created: 0, updated: 2, failed: 0 })
  expect([siswa!, other!].map(({ id }) => records.get(students, id)!.nis)).toEqual(['00451', '00452'])
})

test('a NISN that was corrected in the exported register is that student’s, and names can be searched', async () => {
  const { ask, upload, records } = openTrial()
  const [siswa, other] = records.find(students, { kelas_id: 'x-akl-1' })
  // Row 2 keeps name, NIS and birth date and changes the NISN, so it is a correction. Row 3 joins
  // the same name and birth date to another student's NIS, which must be refused. Row 4 has just a
  // name and a new NISN, and becomes a new student.
  const { data } = await upload('tu', `${students}/import`, [
    ['Nama Lengkap', 'NIS', 'NISN', 'Tanggal Lahir'],
    [siswa!.nama_siswa, siswa!.nis, '0101010101', siswa!.tanggal_lahir],
    [siswa!.nama_siswa, other!.nis, '0101010102', siswa!.tanggal_lahir],
    ['Zul’aini', '', '0101010103', ''],
  ])
  expect(data).toMatchObject({ created: 1, updated: 1, errors: [{ row: 3, message: 'NIS sudah digunakan.' }] })
  expect(records.get(students, siswa!.id)!.nisn).toBe('0101010101')
  // The name was imported with a typographic apostrophe and is searched with a straight one, so
  // the search must treat both as equal.
  expect((await ask('tu', 'GET', `${students}?search=Zul'aini`)).data).toHaveLength(1)
})

test('two who have each other’s NISN keep their names', async () => {
  const { upload, records } = openTrial()
  const [one, other] = records.find(students, { kelas_id: 'x-akl-1' })
  const { data } = await upload('tu', `${students}/import`, [
    ['Nama Lengkap', 'NISN'],
    [one!.nama_siswa, other!.nisn],
    ['Nama Baru', one!.nisn],
  ])
  const message = `Nomor ini tercatat pada ${other!.nama_siswa}. Perbaiki nomornya di Data Siswa.`
  // Row 2 names one student and carries the number of another, so it is refused with the holder's
  // name. Row 3 has a name that is no such clash and counts as the one update.
  expect(data).toMatchObject({ updated: 1, errors: [{ row: 2, message }] })
})
