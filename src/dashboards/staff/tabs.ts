/*
 * Decides which tabs a member of staff sees and which a link may open. `tabsOf` runs the table of
 * rules against the person's facts and rights, then drops what does not suit the school's level.
 * `openedTab` takes that list and answers for a single id, also for some that the list leaves out.
 * Where it returns undefined, `homeTabOf` can name a tab to go to instead. The screens themselves
 * are found elsewhere by the same ids.
 */
import {
  Activity,
  BookOpen,
  Briefcase,
  BriefcaseBusiness,
  Building2,
  ClipboardCheck,
  FolderOpen,
  Handshake,
  HeartHandshake,
  House,
  Keyboard,
  Landmark,
  Layers,
  LayoutDashboard,
  Medal,
  Megaphone,
  Moon,
  ScanLine,
  School,
  ShieldCheck,
  Store,
  Trophy,
  UserRound,
  Users,
  Wrench,
  type LucideIcon,
} from 'lucide-react'

import { suitsLevel } from '@/academic/rules'
import type { Capability } from '@/core/auth'

import type { StaffFacts } from './facts'

/**
 * The result counts as true or false by truthiness, so a rule may return a flag as it is. `can`
 * holds as soon as one of the given codes is granted.
 */
type Rule = (is: StaffFacts, can: (...codes: Capability[]) => boolean) => unknown

type TabRule = {
  id: string
  /**
   * A function where the same tab has another name depending on who looks at it.
   */
  label: string | ((is: StaffFacts) => string)
  icon: LucideIcon
  /** Whether the tab is offered. */
  offered: Rule
  /** Whether a link opens it, where that differs. `offered` alone decides without it. */
  admits?: Rule
  /** The principal has a few tabs of his own, and none of the divisions'. */
  alsoForKepsek?: true
}

const isOffice = (is: StaffFacts) => is.isTU || is.isAdmin
const seesStudentAffairs: Rule = (is, can) => is.isKesiswaan || is.isAdmin || can('kesiswaan.view', 'kesiswaan.manage')
const seesFacilities: Rule = (is, can) => is.isSarpras || is.isAdmin || can('sarpras.view', 'sarpras.manage')
const seesCooperative: Rule = (is, can) => is.isKoperasi || is.isAdmin || can('coop.pos.access', 'coop.manage')
const seesHabits: Rule = (is, can) => is.isKesiswaan || is.isAdmin || can('dashboard.view.kesiswaan')
const atGate = (is: StaffFacts) => is.hasGerbangDuty || is.isGerbang

/**
 * The order here is the order of the tabs, and the first one offered is also the fallback of
 * `homeTabOf`.
 */
const rules: TabRule[] = [
  {
    id: 'admin',
    label: 'Dashboard Admin',
    icon: LayoutDashboard,
    offered: (is) => is.isAdmin,
  },
  {
    id: 'kepsek',
    label: 'Dashboard Kepala Sekolah',
    icon: Landmark,
    offered: (is) => is.isAdmin,
    // The principal's list leaves this tab out, as it lacks `alsoForKepsek`, but a link may still
    // take him there.
    admits: (is) => is.isAdmin || is.isKepsek,
  },
  {
    id: 'sosialisasi_view',
    label: 'Kelola Sosialisasi',
    icon: Megaphone,
    offered: (is) => is.managesMeetings && (is.isAdmin || is.isKurikulum),
    alsoForKepsek: true,
  },
  {
    id: 'ringkasan',
    // The first match wins, so a principal who also teaches reads `Overview Eksekutif`.
    label: (is) => {
      if (is.isKepsek) return 'Overview Eksekutif'
      if (is.isPureGerbangStaff) return 'Scan Gerbang'
      return is.isTeacherAccount || is.teaches ? 'Beranda Guru' : 'Beranda Staf'
    },
    icon: House,
    // An administrator has his own dashboard as home, unless he is the principal, too.
    offered: (is) => is.isKepsek || !is.isAdmin,
    admits: (is) => is.isKepsek || !is.isAdmin || is.teaches,
    alsoForKepsek: true,
  },
  // An administrator who teaches finds his lessons here, others at home.
  { id: 'kbm', label: 'Presensi KBM', icon: Activity, offered: (is) => is.isAdmin && is.teaches },
  {
    id: 'manual_presensi',
    label: 'Input Manual',
    icon: Keyboard,
    // The second half keeps the tab from administrators who do not teach, even with gate duty.
    offered: (is) => (atGate(is) || is.isPureGerbangStaff) && (!is.isAdmin || is.teaches),
  },
  { id: 'binaan', label: 'Dashboard Walas', icon: School, offered: (is) => is.isWaliKelas },
  {
    id: 'kaprog',
    label: (is) => (is.isAdmin && !is.isKaprog ? 'Dashboard Kaprog' : 'Dashboard Jurusan'),
    icon: Briefcase,
    offered: (is) => is.isKaprog || is.isAdmin,
  },
  {
    id: 'kurikulum',
    label: 'Dashboard Kurikulum',
    icon: BookOpen,
    // Being head of a programme rules this out before any right is looked at. There is no
    // `admits`, so a link is refused as well.
    offered: (is, can) =>
      !is.isKaprog && (is.isKurikulum || is.isAdmin || can('dashboard.view.kurikulum', 'curriculum.manage')),
  },
  { id: 'kesiswaan', label: 'Dashboard Kesiswaan', icon: ShieldCheck, offered: seesStudentAffairs },
  {
    id: 'sarpras',
    label: 'Dashboard Sarpras',
    icon: Building2,
    offered: seesFacilities,
    // Toolmen and `isKabeng` have the `toolman` tab in their list; this desk opens to them by
    // link.
    admits: (is, can) => is.isToolman || is.isKabeng || seesFacilities(is, can),
  },
  {
    id: 'hubin',
    label: 'Dashboard Hubin',
    icon: Handshake,
    offered: (is, can) => is.isHubin || is.isAdmin || can('hubin.view', 'hubin.manage'),
    admits: (is, can) => is.isHubin || is.isAdmin || can('hubin.view', 'hubin.manage', 'dashboard.view.hubin'),
  },
  { id: 'koperasi', label: 'Dashboard Koperasi', icon: Store, offered: seesCooperative },
  {
    id: 'koperasi-saya',
    label: 'Koperasi Saya',
    icon: Store,
    // The exact opposite of the `koperasi` rule, so nobody is offered both. A link opens it to
    // everybody, including those who run the cooperative.
    offered: (is, can) => !seesCooperative(is, can),
    admits: () => true,
  },
  {
    id: 'bpbk',
    label: 'Dashboard Konseling',
    icon: HeartHandshake,
    offered: (is, can) => is.isBpbk || is.isAdmin || can('bpbk.view', 'bpbk.manage'),
  },
  {
    id: 'bkk',
    label: 'Dashboard BKK',
    icon: BriefcaseBusiness,
    offered: (is, can) => is.isBkk || is.isAdmin || can('dashboard.view.bkk', 'bkk.view', 'hubin.view', 'hubin.manage'),
    // Asked just when the tab is not in the person's list. With `bkk.manage` alone the tab is not
    // shown, but a link to it works.
    admits: (is, can) => is.isBkk || is.isHubin || is.isAdmin || can('bkk.view', 'bkk.manage', 'hubin.view'),
  },
  {
    id: 'toolman',
    label: 'Dashboard Toolman',
    icon: Wrench,
    offered: (is, can) => is.isToolman || is.isKabeng || is.isAdmin || can('sarpras.view', 'sarpras.manage'),
  },
  {
    id: 'ekskul',
    label: 'Dashboard Ekstrakurikuler',
    icon: Trophy,
    offered: (is, can) => is.isPembinaEskul || seesStudentAffairs(is, can),
  },
  {
    id: 'ketarunaan',
    label: 'Dashboard Ketarunaan',
    icon: Medal,
    offered: (is, can) => is.isKetarunaan || seesHabits(is, can),
  },
  {
    id: 'dhuha',
    label: 'Dashboard Dhuha',
    icon: Moon,
    offered: (is, can) => is.isPembinaDhuha || seesHabits(is, can),
  },
  {
    id: 'pembimbing_pkl',
    label: 'Dashboard Pembimbing PKL',
    icon: Users,
    offered: (is) => is.isPembimbingPkl,
  },
  {
    id: 'satpam',
    label: 'Pos Satpam & Gerbang',
    icon: ScanLine,
    // Staff who do nothing but the gate have its scanner as their home, so the tab would repeat
    // it. Links to it must still work for them, hence `admits`.
    offered: (is, can) => !is.isPureGerbangStaff && (atGate(is) || is.isAdmin || can('attendance.gate.scan')),
    admits: (is, can) => is.isPureGerbangStaff || atGate(is) || is.isAdmin || can('attendance.gate.scan'),
  },
  { id: 'p5_projek', label: 'Dashboard P5', icon: Layers, offered: (is) => is.isFasilitatorP5 },
  {
    id: 'kepegawaian',
    label: (is) => is.officeTabLabel || 'Dashboard TU',
    icon: FolderOpen,
    offered: isOffice,
  },
  {
    id: 'kelola',
    label: (is) => (is.isPureGerbangStaff ? 'Pos Keamanan' : 'Dashboard Piket'),
    icon: ClipboardCheck,
    offered: (is) => is.isPureGerbangStaff || (is.isPiketGuru && !is.isKepsek && !is.isKaprog),
    // Unlike `offered`, this lets in a principal who has teacher duty. A head of programme stays
    // out in both, unless he is pure gate staff, to whom the tab is offered.
    admits: (is) => !is.isKaprog && (is.isPiketGuru || is.isPureGerbangStaff),
    alsoForKepsek: true,
  },
  {
    id: 'profil',
    label: (is) => {
      if (is.isKepsek) return 'Profil Kepala Sekolah'
      if (is.isAdmin && !is.isTeacherAccount) return 'Profil Akun'
      return is.isPureGerbangStaff ? 'Profil' : 'Profil Guru'
    },
    icon: UserRound,
    offered: () => true,
    alsoForKepsek: true,
  },
]

/** Other screens, reminders and menus lead here, though no tab does. */
const linked: Record<string, { label: string; icon: LucideIcon }> = {
  kbm: { label: 'Presensi KBM', icon: Activity },
  action_hub: { label: 'Tugas Saya', icon: ClipboardCheck },
  rekap_mapel: { label: 'Rekap Mapel', icon: BookOpen },
  jadwal: { label: 'Jadwal Mengajar', icon: BookOpen },
  'presensi-kelas': { label: 'Presensi Kelas', icon: ClipboardCheck },
}

/** Open to a link, though the tab list withholds them from a principal or offers them to nobody. */
const openByLink = new Set([
  // The home of an administrator who is the principal, too.
  'admin',
  'ringkasan',
  'sosialisasi_view',
  'binaan',
  'kepsek',
  'kaprog',
  'kepegawaian',
  'pembimbing_pkl',
  'kelola',
  'hubin',
  'kurikulum',
  'kesiswaan',
  'sarpras',
  'bpbk',
  'bkk',
  'toolman',
  'ekskul',
  'koperasi',
  'koperasi-saya',
  'satpam',
])

export type StaffTab = { id: string; label: string; icon: LucideIcon }

/**
 * `some` calls `is.can` detached and passes it the index and the array, too, so `can` must not
 * depend on `this` or on a second argument. Without codes the answer is false.
 */
const anyOf =
  (is: StaffFacts) =>
  (...codes: Capability[]) =>
    codes.some(is.can)

/** The desks that somebody works at. */
export const tabsOf = (is: StaffFacts): StaffTab[] =>
  rules
    .filter(({ offered, alsoForKepsek }) => offered(is, anyOf(is)) && (alsoForKepsek || !is.isKepsek))
    .filter(({ id }) => suitsLevel(id, is.user?.tenant?.jenjang))
    .map(({ id, label, icon }) => ({ id, icon, label: typeof label === 'string' ? label : label(is) }))

/** The tab that an address asks for, if this person may open it. */
export function openedTab(
  id: string | null,
  tabs: StaffTab[],
  is: StaffFacts,
  section?: string | null,
): StaffTab | undefined {
  const offered = tabs.find((tab) => tab.id === id)
  // A tab in the list needs no further check, and its label is already worked out. Without an id
  // there is nothing to look for.
  if (offered || !id) return offered
  // These open to whoever asks, with no look at the facts. `Object.hasOwn` keeps inherited names
  // such as `constructor` from passing as entries.
  if (Object.hasOwn(linked, id)) return { id, ...linked[id]! }
  // An id outside `openByLink`, such as `dhuha`, opens only for those who have it in their list,
  // whatever its rule says.
  const rule = openByLink.has(id) ? rules.find((one) => one.id === id) : undefined
  // Administrators watch over exams, too: the call leads to a section of the staff's home.
  const isOwnDuty = id === 'ringkasan' && !!section && !!is.activeGuruId
  // The duty stands in for the rule, but not for the entry in `openByLink`. An administrator who
  // does not teach is refused `ringkasan` on its own, and let in with a section and an
  // `activeGuruId`.
  if (!rule || !(isOwnDuty || (rule.admits ?? rule.offered)(is, anyOf(is)))) return undefined
  return { id, icon: rule.icon, label: typeof rule.label === 'string' ? rule.label : rule.label(is) }
}

/** Where somebody is sent who may not see what he asked for. */
export const homeTabOf = (tabs: StaffTab[], home: string) => tabs.find(({ id }) => id === home) ?? tabs[0]
