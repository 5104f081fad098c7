/*
 * Uploads small sheets to the teacher import and compares the answer with the stored records. Each
 * test opens its own trial, so nothing carries over from one to the next. A sheet is an array of
 * rows with the headings first, which makes the first person row 2 in the reported errors.
 */
import { expect, test } from 'vitest'

import { openTrial } from '../engine/trial.ts'

const path = 'academic/guru'

test('a row that fails leaves nothing behind, and the rows around it are saved', async () => {
  const { upload, records } = openTrial()
  const { data } = await upload('admin', `${path}/import`, [
    ['Nama Lengkap', 'Email'],
    ['Ani', 'ani@sekolah.test'],
    ['Bima', 'guru@sekolah.test'],
    ['Citra', ''],
  ])
  // The headings are row 1 and Ani row 2, so Bima's taken address is reported for row 3. Citra's
  // empty email is no error: she is saved without an account.
  expect(data).toMatchObject({ created: 2, errors: [{ row: 3, message: 'Email sudah digunakan.' }] })
  expect(['Ani', 'Bima', 'Citra'].map((nama_guru) => records.find(path, { nama_guru }).length)).toEqual([1, 0, 1])
})

test('the exported register comes back unchanged, with its dashes and the NIP that two people share', async () => {
  const { upload, records } = openTrial()
  const before = records.find(path)
  const rows = before.map(({ nama_guru, nip, user_id, no_hp, status_kepegawaian, jenis_ptk, jenis_kelamin }) => {
    const { email } = records.get('user', user_id)!
    return [nama_guru, nip ?? '-', '-', email, no_hp, status_kepegawaian, jenis_ptk, jenis_kelamin]
  })
  const head = ['Nama Lengkap', 'NIP', 'Jabatan / Tugas', 'Email', 'No. HP', 'Status Kepegawaian', 'Jenis PTK', 'JK']
  const { data } = await upload('admin', `${path}/import`, [head, ...rows])
  expect(data).toMatchObject({ created: 0, errors: [] })
  // Compares whole records, so a dash that was stored in place of a missing NIP would show up
  // here.
  expect(records.find(path)).toEqual(before)
})

test('names and numbers are tidied, and an impossible one is refused with its row', async () => {
  const { ask, upload, records } = openTrial()
  const { data } = await upload('admin', `${path}/import`, [
    ['Nama Lengkap', 'NIP', 'No. HP', 'JK (L/P)'],
    ['  Budi   Hartono ', '19850312 201001 1 004', 81234567890, 'Laki-laki'],
    ['Sari Dewi', '19850312 201001 1 004 55', '', 'P'],
  ])
  // Without blanks the second NIP has 20 digits, two more than allowed; the first has exactly 18.
  expect(data).toMatchObject({ created: 1, errors: [{ row: 3, message: 'NIP maksimal 18 karakter.' }] })
  const [budi] = records.find(path, { nama_guru: 'Budi Hartono' })
  expect(budi).toMatchObject({ nip: '198503122010011004', no_hp: '081234567890', jenis_kelamin: 'L' })
  // The date is refused only while the clock reads earlier than 2030.
  expect((await ask('admin', 'PUT', `${path}/${budi!.id}`, { tanggal_lahir: '2030-01-01' })).status).toBe(422)
})

test.each([
  ['without a NIP', ''],
  ['with another NIP', '199901012025012001'],
])('a new teacher %s who bears a colleague’s name does not get her account', async (_, nip) => {
  const { upload, login, records } = openTrial()
  const counsellor = records.get(path, 'guru-bpbk')!
  // Found by her name alone.
  if (nip) records.put(path, { ...counsellor, nip: null })
  const { data } = await upload('admin', `${path}/import`, [
    ['Nama Lengkap', 'NIP', 'Email'],
    [counsellor.nama_guru, nip, 'baru@sekolah.test'],
  ])
  expect(data.errors).toMatchObject([{ row: 2, message: expect.stringContaining('email lain') }])
  // Her old sign-in still works, and no account answers to the new address.
  expect([(await login('bpbk')).status, (await login('baru')).status]).toEqual([200, 401])
})

test('whoever the import has made a teacher gets the role of the office with its work', async () => {
  const { ask, upload, records } = openTrial()
  const rows = [
    ['Nama Lengkap', 'Email'],
    ['Ujang', 'ujang@sekolah.test'],
  ]
  await upload('tu', `${path}/import`, rows)
  const [ujang] = records.find(path, { nama_guru: 'Ujang' })
  // Read afresh at each call, once before the move to the office and once after it.
  const role = () => records.get('user', ujang!.user_id)?.role_id
  const before = role()
  await ask('tu', 'PUT', `${path}/${ujang!.id}`, { jenis_ptk: 'TENAGA_KEPENDIDIKAN' })
  expect([before, role()]).toEqual(['role-guru', 'role-tendik'])
})
