/*
 * Checks the flat teacher view on small records: names and defaults, duties, the homeroom rule and
 * the NIP. A duty can reach the view by code, assignment, flag or count, so most of the duty cases
 * are about it being listed once and under the right name.
 */
import { expect, test } from 'vitest'

import { cleanNip, formatNip, normalizeTeacherIdentity } from './rules'

// The first case is a string, not a record, and gets the defaults for nobody. An empty record is
// still a record and gets those of a teacher, so status and religion differ between the two.
test.each([
  [
    'nobody',
    'Budi',
    {
      nama: 'Guru',
      namaLengkapGelar: 'Guru',
      initials: 'GR',
      statusKepegawaian: 'Honorer',
      jabatan: 'Tenaga Pendidik',
      agama: '-',
      maxJp: 24,
      tugasTambahanLabel: 'Guru Mata Pelajaran',
    },
  ],
  [
    'an empty record',
    {},
    { nama: '', namaLengkapGelar: 'Guru', statusKepegawaian: 'PNS', jabatan: 'Guru Mata Pelajaran', agama: 'Islam' },
  ],
  [
    'titles around a name',
    { Guru: { nama_guru: 'Budi', gelar_depan: 'Drs.', gelar_belakang: ' M.Pd. ' } },
    { nama: 'Budi', namaLengkapGelar: 'Drs. Budi, M.Pd.' },
  ],
  [
    'a full name as recorded',
    { nama: 'Budi', gelar_depan: 'Drs.', nama_lengkap: 'Budi, S.Kom.' },
    { namaLengkapGelar: 'Budi, S.Kom.' },
  ],
  ['a status for want of another', { status: 'AKTIF' }, { statusKepegawaian: 'AKTIF' }],
  [
    'an address in the nested record',
    { desa: 'Gayam', kota: 'Kediri', Guru: { alamat: 'Jl. Melati 4' } },
    { alamatLengkap: 'Jl. Melati 4', kelurahan: 'Gayam', kabupaten: 'Kediri' },
  ],
])('%s', (_, source, identity) => {
  // Only the fields named in a case are compared; the rest of the view is free to change.
  expect(normalizeTeacherIdentity(source)).toMatchObject(identity)
})

/**
 * The assignment's own position name wins over the label that `KABENG` has in the table of duties.
 */
const bengkel = { id: 'a1', position_code: 'KABENG', position_name: 'Kepala Bengkel', unit: { nama: 'TKR' } }

test.each([
  ['none', { position_codes: ['GURU', 'user'] }, []],
  [
    'a programme head, by code and by assignment',
    { position_codes: ['kaprog'], assignments: [{ kode: 'KAPROG' }], kaprog_jurusan: { nama: 'TKJ' } },
    ['Kaprog — TKJ'],
  ],
  ['a programme head of nothing known', { jabatan: 'Kaprog' }, ['Ketua Program Keahlian (Kaprog)']],
  [
    'a homeroom teacher',
    { positions: [{ code: 'WALI_KELAS' }], wali_kelas_di: { id: 'k1', nama_kelas: 'X 1' } },
    ['Wali Kelas — X 1'],
  ],
  ['a homeroom teacher without a class', { jabatan_list: ['WALIKELAS'] }, ['Wali Kelas']],
  ['an assignment to a unit', { organizational_assignments: [bengkel] }, ['Kepala Bengkel — TKR']],
  ['an unknown code', { positions: ['Pustakawan'] }, ['PUSTAKAWAN']],
  ['three interns, without a position', { active_pkl_count: 3 }, ['Pembimbing PKL (3 Siswa)']],
  ['no interns', { is_pembimbing_pkl: true, active_pkl_count: 0 }, []],
  ['duty by code and by count', { position_codes: ['GURU_PIKET'], active_piket_count: 2 }, ['Guru Piket']],
  ['duty by count', { active_piket_count: 2, active_p5_count: '1' }, ['Guru Piket', 'Fasilitator P5 (1 Projek)']],
])('duties: %s', (_, source, duties) => {
  // The order of the names is checked too, since the label joins them as they stand.
  const { tugasTambahanList, tugasTambahanLabel } = normalizeTeacherIdentity(source)
  expect(tugasTambahanList.map(({ nama }) => nama)).toEqual(duties)
  expect(tugasTambahanLabel).toBe(duties.join(', ') || 'Guru Mata Pelajaran')
})

// The code alone still lists the duty "Wali Kelas", as a case above shows, but the flag needs a
// class as well.
test('a homeroom teacher without a class has no class to lead', () => {
  expect(normalizeTeacherIdentity({ position_codes: ['WALIKELAS'] }).isWaliKelas).toBe(false)
})

// The second column is the bare number, the third its printed form. Without a usable number both
// are empty, so no lone "NIP." is printed.
test.each([
  ['nip.  1985 01', '1985 01', 'NIP. 1985 01'],
  [19850, '19850', 'NIP. 19850'],
  ['Non PNS', '', ''],
  ['999000000000000008', '', ''], // made up until the real one arrives
  ['-', '', ''],
  [null, '', ''],
])('%j as an NIP', (value, clean, shown) => {
  expect([cleanNip(value), formatNip(cleanNip(value))]).toEqual([clean, shown])
})
