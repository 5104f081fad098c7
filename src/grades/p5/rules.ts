export * from './p5Constants'

/** A teacher who guides classes through a project. */
export type P5Fasilitator = {
  id: string
  guru_id: string
  nama_guru: string
  nip: string
  kelas: { id: string; nama_kelas: string }[]
}

export type P5Projek = {
  id: string
  judul: string
  /** Carries theme, phase and dimensions as tags: see `parseP5Deskripsi`. */
  deskripsi: string
  /** Empty unless the server keeps it beside the description. */
  tema: string
  tahun_pelajaran_id: string
  semester_id: string
  tim: P5Fasilitator[]
}

/** One student's rating in one dimension of a project. */
export type P5NilaiSiswa = {
  siswa_id: string
  projek_id: string
  dimensi: string
  sub_elemen: string
  kualifikasi: string
  catatan_proses: string
  Projek: Pick<P5Projek, 'id' | 'tema' | 'judul' | 'deskripsi'>
}

export type P5Rating = Pick<P5NilaiSiswa, 'siswa_id' | 'dimensi' | 'sub_elemen' | 'kualifikasi'> & {
  catatan_proses: string | null
}
