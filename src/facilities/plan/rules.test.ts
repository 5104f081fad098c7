/*
 * Checks the rules of the plan without a screen: reading and cleaning stored or imported data,
 * laying out rooms, finding coordinates, choosing plans and floors, and colouring boxes. Plans and
 * boxes are built through `cleanPlan` and `cleanNodes`, so a test names just the fields that
 * matter to it and the defaults supply the rest. The tests of the guides also write to
 * `localStorage`, each under a plan id of its own.
 */
import { expect, test } from 'vitest'

import * as plan from './rules'

/**
 * The cast to a tuple tells TypeScript that the first box exists.
 */
const [box] = plan.cleanNodes([{ id: 'a', x: 0, y: 0, label_utama: 'R.07' }]) as [plan.DenahNode]
const planOf = (id: string, more: Partial<plan.DenahPlan> = {}) => plan.cleanPlan({ id, ...more })
const rooms = (count: number) =>
  Array.from({ length: count }, (_, n) => ({
    slot_ruang: '',
    nama_ruang: `Ruang ${n + 1}`,
    kelas_nama: 'X AKL 1',
    kelas_id: `k${n}`,
  }))

test('guides travel as the last two elements, and a broken carrier gives way to the copy on the device', () => {
  const drawing = plan.drawingOf(planOf('p', { elements: [box] }))
  expect(drawing).toMatchObject({ map: { enabled: true, zoom: 18.5, is_locked: true }, image: { enabled: false } })
  const turned = { ...drawing, map: { ...drawing.map, rotation: 30 } }
  // The nodes passed in already contain both carriers. The result must still hold one of each, or
  // every save would add another pair.
  const elements = plan.elementsOf({ ...turned, nodes: plan.elementsOf(drawing) })
  expect(elements.map(({ id }) => id)).toEqual(['a', plan.MAP_CARRIER, plan.IMAGE_CARRIER])
  expect(plan.drawingOf(planOf('p', { elements }))).toEqual(turned)

  plan.keepGuides('p', turned)
  // A latitude given as text makes the carrier unusable, so the rotation of 30 can come only from
  // the copy that `keepGuides` stored.
  expect(plan.loadMapGuideConfig([{ ...box, id: plan.MAP_CARRIER, catatan: '{"lat":"5"}' }], 'p').rotation).toBe(30)
})

test('a picture that stands in its address is never copied into the storage', () => {
  const keep = (url: string) => {
    plan.keepGuides('q', { nodes: [], map: plan.mapGuideOf(), image: plan.imageGuideOf({ url }) })
    return localStorage.getItem('kelvora_denah_image_q')
  }
  expect(keep('/uploads/denah.png')).toContain('denah.png')
  // The entry written by the call before must be gone as well, or an outdated picture would come
  // back later.
  expect(keep('data:image/png;base64,AAAA')).toBeNull()
})

// In turn: broken JSON, valid JSON of the wrong shape, an empty list, and a list in which no entry
// has two numeric coordinates.
test.each([
  ['{', /^JSON tidak valid: /],
  ['5', /^Format berkas tidak dikenali/],
  ['[]', /^Tidak ditemukan elemen/],
  ['[{"x":"1","y":2},null]', /^Tidak ditemukan elemen/],
])('the file %s is refused', (text, fault) =>
  expect(plan.readConfig(text)).toEqual({ fault: expect.stringMatching(fault) }),
)

test('imported boxes can be drawn and told apart, also from those that are there', () => {
  // Two boxes share an id, the third has none and has a width and a second label of the wrong
  // type, and the last is a carrier that must not become a room.
  const elements = [box, box, { x: 1, y: 2, label_sub: {}, width: 'wide' }, { ...box, id: plan.MAP_CARRIER }]
  const { nodes, map } = plan.readConfig(JSON.stringify({ elements, map_guide_config: { lat: 'x' } })).imported!
  expect(nodes[2]).toEqual({ id: expect.any(String), x: 1, y: 2, width: 100, height: 60, rotation: 0, label_utama: '' })
  expect(map?.lat).toBeTypeOf('number')
  // One box that was there and three imported ones make four different ids. The box already in the
  // plan keeps its own; the imported one with the same id is renamed.
  const ids = plan.mergeNodes([box], nodes).map(({ id }) => id)
  expect(new Set(ids).size).toBe(4)
  expect(ids[1]).toMatch(/^a-import-\d+$/)
})

test('a file is named after its plan, its floor and the day in UTC', () => {
  // An hour before midnight in UTC it is already the 15th further east, so a name built from local
  // time would fail there.
  const name = plan.configFileName(
    { nama_denah: 'Denah Lantai 2 / Gedung B!', lantai: -1 },
    new Date('2026-07-14T23:00Z'),
  )
  expect(name).toBe('kelvora_denah_denah_lantai_2_gedung_b_lt-1_20260714.json')
})

test('thirteen rooms stand in three rows around a corridor, each with the grade of its class', () => {
  const nodes = plan.buildDenahLayout(rooms(13))
  // The set keeps the order of first appearance: rows at 60, 200 and 280, then the corridor at
  // 140, which is added last although it lies between the first two rows.
  expect([...new Set(nodes.map(({ y }) => y))]).toEqual([60, 200, 280, 140])
  expect(nodes[11]).toMatchObject({ label_utama: 'R.12', x: 660, tingkat: 10 })
  expect(nodes.at(-1)).toMatchObject({ width: 700 })
})

test('the sample floor has its boxes, and no invented class', () => {
  const nodes = plan.buildDenahLayout([])
  expect(nodes).toHaveLength(22)
  // The sample's first sixteen boxes must carry neither a second label nor a class, so that no
  // real class seems to be placed.
  expect(nodes.slice(0, 16).filter(({ label_sub, kelas_id }) => label_sub || kelas_id)).toEqual([])
})

// Minutes are sixtieths: 7°15' south is -(7 + 15/60) = -7.25. A paste may have words around the
// numbers, while a search with words stays a search. In the last row the latitude 95 is beyond 90,
// and the later pair must not be taken in its place.
test.each([
  ['https://peta.test/@-7.25,112.75,17z', true, true],
  ['https://peta.test/?q=-7.25,112.75', true, true],
  ['-7.25 112.75', true, true],
  [`7°15'0"S 112°45'0.0"e`, true, true],
  ['Sekolah di -7.25, 112.75', true, false],
  ['100, 200', false, false],
  ['@95,10 and 5,6', false, false],
])('%s names the place when pasted: %s, when searched: %s', (text, pasted, searched) => {
  const place = { lat: -7.25, lng: 112.75 }
  expect([plan.parseCoordinates(text), plan.coordinatesSearchedFor(text)]).toEqual([
    pasted ? place : null,
    searched ? place : null,
  ])
})

// `7, 11045` looks like a pair of numbers, but here it is a house number and a postcode.
test('a street address is searched for', () => expect(plan.coordinatesSearchedFor('Jl. Melati 7, 11045')).toBeNull())

// Each corner, measured from the centre, is turned into the map's own axes and must lie within its
// enlarged half sizes of 1200 and 800. At 90° the corner's 1200 falls on the side of 800, so the
// enlargement has to be at least 1.5. The other two corners mirror these, and 0.01 allows for
// rounding.
test.each([0, 20, 45, 90, -135])('a map turned by %i° covers every corner of its area', (degrees) => {
  const enlargement = plan.mapEnlargement(2400, 1600, degrees)
  const [cos, sin] = [Math.cos((degrees * Math.PI) / 180), Math.sin((degrees * Math.PI) / 180)]
  for (const y of [800, -800]) {
    expect(Math.abs(1200 * cos + y * sin)).toBeLessThanOrEqual(1200 * enlargement + 0.01)
    expect(Math.abs(y * cos - 1200 * sin)).toBeLessThanOrEqual(800 * enlargement + 0.01)
  }
})

// An id beats the type asked for, and a type beats the hint that a room or an event gives. A room
// code alone leads to the exam plan.
test.each([
  [{}, 'master'],
  [{ highlightRoomCode: 'R.01' }, 'exam'],
  [{ tipe: 'MASTER_SARPRAS', eventName: 'PAS' }, 'master'],
  [{ tipe: 'MASTER_SARPRAS', denahId: 'exam' }, 'exam'],
] as const)('a caller with %j gets the %s plan', (wish, id) => {
  expect(plan.choosePlan([planOf('exam', { tipe: 'EVENT_UJIAN' }), planOf('master')], wish)?.id).toBe(id)
})

// Both plans fit the type, so without a look at the boxes the first would win.
test('of two exam plans, the one with the own room is shown', () => {
  const plans = [planOf('first', { tipe: 'EVENT_UJIAN' }), planOf('second', { tipe: 'EVENT_UJIAN', elements: [box] })]
  expect(plan.choosePlan(plans, { tipe: 'EVENT_UJIAN', highlightRoomCode: 'R.07' })?.id).toBe('second')
})

// Five plans become three floors, one plan for each. On 1F the plan of building B wins over those
// that name no building; the other floors fall back to such plans.
test('floors run from the top down, with the plans of this building first', () => {
  const plans = [
    planOf('a', { lantai: -1 }),
    planOf('b'),
    planOf('c', { gedung: 'B' }),
    planOf('d', { lantai: 0 }),
    planOf('e'),
  ]
  expect(plan.floorsOf(plans, 'B').map(({ id, lantai }) => `${id} ${plan.floorName(lantai)}`)).toEqual([
    'c 1F',
    'd GF',
    'a B1',
  ])
})

// Spelling and leading zeros do not matter, but the whole number does: 17 ends in 7 and is still
// another room. A code without letters or digits finds nothing.
test.each([
  ['r 7', true],
  ['Ruang 07', true],
  ['R.17', false],
  ['-', false],
])('"%s" names R.07: %s', (code, isFound) => expect(!!plan.findRoom([box], code)).toBe(isFound))

// The short `#0af` stands for `#00aaff`, which is 0, 170, 255. A colour given by name cannot take
// the opacity and passes unchanged.
test.each([
  [{ kategori_ruang: 'KORIDOR' }, 0.5, 'rgba(100, 116, 139, 0.35)'],
  [{ kategori_ruang: 'GUDANG' }, 0.2, 'rgba(255, 255, 255, 0.45)'],
  [{ kategori_ruang: 'LAB', label_sub: 'Lab 10' }, undefined, '#ecfeff'],
  [{ tingkat: 12 }, undefined, '#fffbeb'],
  [{ warna_bg: '#0af' }, 0.5, 'rgba(0, 170, 255, 0.5)'],
  [{ warna_bg: 'teal' }, 0.5, 'teal'],
])('%j at the opacity %s is filled with %s', (node, alpha, fill) => {
  expect(plan.coloursOf({ ...box, ...node }, 'paper', alpha).fill).toBe(fill)
})

// With an opacity given, the fill is the same as on paper, as the last value shows.
test('in the dark a room is dark, but colours of its own and a view of the map stay', () => {
  const fill = (node: object, alpha?: number) => plan.coloursOf({ ...box, ...node }, 'dark', alpha).fill
  expect([fill({}), fill({ warna_bg: '#ffffff' }), fill({ kategori_ruang: 'GUDANG' }, 0.2)]).toEqual([
    '#0f172a',
    '#ffffff',
    'rgba(255, 255, 255, 0.45)',
  ])
})
