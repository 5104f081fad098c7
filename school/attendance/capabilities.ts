import type { Capabilities } from '../engine/capabilities.ts'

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
  posts: {
    KEPALA_SEKOLAH: 'attendance.reports.view attendance.guests.view',
    KURIKULUM: 'attendance.reports.view',
    KESISWAAN: 'attendance.reports.view attendance.guests.view',
    WALIKELAS: 'attendance.reports.view',
    GERBANG: 'attendance.gate* attendance.guests.view',
    PETUGAS_KELAS: 'attendance.sessions.view.list attendance.sessions.create',
    TU_PERSURATAN: 'attendance.guests.view',
    TU_KEPALA: 'attendance.reports.view attendance.guests.view',
  },
  notForAdmin: 'attendance.gate*',
}
