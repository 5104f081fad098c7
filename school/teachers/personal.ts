import { is, texts } from '../engine/body.ts'

// What the records of staff and of students have in common.

export const personalFields = {
  ...texts('nik', 'no_kk', 'tempat_lahir', 'agama', 'no_hp', 'foto'),
  ...texts('alamat', 'dusun', 'rt', 'rw', 'kelurahan', 'kecamatan', 'kabupaten', 'provinsi', 'kode_pos'),
  jenis_kelamin: is.oneOf('L', 'P'),
  tanggal_lahir: is.date,
}

/** What the phone app says about itself. */
export const deviceFields = {
  ...texts('app_version', 'ota_version', 'device_model', 'device_os'),
  is_installed: is.flag,
}
