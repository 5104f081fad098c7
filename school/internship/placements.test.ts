/*
 * Plays the life of a placement through requests, from check-in and journal to leave, transfer,
 * cancellation and the change of the school year. Each test opens a trial of its own and asks as a
 * named user; `records` reaches the same data directly, to check what was stored or to plant a
 * state that would be tedious to reach by requests. The expected numbers rest on the seeded
 * placements, such as the twelve under `pembimbing` and the planned end fifty days ahead. Tests
 * that depend on the calendar set the clock before they open the trial, because the seeds count
 * their dates from today.
 */
import { expect, onTestFinished, test, vi } from 'vitest'

import { daysOf } from '../attendance/days.ts'
import { addDays, today } from '../engine/clock.ts'
import { openTrial } from '../engine/trial.ts'
import { internsOn, lettersOf } from './days.ts'
import { placementOf } from './interns.ts'
import type { Placement } from './kinds.ts'

/**
 * The id has the form that the seeds use, but `pkl-1` has no record for today until he checks in.
 * It is worked out once on loading, so tests that move the clock build their own ids.
 */
const day = `pkl-1-${today()}`

test('everybody reaches only their own placements', async () => {
  const { ask } = openTrial()
  const counts = await Promise.all(
    ['petugas', 'siswa', 'pembimbing', 'guru', 'walikelas'].map(
      async (who) => (await ask(who, 'GET', 'hubin/penempatan')).data.length,
    ),
  )
  // In the order of the names above: the intern sees his own placement, a pupil without one sees
  // nothing, the supervisor sees `pkl-1` to `pkl-12`, and a teacher who supervises nobody sees
  // nothing.
  expect(counts.slice(0, 4)).toEqual([1, 0, 12, 0])
  expect(counts[4]).toBeLessThan(2)
  // `pkl-14` belongs to another supervisor. In the collective visit a single foreign placement
  // must refuse the whole request, though `pkl-1` alone would be his to visit.
  const refused = await Promise.all([
    ask('petugas', 'GET', 'hubin/absensi/pkl-2'),
    ask('petugas', 'POST', 'hubin/absensi/check-in', { siswaPklId: 'pkl-3' }),
    ask('petugas', 'POST', 'hubin/penempatan/pkl-1/kunjungan', { catatan: 'Baik' }),
    ask('pembimbing', 'PUT', `hubin/absensi/pkl-14-${today()}/verify`),
    ask('pembimbing', 'POST', 'hubin/penempatan/kunjungan-kolektif', { pkl_ids: ['pkl-1', 'pkl-14'], catatan: 'Baik' }),
    ask('pembimbing', 'DELETE', 'hubin/penempatan/pkl-1'),
  ])
  expect(refused.map(({ status }) => status)).toEqual(Array(6).fill(403))
})

test("an intern's day: the school measures, keeps the supervisor's note, and leave spares it", async () => {
  const { ask, records } = openTrial()
  const here = { siswaPklId: 'pkl-1', latitude: -6.96, longitude: 107.63, is_dinas_luar: false }
  // Checking out needs a check-in first, and today none is seeded for `pkl-1`.
  expect((await ask('petugas', 'POST', 'hubin/absensi/check-out', here)).status).toBe(409)
  // The request carries coordinates and no distance, so both values are worked out by the school.
  // A hundredth of a degree of latitude is about 1112 metres.
  expect((await ask('petugas', 'POST', 'hubin/absensi/check-in', here)).data).toMatchObject({
    is_outside_radius: true,
    distance_meters: 1112,
  })
  expect((await ask('petugas', 'POST', 'hubin/absensi/check-in', here)).status).toBe(409)

  // A journal is sent as a whole, as JSON in a string, so each writer also sends back the entries
  // of the other.
  const write = (who: string, ...entries: object[]) =>
    ask(who, 'PUT', 'hubin/absensi/pkl-1/logbook', { absensiId: day, kegiatan: JSON.stringify(entries) })
  const [work, note] = [
    { time: '08:00', text: 'Rapat' },
    { time: '09.00', text: 'Lengkapi', type: 'FEEDBACK' },
  ]
  // The supervisor writes first. The intern then sends the note back with the text changed to
  // `Bagus`, and the stored journal must still say `Lengkapi`.
  await write('pembimbing', note)
  expect(JSON.parse((await write('petugas', work, { ...note, text: 'Bagus' })).data.kegiatan)).toEqual([work, note])

  // Seven days beginning today, on which he has already checked in.
  const leave = {
    siswaPklId: 'pkl-1',
    status: 'SAKIT',
    keterangan: 'Demam',
    tanggal_mulai: today(),
    tanggal_selesai: addDays(today(), 6),
  }
  expect((await ask('petugas', 'POST', 'hubin/absensi/izin-sakit', leave)).status).toBe(200)
  // The leave is accepted as a whole, but the day on which he came keeps its time of arrival.
  expect(records.get('hubin/absensi', day)?.jam_masuk).toBeTruthy()
})

test('a verified day is closed to the intern once it is over, and to a later leave at once', async () => {
  const { ask, records } = openTrial()
  expect(await ask('petugas', 'POST', 'hubin/absensi/check-in', { siswaPklId: 'pkl-1' })).toMatchObject({ status: 200 })
  const verify = () => ask('pembimbing', 'PUT', `hubin/absensi/${day}/verify`)
  const write = (absensiId: string) =>
    ask('petugas', 'PUT', 'hubin/absensi/pkl-1/logbook', { absensiId, kegiatan: '[{"time":"15:00","text":"Rapat"}]' })
  await verify()
  // On the same day the intern may still write, and that takes the mark away again, so the day has
  // to be verified a second time below.
  expect((await write(day)).data).toMatchObject({ is_verified: false })
  await verify()
  // Read after the second verification, so that the copies made from it are verified, too.
  const stored = records.get('hubin/absensi', day)!
  // Yesterday's day is planted as a copy, because a check-in makes one for today only.
  records.put('hubin/absensi', { ...stored, id: 'before', tanggal: `${addDays(today(), -1)}T00:00:00.000Z` })
  expect(await write('before')).toMatchObject({ status: 409 })
  // The same mark stands for his presence: a journal that is read later may still be sent back.
  const note = '[{"time":"09.00","text":"Lengkapi","type":"FEEDBACK"}]'
  // The supervisor's note opens the closed day again, which is why the same request that got 409
  // above now succeeds.
  await ask('pembimbing', 'PUT', 'hubin/absensi/pkl-1/logbook', { absensiId: 'before', kegiatan: note })
  expect(await write('before')).toMatchObject({ data: { is_verified: false } })
  // Today becomes a verified leave without an arrival. A new report must not overwrite what the
  // supervisor has confirmed.
  records.put('hubin/absensi', { ...stored, status: 'IZIN', jam_masuk: null })
  const leave = { siswaPklId: 'pkl-1', status: 'SAKIT', keterangan: 'Demam', tanggal_mulai: today() }
  expect(await ask('petugas', 'POST', 'hubin/absensi/izin-sakit', leave)).toMatchObject({ status: 409 })
})

test('a report of sickness counts on working days, once the supervisor has confirmed it', async () => {
  // Must come before the trial is opened: the seeds then place `pkl-1` at work from 17 November to
  // 15 February, around the whole week.
  vi.setSystemTime('2026-12-27T03:00:00Z')
  onTestFinished(() => void vi.useRealTimers())
  const { ask, records } = openTrial()
  // The week before this Sunday, Christmas among its days.
  const week = ['21', '22', '23', '24', '25', '26', '27'].map((date) => `2026-12-${date}`)
  // Without the seeded days, whatever letter appears comes from this test alone.
  for (const date of week) records.remove('hubin/absensi', `pkl-1-${date}`)
  // Reads the placement and its days anew on each call, so the same function shows the effect of
  // every step below.
  const letters = () =>
    lettersOf(records, records.get('hubin/penempatan', 'pkl-1')!, week, today())
      .map(({ letter }) => letter)
      .join('')
  // Seven dates give four letters, for Monday the 21st to Thursday the 24th. Christmas and the
  // weekend after it give none, so a position in the string is one of these four days.
  expect(letters()).toBe('AAAA')
  const leave = { siswaPklId: 'pkl-1', status: 'SAKIT', keterangan: 'Demam', tanggal_mulai: week[0] }
  // The leave spans all seven dates but is entered for the four working days.
  expect(
    (await ask('petugas', 'POST', 'hubin/absensi/izin-sakit', { ...leave, tanggal_selesai: week[6] })).data,
  ).toEqual({ count: 4 })
  expect(letters()).toBe('AAAA')
  // Confirmation goes day by day: only the 22nd turns into S, while the other three reported days
  // still count as absent.
  await ask('pembimbing', 'PUT', `hubin/absensi/pkl-1-${week[1]}/verify`)
  expect(letters()).toBe('ASAA')

  // Nor was missing who was called to school that day.
  const passage = { arah: 'GERBANG_DATANG', status: 'HADIR', waktu: `${week[3]}T00:00:00Z`, device_id: '' } as const
  const { siswa_id } = records.get('hubin/penempatan', 'pkl-1')!
  // A tap at the school's gate on the 24th turns the last letter into D, though there is still no
  // check-in at the partner for that day.
  records.put('attendance/gerbang', { id: 'tap', orang_id: siswa_id, siswa_id, tanggal: week[3]!, ...passage })
  expect(letters()).toBe('ASAD')

  // Who is well again and comes is there, though the leave was confirmed.
  const tomorrow = addDays(today(), 1)
  await ask('petugas', 'POST', 'hubin/absensi/izin-sakit', { ...leave, tanggal_mulai: tomorrow })
  await ask('pembimbing', 'PUT', `hubin/absensi/pkl-1-${tomorrow}/verify`)
  // A day further on, what was `tomorrow` is today, and the confirmed leave must not block the
  // check-in.
  vi.setSystemTime(Date.now() + 86_400_000)
  expect((await ask('petugas', 'POST', 'hubin/absensi/check-in', { siswaPklId: 'pkl-1' })).status).toBe(200)

  // Who changes partners meanwhile is excused at the next one, too.
  const first = records.get('hubin/penempatan', 'pkl-1')!
  // The first placement now ends on the 21st and the next begins on the 22nd, so three letters
  // remain. The leave of the 22nd is still stored under `pkl-1` and has to be found from the new
  // placement. That one is handed over directly and not stored.
  records.put('hubin/penempatan', { ...first, tanggal_selesai: week[0]! })
  const next = { ...first, id: 'berikut', tanggal_mulai: week[1]! }
  expect(lettersOf(records, next, week, today()).map(({ letter }) => letter)).toEqual(['S', 'A', 'D'])

  // Who never comes is missed all the same, but not before his placement was entered, nor where nobody ever checks in.
  for (const { id, jam_masuk } of records.find('hubin/absensi', { siswa_id }))
    if (jam_masuk) records.remove('hubin/absensi', id)
  // By now no record of this pupil with an arrival is left, neither under this placement nor under
  // another.
  const missed = (placement: Placement) => lettersOf(records, placement, week, today()).map(({ letter }) => letter)
  expect(missed(next)).toEqual(['S', 'A', 'D'])
  // Entered on the 23rd, the placement no longer counts that day as missed. The confirmed leave of
  // the 22nd stays, although it lies before the entry.
  expect(missed({ ...next, created_at: `${week[2]}T03:00:00Z` })).toEqual(['S', 'D'])
  expect(missed({ ...next, mitra_id: 'on-paper' })).toEqual(['S', 'D'])
})

// Each row gives the state of `pkl-1` before it is corrected and the letters expected for 21 to 24
// December. After the correction all rows have the same period and status, so only the earlier
// state can make the difference. A placement that had ended on the 21st could be missed on that
// day alone, one entered from the 24th only on the 24th, and a cancelled one on no day.
test.each<[string, Partial<Placement>, string]>([
  ['prolonged', { tanggal_selesai: '2026-12-21T00:00:00.000Z' }, 'A'],
  ['finished by mistake', { status: 'SELESAI', tanggal_selesai: '2026-12-21T00:00:00.000Z' }, 'A'],
  ['cancelled by mistake', { status: 'BATAL' }, ''],
  ['entered with a wrong first day', { tanggal_mulai: '2026-12-24T00:00:00.000Z' }, 'A'],
])('an internship that was %s has no absences on days that were added later', async (_, before, letters) => {
  vi.setSystemTime('2026-12-27T03:00:00Z')
  onTestFinished(() => void vi.useRealTimers())
  const { ask, records } = openTrial()
  const week = ['21', '22', '23', '24'].map((date) => `2026-12-${date}`)
  // With no day recorded, each working day would count as missed if the earlier state were
  // ignored.
  for (const { id } of records.find('hubin/absensi', { siswa_pkl_id: 'pkl-1' })) records.remove('hubin/absensi', id)
  const { siswa_id, mitra_id, tanggal_mulai, ...placement } = records.get('hubin/penempatan', 'pkl-1')!
  // `before` comes last so that it can replace the first day as well. The constant `tanggal_mulai`
  // keeps the true one, which the request below sends back.
  records.put('hubin/penempatan', { siswa_id, mitra_id, tanggal_mulai, ...placement, ...before })
  const until = { tanggal_selesai: '2027-01-29', status: 'AKTIF' }
  await ask('hubin', 'PUT', 'hubin/penempatan/pkl-1', { siswa_id, mitra_id, tanggal_mulai, ...until })
  const days = lettersOf(records, placementOf(records, 'pkl-1')!, week, today())
  expect(days.map(({ letter }) => letter).join('')).toBe(letters)
})

test('what an intern writes while the supervisor reads stays', async () => {
  const { ask, records } = openTrial()
  const path = 'hubin/absensi/pkl-6/logbook'
  const day = records.find('hubin/absensi', { siswa_pkl_id: 'pkl-6', is_verified: false })[0]!
  // The journal as the supervisor has it on the screen, before the intern adds his late entry.
  const read = JSON.parse(day.kegiatan!)
  const [late, note] = [
    { time: '15:00', text: 'Menguji kasir' },
    { time: '15.01', text: 'Bagus', type: 'FEEDBACK' },
  ]
  // Stored directly, as if the intern had saved between the supervisor's reading and saving.
  records.put('hubin/absensi', { ...day, kegiatan: JSON.stringify([...read, late]) })
  // The supervisor's list changes the intern's first entry and lacks the later ones. Taken
  // literally, it would lose work, so only the note may be taken from it.
  const kegiatan = JSON.stringify([{ ...read[0], text: 'Kata orang lain' }, note])
  await ask('pembimbing', 'PUT', path, { absensiId: day.id, kegiatan })
  expect(JSON.parse(records.get('hubin/absensi', day.id)!.kegiatan!)).toEqual([...read, late, note])
})

test('who is finished early is back at school, also where the supervisor was deleted', async () => {
  const { ask, records } = openTrial()
  const finish = (...ids: string[]) => ask('hubin', 'POST', 'hubin/penempatan/bulk-status', { ids, status: 'SELESAI' })
  // The id belongs to no teacher, and finishing the placement must not depend on finding one.
  records.put('hubin/penempatan', { ...records.get('hubin/penempatan', 'pkl-20')!, pembimbing_id: 'sudah-dihapus' })
  expect((await finish('pkl-1', 'pkl-20')).status).toBe(200)
  // Both placements were planned for fifty more days, so a week ahead the two would still be
  // expected at the partner. `pkl-2`, left alone, shows that the list isn't simply empty.
  const expected = internsOn(records, addDays(today(), 7))
  expect(['pkl-1', 'pkl-20', 'pkl-2'].map((id) => expected.has(records.get('hubin/penempatan', id)!.siswa_id))).toEqual(
    [false, false, true],
  )

  // A form that was open meanwhile still holds the planned end.
  const { siswa_id, mitra_id, tanggal_mulai, tanggal_selesai, rencana_selesai } = records.get(
    'hubin/penempatan',
    'pkl-1',
  )!
  // Finishing early sets the last day to today and keeps the planned one in `rencana_selesai`.
  // This is the form as it was loaded before that.
  const planned = { siswa_id, mitra_id, tanggal_mulai, tanggal_selesai: rencana_selesai, status: 'SELESAI' }
  const change = (more: object) => ask('hubin', 'PUT', 'hubin/penempatan/pkl-1', { ...planned, ...more })
  // The old planned end in a stale form is not taken for a wish to prolong, and the last day stays
  // today.
  expect((await change({})).data.tanggal_selesai).toContain(today())
  // An end that is neither the actual nor the planned one is refused, and the message names the
  // status to choose instead.
  expect((await change({ tanggal_selesai: '2099-01-29' })).message).toMatch(/Pilih status "Aktif Praktik"/)

  // It was the wrong intern: the placement goes on as long as was planned.
  expect((await change({ tanggal_selesai, status: 'AKTIF' })).data.tanggal_selesai).toBe(
    records.get('hubin/penempatan', 'pkl-2')!.tanggal_selesai,
  )
})

test('a cancelled placement keeps the days that were worked, and its claim can be taken back', async () => {
  const { ask, records } = openTrial()
  const { siswa_id } = records.get('hubin/penempatan', 'pkl-2')!
  // The twenty days before today, which itself is left out.
  const dates = Array.from({ length: 20 }, (_, n) => addDays(today(), -n - 1))
  // Stands in for the shared store and finds nothing, so the days counted come from `records`
  // alone.
  const shared = { get: () => undefined, find: () => [] }
  const worked = () => daysOf({ records, shared } as never, siswa_id, dates).filter((day) => day.atWork).length
  const before = worked()
  const path = 'hubin/penempatan/pkl-2/sanggah'
  await ask('hubin', 'POST', path, { alasan: 'LAINNYA', catatan: 'salah siswa' })
  // Approving the claim cancels the placement, but its attendance has to go on counting.
  await ask('hubin', 'PUT', `${path}/review`, { decision: 'APPROVE' })
  // Leaves room for at most two days fewer than before the cancellation.
  expect(worked()).toBeGreaterThan(before - 3)
  const change = (ids: string[], status: string) =>
    ask('hubin', 'POST', 'hubin/penempatan/bulk-status', { ids, status })
  // In a mixed list the cancelled placement is passed over and only `pkl-1` counts. Asked for
  // alone, as in the next step, it leaves nothing to change, and the answer is 409.
  expect((await change(['pkl-1', 'pkl-2'], 'SELESAI')).data.count).toBe(1)
  expect((await change(['pkl-2'], 'SELESAI')).status).toBe(409)
  await change(['pkl-2'], 'AKTIF')
  // Making it active again also clears the approved claim, which would otherwise still speak for
  // the cancellation.
  expect(records.get('hubin/penempatan', 'pkl-2')).toMatchObject({ status: 'AKTIF', pkl_sanggah: null })
})

test('a planned transfer leaves the intern at work until its day, and counts once', async () => {
  const { ask, records } = openTrial()
  const statuses = async () =>
    (await ask('petugas', 'GET', 'hubin/penempatan/me')).data.map((row: { status: string }) => row.status)
  // Cut down to the one pupil, so that two rows here would mean that he is counted twice.
  const eligible = async () =>
    (await ask('hubin', 'GET', 'hubin/penempatan/rekap?status=ELIGIBLE&limit=1000')).data.filter(
      (row: { siswa_id: string }) => row.siswa_id === records.get('hubin/penempatan', 'pkl-1')?.siswa_id,
    )
  // Both arguments are days from today: the last one at the old partner and the first one at the
  // new.
  const move = (last: number, first: number) =>
    ask('hubin', 'POST', 'hubin/penempatan/pkl-1/mutasi', {
      mitra_id_baru: 'mitra-8',
      tanggal_selesai_lama: addDays(today(), last),
      tanggal_mulai_baru: addDays(today(), first),
    })
  // The new placement would begin a day before the old one ends.
  expect((await move(7, 6)).status).toBe(422)
  expect((await move(7, 8)).data).toMatchObject({ status: 'AKTIF', mitra_id: 'mitra-8' })
  // Both are active at once until the day of the transfer, so whoever counts interns can't go by
  // the status alone. The summary must show the old one, where he still works.
  expect(await statuses()).toEqual(['AKTIF', 'AKTIF'])
  expect(await eligible()).toMatchObject([{ id: 'pkl-1' }])
  expect((await ask('petugas', 'POST', 'hubin/absensi/check-in', { siswaPklId: 'pkl-1' })).status).toBe(200)

  // Nine days on, the old placement has passed its last day (7) and the new one its first (8). No
  // request closes the old one in between.
  vi.setSystemTime(Date.now() + 9 * 86_400_000)
  expect((await statuses()).toSorted()).toEqual(['AKTIF', 'SELESAI'])
  expect(await eligible()).toMatchObject([{ mitra_id: 'mitra-8' }])
})

test.each(['DELETE', 'BATAL'])(
  'a planned transfer is taken back (%s): the intern stays, with the examiner',
  async (how) => {
    const { ask, records } = openTrial()
    const stored = () => records.get('hubin/penempatan', 'pkl-1')!
    // The end from before the transfer, to be compared once it has been taken back.
    const { tanggal_selesai } = stored()
    // The examiner is named before the transfer, so that it has one to carry over to the new
    // placement.
    await ask('hubin', 'POST', 'hubin/penempatan/nilai-batch', {
      scores: [{ siswa_pkl_id: 'pkl-1', penguji_id: 'guru-guru' }],
    })
    const moved = await ask('hubin', 'POST', 'hubin/penempatan/pkl-1/mutasi', {
      mitra_id_baru: 'mitra-8',
      tanggal_selesai_lama: addDays(today(), 4),
      tanggal_mulai_baru: addDays(today(), 5),
    })
    expect(moved.data.nilai_json).toMatchObject({ penguji_id: 'guru-guru' })
    // Makes sure that the transfer did shorten the old placement, or the check at the end would
    // prove nothing.
    expect(stored().tanggal_selesai).not.toBe(tanggal_selesai)
    const { id } = moved.data
    if (how === 'DELETE') await ask('hubin', 'DELETE', `hubin/penempatan/${id}`)
    else await ask('hubin', 'POST', 'hubin/penempatan/bulk-status', { ids: [id], status: how })
    // Deleting and cancelling the new placement must both give the old one its planned end back
    // and lift the mark of the transfer.
    expect(stored()).toMatchObject({ status: 'AKTIF', tanggal_selesai, ditutup_mutasi: false })
  },
)

test('who is still at work when the next year begins stays on the lists of that year', async () => {
  const { ask, records } = openTrial()
  const { siswa_id } = records.get('hubin/penempatan', 'pkl-1')!
  for (const year of records.find('academic/tahun-pelajaran', { is_active: true }))
    records.put('academic/tahun-pelajaran', { ...year, is_active: false })
  records.put('academic/tahun-pelajaran', { id: 'baru', tahun: '2027/2028', is_active: true })
  const semester = { id: 'baru-1', nama_semester: 'Ganjil', tahun_pelajaran_id: 'baru', is_active: true }
  // The new semester begins today, which decides who is still at work in it.
  records.put('academic/semester', { ...semester, tanggal_mulai: today() })
  const list = await ask('pembimbing', 'GET', 'hubin/penempatan?tahun_pelajaran_id=baru')
  const ids = list.data.map(({ id }: { id: string }) => id)
  // Eleven of the supervisor's twelve: `pkl-11` ended yesterday, a day before the new semester
  // began.
  expect([ids.length, ids.includes('pkl-1'), ids.includes('pkl-11')]).toEqual([11, true, false])

  // Their new homeroom teacher finds them by the class in which they sit now.
  records.put('academic/siswa', { ...records.get('academic/siswa', siswa_id)!, kelas_id: 'xii-akl-2' })
  // The class is appended to the path, which therefore has to end in `?` or `&`.
  const classes = async (path: string) => (await ask('admin', 'GET', `hubin/${path}kelas_id=xii-akl-2`)).data.length
  const [period, month] = ['tahun_pelajaran_id=baru&semester_id=baru-1&', `bulan=${today().slice(0, 7)}&`]
  expect([
    await classes(`penempatan?${period}`),
    await classes(`penempatan/rekap?${period}`),
    await classes(`absensi/rekap/bulanan?${month}`),
  ]).toEqual([1, 1, 1])

  // Their papers are those of the year that is named on them.
  for (const old of records.find('academic/semester', { is_active: true }))
    if (old.id !== semester.id) records.put('academic/semester', { ...old, is_active: false })
  const listed = (await ask('admin', 'GET', `hubin/penempatan?${period}kelas_id=xii-akl-2`)).data[0]
  // Found by the class in which he sits now, the placement still shows the class he was in when it
  // began, with that class's homeroom teacher.
  expect(listed.SiswaAkademik.kelas).toMatchObject({ id: 'xi-pplg-1', WaliKelas: { Guru: { nip: expect.anything() } } })
})

test('who was placed in June for July is on the lists of the year that has begun since', async () => {
  const { ask, records } = openTrial()
  const siswa_id = records.find('academic/siswa', { kelas_id: 'xi-akl-1' })[0]!.id
  // At this point there is no school year 2027/2028 yet to which the first day could belong.
  const plan = { siswa_id, mitra_id: 'mitra-8', pembimbing_id: 'guru-pembimbing', tanggal_mulai: '2027-07-19' }
  const { data } = await ask('hubin', 'POST', 'hubin/penempatan', plan)
  // One that has begun before stays in its year, though its partner changes in July.
  records.put('hubin/penempatan', { ...records.get('hubin/penempatan', 'pkl-1')!, tanggal_selesai: '2027-09-30' })
  const change = { tanggal_selesai_lama: '2027-07-16', tanggal_mulai_baru: '2027-07-19', mitra_id_baru: 'mitra-8' }
  // A transfer in July makes a new placement with a first day in the coming year, but the
  // internship it continues began in the old one.
  const moved = await ask('hubin', 'POST', 'hubin/penempatan/pkl-1/mutasi', change)
  const year = (await ask('admin', 'POST', 'academic/tahun-pelajaran', { tahun: '2027/2028' })).data.id
  const term = { nama_semester: 'Ganjil', tahun_pelajaran_id: year }
  const semester = (await ask('admin', 'POST', 'academic/semester', term)).data.id
  // The placement planned above is looked up under the new year only after its semester has been
  // made active.
  await ask('admin', 'PUT', `academic/semester/${semester}/activate`)
  const list = await ask('pembimbing', 'GET', `hubin/penempatan?tahun_pelajaran_id=${year}&siswa_id=${siswa_id}`)
  // Without having been edited, the planned placement now carries the new semester.
  expect(list.data).toMatchObject([{ id: data.id, semester_id: semester }])
  expect(placementOf(records, moved.data.id)).toMatchObject({ tahun_pelajaran_id: 'tp-2026' })
})

test("a placement keeps its year's class, and nobody is placed twice over the turn of the year", async () => {
  const { ask, records } = openTrial()
  const { siswa_id, kelas_id, tahun_pelajaran_id } = records.get('hubin/penempatan', 'pkl-1')!
  const { data } = await ask('admin', 'POST', 'academic/tahun-pelajaran', { tahun: '2027/2028' })
  const plan = { siswa_ids: [siswa_id], mitra_id: 'mitra-8', tanggal_mulai: today(), tahun_pelajaran_id: data.id }
  // Naming another year does not get around the check: the pupil has an active placement, so he is
  // skipped and not placed again.
  expect((await ask('hubin', 'POST', 'hubin/penempatan/bulk', plan)).data).toEqual({ created: 0, skipped: 1 })

  records.put('academic/siswa', { ...records.get('academic/siswa', siswa_id)!, kelas_id: 'xii-pplg-1' })
  // With no active semester, the list can't fall back on the current period and has to go by the
  // year and class in the query.
  for (const semester of records.find('academic/semester', { is_active: true }))
    records.put('academic/semester', { ...semester, is_active: false })
  const { length } = (
    await ask('hubin', 'GET', `hubin/penempatan?kelas_id=${kelas_id}&tahun_pelajaran_id=${tahun_pelajaran_id}`)
  ).data
  // The pupil has moved up to `xii-pplg-1`, yet the old class and year still find his placement,
  // and the certificate names the old class.
  expect(length).toBe(1)
  expect((await ask('hubin', 'GET', 'hubin/sertifikat/pkl-1')).data.Siswa.Kelas.nama_kelas).toBe('XI PPLG 1')
})

test('a refused transfer leaves the old placement open, and an import places nobody twice', async () => {
  const { ask, records } = openTrial()
  const move = { tanggal_selesai_lama: today(), tanggal_mulai_baru: today(), mitra_id_baru: 'tidak-ada' }
  expect((await ask('hubin', 'POST', 'hubin/penempatan/pkl-1/mutasi', move)).status).toBe(422)
  // An unknown partner has to be noticed before the old placement is closed, or the intern would
  // be left without either.
  expect(records.get('hubin/penempatan', 'pkl-1')?.status).toBe('AKTIF')

  // Three rows for two pupils. The first spells the partner in mixed case and the others in
  // capitals, which must create one partner, and the repeated pupil is skipped within the same
  // import.
  const items = ['siswa-0001', 'siswa-0002', 'siswa-0001'].map((siswa_id, n) => ({
    siswa_id,
    mitra_nama: n ? 'BENGKEL MAJU' : 'Bengkel Maju',
    create_mitra_if_missing: true,
    tanggal_mulai: today(),
  }))
  expect((await ask('hubin', 'POST', 'hubin/penempatan/import-excel', { items })).data).toEqual({
    created: 2,
    skipped: 1,
    mitra_created: 1,
  })
})

test('of two branches of one name, the import takes the one with the address, or a new one there', async () => {
  const { ask, records } = openTrial()
  // The address serves as the id, so that the expected branch can be read off the placement.
  for (const alamat of ['Jl. Satu', 'Jl. Dua']) records.put('hubin/mitra', { id: alamat, nama: 'Toko Maju', alamat })
  const place = (siswa_id: string, mitra_alamat: string) => {
    const place = { mitra_nama: 'Toko Maju', mitra_alamat, create_mitra_if_missing: true }
    const item = { siswa_id, ...place, tanggal_mulai: today() }
    return ask('hubin', 'POST', 'hubin/penempatan/import-excel', { items: [item] })
  }
  // `jl. dua` finds its branch in spite of the small letters. Without an address the name fits two
  // branches, and the import answers 409 instead of choosing one.
  expect([(await place('siswa-0001', 'jl. dua')).status, (await place('siswa-0002', '')).status]).toEqual([200, 409])
  expect(records.find('hubin/penempatan', { siswa_id: 'siswa-0001' })).toMatchObject([{ mitra_id: 'Jl. Dua' }])
  // A known name at a new address counts as another branch and is created.
  expect((await place('siswa-0003', 'Jl. Tiga')).data.mitra_created).toBe(1)
})

test('who leaves school is at the partner no more, and who returns is there again', async () => {
  const { ask, records } = openTrial()
  const [placement] = records.find('hubin/penempatan', { status: 'AKTIF' })
  const { id, siswa_id } = placement!
  const move = (status: string) =>
    ask('tu', 'POST', 'academic/siswa/bulk-status', { ids: [siswa_id], status, tanggal: today() })
  await move('KELUAR')
  const left = `${today()}T00:00:00.000Z`
  expect(placementOf(records, id)).toMatchObject({ status: 'SELESAI', tanggal_selesai: left })
  const masterBook = await ask('tu', 'GET', `academic/buku-induk/${siswa_id}`)
  // The pupil's page in the master book has to show the same last day as the placement itself.
  expect(masterBook.data.SiswaPkl).toMatchObject([{ tanggal_selesai: left }])
  // Saving a remark while he is away must not write today's date into the placement as its end,
  // since the planned end is expected again after his return.
  await ask('hubin', 'POST', 'hubin/penempatan/nilai-batch', { scores: [{ siswa_pkl_id: id, catatan_pkl: 'Rajin' }] })
  await move('AKTIF')
  expect(placementOf(records, id)).toMatchObject({ status: 'AKTIF', tanggal_selesai: placement!.tanggal_selesai })
})
