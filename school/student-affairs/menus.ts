/*
 * Holds the menu entries of two groups as plain data; nothing is computed here. An entry gives a
 * number, a path, a label, an icon name, a string of permission names, and one or more roles. The
 * numbers rise within each group and leave gaps, so an entry can go between two others without
 * renumbering.
 */
import type { Menus } from '../seed/menus.ts'

/**
 * Where two permissions open one page, as for the two duty posts, they share a string, parted by a
 * space. permits.ts tests the same names, so renaming one means changing both.
 */
export const menus: Menus = {
  Kesiswaan: [
    [15010, '/kesiswaan/monitoring', 'Monitoring Kesiswaan', 'Activity', 'kesiswaan.view', 'ADMIN'],
    [15020, '/kesiswaan/pelanggaran', 'Pelanggaran', 'ShieldAlert', 'affairs.violations.view.list', 'ADMIN'],
    [15030, '/kesiswaan/jenis-pelanggaran', 'Jenis Pelanggaran', 'Scale', 'kesiswaan.manage', 'ADMIN'],
    [15040, '/kesiswaan/prestasi', 'Prestasi', 'Trophy', 'kesiswaan.view', 'ADMIN'],
    [15050, '/kesiswaan/jadwal-kegiatan', 'Jadwal Kegiatan Kesiswaan', 'CalendarDays', 'kesiswaan.view', 'ADMIN'],
    [15052, '/kesiswaan/program-ketarunaan', 'Program Ketarunaan', 'Medal', 'kesiswaan.view', 'ADMIN'],
    [15054, '/kesiswaan/program-dhuha', 'Pembiasaan Dhuha', 'HeartHandshake', 'kesiswaan.view', 'ADMIN'],
    [15056, '/academic/jenis-kegiatan', 'Jenis Kegiatan', 'Tag', 'kesiswaan.manage', 'ADMIN'],
    [
      15060,
      '/kesiswaan/piket',
      'Meja Piket',
      'ClipboardCheck',
      'affairs.permits.manage affairs.permits.refer',
      'ADMIN',
    ],
    [
      15070,
      '/kesiswaan/pos-keamanan',
      'Pos Keamanan',
      'ScanLine',
      'affairs.permits.manage affairs.permits.verify',
      'ADMIN',
    ],
  ],
  'BP/BK': [
    [16010, '/bpbk/cases', 'Kasus Siswa', 'ClipboardList', 'bk.cases.view.list', 'ADMIN', 'GURU'],
    [16020, '/bpbk/konseling', 'Layanan Konseling', 'HeartHandshake', 'bpbk.view', 'ADMIN', 'GURU', 'SISWA'],
    [16024, '/bpbk/siswa', 'Data Kasus Siswa', 'Users', 'bpbk.view', 'ADMIN'],
    [16027, '/bpbk/pemanggilan', 'Pemanggilan Orang Tua', 'Mail', 'bpbk.view', 'ADMIN'],
    [16030, '/bpbk/asesmen', 'Asesmen & Pemetaan BK', 'ListChecks', 'bpbk.view', 'ADMIN'],
    [16040, '/bpbk/rujukan', 'Rujukan Kasus (BP/BK)', 'LifeBuoy', 'bpbk.view', 'ADMIN'],
  ],
}
