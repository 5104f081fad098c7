/*
 * Checks how people are found, first through the picker on the screen and then through the rules
 * behind it. The first test takes a pupil and a teacher from the API and looks for them as a user
 * would, by typing and by card. Later ones replace the `list` calls to control who is returned,
 * and put them back at the end, since a replaced call would reach the tests that follow.
 */
import { QueryClientProvider } from '@tanstack/react-query'
import { cleanup, render, screen, waitFor } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { signIn } from '@tests/app'
import { expect, test, vi } from 'vitest'

import { cache } from '@/core/cache'
import { siswaApi } from '@/students/api'
import type { Siswa } from '@/students/rules'
import { guruApi } from '@/teachers/api'
import type { Guru } from '@/teachers/rules'
import { Toasts } from '@/ui/feedback/Toasts'

import { isOfMajor, namedBy, personSearch, type Person, type PersonOf } from './personSearch'
import { SmartStudentPicker } from './SmartStudentPicker'

test('a person is found by name, or by the card that a reader types', async () => {
  await signIn()
  const user = userEvent.setup()
  const { rows } = await siswaApi.list({ limit: 1, status: 'AKTIF' })
  const siswa = rows[0]!
  const staff = await guruApi.list({ limit: 50 })
  // Not every teacher need have a card, and the test needs a number to type.
  const guru = staff.rows.find(({ no_rfid }) => no_rfid)!
  const select = vi.fn<(person: PersonOf['universal']) => void>()
  render(
    <QueryClientProvider client={cache}>
      <SmartStudentPicker mode="universal" onSelect={select} />
      <Toasts />
    </QueryClientProvider>,
  )
  const field = screen.getByRole<HTMLInputElement>('combobox')
  // One letter is below the minimum of two, so the hint must appear before the rest of the name is
  // typed.
  await user.type(field, siswa.nama_siswa[0]!)
  screen.getByText('Ketik minimal 2 huruf.')
  await user.type(field, siswa.nama_siswa.slice(1))
  // Picked by NIS, because two pupils may share a name.
  await user.click(await screen.findByRole('option', { name: new RegExp(siswa.nis) }))
  expect(select.mock.lastCall![0]).toMatchObject({ id: siswa.id, _type: 'siswa', nama_siswa: siswa.nama_siswa })
  // The field must be empty again, or the next card number would be added to the name.
  expect(field.value).toBe('')

  // A card reader types its number and ends with Enter. No option is clicked here, so the second
  // call can come only from the lookup of the code.
  await user.type(field, `${guru.no_rfid}{Enter}`)
  await waitFor(() => expect(select).toHaveBeenCalledTimes(2))
  expect(select.mock.lastCall![0]).toMatchObject({ id: guru.id, _type: 'guru' })
  await user.type(field, 'zzqq9{Enter}')
  await screen.findByText('Tidak ada yang cocok dengan "zzqq9".')
  cleanup()
})

// The teacher is out by the account's status INACTIVE, the pupil by PINDAH. `former` lets both
// through, `transferred` one of them, and without either nobody is offered.
test.each([
  ['the counter that pays out savings', 'former', 2],
  ['the desk that prints transfer letters', 'transferred', 1],
  ['any other search', false, 0],
] as const)('a teacher and a pupil who have left are found by %s: %s', async (_, alsoFind, count) => {
  const teacher = { id: 'g', nama_guru: 'Eka', User: { status: 'INACTIVE' } } as Guru
  const pupil = { id: 's', nama_siswa: 'Eka', status: 'PINDAH' } as Siswa
  const lists = [
    vi.spyOn(guruApi, 'list').mockResolvedValue({ rows: [teacher], page: 1, pages: 1, total: 1 }),
    vi.spyOn(siswaApi, 'list').mockResolvedValue({ rows: [pupil], page: 1, pages: 1, total: 1 }),
  ]
  expect(await cache.fetchQuery(personSearch('universal', 'Eka', '', alsoFind))).toHaveLength(count)
  for (const list of lists) list.mockRestore()
})

// The code 22105 also occurs inside the NISN 0082210512. Such a hit must name nobody, or Enter
// would select the wrong pupil. A card number that the found record does not show is still
// accepted.
test.each([
  ['a NIS', '22105', { nis: '22105' }, true],
  ['a card whose reader drops its zeros', '4567891', { no_rfid: '0004567891' }, true],
  ['a card that the list does not tell', '0004567891', { nis: '22105' }, true],
  ['a part of a name', 'eka', { nama_siswa: 'Eka Putri' }, true],
  ["a part of another one's NISN", '22105', { nis: '22901', nisn: '0082210512' }, false],
])('one person is named by %s', (_, code, person, isNamed) => {
  expect(!!namedBy(code, [{ id: 'a', ...person } as Person])).toBe(isNamed)
})

test('whoever is at school is found behind many graduates of the same name', async () => {
  // The 20 graduates stand before the two who attend, so a search that asked for 20 rows and
  // filtered them afterwards would find nobody.
  const former = Array.from({ length: 20 }, (_, i) => ({ id: `${i}`, nama_siswa: 'Siti', status: 'LULUS' }))
  // Between two school years, one who has been promoted is called so.
  const now = ['AKTIF', 'NAIK'].map((status) => ({ id: status, nama_siswa: 'Siti', status }))
  const all = [...former, ...now] as Siswa[]
  // Heeds the limit and ignores the status, so the graduates have to be dropped by the search
  // itself.
  const list = vi
    .spyOn(siswaApi, 'list')
    .mockImplementation(async ({ limit }) => ({ rows: all.slice(0, limit), page: 1, pages: 1, total: limit ?? 0 }))
  expect(await cache.fetchQuery(personSearch('siswa', 'Siti'))).toEqual(now)
  list.mockRestore()
})

// The match works in both directions: TKJ is found within 'XI TKJ 2', and the shorter code TK is
// found within TKJ. A pupil whose major is not known does not belong, even if the name happens to
// be TKJ.
test.each([
  ['in the class name', { Kelas: { nama_kelas: 'XI TKJ 2' } }, true],
  ['longer than the code', { Jurusan: { kode: 'TK' } }, true],
  ['of another major', { Kelas: { nama_kelas: 'XI AKL 2', Jurusan: { singkatan: 'AKL' } } }, false],
  ['given by its id', { Kelas: { nama_kelas: 'XI A', jurusan_id: ' tkj ' } }, true],
  ['not known', { nama_siswa: 'TKJ' }, false],
])('the major TKJ is %s', (_, person, belongs) => {
  // The spaces and small letters belong to the test: neither may matter.
  expect(isOfMajor(person, ' tkj ')).toBe(belongs)
})
