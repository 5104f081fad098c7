/*
 * Decides which tabs a student's dashboard offers, in which order and with which counts.
 * `buildStudentTabs` takes the student's situation and returns a fresh list, leaving out what does
 * not apply. An exam-only session gets a single tab. Each tab names one of the categories, which
 * are listed separately with their own labels and icons.
 */
import {
  BookOpen,
  Briefcase,
  CalendarDays,
  CircleUser,
  ClipboardCheck,
  FolderOpen,
  GraduationCap,
  HeartHandshake,
  House,
  LayoutGrid,
  MonitorCheck,
  ShieldAlert,
  Store,
  UserCheck,
  Volleyball,
  type LucideIcon,
} from 'lucide-react'

export type StudentDashboardTab = {
  id: string
  label: string
  shortLabel: string
  icon: LucideIcon
  category: 'operasional' | 'akademik' | 'layanan'
  /**
   * Undefined means no badge, whereas 0 is a count that can be shown.
   */
  badge?: number
}

/**
 * The ids must match the `category` values of the tabs. This list is not typed against them, so a
 * misspelling here would pass the type check.
 */
export const studentTabCategories = [
  { id: 'operasional', label: 'Operasional Siswa', shortLabel: 'Operasional', icon: UserCheck },
  { id: 'akademik', label: 'Akademik & Penilaian', shortLabel: 'Akademik', icon: GraduationCap },
  { id: 'layanan', label: 'Layanan & Informasi', shortLabel: 'Layanan', icon: HeartHandshake },
]

/**
 * Every field is optional, and a missing flag counts as false. `buildStudentTabs({})` thus gives
 * the ten tabs that hang on no condition.
 */
type Situation = {
  isExamOnly?: boolean
  isPetugasKelas?: boolean
  hasPlacement?: boolean
  pendingJurnalCount?: number
  /** None until the violations have been read. */
  pelanggaranCount?: number
}

const tab = (
  id: string,
  label: string,
  shortLabel: string,
  icon: LucideIcon,
  category: StudentDashboardTab['category'],
  badge?: number,
): StudentDashboardTab => ({ id, label, shortLabel, icon, category, badge })

export function buildStudentTabs({ isExamOnly, isPetugasKelas, hasPlacement, ...counts }: Situation) {
  const exams = tab('cbt', 'Ujian CBT', 'Ujian', MonitorCheck, 'akademik')
  // Returns before the other conditions are looked at, so neither an officer's post nor a
  // placement adds a tab here.
  if (isExamOnly) return [exams]
  // A condition that fails leaves a false or undefined entry, which the filter at the end removes.
  // For pending journals, `|| undefined` turns 0 into no badge; the violations are passed on as
  // they are, so 0 stays and undefined means not yet read.
  return [
    tab('ringkasan', 'Ringkasan', 'Ringkasan', House, 'operasional'),
    isPetugasKelas && tab('presensi-kelas', 'Presensi Kelas', 'Presensi', BookOpen, 'operasional'),
    tab('jadwal', 'Jadwal Pelajaran', 'Jadwal', CalendarDays, 'akademik'),
    tab('ekskul', 'Ekstrakurikuler', 'Ekskul', Volleyball, 'akademik'),
    hasPlacement && tab('pkl', 'PKL', 'PKL', Briefcase, 'operasional', counts.pendingJurnalCount || undefined),
    exams,
    tab('kehadiran', 'Presensi', 'Presensi', ClipboardCheck, 'operasional'),
    tab('catatan', 'Disiplin', 'Disiplin', ShieldAlert, 'operasional', counts.pelanggaranCount),
    tab('berkas', 'Dokumen', 'Dokumen', FolderOpen, 'akademik'),
    tab('koperasi', 'Koperasi Siswa', 'Koperasi', Store, 'layanan'),
    tab('portal', 'Portal', 'Portal', LayoutGrid, 'layanan'),
    tab('profil', 'Profil', 'Profil', CircleUser, 'layanan'),
  ].filter((entry) => !!entry)
}
