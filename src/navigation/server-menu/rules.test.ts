/*
 * Pins down how the server's menu nodes become the pages that a user sees: closed paths are
 * dropped, the nodes are grouped and flattened into one list, and that list is divided between a
 * workspace and the other modules. The last two tests also rest on the workspace definitions, so a
 * change there can alter their results.
 */
import { expect, test } from 'vitest'

import type { SessionUser } from '@/core/session'

import {
  filterWorkspaceMenuItems,
  flattenWorkspaceMenu,
  getCrossModuleItems,
  shortenMenuTitle,
  toNavMenu,
  withoutClosed,
} from './rules'

const user = (role: string, more: Partial<SessionUser> = {}): SessionUser => ({
  id: '1',
  role: { name: role },
  ...more,
})
const pages = (...paths: string[]) =>
  paths.map((path) => ({ id: path, title: path, path, icon: '', categoryLabel: 'Umum' }))
const pathsOf = (items: { path: string }[]) => items.map(({ path }) => path)

test('the menu becomes one list: what is below an entry first, every page once', () => {
  // `/Rekap` and `/rekap` count as one page because paths are compared in lower case, and the
  // first one met keeps its spelling. `menu:x` leads nowhere and `Kosong` has no children, so
  // neither adds a page.
  const menu = toNavMenu([
    {
      name: 'Presensi',
      children: [
        { id: 'a', name: 'Rekapitulasi KBM', path: '/Rekap', children: [{ id: 'b', name: 'Harian', path: '/harian' }] },
        { id: 'c', title: 'Sama', path: '/rekap' },
        { id: 'd', name: 'Grup', path: 'menu:x' },
      ],
    },
    { name: 'Kosong' },
  ])
  expect(menu[0]).toMatchObject({ label: 'Presensi', hubId: 'ABSENSI' })
  expect(flattenWorkspaceMenu(menu)).toEqual([
    { id: 'b', title: 'Harian', path: '/harian', icon: 'Harian', categoryLabel: 'Presensi' },
    { id: 'a', title: 'Audit Realisasi JP', path: '/Rekap', icon: 'Rekapitulasi KBM', categoryLabel: 'Presensi' },
  ])
  expect(['Data Siswa', 'Data Siswa Baru', ''].map(shortenMenuTitle)).toEqual(['Data Siswa', 'Data Siswa', ''])
})

test('a closed page is left out, and what stands below it stays', () => {
  const menu = [
    { name: 'Akademik', children: [{ name: 'Kelas', path: '/kelas', children: [{ name: 'Wali', path: '/wali' }] }] },
  ]
  const pathsWithout = (closed: string) =>
    pathsOf(flattenWorkspaceMenu(toNavMenu(withoutClosed(menu, (path) => path !== closed))))
  expect(pathsWithout('/kelas')).toEqual(['/wali'])
  expect(pathsWithout('/wali')).toEqual(['/kelas'])
})

// Case 1 finds no page on the workspace's own list and falls back to all navigable ones, which
// leaves out `/dashboard`. An id that starts with `TU_` gets no such fallback and stays empty.
// `ADMIN` skips the filter, so even `/dashboard` remains.
test.each([
  ['WALIKELAS_WORKSPACE', user('GURU'), ['/rapor/cetak', '/users'], ['/rapor/cetak']],
  ['WALIKELAS_WORKSPACE', user('GURU'), ['/users', '/dashboard'], ['/users']],
  ['TU_SARPRAS_WORKSPACE', user('TENDIK'), ['/users'], []],
  ['WALIKELAS_WORKSPACE', user('ADMIN'), ['/users', '/dashboard'], ['/users', '/dashboard']],
  ['STUDENT_WORKSPACE', user('SISWA'), ['/profile', '/attendance/ops'], ['/profile']],
  [
    'STUDENT_WORKSPACE',
    user('SISWA', { position_codes: ['petugas_kelas'] }),
    ['/profile', '/attendance/ops'],
    ['/profile', '/attendance/ops'],
  ],
])('%s: case %# shows its own pages', (workspace, who, menu, own) => {
  expect(pathsOf(filterWorkspaceMenuItems(pages(...menu), who, workspace).primaryItems)).toEqual(own)
})

test('pages of other modules follow the workspaces and rights', () => {
  const menu = pages('/attendance/rekap', '/rapor/cetak', '/users')
  const curriculum = user('GURU', { position_codes: ['KURIKULUM'] })
  // `/rapor/cetak` is excluded by the argument, and `/users` is no cross-module path of this
  // user's workspaces.
  expect(pathsOf(getCrossModuleItems(menu, curriculum, new Set(['/rapor/cetak'])))).toEqual(['/attendance/rekap'])
  expect(getCrossModuleItems(menu, user('ADMIN'))).toEqual([])
})
