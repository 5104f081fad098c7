/*
 * Decides which modules and which workspaces a person gets. `isModuleVisible` filters the module
 * catalogue through `moduleRules`, where a role, a position or the beginning of a capability code
 * is enough. `getAvailableWorkspaces` filters `workspaceDefinitions` by one exact capability or
 * one position code. Administrators are treated in opposite ways: the first function gives them
 * the full catalogue, the second an empty list, which stands for no limit.
 */
import type { Capability } from '@/core/auth'
import { collectPositionCodes } from '@/core/positions'
import type { SessionUser } from '@/core/session'
import type { EcosystemId } from '@/core/workspaces'
import { cooperativePosts } from '@/navigation/home/rules'

/** A module is shown to a role, to whoever holds a position, and by the beginnings of capability codes. */
type ModuleRule = { roles?: string[]; positions?: string[]; capabilities?: string[]; roleWith?: Record<string, string> }

/**
 * Only these two roles. Any other role needs a position or a capability even for the modules that
 * list `everybody`.
 */
const everybody = ['GURU', 'SISWA']

/**
 * The order here is the order of the result. `as const` keeps the ids as literal types, so
 * `moduleRules` does not compile until a new module has a rule.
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
 * The parts of a rule are alternatives; one match shows the module. Role and position codes must
 * be written in capitals, because the person's are put into capitals before comparing.
 * Capabilities are beginnings, so the closing dot matters: 'bk.' fits 'bk.view' but not
 * 'bkk.manage'. `roleWith` asks for both at once: a GURU sees 'kurikulum' with a code that starts
 * with 'academic.schedules.', while the same code does nothing there for a role that is not
 * listed.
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
  // Spaces and case in the role do not count, so ' guru ' is read as 'GURU'.
  const role = roleName.trim().toUpperCase()
  const codes = positions.map((code) => code.trim().toUpperCase())
  // True when some held code starts with one of `starts`: 'sarpras.loans.manage.all' satisfies
  // 'sarpras.loans.manage', but not the other way round. Codes are trimmed but keep their case. An
  // empty `starts` gives false, so a rule without capabilities opens nothing by this way.
  const canSome = (starts: string[]) =>
    capabilities.some((code) => starts.some((start) => code.trim().startsWith(start)))
  // Comes first, so the right to the system's configuration opens everything whatever the role.
  // The result is a copy, and a caller that changes it leaves the catalogue alone.
  if (['ADMIN', 'SUPERADMIN'].includes(role) || canSome(['core.system.config'])) return [...moduleCatalog]
  // Has to stand before the general filter: an external member sees the cooperative alone, even
  // with a capability such as 'cbt.exam.manage' that would show another module to somebody else.
  if (role === 'ANGGOTA_KOPERASI_EXTERNAL') return moduleCatalog.filter(({ id }) => id === 'cooperative')
  // A GURU without positions or capabilities gets seven modules, those that list `everybody`. With
  // the position 'HUBIN' two more join them, 'hubin' and 'bkk'.
  return moduleCatalog.filter(({ id }) => {
    const rule = moduleRules[id]
    // Undefined for a role that `roleWith` does not list, which is why it is tested before
    // `canSome` gets it.
    const extra = rule.roleWith?.[role]
    return (
      rule.roles?.includes(role) ||
      rule.positions?.some((code) => codes.includes(code)) ||
      canSome(rule.capabilities ?? []) ||
      (!!extra && canSome([extra]))
    )
  })
}

/**
 * A workspace opens by `requiredCapability` or by `requiredPositionCode`; either one suffices. One
 * that has neither is not opened by rights at all, as with those of teachers and students.
 */
export type WorkspaceDefinition = {
  /**
   * The navigation store writes these ids as plain strings in its table of paths and in its
   * starting value, so renaming one here needs the same change there.
   */
  id: string
  label: string
  desc: string
  /**
   * Not unique: the exam and report workspaces both stand in 'kurikulum', and several office
   * workspaces share 'tu'. Use `id` to tell workspaces apart.
   */
  ecosystem: EcosystemId
  /** The page that it opens with. */
  defaultPath: string
  /**
   * Compared as a whole, unlike the beginnings in `moduleRules`: 'cbt.exam.manage.all' would not
   * open a workspace that asks for 'cbt.exam.manage'.
   */
  requiredCapability?: Capability
  /**
   * Must equal one of the codes that `collectPositionCodes` returns for the user.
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
  // An empty list has more than one meaning: nobody is signed in, an administrator is not limited,
  // or, further down, a person has no workspace by right or position. A caller that must tell
  // these apart has to look at the user as well.
  if (!user || role === 'ADMIN' || role === 'SUPERADMIN' || role.startsWith('PLATFORM_')) return []
  const codes = collectPositionCodes(user)
  // The teachers' workspace is left out here and added nowhere below, so a GURU without a fitting
  // right or position gets an empty list. A capability and a position can open different
  // workspaces side by side: the post 'KETUA_KOPERASI' gives KOPERASI_WORKSPACE, and
  // 'cooperative.pos.access' adds COOPERATIVE_WORKSPACE.
  const opens = ({ id, requiredCapability, requiredPositionCode }: WorkspaceDefinition) =>
    !['TEACHER_WORKSPACE', 'STUDENT_WORKSPACE'].includes(id) &&
    ((!!requiredCapability && !!user.capabilities?.includes(requiredCapability)) ||
      (!!requiredPositionCode && codes.includes(requiredPositionCode)))
  // Holds the students' workspace for a SISWA and is empty for every other role.
  const own = workspaceDefinitions.filter(({ id }) => role === 'SISWA' && id === 'STUDENT_WORKSPACE')
  // The students' workspace comes first, then the rest in the order of the definitions. It cannot
  // appear twice, since `opens` leaves it out.
  return [...own, ...workspaceDefinitions.filter(opens)]
}
