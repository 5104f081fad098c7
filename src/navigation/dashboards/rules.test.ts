/*
 * Checks who is offered which dashboards and who counts as a teacher. The users are built by hand
 * and pass through the real roleFlagsOf and dashboardFactsOf, with a capability check that refuses
 * everything. What is offered therefore follows from roles, positions and staff records alone.
 */
import { expect, test } from 'vitest'

import { roleFlagsOf } from '@/core/roles'
import type { SessionUser } from '@/core/session'

import { activeDashboardOf, dashboardFactsOf, dashboardsFor, hasDashboard } from './rules'

const user = (role: string, more: Partial<SessionUser> = {}): SessionUser => ({
  id: '1',
  role: { name: role },
  ...more,
})
/**
 * Refuses every capability, so no dashboard is offered through a right.
 */
const none = () => false

/**
 * Runs the same steps as the hook: flags, then facts, then the examiner's status, then the
 * options.
 */
const dashboards = (who: SessionUser, isAdmin = false, isPengujiSidang = false) =>
  dashboardsFor({ ...dashboardFactsOf(who, roleFlagsOf(who, none), isAdmin, none), isPengujiSidang }, none)

test('everybody is offered the dashboards of their duties', () => {
  // Of the 19 dashboards three ignore the administrator's role: internship supervisor, duty
  // teacher and examiner. That leaves 16.
  const admin = dashboards(user('ADMIN'), true)
  expect(admin).toHaveLength(16)
  const principal = dashboards(user('GURU', { position_codes: ['KEPALA_SEKOLAH', 'PIKET', 'TOOLMAN'] }), true, true)
  expect(principal.map(({ code }) => code)).not.toEqual(
    expect.arrayContaining(['KEPSEK', 'PIKET', 'TOOLMAN', 'SIDANG']),
  )
  const office = dashboards(user('STAF', { position_codes: ['TU_KEUANGAN'] }))
  // The card keeps its id, while its short label and badge come from the post in the office.
  expect(office).toMatchObject([{ id: 'dash-tu', shortLabel: 'Keuangan', badge: 'SPP' }])

  // Who sells nothing begins at the cooperative's desk.
  const auditor = dashboards(user('TENDIK', { position_codes: ['PENGAWAS_KOPERASI'] }))
  expect(auditor).toMatchObject([{ id: 'dash-koperasi', targetPath: '/cooperative/dashboard' }])

  // An administrator counts as someone who sells, so the address stays at the till. Without a tab
  // no dashboard is active.
  expect(activeDashboardOf(admin, 'koperasi')?.targetPath).toBe('/cooperative/pos')
  expect(activeDashboardOf(admin, null)).toBeUndefined()
  expect(['dash-walas', 'WALAS', 'binaan', 'sidang'].map((key) => hasDashboard(admin, key))).toEqual([
    true,
    true,
    true,
    false,
  ])
})

test.each([
  ['PENDIDIK', true],
  ['GURU', true],
  ['TENAGA_KEPENDIDIKAN', false],
])('whoever is recorded as %s teaches: %s', (jenis_ptk, teaches) => {
  // The role is GURU in all three cases, so the recorded kind of staff has to outweigh it.
  const who = user('GURU', { guru_profile: { id: 'g', jenis_ptk } })
  expect(dashboardFactsOf(who, roleFlagsOf(who, none), false, none).isPendidik).toBe(teaches)
  // A post in the office takes no lessons away, and gives none.
  const treasurer = { ...who, position_codes: ['TU_KEUANGAN', 'GERBANG'] }
  const facts = dashboardFactsOf(treasurer, roleFlagsOf(treasurer, none), false, none)
  // The gate post makes somebody pure gate staff only if they do not teach, so the two results are
  // opposites.
  expect([facts.teaches, facts.isPureGerbangStaff]).toEqual([teaches, !teaches])
})
