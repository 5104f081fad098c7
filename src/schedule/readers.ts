import type { Reader } from '@/core/viewer'

/** Students look up their own class's week. */
export const readsTimetable: Reader = ({ isSiswa, can }) => isSiswa || can('academic.schedules.view.list')
