/** An open duty of the signed-in teacher. */
export type ActionTask = {
  id: string
  title: string
  description?: string
  urgency: 'CRITICAL' | 'TODAY' | 'UPCOMING' | 'INFO'
  /** The role in which the duty falls. */
  roleGroup?: { key: string; label: string; order: number }
  /** `RAPOR`, and the record it is about. */
  sourceModule: { module: string; entityId?: string }
  /** Leads to a path, or opens a dialog. */
  action: { type: 'NAVIGATE' | 'MODAL'; target: string; payload?: Record<string, unknown> }
}

export type ActionHub = {
  summary: { total: number; critical: number; today: number; upcoming: number }
  actions: ActionTask[]
}

/** The staff office's figures. */
export type StaffDashboardStats = {
  summary: {
    totalPtk: number
    guruPendidikCount: number
    tenagaKependidikanCount: number
    pnsCount: number
    pppkCount: number
    gtyCount: number
    honorerCount: number
    sertifikasiCount: number
    asesorCount: number
    nuptkCount: number
    persenKehadiran: number
  }
  presensiHariIni: {
    hadir: number
    izin: number
    sakit: number
    cuti: number
    dinasLuar: number
    belumPresensi: number
  }
  bebanAjarDapodik: {
    memenuhiJamCount: number
    kurangJamCount: number
    kurangJamList: {
      id: string
      nama: string
      status: string
      mapel: string
      totalJp: number
      ekuivalensiJp: number
      totalJamKumulatif: number
      selisihKurang: number
    }[]
  }
  urgentAlerts: { pendingIzinCount: number; kurangJamCount: number; mendekatiPensiunCount: number }
  ptkList: {
    id: string
    nama: string
    nip: string
    nuptk: string
    statusKepegawaian: string
    jenisPtk: string
    pendidikan: string
    jabatan: string
    isAsesor: boolean
    totalJamKumulatif: number
  }[]
  mendekatiPensiunList: {
    id: string
    nama: string
    jabatan: string
    usia: number
    bupLimit: number
    sisaTahun: number
  }[]
  recentIzinRequests: { id: string; nama?: string; [field: string]: unknown }[]
}
