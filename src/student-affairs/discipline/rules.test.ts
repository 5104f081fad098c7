/*
 * Checks the permit rules with tables of cases and the gate store with simulated storage events.
 * The steps of the store test build on one another, so their order matters.
 */
import { expect, test } from 'vitest'

import { computePermitStats, getPermitDuration, getPermitGateState, getPermitTrackingStatus } from './rules'
import { useGateExitStore } from './state'

test.each([
  ['IZIN_KELUAR', 'DISETUJUI', null, false, 'PENDING_GATE', 'PRINTED'],
  ['IZIN_KELUAR', 'DISETUJUI', null, true, 'OUTSIDE', 'OUTSIDE'],
  ['IZIN_KELUAR', 'DISETUJUI', '2026-12-26T09:00Z', true, 'RETURNED', 'RETURNED'],
  ['PULANG_AWAL', 'DISETUJUI', null, true, 'PENDING_GATE', 'OUTSIDE'],
  ['PULANG_AWAL', 'KEMBALI', null, false, 'EARLY_DISMISSAL', 'EARLY_DISMISSAL'],
  ['IZIN_JURUSAN', 'PENDING', null, false, 'PENDING_GATE', 'PENDING_UTAMA'],
  ['IZIN_JURUSAN', 'PENDING', null, true, 'OUTSIDE', 'OUTSIDE'],
] as const)('%s, %s, back at %s, let out: %s', (tipe_izin, status, jam_kembali, isOut, gate, tracking) => {
  const permit = { id: 'a', tipe_izin, status, jam_kembali }
  const exited = isOut ? ['a'] : []
  expect([getPermitGateState(permit, exited), getPermitTrackingStatus(permit, exited).code]).toEqual([gate, tracking])
  // The count follows the gate state, not the tracking code: the `PULANG_AWAL` case that is
  // tracked as `OUTSIDE` counts 0.
  expect(computePermitStats([permit], exited).countSedangDiLuar).toBe(Number(gate === 'OUTSIDE'))
})

// Minutes are cut, not rounded: 45.9 shows `45m` and is still a `WARNING`, while 46 is an
// `OVERSTAY`.
test.each([
  [-3, 'Baru saja', 'NORMAL'],
  [39, '39m', 'NORMAL'],
  [40, '40m', 'WARNING'],
  [45.9, '45m', 'WARNING'],
  [46, '46m', 'OVERSTAY'],
  [65, '1j 5m', 'OVERSTAY'],
])('away for %d minutes', (minutes, text, level) => {
  const left = '2026-12-26T02:00:00Z'
  expect(getPermitDuration(left, Date.parse(left) + minutes * 60_000)).toMatchObject({ text, level })
})

test('gate marks are stored once, follow other tabs, and survive a removed or broken key', () => {
  const key = 'piket_exited_gate_ids'
  const hear = (newValue: string | null) => dispatchEvent(new StorageEvent('storage', { key, newValue }))
  hear('["a"]')
  // Neither a removed key nor broken JSON may clear the marks, so `a` is still there when `b` is
  // added.
  hear(null)
  hear('{')
  useGateExitStore.getState().confirmGateExit('b')
  useGateExitStore.getState().confirmGateExit('b')
  expect(localStorage.getItem(key)).toBe('["a","b"]')
  // The store outlives the test, so an empty list from "another tab" resets it.
  hear('[]')
})
