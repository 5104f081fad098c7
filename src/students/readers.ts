import type { Reader } from '@/core/viewer'

/** The curriculum office holds the council's meetings. */
export const readsPlenary: Reader = ({ isKurikulum, can }) => isKurikulum || can('academic.pleno.view')
