/*
 * Pins down which modules and workspaces a person sees for given rights, roles and positions.
 */
import { expect, test } from 'vitest'

import type { SessionUser } from '@/core/session'

import { getAvailableWorkspaces, isModuleVisible } from './rules'

const user = (role: string, more: Partial<SessionUser> = {}): SessionUser => ({
  id: '1',
  role: { name: role },
  ...more,
})
// The 14 is the whole catalogue, opened by one configuration right. In the last row 'toolman'
// matches despite its lower case, and right and position both lead to the same single module.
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
  // The result follows the order of the definitions, not that of the rights.
  expect(ids(user('GURU', { capabilities: ['bpbk.view'], positions: ['Wali Kelas'] }))).toEqual([
    'WALIKELAS_WORKSPACE',
    'BPBK_WORKSPACE',
  ])
})
