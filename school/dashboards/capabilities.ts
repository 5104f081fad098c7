/*
 * Ties the GURU role and each listed post to one variant of the dashboard right. The variants are
 * those named under modules, so the two lists must stay in step.
 */
import type { Capabilities } from '../engine/capabilities.ts'

export const capabilities: Capabilities = {
  modules: {
    'dashboard.view': ['Dasbor', 'guru walikelas kurikulum kesiswaan hubin bkk kepsek gerbang petugas'],
  },
  roles: {
    GURU: 'dashboard.view.guru',
  },
  posts: {
    KEPALA_SEKOLAH: 'dashboard.view.kepsek',
    KURIKULUM: 'dashboard.view.kurikulum',
    KESISWAAN: 'dashboard.view.kesiswaan',
    HUBIN: 'dashboard.view.hubin',
    BKK: 'dashboard.view.bkk',
    WALIKELAS: 'dashboard.view.walikelas',
    GERBANG: 'dashboard.view.gerbang',
    PETUGAS_KELAS: 'dashboard.view.petugas',
  },
  notForAdmin: 'dashboard*',
}
