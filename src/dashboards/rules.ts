/** An open duty of the signed-in teacher. */
export type ActionTask = {
  id: string
  title: string
  description?: string
  urgency: 'CRITICAL' | 'TODAY' | 'UPCOMING' | 'INFO'
  /** How many records one duty stands for. */
  count?: number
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

/** How many journals a teacher has not written: the latest are duties of their own, older ones stand together. */
export const unwrittenJournals = ({ actions }: ActionHub) =>
  actions
    .filter(({ action, sourceModule }) => action.target === 'JURNAL_KBM_MODAL' || sourceModule.module === 'JURNAL')
    .reduce((sum, { count = 1 }) => sum + count, 0)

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

export type SchoolOverview = Record<`${'total' | 'persentase'}_${'siswa' | 'guru'}` | 'total_sesi_aktif', number> &
  Record<`siswa_${'hadir' | 'sakit' | 'izin' | 'alpa'}` | 'guru_hadir', number>

/** What waits for the principal. "High" marks the urgent ones. */
export type Escalation = { id: string; title: string; source?: string; date?: string | null; priority?: string | null }

// Some of these figures have two or more names; a reader takes the first that is there.

export type HubinStats = Record<'pklAktif' | 'active_students' | 'totalSiswaPkl' | 'total_pkl', number> &
  Record<'totalMitra' | 'total_mitra' | 'totalLowonganAktif' | 'employmentRate' | 'tracerCoverage', number>

export type SarprasStats = Record<'total_assets' | 'total_rooms' | 'active_loans' | 'pending_repairs', number> &
  Record<'totalAssets' | 'totalRooms' | 'totalLoaned' | 'pendingRepairs', number>

export type OfficeStats = {
  suratMasuk: { baru?: number }
  incoming_letters: number
  suratKeluar: { menungguTtd?: number; draft?: number }
  pending_sign: number
  kepegawaian: { totalPtk?: number }
}

export type ToolmanStats = Record<'tools_borrowed' | 'tools_available' | 'damaged_reports' | 'total_tools', number>

/** A figure with its unit. One that has not been read is a dash: a zero would claim to be known. */
export function told(value: number | null | undefined, unit = '') {
  return typeof value === 'number' ? `${value.toLocaleString('id-ID')}${unit}` : '-'
}

/** A whole percentage. Of nothing, and of a whole that is not known, there is none. */
export const shareOf = (part: number | undefined, whole: number | undefined) =>
  whole ? Math.round(((part ?? 0) * 100) / whole) : undefined

/** How many percent are present today. The school's own figure leaves out who is away on its behalf. */
export const presentShare = (day: Partial<SchoolOverview>, whose: 'siswa' | 'guru') =>
  day[`total_${whose}`] === 0
    ? undefined
    : (day[`persentase_${whose}`] ?? shareOf(day[`${whose}_hadir`], day[`total_${whose}`]))
