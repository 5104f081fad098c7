/*
 * Describes the bottom dock of each division workspace as plain data and hands it to divisionDock,
 * which turns it into dock items. Each builder names the dashboard tabs it answers to, passes on
 * the open section, and lists three entries and one menu. A menu's links come from that division's
 * catalogue getter or are written out here with child and address. The guard's, programme head's
 * and office docks depart from the usual 'ringkasan' home. Nothing is kept between calls, so links
 * and titles are built afresh every time.
 */
import {
  ArrowLeftRight,
  BookOpenCheck,
  BookUser,
  Briefcase,
  BriefcaseBusiness,
  CalendarDays,
  ClipboardCheck,
  ClipboardList,
  Clock,
  DoorOpen,
  FileOutput,
  Gauge,
  Grid3x3,
  Handshake,
  HeartHandshake,
  MailCheck,
  NotebookPen,
  Package,
  Printer,
  Radar,
  ScanLine,
  ShieldAlert,
  Star,
  Trophy,
  UserCheck,
  UserCog,
  Users,
  Wrench,
} from 'lucide-react'

import { type CapabilityCheck } from '@/navigation/menus/catalogs/rules'
import {
  getBkkMenuLinks,
  getBpbkMenuLinks,
  getHubinMenuLinks,
  getKaprogMenuLinks,
  getKesiswaanMenuLinks,
  getKurikulumMenuLinks,
  getSarprasMenuLinks,
  getTuMenuLinks,
  getWalasMenuLinks,
} from '@/navigation/menus/rules'

import { address, back, backTo, child, divisionDock, home, type Section } from './dock'

/**
 * An entry reads by position: id, full title, short title, icon, section and, optionally, the
 * address of a full page. Section and address are separate names for the same subject and need not
 * be spelled alike: here the section is 'guru_mapel' while the page is '/kurikulum/guru-mapel'.
 * Swapping two of the strings still type-checks as text but changes what is shown or matched.
 */
export const getKurikulumDockItems = (subtab?: Section) =>
  divisionDock({
    tabs: ['kurikulum'],
    subtab,
    home: 'ringkasan',
    entries: [
      home('kuri_ringkasan', 'Beranda Kurikulum'),
      ['kuri_jadwal', 'Jadwal Pelajaran', 'Jadwal', Clock, 'jadwal', '/kurikulum/jadwal'],
      ['kuri_plotting', 'Plotting Guru & Mapel', 'Plotting', UserCog, 'guru_mapel', '/kurikulum/guru-mapel'],
    ],
    menu: ['kuri_menu', 'Menu Kurikulum', 'Menu Kurikulum', getKurikulumMenuLinks()],
  })

/**
 * The section 'pelanggaran' also occurs in the guard's menu, but there it is addressed under the
 * tab 'satpam', so the two stay apart by their tab and not by their section name.
 */
export const getKesiswaanDockItems = (subtab?: Section) =>
  divisionDock({
    tabs: ['kesiswaan'],
    subtab,
    home: 'ringkasan',
    entries: [
      home('kesis_ringkasan', 'Beranda Kesiswaan'),
      [
        'kesis_pelanggaran',
        'Pelanggaran & Disiplin',
        'Pelanggaran',
        ShieldAlert,
        'pelanggaran',
        '/kesiswaan/pelanggaran',
      ],
      ['kesis_prestasi', 'Prestasi Siswa', 'Prestasi', Trophy, 'prestasi', '/kesiswaan/prestasi'],
    ],
    menu: ['kesis_menu', 'Menu Kesiswaan', 'Menu Kesiswaan', getKesiswaanMenuLinks()],
  })

/**
 * The address '/hubin/mitra' is also linked from the menu in getPembimbingPklDockItems, so moving
 * that page means changing both places.
 */
export const getHubinDockItems = (subtab?: Section) =>
  divisionDock({
    tabs: ['hubin'],
    subtab,
    home: 'ringkasan',
    entries: [
      home('hubin_ringkasan', 'Beranda Hubin'),
      ['hubin_mitra', 'Mitra Industri DU-DI', 'Mitra', Handshake, 'mitra', '/hubin/mitra'],
      ['hubin_penempatan', 'Penempatan Siswa PKL', 'Penempatan', Briefcase, 'penempatan', '/hubin/penempatan'],
    ],
    menu: ['hubin_menu', 'Menu Hubin', 'Menu Hubin', getHubinMenuLinks()],
  })

/**
 * Only the tab 'bpbk' is listed. The table in docks.test.ts expects the tab 'bk' to mark nothing
 * here.
 */
export const getBpbkDockItems = (subtab?: Section) =>
  divisionDock({
    tabs: ['bpbk'],
    subtab,
    home: 'ringkasan',
    entries: [
      home('bk_ringkasan', 'Beranda Konseling'),
      ['bk_cases', 'Kasus Siswa', 'Kasus', ClipboardList, 'cases', '/bpbk/cases'],
      ['bk_konseling', 'Layanan Konseling', 'Konseling', HeartHandshake, 'konseling', '/bpbk/konseling'],
    ],
    menu: ['bk_menu', 'Menu Konseling', 'Menu BK', getBpbkMenuLinks()],
  })

/**
 * The vacancies entry takes a test instead of a plain address, because the applicants' pages lie
 * under the same start. '/hubin/bkk/lowongan' passes; '/hubin/bkk/pelamar/12' has the right start
 * but contains 'pelamar', so it fails and vacancies stay unmarked. The applicants' entry has a
 * section but no address, which is why the tests expect no mark at all on that second path.
 */
export const getBkkDockItems = (subtab?: Section) =>
  divisionDock({
    tabs: ['bkk'],
    subtab,
    home: 'ringkasan',
    entries: [
      home('bkk_ringkasan', 'Beranda BKK'),
      [
        'bkk_loker',
        'Lowongan Kerja',
        'Lowongan',
        BriefcaseBusiness,
        'loker',
        (path) => path.startsWith('/hubin/bkk') && !path.includes('pelamar'),
      ],
      ['bkk_pelamar', 'Verifikasi Pelamar', 'Pelamar', UserCheck, 'pelamar'],
    ],
    menu: ['bkk_menu', 'Menu Bursa Kerja Khusus', 'Menu BKK', getBkkMenuLinks()],
  })

/**
 * The loans page '/sarpras/loans' is shared with the menu in getToolmanDockItems, where it is
 * called 'Sirkulasi'.
 */
export const getSarprasDockItems = (subtab?: Section) =>
  divisionDock({
    tabs: ['sarpras'],
    subtab,
    home: 'ringkasan',
    entries: [
      home('sarpras_ringkasan', 'Beranda Sarpras'),
      ['sarpras_inv', 'Inventaris & Aset', 'Inventaris', Package, 'inventaris', '/sarpras/inventory'],
      ['sarpras_loans', 'Peminjaman Alat', 'Peminjaman', ArrowLeftRight, 'peminjaman', '/sarpras/loans'],
    ],
    menu: ['sarpras_menu', 'Menu Sarpras', 'Menu Sarpras', getSarprasMenuLinks()],
  })

/**
 * The full pages lie under '/attendance' and '/rapor' and are spelled 'eskul', while the tab is
 * 'ekskul'. The same two starts stand in the path table of ecosystem/rules.ts, which assigns them
 * to this workspace, so a renamed route has to change there too.
 */
export const getEkskulDockItems = (subtab?: Section) =>
  divisionDock({
    tabs: ['ekskul'],
    subtab,
    home: 'ringkasan',
    entries: [
      home('ekskul_ringkasan', 'Beranda Ekskul'),
      ['ekskul_anggota', 'Anggota Siswa', 'Anggota', Users, 'anggota', '/attendance/anggota-eskul'],
      ['ekskul_nilai', 'Nilai Rapor', 'Nilai', Star, 'nilai', '/rapor/eskul'],
    ],
    menu: [
      'ekskul_menu',
      'Menu Ekstrakurikuler',
      'Menu Ekskul',
      [
        child('jadwal', 'Jadwal', 'indigo', CalendarDays, address('ekskul', 'jadwal')),
        child('rekap', 'Cetak', 'purple', Printer, address('ekskul', 'rekap')),
        child('matrix', 'Matriks', 'teal', Grid3x3, '/attendance/anggota-eskul/matrix'),
      ],
    ],
  })

/**
 * These entries have no page address, only a section of the tab 'pembimbing_pkl'. In the menu, the
 * first three links stay within that tab, while 'mitra-full' leaves for the page under '/hubin'.
 */
export const getPembimbingPklDockItems = (subtab?: Section) =>
  divisionDock({
    tabs: ['pembimbing_pkl'],
    subtab,
    home: 'ringkasan',
    entries: [
      home('pkl_ringkasan', 'Beranda Bimbingan'),
      ['pkl_bimbingan', 'Siswa Bimbingan', 'Bimbingan', Users, 'bimbingan'],
      ['pkl_jurnal', 'Verifikasi Jurnal', 'Jurnal', NotebookPen, 'jurnal'],
    ],
    menu: [
      'pkl_menu',
      'Menu Bimbingan',
      'Menu Pembimbing',
      [
        child('monitoring', 'Monitoring', 'indigo', Radar, address('pembimbing_pkl', 'monitoring')),
        child('penilaian', 'Penilaian', 'emerald', Star, address('pembimbing_pkl', 'penilaian')),
        child('rekap', 'Cetak', 'purple', Printer, address('pembimbing_pkl', 'rekap')),
        child('mitra-full', 'Mitra', 'teal', Handshake, '/hubin/mitra'),
      ],
    ],
  })

/**
 * Loans and repairs can be reached twice: the dock entries open the sections 'pinjam' and 'servis'
 * of this tab, and the menu links ending in '-full' open the pages under '/sarpras'.
 */
export const getToolmanDockItems = (subtab?: Section) =>
  divisionDock({
    tabs: ['toolman'],
    subtab,
    home: 'ringkasan',
    entries: [
      home('toolman_ringkasan', 'Beranda Bengkel'),
      ['toolman_pinjam', 'Peminjaman Alat', 'Pinjam', ArrowLeftRight, 'pinjam'],
      ['toolman_servis', 'Perbaikan & Servis', 'Servis', Wrench, 'servis'],
    ],
    menu: [
      'toolman_menu',
      'Menu Teknisi Bengkel',
      'Menu Toolman',
      [
        child('alat', 'Alat', 'teal', Package, address('toolman', 'alat')),
        child('rekap', 'Cetak', 'slate', Printer, address('toolman', 'rekap')),
        child('loans-full', 'Sirkulasi', 'indigo', ArrowLeftRight, '/sarpras/loans'),
        child('maintenance-full', 'Servis', 'amber', Wrench, '/sarpras/maintenance'),
      ],
    ],
  })

/**
 * Two tabs share this dock, yet the menu links are addressed to 'satpam' alone. The home section
 * is 'scan', an ordinary entry instead of one made by home(), so opening the tab 'gerbang' without
 * a section marks 'satpam_scan'.
 */
export const getSatpamDockItems = (subtab?: Section) =>
  divisionDock({
    tabs: ['satpam', 'gerbang'],
    subtab,
    home: 'scan',
    entries: [
      ['satpam_scan', 'Terminal Scan Gerbang', 'Scan', ScanLine, 'scan'],
      ['satpam_tamu', 'Buku Tamu Pos Satpam', 'Tamu', BookUser, 'buku_tamu'],
      ['satpam_izin', 'Verifikasi Izin Siswa Keluar', 'Izin', DoorOpen, 'izin_keluar'],
    ],
    menu: [
      'satpam_menu',
      'Operasional Pos Keamanan',
      'Menu Satpam',
      [
        child('pelanggaran', 'Pelanggaran Gerbang', 'rose', ShieldAlert, address('satpam', 'pelanggaran')),
        child('traffic', 'Trafik & Monitoring Gerbang', 'teal', Gauge, address('satpam', 'traffic')),
      ],
    ],
  })

/**
 * No home is named, so the bare tab marks nothing, while a section without an entry, such as
 * 'beranda', marks the menu. The title falls back to 'Menu Jurusan' when the programme is null or
 * left out, or its name is missing or empty. The programme comes first, so a caller with only a
 * section passes null before it.
 */
export const getKaprogDockItems = (jurusan?: { nama?: string } | null, subtab?: Section) =>
  divisionDock({
    tabs: ['kaprog'],
    subtab,
    entries: [
      ['kaprog_siswa', 'Data Siswa Jurusan', 'Siswa', Users, 'siswa'],
      ['kaprog_pkl', 'PKL & Industri Mitra', 'PKL', Briefcase, 'pkl'],
      ['kaprog_kehadiran', 'Presensi Rombel Jurusan', 'Presensi', ClipboardCheck, 'kehadiran'],
    ],
    menu: ['kaprog_menu', `Menu ${jurusan?.nama || 'Jurusan'}`, 'Menu Jurusan', getKaprogMenuLinks()],
  })

/**
 * The dashboard tab is 'binaan', although the ids and the menu speak of walas. The class only
 * completes the menu's title: '10A' gives 'Menu Kelas 10A'.
 */
export const getWalasDockItems = (kelas = '', subtab?: Section) =>
  divisionDock({
    tabs: ['binaan'],
    subtab,
    home: 'ringkasan',
    entries: [
      home('walas_beranda', 'Beranda Rombel Binaan'),
      ['walas_presensi', 'Presensi Rombel Binaan', 'Presensi', ClipboardCheck, 'presensi'],
      ['walas_izin', 'Persetujuan Izin Siswa', 'Izin', MailCheck, 'izin'],
    ],
    menu: ['walas_menu', `Menu Kelas ${kelas}`, 'Menu Walas', getWalasMenuLinks()],
  })

/** People who also have a portal of their own go back there, office staff to their first page. */
export function getTuDockItems(
  heading: { label?: string; badge?: string } = {},
  subtab?: Section,
  hasPortal = false,
  can?: CapabilityCheck,
) {
  // The covered list holds the sections of the three entries and also 'beranda', which has no
  // entry but is where the back item leads for those without a portal. The tests expect 'beranda'
  // to mark nothing here, whereas in the programme head's dock it marks the menu. A section added
  // to the entries belongs in this list as well. The capability check goes only to the menu links;
  // the three entries do not depend on it.
  const dock = divisionDock({
    tabs: ['kepegawaian'],
    subtab,
    back: hasPortal ? back() : backTo(address('kepegawaian', 'beranda')),
    entries: [
      ['tu_surat_masuk', 'Surat Masuk', 'Masuk', MailCheck, 'surat-masuk'],
      ['tu_surat_keluar', 'Surat Keluar', 'Keluar', FileOutput, 'surat-keluar'],
      ['tu_buku_induk', 'Buku Induk & Klapper', 'Klapper', BookOpenCheck, 'buku-induk'],
    ],
    menu: ['tu_menu', heading.label || 'Menu Tata Usaha', 'Menu TU', getTuMenuLinks(can)],
    covered: ['beranda', 'surat-masuk', 'surat-keluar', 'buku-induk'],
  })
  // The badge is put on afterwards, since the menu is described by id, titles and links only. The
  // id compared here must stay equal to the one in the menu above, or the badge silently
  // disappears. The item is copied, not changed in place, and without a badge in the heading the
  // field is set to undefined.
  return dock.map((item) => (item.id === 'tu_menu' ? { ...item, badge: heading.badge } : item))
}
