/*
 * Checks the rights that `accessOf` grants, with sessions passed through `normalizeKbmSession`
 * first. The table covers teachers and class officers before and after a lesson's end, and the
 * last test covers a device whose clock is wrong.
 */
import { expect, test } from 'vitest'

import { normalizeKbmSession } from '@/attendance/lesson/rules'
import type { SessionUser } from '@/core/session'

import { accessOf } from './rules'

const teacher = { user: { guru_id: 'g' } as SessionUser }
const officer = { user: null, isPetugasSiswa: true, managedKelasIds: ['k'] }
/**
 * An end long gone, so these cases do not depend on the day of the run.
 */
const over = { waktu_selesai: '2020-01-01T08:00:00+07:00' }

// The expected values are `mode`, `canManage` and `canFinish`, in this order.
test.each([
  ['a substitute', { guru_pelaksana_id: 'g' }, teacher, ['GURU', true, true]],
  ['its teacher, past its end', { guru_id: 'g', ...over }, teacher, ['GURU', true, false]],
  ['its teacher, once finished', { guru_id: 'g', status: 'closed' }, teacher, ['GURU', false, false]],
  [
    'its teacher, who enters it later',
    { guru_id: 'g', ...over, created_at: '2020-01-03' },
    teacher,
    ['GURU', true, true],
  ],
  ['its officer', { kelas_id: 'k' }, officer, ['PETUGAS', true, true]],
  ['its officer, past its end', { kelas_id: 'k', ...over }, officer, ['PETUGAS', false, false]],
  ['a foreign officer', { kelas_id: 'x' }, officer, ['MONITORING', false, false]],
])('%s', (_, raw, viewer, expected) => {
  const { mode, canManage, canFinish } = accessOf(normalizeKbmSession({ id: 's', ...raw }), viewer)
  expect([mode, canManage, canFinish]).toEqual(expected)
})

test('an officer whose phone is three hours fast keeps the roll of a running lesson', () => {
  const page = globalThis as { __SERVER_TIME_OFFSET__?: number }
  const waktu_selesai = new Date(Date.now() - 3_600_000).toISOString()
  const mayMark = () => accessOf(normalizeKbmSession({ id: 's', kelas_id: 'k', waktu_selesai }), officer).canManage
  expect(mayMark()).toBe(false)
  // By the phone's clock the lesson ended an hour ago. Taking off three hours puts its end two
  // hours ahead, so the officer may mark again.
  page.__SERVER_TIME_OFFSET__ = 3 * 3_600_000
  expect(mayMark()).toBe(true)
  delete page.__SERVER_TIME_OFFSET__
})
