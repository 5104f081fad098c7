/*
 * Puts requests to a trial school as various users and checks what each may read, write and see of
 * others. The table covers single requests by their status. The longer tests write some rows
 * directly, to set up a past that no request could produce, and send the steps under test through
 * `ask`. Tests open a trial of their own, so changes to the pupil do not carry over.
 */
import { expect, test } from 'vitest'

import { addDays, momentOf, today } from '../../engine/clock.ts'
import { openTrial } from '../../engine/trial.ts'

/**
 * A private thread of two, which makes `admin` and `siswa` outsiders to it.
 */
const chat = 'communication/threads/guru-walikelas/messages'

// 403 is for a user who may not do it at all, 422 for one who may but whose body is not accepted.
// The same broadcast is sent by two users, to show that the sender makes the difference.
test.each([
  ['admin', 'GET', chat, undefined, 403],
  ['siswa', 'POST', chat, { content: 'Halo' }, 403],
  ['guru', 'POST', 'communication/threads/siaran-rapor/messages', { content: 'Halo' }, 403],
  ['guru', 'POST', 'communication/broadcasts', { title: 'A', message: 'B' }, 403],
  ['kurikulum', 'POST', 'communication/broadcasts', { title: 'A', message: 'B' }, 200],
  ['siswa', 'POST', 'communication/threads', { type: 'DISPOSISI', title: 'A', targetUserIds: ['guru'] }, 403],
  ['guru', 'POST', 'communication/threads', { type: 'DIRECT', targetUserIds: ['admin-samudra'] }, 422],
  ['guru', 'POST', chat, { attachments: [{ type: 'FILE', url: 'https://example.test/a.pdf' }] }, 422],
  ['guru', 'POST', chat, { attachments: [{ type: 'AUDIO_VOICE_NOTE', url: 'data:text/html;base64,AA==' }] }, 422],
])('%s: %s %s %j is answered %i', async (who, method, path, body, status) => {
  expect(await openTrial().ask(who, method, path, body)).toMatchObject({ status })
})

test('two people have one private chat, and numbers are shown to the staff only', async () => {
  const { ask } = openTrial()
  // Asked from the other side, with the two names in the reverse order of the id, and still
  // answered with the existing thread.
  const again = await ask('walikelas', 'POST', 'communication/threads', { type: 'DIRECT', targetUserIds: ['guru'] })
  expect(again.data.id).toBe('guru-walikelas')
  expect((await ask('guru', 'GET', 'communication/members/siswa')).data).toMatchObject({
    user: { nis: expect.any(String) },
    waliKelas: { name: expect.any(String) },
  })
  // The field must be missing altogether; a null would fail here.
  expect((await ask('siswa', 'GET', 'communication/members/guru')).data.user).not.toHaveProperty('no_hp')
})

test('who comes into a class reads what is said from then on, and its teacher all of the year', async () => {
  const { ask, records } = openTrial()
  const [pupil] = records.find('academic/siswa', { user_id: 'siswa' })
  // Puts the pupil in another class first, so that he comes into this one during the test.
  records.put('academic/siswa', { ...pupil!, kelas_id: 'x-akl-1' })
  const path = 'communication/threads/kelas-xi-pplg-1/messages'
  const said = { thread_id: 'kelas-xi-pplg-1', sender_id: 'walikelas' }
  // The teacher's list below lacks this line as well, because it lies outside the year that he is
  // shown.
  const old = { id: 'lama', content: 'Tahun lalu', created_at: '2025-09-01T03:00:00.000Z' }
  // Said before the pupil comes but within the year, so it tells his view from the teacher's.
  const recent = { id: 'kemarin', content: 'Kemarin', created_at: momentOf(addDays(today(), -1), '10:00') }
  // Clears what the trial came with, so that the lists can be compared whole.
  for (const { id } of records.find('messenger/message')) records.remove('messenger/message', id)
  for (const message of [old, recent]) records.put('messenger/message', { ...said, ...message })
  const read = async (who: string) =>
    (await ask(who, 'GET', path)).data.map(({ content }: { content: string }) => content)

  expect((await ask('siswa', 'GET', path)).status).toBe(403)
  await ask('tu', 'PUT', `academic/siswa/${pupil!.id}`, { kelas_id: 'xi-pplg-1' })
  // Written after the move, and so the one line of the three that the newcomer is shown.
  await ask('walikelas', 'POST', path, { content: 'Selamat datang' })
  expect(await read('siswa')).toEqual(['Selamat datang'])
  expect(await read('walikelas')).toEqual(['Kemarin', 'Selamat datang'])

  // In a wrong class for an hour.
  records.put('academic/siswa', pupil!)
  // `pupil` still holds the row as first read, so he starts again from his original class, goes
  // out and comes straight back. Yesterday's line stays readable: so short an absence does not
  // count as a new arrival.
  for (const kelas_id of ['x-akl-1', 'xi-pplg-1']) await ask('tu', 'PUT', `academic/siswa/${pupil!.id}`, { kelas_id })
  expect(await read('siswa')).toEqual(['Kemarin', 'Selamat datang'])

  // From another school, in the middle of the semester.
  records.put('academic/siswa', { ...pupil!, kelas_id: 'xi-pplg-1', kelas_sebelumnya: [], tanggal_masuk: today() })
  // With no earlier class and today as the day of entry, yesterday's line is hidden again,
  // although he is in the same class as before.
  expect(await read('siswa')).toEqual(['Selamat datang'])
})

test('a new class has a chat, which takes its name when that changes', async () => {
  const { ask, records } = openTrial()
  const { data: kelas } = await ask('kurikulum', 'POST', 'academic/kelas', { nama_kelas: 'X DKV 3', tingkat: 10 })
  // Renamed before anybody looks, so the title found below can only be right if the chat follows
  // the class.
  await ask('kurikulum', 'PUT', `academic/kelas/${kelas.id}`, { nama_kelas: 'X DKV 4' })
  const [pupil] = records.find('academic/siswa', { user_id: 'siswa' })
  // The pupil has to be in the class for its chat to appear in his list.
  await ask('tu', 'PUT', `academic/siswa/${pupil!.id}`, { kelas_id: kelas.id })
  const { data: threads } = await ask('siswa', 'GET', 'communication/threads')
  // His other threads are in the list too, so it is searched for one that fits, and that one must
  // also let him write.
  expect(threads).toContainEqual(expect.objectContaining({ title: 'Kelas X DKV 4', can_reply: true }))
})
