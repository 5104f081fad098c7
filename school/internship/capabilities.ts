/*
 * Declares the permissions of the industry and job placement offices, and who holds them by role
 * or by post. The names granted further down are built from the module keys and their suffixes, so
 * both have to change together.
 */
import type { Capabilities } from '../engine/capabilities.ts'

/**
 * A module's second text lists suffixes, parted by spaces: `view.list manage` under `hubin.pkl`
 * stands for `hubin.pkl.view.list` and `hubin.pkl.manage`. KAPROG holds the first of these but not
 * the second.
 */
export const capabilities: Capabilities = {
  modules: {
    'hubin.view': ['Hubungan industri: melihat', ''],
    'hubin.manage': ['Hubungan industri: mengelola', ''],
    'hubin.partners': ['Mitra industri', 'manage'],
    'hubin.mou': ['Kerja sama industri', 'view.list manage'],
    'hubin.pkl': ['PKL', 'view.list manage'],
    'hubin.guidance': ['Bimbingan PKL', 'manage'],
    'hubin.logbook': ['Jurnal PKL', 'manage'],
    'hubin.absensi': ['Presensi PKL', 'view.history'],
    'hubin.tefa': ['Teaching factory', 'manage'],
    'hubin.tracer': ['Penelusuran alumni', 'view manage'],
    'hubin.lamaran': ['Lamaran kerja', 'manage'],
    'hubin.bkk': ['Bursa kerja', 'manage'],
    'hubin.self': ['PKL sendiri', 'pkl logbook bkk tracer'],
    'bkk.view': ['BKK: melihat', ''],
    'bkk.manage': ['BKK: mengelola', ''],
  },
  roles: {
    SISWA: 'hubin.self*',
  },
  posts: {
    HUBIN: `
      hubin.view hubin.manage hubin.partners* hubin.mou* hubin.pkl* hubin.guidance* hubin.logbook* hubin.absensi*
      hubin.tefa* hubin.tracer* hubin.lamaran* hubin.bkk*
    `,
    KAPROG: 'hubin.pkl.view.list hubin.guidance.manage hubin.tracer.view',
    BKK: 'bkk* hubin.bkk.manage hubin.lamaran.manage hubin.tracer* hubin.mou.view.list',
    KEPALA_SEKOLAH: 'hubin.absensi.view.history',
    WALIKELAS: 'hubin.absensi.view.history',
  },
  notForAdmin: 'hubin.self* hubin.partners* hubin.mou*',
}
