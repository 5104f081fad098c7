/*
 * Tests the rules of student affairs through the endpoints: who reads which counselling record,
 * what becomes of a summons letter, permits, teachers' leave and late arrivals. Each test opens a
 * trial of its own with seeded records, asks in the name of a role, and checks the answer or the
 * store behind it. Where the day or hour matters, the clock is set before the trial is opened,
 * because seeds are dated from today.
 */
import { afterEach, expect, test, vi } from 'vitest'

import { isPresent } from '../../src/attendance/rules.ts'
import { dayOf } from '../attendance/days.ts'
import { passagesOf } from '../attendance/passages.ts'
import { sessionsOf } from '../attendance/sessionsOfDay.ts'
import { addDays, today } from '../engine/clock.ts'
import { openTrial } from '../engine/trial.ts'

// Runs after failed tests too, so a frozen clock does not leak into the next one. `void` keeps the
// hook from returning a value.
afterEach(() => void vi.useRealTimers())

test('a case is read as far as its visibility allows, also where a session links it, and never from the bin', async () => {
  const { ask, records } = openTrial()
  // The seeds give these three cases the visibilities SENSITIVE, LIMITED and PUBLIC, so each row
  // of the table below is one asker and each column one level.
  const reads = async (who: string) =>
    Promise.all([1, 2, 3].map(async (n) => (await ask(who, 'GET', `bpbk/cases/kasus-${n}`)).status === 200))
  expect(await Promise.all(['bpbk', 'walikelas', 'guru', 'siswa'].map(reads))).toEqual([
    [true, true, true],
    [false, true, true],
    [false, false, true],
    [false, false, false],
  ])
  // `konseling-1` belongs to `kasus-1`, which is SENSITIVE. Making only the session PUBLIC shows
  // that the teacher gets the session but not the case linked to it.
  records.put('bpbk/konseling', { ...records.get('bpbk/konseling', 'konseling-1')!, visibility: 'PUBLIC' })
  expect((await ask('guru', 'GET', 'bpbk/konseling/konseling-1')).data.KasusBK).toBeNull()
  const { siswa_id } = (await ask('siswa', 'GET', 'auth/me')).data
  const readsOwn = async (visibility: 'LIMITED' | 'PUBLIC') => {
    // Written straight to the store, because a save through the endpoint would insist that the
    // linked case belongs to the same student.
    records.put('bpbk/konseling', { ...records.get('bpbk/konseling', 'konseling-1')!, siswa_id, visibility })
    return (await ask('siswa', 'GET', 'bpbk/konseling/konseling-1')).status === 200
  }
  expect([await readsOwn('LIMITED'), await readsOwn('PUBLIC')]).toEqual([false, true])

  const refer = async (kasus_bk_id: string) =>
    (await ask('walikelas', 'POST', 'bpbk/rujukan', { kasus_bk_id, pihak_rujukan: 'BK', alasan_rujukan: 'Alpa' }))
      .status
  // The homeroom teacher may refer only from a case he can read: the SENSITIVE one is refused, the
  // LIMITED one accepted.
  expect([await refer('kasus-1'), await refer('kasus-2')]).toEqual([403, 200])
  const own = records.get('bpbk/cases', 'kasus-2')!.siswa_id
  const open = async (siswa_id: string, visibility: string) =>
    (await ask('walikelas', 'POST', 'bpbk/cases', { siswa_id, visibility, judul: 'Alpa', tanggal_kasus: today() }))
      .status
  const stranger = records.find('academic/siswa', { kelas_id: 'x-akl-1' })[0]!.id
  // Both conditions are tried separately: the right student with the wrong level, then the right
  // level with a student of another class.
  expect([await open(own, 'LIMITED'), await open(own, 'PUBLIC'), await open(stranger, 'LIMITED')]).toEqual([
    200, 403, 403,
  ])

  const referrals = async () => (await ask('walikelas', 'GET', `bpbk/rujukan?siswa_id=${own}`)).data.list.length
  const known = await referrals()
  await ask('bpbk', 'DELETE', 'bpbk/cases/kasus-2')
  // The count before deletion must be above zero, or the empty list afterwards would prove
  // nothing.
  expect([known > 0, await referrals()]).toEqual([true, 0])

  await ask('bpbk', 'DELETE', 'bpbk/cases/kasus-3')
  expect(await reads('guru')).toEqual([false, false, false])
  expect((await ask('bpbk', 'GET', 'bpbk/cases?show_deleted=true')).data.list).toContainEqual(
    expect.objectContaining({ id: 'kasus-3' }),
  )
  await ask('bpbk', 'POST', 'bpbk/cases/kasus-3/restore')
  expect(await reads('guru')).toEqual([false, false, true])
  // The log lists the newest entry first, so the restoring comes before the deletion. The deletion
  // keeps the old row and has null as its new value.
  const [restored, deleted] = (await ask('bpbk', 'GET', 'bpbk/audit-logs')).data.list
  expect([restored.action, deleted.oldValue.id, deleted.newValue]).toEqual(['RESTORE', 'kasus-3', null])
})

test('a summons files one letter, however often it is sent, and takes it back when it is deleted', async () => {
  const { ask, records } = openTrial()
  // The trial already holds seeded letters, so only those beyond this count belong to the test.
  const before = records.find('correspondence/surat-keluar').length
  const send = () => ask('bpbk', 'POST', 'bpbk/pemanggilan/pemanggilan-1/send-whatsapp-parent')
  await send()
  await send()
  // Matching against an array also checks its length, so a second letter would fail here.
  expect(records.find('correspondence/surat-keluar').slice(before)).toMatchObject([{ status: 'MENUNGGU_TTD' }])

  const sign = async () =>
    (await ask('kepsek', 'POST', 'correspondence/surat-keluar/surat-pemanggilan-1/sign', { status: 'DIKIRIM' })).status
  await ask('bpbk', 'DELETE', 'bpbk/pemanggilan/pemanggilan-1')
  // While the summons is in the bin its letter cannot be signed; restoring makes the same letter
  // signable again.
  expect(await sign()).toBe(409)
  await ask('bpbk', 'POST', 'bpbk/pemanggilan/pemanggilan-1/restore')
  expect(await sign()).toBe(200)
  // The parents hold it in their hands now.
  const change = async (body: object) => (await ask('bpbk', 'PUT', 'bpbk/pemanggilan/pemanggilan-1', body)).status
  // After signing, the appointment is fixed and a new time is refused, but the outcome of the
  // meeting can still be entered.
  expect([await change({ waktu_pertemuan: '13:00' }), await change({ status: 'HADIR' })]).toEqual([409, 200])
})

test('message, letter and register name one appointment and one number, however a summons is moved or printed', async () => {
  const { ask, records } = openTrial()
  const { siswa_id, alasan } = records.get('bpbk/pemanggilan', 'pemanggilan-1')!
  const letters = () => records.find('correspondence/surat-keluar', { siswa_id, kategori_surat: 'Panggilan' })
  const before = letters().length
  // This letter is made by hand before the summons is sent. It names the same student and carries
  // the summons's reason in its summary, and sending is expected to take it up rather than file
  // another.
  const printed = await ask('bpbk', 'POST', 'correspondence/surat-keluar', {
    nomor_surat: '800 / OUT / BPBK / 2026',
    judul: 'Surat Panggilan Konseling BK',
    tujuan_surat: 'Orang Tua / Wali Siswa',
    kategori_surat: 'Panggilan',
    isi_ringkas: `Digenerasikan dari modul Cetak Berkas (bpbk). Agenda: ${alasan}`,
    siswa_id,
  })
  const send = () => ask('bpbk', 'POST', 'bpbk/pemanggilan/pemanggilan-1/send-whatsapp-parent')
  await send()
  // Moved after the first sending and sent again, so the letter has to follow the new day and
  // hour.
  const moved = { tanggal_pemanggilan: addDays(today(), 9), waktu_pertemuan: '13:00' }
  await ask('bpbk', 'PUT', 'bpbk/pemanggilan/pemanggilan-1', moved)
  await send()
  // One element means that printing, sending twice and moving left a single letter, with the
  // number it was printed under.
  expect(letters().slice(before)).toMatchObject([
    {
      nomor_surat: printed.data.nomor_surat,
      pemanggilan: { tanggal: moved.tanggal_pemanggilan, waktu: moved.waktu_pertemuan },
    },
  ])
})

test('a department only refers, and the gate sees no telephone numbers', async () => {
  const { ask } = openTrial()
  // Every call concerns the same student, so the steps build on each other: the department's
  // referral is approved under the same id, and a further request meets a permit that already
  // exists.
  const issue = (who: string) => ask(who, 'POST', 'kesiswaan/piket', { siswa_id: 'siswa-0300', alasan: 'Bahan' })
  expect((await issue('guru')).status).toBe(403)
  const { id, status } = (await issue('kaprog')).data
  expect(status).toBe('RUJUKAN_JURUSAN')
  expect((await issue('piket')).data).toMatchObject({ id, status: 'DISETUJUI' })
  expect((await issue('piket')).status).toBe(409)
  expect(JSON.stringify(await ask('gerbang', 'GET', 'kesiswaan/piket'))).not.toContain('no_hp')
})

test('whoever begins with a permit to leave had come to school that day', () => {
  const { records, school } = openTrial()
  const call = { records, shared: school.store.of('system') }
  const permits = records.find('kesiswaan/piket')
  // Without enough seeded permits the empty result below would hold for no reason.
  expect(permits.length).toBeGreaterThan(50)
  // Collects the contradictions: a student who was at work that day, one whose status does not
  // count as present, or one without a status on a day already past.
  const away = permits.filter(({ siswa_id, tanggal }) => {
    const { status, atWork } = dayOf(call, siswa_id, tanggal)
    // In the first minutes of a day not everybody has come yet.
    return atWork || (status ? !isPresent(status) : tanggal < today())
  })
  // Comparing with an empty list makes a failure print the offending permits, not just their
  // number.
  expect(away).toEqual([])
})

test('nobody decides his own leave or files another’s; an approved one gives the lessons to somebody free', async () => {
  // Only `Date` is faked; real timers keep running, so awaited calls are not held up.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-12-19T07:00:00+07:00') })
  const { ask, records } = openTrial()
  const day = '2027-01-11'
  // Without `guru_id` the request is for the asker himself.
  const file = (who: string, guru_id?: string) =>
    ask(who, 'POST', 'piket/guru-izin', {
      guru_id,
      tipe_izin: 'SAKIT',
      alasan: 'Demam',
      tanggal_mulai: day,
      tanggal_selesai: day,
    })
  const approve = (id: string, guru_inval_id?: string | null) =>
    ask('piket', 'PATCH', `piket/guru-izin/${id}/approve`, { guru_inval_id })
  expect((await file('guru', 'guru-001')).status).toBe(403)
  // The duty desk may approve leave, but not the one it has just filed for itself.
  expect((await approve((await file('piket')).data.id)).status).toBe(403)

  // A function, because the approval changes the lesson and it has to be read afresh afterwards.
  const lesson = () => sessionsOf(records, day).find(({ guru_id }) => guru_id === 'guru-guru')!
  // Somebody else whose lesson starts at the same time, and who therefore cannot stand in.
  const busy = sessionsOf(records, day).find(
    ({ guru_id, waktu_mulai }) => guru_id !== 'guru-guru' && waktu_mulai === lesson().waktu_mulai,
  )!
  const { id } = (await file('guru')).data
  const refused = await approve(id, busy.guru_id)
  expect([refused.status, refused.message]).toEqual([409, expect.stringContaining('mengajar')])
  const period = `guru_id=guru-guru&tanggal_mulai=${day}`
  const [free] = (await ask('piket', 'GET', `piket/guru-izin/inval-recommendations?${period}`)).data
  // The refusal before must have left the request open, or this second attempt could not succeed.
  expect((await approve(id, free.id)).status).toBe(200)
  expect(lesson()).toMatchObject({ guru_status: 'SAKIT', guru_pelaksana_id: free.id })
  // On a holiday nobody has a lesson.
  const impact = await ask(
    'guru',
    'GET',
    `piket/guru-izin/preview-impact?tanggal_mulai=2027-01-04&tanggal_selesai=${day}`,
  )
  expect(impact.data[0].date).toBe('2027-01-05')
})

test('who stands in for one lesson alone is told, too, what its class has to do', async () => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-10-05T10:00:00+07:00') })
  const { ask, records } = openTrial()
  // The trial is opened on the day before; the clock then moves to the morning of the lessons.
  vi.setSystemTime(new Date('2026-10-06T06:50:00+07:00'))
  const period = { tanggal_mulai: today(), tanggal_selesai: today() }
  const { data } = await ask('guru', 'POST', 'piket/guru-izin', { tipe_izin: 'SAKIT', alasan: 'Demam', ...period })
  await ask('piket', 'PATCH', `piket/guru-izin/${data.id}/approve`, {})
  const tasks = async () =>
    (await ask('kesiswaan', 'GET', 'piket/guru-izin?guru_inval_id=guru-kesiswaan&status=DISETUJUI')).data.map(
      ({ id }: { id: string }) => id,
    )
  // The leave was approved without a substitute, so at first it must be missing from this
  // teacher's list. Only the assignment to a single lesson below brings it there.
  expect(await tasks()).not.toContain(data.id)
  const lesson = sessionsOf(records, today()).findLast(({ guru_id }) => guru_id === 'guru-guru')!
  const change = { status: 'SAKIT', guru_inval_id: 'guru-kesiswaan' }
  await ask('piket', 'PATCH', `attendance/sesi-absensi/${lesson.id}/absen-guru/guru-guru`, change)
  expect(await tasks()).toContain(data.id)
})

test('a teacher who is back early stays excused for the days before', async () => {
  const { ask, records } = openTrial()
  const yesterday = addDays(today(), -1)
  // Three days, with today in the middle, so that part of the leave is already past.
  const period = { tanggal_mulai: yesterday, tanggal_selesai: addDays(today(), 1) }
  const { data } = await ask('guru', 'POST', 'piket/guru-izin', { tipe_izin: 'SAKIT', alasan: 'Demam', ...period })
  await ask('piket', 'PATCH', `piket/guru-izin/${data.id}/approve`, {})
  const remove = () => ask('piket', 'DELETE', `piket/guru-izin/${data.id}`)
  // The first removal only cuts the leave short: it stays approved and now ends yesterday. The
  // second finds nothing but past days and deletes the record.
  expect((await remove()).message).toContain('tetap tercatat')
  expect(records.get('piket/guru-izin', data.id)).toMatchObject({ status: 'DISETUJUI', tanggal_selesai: yesterday })
  await remove()
  expect(records.get('piket/guru-izin', data.id)).toBeUndefined()
})

test('a late arrival stands in the lists once the student has come', async () => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-10-06T07:05:00+07:00') })
  const { login, send, records } = openTrial()
  const late: number[] = []
  for (const time of ['07:05', '07:25', '07:45']) {
    vi.setSystemTime(`2026-10-06T${time}:00+07:00`)
    const { token } = (await login('kesiswaan')).data
    // Passages without a student are left out, since the lists compared here are about students.
    const came = passagesOf(records, { tanggal: today(), status: 'TERLAMBAT' }).filter(({ siswa_id }) => siswa_id)
    const { data } = await send(token, 'GET', `kesiswaan/pelanggaran?startDate=${today()}`)
    const { total_today } = (await send(token, 'GET', 'dashboard/kesiswaan/violations')).data
    // The violation list and the dashboard must both give the number counted from the passages at
    // that same moment.
    expect([data.pagination.total, total_today]).toEqual([came.length, came.length])
    late.push(came.length)
  }
  expect(late).toEqual([0, expect.any(Number), expect.any(Number)])
  // The exact numbers depend on the seeds; what matters is that nobody is late at 07:05 and that
  // the count grows from 07:25 to 07:45.
  expect(0 < late[1]! && late[1]! < late[2]!).toBe(true)
})
