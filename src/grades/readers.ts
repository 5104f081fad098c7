/*
 * Decides from a viewer's roles and permissions which grade screens are open to them.
 * `managesReports` is the base that other checks build on, and `printsReports` follows from the
 * list of printing roles, so the two can't disagree.
 */
import type { Reader, Viewer } from '@/core/viewer'

type RoleTab = 'wali_kelas' | 'kurikulum' | 'kaprog' | 'siswa'

export const managesReports: Reader = ({ isKurikulum, can }) => isKurikulum || can('rapor.manage')

/** Every teacher has a grade book. */
export const readsGradeBook: Reader = (viewer) =>
  viewer.user?.role.name === 'GURU' ||
  viewer.isWaliKelas ||
  viewer.isKepsek ||
  managesReports(viewer) ||
  viewer.can('academic.activities.grades.update')

/** In which of their roles somebody may print report cards. */
export function printingRolesOf(viewer: Viewer): { id: RoleTab; label: string }[] {
  // A student gets this one tab, whatever other flags are set.
  if (viewer.isSiswa) return [{ id: 'siswa', label: 'Dokumen Saya' }]
  const isOffice = viewer.isKepsek || viewer.isTUKepala || viewer.isTUPersuratan || viewer.isKesiswaan
  // The order here is the order of the tabs. A homeroom teacher without a class gets no tab for
  // that role.
  const offered = [
    ['wali_kelas', 'Wali Kelas', viewer.isWaliKelas && viewer.walikelasKelasIds.length > 0],
    ['kurikulum', 'Semua Kelas', viewer.isAdmin || managesReports(viewer) || isOffice],
    ['kaprog', 'Program Keahlian', viewer.isKaprog],
  ] as const
  return offered.flatMap(([id, label, isOffered]) => (isOffered ? { id, label } : []))
}

export const printsReports: Reader = (viewer) => printingRolesOf(viewer).length > 0

export const readsStagedSheets: Reader = (viewer) => viewer.isKepsek || managesReports(viewer)

/**
 * An active teacher id is enough by itself; without one, a single permission of the three will do.
 */
export const gradesClubs: Reader = ({ activeGuruId, canAny }) =>
  !!activeGuruId || canAny(['rapor.settings.view', 'rapor.manage', 'kesiswaan.manage'])

export const readsReportSettings: Reader = ({ isSiswa }) => !isSiswa
