/*
 * Supplies the attendance section of the menu as plain data, under the one heading Presensi. Each
 * row is a tuple read by position: a number, the path of the page, its Indonesian label, an icon
 * name, the permissions and then one or more roles. Nothing is computed here; the Menus type from
 * the seeds checks the shape.
 */
import type { Menus } from '../seed/menus.ts'

/**
 * Several permissions share one string, parted by spaces, as the four of /attendance/petugas do,
 * whereas each role takes a place of its own at the end. The numbers rise from 12005 to 12090, and
 * their gaps leave room for another row without renumbering.
 */
export const menus: Menus = {
  Presensi: [
    [12005, '/attendance/dashboard', 'Dasbor Presensi', 'LayoutDashboard', 'attendance.reports.view', 'ADMIN'],
    [
      12010,
      '/attendance/ops',
      'Operasional Presensi',
      'ClipboardCheck',
      'attendance.sessions.view.list',
      'ADMIN',
      'GURU',
    ],
    [12020, '/attendance/monitoring', 'Live Monitoring KBM', 'Activity', 'attendance.reports.view', 'ADMIN'],
    [12022, '/attendance/guru-monitoring', 'Monitoring Mengajar Guru', 'Users', 'attendance.reports.view', 'ADMIN'],
    [
      12025,
      '/attendance/settings',
      'Kejadian Khusus & PJJ',
      'CalendarDays',
      'curriculum.manage dashboard.view.kesiswaan dashboard.view.kepsek',
      'ADMIN',
    ],
    [12030, '/attendance/rekap', 'Laporan & Rekap Presensi', 'ChartColumn', 'attendance.reports.view', 'ADMIN'],
    [12040, '/attendance/my-attendance', 'Presensi Saya', 'Fingerprint', '', 'GURU', 'TENDIK', 'SISWA'],
    [12050, '/attendance/riwayat-ajar', 'Riwayat Mengajar', 'Notebook', 'academic.teaching.view', 'GURU'],
    [12060, '/attendance/gate-scanner', 'Scan Gerbang', 'ScanLine', 'attendance.gate.scan', 'ADMIN'],
    [12062, '/attendance/buku-tamu', 'Buku Tamu', 'BookUser', 'attendance.guests.view', 'ADMIN'],
    [12064, '/attendance/devices', 'Perangkat Presensi', 'Sliders', '', 'ADMIN'],
    [12066, '/attendance/face-templates', 'Rekam Wajah', 'Fingerprint', 'attendance.gate.scan', 'ADMIN'],
    [12070, '/attendance/terlambat', 'Siswa Terlambat', 'Clock', 'affairs.permits.manage', 'ADMIN'],
    [12080, '/attendance/dispensasi', 'Izin & Dispensasi', 'Ticket', 'affairs.permits.manage', 'ADMIN'],
    [
      12085,
      '/attendance/petugas',
      'Petugas Kelas',
      'UserCheck',
      'kesiswaan.manage academic.structures.update academic.manage.academic academic.homeroom.manage',
      'ADMIN',
    ],
    [12090, '/attendance/anggota-eskul', 'Anggota Ekstrakurikuler', 'Users', 'kesiswaan.manage', 'ADMIN'],
  ],
}
