/** An outgoing letter, as the print centres enter it in the register. */
export type SuratKeluar = {
  nomor_surat: string
  judul: string
  tujuan_surat: string
  /** `2026-12-26` */
  tanggal_surat: string
  isi_ringkas: string
  kategori_surat: string
  siswa_id?: string
}
