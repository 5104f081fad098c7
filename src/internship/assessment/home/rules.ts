/**
 * Describes the data of the industry office's home screen: its figures, the recent placements and
 * the entries of its activity log. Counts turns a set of field names into optional numbers that
 * may also be null, and both the figures and an entry's metadata are built on it.
 */
type Counts<Field extends string> = Partial<Record<Field, number | null>>

/**
 * Only the id is certain, so each text needs a fallback before it is shown.
 */
export type RecentPlacement = { id: string } & Partial<
  Record<'siswa' | 'nis' | 'kelas' | 'mitra' | 'mitra_kota' | 'bidang_usaha' | 'tanggal' | 'status', string | null>
>

/** The industry office's figures. One that is missing counts as 0. */
export type HubinStats = Counts<'totalMitra' | 'mouExpiringCount' | 'totalLowonganAktif'> &
  Counts<'pklAktif' | 'pklOverdue' | 'pklSelesai' | 'totalSiswaPkl'> &
  Counts<'tracerCoverage' | 'employmentRate' | 'totalAlumniTraced' | 'totalRecruitmentSuccess'> & {
    /**
     * This group can be missing or null as a whole, and so can each count within it, so a reader
     * has to guard both levels.
     */
    penilaianStats?: Counts<'selesaiPraktikCount' | 'belumDinilai'> | null
    todayPresensi?: Counts<'unverified'> | null
    tracerStats?: Counts<'BEKERJA' | 'KULIAH' | 'WIRAUSAHA' | 'MENCARI_KERJA'> | null
    topJurusanTerserap?: { nama: string; count: number }[] | null
    recentPkl?: RecentPlacement[] | null
    fasePkl?: string | null
  }

/** An entry of the office's audit trail. */
export type HubinActivity = {
  id: string
  action: string
  actor: string
  created_at: string
  metadata?:
    | (Partial<Record<'siswa_nama' | 'mitra_nama' | 'tahap' | 'posisi' | 'nama_proyek' | 'mou_nomor', string | null>> &
        Counts<'dudi_avg' | 'count'>)
    | null
}
