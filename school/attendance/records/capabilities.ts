import type { Capabilities } from '../../engine/capabilities.ts'

// The class recap asks for both of these rights.
export const capabilities: Capabilities = {
  modules: {},
  posts: {
    KEPALA_SEKOLAH: 'academic.structures.view.list',
    KESISWAAN: 'academic.structures.view.list',
    WALIKELAS: 'academic.structures.view.list',
    TU_KEPALA: 'academic.structures.view.list',
    KAPROG: 'attendance.reports.view',
  },
}
