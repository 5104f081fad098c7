/*
 * Decides from a user's record and rights what that person is at the school and what is open to
 * them. `roleFlagsOf` comes first and turns positions, profile and rights into flags;
 * `dashboardFactsOf` builds on those flags, and `dashboardsFor` asks the rule of each dashboard
 * about the facts. Modules and workspaces are worked out apart from that chain, from tables of
 * roles, positions and capability codes. The functions keep no state, and the order of the tables
 * is the order of what they return.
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

import type { SessionUser } from '@/core/session'
import type { EcosystemId } from '@/navigation/ecosystem/rules'
import { collectPositionCodes, cooperativePosts } from '@/navigation/home/rules'
import type { Hue } from '@/navigation/menus/catalogs/rules'

/**
 * Only real numbers count. The text '3' gives false, as do null, a missing value, NaN and 0.
 */
const isPositive = (count: unknown) => typeof count === 'number' && count > 0

/** Who somebody is at the school, as screens ask for it. `can` tells what the user's rights allow. */
export function roleFlagsOf(user: SessionUser | null, can: (code: string) => boolean) {
  // Most flags below rest on this list. The codes are compared exactly, so a position has to
  // arrive in the spelling used here, such as 'KEPALA_SEKOLAH'.
  const codes = collectPositionCodes(user)
  const has = (...wanted: string[]) => wanted.some((code) => codes.includes(code))
  // Without a user the answer is no before `can` is asked, so a checker that allows everything
  // cannot give rights to nobody.
  const canAny = (...wanted: string[]) => !!user && wanted.some(can)
  const guru = user?.guru_profile
  // An empty name matches no role. The optional step covers only the user: a user without a `role`
  // object would throw here.
  const role = user?.role.name ?? ''

  const isTUKepala = has('TU_KEPALA')
  // Taken out of the object below because `isHubin` needs it: a head of department does not count
  // as hubin, even when holding that position or its rights.
  const isKaprog = has('KAPROG')
  // Any of the three is enough, so the flag can be true for somebody with no class on record. Code
  // that needs the class must still check `walikelasKelas`.
  const isWaliKelas = has('WALIKELAS') || !!guru?.wali_kelas_di || canAny('dashboard.view.walikelas')
  const isKepsek = has('KEPALA_SEKOLAH') || canAny('dashboard.view.kepsek')
  // The role name is one sign among several; a student profile or student id is enough, whatever
  // the role is called.
  const isSiswa = ['SISWA', 'STUDENT'].includes(role) || !!user?.isStudent || !!user?.siswa_profile || !!user?.siswa_id
  // The class on the user's own record wins over the one in the teacher profile. If either is
  // found, `walikelasKelasIds` holds just that id; otherwise it falls back to `kelas_ids`, and to
  // an empty list when those are missing too.
  const homeroom = user?.walikelas_kelas?.id ?? guru?.wali_kelas_di?.id
  // Some flags appear under two names with one value, such as `isWaliKelas` and
  // `isHomeroomTeacher`, or `isKepsek` and `isKepalaSekolah`; change the constant, not one of the
  // pair. `isKoperasi` accepts any position code containing 'KOPERASI', whereas the flags for its
  // single posts need the exact code. `fasilitatorP5Count` becomes 0 when the count is missing or
  // not a number.
  return {
    isPetugasKelas: has('PETUGAS_KELAS') || canAny('dashboard.view.petugas'),
    isGerbang: has('GERBANG') || canAny('dashboard.view.gerbang'),
    isToolman: has('TOOLMAN'),
    isPiketGuru: has('PIKET') || !!guru?.is_piket_guru || (guru?.active_piket_count ?? 0) > 0 || !!user?.is_piket_guru,
    isTUKepala,
    isTuHead: isTUKepala,
    isTUPersuratan: has('TU_PERSURATAN'),
    isTUKeuangan: has('TU_KEUANGAN'),
    isTUKepegawaian: has('TU_KEPEGAWAIAN'),
    isTUSarpras: has('TU_SARPRAS'),
    isTU: has('TU_KEPALA', 'TU_PERSURATAN', 'TU_KEUANGAN', 'TU_KEPEGAWAIAN', 'TU_SARPRAS'),
    isKoperasiHead: has('KETUA_KOPERASI'),
    isKoperasiFinance: has('BENDAHARA_KOPERASI'),
    isKoperasiSecretary: has('SEKRETARIS_KOPERASI'),
    isKoperasiStore: has('MANAJER_TOKO_KOPERASI'),
    isKoperasiAuditor: has('PENGAWAS_KOPERASI'),
    isKoperasi:
      codes.some((code) => code.includes('KOPERASI')) ||
      canAny('cooperative.dashboard.view', 'cooperative.members.view', 'cooperative.pos.access'),
    isWaliKelas,
    isHomeroomTeacher: isWaliKelas,
    isBpbk: has('BPBK'),
    isPembinaEskul: has('PEMBINA_ESKUL'),
    isKetarunaan: has('KETARUNAAN'),
    isPembinaDhuha: has('KOORDINATOR_DHUHA', 'ROHIS'),
    isKaprog,
    isKabeng: has('KABENG'),
    isPembimbingPkl: has('PEMBIMBING_PKL') || isPositive(guru?.active_pkl_count) || isPositive(user?.active_pkl_count),
    isKurikulum: has('KURIKULUM'),
    isKesiswaan: has('KESISWAAN'),
    // Not by the e-mail address: people choose that themselves.
    isHubin: !isKaprog && (has('HUBIN') || canAny('hubin.partners.manage', 'hubin.mou.manage')),
    isBkk: has('BKK'),
    isSarpras: has('SARPRAS'),
    isKepsek,
    isKepalaSekolah: isKepsek,
    isSiswa,
    isStudent: isSiswa,
    isFasilitatorP5: !!guru?.is_fasilitator_p5 || !!user?.is_fasilitator_p5,
    walikelasKelas: user?.walikelas_kelas ?? guru?.wali_kelas_di ?? undefined,
    walikelasKelasIds: homeroom ? [homeroom] : (user?.kelas_ids ?? []),
    kaprogJurusan: user?.kaprog_jurusan ?? undefined,
    kaprogUnitIds: user?.unit_ids ?? [],
    activeGuruId: guru?.id ?? user?.guru_id ?? user?.Guru?.id,
    fasilitatorP5Count: Number(guru?.active_p5_count) || 0,
  }
}

/**
 * Derived from the function, so a flag added there is at once known to the facts, to `officeTabs`
 * and to the dashboards' rules.
 */
export type RoleFlags = ReturnType<typeof roleFlagsOf>

/** A module is shown to a role, to whoever holds a position, and by the beginnings of capability codes. */
type ModuleRule = { roles?: string[]; positions?: string[]; capabilities?: string[]; roleWith?: Record<string, string> }

/**
 * Whoever has one of these two role names sees the module without any position or right.
 */
const everybody = ['GURU', 'SISWA']

/**
 * The order here is the order shown. `as const` keeps the ids as literal types, which is what ties
 * `moduleRules` to this list.
 */
export const moduleCatalog = [
  { id: 'academic', label: 'Akademik' },
  { id: 'attendance', label: 'Presensi' },
  { id: 'kurikulum', label: 'Kurikulum' },
  { id: 'cbt', label: 'Ujian Berbasis Komputer' },
  { id: 'rapor', label: 'Nilai & Rapor' },
  { id: 'kesiswaan', label: 'Kesiswaan' },
  { id: 'bpbk', label: 'BK / Konseling' },
  { id: 'correspondence', label: 'Persuratan' },
  { id: 'whatsapp', label: 'WhatsApp' },
  { id: 'cooperative', label: 'Koperasi' },
  { id: 'sarpras', label: 'Sarana & Prasarana' },
  { id: 'hubin', label: 'Hubungan Industri' },
  { id: 'bkk', label: 'Bursa Kerja Khusus' },
  { id: 'settings', label: 'Pengaturan' },
] as const

export type ModuleCatalogEntry = (typeof moduleCatalog)[number]

/**
 * Must hold a rule for each id in the catalogue, or it does not compile. The capabilities are
 * beginnings, so the final dot matters: 'bk.' leaves 'bkk.manage' alone, where 'bk' would take it
 * in. A full code also covers longer ones, as 'sarpras.loans.manage' does
 * 'sarpras.loans.manage.all'. `roleWith` asks for both: a GURU sees kurikulum by role only
 * together with a code that starts with 'academic.schedules.'.
 */
const moduleRules: Record<ModuleCatalogEntry['id'], ModuleRule> = {
  academic: {
    roles: everybody,
    positions: ['KEPALA_SEKOLAH', 'TU_KEPALA', 'TU_KEPEGAWAIAN', 'KURIKULUM', 'WALIKELAS'],
    capabilities: ['academic.'],
  },
  attendance: {
    roles: everybody,
    positions: ['GERBANG', 'PETUGAS_KELAS', 'KEPALA_SEKOLAH', 'KESISWAAN', 'WALIKELAS'],
    capabilities: ['attendance.'],
  },
  kurikulum: {
    positions: ['KURIKULUM', 'KEPALA_SEKOLAH'],
    capabilities: ['curriculum.', 'academic.teaching.'],
    roleWith: { GURU: 'academic.schedules.', SISWA: 'academic.schedules.view.list' },
  },
  cbt: { roles: everybody, positions: ['KURIKULUM', 'KEPALA_SEKOLAH', 'WALIKELAS'], capabilities: ['cbt.'] },
  rapor: {
    roles: everybody,
    positions: ['KURIKULUM', 'WALIKELAS', 'KEPALA_SEKOLAH'],
    capabilities: ['academic.activities.grades.', 'academic.pleno.', 'rapor.'],
  },
  kesiswaan: {
    roles: everybody,
    positions: ['KESISWAAN', 'PEMBINA_ESKUL', 'KETUA_PEMBINA_TARUNA', 'BPBK', 'GERBANG', 'WALIKELAS', 'KEPALA_SEKOLAH'],
    capabilities: ['affairs.'],
  },
  bpbk: { roles: everybody, positions: ['BPBK', 'KEPALA_SEKOLAH', 'WALIKELAS'], capabilities: ['bk.'] },
  correspondence: {
    positions: ['TU_PERSURATAN', 'TU_KEPALA', 'KEPALA_SEKOLAH'],
    capabilities: ['correspondence.inbox.manage', 'correspondence.outbox.manage', 'correspondence.outbox.sign'],
  },
  whatsapp: { capabilities: ['whatsapp.manage.config', 'notify.send.test.whatsapp'] },
  cooperative: { roles: everybody, positions: cooperativePosts, capabilities: ['cooperative.'] },
  sarpras: {
    positions: ['SARPRAS', 'TU_SARPRAS', 'TOOLMAN', 'KABENG', 'KEPALA_SEKOLAH'],
    capabilities: ['sarpras.inventory.manage', 'sarpras.loans.manage', 'sarpras.repairs.manage'],
  },
  hubin: {
    positions: ['HUBIN', 'KAPROG', 'KEPALA_SEKOLAH'],
    capabilities: ['hubin.guidance.manage', 'hubin.pkl.manage', 'hubin.self.pkl', 'hubin.self.logbook'],
  },
  bkk: {
    positions: ['BKK', 'SUB_BKK_PENYALURAN', 'HUBIN', 'KEPALA_SEKOLAH'],
    capabilities: ['bkk.manage', 'hubin.bkk.manage', 'hubin.tracer.manage'],
  },
  settings: { capabilities: ['core.system.config.view', 'core.users.roles.update', 'core.users.create'] },
}

/** The modules that somebody sees, in the catalogue's order. */
export function isModuleVisible(capabilities: string[] = [], roleName = '', positions: string[] = []) {
  // Role and positions are trimmed and put in capitals before comparing, so 'toolman' meets
  // 'TOOLMAN'. The tables must therefore be written in capitals.
  const role = roleName.trim().toUpperCase()
  const codes = positions.map((code) => code.trim().toUpperCase())
  // Capability codes are only trimmed; their case has to be right already.
  const canSome = (starts: string[]) =>
    capabilities.some((code) => starts.some((start) => code.trim().startsWith(start)))
  // The right to the system configuration counts as much as an administrator's role. The spread
  // returns a fresh array, so a caller who sorts it does not disturb the catalogue.
  if (['ADMIN', 'SUPERADMIN'].includes(role) || canSome(['core.system.config'])) return [...moduleCatalog]
  // Stands before the general rules, so an external member sees this one module whatever positions
  // or further rights are passed along. Only the configuration right above comes first.
  if (role === 'ANGGOTA_KOPERASI_EXTERNAL') return moduleCatalog.filter(({ id }) => id === 'cooperative')
  return moduleCatalog.filter(({ id }) => {
    const rule = moduleRules[id]
    // Undefined for modules without `roleWith` and for roles it does not name; the last condition
    // is then false.
    const extra = rule.roleWith?.[role]
    // One of the four is enough. A rule without roles or positions, such as that of settings, is
    // decided by capabilities alone.
    return (
      rule.roles?.includes(role) ||
      rule.positions?.some((code) => codes.includes(code)) ||
      canSome(rule.capabilities ?? []) ||
      (!!extra && canSome([extra]))
    )
  })
}

/**
 * A workspace may name a capability, a position or both, and with both either one opens it. A
 * definition with neither is not opened by `opens`.
 */
export type WorkspaceDefinition = {
  id: string
  label: string
  desc: string
  ecosystem: EcosystemId
  /** The page that it opens with. */
  defaultPath: string
  /**
   * Compared as a whole, unlike the beginnings in `moduleRules`: 'bpbk.view.all' would not open a
   * workspace that asks for 'bpbk.view'.
   */
  requiredCapability?: string
  /**
   * Has to be spelled as `collectPositionCodes` returns it, for example 'WALIKELAS' for somebody
   * entered as 'Wali Kelas'.
   */
  requiredPositionCode?: string
  /** Pages outside the workspace's own menu that its people may reach. */
  crossModulePaths?: string[]
  /** Words that pick its entries from the school's menu by their group. */
  targetGroupKeywords?: string[]
}

/** The first one is for whoever has no other. */
export const workspaceDefinitions: WorkspaceDefinition[] = [
  {
    id: 'TEACHER_WORKSPACE',
    label: 'Ruang Pendidik',
    desc: 'Jadwal mengajar, presensi dan nilai',
    ecosystem: 'portal',
    defaultPath: '/dashboard?tab=ringkasan',
  },
  {
    id: 'STUDENT_WORKSPACE',
    label: 'Ruang Siswa',
    desc: 'Kehadiran, ujian dan catatan',
    ecosystem: 'siswa',
    defaultPath: '/dashboard?tab=ringkasan',
  },
  {
    id: 'KEPSEK_WORKSPACE',
    label: 'Kepala Sekolah',
    desc: 'Pemantauan seluruh sekolah',
    ecosystem: 'kepsek',
    defaultPath: '/dashboard?tab=kepsek',
    requiredCapability: 'dashboard.view.kepsek',
    requiredPositionCode: 'KEPALA_SEKOLAH',
  },
  {
    id: 'KURIKULUM_WORKSPACE',
    label: 'Kurikulum',
    desc: 'Jadwal, pembagian tugas dan perangkat ajar',
    ecosystem: 'kurikulum',
    defaultPath: '/dashboard?tab=kurikulum',
    requiredCapability: 'dashboard.view.kurikulum',
    requiredPositionCode: 'KURIKULUM',
    crossModulePaths: ['/attendance/rekap', '/rapor/cetak'],
    targetGroupKeywords: ['kurikulum', 'akademik', 'rapor', 'cbt'],
  },
  {
    id: 'AKADEMIK_WORKSPACE',
    label: 'Data Akademik',
    desc: 'Tahun pelajaran, kelas, mapel dan guru',
    ecosystem: 'admin',
    defaultPath: '/academic/kelas',
    requiredCapability: 'academic.classes.create',
    targetGroupKeywords: ['akademik', 'data master'],
  },
  {
    id: 'WALIKELAS_WORKSPACE',
    label: 'Wali Kelas',
    desc: 'Presensi, nilai dan rapor satu kelas',
    ecosystem: 'walas',
    defaultPath: '/dashboard?tab=binaan&subtab=ringkasan',
    requiredCapability: 'dashboard.view.walikelas',
    requiredPositionCode: 'WALIKELAS',
  },
  {
    id: 'KESISWAAN_WORKSPACE',
    label: 'Kesiswaan',
    desc: 'Kedisiplinan, prestasi dan kegiatan',
    ecosystem: 'kesiswaan',
    defaultPath: '/dashboard?tab=kesiswaan',
    requiredCapability: 'kesiswaan.view',
    requiredPositionCode: 'KESISWAAN',
    crossModulePaths: ['/attendance/rekap'],
    targetGroupKeywords: ['kesiswaan', 'presensi'],
  },
  {
    id: 'BPBK_WORKSPACE',
    label: 'BK / Konseling',
    desc: 'Kasus, konseling dan kunjungan rumah',
    ecosystem: 'bpbk',
    defaultPath: '/dashboard?tab=bpbk',
    requiredCapability: 'bpbk.view',
    requiredPositionCode: 'BPBK',
    targetGroupKeywords: ['bk', 'konseling'],
  },
  {
    id: 'HUBIN_WORKSPACE',
    label: 'Hubungan Industri',
    desc: 'Mitra, penempatan dan penilaian PKL',
    ecosystem: 'hubin',
    defaultPath: '/dashboard?tab=hubin',
    requiredCapability: 'hubin.partners.manage',
    requiredPositionCode: 'HUBIN',
    targetGroupKeywords: ['hubin', 'pkl', 'industri'],
  },
  {
    id: 'SARPRAS_WORKSPACE',
    label: 'Sarana & Prasarana',
    desc: 'Aset, peminjaman dan perbaikan',
    ecosystem: 'sarpras',
    defaultPath: '/dashboard?tab=sarpras',
    requiredCapability: 'sarpras.inventory.manage',
    requiredPositionCode: 'SARPRAS',
    targetGroupKeywords: ['sarpras', 'sarana'],
  },
  {
    id: 'KOPERASI_WORKSPACE',
    label: 'Koperasi',
    desc: 'Toko, simpanan dan pinjaman',
    ecosystem: 'koperasi',
    defaultPath: '/cooperative/dashboard',
    requiredCapability: 'cooperative.dashboard.view',
    requiredPositionCode: 'KETUA_KOPERASI',
    targetGroupKeywords: ['koperasi'],
  },
  {
    id: 'COOPERATIVE_WORKSPACE',
    label: 'Kasir Koperasi',
    desc: 'Penjualan di toko sekolah',
    ecosystem: 'koperasi',
    defaultPath: '/cooperative/pos',
    requiredCapability: 'cooperative.pos.access',
    requiredPositionCode: 'MANAJER_TOKO_KOPERASI',
    targetGroupKeywords: ['koperasi'],
  },
  {
    id: 'CBT_WORKSPACE',
    label: 'Ujian',
    desc: 'Bank soal, sesi dan hasil ujian',
    ecosystem: 'kurikulum',
    defaultPath: '/dashboard?tab=kurikulum&subtab=cbt',
    requiredCapability: 'cbt.exam.manage',
    targetGroupKeywords: ['cbt', 'ujian'],
  },
  {
    id: 'RAPOR_WORKSPACE',
    label: 'Rapor',
    desc: 'Nilai dan cetak rapor',
    ecosystem: 'kurikulum',
    defaultPath: '/rapor/cetak',
    requiredCapability: 'rapor.manage',
    targetGroupKeywords: ['rapor', 'nilai'],
  },
  {
    id: 'PERSURATAN_WORKSPACE',
    label: 'Persuratan',
    desc: 'Surat masuk, keluar dan disposisi',
    ecosystem: 'tu',
    defaultPath: '/correspondence',
    requiredCapability: 'correspondence.inbox.manage',
    targetGroupKeywords: ['surat', 'persuratan'],
  },
  {
    id: 'TU_KOORDINATOR_WORKSPACE',
    label: 'Koordinator TU',
    desc: 'Seluruh layanan tata usaha',
    ecosystem: 'tu',
    defaultPath: '/dashboard?tab=kepegawaian&subtab=beranda',
    requiredPositionCode: 'TU_KEPALA',
    targetGroupKeywords: ['tata usaha', 'surat', 'kepegawaian'],
  },
  {
    id: 'TU_PERSURATAN_WORKSPACE',
    label: 'TU Persuratan',
    desc: 'Surat dan arsip',
    ecosystem: 'tu',
    defaultPath: '/dashboard?tab=kepegawaian&subtab=surat-masuk',
    requiredPositionCode: 'TU_PERSURATAN',
    targetGroupKeywords: ['surat', 'persuratan'],
  },
  {
    id: 'TU_KEPEGAWAIAN_WORKSPACE',
    label: 'TU Kepegawaian',
    desc: 'Data guru, pegawai dan siswa',
    ecosystem: 'tu',
    defaultPath: '/dashboard?tab=kepegawaian&subtab=kepegawaian',
    requiredPositionCode: 'TU_KEPEGAWAIAN',
  },
  {
    id: 'TU_KEUANGAN_WORKSPACE',
    label: 'TU Keuangan',
    desc: 'Iuran dan keuangan sekolah',
    ecosystem: 'tu',
    defaultPath: '/dashboard?tab=kepegawaian&subtab=beranda',
    requiredPositionCode: 'TU_KEUANGAN',
    targetGroupKeywords: ['keuangan', 'spp'],
  },
  {
    id: 'TU_SARPRAS_WORKSPACE',
    label: 'TU Sarpras',
    desc: 'Pencatatan barang milik sekolah',
    ecosystem: 'tu',
    defaultPath: '/dashboard?tab=kepegawaian&subtab=beranda',
    requiredPositionCode: 'TU_SARPRAS',
  },
  {
    id: 'ADMIN_WORKSPACE',
    label: 'Administrator',
    desc: 'Pengguna, hak akses dan pengaturan',
    ecosystem: 'admin',
    defaultPath: '/dashboard?tab=admin',
    requiredCapability: 'core.users.create',
    targetGroupKeywords: ['pengaturan', 'sistem'],
  },
]

/** The workspaces that rights or a position open. Administrators are not limited to any. */
export function getAvailableWorkspaces(user?: SessionUser | null): WorkspaceDefinition[] {
  const role = user?.role.name ?? ''
  // An empty list has several meanings: nobody is signed in, an administrator is not limited, or a
  // teacher has no further duty. The caller must tell these apart and not read it as "no access".
  // Role names are compared here without changing their case.
  if (!user || role === 'ADMIN' || role === 'SUPERADMIN' || role.startsWith('PLATFORM_')) return []
  const codes = collectPositionCodes(user)
  // The two basic workspaces are left out, since they depend on who somebody is and not on a
  // right. For the others a missing requirement counts as not met; without the `!!` checks an
  // absent code would be looked up as if it were one.
  const opens = ({ id, requiredCapability, requiredPositionCode }: WorkspaceDefinition) =>
    !['TEACHER_WORKSPACE', 'STUDENT_WORKSPACE'].includes(id) &&
    ((!!requiredCapability && !!user.capabilities?.includes(requiredCapability)) ||
      (!!requiredPositionCode && codes.includes(requiredPositionCode)))
  // Yields one workspace or none, and only for the role name 'SISWA'. The broader signs that
  // `isSiswa` accepts are not consulted.
  const own = workspaceDefinitions.filter(({ id }) => role === 'SISWA' && id === 'STUDENT_WORKSPACE')
  // The student's own workspace comes first; the rest keep the order of the definitions.
  return [...own, ...workspaceDefinitions.filter(opens)]
}

/**
 * Has the flags under their own names, though `isPembimbingPkl` is worked out anew and can differ
 * from the one in `RoleFlags`. Take it from the object that the question is about.
 */
type Facts = RoleFlags & {
  isAdminRole: boolean
  isTuStaff: boolean
  isPendidik: boolean
  isPureGerbangStaff: boolean
  /**
   * Wider than `isPureGerbangStaff`: it also holds for a teacher who has gate duty besides other
   * work.
   */
  hasGerbangDuty: boolean
  tuTabMeta: { label: string; shortLabel: string; badge: string }
  /**
   * Empty when the teacher profile names no class.
   */
  waliKelasNama: string
}

/**
 * The order is a ranking, as the first flag that is set wins. Somebody with both TU_KEUANGAN and
 * TU_SARPRAS is shown 'Keuangan' and 'SPP'; the coordinator stands on top so that this post hides
 * the narrower ones.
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
  can: (code: string) => boolean,
): Facts {
  const guru = user?.guru_profile
  const role = user?.role.name ?? ''
  // The teacher profile is asked first. `||` lets an empty text there fall through to the user's
  // own record, which `??` would not do.
  const kind = (guru?.jenis_ptk || user?.jenis_ptk || '').toUpperCase()
  const { isKepsek, isKurikulum, isGerbang, isWaliKelas } = flags
  // The caller's word or the role name is enough, so passing false does not take the status from
  // an ADMIN.
  const isAdminRole = isAdmin || role === 'ADMIN' || role === 'SUPERADMIN'
  // Goes beyond `flags.isTU`, which looks at positions only: the role 'TU', the staff kind or the
  // profile's mark count too.
  const isTuStaff = flags.isTU || role === 'TU' || kind === 'TENAGA_KEPENDIDIKAN' || !!guru?.is_tu
  // A guess from indirect signs, used only where no kind is recorded.
  const seemsTeacher = role === 'GURU' || !!user?.isTeacher || !!guru || isWaliKelas
  // Office staff and the principal are ruled out first. After that a recorded kind decides alone:
  // a GURU with any kind other than 'PENDIDIK' is no teacher here, while a GURU without a kind is
  // one.
  const isPendidik = !isTuStaff && !isKepsek && (kind ? kind === 'PENDIDIK' : seemsTeacher)
  const interns = guru?.active_pkl_count
  // A number above zero is enough by itself. Otherwise the supervisor's mark is needed, and the
  // count must not speak against it: with the mark, a missing count is read as 1 and gives true,
  // '3' gives true and 0 gives false. Without the mark, '3' gives false.
  const supervises =
    (typeof interns === 'number' && interns > 0) || (!!guru?.is_pembimbing_pkl && Number(interns ?? 1) > 0)
  // Gate duty with no other standing. A teacher who also minds the gate is left out, and so are
  // administrators, the principal and kurikulum.
  const isOnlyGate = isGerbang && !isPendidik && !isAdminRole && !isKepsek && !isKurikulum
  const isPureGerbangStaff = ['GERBANG', 'PETUGAS_GERBANG'].includes(role) || isOnlyGate
  // These rights count as a duty only for people who are neither administrator, kurikulum nor
  // principal. Those may hold them through a broad set of rights without standing at the gate.
  const mayScan = ['attendance.gate.scan', 'attendance.gate.tap.entry', 'dashboard.view.gerbang'].some(can)
  // Skips the flag's name and keeps the three texts. Office staff known only by role or kind match
  // no row and get the general 'Tata Usaha' with the badge 'TU'.
  const [, label, shortLabel, badge] = officeTabs.find(([flag]) => flags[flag]) ?? ['', 'Tata Usaha', 'TU', 'TU']
  // The flags are spread first so that the stricter `isPembimbingPkl` below replaces theirs.
  // Moving the spread to the end would bring the looser value back, and the principal could then
  // be offered the supervisor's dashboard.
  return {
    ...flags,
    isAdminRole,
    isTuStaff,
    isPendidik,
    isPembimbingPkl: !isKepsek && supervises,
    isPureGerbangStaff,
    hasGerbangDuty: isGerbang || isPureGerbangStaff || (!isAdminRole && !isKurikulum && !isKepsek && mayScan),
    waliKelasNama: guru?.wali_kelas_di?.nama_kelas ?? '',
    tuTabMeta: { label, shortLabel, badge },
  }
}

/**
 * A dashboard as the menus show it, without the rule that offers it. It goes by several names,
 * `id`, `code`, `tabKey` and `roleEcosystem`, which need not agree: 'dash-bk' has the code 'BPBK'.
 * `hasDashboard` accepts any of them.
 */
export type RoleDashboardOption = {
  id: string
  code: string
  /** The `tab` in its address. */
  tabKey: string
  label: string
  shortLabel: string
  description: string
  targetPath: string
  color: Hue
  icon: LucideIcon
  roleEcosystem: EcosystemId
  category: 'kontrol' | 'akademik' | 'kesiswaan'
  /**
   * No entry in the table sets it; `dashboardsFor` adds it for the office dashboard.
   */
  badge?: string
}

/**
 * `isPengujiSidang` is not among the facts because `dashboardFactsOf` does not work it out; the
 * caller has to add it. `canAny` is true as soon as one of the codes is allowed.
 */
type OfferedWhen = (facts: Facts & { isPengujiSidang: boolean }, canAny: (...codes: string[]) => boolean) => boolean

/**
 * The order is the order in which the dashboards are offered, and the first match wins when one is
 * looked up by its tab. Many rules name `isAdminRole`; where it is absent, the dashboard needs the
 * duty itself.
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
    // For administrators who are not the principal as well. Being the principal is not a way in
    // here but a reason to leave it out.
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
    // Asks for `isTuStaff`, not `isTU`, so office staff without a position code get the dashboard
    // too.
    offered: (is) => is.isTuStaff || is.isAdminRole,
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
    offered: (is, can) => is.isKurikulum || is.isAdminRole || can('curriculum.view', 'curriculum.manage'),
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
    // A head of department never has `isHubin`, but the three rights are asked separately and can
    // still open this dashboard.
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
    // Hubin is let in as well, so one person in that post is offered two dashboards.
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
    // Kabeng and toolman get this one and also the toolman dashboard below.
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
    // The leading condition outranks the rest: a principal is not offered it, even as an
    // administrator or with the sarpras rights. The brackets keep it that way, because `&&` binds
    // more tightly than `||`.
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
    // Unlike the rule before it, this one asks for no right, so 'kesiswaan.view' alone does not
    // open it.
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
    // Administrators are not let in by their role, and the principal is already excluded in
    // `dashboardFactsOf`, so no second check is needed.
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
    // Its address has no `tab`, so `activeDashboardOf` can find it only by its `tabKey`.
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
    // Needs the duty itself; an administrator without it is not offered this dashboard.
    offered: (is) => is.isPiketGuru && !is.isKepsek,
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
    // The address opens the home tab with a subtab, and `tabKey` holds the name of that subtab.
    offered: (is) => is.isPengujiSidang && !is.isKepsek,
  },
]

/** The dashboards that somebody may change to. */
export function dashboardsFor(facts: Facts & { isPengujiSidang: boolean }, can: (code: string) => boolean) {
  // Stops at the first code that is allowed, and gives false when called without codes.
  const canAny = (...codes: string[]) => codes.some(can)
  const { shortLabel, badge } = facts.tuTabMeta
  // Takes `offered` out of each entry, so the result is plain data that fits
  // `RoleDashboardOption`. The office dashboard is copied with the texts from `tuTabMeta`:
  // somebody with only TU_KEUANGAN sees 'Keuangan' and 'SPP' in place of 'TU'. The shared table
  // stays unchanged, so the next user does not inherit them.
  return dashboards
    .filter(({ offered }) => offered(facts, canAny))
    .map(({ offered: _offered, ...option }): RoleDashboardOption =>
      option.id === 'dash-tu' ? { ...option, shortLabel, badge } : option,
    )
}

/** The one that an address shows. */
export const activeDashboardOf = (options: RoleDashboardOption[], tab: string | null) =>
  tab ? options.find(({ tabKey, targetPath }) => tabKey === tab || targetPath.includes(`tab=${tab}`)) : undefined

/** Takes any of a dashboard's names: `dash-walas`, `WALAS` and `binaan` are one. */
export function hasDashboard(options: RoleDashboardOption[], key: string) {
  // Small letters come first, so 'DASH-WALAS' loses its beginning as well. Only a leading 'dash-'
  // is removed.
  const wanted = key.toLowerCase().replace(/^dash-/, '')
  // Compares whole names, so 'bk' does not match 'bkk'. It looks only through the options passed
  // in: a dashboard that exists but was not offered to this person gives false.
  return options.some(({ id, code, tabKey, roleEcosystem }) =>
    [roleEcosystem, code, id.replace(/^dash-/, ''), tabKey].some((name) => name.toLowerCase() === wanted),
  )
}
