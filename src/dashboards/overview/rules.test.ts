/*
 * Pins down the dashboard rules: which tabs a user gets, where they arrive, what frame is foretold
 * for them and how a day's change is figured. The cases are tables, so a new role or post is
 * usually one more row.
 */
import { expect, test } from 'vitest'

import type { SessionUser } from '@/core/session'

import { arrivalOf, buildDashboardTabs, computeDayChange, deskFrame } from './rules'

// The last column holds the tab ids in display order, joined by spaces. 'Wakil Kepala Sekolah'
// contains the principal's title and must still not count as one.
test.each([
  ['GURU', { guru_profile: { jabatan: 'Kepala Program Keahlian' } }, 'unified_staff'],
  ['GURU', { guru_profile: { jabatan: 'Wakil Kepala Sekolah' } }, 'unified_staff'],
  ['GURU', { guru_profile: { jabatan: 'Kepala Madrasah' } }, 'kepsek_dashboard'],
  ['GURU', { capabilities: ['dashboard.view.gerbang', 'dashboard.view.petugas'] }, 'gerbang petugas unified_staff'],
  ['ADMIN', { capabilities: ['attendance.gate.tap.entry'] }, 'overview'],
  ['SISWA', { capabilities: ['dashboard.view.petugas', 'attendance.scan'] }, 'siswa'],
  ['TENDIK', {}, 'unified_staff'],
  ['member_koperasi', {}, 'coop_member'],
])('%s with %j gets %s', (name, more, tabs) => {
  const user = { role: { name }, ...more } as SessionUser
  expect(
    buildDashboardTabs(user, name === 'ADMIN')
      .map(({ id }) => id)
      .join(' '),
  ).toBe(tabs)
})

// Both users hold the same gate post, and only the role decides which dashboard comes first.
test.each([
  ['GURU', 'unified_staff'],
  ['GERBANG', 'gerbang'],
])('%s with a post at the gate arrives at %s', (name, arrival) => {
  const user: SessionUser = { id: '1', role: { name }, position_codes: ['GERBANG'] }
  expect(arrivalOf(user, buildDashboardTabs(user, false))).toBe(arrival)
})

// The two booleans are `hasTabs` and `hasMenu`, in that order.
test.each([
  ['SISWA', 'profil', false, true],
  ['GURU', null, true, true],
  ['GURU', 'profil', true, false],
  ['TENDIK', 'ringkasan', true, false],
  ['TENDIK', 'kepegawaian', true, true],
  ['ADMIN', null, false, false],
  ['ORANG_TUA', 'ringkasan', false, false],
])('while %s waits for the tab %s, the frame has what the desk will have', (name, tab, hasTabs, hasMenu) => {
  expect(deskFrame({ id: '1', role: { name } }, name === 'ADMIN', tab)).toEqual({ hasTabs, hasMenu })
})

// The earlier day is the base, so 80 to 100 and back differ: 25 up, 20 down.
test.each([
  [5, 0, 100, true],
  [0, 0, 0, false],
  [80, 100, 20, false],
  [100, 80, 25, true],
])('%d after %d is a change of %d', (today, before, value, isPositive) => {
  expect(computeDayChange(today, before)).toEqual({ value, isPositive })
})
