import type { Siswa } from '../../src/students/rules.ts'
import type { Doc, Optional, Stored } from '../engine/rows.ts'

// What the register keeps beyond the fields that screens show so far.
type Address = 'alamat' | 'rt' | 'rw' | 'dusun' | 'kelurahan' | 'kecamatan' | 'kabupaten' | 'provinsi' | 'kode_pos'
type Biodata = Record<
  'nik' | 'no_kk' | 'tempat_lahir' | 'tanggal_lahir' | 'agama' | 'no_hp' | 'transportasi' | Address,
  string
> &
  Record<'tinggi_badan' | 'berat_badan' | 'anak_ke', number>
type Parents = Record<
  | `${'nama' | 'nik' | 'no_hp' | 'pekerjaan' | 'pendidikan' | 'penghasilan'}_${'ayah' | 'ibu' | 'wali'}`
  | 'no_hp_ortu'
  | 'hubungan_wali',
  string
>
type Schooling = Record<'sekolah_asal' | 'tanggal_masuk' | 'tanggal_keluar' | 'alasan_keluar' | 'catatan', string>
type Device = Record<'app_version' | 'ota_version' | 'device_model' | 'device_os', string> & {
  is_app_installed: boolean
}

declare module '../engine/kinds.ts' {
  interface Kinds {
    'academic/siswa': Stored<Siswa, 'nama_siswa' | 'status', Optional<Biodata & Parents & Schooling & Device>>
    /** In which class a student sat in a semester. */
    'academic/siswa-akademik': Record<
      'id' | 'siswa_id' | 'kelas_id' | 'semester_id' | 'tahun_pelajaran_id' | 'status',
      string
    >
    'siswa-dokumen': Doc
  }
}
