import type { Reader, Viewer } from '@/core/viewer'

/** Those who keep the students' records design cards; homeroom teachers print them. */
export const designsCards: Reader = ({ isKurikulum, isKesiswaan, isTUKepala, canAny }) =>
  isKurikulum || isKesiswaan || isTUKepala || canAny(['academic.students.update', 'academic.students.manage'])

export const printsCards: Reader = (viewer) => designsCards(viewer) || viewer.can('academic.homeroom.manage')

/** Those who stand at the gate, and the office, keep the guest book. The school's leaders read it. */
export function guestBookRightsOf({ isAdmin, isGerbang, isPiketGuru, isTU, isKepsek, isKesiswaan, can }: Viewer) {
  const keepsGate = isGerbang || isPiketGuru || can('attendance.gate.scan') || can('attendance.gate.tap.entry')
  const write = isAdmin || keepsGate || isTU
  return {
    gate: isAdmin || keepsGate,
    write,
    read: write || isKepsek || isKesiswaan || can('attendance.guests.view'),
    isOffice: isTU && !keepsGate,
  }
}

export const keepsGate: Reader = (viewer) => guestBookRightsOf(viewer).gate

export const readsGuestBook: Reader = (viewer) => guestBookRightsOf(viewer).read

/** Students look themselves up. */
export const readsStudentRecaps: Reader = ({ isSiswa, can }) => isSiswa || can('attendance.reports.view')

export const readsTracking: Reader = ({ can }) => can('attendance.reports.view')

/** Leaders look into every journal. Whoever gives lessons, office staff among them, writes his own. */
export const readsLessonHistory: Reader = ({ activeGuruId, canAny }) =>
  !!activeGuruId || canAny(['academic.teaching.view', 'curriculum.view', 'attendance.reports.view'])
