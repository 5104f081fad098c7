import type { Reader } from '@/core/viewer'

/** Every homeroom teacher holds the right to a homeroom: for them it means the own class, not the appointments. */
export const appointsHomerooms: Reader = ({ isKurikulum, isWaliKelas, can, canAny }) =>
  isKurikulum ||
  canAny(['academic.manage.academic', 'academic.structures.update']) ||
  (can('academic.homeroom.manage') && !isWaliKelas)

export const readsHomerooms: Reader = (viewer) => viewer.isWaliKelas || viewer.isKepsek || appointsHomerooms(viewer)

/** Who names the officers of every class. Homeroom teachers name their own class's. */
export const keepsOfficers: Reader = (viewer) =>
  viewer.isKesiswaan || viewer.can('kesiswaan.manage') || appointsHomerooms(viewer)

/** Whoever is employed by the school looks up who keeps a class's attendance. */
export const readsOfficers: Reader = (viewer) =>
  !!viewer.activeGuruId || viewer.can('attendance.reports.view') || keepsOfficers(viewer)
