/**
 * Types alone, with no code that runs: the day's figures of one major and the scope they are asked
 * for. KaprogStats is the whole, and its lists are made of the class, teacher, at-risk student and
 * workshop shapes declared beside it. The six counts of a class are required, while dispenCount
 * may be missing, so a sum over them has to take it as 0. Each part of ProgrammeScope may be
 * missing, too.
 */
export type KelasKehadiran = { id: string; namaKelas: string; waliKelas: string; isPkl: boolean } & Record<
  'totalSiswa' | 'hadirCount' | 'pklCount' | 'izinCount' | 'sakitCount' | 'alfaCount',
  number
> & { dispenCount?: number }

/** Below 85 % in the semester, or three days away unexcused. */
export type AtRiskStudent = Record<'id' | 'nama' | 'nis' | 'kelas' | 'statusHariIni', string> &
  Record<'persentase' | 'alfaCount', number> & { isTodayAlfa: boolean }

/**
 * The number, the room and the phone may be absent or null, so a reader has to allow for both.
 */
export type TeacherSession = Record<'id' | 'nama' | 'mapel' | 'jamHariIni' | 'status', string> &
  Partial<Record<'nip' | 'ruang' | 'noHp', string | null>> & { jp: number }

export type WorkshopItem = Record<'id' | 'nama' | 'kode' | 'kategori' | 'lokasi' | 'kondisi' | 'status', string> & {
  peminjam?: string | null
}

/** One major on this day. */
export type KaprogStats = {
  penilaianStatus: Record<'totalSiswaPkl' | 'hadirHariIni' | 'belumNilaiDudi' | 'belumSidang', number>
  tpStatus: Record<'totalMitra' | 'filledMitra' | 'completionPercentage', number>
  activeClasses: number
  totalTeachers: number
  pelanggaran: number
  recentActivities: Record<'id' | 'title' | 'desc' | 'time', string>[]
  agendaHariIni: { jam: string; tipe?: string; agenda: string }[]
  guruList: TeacherSession[]
  kelasKehadiranList: KelasKehadiran[]
  atRiskStudents: AtRiskStudent[]
  saranaCounts: Record<'total' | 'dipinjam' | 'rusak', number>
  saranaList: WorkshopItem[]
}

/** The major and the period that the desk is about. */
export type ProgrammeScope = Partial<Record<'jurusanId' | 'jurusanNama' | 'tahunPelajaranId' | 'semesterId', string>>
