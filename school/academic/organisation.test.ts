/*
 * Checks who holds which post in the school's organisation, who may fill or change one, and what
 * becomes of posts when the school year changes. Most tests send requests as a named account and
 * compare statuses, the position codes that auth/me reports, or stored records. Some write to the
 * records directly, to set up a state without passing the checks under test. Later tests cover
 * what keeps majors, classes and subjects from being deleted, and input that must be refused.
 */
import { expect, onTestFinished, test, vi } from 'vitest'

import { holdersNow } from '../access/people.ts'
import { openTrial } from '../engine/trial.ts'
import { homeroomTeachers } from './classes.ts'

// The post is that of class xi-pplg-1, whose id follows the prefix in the unit's id. Appointing a
// leader must also release the former one, or two people would hold the rights over one class.
test('a new homeroom teacher takes the place of the one before, with its rights', async () => {
  const { ask } = openTrial()
  const unit = 'academic/struktur-organisasi/walikelas-xi-pplg-1'
  await ask('admin', 'POST', `${unit}/guru`, { guru_id: 'guru-guru', is_leader: true })
  expect((await ask('guru', 'GET', 'auth/me')).data.guru_profile.wali_kelas_di).toMatchObject({ id: 'xi-pplg-1' })
  expect((await ask('walikelas', 'GET', 'auth/me')).data).toMatchObject({ position_codes: [] })
})

test('the chart says which posts its reader may fill', async () => {
  const { ask } = openTrial()
  const open = async (who: string) => {
    const { data } = await ask(who, 'GET', 'academic/struktur-organisasi/tree')
    // The tree comes as lists of units under several keys, so they are joined before filtering.
    const units = Object.values(data as Record<string, { id: string; may_assign: boolean }[]>).flat()
    return units.filter(({ may_assign }) => may_assign).map(({ id }) => id)
  }
  // The head of a programme may fill that one post, a teacher none. The curriculum's account
  // reaches homeroom posts but not the principal's.
  expect(await open('kaprog')).toEqual(['kaprog-pplg'])
  expect(await open('guru')).toEqual([])
  const ofCurriculum = await open('kurikulum')
  expect(ofCurriculum).toContain('walikelas-x-akl-1')
  expect(ofCurriculum).not.toContain('kepala_sekolah')
})

test('staff without an account hold posts side by side, and keep them when they get one', async () => {
  const { ask } = openTrial()
  const unit = 'academic/struktur-organisasi/kurikulum/guru'
  // Staff made with a name alone have no account, so their posts can only be told apart by the
  // staff record. Two such holders in one unit must not replace each other.
  const add = async (nama_guru: string, assignment_flag: string) => {
    const { data } = await ask('admin', 'POST', 'academic/guru', { nama_guru })
    await ask('admin', 'POST', unit, { guru_id: data.id, assignment_flag })
    return `academic/guru/${data.id}`
  }
  const people = [await add('Agus', 'PENJADWALAN'), await add('Rina', 'ASESMEN')]
  // The email gives Agus an account. His post has to follow him there, while Rina, still without
  // one, keeps hers.
  await ask('admin', 'PUT', people[0]!, { email: 'agus@sekolah.test' })
  const posts = people.map(async (person) => (await ask('admin', 'GET', person)).data.active_positions)
  expect(await Promise.all(posts)).toEqual([['Staf Penjadwalan'], ['Staf Asesmen']])
  // Asked with no account, as a visitor to the public page would. Agus must appear once, under his
  // new account only, and not a second time from before.
  const { data: shown } = await ask('', 'GET', 'public/portal/cakrawala/ecosystem')
  const named = (shown as { nama_pejabat: string; jabatan_nama: string }[]).filter((one) => one.nama_pejabat === 'Agus')
  expect(named.map(({ jabatan_nama }) => jabatan_nama)).toEqual(['Staf Penjadwalan'])
  // The hours of a vice principal are his alone.
  const { data: loads } = await ask('admin', 'GET', 'kurikulum/struktur/beban-guru')
  expect(loads.find((load: { nama_guru: string }) => load.nama_guru === 'Agus').positions).toEqual([])
})

test('whoever keeps the chart gives nobody a post that opens more than they have, nor takes one away', async () => {
  const { ask } = openTrial()
  const units = 'academic/struktur-organisasi'
  const by = async (who: string, method: string, path: string, body?: object) =>
    (await ask(who, method, `${units}/${path}`, body)).status
  const appoint = (who: string, unit: string, guru_id: string) => by(who, 'POST', `${unit}/guru`, { guru_id })
  // The first person is the caller's own staff record and the second somebody else's: neither
  // taking such a post nor handing it out is allowed. A homeroom post opens nothing more than the
  // caller has, so both may get it.
  for (const guru_id of ['guru-kurikulum', 'guru-guru']) {
    for (const unit of ['kepala_sekolah', 'bpbk', 'kaprog-akl'])
      expect([unit, await appoint('kurikulum', unit, guru_id)]).toEqual([unit, 403])
    expect(await appoint('kurikulum', 'walikelas-x-akl-1', guru_id)).toBe(200)
  }
  // Handing on one's own kind of post is fine, since it gives no right that the giver lacks.
  expect(await appoint('kurikulum', 'kurikulum', 'guru-guru')).toBe(200)

  // A post of their own making is none of the others, and becomes none.
  const { data: gate } = await ask('kurikulum', 'POST', units, { nama: 'Gerbang', kode: 'GERBANG' })
  // Making the unit was allowed, but its code GERBANG brings rights that the caller lacks, so
  // filling it is refused. PANITIA brings none of these.
  expect(await appoint('kurikulum', gate.id, 'guru-walikelas')).toBe(403)
  const { data: own } = await ask('kurikulum', 'POST', units, { nama: 'Panitia', kode: 'PANITIA' })
  expect(await appoint('kurikulum', own.id, 'guru-walikelas')).toBe(200)
  // The unit already has a holder, so a new code would give that person the rights of the code
  // without any appointment. A new name alone changes no rights and passes.
  for (const kode of ['KEPALA_SEKOLAH', 'BPBK', 'GERBANG'])
    expect([kode, await by('kurikulum', 'PUT', own.id, { kode })]).toEqual([kode, 403])
  expect(await by('kurikulum', 'PUT', own.id, { nama: 'Panitia PPDB' })).toBe(200)

  // Even a harmless new name is refused for a post above one's own, as are deleting it and
  // releasing its holder.
  expect([
    await by('kurikulum', 'PUT', 'bpbk', { nama: 'Panitia' }),
    await by('kurikulum', 'DELETE', 'kepala_sekolah'),
    await by('kurikulum', 'DELETE', 'kepala_sekolah/guru/guru-kepsek'),
  ]).toEqual([403, 403, 403])
  expect(await appoint('kepsek', 'bpbk', 'guru-guru')).toBe(200)
})

test('a post gives its rights in its own school year only', async () => {
  const { ask, records } = openTrial()
  const [other] = records.find('academic/tahun-pelajaran', { is_active: false })
  const unit = 'academic/struktur-organisasi/hubin/guru'
  const posts = async (who: string) => (await ask(who, 'GET', 'auth/me')).data.position_codes
  await ask('kepsek', 'POST', unit, { guru_id: 'guru-guru', tahun_pelajaran_id: other!.id })
  // The appointment is stored for a year that is not active, so for now it changes nothing for
  // either of the two.
  expect([await posts('guru'), await posts('hubin')]).toEqual([[], ['HUBIN']])

  await ask('admin', 'PUT', `academic/tahun-pelajaran/${other!.id}/activate`)
  // Once that year is active, the holder it names has the post, and the one from the year before
  // is not carried over beside him.
  expect([await posts('guru'), await posts('hubin')]).toEqual([['HUBIN'], []])
})

test('a new year keeps everybody in office until its chart names others', async () => {
  const { ask, records } = openTrial()
  const year = 'academic/tahun-pelajaran'
  const [old] = records.find(year, { is_active: true })
  const { data: next } = await ask('admin', 'POST', year, { tahun: '2098/2099' })
  const begin = async (id: string) => expect((await ask('kurikulum', 'PUT', `${year}/${id}/activate`)).status).toBe(200)
  const appoint = (unit: string, guru_id: string, more = {}) =>
    ask('kepsek', 'POST', `academic/struktur-organisasi/${unit}/guru`, { guru_id, ...more })
  // Joins each person's codes into one string: an empty string means no post, and two posts read
  // like 'SARPRAS,KURIKULUM'.
  const posts = (...people: string[]) =>
    Promise.all(people.map(async (who) => (await ask(who, 'GET', 'auth/me')).data.position_codes.join()))
  const ofNext = { tahun_pelajaran_id: next.id }
  // This flagged staff post belongs to the current year and should carry on. The flagged one below
  // is for the next year and is no leader's, so it must displace neither this holder nor the head
  // of the unit.
  await appoint('kurikulum', 'guru-sarpras', { assignment_flag: 'PENJADWALAN' })
  await appoint('hubin', 'guru-guru', { ...ofNext, is_leader: true })
  await appoint('kurikulum', 'guru-pembimbing', { ...ofNext, assignment_flag: 'ASESMEN' })
  // A slip that is taken back leaves the post to its holder.
  const { data: slip } = await appoint('kesiswaan', 'guru-guru', { ...ofNext, is_leader: true })
  await ask('kepsek', 'DELETE', `academic/struktur-organisasi/kesiswaan/guru/${slip.id}`)
  const people = ['guru', 'hubin', 'kurikulum', 'kepsek', 'walikelas', 'petugas', 'bpbk', 'kesiswaan']
  // Kept for comparison: starting the new year must leave the old year's rows exactly as they
  // were, since going back to that year relies on them.
  const before = records.find('academic/struktur-anggota', { tahun_pelajaran_id: old!.id })

  await begin(next.id)
  // The results for the first six of the people, which are the same after both starts of the year.
  // Only the entries that follow differ.
  const goingOn = ['HUBIN', '', 'KURIKULUM', 'KEPALA_SEKOLAH', 'WALIKELAS', '']
  expect(await posts(...people, 'sarpras')).toEqual([...goingOn, 'BPBK', 'KESISWAAN', 'SARPRAS,KURIKULUM'])
  expect(records.find('academic/struktur-anggota', { tahun_pelajaran_id: old!.id })).toEqual(before)

  // It began too early. What changes until it begins again counts then, and who was released is not back.
  await ask('kepsek', 'DELETE', 'academic/struktur-organisasi/bpbk/guru/guru-bpbk')
  await begin(old!.id)
  await appoint('kesiswaan', 'guru-gerbang', { is_leader: true })
  await begin(next.id)
  // The release of the bpbk holder was made in the new year, so it outlasts the return to the old
  // one, where the post was still held. The leader named during that return replaces the one
  // carried over earlier.
  expect(await posts(...people, 'gerbang')).toEqual([...goingOn, '', '', 'GERBANG,KESISWAAN'])
})

test('whoever leads a class in a new year does so from its beginning, however he came to it', async () => {
  // Only Date is faked, so real timers still run and the awaited requests can finish. The year is
  // prepared in June and begins in July, which makes a start date taken too early visible.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2027-06-16T08:00:00+07:00') })
  // Restores the clock also when an expectation fails, so that later tests do not run in 2027.
  onTestFinished(() => void vi.useRealTimers())
  const { ask, records } = openTrial()
  const year = 'academic/tahun-pelajaran'
  const { data: next } = await ask('kurikulum', 'POST', year, { tahun: '2027/2028' })
  const ofNext = { guru_id: 'guru-guru', tahun_pelajaran_id: next.id }
  const byChart = { ...ofNext, start_date: '2027-06-16' }
  // One teacher is appointed through the chart with an explicit early start date, and to another
  // class through the homeroom page. Both must end up with the day on which the year begins.
  await ask('kepsek', 'POST', 'academic/struktur-organisasi/walikelas-xi-pplg-1/guru', byChart)
  await ask('kurikulum', 'POST', 'kurikulum/wali-kelas/struktur/assign', { ...ofNext, kelas_id: 'x-akl-1' })
  vi.setSystemTime('2027-07-12T08:00:00+07:00')
  await ask('kurikulum', 'PUT', `${year}/${next.id}/activate`)
  const holders = records.find('academic/struktur-anggota', { tahun_pelajaran_id: next.id })
  // Makes sure that the check below covers the holders carried over as well, and not just the two
  // appointments above.
  expect(holders.length).toBeGreaterThan(30)
  expect([...new Set(holders.map(({ start_date }) => start_date))]).toEqual(['2027-07-12'])
})

test('whoever has left, or led a class that was closed, holds no post in the next year', async () => {
  const { ask, records } = openTrial()
  // The first class loses its teacher's account, the second is closed, and the third is left alone
  // to show that posts are carried over at all.
  const units = ['walikelas-x-akl-1', 'walikelas-x-akl-2', 'walikelas-x-dkv-1']
  const [gone] = records.find('academic/struktur-anggota', { struktur_id: units[0] })
  records.put('user', { ...records.get('user', gone!.user_id)!, status: 'INACTIVE' })
  records.put('academic/kelas', { ...records.get('academic/kelas', 'x-akl-2')!, is_active: false })
  const { data: year } = await ask('admin', 'POST', 'academic/tahun-pelajaran', { tahun: '2098/2099' })
  await ask('admin', 'PUT', `academic/tahun-pelajaran/${year.id}/activate`)
  // Taking the prefix off a unit's id gives the class id that homeroomTeachers expects.
  expect(units.map((unit) => homeroomTeachers(records, unit.replace('walikelas-', '')).length)).toEqual([0, 0, 1])
})

test('a year that begins a second time keeps those in office beside whom somebody has left, or come', async () => {
  const { ask, records } = openTrial()
  const unit = records.get('academic/struktur-organisasi', 'ketua_pembina_taruna')!
  const path = `academic/struktur-organisasi/${unit.id}/guru`
  const holders = () => new Set(holdersNow(records, unit).map(({ guru_id }) => guru_id))
  // This post has several holders at once: one leaves the school, one is released in the new year,
  // and the others stay throughout.
  const [gone, released, ...others] = holdersNow(records, unit)
  const [old] = records.find('academic/tahun-pelajaran', { is_active: true })
  const { data: year } = await ask('admin', 'POST', 'academic/tahun-pelajaran', { tahun: '2098/2099' })
  const begin = (id: string) => ask('admin', 'PUT', `academic/tahun-pelajaran/${id}/activate`)
  records.put('user', { ...records.get('user', gone!.user_id)!, status: 'INACTIVE' })
  await begin(year.id)
  await ask('kepsek', 'DELETE', `${path}/${String(released!.guru_id)}`)
  await ask('kepsek', 'POST', path, { guru_id: 'guru-guru' })
  const now = holders()
  expect(now).toEqual(new Set([...others.map(({ guru_id }) => guru_id), 'guru-guru']))
  await begin(old!.id)
  // Beginning the year again must not copy the old year's holders a second time, which would bring
  // back the one who was released. The one who came in the new year must not keep the others from
  // staying, either.
  await begin(year.id)
  expect(holders()).toEqual(now)
})

test('nor in two steps: a post gives what its code gives, and one’s own is left alone', async () => {
  const { ask, records } = openTrial()
  const units = 'academic/struktur-organisasi'
  const recode = async (unit: string, changes: object, who = 'kurikulum') =>
    (await ask(who, 'PUT', `${units}/${unit}`, changes)).status
  const before = (await ask('kurikulum', 'GET', 'auth/me')).data.capabilities as string[]
  // First step: the admin gives the counselling post a harmless code, so the curriculum's account
  // may take it. The rights must follow the new code, so none that begin with bpbk or bk may
  // appear.
  expect(await recode('bpbk', { kode: 'PEMBINA_ESKUL' }, 'admin')).toBe(200)
  expect((await ask('kurikulum', 'POST', `${units}/bpbk/guru`, { guru_id: 'guru-kurikulum' })).status).toBe(200)
  const { capabilities } = (await ask('kurikulum', 'GET', 'auth/me')).data
  expect((capabilities as string[]).filter((right) => !before.includes(right) && /^(bpbk|bk\.)/.test(right))).toEqual(
    [],
  )
  // Second step: now that they hold the post, giving it back its old code would widen their own
  // rights. Tying it to a class is refused as well.
  expect([await recode('bpbk', { kode: 'BPBK' }), await recode('bpbk', { kelas_id: 'x-akl-1' })]).toEqual([403, 403])

  // Whoever may hand out rights hands out their own only, also to a role.
  const kurikulum = records.get(units, 'kurikulum')!
  const permissions = [...(kurikulum.permissions as string[]), 'core.users.roles.update']
  // Written directly to the store, so that the account may edit rights without the rules under
  // test having to allow it.
  records.put(units, { ...kurikulum, permissions })
  // Sends the same list under both field names, so that one helper serves the post's address and
  // the role's.
  const grant = async (path: string, rights: string[]) =>
    (await ask('kurikulum', 'PUT', path, { permissions: rights, permission_ids: rights })).status
  for (const path of [`${units}/kurikulum/permissions`, 'users/roles/role-guru/permissions']) {
    // A list with one right that the caller lacks is refused as a whole; the list of their own
    // rights is accepted.
    expect([await grant(path, [...permissions, 'coop.manage']), await grant(path, permissions)]).toEqual([403, 200])
  }
})

test('nor by going back to a year in which they held more', async () => {
  const { ask, records } = openTrial()
  const [former] = records.find('academic/tahun-pelajaran', { is_active: false })
  const member = { struktur_id: 'bpbk', user_id: 'kurikulum', guru_id: 'guru-kurikulum', is_active: true }
  // Gives the account the counselling post in a former year, directly in the store. It counts for
  // nothing while that year is inactive.
  records.put('academic/struktur-anggota', { id: 'dulu', ...member, tahun_pelajaran_id: former!.id })
  const [now] = records.find('academic/tahun-pelajaran', { is_active: true })
  const change = async (path: string, body?: object) =>
    (await ask('kurikulum', 'PUT', `academic/tahun-pelajaran/${path}`, body)).status
  // Activating the former year would bring that post to life for the one who asks, and switching
  // off the current year is refused too. The last request shows that editing the year as such
  // stays allowed.
  expect(await change(`${former!.id}/activate`)).toBe(403)
  expect(await change(now!.id, { is_active: false })).toBe(403)
  expect(await change(now!.id, { tahun: now!.tahun })).toBe(200)
})

test('nobody takes or gives a small post that opens more than is usual, by whatever address', async () => {
  const { ask, records } = openTrial()
  const units = 'academic/struktur-organisasi'
  // Replaces the post's rights with one that neither account has, though its code still looks like
  // that of a small post.
  const widen = (id: string) => records.put(units, { ...records.get(units, id)!, permissions: ['coop.manage'] })
  const club = records.find('academic/jenis-kegiatan-master', { tipe: 'ESKUL' })[0]!
  for (const id of ['walikelas-x-akl-1', `pembina-${club.id}`]) widen(id)
  const take = async (who: string, path: string, body: object) => (await ask(who, 'POST', path, body)).status
  const guru_id = 'guru-kurikulum'
  const assign = 'kurikulum/wali-kelas/struktur/assign'
  const coach = `attendance/pembina-kegiatan-eskul/${club.id}/add`
  // The widened homeroom post is refused through the chart and through the homeroom page alike,
  // and the widened coach's post for oneself as for another. Only x-akl-2, which was not widened,
  // goes through.
  expect([
    await take('kurikulum', `${units}/walikelas-x-akl-1/guru`, { guru_id }),
    await take('kurikulum', assign, { guru_id, kelas_id: 'x-akl-1' }),
    await take('kesiswaan', coach, { guru_ids: ['guru-kesiswaan'] }),
    await take('kurikulum', assign, { guru_id, kelas_id: 'x-akl-2' }),
    await take('kesiswaan', coach, { guru_ids: ['guru-guru'] }),
  ]).toEqual([403, 403, 403, 200, 403])
})

test('a major counts its active classes, and stays while any class is its own', async () => {
  const { ask, records } = openTrial()
  const major = 'academic/jurusan/MPLB'
  const active = records.find('academic/kelas', { jurusan_id: 'MPLB', is_active: true })
  const counted = async () => (await ask('admin', 'GET', major)).data._count.Kelas
  expect(await counted()).toBe(active.length)
  // Closing the classes takes them out of the count but not away from the major, so the count of 0
  // does not mean that it may be deleted.
  for (const kelas of active) records.put('academic/kelas', { ...kelas, is_active: false })
  expect(await counted()).toBe(0)
  expect((await ask('admin', 'DELETE', major)).status).toBe(409)
})

test('a class or subject that marks hang on stays, though nobody sits in it or teaches it', async () => {
  const { ask, records } = openTrial()
  // Empties the class first, so that the refusal can only come from the marks, as the word "rapor"
  // in its message confirms. The subject's lessons are removed below for the same reason.
  for (const siswa of records.find('academic/siswa', { kelas_id: 'x-akl-2' }))
    records.put('academic/siswa', { ...siswa, kelas_id: 'x-akl-1' })
  expect(await ask('kurikulum', 'DELETE', 'academic/kelas/x-akl-2')).toMatchObject({
    status: 409,
    message: expect.stringMatching('rapor'),
  })
  for (const { id } of records.find('kurikulum/jadwal-kbm', { mapel_id: 'SEJ' }))
    records.remove('kurikulum/jadwal-kbm', id)
  expect(await ask('kurikulum', 'DELETE', 'academic/mapel/SEJ')).toMatchObject({
    status: 409,
    message: expect.stringMatching('rapor'),
  })
})

test('a list or a date that does not exist is refused', async () => {
  const { ask } = openTrial()
  // A plain object answers to __proto__ although nobody put it there, so a lookup by name must not
  // take it for a list.
  for (const path of ['reference/__proto__', 'reference/tidak-ada', 'uploads/__proto__'])
    expect([path, (await ask('guru', 'GET', path)).status]).toEqual([path, 404])
  const birthday = async (tanggal_lahir: string) =>
    (await ask('guru', 'PUT', 'academic/guru/me', { tanggal_lahir })).status
  // JavaScript's Date may turn 31 February into a day in March, so the date has to be checked as
  // written. A full timestamp of a day that exists is accepted.
  expect([
    await birthday('1985-02-31'),
    await birthday('1985-02-28'),
    await birthday('1985-02-28T10:00:00.000Z'),
  ]).toEqual([422, 200, 200])
})

test('the list of posts names the holders of the year that is asked about', async () => {
  const { ask, records } = openTrial()
  const [year] = records.find('academic/tahun-pelajaran', { is_active: false })
  const of = { guru_id: 'guru-010', tahun_pelajaran_id: year!.id }
  await ask('admin', 'POST', 'academic/struktur-organisasi/kurikulum/guru', of)
  const holders = async (query = '') => {
    const { data } = await ask('kurikulum', 'GET', `academic/struktur-organisasi?limit=500${query}`)
    const unit = data.find(({ kode }: { kode: string }) => kode === 'KURIKULUM')
    return unit.organizationalAssigns.map(({ guru_id }: { guru_id: string }) => guru_id)
  }
  // Without a year the list shows the holders of the active one. The appointment made for the
  // other year appears only when that year is asked for, and then alone.
  expect([await holders(), await holders(`&tahun_pelajaran_id=${year!.id}`)]).toEqual([
    ['guru-kurikulum'],
    ['guru-010'],
  ])
})
