import type { Seed, Store } from '../engine/store.ts'
import { issueParentToken } from '../students/parentAccess.ts'

/** A child in the demo homeroom, and one whose parents have been summoned. */
export const demoChildren = (school: Parameters<Seed>[0]) =>
  [
    school.find('academic/siswa', { kelas_id: 'xi-pplg-1' })[2]!.id,
    school.get('bpbk/pemanggilan', 'pemanggilan-2')!.siswa_id,
  ] as const

/** No seed holds their parent's token, or everybody would know it. */
export function admitDemoParent(store: Store, token?: string) {
  const [siswa_id, sibling] = demoChildren(store.of('cakrawala'))
  return issueParentToken(store.of('system'), { school: 'cakrawala', siswa_id, siblings: [sibling] }, token)
}
