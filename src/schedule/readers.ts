import type { Reader } from '@/core/viewer'

/** Students look up their own class's week. */
export const readsTimetable: Reader = ({ isSiswa, isKurikulum, can }) =>
  isSiswa || isKurikulum || can('academic.schedules.view.list')

/** Student affairs and the curriculum office plan the week's activities. */
export const readsActivities: Reader = ({ isKesiswaan, isKurikulum, canAny }) =>
  isKesiswaan || isKurikulum || canAny(['kesiswaan.view', 'academic.schedules.manage'])
