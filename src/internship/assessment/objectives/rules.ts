/** What the interns of one major learn at one partner in one school year. */
export type DeskripsiTpBody = {
  mitra_id: string
  jurusan_id?: string
  tahun_pelajaran_id?: string
  deskripsi_tp: string
}

export type DeskripsiTp = DeskripsiTpBody & { id: string; Mitra?: { nama?: string | null } | null }
