/*
 * Checks the navigation stores together with the scope helpers and the page guide's store that
 * they work beside. The stores are shared by the whole module, so a test sets the state it starts
 * from or puts back what it changed. They are read through `getState`, without rendering a
 * component.
 */
import { expect, test } from 'vitest'

import { isScopeActiveForTab, normalizeSidebarScope } from '@/core/workspaces'
import { useInstruction } from '@/ui/frame/pageState'

import { useMobileSidebarStore, useNavStore } from './state'

// The first row shows that case is ignored. '/attendance/rekap' changes the hub but keeps
// workspace 'X', as its rule names none; '/dashboard' fits no rule and changes neither.
test.each([
  ['/Kurikulum/Jadwal', 'KURIKULUM', 'KURIKULUM_WORKSPACE'],
  ['/attendance/rekap', 'ABSENSI', 'X'],
  ['/academic/assets', 'AKADEMIK', 'AKADEMIK_WORKSPACE'],
  ['/toko/kantin', 'KOPERASI', 'KOPERASI_WORKSPACE'],
  ['/dashboard', 'Y', 'X'],
])('%s belongs to %s', (path, activeHub, activeWorkspaceId) => {
  // Starting values that no rule yields, so a row that expects them proves that nothing was
  // overwritten.
  useNavStore.setState({ activeHub: 'Y', activeWorkspaceId: 'X' })
  useNavStore.getState().detectHubFromPath(path)
  expect(useNavStore.getState()).toMatchObject({ activeHub, activeWorkspaceId })
})

test.each([
  ['BK', 'bpbk'],
  ['BKK', 'bkk'],
  ['Wali Kelas', 'walas'],
  ['KEPEGAWAIAN', 'tu'],
  ['Guru BK', 'portal'],
  ['Kepala TU', 'tu'],
  ['PIKET', 'piket'],
  ['Pembina Ekskul', 'ekskul'],
  ['', ''],
])('the badge %j opens the menu %j', (badge, scope) => {
  expect(normalizeSidebarScope(badge)).toBe(scope)
})

test.each([
  ['bkk', 'hubin', false],
  ['bpbk', 'bk', true],
  ['portal', undefined, true],
  ['kepsek', undefined, false],
  ['piket', 'hubin', true],
])('the menu %s with the tab %s: %s', (scope, tab, isActive) => {
  expect(isScopeActiveForTab(scope, tab)).toBe(isActive)
})

test('a workspace keeps its own menu until the last of its parts has gone', () => {
  const { registerScope, unregisterScope } = useMobileSidebarStore.getState()
  registerScope('bkk')
  registerScope('bkk')
  // The scope was registered twice, and this must take away one entry, not both.
  unregisterScope('bkk')
  expect(useMobileSidebarStore.getState().registeredScopes).toEqual(['bkk'])
  unregisterScope('bkk')
  expect(useMobileSidebarStore.getState().registeredScopes).toEqual([])
})

test('a page’s guide stays the same record until something in it changes', () => {
  const { setInstructionData } = useInstruction.getState()
  const guide = (completed: boolean) => ({ title: 'Mulai', items: [{ text: 'Isi kelas', completed }], tips: [] })
  const first = guide(false)
  setInstructionData(first)
  // Equal content in a new object: `toBe` compares identity, so this fails if the store takes the
  // new record.
  setInstructionData(guide(false))
  expect(useInstruction.getState().instructionData).toBe(first)
  setInstructionData(guide(true))
  expect(useInstruction.getState().instructionData?.items?.[0]?.completed).toBe(true)
  // Empties the shared store again.
  setInstructionData(null)
})
