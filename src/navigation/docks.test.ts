/*
 * Checks three decisions behind the dock without rendering anything: which items are marked for an
 * address and tab, which workspace's dock a viewer gets, and what the fallback menu offers. Docks
 * are built by the real builders and compared by item id. Viewers and duties are plain objects
 * that single cases copy and override, so no case affects another.
 */
import { expect, test } from 'vitest'

import { getSatpamDockItems } from '@/attendance/security-desk/menu'
import { getKoperasiDockItems } from '@/cooperative/desk/menu'
import { getKurikulumDockItems } from '@/curriculum/desk/menu'
import { getKaprogDockItems } from '@/dashboards/programme-head/menu'
import { getBkkDockItems } from '@/internship/job-board/menu'
import { getTuDockItems } from '@/office/desk/menu'
import { getBpbkDockItems } from '@/student-affairs/counselling/menu'
import { getPiketDockItems } from '@/student-affairs/duty-desk/menu'

import { fallbackEntries } from './fallbackMenu'
import { getAdminDockItems, getPortalDockItems, getSiswaDockItems } from './personalDocks'
import type { DockItem } from './rules'
import { dockWorkspace } from './useBottomNavState'

/**
 * Makes a capability check that grants exactly one code and refuses every other.
 */
const only = (code: string) => (wanted: string) => wanted === code
/**
 * Built once when the module loads and used by both the table and the cooperative test, so neither
 * may alter it.
 */
const membersOnly = getKoperasiDockItems('anggota', only('cooperative.members.manage'))

// An empty list means that nothing may be marked. Away from the dashboard the path counts and not
// the tab: '/kurikulum/jadwal/kelas' marks the timetable even with the tab 'hubin'. Two marks at
// once are allowed, as the duty desk's history page shows.
test.each<[DockItem[], path: string, tab: string | undefined, marked: string[]]>([
  [getKurikulumDockItems('kalender'), '/dashboard', 'kurikulum', ['kuri_menu']],
  [getKurikulumDockItems(), '/dashboard', 'kurikulum', ['kuri_ringkasan']],
  [getKurikulumDockItems(), '/kurikulum/jadwal/kelas', 'hubin', ['kuri_jadwal']],
  [getKaprogDockItems(null, 'beranda'), '/dashboard', 'kaprog', ['kaprog_menu']],
  [getKaprogDockItems(), '/dashboard', 'kaprog', []],
  [getTuDockItems({}, 'beranda'), '/dashboard', 'kepegawaian', []],
  [getBpbkDockItems(), '/dashboard', 'bk', []],
  [getSatpamDockItems(), '/dashboard', 'gerbang', ['satpam_scan']],
  [getBkkDockItems(), '/hubin/bkk/pelamar/12', undefined, []],
  [getBkkDockItems(), '/hubin/bkk/lowongan', undefined, ['bkk_loker']],
  [membersOnly, '/dashboard', 'koperasi', ['coop_members']],
  [getKoperasiDockItems(undefined, undefined, true), '/dashboard', 'koperasi', ['coop_member_ringkasan']],
  [getKoperasiDockItems('pinjaman', undefined, true), '/dashboard', 'koperasi', []],
  [getPiketDockItems(), '/attendance/terlambat/riwayat', undefined, ['piket_menu', 'piket_terlambat']],
  [getPiketDockItems(), '/attendance/terlambat', undefined, ['piket_terlambat']],
  [getSiswaDockItems(undefined), '/dashboard', 'pkl', ['siswa_menu']],
  [getPortalDockItems([], 'jadwal'), '/dashboard', 'ringkasan', ['base_jadwal']],
  [getPortalDockItems([], undefined, false), '/dashboard', 'action_hub', ['base_tugas']],
])('dock %# on %s with tab %s marks %j', (dock, path, tab, marked) => {
  // Filtering keeps the dock's order and toEqual compares it, so expected ids are listed as they
  // stand in the dock: 'piket_menu' comes before 'piket_terlambat'.
  expect(dock.filter((item) => item.isActive(path, tab)).map(({ id }) => id)).toEqual(marked)
})

test('the cooperative’s dock shows what its user works with, and the menu the rest', () => {
  // The order matters below: back, home and menu come first, so the menu is at index 2 and the
  // entries start at index 3.
  expect(membersOnly.map(({ id }) => id)).toEqual(['portal_back', 'coop_ringkasan', 'coop_menu', 'coop_members'])
  const rest = membersOnly[2]!.children!.map(({ id }) => id)
  // The members' section already has its own place in this dock, so the menu must not repeat it.
  expect(rest).not.toContain('anggota')
  expect(rest.at(-1)).toBe('tv-page')
  expect(
    getKoperasiDockItems()
      .map(({ id }) => id)
      .slice(3),
  ).toEqual(['coop_pos', 'coop_savings'])
})

/**
 * The base viewer: every role flag is off and the only dashboard is 'walas'. That is why the tab
 * 'binaan' gives 'walas' but a curriculum page leaves the viewer in 'portal'.
 */
const teacher = {
  isPlatform: false,
  isSiswa: false,
  isKepsek: false,
  isAdminRole: false,
  isPureGerbangStaff: false,
  isPiketGuru: false,
  isExternalMember: false,
  hasDashboard: (workspace: string) => workspace === 'walas',
  homeTab: 'ringkasan',
}
/**
 * Both halves matter. With the home tab alone and no 'tu' dashboard, '/profile' gives 'portal'
 * instead of 'tu'.
 */
const clerk = { ...teacher, homeTab: 'kepegawaian', hasDashboard: (workspace: string) => workspace === 'tu' }
const admin = { ...teacher, isAdminRole: true, hasDashboard: () => true }

// Neighbouring rows differ in one trait to show what decides. A teacher on duty gets 'piket' on
// the gate scanner but 'portal' on '/attendance/ops'; a head of school keeps 'kepsek' on a
// curriculum page yet gets 'walas' on the tab 'binaan'.
test.each([
  ['/dashboard?tab=binaan', teacher, 'walas'],
  // Whoever only visits a division keeps the own dock.
  ['/kurikulum/jadwal', teacher, 'portal'],
  ['/academic/siswa', teacher, 'portal'],
  ['/hubin/mitra', { ...teacher, hasDashboard: (workspace: string) => workspace === 'bkk' }, 'bkk'],
  ['/dashboard?tab=koperasi-saya', teacher, 'koperasi'],
  ['/attendance/gate-scanner', { ...teacher, isPiketGuru: true }, 'piket'],
  ['/attendance/jurnal-piket', { ...teacher, isPiketGuru: true }, 'piket'],
  ['/attendance/ops', { ...teacher, isPiketGuru: true }, 'portal'],
  ['/profile', clerk, 'tu'],
  ['/dashboard?tab=ringkasan', clerk, 'portal'],
  // A technician has no post in the office.
  ['/profile', { ...teacher, homeTab: 'kepegawaian' }, 'portal'],
  ['/dashboard?tab=kelola', { ...teacher, isPureGerbangStaff: true }, 'satpam'],
  ['/dashboard?tab=binaan', { ...teacher, isPureGerbangStaff: true }, 'walas'],
  ['/kurikulum/jadwal', admin, 'kurikulum'],
  ['/settings', admin, 'admin'],
  ['/kurikulum/jadwal', { ...teacher, isKepsek: true }, 'kepsek'],
  ['/dashboard?tab=ringkasan', { ...teacher, isKepsek: true }, 'kepsek'],
  ['/dashboard?tab=binaan', { ...teacher, isKepsek: true }, 'walas'],
  ['/dashboard?tab=pembimbing_pkl', { ...teacher, isKepsek: true }, 'pembimbing_pkl'],
  ['/kurikulum/jadwal', { ...teacher, isSiswa: true }, 'siswa'],
  ['/dashboard?tab=koperasi', { ...teacher, isSiswa: true }, 'koperasi'],
  ['/tenants', { ...admin, isPlatform: true }, 'admin'],
])('%s: case %# has the dock of %s', (address, viewer, workspace) => {
  // The URL constructor needs a base for a relative address. The origin serves only for that, and
  // needs a test environment that provides location.
  const { pathname, searchParams } = new URL(address, location.origin)
  expect(dockWorkspace(pathname, searchParams, viewer)).toBe(workspace)
})

const duties = {
  isSiswa: false,
  isKepsek: false,
  teaches: true,
  isPengawasCbt: false,
  pengawasCbtActiveCount: 0,
  isPengujiSidang: false,
  pengujiSidangUnexaminedCount: 0,
}
/**
 * Borrows the parameter types of fallbackEntries, so a changed signature shows up in these calls
 * at type-check.
 */
const ids = (...given: Parameters<typeof fallbackEntries>) => fallbackEntries(...given).map(({ id }) => id)

test('the menu of a workspace without its own holds what its dock opens, and the user’s duties', () => {
  const portal = getPortalDockItems([])
  expect(ids(portal, 'portal', duties)).toEqual(
    'ringkasan jadwal manual_presensi jurnal perangkat cbt pengawas_cbt nilai tugas koperasi-saya'.split(' '),
  )
  expect(ids(portal, 'portal', { ...duties, isPengujiSidang: true })).toContain('sidang_guru')
  // Of the ten entries above, only three remain for someone who does not teach.
  expect(ids(portal, 'portal', { ...duties, teaches: false })).toEqual(['ringkasan', 'tugas', 'koperasi-saya'])

  // An administrator who teaches has no other way to his own desk.
  expect(ids(getAdminDockItems([], true), 'admin', duties)).toEqual(['admin'])

  // The first two are the guard's own menu links; the three dock entries, such as the scanner, are
  // not expected again.
  const gate = ['pelanggaran', 'traffic', 'presensi-saya', 'koperasi-saya']
  const guard = { ...duties, otherDesks: [] }
  expect(ids(getSatpamDockItems(), 'satpam', guard)).toEqual(gate)
  expect(ids(getSatpamDockItems(), 'satpam', { ...guard, isPengawasCbt: true })).toEqual([...gate, 'pengawas_cbt'])

  // Dropping the children leaves a dock whose menu item holds no links. The dock's own items,
  // 'base_menu' included, are then expected as the entries.
  const bare = portal.map(({ children: _children, ...item }) => item)
  const own = ['base_beranda', 'base_jadwal', 'base_menu', 'base_nilai', 'saya']
  expect(ids(bare, 'tu', duties)).toEqual([...own, 'koperasi-saya'])
  expect(ids(bare, 'kepsek', { ...duties, isKepsek: true, isPengawasCbt: true })).toEqual([...own, 'pengawas_cbt'])
})
