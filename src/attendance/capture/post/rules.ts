type Texts<Name extends string> = { [Field in Name]?: string | null }

/** What is written down of a visit. */
export type GuestVisit = Texts<
  | 'nama_tamu'
  | 'instansi_tamu'
  | 'keperluan_tamu'
  | 'kontak_tamu'
  | 'catatan'
  | 'jabatan_tamu'
  | 'pejabat_dituju'
  | 'nomor_surat_tugas'
  | 'pesan_kesan'
  | 'kelas_snapshot'
  | 'token_input'
  | 'titik_pencatat'
  | 'siswa_id'
  | 'guru_id'
> & {
  tipe_orang?: 'SISWA' | 'GURU' | 'TAMU' | 'ORANG_TUA' | 'ALUMNI' | 'KHUSUS'
  arah?: 'MASUK' | 'KELUAR'
  kategori_buku?: 'UMUM' | 'KHUSUS' | null
}

/** One record of the gate's log: a visit, or a passage on a day without school. */
export type GateAccessLog = GuestVisit & { id: string } & Texts<
    'waktu_akses' | 'created_at' | 'nama' | 'nama_snapshot' | 'alasan_non_sekolah' | 'metode_verifikasi'
  >
