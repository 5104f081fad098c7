/*
 * Decides from a viewer's roles and permissions who may open or change the parts of student
 * affairs. The functions only combine flags, so a role or a matching permission is enough by
 * itself. Screens with several levels get an object of rights, and the readers reduce it to a yes
 * or no.
 */
import type { Reader, Viewer } from '@/core/viewer'

/** Student affairs and the counsellors keep the points; the school's leaders look at them. */
export function recordRightsOf({ isAdmin, isKesiswaan, isBpbk, isKepsek, can }: Viewer) {
  const manage = isAdmin || isKesiswaan || isBpbk || can('kesiswaan.manage') || can('bpbk.manage')
  // Whoever manages may also view, so `manage` must be worked out first.
  return { manage, view: manage || isKepsek || can('kesiswaan.view') || can('bpbk.view') }
}

export const readsRecords: Reader = (viewer) => recordRightsOf(viewer).view

/** Who works at which post of the duty desk. */
export function deskRightsOf({
  isAdmin,
  isPiketGuru,
  isKesiswaan,
  isKaprog,
  isKabeng,
  isToolman,
  isGerbang,
  can,
}: Viewer) {
  // The main desk includes the gate's rights but not those of the department, which are judged
  // separately.
  const mainDesk = isAdmin || isPiketGuru || isKesiswaan || can('affairs.permits.manage')
  return {
    mainDesk,
    department: isKaprog || isKabeng || isToolman || can('affairs.permits.refer'),
    gate: mainDesk || isGerbang || can('affairs.permits.verify'),
  }
}

/**
 * Rights at the gate alone do not count as keeping the duty desk.
 */
export function keepsDutyDesk(viewer: Viewer) {
  const { mainDesk, department } = deskRightsOf(viewer)
  return mainDesk || department
}

export const verifiesPermits: Reader = (viewer) => deskRightsOf(viewer).gate

export const readsClubs: Reader = ({ isPembinaEskul, isKesiswaan, isKurikulum, isKepsek, canAny }) =>
  isPembinaEskul || isKesiswaan || isKurikulum || isKepsek || canAny(['kesiswaan.view', 'kesiswaan.manage'])

export const readsCadets: Reader = ({ isKetarunaan, isKesiswaan, can }) =>
  isKetarunaan || isKesiswaan || can('kesiswaan.view')

export const readsDhuha: Reader = ({ isKesiswaan, canAny }) =>
  isKesiswaan || canAny(['kesiswaan.view', 'attendance.sessions.view.list', 'dashboard.view.kesiswaan'])
