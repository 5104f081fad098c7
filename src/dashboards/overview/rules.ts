/*
 * Decides from a user's role, post and capabilities which dashboards they get, which one opens
 * first, and whether tabs and a menu will surround it. `buildDashboardTabs` is the base,
 * `arrivalOf` picks from its result, and `deskFrame` builds on both. The day's change for the
 * overview figures is figured here too. All of it is plain computation without requests.
 */
import type { SessionUser } from '@/core/session'
import { resolveHomeDashboard } from '@/navigation/home/rules'

/**
 * The order of these keys is the order of the tabs, and `arrivalOf` takes the first, so moving a
 * key can change where people land.
 */
const labels = {
  overview: 'Overview',
  gerbang: 'Pos Satpam & Gerbang',
  petugas: 'Petugas Kelas',
  kepsek_dashboard: 'Dashboard Eksekutif',
  unified_staff: 'Dashboard Pribadi',
  siswa: 'Dashboard Siswa',
  ortu: 'Dashboard Orang Tua',
  coop_member: 'Portal Anggota Koperasi',
}

export type DashboardTabId = keyof typeof labels

const staffRoles =
  /^(GURU|KEPALA_SEKOLAH|KURIKULUM|WAKAKUR|KESISWAAN|WAKASIS|PETUGAS_KELAS|TU|HUBIN|SARPRAS|KAPROG|GERBANG|PETUGAS_GERBANG)$/

export const isStaffRole = (role: string) => staffRoles.test(role) || /^(TENDIK|SUPERADMIN|PLATFORM_)/.test(role)

/** The dashboards that somebody gets. Who fits none of them works in the staff's workspace. */
export function buildDashboardTabs(user: SessionUser, isAdmin: boolean) {
  const role = user.role.name
  const holds = (...codes: string[]) => codes.some((code) => user.capabilities?.includes(code))
  const post = user.guru_profile?.jabatan ?? ''
  const isStudent = /^(SISWA|STUDENT)$/.test(role)
  const isAtGate =
    /^(PETUGAS_)?GERBANG$/.test(role) ||
    /gerbang/i.test(`${post} ${user.jabatan}`) ||
    !!user.position_codes?.includes('GERBANG') ||
    holds('dashboard.view.gerbang', 'attendance.gate.tap.entry')
  // Students are ruled out first, so a student who holds `attendance.scan` doesn't become staff.
  const isStaff =
    !isStudent &&
    (staffRoles.test(role) ||
      holds('attendance.scan', ...['guru', 'walikelas', 'kepsek', 'gerbang'].map((desk) => `dashboard.view.${desk}`)))
  // A deputy's post, 'Wakil Kepala Sekolah', matches the first pattern as well, hence the second.
  // The exclusion touches only the post: the role or the capability still makes a principal.
  const isPrincipal =
    role === 'KEPALA_SEKOLAH' ||
    holds('dashboard.view.kepsek') ||
    (/KEPALA (SEKOLAH|MADRASAH)/i.test(post) && !/WAKIL/i.test(post))

  // The principal's and the staff's dashboards exclude each other. An admin isn't offered the
  // gate, even with the capability for it.
  const offered: Record<DashboardTabId, boolean> = {
    overview: isAdmin,
    gerbang: isAtGate && !isStudent && !isAdmin,
    petugas: holds('dashboard.view.petugas') && !isStudent,
    kepsek_dashboard: isStaff && isPrincipal,
    unified_staff: isStaff && !isPrincipal,
    siswa: isStudent,
    ortu: /^(ORTU|ORANG_TUA|PARENT|WALI_MURID)$/.test(role),
    coop_member: /^(ANGGOTA_KOPERASI(_EXTERNAL)?|MEMBER_KOPERASI)$/i.test(role),
  }
  const ids = (Object.keys(labels) as DashboardTabId[]).filter((id) => offered[id])
  // Never empty, which is what lets `arrivalOf` read `tabs[0]` without a check.
  return (ids.length ? ids : (['unified_staff'] as const)).map((id) => ({ id, label: labels[id] }))
}

/** What an address without a `tab` shows. Whoever keeps the gate besides other work comes home first. */
export function arrivalOf(user: SessionUser, tabs: ReturnType<typeof buildDashboardTabs>): DashboardTabId {
  const first = tabs[0]!.id
  // 'gerbang' precedes 'unified_staff' among the labels, so without this a teacher with a gate
  // post would land at the gate.
  return first === 'gerbang' && resolveHomeDashboard(user).badge !== 'SCAN' ? 'unified_staff' : first
}

/**
 * Tabs that have no menu beside them.
 */
const menuless = /^(kepsek|sosialisasi_view|manual_presensi|kbm|action_hub|jadwal|rekap_mapel|kelola|p5_projek|profil)$/

/** What will stand around somebody's desk, told before its code is here: the tabs above it and the menu beside it. */
export function deskFrame(user: SessionUser, isAdmin: boolean, tab: string | null) {
  const first = arrivalOf(user, buildDashboardTabs(user, isAdmin))
  if (first === 'siswa' || first === 'coop_member') return { hasTabs: false, hasMenu: true }
  // Without a `tab`, only the staff's workspace has tabs above it, and of the others reaching this
  // line only the gate has a menu.
  if (first === 'ortu' || (!tab && first !== 'unified_staff')) return { hasTabs: false, hasMenu: first === 'gerbang' }
  const isTeacher = resolveHomeDashboard(user).badge === 'GURU' && (user.role.name === 'GURU' || !!user.guru_profile)
  // The summary has a menu for teachers only. A TENDIK user gets none on 'ringkasan' but has one
  // on 'kepegawaian'.
  return { hasTabs: true, hasMenu: !tab || tab === 'ringkasan' ? isTeacher : !menuless.test(tab) }
}

/** In percent of the day before, without its sign. */
export function computeDayChange(today: number, before: number) {
  // There is no percentage of zero, so any rise from it counts as 100 and staying at zero as 0.
  if (!before) return { value: today > 0 ? 100 : 0, isPositive: today > 0 }
  const change = ((today - before) * 100) / before
  // Rounded to one decimal: 8 after 7 is 14.2857, given as 14.3. No change counts as positive, so
  // callers should look at `value` first.
  return { value: Math.round(Math.abs(change) * 10) / 10, isPositive: change >= 0 }
}
