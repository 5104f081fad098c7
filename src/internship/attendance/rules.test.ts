/*
 * Checks the attendance rules with tables of cases: notes that lead with a reason, the management
 * filters, the distance to the partner, and changes to a day's journal.
 */
import { afterEach, expect, test, vi } from 'vitest'

import { placement } from '@/internship/placements/fixtures'

import { distanceTo, haversineDistanceMeters } from './distance'
import { changeJournal, feedbackEntry } from './journal'
import { composeNote, matchesManagementFilters, type ManagementFilter } from './rules'

// Puts the real clock back even after a failed test, so that the later ones do not run on the
// faked day.
afterEach(() => vi.useRealTimers())

test.each([
  ['KENDALA_GPS', 'lantai 3', 'Instalasi', '[Alasan Presensi: Sinyal GPS Lemah di Gedung - lantai 3] Instalasi'],
  ['LAINNYA', ' ', '', '[Alasan Presensi: Luar Radius]'],
  ['LAINNYA', 'rapat', '', '[Alasan Presensi: rapat]'],
])('the reason %s with "%s" leads the note', (code, detail, typed, note) =>
  expect(composeNote(typed, { code, detail })).toBe(note),
)

/**
 * Restricts nothing; each case below overrides just the fields it is about.
 */
const open: ManagementFilter = {
  scope: 'ALL',
  search: '',
  attendance: 'ALL',
  mitra: 'ALL',
  pembimbing: 'ALL',
  kelas: 'ALL',
}

// The unverified leave lies ahead, so the latest day is the verified one of today and nothing
// needs verification. The last case is listed although neither the class filter nor the bound
// class fits, because a supervisor's own interns are not narrowed by class.
test.each<[Partial<ManagementFilter>, string | undefined, boolean]>([
  [{ attendance: 'ATTENDED_TODAY' }, undefined, true],
  [{ attendance: 'NEEDS_VERIFICATION' }, undefined, false],
  [{ kelas: 'xii' }, 'xi', false],
  [{ scope: 'MY_GUIDANCE', kelas: 'lain' }, 'xi', true],
])(
  'at 06.30 at school, with leave filed ahead, the filter %o of a viewer bound to %s lists the intern: %s',
  (filter, boundClassId, isListed) => {
    // 23:30 UTC on 3 August is 06:30 on the 4th at UTC+7. Were today taken from the UTC date, the
    // day attended would count as still to come.
    vi.useFakeTimers({ now: new Date('2026-08-03T23:30:00Z'), toFake: ['Date'] })
    // Newest first, as latestDay takes the first day that is not ahead.
    const AbsensiPkl = [
      { id: 'izin', tanggal: '2026-08-06T00:00:00.000Z' },
      { id: 'hadir', tanggal: '2026-08-04T00:00:00.000Z', is_verified: true },
    ]
    const row = placement('ani', { pembimbing_id: 'guru', Siswa: { kelas_id: 'xii' }, AbsensiPkl })
    expect(matchesManagementFilters(row, { ...open, ...filter }, { guruId: 'guru', boundClassId })).toBe(isListed)
  },
)

const Mitra = { latitude: -6.95, longitude: 107.63 }

test('a degree of latitude is some 111 km', () => expect(haversineDistanceMeters(0, 0, 1, 0)).toBeCloseTo(111_195, 0))

// The device is 0.001 degrees of latitude from the partner, about 111 m.
test.each([
  ['beyond the usual radius', { Mitra }, 111, false],
  ["within the partner's radius", { Mitra: { ...Mitra, radius: 200 } }, 111, true],
  ["at the placement's own point", { Mitra, lat_override: -6.951, lon_override: 107.63 }, 0, true],
  ['at a flexible location', { Mitra, is_flexible_location: true }, null, false],
])('an intern %s', (_, placement, metres, inRange) => {
  const found = distanceTo(placement, { lat: -6.951, lng: 107.63 })
  // Without the `&&`, Math.round would turn a null distance into 0, the same as standing on the
  // spot.
  expect([found.distance && Math.round(found.distance), found.inRange]).toEqual([metres, inRange])
})

/**
 * Only `noon` has a type, so that a case can show a correction without one leaving it in place.
 */
const [morning, noon] = [
  { time: '08:00', text: 'Rapat' },
  { time: '12:00', text: 'Instalasi', type: 'WORK' },
]

// Each row has the stored text, the change, and the entries expected after it. Where the answer
// was lost, `from` is no longer found but `to` is already there, so nothing is added. With `sent`,
// the stored `noon` is found as an earlier try and replaced, while the try that never arrived is
// passed over.
test.each([
  ['free text becomes the first entry', 'Rapat', { to: noon }, [morning, noon]],
  [
    'a correction keeps place and type',
    JSON.stringify([noon, morning]),
    { from: noon, to: { time: '13:00', text: 'Uji' } },
    [{ time: '13:00', text: 'Uji', type: 'WORK' }, morning],
  ],
  ['one of two equal entries is deleted', JSON.stringify([morning, noon, morning]), { from: morning }, [noon, morning]],
  ['an entry whose answer was lost is not added again', JSON.stringify([noon]), { from: morning, to: noon }, [noon]],
  [
    'nor is one that was changed after that, though another try never arrived',
    JSON.stringify([noon]),
    { from: morning, sent: [noon, { ...noon, text: 'Coba' }], to: { time: '13:00', text: 'Uji' } },
    [{ time: '13:00', text: 'Uji', type: 'WORK' }],
  ],
  [
    'nor a note that is sent again at another minute',
    JSON.stringify([feedbackEntry('Baik', '12.01')]),
    { to: feedbackEntry('Baik ', '12.02') },
    [feedbackEntry('Baik', '12.01')],
  ],
  ['what is gone already takes nothing along', JSON.stringify([noon]), { from: morning }, [noon]],
])('in a journal, %s', (_, stored, change, entries) =>
  expect(JSON.parse(changeJournal(stored, change))).toEqual(entries),
)
