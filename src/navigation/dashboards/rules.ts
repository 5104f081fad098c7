/*
 * Decides which dashboards a person is offered and how each is presented. dashboardFactsOf
 * combines role flags, the teacher's record and capabilities into one set of facts. dashboardsFor
 * tests the fixed table against these facts and the school's level, and adjusts the label or
 * address of a few cards. activeDashboardOf and hasDashboard then search that result, not the
 * table, so they know only what the person was offered.
 */
import {
  BookOpen,
  Briefcase,
  BriefcaseBusiness,
  Building2,
  ClipboardCheck,
  FolderOpen,
  Gavel,
  Handshake,
  HeartHandshake,
  Landmark,
  Medal,
  Moon,
  ScanLine,
  School,
  ShieldCheck,
  Store,
  Trophy,
  Users,
  Wrench,
  type LucideIcon,
} from 'lucide-react'

import { suitsLevel } from '@/academic/rules'
import type { Capability } from '@/core/auth'
import type { RoleFlags } from '@/core/roles'
import type { SessionUser } from '@/core/session'
import type { EcosystemId } from '@/core/workspaces'
import type { Hue } from '@/navigation/rules'

/**
 * The role flags with further answers added. Where a name occurs in both, the value from
 * dashboardFactsOf replaces the flag.
 */
type Facts = RoleFlags & {
  jenjang?: string | null
  isAdminRole: boolean
  isTuStaff: boolean
  /**
   * Teaching staff in the narrow sense: neither the principal nor anyone who counts as office
   * staff.
   */
  isPendidik: boolean
  /** A treasurer or registrar who also gives lessons needs all that teachers have. */
  teaches: boolean
  /**
   * Gate staff with no other task, unlike hasGerbangDuty, which also holds for people who do gate
   * duty beside their work.
   */
  isPureGerbangStaff: boolean
  hasGerbangDuty: boolean
  tuTabMeta: { label: string; shortLabel: string; badge: string }
  /**
   * Empty when there is no class.
   */
  waliKelasNama: string
}

/**
 * Order is precedence: the first flag that is set names the office card. Somebody with both
 * correspondence and finance is shown as Persuratan.
 */
const officeTabs: [flag: keyof RoleFlags, label: string, shortLabel: string, badge: string][] = [
  ['isTUKepala', 'Tata Usaha', 'TU', 'KOR TU'],
  ['isTUKepegawaian', 'TU Kepegawaian', 'Kepegawaian', 'DAPODIK'],
  ['isTUPersuratan', 'TU Persuratan', 'Persuratan', 'SURAT'],
  ['isTUKeuangan', 'TU Keuangan', 'Keuangan', 'SPP'],
  ['isTUSarpras', 'TU Sarpras & Logistik', 'Logistik', 'KIB'],
]

/** What the dashboards want to know beyond the flags. Some rules are stricter here, so the two never stand in for each other. */
export function dashboardFactsOf(
  user: SessionUser | null,
  flags: RoleFlags,
  isAdmin: boolean,
  can: (code: Capability) => boolean,
): Facts {
  const guru = user?.guru_profile
  const role = user?.role.name ?? ''
  // The teacher's record comes before the account, and an empty value falls through. The result is
  // in upper case, or empty when no kind is recorded.
  const kind = (guru?.jenis_ptk || user?.jenis_ptk || '').toUpperCase()
  const { isKepsek, isKurikulum, isGerbang, isWaliKelas } = flags
  // Wider than the flag passed in: these two role names are enough by themselves.
  const isAdminRole = isAdmin || role === 'ADMIN' || role === 'SUPERADMIN'
  const isTuStaff = flags.isTU || role === 'TU' || kind === 'TENAGA_KEPENDIDIKAN' || !!guru?.is_tu
  // Used only when no kind of staff is recorded. A recorded kind decides alone, even against the
  // role name.
  const seemsTeacher = role === 'GURU' || !!user?.isTeacher || !!guru || isWaliKelas
  // Records from before the kinds of staff were renamed say GURU.
  const isEducator = kind ? ['PENDIDIK', 'GURU'].includes(kind) : seemsTeacher && !isTuStaff
  // Stricter than isEducator: a treasurer who gives lessons is not isPendidik, but `teaches` is
  // true for them.
  const isPendidik = !isTuStaff && !isKepsek && isEducator
  const interns = guru?.active_pkl_count
  // A numeric count above zero is enough by itself. Otherwise the supervisor mark is needed, and a
  // missing count is then read as 1: marked without a count supervises, marked with a count of 0
  // does not.
  const supervises =
    (typeof interns === 'number' && interns > 0) || (!!guru?.is_pembimbing_pkl && Number(interns ?? 1) > 0)
  // A gate post beside teaching, administration, leading the school or the curriculum post does
  // not make somebody pure gate staff. The role names in the next line do so regardless.
  const isOnlyGate = isGerbang && !isEducator && !isAdminRole && !isKepsek && !isKurikulum
  const isPureGerbangStaff = ['GERBANG', 'PETUGAS_GERBANG'].includes(role) || isOnlyGate
  // Scanning rights alone give gate duty, but not to administrators, the principal or the
  // curriculum post, as hasGerbangDuty shows below.
  const mayScan = can('attendance.gate.scan') || can('attendance.gate.tap.entry') || can('dashboard.view.gerbang')
  // Without any office flag the general name is used, with TU as both short label and badge.
  const [, label, shortLabel, badge] = officeTabs.find(([flag]) => flags[flag]) ?? ['', 'Tata Usaha', 'TU', 'TU']
  // The flags must be spread first. isPembimbingPkl is among those replaced, by a value that
  // follows the internship count and is false for a principal.
  return {
    ...flags,
    jenjang: user?.tenant?.jenjang,
    isAdminRole,
    isTuStaff,
    isPendidik,
    teaches: isEducator && !isKepsek,
    isPembimbingPkl: !isKepsek && supervises,
    isPureGerbangStaff,
    hasGerbangDuty: isGerbang || isPureGerbangStaff || (!isAdminRole && !isKurikulum && !isKepsek && mayScan),
    waliKelasNama: guru?.wali_kelas_di?.nama_kelas ?? '',
    tuTabMeta: { label, shortLabel, badge },
  }
}

/**
 * One card in the dashboard switcher. The id, code, tabKey and roleEcosystem are all names by
 * which hasDashboard finds it, so changing one can break a caller that asks by that name.
 */
export type RoleDashboardOption = {
  id: string
  code: string
  /** The `tab` in its address. */
  tabKey: string
  label: string
  shortLabel: string
  description: string
  /**
   * Usually /dashboard with the card's tab, but not for all. dashboardsFor replaces it for some
   * people.
   */
  targetPath: string
  color: Hue
  icon: LucideIcon
  roleEcosystem: EcosystemId
  category: 'kontrol' | 'akademik' | 'kesiswaan'
  /**
   * Set for the office card alone, from tuTabMeta.
   */
  badge?: string
}

/**
 * A test for one card. `canAny` is true as soon as one of the given codes is granted.
 */
type OfferedWhen = (facts: Facts & { isPengujiSidang: boolean }, canAny: (...codes: Capability[]) => boolean) => boolean

/**
 * The options are offered in the order of this table, since dashboardsFor only filters and maps.
 * The `offered` test stays private to the table and is stripped from the results.
 */
const dashboards: (RoleDashboardOption & { offered: OfferedWhen })[] = [
  {
    id: 'dash-kepsek',
    code: 'KEPSEK',
    tabKey: 'kepsek',
    label: 'Dashboard Kepala Sekolah',
    shortLabel: 'Kepsek',
    description: 'Monitoring Eksekutif & 6 Pilar Sekolah',
    targetPath: '/dashboard?tab=kepsek',
    color: 'emerald',
    icon: Landmark,
    roleEcosystem: 'kepsek',
    category: 'kontrol',
    // For administrators who are not the principal themselves.
    offered: (is) => is.isAdminRole && !is.isKepsek,
  },
  {
    id: 'dash-kaprog',
    code: 'KAPROG',
    tabKey: 'kaprog',
    label: 'Dashboard Jurusan',
    shortLabel: 'Jurusan',
    description: 'Manajemen Kejuruan, UKK & Portofolio',
    targetPath: '/dashboard?tab=kaprog&subtab=beranda',
    color: 'amber',
    icon: Briefcase,
    roleEcosystem: 'kaprog',
    category: 'akademik',
    offered: (is) => is.isKaprog || is.isAdminRole,
  },
  {
    id: 'dash-walas',
    code: 'WALAS',
    tabKey: 'binaan',
    label: 'Dashboard Walas',
    shortLabel: 'Walas',
    description: 'Presensi, Rekap Nilai & Cetak Rapor',
    targetPath: '/dashboard?tab=binaan&subtab=ringkasan',
    color: 'blue',
    icon: School,
    roleEcosystem: 'walas',
    category: 'akademik',
    // Administrators get this card without a class of their own; dashboardsFor then gives it
    // another address.
    offered: (is) => is.isWaliKelas || is.isAdminRole,
  },
  {
    id: 'dash-tu',
    code: 'TU',
    tabKey: 'kepegawaian',
    label: 'Dashboard TU',
    shortLabel: 'TU',
    description: 'Kepegawaian, Persuratan & Rekapitulasi',
    targetPath: '/dashboard?tab=kepegawaian&subtab=beranda',
    color: 'indigo',
    icon: FolderOpen,
    roleEcosystem: 'tu',
    category: 'kontrol',
    // Its desk is closed to librarians, technicians and others without a post in the office.
    offered: (is) => is.isTU || is.isAdminRole,
  },
  {
    id: 'dash-kurikulum',
    code: 'KURIKULUM',
    tabKey: 'kurikulum',
    label: 'Dashboard Kurikulum',
    shortLabel: 'Kurikulum',
    description: 'Jadwal Mengajar, Delegasi KBM & Bank Soal',
    targetPath: '/dashboard?tab=kurikulum',
    color: 'emerald',
    icon: BookOpen,
    roleEcosystem: 'kurikulum',
    category: 'akademik',
    // A head of department is left out even with the right or as an administrator, because the
    // first condition outweighs the rest.
    offered: (is, can) =>
      !is.isKaprog && (is.isKurikulum || is.isAdminRole || can('dashboard.view.kurikulum', 'curriculum.manage')),
  },
  {
    id: 'dash-kesiswaan',
    code: 'KESISWAAN',
    tabKey: 'kesiswaan',
    label: 'Dashboard Kesiswaan',
    shortLabel: 'Kesiswaan',
    description: 'Kedisiplinan, Poin Pelanggaran & Rekap Presensi',
    targetPath: '/dashboard?tab=kesiswaan',
    color: 'rose',
    icon: ShieldCheck,
    roleEcosystem: 'kesiswaan',
    category: 'kesiswaan',
    offered: (is, can) => is.isKesiswaan || is.isAdminRole || can('kesiswaan.view', 'kesiswaan.manage'),
  },
  {
    id: 'dash-hubin',
    code: 'HUBIN',
    tabKey: 'hubin',
    label: 'Dashboard Hubin',
    shortLabel: 'Hubin',
    description: 'Kemitraan Industri, MoU & Monitoring PKL',
    targetPath: '/dashboard?tab=hubin',
    color: 'amber',
    icon: Handshake,
    roleEcosystem: 'hubin',
    category: 'akademik',
    // Three ways in, as with several cards below: the post itself, the administrator's role, or a
    // right given directly.
    offered: (is, can) => is.isHubin || is.isAdminRole || can('hubin.view', 'hubin.manage', 'dashboard.view.hubin'),
  },
  {
    id: 'dash-bk',
    code: 'BPBK',
    tabKey: 'bpbk',
    label: 'Dashboard BK',
    shortLabel: 'BK',
    description: 'Konseling Siswa, EWS & Home Visit',
    targetPath: '/dashboard?tab=bpbk',
    color: 'purple',
    icon: HeartHandshake,
    roleEcosystem: 'bpbk',
    category: 'kesiswaan',
    offered: (is, can) => is.isBpbk || is.isAdminRole || can('bpbk.view', 'bpbk.manage'),
  },
  {
    id: 'dash-bkk',
    code: 'BKK',
    tabKey: 'bkk',
    label: 'Dashboard BKK',
    shortLabel: 'BKK',
    description: 'Tracer Study Alumni & Lowongan Kerja',
    targetPath: '/dashboard?tab=bkk',
    color: 'cyan',
    icon: BriefcaseBusiness,
    roleEcosystem: 'bkk',
    category: 'kesiswaan',
    // The industry relations post brings this card along, while the reverse does not hold.
    offered: (is, can) => is.isBkk || is.isHubin || is.isAdminRole || can('bkk.view', 'bkk.manage'),
  },
  {
    id: 'dash-sarpras',
    code: 'SARPRAS',
    tabKey: 'sarpras',
    label: 'Dashboard Sarpras',
    shortLabel: 'Sarpras',
    description: 'Inventarisasi Aset, Ruangan & Logistik',
    targetPath: '/dashboard?tab=sarpras',
    color: 'teal',
    icon: Building2,
    roleEcosystem: 'sarpras',
    category: 'kontrol',
    // Workshop heads and toolmen are offered this card beside their own. Unlike the next one, it
    // is not closed to a principal.
    offered: (is, can) =>
      is.isSarpras || is.isKabeng || is.isToolman || is.isAdminRole || can('sarpras.view', 'sarpras.manage'),
  },
  {
    id: 'dash-toolman',
    code: 'TOOLMAN',
    tabKey: 'toolman',
    label: 'Dashboard Toolman',
    shortLabel: 'Toolman',
    description: 'Peminjaman Alat Praktik & Perawatan Bengkel',
    targetPath: '/dashboard?tab=toolman',
    color: 'amber',
    icon: Wrench,
    roleEcosystem: 'toolman',
    category: 'kontrol',
    // The principal is excluded first, so neither rights nor the administrator's role bring the
    // card back. The next three cards work the same way.
    offered: (is, can) =>
      !is.isKepsek && (is.isToolman || is.isKabeng || is.isAdminRole || can('sarpras.view', 'sarpras.manage')),
  },
  {
    id: 'dash-ekskul',
    code: 'EKSKUL',
    tabKey: 'ekskul',
    label: 'Dashboard Ekstrakurikuler',
    shortLabel: 'Ekskul',
    description: 'Presensi Eskul & Rekap Prestasi Siswa',
    targetPath: '/dashboard?tab=ekskul',
    color: 'indigo',
    icon: Trophy,
    roleEcosystem: 'ekskul',
    category: 'kesiswaan',
    // Student affairs staff are included beside the coaches, whether by post or by right.
    offered: (is, can) =>
      !is.isKepsek &&
      (is.isPembinaEskul || is.isKesiswaan || is.isAdminRole || can('kesiswaan.view', 'kesiswaan.manage')),
  },
  {
    id: 'dash-ketarunaan',
    code: 'KETARUNAAN',
    tabKey: 'ketarunaan',
    label: 'Dashboard Ketarunaan',
    shortLabel: 'Ketarunaan',
    description: 'Disiplin Taruna, Peleton & Korps Pembina',
    targetPath: '/dashboard?tab=ketarunaan',
    color: 'rose',
    icon: Medal,
    roleEcosystem: 'ketarunaan',
    category: 'kesiswaan',
    // No capability opens this card or the next; only posts and the administrator's role do.
    offered: (is) => !is.isKepsek && (is.isKetarunaan || is.isKesiswaan || is.isAdminRole),
  },
  {
    id: 'dash-dhuha',
    code: 'DHUHA',
    tabKey: 'dhuha',
    label: 'Dashboard Dhuha',
    shortLabel: 'Dhuha',
    description: 'Pembiasaan Sholat Dhuha & Jamaah Rombel',
    targetPath: '/dashboard?tab=dhuha',
    color: 'emerald',
    icon: Moon,
    roleEcosystem: 'dhuha',
    category: 'kesiswaan',
    offered: (is) => !is.isKepsek && (is.isPembinaDhuha || is.isKesiswaan || is.isAdminRole),
  },
  {
    id: 'dash-pembimbing-pkl',
    code: 'PKL',
    tabKey: 'pembimbing_pkl',
    label: 'Dashboard Pembimbing PKL',
    shortLabel: 'PKL',
    description: 'Monitoring Kehadiran & Jurnal PKL Siswa',
    targetPath: '/dashboard?tab=pembimbing_pkl',
    color: 'teal',
    icon: Users,
    roleEcosystem: 'pembimbing_pkl',
    category: 'akademik',
    // Depends on supervising interns and nothing else, so an administrator without interns does
    // not see it.
    offered: (is) => is.isPembimbingPkl,
  },
  {
    id: 'dash-koperasi',
    code: 'KOPERASI',
    tabKey: 'koperasi',
    label: 'Dashboard Koperasi',
    shortLabel: 'Koperasi',
    description: 'Kasir POS, Tabungan & Keuangan Anggota',
    targetPath: '/cooperative/pos',
    color: 'emerald',
    icon: Store,
    roleEcosystem: 'koperasi',
    category: 'kontrol',
    // Wider than the right to sell: the post alone is enough for the card, and dashboardsFor then
    // decides between the till and the cooperative's own dashboard.
    offered: (is, can) => is.isKoperasi || is.isAdminRole || can('coop.pos.access', 'coop.manage'),
  },
  {
    id: 'dash-satpam',
    code: 'SATPAM',
    tabKey: 'satpam',
    label: 'Pos Satpam & Gerbang',
    shortLabel: 'Satpam',
    description: 'Presensi Tap Kartu / QR Gate Scanner',
    targetPath: '/dashboard?tab=satpam',
    color: 'rose',
    icon: ScanLine,
    roleEcosystem: 'satpam',
    category: 'kesiswaan',
    // hasGerbangDuty withholds duty by scanning rights from principals and the curriculum post,
    // but the scan right named here still offers them the card.
    offered: (is, can) => is.hasGerbangDuty || is.isAdminRole || can('attendance.gate.scan'),
  },
  {
    id: 'dash-piket',
    code: 'PIKET',
    tabKey: 'kelola',
    label: 'Dashboard Piket',
    shortLabel: 'Piket',
    description: 'Izin Siswa, Dispen & Presensi Harian Guru',
    targetPath: '/dashboard?tab=kelola',
    color: 'blue',
    icon: ClipboardCheck,
    roleEcosystem: 'piket',
    category: 'kesiswaan',
    // Needs the duty itself. Principals and heads of department are left out although they may
    // have it.
    offered: (is) => is.isPiketGuru && !is.isKepsek && !is.isKaprog,
  },
  {
    id: 'dash-penguji-sidang',
    code: 'SIDANG',
    tabKey: 'sidang_guru',
    label: 'Meja Penguji Sidang PKL',
    shortLabel: 'Sidang',
    description: 'Penilaian Ujian Laporan Praktik Kerja Lapangan',
    targetPath: '/dashboard?tab=ringkasan&subtab=sidang_guru',
    color: 'amber',
    icon: Gavel,
    roleEcosystem: 'pembimbing_pkl',
    category: 'akademik',
    // The one test that uses isPengujiSidang, which comes from loaded students and not from
    // dashboardFactsOf. Its address opens the tab `ringkasan`; the card's own tabKey appears there
    // as the subtab.
    offered: (is) => is.isPengujiSidang && !is.isKepsek,
  },
]

/** The dashboards that somebody may change to. */
export function dashboardsFor(facts: Facts & { isPengujiSidang: boolean }, can: (code: Capability) => boolean) {
  const canAny = (...codes: Capability[]) => codes.some(can)
  const { shortLabel, badge } = facts.tuTabMeta
  // A card must pass both its own test and the school's level. The level is asked by tabKey, so
  // suitsLevel has to know a card by that name.
  return dashboards
    .filter(({ offered, tabKey }) => offered(facts, canAny) && suitsLevel(tabKey, facts.jenjang))
    .map(({ offered: _offered, ...option }): RoleDashboardOption => {
      // The long label stays as it is; only the short label and the badge follow the post. A
      // finance clerk sees Keuangan with the badge SPP.
      if (option.id === 'dash-tu') return { ...option, shortLabel, badge }
      // An administrator without a class of his own looks after everybody's.
      if (option.id === 'dash-walas' && !facts.isWaliKelas) return { ...option, targetPath: '/kurikulum/wali-kelas' }
      // To others the till shows what a member can buy.
      const sells =
        facts.isAdminRole || canAny('cooperative.store.orders.manage', 'coop.pos.access', 'cooperative.pos.access')
      // Changes are made on a copy, since the table is shared by all calls. A cooperative auditor
      // without selling rights goes to /cooperative/dashboard, while a cashier or an administrator
      // keeps /cooperative/pos.
      return option.id === 'dash-koperasi' && !sells ? { ...option, targetPath: '/cooperative/dashboard' } : option
    })
}

/** The one that an address shows. */
export const activeDashboardOf = (options: RoleDashboardOption[], tab: string | null) =>
  tab ? options.find(({ tabKey, targetPath }) => tabKey === tab || targetPath.includes(`tab=${tab}`)) : undefined

/** Takes any of a dashboard's names: `dash-walas`, `WALAS` and `binaan` are one. */
export function hasDashboard(options: RoleDashboardOption[], key: string) {
  // Lowered before the prefix is cut, so DASH-WALAS works as well and becomes walas.
  const wanted = key.toLowerCase().replace(/^dash-/, '')
  // Names need not be unique: the internship supervisor's and the examiner's cards share the
  // ecosystem pembimbing_pkl, so that key is found when either is offered. For the counselling
  // card both bk, from its id, and bpbk fit.
  return options.some(({ id, code, tabKey, roleEcosystem }) =>
    [roleEcosystem, code, id.replace(/^dash-/, ''), tabKey].some((name) => name.toLowerCase() === wanted),
  )
}
