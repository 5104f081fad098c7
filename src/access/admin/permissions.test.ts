/*
 * Pins how permission codes are classified, labelled, grouped and searched. The class found for a
 * code is handed on to the label, so each table row checks both steps together.
 */
import { expect, test } from 'vitest'

import {
  classifyPermissionAction,
  formatPermissionLabel,
  groupPermissionCatalog,
  searchPermissions,
} from './permissions'

// Words match in part and only after the second dot: `restore` is CREATE through `store`, while
// `store` as a module counts for nothing.
test.each([
  ['core.users.view.list', 'VIEW', 'List'],
  ['core.users.create', 'CREATE', 'General'],
  ['core.users.view', 'VIEW', 'General'],
  ['academic.semesters.set.active', 'UPDATE', 'Set Active'],
  ['attendance.gate.tap.entry', 'UPDATE', 'Tap Entry'],
  ['cooperative.loans.repay', 'UPDATE', 'Repay'],
  ['cooperative.loans.approve', 'OTHER', 'Approve'],
  ['bk.recyclebin.restore', 'CREATE', 'Restore'],
  ['cooperative.store.products.update', 'UPDATE', 'Products Update'],
  ['cooperative.store.products.view.list', 'VIEW', 'Products View List'],
  ['dashboard.view.guru', 'OTHER', 'Guru'],
  ['hubin.self.pkl_logbook', 'OTHER', 'Pkl Logbook'],
  ['curriculum.view', 'OTHER', 'Melihat kurikulum'],
])('%s is a right to %s, labelled %s', (id, kind, label) => {
  // The description shows up only for `curriculum.view`, which has no third part to make a label
  // from.
  const permission = { id, description: 'Melihat kurikulum' }
  const found = classifyPermissionAction(permission)
  expect([found, formatPermissionLabel(permission, found)]).toEqual([kind, label])
})

test('the catalogue is grouped by module, whether or not the server names it', () => {
  const named = { id: 'view_bpbk', group: 'bp_bk', module: 'general' }
  // `view_bpbk` has no dot, so its title must come from `group` and `module`.
  const catalog = [{ id: 'core.users.view' }, named, { id: 'academic.kelas.view' }, { id: 'core.users.create' }]
  expect(groupPermissionCatalog(catalog).map(({ name, permissions }) => [name, permissions.length])).toEqual([
    ['Academic - Kelas', 1],
    ['Bp bk - General', 1],
    ['Core - Users', 2],
  ])
  expect(searchPermissions(catalog, 'BP_')).toEqual([named])
})
