/*
 * Checks cadet grading, the activity statistics and club membership by sending requests as
 * different school roles and comparing the answers with the stored records. Each test opens its
 * own trial, whose `ask` sends a request as a named user and whose `records` reads the store
 * directly, so a test can verify both the reply and what was kept. Within a test the steps build
 * on each other: a seat is given before grading, and grades are locked before they are corrected.
 * Moving a step therefore changes the status codes expected after it.
 */
import { expect, onTestFinished, test, vi } from 'vitest'

import { activeSemester } from '../academic/periods.ts'
import { openTrial } from '../engine/trial.ts'

const path = 'kesiswaan/program-ketarunaan'

test('a seat in the committee lets a teacher grade; what is locked only its leader corrects, for a reason', async () => {
  const { ask, records } = openTrial()
  const sheet = { kelas_id: 'x-akl-1', semester_id: activeSemester(records)!.id }
  const siswa_id = records.find('academic/siswa', { kelas_id: 'x-akl-1', status: 'AKTIF' })[0]!.id
  // With weights that add up to 100 the average lies between 70.8 and 71: equal weights would give
  // 70.95, and the mental mark alone gives 70.8. The test relies on this small gap when it changes
  // the weights later.
  const items = [{ siswa_id, nilai_samapta: 71, nilai_pbb: 71, nilai_disiplin: 71, nilai_mental: 70.8 }]
  const post = async (name: string, more = {}) =>
    (await ask('guru', 'POST', `${path}/${name}`, { ...sheet, items, ...more })).status
  // `sheet` is read at the time of the call, so a later change to its class also changes what this
  // helper and `onCard` ask for.
  const read = (who: string) => ask(who, 'GET', `${path}/nilai?${new URLSearchParams(sheet)}`)
  const appoint = (who: string, role_type: string) =>
    ask(who, 'POST', `${path}/kepanitiaan/assign`, { guru_id: 'guru-guru', role_type })
  const correction = { is_archive_correction: true, correction_reason: 'Salah ketik' }
  // An empty list means that the report card has no entry for the cadet programme; entries of
  // other activities are filtered out.
  const onCard = async () => {
    const card = await ask('kurikulum', 'GET', `rapor/detail?${new URLSearchParams({ ...sheet, siswa_id })}`)
    return card.data.ekstrakurikuler.filter(({ nama }: { nama: string }) => nama === 'Ketarunaan')
  }

  // Without a seat the teacher can neither read nor save the grades, and a student cannot read
  // them.
  expect([(await read('guru')).status, (await read('siswa')).status, await post('nilai/bulk')]).toEqual([403, 403, 403])
  await appoint('kesiswaan', 'KORLAP')
  // Saved grades stay off the report card until they are locked.
  expect([await post('nilai/bulk'), await onCard()]).toEqual([200, []])
  // Array items are awaited from left to right, so the second save meets the lock and gets 409.
  expect([await post('nilai/lock'), await post('nilai/bulk')]).toEqual([200, 409])
  expect(await onCard()).toMatchObject([{ predikat: 'Baik', keterangan: expect.stringMatching(/^Baik dalam/) }])
  // The KORLAP seat allows grading and locking, but not correcting, unlocking or appointing a
  // leader, even with a reason given.
  expect([
    await post('nilai/bulk', correction),
    await post('nilai/unlock'),
    (await appoint('guru', 'KETUA')).status,
  ]).toEqual([403, 403, 403])

  await appoint('kesiswaan', 'KETUA')
  // The second appointment replaces the first seat, so the teacher still has a single row.
  expect(records.find('academic/struktur-anggota', { guru_id: 'guru-guru' })).toHaveLength(1)
  // The flag without a reason is refused with 422; the same request with a reason goes through.
  expect([await post('nilai/bulk', { is_archive_correction: true }), await post('nilai/bulk', correction)]).toEqual([
    422, 200,
  ])

  // New weights leave a locked class as it was.
  await post('skema', {
    bobot_samapta: 0,
    bobot_pbb: 0,
    bobot_disiplin: 0,
    bobot_mental: 100,
    mode_pelatihan: 'FULL_TARUNA',
  })
  // The mental mark now carries the whole weight, so a fresh calculation would average 70.8. The
  // row must still show the 71 and B from before.
  expect((await read('guru')).data.rows).toContainEqual(
    expect.objectContaining({ siswa_id, nilai_akhir: 71, predikat: 'B' }),
  )
  // Opened and locked again, it still says why it was corrected.
  expect([await post('nilai/unlock'), await post('nilai/lock')]).toEqual([200, 200])
  // The archive is kept under class and semester, joined by a colon. Its one entry is the accepted
  // correction: the refused attempts left none, and unlocking and locking did not erase it.
  expect(records.get('kesiswaan/arsip-ketarunaan', `x-akl-1:${sheet.semester_id}`)?.koreksi).toHaveLength(1)

  // Whoever changes class takes what was locked along.
  await ask('admin', 'PUT', `academic/siswa/${siswa_id}`, { kelas_id: (sheet.kelas_id = 'x-akl-2') })
  // The assignment inside the request above also changed `sheet`, so this reads the card for the
  // new class. One entry shows that the grade came along and was not doubled.
  expect(await onCard()).toHaveLength(1)
})

test('the statistics are sums of the same rows', async () => {
  const { ask, records } = openTrial()
  const [year] = records.find('academic/tahun-pelajaran', { is_active: true })
  const wanted = `mode_agenda=SEMUA_SIKLUS&tahun_pelajaran_id=${year!.id}`
  const { data } = await ask('kesiswaan', 'GET', `attendance/unified-kegiatan/stats?${wanted}`)
  // `total` is split off so that the remaining counts can be added up and compared with it.
  const { total, ...statuses } = data.status_breakdown as Record<string, number>
  // Without a start value `reduce` throws on an empty list, so an empty breakdown fails the test
  // instead of passing as zero.
  const sum = (counts: number[]) => counts.reduce((a, b) => a + b)
  expect(data.trend.length).toBeGreaterThan(15)
  expect(sum(Object.values(statuses))).toBe(total)
  // The groups must cover all students counted, with nobody in two groups or in none.
  expect(sum(Object.values(data.barometer_sertifikasi as Record<string, number>))).toBe(data.total_siswa_master)
})

test('a semester keeps its meetings, however long ago it was', async () => {
  // Just `Date` is replaced, so real timers keep running for the awaited requests. The date is set
  // before the trial opens, which lets the trial start on that day.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-12-18T08:00:00+07:00') })
  // Registered right away, so the real clock returns even if an expectation below fails.
  onTestFinished(() => void vi.useRealTimers())
  const { ask, records } = openTrial()
  // The id is taken before the clock moves, so both readings ask for the same semester.
  const semester_id = activeSemester(records)!.id
  const held = async () =>
    (await ask('kesiswaan', 'GET', `${path}/nilai?kelas_id=x-akl-1&semester_id=${semester_id}`)).data.rows[0].presensi
  const before = await held()
  // This jumps 73 days ahead, so meetings looked up by a short span back from today would drop out
  // and change the attendance.
  vi.setSystemTime(new Date('2027-03-01T08:00:00+07:00'))
  expect(await held()).toEqual(before)
})

test('new weights leave the semesters before as they were graded', async () => {
  const { ask, records } = openTrial()
  const active = activeSemester(records)!.id
  // An enrolment from a semester other than the active one supplies a past period in which this
  // class had students.
  const { semester_id } = records
    .find('academic/siswa-akademik', { kelas_id: 'xi-akl-1' })
    .find((one) => one.semester_id !== active)!
  const sheet = { kelas_id: 'xi-akl-1', semester_id }
  const read = async () => (await ask('kesiswaan', 'GET', `${path}/nilai?${new URLSearchParams(sheet)}`)).data.rows
  const [{ siswa_id }] = await read()
  // The marks differ on purpose: equal ones would give the same average under any weights and hide
  // a recalculation.
  const items = [{ siswa_id, nilai_samapta: 60, nilai_pbb: 80, nilai_disiplin: 80, nilai_mental: 90 }]
  await ask('kesiswaan', 'POST', `${path}/nilai/bulk`, { ...sheet, items })
  const before = await read()
  // The two schemes would turn this student's average into 60 and then 90, so applying the last
  // one to the old semester would show.
  for (const bobot_samapta of [100, 0])
    await ask('kesiswaan', 'POST', `${path}/skema`, {
      bobot_samapta,
      bobot_pbb: 0,
      bobot_disiplin: 0,
      bobot_mental: 100 - bobot_samapta,
      mode_pelatihan: 'SEMI_TARUNA',
    })
  expect(await read()).toEqual(before)
})

test('a coach keeps the members and practices of his own club, and a student reads only his own', async () => {
  const { ask, records } = openTrial()
  const members = 'attendance/anggota-kegiatan-eskul'
  await ask('kesiswaan', 'POST', 'attendance/pembina-kegiatan-eskul/kegiatan-7/add', { guru_ids: ['guru-guru'] })
  // The picker returns an enrolment id as `id`, which is what the add request takes.
  const [{ id }] = (await ask('guru', 'GET', `${members}/siswa-picker?kelas_id=x-akl-1`)).data
  const add = async (club: string) =>
    (await ask('guru', 'POST', `${members}/${club}/add`, { siswa_akademik_ids: [id] })).status
  const move = async (club: string) =>
    (await ask('guru', 'PUT', `kesiswaan/jadwal-kegiatan/latihan-${club}`, { hari: ['SABTU'] })).status
  // The teacher coaches kegiatan-7, whose practice is Futsal, so the same two requests are refused
  // for another club and its practice.
  expect([await add('kegiatan-7'), await add('kegiatan-8'), await move('futsal'), await move('karate')]).toEqual([
    200, 403, 200, 403,
  ])
  // The student asks for all clubs but may get at most one row, his own.
  expect((await ask('siswa', 'GET', `${members}/ALL`)).data.length).toBeLessThan(2)

  // The list of the semester before has who was in the club then.
  const before = records.find('academic/semester').find(({ is_active }) => !is_active)!
  const listed = async (semester: typeof before) => {
    const { id: semester_id, tahun_pelajaran_id } = semester
    const period = { semester_id, tahun_pelajaran_id: tahun_pelajaran_id! }
    const query = new URLSearchParams({ jenis_kegiatan_id: 'kegiatan-7', ...period })
    type Member = { siswa_id: string; masuk_kemudian: boolean }
    const all: Member[] = (await ask('guru', 'GET', `rapor/eskul?${query}`)).data
    // Rows marked as having joined afterwards are dropped, leaving those who were members in that
    // semester.
    return all.flatMap(({ siswa_id, masuk_kemudian }) => (masuk_kemudian ? [] : siswa_id))
  }
  const [then] = await listed(before)
  const membership = records.find(members, { jenis_kegiatan_id: 'kegiatan-7', siswa_id: then })[0]!
  expect((await ask('guru', 'DELETE', `${members}/member/${membership.id}`)).status).toBe(200)
  // Leaving today takes the student off the active semester's list but not off the earlier one.
  expect([await listed(before), await listed(activeSemester(records)!)]).toEqual([
    expect.arrayContaining([then]),
    expect.not.arrayContaining([then]),
  ])

  // Whose name was typed in too late can still be graded, and then counts as a member.
  const late = records.find('academic/siswa', { kelas_id: 'xii-akl-1', status: 'AKTIF' }).at(-1)!.id
  const lastYear = records.find('academic/semester', { nama_semester: 'Genap' }).findLast((one) => !one.is_active)!
  const grade = {
    jenis_kegiatan_id: 'kegiatan-7',
    semester_id: lastYear.id,
    grades: [{ siswa_id: late, predikat: 'Baik' }],
  }
  // A student who is not in the club cannot be graded for it, not even in a past semester.
  expect((await ask('guru', 'POST', 'rapor/eskul', grade)).status).toBe(422)
  await ask('guru', 'POST', `${members}/kegiatan-7/add`, { siswa_akademik_ids: [late] })
  // Joining today does not by itself put him on last year's list; the grade saved next does.
  expect(await listed(lastYear)).not.toContain(late)
  expect((await ask('guru', 'POST', 'rapor/eskul', grade)).status).toBe(200)
  expect(await listed(lastYear)).toContain(late)

  // The club's new name leaves him the right, and a club that report cards name is not deleted.
  const club = 'academic/jenis-kegiatan-master/kegiatan-7'
  await ask('kesiswaan', 'PUT', club, { nama: 'Futsal Putra' })
  // The practice keeps its id `latihan-futsal` while its name follows the club, so the coach's
  // right must survive the renaming.
  expect([await move('futsal'), records.get('kesiswaan/jadwal-kegiatan', 'latihan-futsal')?.nama]).toEqual([
    200,
    'Futsal Putra',
  ])
  const { active_positions } = (await ask('tu', 'GET', 'academic/guru/guru-guru')).data
  expect(active_positions).toContain('Pembina Futsal Putra')
  // With the memberships gone, the grades checked below still name the club, so the refusal does
  // not depend on any member being left.
  for (const { id } of records.find('attendance/anggota-kegiatan-eskul', { jenis_kegiatan_id: 'kegiatan-7' }))
    records.remove('attendance/anggota-kegiatan-eskul', id)
  expect(records.find('rapor/eskul', { jenis_kegiatan_id: 'kegiatan-7' })).not.toEqual([])
  expect((await ask('kesiswaan', 'DELETE', club)).status).toBe(409)
})
