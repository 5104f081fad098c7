import { afterEach, expect, test } from 'vitest'

import { formatClockWithZone } from '@/core/time'
import { distanceTo, haversineDistanceMeters } from '@/internship/attendance/distance'
import { changeJournal, readJournal } from '@/internship/attendance/journal'
import { readVisits, formatMitraName } from '@/internship/placements/rules'
import { resolvePklSigners } from '@/internship/signers/rules'

import { formatMoment, getDriveThumbnailUrl, resolvePhotoUrl } from './rules'

afterEach(() => localStorage.removeItem('active_timezone'))

const Mitra = { latitude: -6.95, longitude: 107.63 }

test('a degree of latitude is some 111 km', () => expect(haversineDistanceMeters(0, 0, 1, 0)).toBeCloseTo(111_195, 0))

test.each([
  ['beyond the usual radius', { Mitra }, 111, false],
  ["within the partner's radius", { Mitra: { ...Mitra, radius: 200 } }, 111, true],
  ["at the placement's own point", { Mitra, lat_override: -6.951, lon_override: 107.63 }, 0, true],
  ['at a flexible location', { Mitra, is_flexible_location: true }, null, false],
])('an intern %s', (_, placement, metres, inRange) => {
  const found = distanceTo(placement, { lat: -6.951, lng: 107.63 })
  expect([found.distance && Math.round(found.distance), found.inRange]).toEqual([metres, inRange])
})

test.each([
  ['https://drive.google.com/open?id=a-1', /^https:.*\/d\/a-1=s300$/],
  ['https://drive.google.com/file/d/a-1/view', /^https:.*\/d\/a-1=s300$/],
  ['/kelvora-storage/file/d/a-1/view', /kelvora-storage\/d\/a-1=s300$/],
  ['https://drive.google.com/file/d/1_gdrive_x/view', /placeholder/],
])('%s has a thumbnail', (link, thumbnail) => expect(getDriveThumbnailUrl(link)).toMatch(thumbnail))

test.each(['javascript:alert(1)//file/d/x', 'data:text/html,<script>', '/kelvora-storage/../api/users'])(
  '%s is not opened',
  (link) => {
    expect([resolvePhotoUrl(link), getDriveThumbnailUrl(link)]).toEqual(['', undefined])
  },
)

const [morning, noon] = [
  { time: '08:00', text: 'Rapat' },
  { time: '12:00', text: 'Instalasi', type: 'WORK' },
]

test.each([
  ['free text becomes the first entry', 'Rapat', { to: noon }, [morning, noon]],
  [
    'a correction keeps place and type',
    JSON.stringify([noon, morning]),
    { from: noon, to: { time: '13:00', text: 'Uji' } },
    [{ time: '13:00', text: 'Uji', type: 'WORK' }, morning],
  ],
  ['one of two equal entries is deleted', JSON.stringify([morning, noon, morning]), { from: morning }, [noon, morning]],
  ['what is gone already takes nothing along', JSON.stringify([noon]), { from: morning }, [noon]],
])('in a journal, %s', (_, stored, change, entries) =>
  expect(JSON.parse(changeJournal(stored, change))).toEqual(entries),
)

test('damaged journals and visits give only what can be shown', () => {
  expect(readJournal('[null,7,{"text":{"a":1},"image_url":3}]')).toEqual([{ time: '', text: '' }])
  expect(readVisits('[null,{"id":4,"catatan":{},"tanggal":5}]')).toEqual([{}, { id: 4 }])
})

test("times follow the school's clock", () => {
  localStorage.setItem('active_timezone', 'Asia/Jayapura')
  expect(['07:30 WIB', '2026-01-04T23:30:00Z', 'WIB'].map(formatClockWithZone)).toEqual(['07:30 WIT', '08:30 WIT', '-'])
  expect(formatMoment('2026-01-04T23:30:00Z')).toBe('5 Januari 2026, 08:30')
})

test("a partner's legal form stays in capitals", () => {
  expect(['PT. ABC JAYA', 'SMKS 2', 'cv sinar-terang'].map(formatMitraName)).toEqual([
    'PT. Abc Jaya',
    'Smks 2',
    'CV Sinar-Terang',
  ])
})

const unit = (name: string, details = '', more = {}) => [
  { id: 'u', nama: 'Waka Hubin & Staf', members: [{ id: 'm', name, details, updated_at: '' }], ...more },
]

test.each([
  ['Rina', 'NIP: 1970 0101', '19700101'],
  ['Rina', 'Guru Matematika', '-'],
  ['BUDI', '', '196801'],
])('the principal %s of the chart, with "%s", signs with the NIP %s', (name, details, nip) => {
  const profile = { kepala_sekolah: 'Budi', nip_kepala: '196801' }
  expect(resolvePklSigners({ tree: { KEPALA_SEKOLAH: unit(name, details) }, profile }).kepsek.nip).toBe(nip)
})

test('signers are looked for in the chart, then among the positions', () => {
  const tree = { HUBIN: unit('Unknown'), KAPROG: unit('Agus', '', { unit_kode: 'TKJ' }) }
  const positions = [{ id: 'p', kode: 'X', nama: 'Waka Humas', organizationalAssigns: [{ id: 'a', name: 'Taufik' }] }]
  expect(resolvePklSigners({ tree, positions }, undefined, 'tkj')).toMatchObject({
    kaprog: { nama: 'Agus', isAssigned: true },
    wakasekHubin: { nama: 'Taufik', jabatan: 'Waka Humas' },
    kepsek: { nama: 'Kepala Sekolah', isAssigned: false },
  })
  expect(resolvePklSigners({ tree: { HUBIN: unit('Taufik') } }).wakasekHubin.jabatan).toBe('Waka Hubin')
})
