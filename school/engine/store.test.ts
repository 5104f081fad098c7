/*
 * Checks openStore and makeUp by what a reader of the store sees: contents, their order, and what
 * is left after a thrown error, a reopening or a change of date. Tests of a single run use
 * ':memory:'; those about restarts open a second store on the same file while the first is still
 * there. Most start from the same three classes, and move the clock with vi.setSystemTime where
 * the date matters.
 */
import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'

import { afterEach, expect, test, vi } from 'vitest'

import { makeUp, openStore, type Doc } from './store.ts'

const folder = mkdtempSync(join(tmpdir(), 'sekolah-'))
// Without the first step, a date set in one test would carry over into the next. `force` lets the
// removal pass when the folder is already gone.
afterEach(() => {
  vi.useRealTimers()
  rmSync(folder, { recursive: true, force: true })
})

const kelas = 'academic/kelas'
/**
 * Seeds are functions, listed by school and kind. This one gives ids 1 to 3, named 'Kelas 1' to
 * 'Kelas 3'.
 */
const beginnings = makeUp({ a: { [kelas]: [() => ['1', '2', '3'].map((id) => ({ id, nama_kelas: `Kelas ${id}` }))] } })
const names = (store: ReturnType<typeof openStore>) =>
  store
    .of('a')
    .find(kelas)
    .map(({ nama_kelas }) => nama_kelas)

test('a refused transaction leaves no trace, and a school never sees the changes of another', () => {
  // Both stores open with the same seeds, so a change made in place in one would show up in the
  // other.
  const [store, other] = [openStore(':memory:', beginnings), openStore(':memory:', beginnings)]
  const change = () => {
    store.of('a').remove(kelas, '1')
    store.of('a').put(kelas, { id: '4', nama_kelas: 'Kelas 4' })
  }
  const refused = () =>
    store.transaction(() => {
      change()
      throw new Error('Ditolak')
    })
  expect(refused).toThrow('Ditolak')
  expect(names(store)).toEqual(['Kelas 1', 'Kelas 2', 'Kelas 3'])
  // The same change without the error: 1 goes and 4 joins at the end, which shows that the earlier
  // result came from the rollback.
  store.transaction(change)
  expect(names(store)).toEqual(['Kelas 2', 'Kelas 3', 'Kelas 4'])
  expect(names(other)).toEqual(['Kelas 1', 'Kelas 2', 'Kelas 3'])
})

test('changes outlast a restart and the next day', () => {
  const file = join(folder, 'school.db')
  const store = openStore(file, beginnings)
  store.transaction(() => store.of('a').remove(kelas, '1'))
  // Written outside a transaction, and expected in the file all the same.
  store.of('a').put(kelas, { id: '2', nama_kelas: 'Baru' })
  // The second 'c' replaces the first where it stands, so the order is c, a, b: neither sorted by
  // id nor by last change.
  for (const id of ['c', 'a', 'b', 'c']) store.of('a').put(kelas, { id, nama_kelas: `Kelas ${id}` })
  vi.setSystemTime(Date.now() + 24 * 60 * 60 * 1000)
  const expected = ['Baru', 'Kelas 3', 'Kelas c', 'Kelas a', 'Kelas b']
  // Compares the store still open with one opened afresh from the file, both a day later.
  expect([names(store), names(openStore(file, beginnings))]).toEqual([expected, expected])
})

test('a school that goes on keeps what an earlier version has stored elsewhere, and what became of it since', () => {
  const file = join(folder, 'former.db')
  const before = openStore(file, beginnings).of('a')
  // 'lama' is not among the declared kinds, hence the casts.
  for (const id of ['5', '6']) before.put('lama' as never, { id, name: `Kelas ${id}` } as never)
  // Says for each record of the old kind where it belongs now: { id: '5', name: 'Kelas 5' }
  // becomes a class whose nama_kelas is 'Kelas 5'.
  const former = { lama: ({ id, name }: Doc) => ({ kind: 'academic/kelas' as const, doc: { id, nama_kelas: name } }) }
  const renewed = makeUp({ a: { [kelas]: [() => []] } }, [], former)
  const store = openStore(file, renewed)
  expect(names(store)).toEqual(['Kelas 5', 'Kelas 6'])
  // The conversion must not bring 5 back at the next opening, although it was stored under the old
  // kind.
  store.of('a').remove(kelas, '5')
  expect(names(openStore(file, renewed))).toEqual(['Kelas 6'])
})

test('lasting kinds are made up anew until one of them has changed, and then never again', () => {
  // The id is the day on which the seed ran, so reading it tells when the records were made.
  const dated = (name: string) => () => [{ id: new Date().toISOString().slice(0, 10), nama_kelas: name }]
  // The second argument names the lasting kinds, here both.
  const daily = makeUp({ a: { [kelas]: [dated('X')], 'academic/jurusan': [dated('Y')] } }, [kelas, 'academic/jurusan'])
  const file = join(mkdtempSync(join(tmpdir(), 'sekolah-')), 'school.db')
  const store = openStore(file, daily)
  const days = (one: typeof store) =>
    [...one.of('a').find(kelas), ...one.of('a').find('academic/jurusan')].map(({ id }) => id)
  vi.setSystemTime('2026-10-05T05:00:00Z')
  // The store was opened before the clock was set, so the seeds must have run again for this day.
  expect(days(store)).toEqual(['2026-10-05', '2026-10-05'])
  vi.setSystemTime('2026-10-06T05:00:00Z')
  // Only a class is written, yet the other kind has to stay at the 6th as well: the two are kept
  // together, as records may refer to each other across kinds.
  store.of('a').put(kelas, { id: 'baru', nama_kelas: 'Baru' })
  vi.setSystemTime('2026-10-07T05:00:00Z')
  const expected = ['2026-10-06', 'baru', '2026-10-06']
  expect([days(store), days(openStore(file, daily))]).toEqual([expected, expected])
})

test('a school opens with the seeds of its own time of the day', () => {
  // The name holds the hour that the seed saw, which need not be the hour of opening.
  const byHour = makeUp({ a: { [kelas]: [() => [{ id: '1', nama_kelas: `Jam ${new Date().getUTCHours()}` }]] } })
  const openAt = (time: string) => {
    vi.setSystemTime(`2026-10-05T${time}Z`)
    return names(openStore(':memory:', byHour))
  }
  // Openings at 09:55 and 10:05 both give hour 9, though the clock passes the full hour between
  // them; 01:00 gives 1.
  expect(['09:55', '10:05', '01:00'].flatMap(openAt)).toEqual(['Jam 9', 'Jam 9', 'Jam 1'])
})

test('look-ups follow every change, and a failed step takes back only its own', () => {
  const store = openStore(':memory:', beginnings)
  // Taken off the object, so the three must work without it as their `this`.
  const { put, remove, find } = store.of('a')
  const named = (nama_kelas: string) => find(kelas, { nama_kelas }).map(({ id }) => id)
  store.transaction(() => {
    put(kelas, { id: '4', nama_kelas: 'Kelas 1' })
    // Looked up inside the transaction, where its own uncommitted changes must already be found.
    expect(named('Kelas 1')).toEqual(['1', '4'])
    put(kelas, { id: '2', nama_kelas: 'Kelas 1' })
    put(kelas, { id: '1', nama_kelas: 'Kelas 1', tingkat: 10 })
    // Leaves only 2 under 'Kelas 1' and moves 4 to 'Kelas 2', then fails.
    const step = () => {
      remove(kelas, '1')
      put(kelas, { id: '4', nama_kelas: 'Kelas 2' })
      expect([named('Kelas 1'), named('Kelas 2')]).toEqual([['2'], ['4']])
      throw new Error('Ditolak')
    }
    // The error is caught inside the outer transaction, which therefore goes on and keeps its
    // three changes.
    expect(() => store.transaction(step)).toThrow('Ditolak')
  })
  // Record 1 is back and 4 has its former name again. Sorted, because the order after a rollback
  // is not what is checked here.
  expect([named('Kelas 1').sort(), named('Kelas 2')]).toEqual([['1', '2', '4'], []])
  // Null finds records without the field: 2 and 4 match, while 1 has tingkat 10.
  expect(find(kelas, { nama_kelas: 'Kelas 1', tingkat: null })).toHaveLength(2)
})
