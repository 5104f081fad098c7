/*
 * Checks `roleFlagsOf` on small user records, mostly teachers, each with the one or two fields
 * that a flag depends on. Only the flags named in a row are compared, so a row says nothing about
 * the others.
 */
import { expect, test } from 'vitest'

import { roleFlagsOf } from './roles'
import type { SessionUser } from './session'

const user = (role: string, more: Partial<SessionUser> = {}): SessionUser => ({
  id: '1',
  role: { name: role },
  ...more,
})
/**
 * Refuses every right, so that a flag can come from the record alone.
 */
const none = () => false

// Several rows pair a flag with a near miss: a head who is both Kaprog and Hubin counts only as
// the first, and a count sent as the text "3" is no count.
test.each([
  [{ position_codes: ['Kaprog', 'Hubin'] }, { isKaprog: true, isHubin: false }],
  [{ email: 'hubin@sekolah.test' }, { isHubin: false }],
  [{ is_pembimbing_pkl: true, active_pkl_count: 0 }, { isPembimbingPkl: true }],
  [{ active_pkl_count: '3' }, { isPembimbingPkl: false }],
  [{ position_codes: ['Pembina Dhuha'] }, { isPembinaEskul: true, isPembinaDhuha: false }],
  [{ position_codes: ['KETUA_PEMBINA_TARUNA'] }, { isKetarunaan: true }],
  [{ position_codes: ['TU_SARPRAS'] }, { isTU: true, isSarpras: false }],
  [{ jabatan: 'Plt. Kepala Sekolah' }, { isKepsek: true }],
  [{ jabatan: 'Wakil Kepala Sekolah Bidang Sarana' }, { isKepsek: false }],
  [{ guru_profile: { id: 'g', wali_kelas_di: { id: 'k' } } }, { isWaliKelas: true, walikelasKelasIds: ['k'] }],
  [
    { walikelas_kelas: { id: 'now' }, guru_profile: { id: 'g', wali_kelas_di: { id: 'before' } } },
    { walikelasKelasIds: ['now'] },
  ],
])('%j sets %j', (record, flags) => {
  expect(roleFlagsOf(user('GURU', record), none)).toMatchObject(flags)
})

test('an administrator who may see every dashboard is not the principal, nor anything else, for that', () => {
  const capabilities = ['kepsek', 'walikelas', 'gerbang', 'kurikulum', 'petugas'].map(
    (desk) => `dashboard.view.${desk}`,
  )
  // Here `can` grants everything, so only the check on the user's posts keeps the dashboard flags
  // false.
  const flags = roleFlagsOf(user('ADMIN', { capabilities }), () => true)
  expect(flags).toMatchObject({ isKepsek: false, isWaliKelas: false, isGerbang: false, isKurikulum: false })
  // With the rights refused, the position code alone still makes the principal.
  expect(roleFlagsOf(user('ADMIN', { position_codes: ['KEPALA_SEKOLAH'] }), none).isKepsek).toBe(true)
})
