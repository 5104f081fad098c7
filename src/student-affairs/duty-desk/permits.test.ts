/*
 * Checks how a permit's state and time away are worked out, and how gate times are kept in step
 * with `localStorage`.
 */
import { expect, test } from 'vitest'

import { computePermitStats, getPermitDuration, getPermitState } from './rules'
import { useGateExitStore } from './state'

test.each([
  ['IZIN_KELUAR', 'DISETUJUI', null, 'OUTSIDE'],
  ['IZIN_KELUAR', 'DISETUJUI', '2026-12-26T09:00Z', 'RETURNED'],
  ['PULANG_AWAL', 'DISETUJUI', null, 'OUTSIDE'],
  ['PULANG_AWAL', 'KEMBALI', null, 'EARLY_DISMISSAL'],
  ['IZIN_JURUSAN', 'PENDING', null, 'WAITING'],
] as const)('%s, %s, back at %s', (tipe_izin, status, jam_kembali, state) => {
  const permit = { tipe_izin, status, jam_kembali }
  expect([getPermitState(permit), computePermitStats([permit]).countSedangDiLuar]).toEqual([
    state,
    Number(state === 'OUTSIDE'),
  ])
})

// Minutes are floored before they are compared, so 45.9 is still 45 and a warning, while 46 is
// over the limit. A negative time counts as zero.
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

test('the time at the gate is noted once, follows other tabs, and survives a removed or broken key', () => {
  const key = 'piket_exited_gate_times'
  const hear = (newValue: string | null) => dispatchEvent(new StorageEvent('storage', { key, newValue }))
  hear('{"a":"2026-12-26T09:00Z"}')
  hear(null)
  hear('{')
  // Neither the removed key nor the broken `{` has emptied the store: confirming "a" again keeps
  // its 09:00Z.
  const { confirmGateExit, removeGateExit } = useGateExitStore.getState()
  confirmGateExit('a')
  confirmGateExit('b')
  removeGateExit('b')
  expect(localStorage.getItem(key)).toBe('{"a":"2026-12-26T09:00Z"}')
  // Empties the store again, as another tab would.
  hear('{}')
})
