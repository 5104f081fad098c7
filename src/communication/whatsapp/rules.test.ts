/*
 * Checks the pure WhatsApp rules without a screen or a server: form validation, the bot's
 * greeting, date labels, grouping teachers by major and filtering recipients. Most cases are table
 * rows that sit on a boundary or spoil a single condition. The lessons in `school` are shared by
 * the grade cases, so changing one of them can shift several expectations.
 */
import { expect, test } from 'vitest'

import { dayLabel, listTimeLabel } from './chat'
import { collectFieldErrors, testNumberSchema, whatsappConfigSchema } from './configRules'
import { buildBotGreeting } from './greeting'
import { DEFAULT_WHATSAPP_CONFIG, wantedRecipients, type RecipientType } from './rules'
import { teachersByMajor, type Grade } from './teachersByMajor'

// The limit of a template is inclusive: 1000 characters pass and 1001 do not. A row with
// `undefined` expects no error.
test.each([
  ['provider_name', '', 'Provider name wajib diisi'],
  ['sender_number', `${'1'.repeat(20)}x`, 'Nomor pengirim hanya boleh angka'],
  ['api_url', 'ftp://gateway', 'URL harus dimulai dengan https:// atau http://'],
  ['api_url', 'http://', undefined],
  ['template_izin', 'x'.repeat(1001), 'Template terlalu panjang'],
  ['template_izin', 'x'.repeat(1000), undefined],
])('the setting %s (%#)', (field, value, message) => {
  const errors = collectFieldErrors(whatsappConfigSchema.safeParse({ ...DEFAULT_WHATSAPP_CONFIG, [field]: value }))
  // `toEqual` ignores keys that are `undefined`, so a valid row matches an empty result. It also
  // proves that the untouched defaults raise no error of their own.
  expect(errors).toEqual({ [field]: message })
})

test.each([
  ['', 'Nomor WA minimal 9 digit'],
  ['12345678', 'Nomor WA minimal 9 digit'],
  ['1234567890123456', 'Nomor WA maksimal 15 digit'],
  ['0812+345678', 'Nomor WA hanya boleh angka atau diawali +'],
  ['+62812345', undefined],
])('the test number "%s"', (phone, message) => {
  expect(collectFieldErrors(testNumberSchema.safeParse({ phone })).phone).toBe(message)
})

// The last column joins the digits of the menu lines that open with `[`, in order: `1234` stands
// for lines starting with `[1`, `[2`, `[3` and `[4`. Without a detail, the brackets in the opening
// show the kind of person instead.
test.each([
  ['SISWA', '', '*Halo Ani* (Siswa)', 'Kamu dapat mengecek', '12345'],
  ['SISWA', 'Petugas Gerbang', '*Halo Ani* (Petugas Gerbang)', '*Petugas Absensi Kelas*', '1234'],
  ['GURU', 'Satpam', '*Halo Bapak/Ibu Ani* (Satpam)', '*Petugas Gerbang*', '123'],
  ['GURU', ' Kurikulum ', '*Yth. Bapak/Ibu Ani* (Kurikulum)', 'Supervisi', '123489'],
  ['GURU', 'Wali Kelas, BK', '*Halo Bapak/Ibu Ani* (Wali Kelas, BK)', 'Siswa Binaan', '12389'],
  ['GURU', 'Koperasi', '*Halo Bapak/Ibu Ani* (Koperasi)', 'Wali Kelas & Kontak', '123789'],
  ['ORTU', '', '*Halo Bapak/Ibu Ani* (Orang Tua)', 'Ananda', '12345'],
])('the greeting of a %s "%s"', (userType, detailInfo, opening, mark, commands) => {
  const text = buildBotGreeting({ userType, nama: 'Ani', detailInfo })
  expect(text.split('\n')[0]).toBe(`👋 ${opening}`)
  expect(text).toContain(mark)
  expect(text.match(/(?<=^\[)\d/gm)?.join('')).toBe(commands)
})

// The school's clock is seven hours ahead of UTC: 17:30Z on 4 March is already 00.30 on the 5th,
// while 16:30Z is still 23.30 on the 4th. A time that cannot be read gives empty labels.
test.each([
  ['2026-03-04T17:30:00Z', '00.30', 'Hari Ini'],
  ['2026-03-04T16:30:00Z', 'Kemarin', 'Kemarin'],
  ['2026-03-02T03:00:00Z', '02 Mar', 'Senin, 2 Maret 2026'],
  ['soon', '', ''],
])("a message of %s is dated by the school's clock", (time, inList, separator) => {
  expect([listTimeLabel(time, '2026-03-05'), dayLabel(time, '2026-03-05')]).toEqual([inList, separator])
})

/**
 * The day has a leading space and small letters on purpose, to prove that it is normalised before
 * it is compared with `SENIN`.
 */
const lesson = (kelas_id: string, nama_guru: string, slot_index: number | string = 1) => {
  return { hari: ' senin', slot_index, kelas_id, Kelas: { nama_kelas: kelas_id }, Guru: { nama_guru } }
}
/**
 * Only `Unggulan` is a listed class, and its grade comes from `tingkat` as its name has none. The
 * other lessons fall back on their own `Kelas`. Citra is outside hours 1 to 2, Dedi's hour is no
 * number, and Emil's lesson counts for Budi, who took it over.
 */
const school = {
  classes: [{ id: 'Unggulan', nama_kelas: 'Unggulan', tingkat: 10, jurusan_id: 'boga' }],
  majors: [{ id: 'boga', nama: 'Jurusan Boga' }],
  lessons: [
    lesson('Unggulan', 'Ani'),
    lesson('XI tkj 1', 'Budi'),
    lesson('XI TKJ 2', ' Budi ', 2),
    lesson('XI TKJ 2', 'Citra', 3),
    lesson('XI TKJ 2', 'Dedi', 'apel'),
    lesson('XI TKJ 2', 'Guru TANPA NAMA'),
    { ...lesson('XII Kelas A', 'Emil'), GuruPelaksana: { nama_guru: 'Budi' } },
  ],
}

test.each<[Grade, object]>([
  [10, { 'Jurusan Boga': ['Ani'] }],
  [11, { 'Jurusan TKJ': ['Budi'] }],
  ['SEMUA', { 'Jurusan Boga': ['Ani'], 'Jurusan TKJ': ['Budi'], 'Jurusan Umum / Lainnya': ['Budi'] }],
])('who teaches grade %s in the first two hours', (grade, expected) => {
  const { byMajor } = teachersByMajor(school, 'SENIN', { first: 1, last: 2, grade })
  expect(Object.fromEntries([...byMajor].map(([heading, names]) => [heading, [...names]]))).toEqual(expected)
})

test('recipients are of the kind, and have the name, that was asked for', () => {
  const person = (name: string, recipientType: RecipientType) => {
    return { id: name, name, subtitle: 'X AKL 1', phone: '0812', normalizedPhone: '62812', recipientType }
  }
  // Each wrong person misses one condition: Ani the name, the second Budi the type.
  const people = [person('Ani', 'ORTU'), person('Budi', 'ORTU'), person('Budi', 'SISWA')]
  expect(wantedRecipients(people, { type: 'ORTU', search: 'budi' })).toEqual([people[1]])
})
