import type { Reader } from '@/core/viewer'

/** Every homeroom teacher holds the right to a homeroom: for them it means the own class, not the appointments. */
export const appointsHomerooms: Reader = ({ isKurikulum, isWaliKelas, can, canAny }) =>
  isKurikulum ||
  canAny(['academic.manage.academic', 'academic.structures.update']) ||
  (can('academic.homeroom.manage') && !isWaliKelas)

export const readsHomerooms: Reader = (viewer) => viewer.isWaliKelas || appointsHomerooms(viewer)

/** Everybody on the staff looks up who keeps a class's attendance. A school's own roles do so by right. */
export const readsOfficers: Reader = ({ user, can }) =>
  ['GURU', 'TENDIK'].includes(user?.role.name ?? '') || can('kesiswaan.manage')
