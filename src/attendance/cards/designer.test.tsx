/*
 * Checks the card designer from two sides: the pure functions that merge, save and restore
 * designs, and the whole page, driven through the app with answered requests. The page tests share
 * the helpers that open it and switch tabs. Some plant a failing answer just before the action
 * that should meet it, and others change data through the API to see the page follow.
 */
import { screen, waitFor, within } from '@testing-library/react'
import { answerOnce, hearColleagues, openApp, requests } from '@tests/app'
import { choose, fillIn, press, user } from '@tests/screen'
import { expect, test, vi } from 'vitest'

import { dataChanged } from '@/core/cache'
import { siswaApi } from '@/students/api'

import { applyCardPreset, CARD_DESIGN_PRESETS, hslToHex } from './presets'
import {
  buildWorkingCardDesign,
  DEFAULT_CARD_PRINT_LAYOUT,
  DEFAULT_STAFF_CARD_CONFIG,
  DEFAULT_STUDENT_CARD_CONFIG,
  type CardConfig,
} from './rules'
import { recordToSave } from './saving'

const path = '/academic/student-card-config'
const open = () => openApp('/academic/siswa-cards', 'tu@sekolah.test')
/**
 * Looks inside the tabs of the main area only, as words like "Data" or "Siswa" can also stand
 * elsewhere on the page.
 */
const tab = async (name: string) =>
  user.click(await screen.findByText(name, { selector: 'main [role=tab], main [role=tab] *' }))

// One record holds both designs, so saving the staff's must neither fill in nor overwrite the
// students'. With no record before, students still get their default colour; with an older one,
// they keep #dc2626.
test.each<[string, Partial<CardConfig> | null, string]>([
  ['no record', null, DEFAULT_STUDENT_CARD_CONFIG.primary_color],
  ['an older record of the students’ design', { primary_color: '#dc2626' }, '#dc2626'],
])('saving the staff’s card over %s leaves the students’ alone', (_, before, primary_color) => {
  const stored = recordToSave(
    { design: DEFAULT_STAFF_CARD_CONFIG, mode: 'GURU', sheet: DEFAULT_CARD_PRINT_LAYOUT },
    before,
  )
  expect(buildWorkingCardDesign({ stored, mode: 'SISWA' })).toMatchObject({
    primary_color,
    card_title: 'KARTU PELAJAR',
  })
  expect(buildWorkingCardDesign({ stored, mode: 'GURU' })).toMatchObject(DEFAULT_STAFF_CARD_CONFIG)
})

// The title decides who signs. The head of the library stays Rina, while titles that mean the head
// of the school, an acting one included, take the present principal, Bambang.
test.each([
  ['Kepala Perpustakaan', 'Rina'],
  ['Kepala SMK Negeri 7', 'Bambang'],
  ['Plt. Kepala Madrasah', 'Bambang'],
])('the principal of now signs as such, not in place of others: %s', (back_signature_title, back_principal_name) => {
  const stored = { back_signature_title, back_principal_name: 'Rina' }
  const school = { back_principal_name: 'Bambang', school_name: 'SMK 7' }
  const expected = { back_signature_title, back_principal_name, school_name: 'SMK 7' }
  expect(buildWorkingCardDesign({ stored, mode: 'SISWA', school })).toMatchObject(expected)
})

test('a preset comes back with its changed look, but with the rules and the title of now', () => {
  const [one, other] = CARD_DESIGN_PRESETS.slice(-2).map(({ name }) => name) as [string, string]
  const first = { ...applyCardPreset(DEFAULT_STUDENT_CARD_CONFIG, one), primary_color: '#111111' }
  expect(first.card_title).toBe('KARTU PELAJAR')
  const saved = recordToSave({ design: first, mode: 'SISWA', sheet: DEFAULT_CARD_PRINT_LAYOUT }, null)
  // Plays a later state: another preset is active, with its own colour and new rules, on top of
  // what the first save recorded.
  const later = { ...saved, selected_preset: other, primary_color: '#222222', back_rules: 'Baru' }
  // The colour returns from the first preset's saved look, not from the #222222 in use, while the
  // rules stay those in use.
  expect(applyCardPreset(later, one)).toMatchObject({ primary_color: '#111111', back_rules: 'Baru' })
  // By hand: lightness 40 at full saturation gives channels from 0 to 0.8. Hue 210 lies halfway
  // between cyan and blue, so green is 0.4 (102, or 66 in hex) and blue 0.8 (204, or cc).
  expect(hslToHex(210, 100, 40)).toBe('#0066cc')
})

test('each mode keeps its own design, and nothing is saved over a record that was not read', async () => {
  await open()
  await fillIn('Teks Judul Utama Kartu', 'KARTU SISWA')
  await tab('Guru & Staf')
  await fillIn('Teks Judul Utama Kartu', 'KARTU GURU')
  // Planted after the page has loaded, so it meets the fresh read that saving makes before it
  // writes. That read fails, and no PUT may follow.
  answerOnce('get', path, { status: 403, body: { message: 'Tidak terbaca.' } })
  await press('Simpan Desain')
  await screen.findByText('Tidak terbaca.')
  expect(requests('put', path)).toEqual([])

  // The failing answer served once, so the same press now succeeds, with the edits still there.
  await press('Simpan Desain')
  await screen.findByText('Desain kartu disimpan.')
  await tab('Siswa')
  await screen.findByDisplayValue('KARTU SISWA')
  // The button is busy while a save runs; pressing it too early would not send the second PUT.
  await waitFor(() => expect(screen.getByText('Simpan Desain').closest('button')!.ariaBusy).not.toBe('true'))
  await press('Simpan Desain')
  await waitFor(() => expect(requests('put', path)).toHaveLength(2))
  // `layout_presets` is JSON text inside the record. The second save has to carry both designs,
  // not just the students'.
  expect(JSON.parse((requests('put', path)[1]!.body as CardConfig).layout_presets!)).toMatchObject({
    siswa_active_config: { card_title: 'KARTU SISWA' },
    guru_active_config: { card_title: 'KARTU GURU' },
  })
})

test('a chosen card shows what a colleague has corrected since', async () => {
  await open()
  await tab('Data')
  const { id, nama_siswa } = (await siswaApi.list({ status: 'AKTIF', limit: 1 })).rows[0]!
  await screen.findByText(nama_siswa)
  await press('PILIH SEMUA')
  // Set up before the update, so that the change reaches the page as a colleague's would.
  await hearColleagues()
  await siswaApi.update(id, { nama_siswa: 'Aan Baru' })
  await screen.findByText('Aan Baru')
  await tab('Cetak')
  // Limited to the preview of the sheet; the pattern ignores case because a card may set names in
  // capitals.
  const sheet = within(await screen.findByLabelText('Pratinjau lembar pertama'))
  expect(await sheet.findAllByText(/^Aan Baru$/i)).toHaveLength(1)
})

test('a failed upload says so and leaves the button as it was', async () => {
  await open()
  await press('Sisi Belakang')
  await user.click(await screen.findByLabelText('Aktifkan Cetak Dua Sisi'))
  // Only the next upload fails; the button's text must then be back instead of a lasting busy
  // state.
  answerOnce('post', '/upload', { status: 413, body: { message: 'Berkas terlalu besar.' } })
  await user.upload(await screen.findByLabelText('File TTD'), new File(['x'], 'ttd.png', { type: 'image/png' }))
  await screen.findByText('Berkas terlalu besar.')
  expect(screen.queryByText('Pilih TTD')).not.toBeNull()
})

test('people chosen in one class are printed with those of the next', async () => {
  // Counts the elements placed in millimetres within the print overlay, one for each card.
  const cards = () => document.querySelectorAll('#print-card-overlay-portal .absolute[style*=mm]').length
  const printed = vi.spyOn(window, 'print').mockImplementation(() => undefined)
  await open()
  await tab('Data')
  // The counts are running totals: the second class adds one to the person ticked in the first.
  for (const [kelas, count] of [
    ['X AKL 1', 1],
    ['XI PPLG 1', 2],
  ] as const) {
    await choose('Kelas', new RegExp(`^${kelas}`))
    // Ticking has to wait until the rows are those of the chosen class, or the checkbox might
    // still belong to the class before.
    await waitFor(() =>
      expect([...document.querySelectorAll('tbody tr')].every((row) => row.textContent.includes(kelas))).toBe(true),
    )
    await user.click(document.querySelector('tbody [role=checkbox]')!)
    await screen.findByText(`${count} SISWA TERPILIH`)
  }
  await tab('Cetak')
  await press('Cetak Kartu')
  await waitFor(() => expect(printed.mock.calls.length).toBe(1))
  expect(cards()).toBe(2)
})

test('newcomers have their cards before their first day', async () => {
  await open()
  const { nama_siswa } = await siswaApi.detail('siswa-0001')
  // Changed through the API behind the page's back, hence the announcement that follows.
  await siswaApi.update('siswa-0001', { status: 'AKTIF_PPDB' })
  await dataChanged('siswa')
  await tab('Data')
  await choose('Status siswa', 'Siswa Baru')
  await waitFor(() => expect(document.querySelectorAll('tbody tr')).toHaveLength(1))
  // `getByText` throws when nothing matches, so this line is itself the check.
  screen.getByText(nama_siswa, { selector: 'tbody *' })
})
