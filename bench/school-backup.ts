/*
 * Measures moving a whole school: one tenant is filled with generated students and accounts,
 * gathered and packed, then unpacked and restored into a second tenant of the same store. The
 * filling stands outside the returned function, so repeated calls share it, and each call empties
 * the target before it restores.
 */
import { openTrial } from '../school/engine/trial.ts'
import { pack, unpack } from '../school/platform/bundle.ts'
import { gather, restoreInto } from '../school/platform/schoolData.ts'
import type { Benchmark } from './harness/measure.ts'

/** Exports a school of so many students with their accounts, and restores it into another. */
const moving = (students: number) => () => {
  const { store } = openTrial().school
  const from = store.of('kencana')
  const [sample] = store.of('cakrawala').find('academic/siswa')
  for (let n = 0; n < students; n++) {
    from.put('academic/siswa', { ...sample!, id: `s-${n}`, nis: String(n), user_id: `u-${n}` })
    from.put('user', { id: `u-${n}`, email: `${n}@siswa.test`, full_name: `Siswa ${n}` })
  }
  return () => {
    store.empty('pelita')
    const bundle = unpack(pack(gather(store, 'kencana')))
    const { restored_records } = store.transaction(() => restoreInto(store, 'pelita', bundle))
    // Each student brings two records, the student and the account, so 1,300 students must restore
    // 2,600.
    if (restored_records !== students * 2) throw new Error(`${restored_records} records were restored.`)
  }
}

export default {
  title: 'Export and restore of 13,000 students',
  goal: 12,
  against: 'a tenth of them',
  runs: 3,
  ours: moving(13_000),
  reference: moving(1300),
} satisfies Benchmark
