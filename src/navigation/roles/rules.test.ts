/*
 * Checks the role rules from the user's record to what is offered: flags, dashboards, modules and
 * workspaces. The users are built in memory and rights are denied throughout, so what passes comes
 * from positions, profile or role unless a case lists capabilities.
 */
import { expect, test } from 'vitest'

import type { SessionUser } from '@/core/session'

import {
  activeDashboardOf,
  dashboardFactsOf,
  dashboardsFor,
  getAvailableWorkspaces,
  hasDashboard,
  isModuleVisible,
  roleFlagsOf,
} from './rules'

/**
 * `more` is spread last, so a case can replace even the id or the role.
 */
const user = (role: string, more: Partial<SessionUser> = {}): SessionUser => ({
  id: '1',
  role: { name: role },
  ...more,
})
/**
 * Stands in for `can` and refuses every right.
 */
const none = () => false

// The first row shows that kaprog rules out hubin, the second that an e-mail address grants
// nothing, the fourth that a count given as text is ignored.
test.each([
  [{ position_codes: ['Kaprog', 'Hubin'] }, { isKaprog: true, isHubin: false }],
  [{ email: 'hubin@sekolah.test' }, { isHubin: false }],
  [{ is_pembimbing_pkl: true, active_pkl_count: 0 }, { isPembimbingPkl: true }],
  [{ active_pkl_count: '3' }, { isPembimbingPkl: false }],
  [{ position_codes: ['Pembina Dhuha'] }, { isPembinaEskul: true, isPembinaDhuha: false }],
  [{ position_codes: ['TU_SARPRAS'] }, { isTU: true, isSarpras: false }],
  [{ guru_profile: { id: 'g', wali_kelas_di: { id: 'k' } } }, { isWaliKelas: true, walikelasKelasIds: ['k'] }],
])('%j sets %j', (record, flags) => {
  expect(roleFlagsOf(user('GURU', record), none)).toMatchObject(flags)
})

/**
 * Runs the same chain as the application: flags, then facts, then the list.
 */
const dashboards = (who: SessionUser, isAdmin = false, isPengujiSidang = false) =>
  dashboardsFor({ ...dashboardFactsOf(who, roleFlagsOf(who, none), isAdmin, none), isPengujiSidang }, none)

test('everybody is offered the dashboards of their duties', () => {
  const admin = dashboards(user('ADMIN'), true)
  // Nineteen dashboards less three that need a duty of their own: PKL supervisor, piket and
  // sidang.
  expect(admin).toHaveLength(16)
  const principal = dashboards(user('GURU', { position_codes: ['KEPALA_SEKOLAH', 'PIKET', 'TOOLMAN'] }), true, true)
  expect(principal.map(({ code }) => code)).not.toEqual(
    expect.arrayContaining(['KEPSEK', 'PIKET', 'TOOLMAN', 'SIDANG']),
  )
  const office = dashboards(user('STAF', { position_codes: ['TU_KEUANGAN'] }))
  // Matching an array also fixes its length, so no second dashboard may appear.
  expect(office).toMatchObject([{ id: 'dash-tu', shortLabel: 'Keuangan', badge: 'SPP' }])

  expect(activeDashboardOf(admin, 'koperasi')?.id).toBe('dash-koperasi')
  expect(activeDashboardOf(admin, null)).toBeUndefined()
  expect(['dash-walas', 'WALAS', 'binaan', 'sidang'].map((key) => hasDashboard(admin, key))).toEqual([
    true,
    true,
    true,
    false,
  ])
})

test.each([
  [['core.system.config.view'], 'GURU', [], 14],
  [['cooperative.pos.access'], 'ANGGOTA_KOPERASI_EXTERNAL', [], 1],
  [[], '', [], 0],
  [['sarpras.loans.manage.all'], '', ['toolman'], 1],
])('%j as %s with %j sees %i modules', (capabilities, role, positions, count) => {
  expect(isModuleVisible(capabilities, role, positions)).toHaveLength(count)
})

test('workspaces open by right or position, and limit no administrator', () => {
  const ids = (who: SessionUser) => getAvailableWorkspaces(who).map(({ id }) => id)
  expect(ids(user('ADMIN', { position_codes: ['KURIKULUM'] }))).toEqual([])
  expect(ids(user('SISWA'))).toEqual(['STUDENT_WORKSPACE'])
  // The result follows the order of the definitions, not that of the user's rights.
  expect(ids(user('GURU', { capabilities: ['bpbk.view'], positions: ['Wali Kelas'] }))).toEqual([
    'WALIKELAS_WORKSPACE',
    'BPBK_WORKSPACE',
  ])
})
