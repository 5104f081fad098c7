/*
 * Sets the system time and checks what follows from it: the wall clock in a school's own zone, the
 * semester a fresh school opens in, and the one a kept file stays in. The time is set before a
 * trial opens, because the opening period depends on it.
 */
import { mkdtempSync, utimesSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'

import Database from 'libsql'
import { afterEach, expect, test, vi } from 'vitest'

import { signedIn } from './access.ts'
import { clockHere, momentOf, today, zoneLabel } from './clock.ts'
import { openTrial } from './trial.ts'

afterEach(() => void vi.useRealTimers())

// 15:30Z plus nine hours is 00:30 on the 5th, so `today()` has moved on. An hour earlier it is
// still 23:30 on the 4th, and in Jakarta, seven hours ahead, 22:30.
test.each([
  ['admin@sekolah2.test', '2027-01-04T15:30Z', ['2027-01-05T00:30', '2027-01-05T07:00:00+09:00', 'WIT']],
  ['admin@sekolah2.test', '2027-01-04T14:30Z', ['2027-01-04T23:30', '2027-01-04T07:00:00+09:00', 'WIT']],
  ['admin', '2027-01-04T15:30Z', ['2027-01-04T22:30', '2027-01-04T07:00:00+07:00', 'WIB']],
])("%s is answered by the own school's clock at %s", async (who, now, expected) => {
  vi.setSystemTime(now)
  // Runs inside the request, where the zone is at hand: called directly, it would show Jakarta's
  // clock.
  const run = () => ({ data: [clockHere(), momentOf(today(), '07:00'), zoneLabel()] })
  const { ask } = openTrial({ also: { actions: [{ method: 'get', path: 'clock', who: signedIn, run }] } })
  expect((await ask(who, 'GET', 'clock')).data).toEqual(expected)
})

// The first four rows stand on both sides of the days when a semester begins, 5 January and 14
// July; the last is a leap day.
test.each([
  ['2027-01-04', 'tp-2026-ganjil'],
  ['2027-01-05', 'tp-2026-genap'],
  ['2027-07-13', 'tp-2026-genap'],
  ['2027-07-14', 'tp-2027-ganjil'],
  ['2028-02-29', 'tp-2027-genap'],
])('on %s every seed can be made, %s has begun, and pupils and letters have dates that fit', (date, id) => {
  vi.setSystemTime(momentOf(date, '10:00'))
  const { school, records } = openTrial()
  for (const kind of school.store.kindsOf('cakrawala')) records.find(kind)
  expect(records.find('academic/semester', { is_active: true })).toMatchObject([{ id }])
  const letters = records.find('correspondence/surat-keluar')
  const numbered = letters.filter(({ nomor_surat }) => nomor_surat.includes('/ TU /'))
  // An undated letter would be listed here too, since its missing year equals no number's ending.
  expect(numbered.filter((one) => one.nomor_surat.slice(-4) !== one.tanggal_surat?.slice(0, 4))).toEqual([])
  const days = [
    ...records.find('academic/semester').map(({ tanggal_mulai }) => tanggal_mulai),
    ...records.find('academic/siswa').flatMap(({ tanggal_masuk, tanggal_keluar }) => [tanggal_masuk, tanggal_keluar]),
    ...letters.map(({ tanggal_surat }) => tanggal_surat),
  ]
  expect(days.filter((day) => day && day.slice(0, 10) > date)).toEqual([])
})

test('a school that is kept goes on in its semester until somebody begins the next', () => {
  const file = join(mkdtempSync(join(tmpdir(), 'sekolah-')), 'school.db')
  const openOn = (date: string) => {
    vi.setSystemTime(momentOf(date, '10:00'))
    const { records } = openTrial({ file })
    const running = records.find('academic/semester', { is_active: true }).map(({ id }) => id)
    return [
      ...running,
      records.find('kurikulum/jadwal-kbm')[0]!.semester_id,
      records.get('academic/siswa', 'siswa-0001'),
    ]
  }
  const opened = openOn('2026-12-18')
  expect(opened.slice(0, 2)).toEqual(['tp-2026-ganjil', 'tp-2026-ganjil'])
  // Fresh schools would open in `tp-2026-genap` and `tp-2027-ganjil` on these days.
  expect([openOn('2027-01-05'), openOn('2027-07-14')]).toEqual([opened, opened])

  // A file of earlier days does not say when it began.
  new Database(file).exec('drop table begun')
  // Set after the drop, as writing may renew the file's time. 1 March falls in the second semester
  // of 2026, while 2 August would give `tp-2027-ganjil`.
  utimesSync(file, new Date('2027-03-01'), new Date('2027-03-01'))
  expect(openOn('2027-08-02').slice(0, 2)).toEqual(['tp-2026-genap', 'tp-2026-genap'])
})
