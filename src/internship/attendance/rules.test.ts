import { afterEach, expect, test, vi } from 'vitest'

import { placement } from '@/internship/placements/fixtures'

import { composeNote, matchesManagementFilters, type ManagementFilter } from './rules'

afterEach(() => vi.useRealTimers())

test.each([
  ['KENDALA_GPS', 'lantai 3', 'Instalasi', '[Alasan Presensi: Sinyal GPS Lemah di Gedung - lantai 3] Instalasi'],
  ['LAINNYA', ' ', '', '[Alasan Presensi: Luar Radius]'],
  ['LAINNYA', 'rapat', '', '[Alasan Presensi: rapat]'],
])('the reason %s with "%s" leads the note', (code, detail, typed, note) =>
  expect(composeNote(typed, { code, detail })).toBe(note),
)

const open: ManagementFilter = {
  scope: 'ALL',
  search: '',
  attendance: 'ALL',
  mitra: 'ALL',
  pembimbing: 'ALL',
  kelas: 'ALL',
}

test.each<[Partial<ManagementFilter>, string | undefined, boolean]>([
  [{ attendance: 'ATTENDED_TODAY' }, undefined, true],
  [{ attendance: 'NEEDS_VERIFICATION' }, undefined, false],
  [{ kelas: 'xii' }, 'xi', false],
  [{ scope: 'MY_GUIDANCE', kelas: 'lain' }, 'xi', true],
])(
  'at 06.30 at school, with leave filed ahead, the filter %o of a viewer bound to %s lists the intern: %s',
  (filter, boundClassId, isListed) => {
    vi.useFakeTimers({ now: new Date('2026-08-03T23:30:00Z'), toFake: ['Date'] })
    const AbsensiPkl = [
      { id: 'izin', tanggal: '2026-08-06T00:00:00.000Z' },
      { id: 'hadir', tanggal: '2026-08-04T00:00:00.000Z', is_verified: true },
    ]
    const row = placement('ani', { pembimbing_id: 'guru', Siswa: { kelas_id: 'xii' }, AbsensiPkl })
    expect(matchesManagementFilters(row, { ...open, ...filter }, { guruId: 'guru', boundClassId })).toBe(isListed)
  },
)
