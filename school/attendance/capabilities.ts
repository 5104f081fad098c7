/*
 * Declares, as plain data, the rights that the attendance modules offer and which roles and posts
 * hold them. Grants name a right by joining the module's key to one of its rights, so the two
 * halves must stay spelled alike.
 */
import type { Capabilities } from '../engine/capabilities.ts'

/**
 * The right to the list of classes belongs to no module here, so it is granted under its full
 * name. PETUGAS_KELAS gets two session rights by name, and update.attendance is not among them.
 */
export const capabilities: Capabilities = {
  modules: {
    'attendance.gate': ['Gerbang', 'scan tap.entry'],
    'attendance.guests': ['Buku tamu', 'view'],
    'attendance.reports': ['Rekap presensi', 'view'],
    'attendance.schedules': ['Jadwal presensi', 'view.list'],
    'attendance.sessions': ['Sesi mengajar', 'view.list create update.attendance'],
    'attendance.scan': ['Pindai presensi', ''],
  },
  roles: {
    GURU: 'attendance.sessions*',
  },
  // The class recap asks for two rights: for the reports, and for the list of classes.
  posts: {
    KEPALA_SEKOLAH: 'attendance.reports.view attendance.guests.view academic.structures.view.list',
    KURIKULUM: 'attendance.reports.view',
    KESISWAAN: 'attendance.reports.view attendance.guests.view academic.structures.view.list',
    WALIKELAS: 'attendance.reports.view academic.structures.view.list',
    KAPROG: 'attendance.reports.view',
    GERBANG: 'attendance.gate* attendance.guests.view',
    PETUGAS_KELAS: 'attendance.sessions.view.list attendance.sessions.create',
    TU_PERSURATAN: 'attendance.guests.view',
    TU_KEPALA: 'attendance.reports.view attendance.guests.view academic.structures.view.list',
  },
  needs: { 'attendance.reports.view': 'academic.structures.view.list' },
  notForAdmin: 'attendance.gate*',
}
