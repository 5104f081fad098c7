/*
 * Checks who is named as signer, with which NIP and under which title, when the profile, the chart
 * and the positions disagree or leave something out. Each case passes only the sources it is
 * about; the others stay undefined.
 */
import { expect, test } from 'vitest'

import { resolvePklSigners } from './resolve'

/**
 * One unit with one member. What is in more comes last, so it can add fields or replace the unit's
 * own.
 */
const unit = (name: string, details = '', more = {}) => [
  { id: 'u', nama: 'Waka Hubin & Staf', members: [{ id: 'm', name, details, updated_at: '' }], ...more },
]

// The profile's name goes before the chart's. The chart's NIP fills a gap only if both name the
// same person, in whatever case: BUDI lends Budi 19700101, Rina does not.
test.each([
  [{ kepala_sekolah: 'Budi', nip_kepala: '196801' }, 'Rina', 'Budi', '196801'],
  [{ kepala_sekolah: 'Budi' }, 'Rina', 'Budi', '-'],
  [{ kepala_sekolah: 'Budi' }, 'BUDI', 'Budi', '19700101'],
  [{}, 'Rina', 'Rina', '19700101'],
])('with the profile %j and %s in the chart, %s signs with the NIP %s', (profile, name, nama, nip) => {
  const tree = { KEPALA_SEKOLAH: unit(name, 'NIP: 1970 0101') }
  expect(resolvePklSigners({ tree, profile }).kepsek).toMatchObject({ nama, nip })
})

test('signers are looked for in the chart, then among the positions', () => {
  // A member called Unknown counts as nobody, which sends the search on to the positions.
  const tree = { HUBIN: unit('Unknown'), KAPROG: unit('Agus', '', { unit_kode: 'TKJ' }) }
  // The code X says nothing, so this position is found by its name.
  const positions = [{ id: 'p', kode: 'X', nama: 'Waka Humas', organizationalAssigns: [{ id: 'a', name: 'Taufik' }] }]
  expect(resolvePklSigners({ tree, positions }, undefined, 'tkj')).toMatchObject({
    kaprog: { nama: 'Agus', isAssigned: true },
    wakasekHubin: { nama: 'Taufik', jabatan: 'Waka Humas' },
    kepsek: { nama: 'Kepala Sekolah', isAssigned: false },
  })
  expect(resolvePklSigners({ tree: { HUBIN: unit('Taufik') } }).wakasekHubin.jabatan).toBe('Waka Hubin')
  // Each major has a post of its own.
  const heads = ['AKL', 'TKJ'].map((unit_name) => ({
    id: unit_name,
    kode: 'KAPROG',
    nama: 'Kaprog',
    organizationalAssigns: [{ id: 'a', unit_name, name: `Ketua ${unit_name}` }],
  }))
  // Both posts have the code KAPROG; the unit_name of the assignment tells them apart.
  expect(resolvePklSigners({ positions: heads }, undefined, 'TKJ').kaprog.nama).toBe('Ketua TKJ')
})

test('nobody signs as a unit, nor for its head', () => {
  const [named] = unit('Taufik')
  // The helper stands first in the list, so the head can win only by is_leader.
  const [helper, head] = [...unit('Eko')[0]!.members, { ...named!.members[0]!, is_leader: true }]
  const led = { HUBIN: [{ ...named!, members: [helper!, head!] }] }
  expect(resolvePklSigners({ tree: led }).wakasekHubin.nama).toBe('Taufik')
  const tree = { HUBIN: [{ ...named!, nama: 'Hubungan Industri & Masyarakat' }] }
  expect(resolvePklSigners({ tree }).wakasekHubin.jabatan).toBe('Wakil Kepala Sekolah Bidang Hubinmas')
})
