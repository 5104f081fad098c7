import { TEMPORARY_NIS, TEMPORARY_NISN } from '../../src/students/status.ts'
import { Refusal } from '../engine/action.ts'
import { isSameName } from '../engine/resource.ts'
import type { Sheet } from '../engine/sheet.ts'
import type { Records } from '../engine/store.ts'
import { genderCode, tidyNumber, wholePhone } from '../teachers/personal.ts'

/** A spreadsheet that keeps them as numbers has dropped the zeros in front. Where one is left, none is missing. */
export function wholeNisn(typed: string) {
  const number = tidyNumber(typed)
  return /^[1-9]\d{0,8}$/.test(number) ? number.padStart(10, '0') : number
}

/** A school's own numbers may begin with zeros, too. How many it writes, only those that it has given tell. */
function wholeNis(typed: string, records: Records) {
  const nis = tidyNumber(typed)
  if (!/^[1-9]\d*$/.test(nis) || records.find('academic/siswa', { nis }).length) return nis
  const known = records.find('academic/siswa').flatMap((siswa) => siswa.nis ?? [])
  const [whole = nis, another] = known.filter((one) => one.startsWith('0') && one.replace(/^0+/, '') === nis)
  return another ? nis : whole
}

/** Whoever has a classmate's number by mistake does not get the name with it. */
function refuseOthersName(records: Records, name: string, number: { nisn: string } | { nis: string }) {
  const [holder] = records.find('academic/siswa', number)
  if (!holder?.kelas_id || isSameName(holder.nama_siswa, name)) return
  const classmates = records.find('academic/siswa', { kelas_id: holder.kelas_id })
  if (classmates.some(({ nama_siswa }) => isSameName(nama_siswa, name)))
    throw new Refusal(409, `Nomor ini tercatat pada ${holder.nama_siswa}. Perbaiki nomornya di Data Siswa.`)
}

/** The register's import, which also takes its export. */
export const studentSheet: Sheet<'academic/siswa'> = {
  columns: {
    nama_siswa: 'Nama Lengkap',
    nis: 'NIS',
    nisn: 'NISN',
    jenis_kelamin: 'JK',
    kelas: 'Kelas',
    nik: 'NIK',
    tempat_lahir: 'Tempat Lahir',
    tanggal_lahir: 'Tanggal Lahir',
    alamat: 'Alamat Lengkap',
    no_hp: 'No HP Siswa',
    sekolah_asal: 'Sekolah Asal',
    nama_ayah: 'Nama Ayah',
    nama_ibu: 'Nama Ibu',
    no_hp_ortu: 'No HP Orang Tua',
    tanggal_masuk: 'Tanggal Masuk',
  },
  exported: {
    No: null,
    'Tinggi (cm)': null,
    'Berat (kg)': null,
    'Nama Wali': 'nama_wali',
    'No RFID': 'no_rfid',
    Status: null,
  },
  key: ['nisn', 'nis'],
  corrects: ['nama_siswa', 'tanggal_lahir'],
  temporary: { nisn: TEMPORARY_NISN, nis: TEMPORARY_NIS },
  read: ({ kelas, ...row }, records) => {
    const named = kelas && records.find('academic/kelas').find(({ nama_kelas }) => isSameName(nama_kelas, kelas))
    if (kelas && !named) throw new Refusal(422, `Kelas "${kelas}" tidak ditemukan.`)
    if (!row.nis && !row.nisn) throw new Refusal(422, 'NIS atau NISN wajib diisi.')
    if (row.nisn) row.nisn = wholeNisn(row.nisn)
    if (row.nis) row.nis = wholeNis(row.nis, records)
    if (row.nama_siswa)
      refuseOthersName(records, row.nama_siswa, row.nisn ? { nisn: row.nisn } : { nis: row.nis ?? '' })
    if (row.jenis_kelamin) row.jenis_kelamin = genderCode(row.jenis_kelamin)
    for (const phone of ['no_hp', 'no_hp_ortu'] as const) if (row[phone]) row[phone] = wholePhone(row[phone])
    return { ...row, ...(named && { kelas_id: named.id }) }
  },
}
