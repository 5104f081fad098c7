/*
 * Declares the rights in student affairs, from violations and permits to counselling, and which of
 * them the teacher role and the various posts receive.
 */
import type { Capabilities } from '../engine/capabilities.ts'

/**
 * Grants add an action to a module's name: `affairs.permits` lists manage, refer and verify, so
 * GERBANG holds `affairs.permits.verify` while KAPROG holds the refer action.
 */
export const capabilities: Capabilities = {
  modules: {
    'affairs.violations': ['Pelanggaran', 'view.list report'],
    'affairs.permits': ['Izin keluar siswa', 'manage refer verify'],
    'kesiswaan.view': ['Kesiswaan: melihat', ''],
    'kesiswaan.manage': ['Kesiswaan: mengelola', ''],
    'bk.cases': ['Kasus konseling', 'view.list manage'],
    'bk.recyclebin': ['Kasus yang dihapus', 'restore'],
    'bpbk.view': ['BP/BK: melihat', ''],
    'bpbk.manage': ['BP/BK: mengelola', ''],
    view_bpbk: ['BP/BK: melihat', ''],
  },
  roles: {
    GURU: 'affairs.violations.report',
  },
  posts: {
    KESISWAAN: 'kesiswaan* affairs*',
    GERBANG: 'affairs.permits.verify',
    KAPROG: 'affairs.permits.refer',
    KABENG: 'affairs.permits.refer',
    TOOLMAN: 'affairs.permits.refer',
    BPBK: 'bpbk* bk.* view_bpbk',
  },
}
