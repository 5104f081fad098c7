/*
 * Checks how one day gets its status, and that the figures built on such days agree with one
 * another. The table feeds bare words to decisive; the other tests open a trial school and compare
 * its routes or stored records with daysOf, countsOf or datesOfSemester. Where a test sets the
 * clock, it does so before the step that depends on it, because the day's outcome hangs on today.
 * Tests that leave the clock alone have to hold on whatever date they run.
 */
import { afterEach, expect, test, vi } from 'vitest'

import { today } from '../engine/clock.ts'
import { openTrial } from '../engine/trial.ts'
import { countsOf, daysOf, decisive, type Words } from './days.ts'
import { datesOfSemester } from './recaps.ts'

// Tests that set the clock do not put it back themselves. Without this, a later test would take
// its today from the date set before it.
afterEach(() => void vi.useRealTimers())

/**
 * Only the order of these moments matters. They start at 1 because decisive reads an `at` of 0 as
 * no time at all.
 */
const [dawn, noon, evening] = [1, 2, 3]
const tap = { status: 'HADIR', at: dawn } as const
const letter = { status: 'SAKIT', at: noon } as const

// With the letter at 2, a tap at 1 is not later, so the letter stands; a tap at 3 belies it. A
// late letter falls to any timed presence, even the one at 1. DISPEN is never belied. Among
// several reasons the gate's ALPA is passed over, and the lesson's IZIN comes before the usual
// SAKIT.
test.each<[string, Words, string | undefined]>([
  ['nothing is known', {}, undefined],
  ['a letter', { leave: letter, usual: { status: 'ALPA' } }, 'SAKIT'],
  ['a letter of the same day, though he had come', { leave: letter, gate: tap }, 'SAKIT'],
  [
    'a letter for a day that was over, and at which he had come',
    { leave: { ...letter, isLate: true }, gate: tap },
    'HADIR',
  ],
  ['such a letter, of which only a lesson knows better', { leave: { ...letter, isLate: true }, rolls: [tap] }, 'HADIR'],
  ['a letter, and he comes back', { leave: letter, gate: { status: 'TERLAMBAT', at: evening } }, 'TERLAMBAT'],
  [
    'an errand of the school, from its gate',
    { leave: { status: 'DISPEN', at: dawn }, gate: { ...tap, at: noon } },
    'DISPEN',
  ],
  ['what was entered, against a letter', { entered: { status: 'ALPA', at: evening }, leave: letter }, 'ALPA'],
  ['an absence that a later letter explains', { entered: { status: 'ALPA', at: dawn }, leave: letter }, 'SAKIT'],
  ['an absence without a time, and a letter', { entered: { status: 'ALPA' }, leave: letter }, 'SAKIT'],
  ['a presence that no later letter undoes', { entered: { status: 'HADIR', at: dawn }, leave: letter }, 'HADIR'],
  [
    'one lesson missed with leave',
    { gate: { ...tap, status: 'TERLAMBAT' }, rolls: [{ status: 'SAKIT' }] },
    'TERLAMBAT',
  ],
  ['one lesson attended', { gate: { status: 'IZIN' }, rolls: [{ status: 'ALPA' }, tap] }, 'HADIR'],
  ['several reasons', { gate: { status: 'ALPA' }, rolls: [{ status: 'IZIN' }], usual: { status: 'SAKIT' } }, 'IZIN'],
  ['an absence without a word', { rolls: [{ status: 'ALPA' }] }, 'ALPA'],
])('a day is decided by %s', (_, words, status) => {
  // With no words at all decisive returns undefined, which the first row expects.
  expect(decisive(words)?.status).toBe(status)
})

/** What runs in the demo class, and when its first tap was. */
async function lookAt(time: string, trial: ReturnType<typeof openTrial>) {
  vi.setSystemTime(`${time}:00+07:00`)
  const token = (await trial.login('admin')).data.token
  const sessions = 'attendance/sesi-absensi?include_scheduled=true&kelas_id=x-akl-1&limit=50'
  const { data } = await trial.send(token, 'GET', sessions)
  // Cuts the digits out as they stand, so `2026-10-06T07:00:00` gives `07:00`, with no change of
  // time zone.
  const hour = ({ waktu_mulai }: { waktu_mulai: string }) => waktu_mulai.slice(11, 16)
  return {
    first: hour(data[0]),
    over: data.filter(({ status }: { status: string }) => /SELESAI|TERLEWAT/.test(status)).length,
  }
}

test('a school day stands as it is written and goes on; one that begins in the evening is moved once', async () => {
  // Only Date is faked. Real timers keep running, so awaited work that uses them is not held up.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-10-06T05:00:00+07:00') })
  const trial = openTrial()
  const early = await lookAt('2026-10-06T05:00', trial)
  // The looks share one clock and must follow each other. Run side by side, one would move the
  // time under the other.
  const [morning, noon] = [await lookAt('2026-10-06T08:00', trial), await lookAt('2026-10-06T14:00', trial)]
  expect([early.first < '05:00', morning.first, noon.first]).toEqual([true, '07:00', '07:00'])
  expect(noon.over).toBeGreaterThan(morning.over)

  vi.setSystemTime('2026-10-06T17:10:00+07:00')
  // Opened after the clock was set to 17:10, since the evening start is what this half tests.
  const evening = openTrial()
  const [begun, later] = [await lookAt('2026-10-06T17:10', evening), await lookAt('2026-10-06T20:40', evening)]
  expect([begun.first > '07:00', later.first]).toEqual([true, begun.first])
  expect(later.over).toBeGreaterThan(begun.over)
})

test('nobody has attended on a holiday, and the recaps of a semester add up to its report cards', async () => {
  const { school, records, ask } = openTrial()
  const call = { records, shared: school.store.of('system') }
  const [semester] = records.find('academic/semester', { is_active: true })
  const dates = datesOfSemester(records, semester!)
  const holidays = records.find('kurikulum/kalender').filter(({ jenis }) => jenis === 'LIBUR_NASIONAL')
  const closed = holidays.map(({ tanggal_mulai }) => String(tanggal_mulai)).filter((date) => date < today())
  // An empty list would let the next check pass without looking at a single holiday.
  expect(closed.length).toBeGreaterThan(5)
  // On a past day without school daysOf does not ask the made-up history, so the status stays
  // null.
  expect(daysOf(call, 'siswa-0700', closed).map(({ status }) => status)).toEqual(closed.map(() => null))

  const months = [...new Set(dates.map((date) => date.slice(0, 7)))]
  const recaps = await Promise.all(
    months.map((bulan) => ask('walikelas', 'GET', `attendance/rekap/kelas/xi-pplg-1/bulanan?bulan=${bulan}`)),
  )
  for (const { siswa_id } of recaps[0]!.data) {
    // A student absent from one month's recap makes this throw, so each month has to list the same
    // students.
    const alpa = recaps.map(({ data }) => data.find((row: { siswa_id: string }) => row.siswa_id === siswa_id).ALPA)
    // The first and last months must bring in no absence from outside the semester's dates, or the
    // sum would exceed the count.
    expect(alpa.reduce((sum, one) => sum + one, 0)).toBe(countsOf(daysOf(call, siswa_id, dates)).ALPA)
  }
})

test('what is recorded after the last day of a semester stays with it when another has begun', () => {
  const { records } = openTrial()
  const autumn = records.get('academic/semester', 'tp-2026-ganjil')!
  const [last, day] = ['2026-12-10', '2026-12-16']
  vi.setSystemTime(`${day}T03:00:00Z`)
  // This copy is handed over directly and not stored, unlike the next semester below, which is put
  // into the records.
  const over = { ...autumn, is_active: true, tanggal_selesai: last }
  // While active, the semester runs on to today, the 16th, six days past its written end.
  expect(datesOfSemester(records, over).at(-1)).toBe(day)

  const next = { ...autumn, id: 'next', nama_semester: 'Genap', tanggal_mulai: '2027-01-04', begun_on: day }
  records.put('academic/semester', next)
  vi.setSystemTime('2027-01-20T03:00:00Z')
  // The end is now the day on which the next semester was begun, neither the written 10 December
  // nor 4 January.
  expect(datesOfSemester(records, { ...over, is_active: false }).at(-1)).toBe(day)
  // Nobody has put an earlier year's semesters to work here: they end before the next one all the same.
  const before = records.get('academic/semester', 'tp-2025-ganjil')!
  // Without any dates the comparison is with undefined, which is false, so an empty result fails
  // too.
  expect(datesOfSemester(records, before).at(-1)! < '2026-01-10').toBe(true)
})

test("an intern's day is the internship's own, in the class recap as in the internship's, and no roll holds him", async () => {
  const { records, ask } = openTrial()
  const bulan = today().slice(0, 7)
  const [{ data: recap }, { data: interns }] = [
    await ask('kesiswaan', 'GET', `attendance/rekap/kelas/xii-pplg-1/bulanan?bulan=${bulan}`),
    await ask('hubin', 'GET', `hubin/absensi/rekap/bulanan?bulan=${bulan}&kelas_id=xii-pplg-1`),
  ]
  const working = interns.filter(({ siswa_pkl_id }: { siswa_pkl_id: string }) => siswa_pkl_id !== 'pkl-0')
  // On the first of a month, the one that ended yesterday is not in it.
  expect(working.length).toBeGreaterThanOrEqual(29)
  for (const { siswa_pkl_id, nis, dailyMap } of working) {
    // The day of the start itself is left out below. Padding turns day `7` into `07`, so that
    // dates compare correctly as strings.
    const { tanggal_mulai } = records.get('hubin/penempatan', siswa_pkl_id)!
    const own = recap.find((row: { nis: string }) => row.nis === nis).dailyMap
    // A task outside the partner's place is a day at work.
    const days = Object.entries(dailyMap)
      .filter(([day]) => `${bulan}-${day.padStart(2, '0')}` > tanggal_mulai.slice(0, 10))
      .map(([day, letter]) => [day, letter === 'D' ? 'H' : letter])
    // Looks up only the internship's days in the class recap; other days there are not compared.
    expect(days.map(([day]) => [day, own[day as string]])).toEqual(days)
  }
  const { data } = await ask('admin', 'POST', 'attendance/sesi-absensi', { kelas_id: 'xii-pplg-1' })
  const { data: roll } = await ask('admin', 'GET', `attendance/sesi-absensi/${data.id}/attendance`)
  // Goes by the stored status alone, so a placement past its end date can still be in this set.
  const interning = new Set(records.find('hubin/penempatan', { status: 'AKTIF' }).map(({ siswa_id }) => siswa_id))
  // One placement ended yesterday.
  expect(roll.filter(({ siswa_id }: { siswa_id: string }) => interning.has(siswa_id))).toHaveLength(1)
})
