/*
 * Checks the register's rules as plain functions, without a screen or a server: what a form sends
 * and how it is filled, what it refuses, which NIPs stand out, how photo errors are worded, and
 * how cards are laid out. Tables of cases feed the same assertion where just the input differs.
 */
import { expect, test } from 'vitest'

import {
  computeCardSheetLayout,
  DEFAULT_STAFF_CARD_CONFIG,
  savedPrintLayout,
  type CardConfig,
} from '@/attendance/cards/rules'
import { Failure } from '@/core/request'
import type { Guru } from '@/teachers/rules'
import { photoProblem } from '@/ui/people/photoProblem'

import { staffCard } from './employeeCard'
import { photoFailure } from './photo'
import { checkNips, describeGuru } from './rules'
import { bodyOf, guruFormSchema, newGuru, valuesOf } from './values'

/**
 * The cast hides the fields that are left out. A function under test that reads another one gets
 * undefined, so the test has to pass it in.
 */
const guru = (fields: Partial<Guru>) =>
  ({ id: '1', nama_guru: 'Budi', nip: '', status_kepegawaian: '', ...fields }) as Guru

test('a new person with only a name gets what the server insists on, and nothing else', () => {
  // The round trip through JSON drops keys that are undefined, so the comparison sees what a
  // request would carry.
  const body = JSON.parse(JSON.stringify(bodyOf({ ...newGuru, nama: 'Budi' })))
  expect(body).toEqual({
    nama_guru: 'Budi',
    no_hp: '000000000',
    tanggal_lahir: '1990-01-01',
    alamat: '',
    jenis_kelamin: 'L',
    agama: 'ISLAM',
    status_kepegawaian: 'PNS',
    pendidikan_terakhir: 'S1',
    status: 'ACTIVE',
    jenis_ptk: 'PENDIDIK',
  })
})

test('every field is sent as it was typed, whatever stands there', () => {
  // These two are left out because they do not hold text: one is a number, the other a list.
  const texts = Object.keys(newGuru).filter((name) => !['max_jp', 'mapel_ids'].includes(name))
  // Gives each field a text that contains its own name, such as 'nip baru', so a value that lands
  // under the wrong key is noticed.
  const filled = (end: string) => ({ ...newGuru, ...Object.fromEntries(texts.map((name) => [name, `${name} ${end}`])) })
  // Two fields change their names on the way: `nama` is sent as `nama_guru`, and `rfid_tag` as
  // `no_rfid`.
  const { nama, rfid_tag, ...same } = filled('baru')
  // Both are the same in the old and the new values, so the body leaves them undefined.
  const elsewhere = { max_jp: undefined, mapel_ids: undefined }
  expect(bodyOf(filled('baru'), filled('lama'))).toEqual({ ...same, ...elsewhere, nama_guru: nama, no_rfid: rfid_tag })
})

test('an emptied field is cleared, one that was always empty stays out, and everybody keeps a phone number', () => {
  const stored = { ...newGuru, nama: 'Budi', npwp: '12', rfid_tag: '34', max_jp: 30, no_hp: '0812', email: 'a@b.id' }
  // Compares an empty form with a filled record. Fields that held something become null, which
  // clears them on the server.
  const body = bodyOf({ ...newGuru, nama: 'Budi' }, stored)
  expect(body).toMatchObject({ npwp: null, no_rfid: null, max_jp: null })
  // The phone number and the email were filled and are now empty, yet they stay undefined and not
  // null, so neither is cleared. The birth date and the NUPTK were empty before, and are left out
  // for that reason.
  expect([body.no_hp, body.email, body.tanggal_lahir, (body as { nuptk?: string }).nuptk]).toEqual(
    Array(4).fill(undefined),
  )
  // Zero is a value and not an emptied field. A plain truthiness check in `bodyOf` would turn it
  // into null.
  expect(bodyOf({ ...stored, max_jp: 0 }, stored).max_jp).toBe(0)
})

test('a form is filled from the record, and from the account where the record is silent', () => {
  const User = { email: 'budi@sekolah.test', no_hp: '0812', foto: 'a.png', status: 'INACTIVE' }
  // The empty `agama` takes the default of a new form, while 'S2' is kept. Email, phone, photo and
  // status are missing in the record and come from the account.
  const values = valuesOf(guru({ User, no_rfid: '99', agama: '', pendidikan_terakhir: 'S2' }))
  expect(values).toMatchObject({ nama: 'Budi', rfid_tag: '99', agama: 'ISLAM', pendidikan_terakhir: 'S2', ...User })
  expect(valuesOf(guru({ User: null })).status).toBe('ACTIVE')
})

test('names and numbers are saved as they can be found again', () => {
  // Typed with blanks the NIP has 21 characters, so it passes the limit of 18 just because the
  // blanks go first. 'Belum ada' is not made of digits, and keeps its blank.
  const typed = { ...newGuru, nama: ' Ma’ruf   Hartono ', nip: '19850312 201001 1 004', nuptk: 'Belum ada' }
  expect(guruFormSchema.parse(typed)).toMatchObject({
    nama: "Ma'ruf Hartono",
    nip: '198503122010011004',
    nuptk: 'Belum ada',
  })
})

test.each([
  ['nama', ' ', 'Nama wajib diisi'],
  ['nip', '1'.repeat(19), 'NIP maksimal 18 karakter'],
  ['tanggal_lahir', '2999-01-01', 'Tanggal lahir tidak boleh setelah hari ini'],
  ['email', 'budi.sekolah.test', 'Format email tidak valid'],
  ['max_jp', -1, 'JP minimal 0'],
])('%s cannot be %j', (field, value, message) => {
  const { error } = guruFormSchema.safeParse({ ...newGuru, nama: 'Budi', [field]: value })
  // Compares the whole list, so a second message for the same value would fail the test too.
  expect(error?.issues.map((issue) => issue.message)).toEqual([message])
})

test('numbers that are missing, temporary or shared are found', () => {
  // The position in the list becomes the id, which the expectations below refer to.
  const people = ['', ' ', '-', '9990001', '1985', ' 1985 ', '1986'].map((nip, i) => guru({ id: String(i), nip }))
  const report = checkNips(people)
  expect(report.totalChecked).toBe(7)
  // Empty, blank, a dash and '9990001' all count as having no number of one's own.
  expect(report.missingNip.map(({ id }) => id)).toEqual(['0', '1', '2', '3'])
  // '1985' and ' 1985 ' meet after trimming. '1986' has one holder and appears in neither list.
  expect(report.duplicateNip).toEqual([{ nip: '1985', gurus: [people[4], people[5]] }])
})

test('somebody without a number and employment is a teacher', () => {
  // Shows the order of preference: the number, then the employment, then the general word.
  expect([guru({ nip: '19' }), guru({ status_kepegawaian: 'GTY' }), guru({})].map(describeGuru)).toEqual([
    'NIP: 19',
    'GTY',
    'Guru',
  ])
})

const MB = 1024 * 1024

// The limit itself is still allowed: exactly 5 MB passes.
test.each([
  ['image/jpeg', 6 * MB, 'Ukuran file maksimum 5 MB.'],
  ['application/pdf', 1, 'File harus berupa gambar (JPG, PNG, WebP).'],
  ['image/webp', 5 * MB, undefined],
])('a photo of type %s with %i bytes: %s', (type, size, problem) => expect(photoProblem({ type, size })).toBe(problem))

// The status 413 decides even with an empty message, whereas the outage is recognised by its text.
// A string given to `toMatch` has to be contained in the result, not equal to it.
test.each([
  [new Failure('', { isRefusal: true, status: 413 }), /^Ukuran file terlalu besar/],
  [new Failure('storage offline'), /^Layanan Penyimpanan File/],
  [new Failure('Ditolak'), 'Gagal mengunggah foto: Ditolak'],
  [new TypeError('x'), 'Gagal mengunggah foto: Koneksi ke server terputus.'],
])('a failed photo upload says why', (error, text) => expect(photoFailure(error)[0]).toMatch(text))

// The centred margins can be worked out: 210 less two cards of 85.6 and a gap of 5 leaves 33.8,
// half of which is 16.9; 297 less four cards of 54 and three gaps of 5 leaves 66, so 33. A custom
// paper with a width of 0 falls back to the size of A4.
test.each<[string, Partial<CardConfig>, object]>([
  ['A4', {}, { cols: 2, rows: 4, effectiveMarginLeft: 10, effectiveMarginTop: 10 }],
  [
    'A4, centred',
    { print_auto_center_x: true, print_auto_center_y: true },
    { effectiveMarginLeft: expect.closeTo(16.9), effectiveMarginTop: 33 },
  ],
  ['A4, upright cards', { template: 'vertical' }, { cols: 3, rows: 3, cardW: 54 }],
  [
    'F4 across',
    { print_paper_size: 'F4', print_orientation: 'landscape' },
    { finalW: 330, finalH: 210, cols: 3, rows: 3 },
  ],
  ['card paper', { print_paper_size: 'RFID' }, { finalW: 85.6, finalH: 54, cols: 1, rows: 1, effectiveMarginLeft: 0 }],
  ['own paper without a size', { print_paper_size: 'Custom', print_custom_width: 0 }, { finalW: 210, finalH: 297 }],
])('cards on %s', (_, config, layout) =>
  expect(computeCardSheetLayout(config.template ?? 'horizontal', savedPrintLayout(config)).printLayout).toMatchObject(
    layout,
  ),
)

test('an employee card takes names from the school', () => {
  const nothing = { stored: null, profile: null, tenant: null }
  const { back_principal_name, back_principal_nip } = DEFAULT_STAFF_CARD_CONFIG
  expect(staffCard(nothing)).toMatchObject({ school_name: '', back_principal_name, back_principal_nip })

  const preset = { template: 'vertical', primary_color: '#123456' }
  // The presets are stored as JSON text inside the settings. The principal's name is stored with
  // its default value here, so the test shows that the name from the profile replaces it.
  const stored = { back_principal_name, layout_presets: JSON.stringify({ guru_active_config: preset }) }
  const profile = { nama: 'SMK 7', kepala_sekolah: 'Dr. Bambang' }
  expect(staffCard({ ...nothing, stored, profile })).toMatchObject({
    template: 'vertical',
    primary_color: '#123456',
    school_name: 'SMK 7',
    back_principal_name: 'Dr. Bambang',
  })
  // '{' cannot be parsed as JSON. The card then keeps the horizontal template, and nothing is
  // thrown.
  expect(staffCard({ ...nothing, stored: { layout_presets: '{' } }).template).toBe('horizontal')
})
