/*
 * Exercises the teacher register through its routes, signing in as different people to see what
 * each may read, change or delete. Each test opens its own trial and often edits the stored
 * records directly, to set up a state that would take many requests. Refusals are told apart by
 * status alone: 409 where something still names the teacher, 401 where a password was not taken
 * over.
 */
import { afterEach, expect, test, vi } from 'vitest'

import { openTrial } from '../engine/trial.ts'

// One test sets the date by hand. Restoring it here works even if that test fails halfway, so the
// later ones get the real clock.
afterEach(() => void vi.useRealTimers())

test('a NIP becomes a password only where it is one person’s own', async () => {
  const { ask, login } = openTrial()
  // The first two share a number, the third has a temporary one.
  const guru_ids = ['guru-007', 'guru-008', 'guru-009', 'guru-guru']
  const answer = await ask('admin', 'POST', 'academic/guru/bulk-reset-password', {
    mode: 'NIP',
    targetScope: 'SELECTED',
    guru_ids,
  })
  // The shared number fails for both of its holders and the temporary one for the third, which
  // leaves `guru-guru` as the one update.
  expect(answer).toMatchObject({ total: 4, updated: 1, failed: 3 })
  expect((await login('guru', '198703152011011004')).data.user).toMatchObject({ must_change_password: true })
})

test('the register of another year shows the posts of that year', async () => {
  const { ask, records } = openTrial()
  const [former] = records.find('academic/tahun-pelajaran', { is_active: false })
  const post = { guru_id: 'guru-guru', tahun_pelajaran_id: former!.id, is_leader: true }
  await ask('admin', 'POST', 'academic/struktur-organisasi/kaprog-akl/guru', post)
  const heads = async (year: string) => {
    const { data } = await ask('tu', 'GET', `academic/guru?position_code=KAPROG&tahun_pelajaran_id=${year}`)
    return (data as { id: string; active_positions: string[] }[]).map(({ id, active_positions }) => [
      id,
      active_positions,
    ])
  }
  // A post held in the current year alone must not appear, neither as a further person nor as a
  // further title.
  expect(await heads(former!.id)).toEqual([['guru-guru', ['Ketua Program Keahlian AKL']]])
  expect((await heads('')).length).toBeGreaterThan(5)
})

test.each([
  ['kurikulum', 'kepsek', 401],
  ['tu', 'kepsek', 401],
  ['kurikulum', 'bpbk', 401],
  ['tu', 'bpbk', 401],
  ['admin', 'bpbk', 200],
  ['kurikulum', 'guru', 200],
  ['kurikulum', 'walikelas', 200],
  ['kurikulum', 'kaprog', 401],
  ['tu', 'kaprog', 200],
])('%s sets the password of %s, which then signs in: %i', async (who, whose, status) => {
  const { ask, login, records } = openTrial()
  // Tries to set a password as `who`, then signs in with it as `whose`. The position codes are
  // returned too, so that the second round can prove that the same posts come back.
  const take = async () => {
    await ask(who, 'PUT', `academic/guru/guru-${whose}`, { email: `${whose}@sekolah.test`, password: 'rahasia-baru' })
    const { status: answered, data } = await login(whose, 'rahasia-baru')
    return [answered, data?.user.position_codes]
  }
  const taken = await take()
  expect(taken[0]).toBe(status)
  // An account that is opened anew brings back the posts, so it is as well guarded.
  records.remove('user', whose)
  // With the account gone, the same request has to open one, because it carries an email. Whoever
  // could not set the password before must not get in this way either.
  expect(await take()).toEqual(taken)
})

test('colleagues read neither each other’s address nor card, the office and the gate what they need', async () => {
  const { ask, records } = openTrial()
  const facts = { alamat: 'Jl. Melati 4', kelurahan: 'Cipadung', no_rfid: '0011223344' }
  records.put('academic/guru', { ...records.get('academic/guru', 'guru-bpbk')!, ...facts })
  const seen = async (who: string) => {
    const { data } = await ask(who, 'GET', 'academic/guru/guru-bpbk')
    // Hidden fields arrive as null, so Boolean turns each into whether it can be read.
    return [data.alamat, data.kelurahan, data.no_rfid].map(Boolean)
  }
  expect(await seen('guru')).toEqual([false, false, false])
  expect(await seen('gerbang')).toEqual([false, false, true])
  for (const who of ['bpbk', 'tu', 'kepsek']) expect(await seen(who)).toEqual([true, true, true])
  const found = async (who: string) =>
    (await ask(who, 'GET', `academic/guru?search=${facts.no_rfid}&search_fields=no_rfid`)).data.length
  // A search must not give away a field that its reader cannot see: finding somebody by card
  // number would confirm the number.
  expect([await found('guru'), await found('gerbang')]).toEqual([0, 1])
})

test('whoever led a class in an earlier semester stays in the register, as its report cards name him', async () => {
  // Fakes the date and leaves the timers real, so that whatever waits on them goes on.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-12-14T03:00:00Z') })
  const { ask, records } = openTrial()
  const [year] = records.find('academic/tahun-pelajaran', { is_active: false })
  // Both have no lessons in the timetable, since those would refuse the deletion for another
  // reason than the one tested.
  const [free, led] = records
    .find('academic/guru')
    .filter(({ id }) => !records.find('kurikulum/jadwal-kbm', { guru_id: id }).length)
  const post = { guru_id: led!.id, kelas_id: 'x-akl-1', tahun_pelajaran_id: year!.id }
  await ask('admin', 'POST', 'kurikulum/wali-kelas/struktur/assign', post)
  const remove = async (guru?: typeof led) => (await ask('admin', 'DELETE', `academic/guru/${guru!.id}`)).status
  expect([await remove(free), await remove(led)]).toEqual([200, 409])

  // In January somebody else takes the class over.
  const { data: first } = await ask('admin', 'POST', 'academic/guru', { nama_guru: 'Baru' })
  const lead = (guru_id: string) =>
    ask('admin', 'POST', 'kurikulum/wali-kelas/struktur/assign', { guru_id, kelas_id: 'x-akl-1' })
  await lead(first.id)
  vi.setSystemTime(new Date('2027-01-11T03:00:00Z'))
  const semester = { nama_semester: 'Genap', tahun_pelajaran_id: 'tp-2026', is_active: true }
  await ask('admin', 'POST', 'academic/semester', semester)
  await lead('guru-guru')
  // By now `guru-guru` leads the class, but this teacher held it on the last day of the semester
  // that is over, and that is what counts.
  expect(await remove(first)).toBe(409)
})

test('a deleted teacher leaves no papers, coming posts or duties, and whoever has taught stays', async () => {
  const { ask, records } = openTrial()
  const { data: guru } = await ask('admin', 'POST', 'academic/guru', { nama_guru: 'Baru' })
  records.put('academic/tahun-pelajaran', { id: 'next', tahun: '2099/2100', is_active: false })
  const post = { guru_id: guru.id, tahun_pelajaran_id: 'next' }
  await ask('admin', 'POST', 'academic/struktur-organisasi/walikelas-x-akl-1/guru', post)
  // The paper and its file share an id, because the deletion finds the file by the id of the
  // paper.
  records.put('guru-dokumen', { id: 'ktp', guru_id: guru.id, kategori: 'KTP' })
  records.put('berkas', { id: 'ktp', content: '' })
  expect((await ask('admin', 'DELETE', `academic/guru/${guru.id}`)).status).toBe(200)
  const left = [records.get('berkas', 'ktp'), ...records.find('academic/struktur-anggota', { guru_id: guru.id })]
  // The single undefined is the missing file; a post that was left over would follow it in the
  // list.
  expect(left).toEqual([undefined])

  const [module] = records.find('kurikulum/perangkat')
  // Clears the lessons away, so that the teaching material is what refuses the deletion.
  for (const { id } of records.find('kurikulum/jadwal-kbm', { guru_id: module!.guru_id }))
    records.remove('kurikulum/jadwal-kbm', id)
  expect((await ask('admin', 'DELETE', `academic/guru/${module!.guru_id}`)).status).toBe(409)
})

test.each([
  ['piket', 'kurikulum/jadwal-piket/hari-ini'],
  ['kesiswaan', 'kesiswaan/pembina-upacara/candidate-groups'],
  ['koperasi', 'cooperative/members/candidates?type=TEACHER'],
  ['admin', 'cooperative/rat/rat-tahunan/attendance/search?search='],
])('who has left the school is no longer in what %s reads from %s', async (who, path) => {
  const { ask, records } = openTrial()
  const guru = records.get('academic/guru', 'guru-hubin')!
  // He gets all the duty turns, so that he is on duty whatever the day of the test is.
  for (const turn of records.find('kurikulum/jadwal-piket'))
    records.put('kurikulum/jadwal-piket', { ...turn, guru_id: guru.id })
  // Somebody who is a member already would not be offered as a candidate.
  for (const { id } of records.find('cooperative/members', { guruId: guru.id }))
    records.remove('cooperative/members', id)
  // `$&` puts back the matched `search=` and the name follows it; the paths that end otherwise
  // stay as they are.
  const names = async () =>
    JSON.stringify(await ask(who, 'GET', path.replace(/search=$/, `$&${encodeURIComponent(guru.nama_guru)}`)))
  // Checked before he leaves as well, or a list that never named him would pass the test.
  expect(await names()).toContain(guru.nama_guru)
  records.put('user', { ...records.get('user', guru.user_id)!, status: 'INACTIVE' })
  expect(await names()).not.toContain(guru.nama_guru)
})
