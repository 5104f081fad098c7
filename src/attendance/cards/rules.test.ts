/*
 * Checks the card rules from the saved record to the finished front: which source wins in a
 * design, print margins, sizes, what a holder's card says, and that the boxes on the front keep
 * apart. Most checks use toMatchObject, so fields that a case does not list may differ unnoticed.
 */
import { expect, test } from 'vitest'

import { computeCardGeometry, mmToPx } from './geometry'
import { cardHolder } from './holder'
import { layOutFace, type Box } from './layout'
import {
  buildWorkingCardDesign,
  DEFAULT_STAFF_CARD_CONFIG,
  DEFAULT_STUDENT_CARD_CONFIG,
  savedPrintLayout,
  type CardConfig,
} from './rules'

/**
 * Read from the defaults, so a changed sample needs no second edit here.
 */
const sample = DEFAULT_STUDENT_CARD_CONFIG.back_principal_nip
const presets = (designs: object) => ({ layout_presets: JSON.stringify(designs) })
const red = { primary_color: '#dc2626', template: 'vertical', school_name: 'SMK 7', back_rules: 'Untuk siswa' } as const

// In the staff's design the green comes from the filed entry, while `vertical` comes from the
// record's own fields and beats the staff's usual `horizontal`. Without a filed entry the staff
// take over the school's name but not the red. With no record at all, the usual title beats the
// `X` on screen.
test.each<[string, Parameters<typeof buildWorkingCardDesign>[0], Partial<CardConfig>]>([
  ['the students’ own fields', { mode: 'SISWA', stored: red }, { ...red, card_title: 'KARTU PELAJAR' }],
  [
    'only names for a staff without a design',
    { mode: 'GURU', stored: red },
    { ...DEFAULT_STAFF_CARD_CONFIG, school_name: 'SMK 7' },
  ],
  [
    'the staff’s design',
    { mode: 'GURU', stored: { ...red, ...presets({ guru_active_config: { primary_color: '#16a34a' } }) } },
    { primary_color: '#16a34a', template: 'vertical' },
  ],
  ['presets that are no JSON', { mode: 'GURU', stored: { layout_presets: '{' } }, DEFAULT_STAFF_CARD_CONFIG],
  ['fields without a value', { mode: 'SISWA', stored: { template: null! } }, { template: 'vertical' }],
  [
    'the school of now',
    {
      mode: 'SISWA',
      stored: { ...red, back_principal_name: 'Lama', back_principal_nip: sample, header_text: 'YAYASAN' },
      school: { school_name: 'SMK 8', back_principal_name: 'Baru', header_text: 'PEMERINTAH' },
    },
    { school_name: 'SMK 8', back_principal_name: 'Baru', back_principal_nip: sample, header_text: 'YAYASAN' },
  ],
  [
    'no record',
    { mode: 'SISWA', school: { header_text: 'YAYASAN' }, current: { school_name: 'SMK 9', card_title: 'X' } },
    { header_text: 'YAYASAN', subheader_text: 'DINAS PENDIDIKAN', school_name: 'SMK 9', card_title: 'KARTU PELAJAR' },
  ],
])('a design from %s', (_, given, design) => expect(buildWorkingCardDesign(given)).toMatchObject(design))

// Zero is a real margin and must not fall back to 10, as the unset left margin does.
test('a saved margin of nothing stays, an empty paper does not', () => {
  const stored = { print_margin_top: 0, print_paper_size: '' as 'A4', print_auto_center_x: true }
  expect(savedPrintLayout(stored)).toMatchObject({ marginTop: 0, marginLeft: 10, paperSize: 'A4', autoCenterX: true })
})

// A width of zero counts as unset. On the upright card with a round photo, a code of 22 mm comes
// down to 15.
test.each<[Partial<CardConfig>, object]>([
  [{ card_width: 0 }, { widthMm: 85.6, heightMm: 54, qrWidthPx: mmToPx(20) }],
  [
    { template: 'vertical', photo_shape: 'circle', qrcode_width: 22 },
    { widthMm: 54, qrWidthPx: mmToPx(15) },
  ],
])('sizes of %o', (config, sizes) => expect(computeCardGeometry(config)).toMatchObject(sizes))

// Eka's NIS begins with 1111 and is dropped as made up, so the NISN becomes the code. The last NIP
// is expected to count as none: the NUPTK is then printed, but the code falls back to the id,
// because a NUPTK never goes into it.
test.each<[object, object]>([
  [
    { id: 's', nama_siswa: 'Eka', nis: '11110001', nisn: '0098', Kelas: { nama_kelas: 'X AKL 1' } },
    { name: 'Eka', details: ['NISN 0098', 'X AKL 1'], code: '0098' },
  ],
  [
    { id: 'g', nama_guru: 'Budi', gelar_belakang: 'S.Pd.', nip: 'NIP. 1987', jenis_ptk: 'PENDIDIK', foto: 'a.png' },
    { name: 'Budi, S.Pd.', details: ['NIP 1987', 'Guru'], code: '1987', foto: 'a.png' },
  ],
  [
    { id: 'g', nama_guru: 'Budi', nip: '9990001', nuptk: '55', status_kepegawaian: 'HONORER' },
    { details: ['NUPTK 55', 'Honorer'], code: 'g' },
  ],
])('%o on a card', (person, holder) => expect(cardHolder(person)).toMatchObject(holder))

const across = { photo_width: 20, photo_height: 26, photo_y: 170, data_y: 190, qrcode_y: 200 }

test.each<[string, Partial<CardConfig>]>([
  ['students begin with', DEFAULT_STUDENT_CARD_CONFIG],
  ['the staff begin with', DEFAULT_STAFF_CARD_CONFIG],
  ['has the photo at the right', { ...DEFAULT_STAFF_CARD_CONFIG, ...across, photo_x: 490, data_x: 14, qrcode_x: 350 }],
  ['has large pictures', { ...DEFAULT_STAFF_CARD_CONFIG, photo_scale: 2, qrcode_scale: 2 }],
])('nothing covers anything else on the card that %s', (_, config) => {
  const geometry = computeCardGeometry(config)
  const { photo, code, person, footer } = layOutFace(config, geometry)
  // Every design in the table shows both photo and code, which the assertions rely on.
  const boxes = [photo!, code!, person]
  // Strict comparisons let boxes share an edge without counting as covered.
  const isOver = (a: Box, b: Box) =>
    a.left < b.left + b.width && b.left < a.left + a.width && a.top < b.top + b.height && b.top < a.top + a.height
  // Comparing the offending boxes with an empty list makes a failure print their places.
  expect(boxes.filter((box) => boxes.some((other) => other !== box && isOver(box, other)))).toEqual([])
  for (const { left, top, width, height } of boxes) {
    // Keeps the layout from passing by shrinking a box to almost nothing.
    expect(Math.min(width, height)).toBeGreaterThan(mmToPx(12))
    expect(left + width).toBeLessThan(geometry.cardWidthPx)
    expect(top + height).toBeLessThan(geometry.cardHeightPx - footer)
  }
})
