/*
 * Tests the ceremony rotation and its reminder, the rights to change periods and lesson hours, and
 * how changed bells move lessons. Each case opens a trial school of its own, sends requests
 * through `ask` under an account's name, and uses `records` directly to prepare a case or look at
 * its result. Where the date matters, the clock is set before openTrial, because seeds such as the
 * periods are laid around today.
 */
import { afterEach, expect, test, vi } from 'vitest'

import { openTrial } from '../engine/trial.ts'
import { lessonHours } from '../seed/bells.ts'

const path = 'kesiswaan/pembina-upacara'

// Without this, the cases that set no clock would run on the date of the test before them.
afterEach(() => void vi.useRealTimers())

test('a rotation made anew begins tomorrow, skips holidays and keeps the themes', async () => {
  // A Monday in the middle of the semester.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-09-21T10:00:00+07:00') })
  const { ask, records } = openTrial()
  const before = records.find(path)
  // The last ceremony of the seeded roster gives both the semester to plan and the day that is
  // turned into a holiday.
  const { semester_id, tanggal: holiday } = before.at(-1)!
  records.put('kurikulum/kalender', {
    id: 'l',
    jenis: 'LIBUR_SEKOLAH',
    tanggal_mulai: holiday,
    tanggal_selesai: holiday,
  })
  // Nobody has marked this one as held.
  records.put(path, { ...before[0]!, status: 'TERJADWAL' })
  // 10 November 2026 is a Tuesday, while the ceremonies looked at below, such as that of 28
  // September, fall on a Monday.
  records.put(path, { ...before[0]!, id: 'pahlawan', tanggal: '2026-11-10', status: 'TERJADWAL' })
  // These must survive although `overwrite` is true: whatever is dated up to and including today,
  // even if still only planned, and the extra one in November.
  const soFar = records.find(path).filter(({ id, tanggal }) => tanggal <= '2026-09-21' || id === 'pahlawan')
  const body = { semester_id, guru_ids: ['guru-guru'], overwrite: true }
  // The same body is sent by two accounts, so only the right to plan can make the difference.
  expect((await ask('guru', 'POST', `${path}/auto-generate`, body)).status).toBe(403)
  expect((await ask('kesiswaan', 'POST', `${path}/auto-generate`, body)).status).toBe(200)

  const now = records.find(path)
  expect(now).toEqual(expect.arrayContaining(soFar))
  expect(now.map(({ tanggal }) => tanggal)).not.toContain(holiday)
  // A set drops repeated dates, so equal sizes mean that no new ceremony shares a day with a kept
  // one.
  expect(new Set(now.map(({ tanggal }) => tanggal)).size).toBe(now.length)
  const next = (rows: typeof now) => rows.find(({ tanggal }) => tanggal === '2026-09-28')
  // The final grade is at its internship until the end of November.
  const made = now.filter(({ tanggal }) => tanggal > '2026-09-21' && tanggal < '2026-11-20')
  // The seeded internship of grade 12 ends 60 days after today: from 21 September that is 20
  // November, the bound used above.
  expect(made.filter(({ kelas_petugas_id }) => kelas_petugas_id?.startsWith('xii-'))).toEqual([])
  // The teacher is the one asked for, but the theme is still the one that this date had before.
  expect(next(now)).toMatchObject({ guru_utama_id: 'guru-guru', tema_amanat: next(before)!.tema_amanat })
})

// The hubin account may change a period only while it is of the type PKL. Turning pkl-12 into a
// block is refused as well, so the type after the change counts too.
test.each([
  ['kurikulum', 'tenants/cakrawala', { shift_jam_pelajaran: { shifts: [] } }, 200],
  ['kurikulum', 'tenants/cakrawala', { name: 'Sekolahku' }, 403],
  ['guru', 'tenants/cakrawala', { shift_jam_pelajaran: { shifts: [] } }, 403],
  ['hubin', 'kurikulum/periode-kbm/pkl-12', { aktif: false }, 200],
  ['hubin', 'kurikulum/periode-kbm/pkl-12', { tipe: 'KBM_BLOK' }, 403],
  ['hubin', 'kurikulum/periode-kbm/blok-11', { aktif: false }, 403],
])('%s changes %s with %j: %i', async (who, address, body, status) => {
  expect((await openTrial().ask(who, 'PUT', address, body)).status).toBe(status)
})

test('a school that has not named its homeroom teachers yet still gets a ceremony rotation', async () => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-09-21T05:00:00+07:00') })
  const { ask, records } = openTrial()
  // With all of these rows gone, the rotation finds no homeroom teacher for any class and must
  // manage without.
  for (const { id } of records.find('academic/struktur-organisasi', { kode: 'WALIKELAS' }))
    records.remove('academic/struktur-organisasi', id)
  const body = { semester_id: 'tp-2026-ganjil', guru_ids: ['guru-guru'], overwrite: true }
  expect((await ask('kesiswaan', 'POST', 'kesiswaan/pembina-upacara/auto-generate', body)).status).toBe(200)
})

test("the ceremony reminder's trial goes through the school's gateway", async () => {
  const { ask, records } = openTrial()
  const { id } = records.find('whatsapp/groups')[0]!
  await ask('kesiswaan', 'POST', 'kesiswaan/pembina-upacara/test-wa', { targetGroupId: id })
  expect(records.find('whatsapp/outbox', { to: id })).toHaveLength(1)
})

test('changed lesson hours and shifts move the lessons of timetable and day alike, and no past ones', async () => {
  // A Tuesday before school, when no lesson is moved to the present hour.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-10-06T05:00:00+07:00') })
  const { ask, records } = openTrial()
  const kelas_id = 'x-akl-1'
  // Gives two starts of the class's first Wednesday hour: the one in the timetable and the one of
  // the session on `date`, cut out of its date and time.
  const times = async (date = '2026-10-07') => {
    const of = `kelas_id=${kelas_id}`
    const [row] = (await ask('kurikulum', 'GET', `kurikulum/jadwal-kbm?${of}&hari=RABU`)).data.filter(
      ({ slot_index }: { slot_index: number }) => slot_index === 1,
    )
    const [session] = (
      await ask('kurikulum', 'GET', `attendance/sesi-absensi?${of}&tanggal=${date}&include_scheduled=true`)
    ).data
    return [row.jam_mulai, session.waktu_mulai.slice(11, 16)]
  }
  expect(await times()).toEqual(['07:00', '07:00'])

  const hours = lessonHours()
  const afternoon = { id: 'siang', name: 'Shift Siang', slots: [{ slot: 1, start: '13:00', end: '13:40' }] }
  const shift_jam_pelajaran = {
    ...hours,
    shifts: [...hours.shifts, afternoon],
    class_assignments: { [kelas_id]: 'siang' },
  }
  await ask('kurikulum', 'PUT', 'tenants/cakrawala', { shift_jam_pelajaran })
  expect(await times()).toEqual(['13:00', '13:00'])
  // The hours until 6 October are kept, and 30 September lies before that: its session still
  // begins at 07:00, while the timetable shows the present 13:00.
  expect(await times('2026-09-30')).toEqual(['13:00', '07:00'])
  // A semester without an end counts as '9', which sorts after '2026-07' and so is not taken for a
  // past one.
  const former = records.find('academic/semester').find(({ tanggal_selesai }) => (tanggal_selesai ?? '9') < '2026-07')!
  const [row] = records.find('kurikulum/jadwal-kbm', { kelas_id, hari: 'RABU', slot_index: 1 })
  records.put('kurikulum/jadwal-kbm', { ...row!, id: 'then', semester_id: former.id })
  // A lesson of a past semester is shown with the bells of that semester's last day, from before
  // the change.
  expect((await ask('kurikulum', 'GET', 'kurikulum/jadwal-kbm/then')).data).toMatchObject({ jam_mulai: '07:00' })

  // The afternoon has one hour.
  const { id: _, ...lesson } = records.find('kurikulum/jadwal-kbm', { kelas_id, hari: 'RABU' })[0]!
  // The class now has the afternoon shift with slot 1 alone, so slot 2 has no bell: 422, not the
  // 409 of a clash.
  const late = { ...lesson, hari: 'SABTU', slot_index: 2 }
  expect((await ask('kurikulum', 'POST', 'kurikulum/jadwal-kbm', late)).status).toBe(422)

  // Its first hour is the morning's eighth, whatever their numbers: nobody teaches in both.
  const free = { ...lesson, hari: 'RABU', slot_index: 1 }
  // The class is emptied so that a refusal below can only come from the teacher's other lesson.
  for (const { id } of records.find('kurikulum/jadwal-kbm', { kelas_id })) records.remove('kurikulum/jadwal-kbm', id)
  const teachersAt = (slot_index: number) =>
    records.find('kurikulum/jadwal-kbm', { hari: 'RABU', slot_index }).map(({ guru_id }) => guru_id)
  const [first, eighth] = [teachersAt(1), teachersAt(8)]
  // The asc_id is cleared because a new lesson that carries one counts as imported and skips the
  // clash checks.
  const inBoth = async (guru_id: unknown) =>
    (await ask('kurikulum', 'POST', 'kurikulum/jadwal-kbm', { ...free, asc_id: null, guru_id })).status
  expect(await inBoth(eighth.find((id) => !first.includes(id)))).toBe(409)
  // This also shows that the refused lesson before it was not stored: it would hold the class's
  // hour and give 409 here.
  expect(await inBoth(first.find((id) => !eighth.includes(id)))).toBe(200)
})
