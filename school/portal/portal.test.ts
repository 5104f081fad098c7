/*
 * Checks the portal from outside, through requests to a trial school that each test opens anew.
 * `ask` sends as a named account, or as a visitor when the name is empty, while `send` takes a
 * token such as a parent's. Tests change `records` directly where a situation would be long to
 * reach by requests, then look at what the answers show or hide. Where live news matters, a mock
 * stands in for `announce` and its calls are read. Several tests rest on seeded people, classes
 * and papers, so changing the seeds can break them.
 */
import { expect, onTestFinished, test, vi } from 'vitest'

import { IMAGE_CARRIER } from '../../src/facilities/plan/boxes.ts'
import { addDays, today } from '../engine/clock.ts'
import { openTrial } from '../engine/trial.ts'
import { issueParentToken } from '../students/parentAccess.ts'
import { admitDemoParent, demoChildren } from './demoParent.ts'

/**
 * What visitors read lies under the school's id. The editing addresses have no school in them and
 * take it from the account.
 */
const portal = 'public/portal/cakrawala'

test('a parent reaches the own children and nobody else', async () => {
  const { school, records, send, ask } = openTrial()
  const token = admitDemoParent(school.store)
  const [own] = demoChildren(records)
  // The same token asks for an own and for a foreign child, so the 403 can only come from the
  // choice of child.
  for (const name of ['riwayat-kehadiran', 'notifikasi', 'rekap-bulanan', 'tracking-harian', 'p5']) {
    expect((await send(token, 'GET', `parent-app/siswa/${own}/${name}`)).status).toBe(200)
    expect((await send(token, 'GET', `parent-app/siswa/siswa-0900/${name}`)).status).toBe(403)
  }
  const report = { status: 'IZIN', keterangan: 'Acara' }
  expect((await send(token, 'POST', 'parent-app/siswa/siswa-0900/lapor-absen', report)).status).toBe(403)
  // The foreign talk is really stored. With an invented id the refusals below would not show that
  // existing talks are guarded.
  records.put('messenger/thread', { id: 'lain', type: 'DIRECT', siswa_id: 'siswa-0900', member_ids: ['guru'] })
  expect((await send(token, 'GET', 'parent-app/chat/messages/lain')).status).toBe(403)
  expect((await send(token, 'POST', 'parent-app/chat/message', { session_id: 'lain', message: 'Hai' })).status).toBe(
    403,
  )
  // The two ways in do not mix: an account is no parent's token, and a parent's token opens no
  // page of the school.
  expect((await ask('admin', 'GET', 'parent-app/me')).status).toBe(401)
  expect((await send(token, 'GET', 'academic/siswa')).status).toBe(401)
  // A wrong token joins no live room, so it hears no announcements either.
  expect(school.parentRooms('salah')).toEqual([])
})

test("a parent's report counts once the homeroom teacher approves it, and the parents hear of that", async () => {
  const announce = vi.fn<(room: string, event: string, payload: unknown) => void>()
  const { school, records, send, ask } = openTrial({ live: { announce, online: () => [] } })
  const token = admitDemoParent(school.store)
  // Hides the imported `today` within this test: here it asks for the child's status of the day,
  // as parents see it.
  const today = async () => (await send(token, 'GET', 'parent-app/me')).data.siswa[0].status_kehadiran_hari_ini.status
  // Compared with itself later, so the test does not depend on the status that the seed gives
  // today.
  const before = await today()
  const { data } = await send(token, 'POST', `parent-app/siswa/${demoChildren(records)[0]}/lapor-absen`, {
    status: 'IZIN',
    keterangan: 'Acara',
  })
  expect(records.get('kurikulum/wali-kelas/permohonan-izin', data.id)).toMatchObject({
    status: 'PENDING',
    tipe_izin: 'IZIN_KELUARGA',
  })
  // Filing tells the school at once. The parents' notice is checked only after the verdict.
  expect(announce).toHaveBeenCalledWith('cakrawala', 'permohonan_izin_update', { id: data.id }, expect.any(Function))
  // A leave that still waits must not change the attendance.
  expect(await today()).toBe(before)
  await ask('walikelas', 'PATCH', `kurikulum/wali-kelas/permohonan-izin/${data.id}/status`, { status: 'DISETUJUI' })
  expect(await today()).toBe('IZIN')
  // The room comes from the token, which shows that the notice goes where these parents listen.
  // Other rooms may get one too.
  expect(announce.mock.calls.filter(([, event]) => event === 'notification').map(([room]) => room)).toContain(
    school.parentRooms(token)[0],
  )
})

test('a service that is switched off alerts no parents either', async () => {
  const announce = vi.fn<(room: string, event: string) => void>()
  const { school, records, send, ask } = openTrial({ live: { announce, online: () => [] } })
  const token = admitDemoParent(school.store)
  const report = { status: 'IZIN', keterangan: 'Acara' }
  const [room] = school.parentRooms(token)
  // Files a report, has it rejected and gives back the events that reached the parents' room.
  // Clearing the mock in between leaves out what the filing itself announced.
  const heard = async () => {
    const { data } = await send(token, 'POST', `parent-app/siswa/${demoChildren(records)[0]}/lapor-absen`, report)
    announce.mockClear()
    const verdict = { status: 'DITOLAK', catatan_penolakan: 'Belum ada surat' }
    await ask('walikelas', 'PATCH', `kurikulum/wali-kelas/permohonan-izin/${data.id}/status`, verdict)
    return announce.mock.calls.filter(([to]) => to === room).map(([, event]) => event)
  }
  expect(await heard()).toEqual(['attendance_update', 'notification'])
  await ask('admin', 'PUT', 'system/config', { parent_app_notifications_enabled: false })
  // Only the notice with its text stops. The bare sign that attendance changed still arrives.
  expect(await heard()).toEqual(['attendance_update'])
  const child = async () => (await send(token, 'GET', 'parent-app/me')).data.siswa[0]
  expect(await child()).toHaveProperty('ringkasan_kehadiran')
  // This switch takes the figures out of `me` without closing it: the child itself is still
  // listed.
  await ask('admin', 'PUT', 'system/config', { parent_app_dashboard_enabled: false })
  expect(await child()).not.toHaveProperty('ringkasan_kehadiran')
})

test('the homeroom teacher reads and answers parents in the messenger, as long as she leads the class', async () => {
  const announce = vi.fn<(school: string, event: string) => void>()
  const { school, records, send, ask } = openTrial({ live: { announce, online: () => [] } })
  const token = admitDemoParent(school.store)
  const sessions = async () => (await send(token, 'GET', 'parent-app/chat/sessions')).data
  // Taken from the list, as a parent's page would do it, so the test need not know how the id is
  // built.
  const [{ id: session_id }] = await sessions()
  const write = () => send(token, 'POST', 'parent-app/chat/message', { session_id, message: 'Rizky demam' })
  await write()
  expect(announce).toHaveBeenCalledWith(
    'cakrawala',
    'internal_comm:new_message',
    expect.anything(),
    expect.any(Function),
  )
  const path = `communication/threads/${session_id}/messages`
  // Not even the administrator may read along: the talk is open to its member alone.
  for (const who of ['admin', 'guru', 'siswa']) expect((await ask(who, 'GET', path)).status).toBe(403)
  expect((await ask('walikelas', 'GET', 'communication/threads')).data[0]).toMatchObject({
    id: session_id,
    title: expect.stringMatching(/^Orang tua /),
    isUnread: true,
    lastMessage: { content: 'Rizky demam' },
  })
  // Answering is enough to mark the parents' message as read. The teacher does not open the thread
  // in this test.
  await ask('walikelas', 'POST', path, { content: 'Semoga lekas sembuh' })
  expect((await send(token, 'GET', `parent-app/chat/messages/${session_id}`)).data.slice(-2)).toMatchObject([
    { sender_type: 'PARENT', message: 'Rizky demam', is_read: true },
    { sender_type: 'GURU', message: 'Semoga lekas sembuh' },
  ])

  const child = records.get('academic/siswa', demoChildren(records)[0])!
  // Another class means another homeroom teacher, which closes the talk for both sides: 409 for
  // the parents, 403 for the former teacher.
  records.put('academic/siswa', { ...child, kelas_id: 'x-akl-1' })
  expect([(await write()).status, (await ask('walikelas', 'POST', path, { content: 'Halo' })).status]).toEqual([
    409, 403,
  ])
  // Closed for writing, the old talk must stay in the parents' list.
  expect((await sessions()).map(({ id }: { id: string }) => id)).toContain(session_id)
})

test('a summons reaches the student and the parents only once it is sent', async () => {
  const { school, records, send, ask } = openTrial()
  const token = admitDemoParent(school.store)
  const summons = records.get('bpbk/pemanggilan', 'pemanggilan-2')!
  const pupil = records.get('academic/siswa', summons.siswa_id)!
  // Asks as the parents and as the student, who signs in with the `nisn`. It looks for the id
  // anywhere in the answer, so a summons that slips out in another field would be noticed too.
  const told = async () =>
    (
      await Promise.all([
        send(token, 'GET', `parent-app/siswa/${pupil.id}/notifikasi`),
        ask(String(pupil.nisn), 'GET', 'bpbk/pemanggilan'),
      ])
    ).map((answer) => JSON.stringify(answer).includes('pemanggilan-2'))
  expect(await told()).toEqual([true, true])
  // Back to a draft: the summons was visible a moment ago, so its absence now is due to the status
  // alone.
  records.put('bpbk/pemanggilan', { ...summons, status: 'BARU' })
  expect(await told()).toEqual([false, false])

  // It stands before the gate's news, but not for ever.
  const isFirst = async (tanggal_pemanggilan: string) => {
    // The early `created_at` puts the summons behind newer notices if only dates counted. It can
    // come first only as an awaited meeting.
    const sent = { ...summons, status: 'DIKIRIM', created_at: '2026-01-05T01:00:00Z', tanggal_pemanggilan } as const
    records.put('bpbk/pemanggilan', sent)
    return (await send(token, 'GET', `parent-app/siswa/${pupil.id}/notifikasi`)).data.data[0].id === summons.id
  }
  // A meeting today is awaited. One 30 days ago lies beyond the 14 days of `noticesOf` and sinks
  // back to its date.
  expect([await isFirst(today()), await isFirst(addDays(today(), -30))]).toEqual([true, false])
})

test("in Jayapura the parents read the same day and hours as the school's own pages", async () => {
  // Only `Date` is replaced, so real timers go on working. The moment is 02:00 UTC, nine hours
  // behind the clock in Jayapura.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-10-06T11:00:00+09:00') })
  onTestFinished(() => void vi.useRealTimers())
  const { school, records, send, ask } = openTrial()
  await ask('admin', 'PUT', 'tenants/cakrawala', { timezone: 'Asia/Jayapura' })
  const siswa_id = records.find('academic/siswa', { user_id: 'siswa' })[0]!.id
  const token = issueParentToken(school.store.of('system'), { school: 'cakrawala', siswa_id })
  // A missing time becomes empty text, as the parents' page sends it, so the two lists can be
  // compared entry by entry.
  const hours = (entries: { waktu?: string }[]) => entries.map(({ waktu }) => waktu ?? '')
  const own = hours((await ask('siswa', 'GET', 'attendance/me?tanggal=2026-10-05')).data.rincian)
  const { data } = await send(token, 'GET', `parent-app/siswa/${siswa_id}/tracking-harian?tanggal=2026-10-05`)
  // Without this the comparison would also pass on two empty lists.
  expect(own.length).toBeGreaterThan(2)
  expect(hours(data.kegiatan)).toEqual(own)
})

test("visitors get the campus's plans, but neither an exam's nor a picture that is switched off", async () => {
  const { records, ask } = openTrial()
  const plan = records.get('sarpras/denah', 'denah-2')!
  const catatan = JSON.stringify({ enabled: false, url: '/cetak-biru.png' })
  // Turns a seeded element into the carrier of the background picture, with the picture switched
  // off. Its address must then not reach visitors at all, not even as a hidden field.
  records.put('sarpras/denah', { ...plan, elements: [{ ...plan.elements![0]!, id: IMAGE_CARRIER, catatan }] })
  const shown = JSON.stringify((await ask('', 'GET', `${portal}/class-schedule`)).data.denah)
  // Proves that plans are shown in the first place. Otherwise the next check would pass on an
  // empty answer.
  expect(shown).toContain('LAB KOMPUTER 1')
  expect(shown).not.toMatch(/cetak-biru|denah-ujian/)
})

test('the portal shows no draft and no private number, and only its school writes it', async () => {
  const { records, ask } = openTrial()
  const names = 'profile ecosystem staff achievements hubin class-schedule articles calendar-ekskul'.split(' ')
  const shown = JSON.stringify(await Promise.all(names.map((name) => ask('', 'GET', `${portal}/${name}`))))
  // Any run of ten or more digits could be an identity or phone number. The school's own published
  // numbers may be among them, so they are compared with people's numbers and not forbidden
  // outright.
  const numbers = new Set(shown.match(/\d{10,}/g))
  const people = [...records.find('academic/guru'), ...records.find('academic/siswa')]
  expect(people.filter(({ nik, no_hp }) => numbers.has(nik ?? '') || numbers.has(no_hp ?? ''))).toEqual([])
  expect(shown).toContain('Jadwal Pembagian Rapor')
  expect(shown).not.toContain('Rancangan Warta')
  // A draft must stay hidden from those who guess its slug as well as from the list.
  expect((await ask('', 'GET', `${portal}/articles/rancangan-warta-akreditasi`)).status).toBe(404)
  expect((await ask('guru', 'DELETE', 'public/portal/manage/articles/warta-1')).status).toBe(403)
  // Naming the other school in the query does not help: the administrator stays in the own school,
  // where this article is unknown.
  expect(
    (await ask('admin@sekolah2.test', 'DELETE', 'public/portal/manage/articles/warta-1?tenant_id=cakrawala')).status,
  ).toBe(404)
  // A script in a link would run on a public page, so saving it is refused.
  expect(
    (await ask('admin', 'POST', 'public/portal/manage/config', { web_ppdb_url: 'javascript:alert(1)' })).status,
  ).toBe(422)
})

test("visitors, also by the school's id, see who works there now, current subjects and this week's activities", async () => {
  const { school, records, ask } = openTrial()
  const { id, ...tenant } = school.store.of('system').get('tenant', 'cakrawala')!
  // With another subdomain, `cakrawala` in the address can be recognised only as the school's id.
  school.store.of('system').put('tenant', { ...tenant, id, subdomain: 'smk-cakrawala' })
  const { guru_id } = records.find('kurikulum/guru-mapel')[0]!
  // A lesson from another semester, with a subject found nowhere else, so its name in the answer
  // would show that old assignments leak in.
  records.put('kurikulum/guru-mapel', { id: 'old', guru_id, mapel_id: 'old', semester_id: 'old' })
  records.put('academic/mapel', { id: 'old', nama_mapel: 'Mulok Lama' })
  const futsal = records.get('kesiswaan/jadwal-kegiatan', 'latihan-futsal')!
  // The same training twice: a copy on Friday that is active, and the original, which the next
  // line switches off. Only Friday may remain.
  records.put('kesiswaan/jadwal-kegiatan', { ...futsal, id: 'friday', hari: ['JUMAT'] })
  records.put('kesiswaan/jadwal-kegiatan', { ...futsal, aktif: false })
  expect(JSON.stringify((await ask('', 'GET', `${portal}/staff`)).data)).not.toContain('Mulok Lama')
  // Blocking the account is enough to take the person off the public page. The staff record stays
  // as it is.
  await ask('admin', 'PUT', 'users/kaprog', { status: 'INACTIVE' })
  expect(JSON.stringify((await ask('', 'GET', `${portal}/ecosystem`)).data)).not.toContain('Agus Firmansyah')
  const clubs = records.find('academic/jenis-kegiatan-master', { nama: 'Futsal' })
  const [left, ...others] = records.find('attendance/anggota-kegiatan-eskul', { jenis_kegiatan_id: clubs[0]!.id })
  // The membership stays while the student leaves the school, so the count must look at the
  // student's status too.
  records.put('academic/siswa', { ...records.get('academic/siswa', left!.siswa_id)!, status: 'KELUAR' })
  const { ekskul } = (await ask('', 'GET', `${portal}/calendar-ekskul`)).data
  expect(ekskul.filter(({ nama }: { nama: string }) => nama === 'Futsal')).toMatchObject([
    { jadwal_hari: ['JUMAT'], jumlah_anggota: others.length },
  ])
})

test('papers are verified, and no graduation is told before its day', async () => {
  const { records, ask } = openTrial()
  // The code is encoded because it contains slashes, which would otherwise split the address.
  const verify = async (kind: string, code: string) =>
    (await ask('', 'GET', `${portal}/verify/${kind}/${encodeURIComponent(code)}`)).status
  // Written partly in small letters, so this also shows that case does not matter.
  expect(await verify('SKL', '421.5/082/smk/2026')).toBe(200)
  const results = records.find('rapor/ukk/hasil')
  const failed = results.find(({ predikat }) => predikat === 'Belum Kompeten')!
  expect(await verify('UKK', results[0]!.nomor_sertifikat)).toBe(200)
  // A failed exam has a number in the records too, but that number must not pass as a certificate.
  expect(await verify('UKK', failed.nomor_sertifikat)).toBe(404)
  // A graduation letter's number is refused under `UKK`: the kind in the address counts.
  expect(await verify('UKK', '421.5/082/SMK/2026')).toBe(404)
  const { nisn } = records.find('academic/siswa', { status: 'LULUS' })[0]!
  const check = async () => (await ask('', 'POST', `${portal}/graduation-check`, { nisn })).data
  expect(await check()).toMatchObject({ found: true, status_kelulusan: 'LULUS' })
  // The same student was found a moment ago. With the day far ahead the answer must no longer
  // tell.
  await ask('admin', 'POST', 'public/portal/manage/config', { web_graduation_announce_date: '2999-05-05' })
  // `toEqual` allows no further defined field, so a result that slipped in beside the message
  // would fail the test.
  expect(await check()).toEqual({
    found: false,
    is_open: false,
    release_date: '2999-05-05',
    message: expect.any(String),
  })
})

test("an aspiration's ticket follows the office's work on it", async () => {
  const { ask } = openTrial()
  const { ticket_code } = (await ask('', 'POST', `${portal}/aspirasi`, { pesan: 'Tambah tempat parkir' })).data
  // The ticket's code is also the id of the incoming letter, so the office works on the letter and
  // the visitor sees the new status.
  await ask('tu', 'PUT', `correspondence/surat-masuk/${ticket_code}`, { status: 'SELESAI' })
  expect((await ask('', 'GET', `${portal}/track-ticket/${ticket_code}`)).data.status_terkini).toBe('Selesai')
})

test('who registers online is found at the gate days later, and is inside from then on', async () => {
  const { records, send, ask } = openTrial()
  const guest = { nama_tamu: "Siti Nur'aini", keperluan_tamu: 'Rapat komite' }
  const id = (await send('', 'POST', `${portal}/guestbook`, guest)).data.ticket_code
  const log = 'attendance/gerbang/log'
  const { tanggal, ...entry } = records.get(log, id)!
  // Moves the registration three days back, as if the guest came later than announced.
  records.put(log, { ...entry, tanggal: addDays(tanggal, -3) })
  // Looks in the gate's list without naming a day, so an older registration has to turn up by
  // itself.
  const listed = async () =>
    (await ask('gerbang', 'GET', log)).data.find((row: { id: string }) => row.id === id) as object | undefined
  // A corrected name is no arrival.
  await ask('tu', 'PUT', `${log}/${id}`, { ...guest, arah: null })
  expect(await listed()).toMatchObject({ arah: null })
  await ask('gerbang', 'PUT', `${log}/${id}`, { ...guest, arah: 'MASUK' })
  // `tanggal` is the day of the test again: the entry moves from the day of registering to the day
  // of arrival.
  expect(await listed()).toMatchObject({ arah: 'MASUK', tanggal })
})
