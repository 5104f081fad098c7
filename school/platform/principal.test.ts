/*
 * Checks through the HTTP handlers that documents of different domains agree on who signs for the
 * school. Each test opens its own trial, changes the chart or the school profile, and then reads
 * the answers back. The first covers both sources in turn, the chart and then the profile that
 * overrides it. The second covers the town printed beside the signature.
 */
import { expect, test } from 'vitest'

import { activeYear } from '../academic/periods.ts'
import { openTrial } from '../engine/trial.ts'

test('one principal signs everywhere: the one of the active year, unless the profile names somebody', async () => {
  const { ask, records } = openTrial()
  async function signers() {
    const answers = await Promise.all([
      ask('guru', 'GET', 'sekolah/me'),
      ask('guru', 'GET', 'rapor/pengaturan'),
      ask('', 'GET', 'public/portal/cakrawala/profile'),
      ask('tu', 'GET', 'correspondence/clearance-bast/buku-ekspedisi'),
    ])
    // The four answers name the signer under three pairs of fields. Each is reduced to a [name,
    // number] pair so that one comparison covers them all.
    return answers.map(({ data: { penandatangan: signer, ...data } }) => [
      signer?.nama_kepala_sekolah ?? data.kepsek_nama ?? data.kepala_sekolah,
      signer?.nip_kepala_sekolah ?? data.kepsek_nip ?? data.nip_kepala,
    ])
  }
  const everywhere = (...signer: string[]) => [signer, signer, signer, signer]
  const { nama_guru, nip } = records.get('academic/guru', 'guru-kepsek')!

  const year = activeYear(records)!
  const members = 'academic/struktur-anggota'
  const post = records.find('academic/struktur-organisasi', { kode: 'KEPALA_SEKOLAH' })[0]!
  const now = records.find(members, { struktur_id: post.id })[0]!
  records.remove(members, now.id)
  records.put('academic/tahun-pelajaran', { ...year, id: 'depan', tahun: '2098/2099', is_active: false })
  // The holder for the inactive year is a decoy: picking a holder without regard to the year could
  // return guru-guru.
  records.put(members, { ...now, id: 'a', guru_id: 'guru-guru', tahun_pelajaran_id: 'depan' })
  records.put(members, { ...now, id: 'b', tahun_pelajaran_id: year.id })
  expect(await signers()).toEqual(everywhere(nama_guru, nip!))

  const named = { kepala_sekolah: 'Dra. Sri Mulyani', nip_kepala: '196901011995032001' }
  expect((await ask('admin', 'PUT', 'tenants/cakrawala', named)).status).toBe(200)
  expect(await signers()).toEqual(everywhere(named.kepala_sekolah, named.nip_kepala))
})

test('a school that names no town signs in that of its address', async () => {
  const { ask } = openTrial()
  // With kota empty, the town comes from the address: "Kabupaten Garut 44151" has to lose both its
  // prefix and its postcode.
  await ask('admin', 'PUT', 'tenants/cakrawala', { kota: '', address: 'Jl. Merdeka 1, Kabupaten Garut 44151' })
  const { data } = await ask('tu', 'GET', 'correspondence/clearance-bast/buku-ekspedisi')
  expect(data.penandatangan.kota).toBe('Garut')
})
