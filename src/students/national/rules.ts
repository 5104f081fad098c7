/** One student of the comparison between the national data system (Dapodik) and the school's register. */
export type DapodikComparisonRow = {
  id: string
  dapodikRaw?: {
    nisn?: string | null
    /** The school number. */
    nipd?: string | null
    registrasi_peserta_didik?: { nipd?: string | null } | null
    nama_rombel?: string | null
    rombongan_belajar?: { nama?: string | null } | null
    rombel?: string | null
  } | null
  kelvoraRaw?: { id: string } | null
}

/** What Dapodik holds of one of the school's students; nothing where it does not know them. */
export function snapshotOf(rows: DapodikComparisonRow[], siswaId: string) {
  const raw = rows.find(({ id, kelvoraRaw }) => (kelvoraRaw?.id ?? id) === siswaId)?.dapodikRaw
  if (!raw) return undefined
  return {
    nisn: raw.nisn?.trim() ?? '',
    nis: (raw.nipd || raw.registrasi_peserta_didik?.nipd)?.trim() ?? '',
    rombel: raw.nama_rombel || raw.rombongan_belajar?.nama || raw.rombel || '',
  }
}
