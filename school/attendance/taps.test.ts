/*
 * Runs the gate's routes against a trial school, asking as different users and then looking at the
 * answers or the stored rows. Most cases begin with a student from the list of those still
 * awaited, because the seeded day has already brought others through the gate. Only the date is
 * faked, so it stands still within a test unless the test moves it. Each test opens a trial of its
 * own.
 */
import { beforeEach, expect, test, vi } from 'vitest'

import { today } from '../engine/clock.ts'
import { openTrial } from '../engine/trial.ts'
import { dayOf } from './days.ts'

const gate = 'attendance/gerbang'

// With every minute more students come, also whom a test has just chosen.
beforeEach(() => void vi.useFakeTimers({ toFake: ['Date'], now: Date.now() }))

// The four requests run in this order on the same student. The second mark meets the first and
// gets 409, the first tap replaces the absence, and the second tap finds an arrival with a time.
test('a day has one status: a second mark is refused, but who comes after all is present', async () => {
  const { ask, records } = openTrial()
  const [{ id: siswa_id }] = (await ask('guru', 'GET', `${gate}/belum-hadir`)).data
  const mark = async () => (await ask('guru', 'POST', `${gate}/status-manual`, { siswa_id, status: 'ALPA' })).status
  const tap = async () => (await ask('gerbang', 'POST', `${gate}/tap`, { siswa_id })).status
  expect([await mark(), await mark(), await tap(), await tap()]).toEqual([200, 409, 200, 409])
  // The list must match in length, too: one row with a time shows that the tap overwrote the mark
  // instead of adding to it.
  expect(records.find(gate, { orang_id: siswa_id, arah: 'GERBANG_DATANG' })).toMatchObject([
    { waktu: expect.any(String) },
  ])
})

test('a class of the afternoon shift is late by its own first bell', async () => {
  // Ten minutes before the afternoon bell of 13:00, but long after a morning one.
  vi.setSystemTime('2026-10-06T12:50:00+07:00')
  const { ask, school, records } = openTrial()
  const shared = school.store.of('system')
  const tenant = shared.get('tenant', 'cakrawala')!
  const slots = [{ slot: 1, start: '13:00', end: '13:45' }]
  const hours = tenant.shift_jam_pelajaran as { shifts: object[] }
  const shifts = [...hours.shifts, { id: 'siang', name: 'Shift Siang', slots }]
  const class_assignments = { 'x-akl-1': 'siang' }
  // The other shifts and settings are spread back in, so that only x-akl-1 moves to the new shift
  // and x-akl-2 serves as the comparison.
  shared.put('tenant', { ...tenant, shift_jam_pelajaran: { ...hours, shifts, class_assignments } })
  const tap = async (kelas_id: string) => {
    const siswa_id = records.find('academic/siswa', { kelas_id })[0]!.id
    // Rows the student already has must go first, or the tap could be refused as a second arrival
    // and the old status read instead.
    for (const { id } of records.find(gate, { orang_id: siswa_id })) records.remove(gate, id)
    await ask('gerbang', 'POST', `${gate}/tap`, { siswa_id })
    return records.find(gate, { orang_id: siswa_id, arah: 'GERBANG_DATANG' })[0]?.status
  }
  expect([await tap('x-akl-1'), await tap('x-akl-2')]).toEqual(['HADIR', 'TERLAMBAT'])
})

test('a bypass is on time, and says why', async () => {
  const { ask, records } = openTrial()
  // Takes the second awaited student of the list.
  const [, { id: siswa_id }] = (await ask('guru', 'GET', `${gate}/belum-hadir`)).data
  await ask('gerbang', 'POST', `${gate}/bypass`, { siswa_id, note: 'Kartu tertinggal' })
  expect(records.find(gate, { orang_id: siswa_id, arah: 'GERBANG_DATANG' })).toMatchObject([
    { status: 'HADIR', catatan: 'Kartu tertinggal', waktu: expect.any(String) },
  ])
})

test('who has forgotten his card is awaited no longer once the gate has written him down', async () => {
  const { ask } = openTrial()
  const awaited = async () => (await ask('guru', 'GET', `${gate}/belum-hadir`)).data
  const [{ id: siswa_id, nama_siswa: nama_tamu }] = await awaited()
  const visit = { siswa_id, nama_tamu, tipe_orang: 'SISWA', keperluan_tamu: 'Kartu tertinggal', arah: 'MASUK' }
  const write = async () => (await ask('gerbang', 'POST', `${gate}/log`, visit)).status
  // The log accepts the same visit twice, where a second tap would get 409.
  expect([await write(), await write()]).toEqual([200, 200])
  // The list is sorted by name, so a student who was still awaited would stand first again.
  expect((await awaited())[0].id).not.toBe(siswa_id)
})

test('a school that allows no presence by hand still notes absences', async () => {
  const { ask } = openTrial()
  await ask('kesiswaan', 'PUT', 'tenants/cakrawala', { allow_manual_hadir_gate: false })
  const [{ id: siswa_id }] = (await ask('guru', 'GET', `${gate}/belum-hadir`)).data
  const mark = async (status: string) =>
    (await ask('guru', 'POST', `${gate}/status-manual`, { siswa_id, status })).status
  // The refused HADIR leaves no row behind, so SAKIT is still accepted for the same student
  // afterwards.
  expect([await mark('HADIR'), await mark('SAKIT')]).toEqual([422, 200])
})

// Each row is a user, a method and a path. The gate's user may read the devices but not delete
// one, and a teacher who may see who is awaited may still not read the log. The last path is open
// to whoever is signed in, and its action itself refuses a school whose gate day is simple.
test.each([
  ['guru', 'POST', `${gate}/tap`],
  ['guru', 'GET', `${gate}/log`],
  ['kepsek', 'DELETE', `${gate}/log/tamu-0001`],
  ['guru', 'GET', 'attendance/wajah'],
  ['gerbang', 'DELETE', 'attendance/devices/perangkat-1'],
  ['admin@sekolah2.test', 'GET', 'attendance/sesi-absensi/akses'],
])('%s may not %s %s', async (who, method, path) => {
  expect((await openTrial().ask(who, method, path)).status).toBe(403)
})

test('a class officer sees and marks the own class alone', async () => {
  const { ask } = openTrial()
  const [own] = (await ask('petugas', 'GET', 'attendance/petugas-kelas/me')).data.managed_kelas_ids
  type Pending = { id: string; kelas_id: string }
  const isForeign = ({ kelas_id }: Pending) => kelas_id !== own
  expect((await ask('petugas', 'GET', `${gate}/belum-hadir`)).data.filter(isForeign)).toEqual([])
  // The foreign student comes from the teacher's list, as the officer's own list must not contain
  // one.
  const foreign: Pending = (await ask('guru', 'GET', `${gate}/belum-hadir`)).data.find(isForeign)
  const refused = await ask('petugas', 'POST', `${gate}/status-manual`, { siswa_id: foreign.id, status: 'ALPA' })
  expect(refused.status).toBe(403)
})

test("a face's measurements are never answered", async () => {
  // The whole answer is searched as text, so the word would be found at whatever depth it stood.
  expect(JSON.stringify(await openTrial().ask('admin', 'GET', 'attendance/wajah'))).not.toContain('descriptor')
})

test.each(['no_hp_ortu', 'no_hp_wali'])(
  'whoever has %s hears of a passage in the words of the template',
  async (phone) => {
    const { ask, records } = openTrial()
    // All four numbers are blanked before one is set, so the message can only have gone to the
    // number under test.
    const nobody = { no_hp_ortu: '', no_hp_ayah: '', no_hp_ibu: '', no_hp_wali: '' }
    const siswa = { ...records.find('academic/siswa', { status: 'AKTIF' })[0]!, ...nobody, [phone]: '081234567890' }
    records.put('academic/siswa', siswa)
    await ask('gerbang', 'POST', 'attendance/gerbang/tap', { siswa_id: siswa.id, arah: 'GERBANG_PULANG' })
    // Exactly one message is expected, with the leading 0 of the number turned into 62 and the
    // time of leaving in the text.
    expect(records.find('whatsapp/outbox')).toMatchObject([
      {
        to: '6281234567890',
        message: expect.stringMatching(`${siswa.nama_siswa}, ananda telah meninggalkan .* \\d\\d:\\d\\d`),
      },
    ])
  },
)

test('nobody whose day is known is missed at the gate, nor made present by a classmate', async () => {
  const { ask, records } = openTrial()
  const pending = async () => (await ask('petugas', 'GET', `${gate}/belum-hadir`)).data as { id: string }[]
  const [{ id: siswa_id }] = (await pending()) as [{ id: string }]
  const leaves = 'kurikulum/wali-kelas/permohonan-izin'
  const days = { tanggal_mulai: today(), tanggal_selesai: today() }
  // An existing letter is rewritten as an approved one for today. It speaks for the student though
  // the gate has no row, so he leaves the list and a mark of HADIR gets 409.
  records.put(leaves, { ...records.find(leaves)[0]!, ...days, siswa_id, tipe_izin: 'SAKIT', status: 'DISETUJUI' })
  expect((await pending()).map(({ id }) => id)).not.toContain(siswa_id)
  expect((await ask('petugas', 'POST', `${gate}/status-manual`, { siswa_id, status: 'HADIR' })).status).toBe(409)
})

test('in a semester that was begun later, a day keeps the times of its taps', async () => {
  // The clock starts before the new semester does, so the trial is opened while that semester is
  // still to come.
  vi.setSystemTime('2026-12-08T09:00:00+07:00')
  const { ask, records, school } = openTrial()
  const semester = { nama_semester: 'Genap', tanggal_mulai: '2027-01-05', tanggal_selesai: '2027-06-20' }
  await ask('admin', 'POST', 'academic/semester', { ...semester, tahun_pelajaran_id: 'tp-2026', is_active: true })
  const call = { records, shared: school.store.of('system') }
  // Reads the same day at two moments, first on the day itself at 10:00 and then a day later. The
  // times of arrival must not change in between.
  const arrivals = (clock: string) => {
    vi.setSystemTime(`${clock}+07:00`)
    return records
      .find('academic/siswa', { kelas_id: 'xi-pplg-1' })
      .map(({ id }) => dayOf(call, id, '2027-01-06').arrived)
  }
  expect(arrivals('2027-01-06T10:00:00')).toEqual(arrivals('2027-01-07T10:00:00'))
})
