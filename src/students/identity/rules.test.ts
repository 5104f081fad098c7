/*
 * Pins down the flat student view and the completeness of a profile. The tables feed in the
 * different shapes a student may arrive in and compare only the fields each case is about.
 */
import { expect, test } from 'vitest'

import { calculateProfileCompleteness, normalizeStudentIdentity } from './rules'

// A source that is no record, even a string that looks like a name, gives the placeholder person.
test.each([null, 'Budi', 7])('%j is nobody, and prints without gaps', (source) => {
  expect(normalizeStudentIdentity(source)).toMatchObject({
    nama: 'Siswa',
    initials: 'SW',
    agama: '-',
    alamatLengkap: '-',
    ttlFormatted: '-',
    status: 'AKTIF',
    tingkat: 10,
  })
})

const rpl = { nama: 'Rekayasa Perangkat Lunak', ProgramKeahlian: { nama: 'Pengembangan Gim' } }

// Number('XII') is NaN, so that grade is taken from the class name and becomes 12. A guardian
// named "-" counts as absent, which hides his phone and relation and leaves no_hp as the contact.
// In the last case the address is built from the nested record alone, hence RT 9, while the single
// field rt is found in the outer record first, hence 1.
test.each([
  ['an empty record', {}, { nama: '', alamatLengkap: '', agama: 'Islam', jurusanNama: '-', programKeahlian: '-' }],
  [
    'a grade row that nests the student',
    { Siswa: { nama_siswa: 'Eka', nis: 12, Kelas: { nama_kelas: 'XI RPL 1', tingkat: 11, Jurusan: rpl } } },
    {
      nama: 'Eka',
      nis: 12,
      namaKelas: 'XI RPL 1',
      tingkat: 11,
      tingkatRomawi: 'XI',
      fase: 'F',
      jurusanNama: rpl.nama,
      konsentrasiKeahlian: rpl.nama,
      programKeahlian: 'Pengembangan Gim',
    },
  ],
  [
    'a class given by its name',
    { kelas: 'XII TKJ 2' },
    { namaKelas: 'XII TKJ 2', tingkat: 10, tingkatRomawi: 'X', fase: 'E' },
  ],
  [
    'a grade given in Roman numerals',
    { Kelas: { nama: 'XII TKJ 2', tingkat: 'XII' } },
    { tingkat: 12, tingkatRomawi: 'XII', fase: 'F' },
  ],
  ['a class record without a name', { kelas: { id: 'k1' } }, { kelasId: 'k1', namaKelas: '-' }],
  ['a major without a programme', { jurusan: 'Akuntansi' }, { jurusanNama: 'Akuntansi', programKeahlian: 'Akuntansi' }],
  [
    'occupations as codes and as typed',
    { pekerjaan_ayah: 'wiraswasta', pekerjaan_ibu: ' Sopir angkot ', nama_wali: 'Sri', pekerjaan_wali: ' - ' },
    { pekerjaanAyah: 'Wiraswasta', pekerjaanIbu: 'Sopir angkot', pekerjaanWali: '-' },
  ],
  ['a father without a name', { nama_ayah: ' ', nama_ibu: 'Sri' }, { namaAyah: '-', namaOrtuFormal: 'Sri' }],
  [
    'what is left of a former guardian',
    { nama_wali: '-', no_hp_wali: '081', hubungan_wali: 'PAMAN', no_hp: '082' },
    { noHpWali: '-', hubunganWali: '-', kontakOrtu: '082' },
  ],
  [
    'a guardian',
    { nama_wali: 'Sri', no_hp_wali: '081', hubungan_wali: 'ibu_kandung', no_hp: '082' },
    { hubunganWali: 'Ibu Kandung', kontakOrtu: '081' },
  ],
  [
    'an address in the nested record',
    { rt: '1', Siswa: { alamat: 'Jl. Melati 4', rt: '9' } },
    { alamatLengkap: 'Jl. Melati 4, RT 9', rt: '1' },
  ],
])('%s', (_, source, identity) => {
  expect(normalizeStudentIdentity(source)).toMatchObject(identity)
})

/**
 * Ten filled fields, so each gap costs 10 per cent. Height and weight are 0 on purpose: a zero
 * counts as filled in.
 */
const profile = {
  nik: '3506',
  nisn: '0081',
  tempat_lahir: 'Kediri',
  tanggal_lahir: '2009-05-07',
  no_hp: '081',
  alamat: 'Jl. Melati 4',
  tinggi_badan: 0,
  berat_badan: 0,
  nama_ayah: 'Budi',
  nama_ibu: 'Sri',
}

// A missing record names one general gap, while an empty one lists all ten. Blank text is a gap:
// one of ten missing gives 90.
test.each([
  [null, 0, ['Semua data']],
  [{}, 0, expect.objectContaining({ length: 10 })],
  [{ ...profile, nik: '  ' }, 90, ['NIK (Nomor Induk Kependudukan)']],
  [{ ...profile, tinggi_badan: '' }, 90, ['Tinggi Badan (cm)']],
  [profile, 100, []],
])('the profile %j is %d per cent complete', (record, percent, missingFields) => {
  expect(calculateProfileCompleteness(record)).toEqual({ percent, isComplete: percent === 100, missingFields })
})
