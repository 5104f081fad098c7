/*
 * Tests scope and position order directly on the rules, and the merging of edits through the
 * running app. The last test plays two people: one edits on the screen, while the other's change
 * goes straight through the API.
 */
import { screen, within } from '@testing-library/react'
import { requests, signIn, visit } from '@tests/app'
import { press, user } from '@tests/screen'
import { expect, test } from 'vitest'

import { jadwalApi } from '@/schedule/api'

import { isInPolicyScope, sortPositions } from './rules'

// An unknown scope such as LAIN hides nothing, and PEMBIASAAN includes what KETARUNAAN and DHUHA
// show separately.
test.each([
  ['KETARUNAAN', ['Upacara']],
  ['DHUHA', ['Salat Dhuha']],
  ['ESKUL', ['Baris Pramuka']],
  ['PEMBIASAAN', ['Upacara', 'Salat Dhuha']],
  ['LAIN', ['Upacara', 'Salat Dhuha', 'Baris Pramuka']],
])('the scope %s shows %j', (scope, names) => {
  // `eskul` is in lower case on purpose: the scope ESKUL has to find it all the same. As
  // `is_dhuha` is false throughout, Salat Dhuha must be recognised by its name.
  const kinds = { Upacara: 'PEMBIASAAN', 'Salat Dhuha': 'PEMBIASAAN', 'Baris Pramuka': 'eskul' }
  const shown = Object.entries(kinds).filter(([nama, jenis_kegiatan]) =>
    isInPolicyScope({ nama, jenis_kegiatan, is_dhuha: false }, scope),
  )
  expect(shown.map(([nama]) => nama)).toEqual(names)
})

test('positions stand by rank, unknown ones last and by name', () => {
  // Z stands before A, so only sorting by name can put them right, and the lower-case code must
  // still get its rank.
  const positions = ['Z', 'WALIKELAS', 'A', 'kepala_sekolah'].map((code) => ({ id: code, code, name: code }))
  expect(sortPositions(positions).map(({ id }) => id)).toEqual(['kepala_sekolah', 'WALIKELAS', 'A', 'Z'])
})

test('a rule is saved over what a colleague has made of it since it was read', async () => {
  await signIn('kesiswaan@sekolah.test')
  visit('/dashboard?tab=dhuha&subtab=aturan_presensi')
  await press('Aturan Presensi Guru')
  const card = within(await screen.findByRole('region', { name: 'Pembiasaan Dhuha' }))
  await card.findByText(/^Rab 10.00 – 10.15$/)
  await user.click(card.getByLabelText('Guru wajib tap di terminal kegiatan'))
  await user.click(card.getByText('Wali Kelas'))
  const theirs = {
    wajib_tap_terminal_guru: true,
    wajib_guru_beririsan: true,
    wajib_position_ids: ['BPBK'],
    jadwal_kegiatan_ids: ['dhuha'],
  }
  // Has to come after the edits and before saving; any earlier, the card could simply have loaded
  // these values.
  await jadwalApi.updateJadwalKegiatanPolicy('pembiasaan-dhuha', theirs)
  await press('Simpan Aturan')
  await screen.findByText('Aturan "Pembiasaan Dhuha" disimpan')
  // The switch changed on screen wins with false, the untouched one keeps the colleague's true,
  // and WALIKELAS joins BPBK instead of replacing it.
  expect(requests('put').at(-1)!.body).toEqual({
    ...theirs,
    wajib_tap_terminal_guru: false,
    wajib_position_ids: ['BPBK', 'WALIKELAS'],
  })
})
