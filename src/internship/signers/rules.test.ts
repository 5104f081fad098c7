/*
 * Checks the signers found from small charts, profiles and positions: the principal's NIP, the way
 * from chart to positions, and the title of a unit that is not named after a post.
 */
import { expect, test } from 'vitest'

import { resolvePklSigners } from './rules'

const unit = (name: string, details = '', more = {}) => [
  { id: 'u', nama: 'Waka Hubin & Staf', members: [{ id: 'm', name, details, updated_at: '' }], ...more },
]

// The name in the chart decides whose NIP may be used. Rina has her own or a dash, not Budi's from
// the profile; BUDI is the profile's Budi in capitals and gets 196801.
test.each([
  ['Rina', 'NIP: 1970 0101', '19700101'],
  ['Rina', 'Guru Matematika', '-'],
  ['BUDI', '', '196801'],
])('the principal %s of the chart, with "%s", signs with the NIP %s', (name, details, nip) => {
  const profile = { kepala_sekolah: 'Budi', nip_kepala: '196801' }
  expect(resolvePklSigners({ tree: { KEPALA_SEKOLAH: unit(name, details) }, profile }).kepsek.nip).toBe(nip)
})

test('signers are looked for in the chart, then among the positions', () => {
  // Unknown is no holder, while Agus is found through the unit's code, although "tkj" is asked for
  // in small letters.
  const tree = { HUBIN: unit('Unknown'), KAPROG: unit('Agus', '', { unit_kode: 'TKJ' }) }
  const positions = [{ id: 'p', kode: 'X', nama: 'Waka Humas', organizationalAssigns: [{ id: 'a', name: 'Taufik' }] }]
  expect(resolvePklSigners({ tree, positions }, undefined, 'tkj')).toMatchObject({
    kaprog: { nama: 'Agus', isAssigned: true },
    wakasekHubin: { nama: 'Taufik', jabatan: 'Waka Humas' },
    kepsek: { nama: 'Kepala Sekolah', isAssigned: false },
  })
  expect(resolvePklSigners({ tree: { HUBIN: unit('Taufik') } }).wakasekHubin.jabatan).toBe('Waka Hubin')
})

test('nobody signs as a unit', () => {
  const [named] = unit('Taufik')
  // This name starts with no word for a post, so the full standard title is expected.
  const tree = { HUBIN: [{ ...named!, nama: 'Hubungan Industri & Masyarakat' }] }
  expect(resolvePklSigners({ tree }).wakasekHubin.jabatan).toBe('Wakil Kepala Sekolah Bidang Hubinmas')
})
