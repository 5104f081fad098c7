/*
 * Checks how the server's menu becomes side menu entries, for a single module and for the
 * platform's console, and which entry is marked for an address. The menus are small and untidy on
 * purpose: repeated pages, dividers side by side, and children and paths under several field
 * names.
 */
import { expect, test } from 'vitest'

import type { MenuNode } from '@/navigation/server-menu/rules'

import { getModuleForPath } from './appModules'
import { consoleEntries, isCurrentEntry, moduleEntries } from './appSidebar'

/**
 * Flattens each entry into one string, so that order, labels and dividers are compared together.
 */
const linesOf = (menu: MenuNode[], path: string) =>
  moduleEntries(menu, getModuleForPath(path)).map((entry) => (entry.isDivider ? '---' : `${entry.label} ${entry.path}`))

test('a module shows its own pages once, in order, without loose lines', () => {
  // The divider before the first page and the one after the last go, and of the two in the middle
  // the second stays. "Lagi" is dropped as the same page as "Kelas" despite the different case,
  // the backup page because the module is academic, and "menu:grup" because it is no address of
  // the module.
  const menu = [
    { name: 'Lain', children: [{ name: 'Mitra', path: '/hubin/mitra' }] },
    {
      name: 'Master',
      items: [{ name: '1. Data Siswa', path: '/academic/siswa' }],
      children: [
        { name: 'divider' },
        { name: '1. Data Siswa', path: '/academic/siswa' },
        { type: 'divider' },
        { name: '---' },
        { title: 'Kelas', route: '/Academic/Kelas', subMenus: [{ name: 'Lagi', path: '/academic/kelas' }] },
        { name: 'Cadangan', path: '/academic/backup' },
        { name: 'Grup', path: 'menu:grup' },
        { type: 'divider' },
      ],
    },
  ]
  expect(linesOf(menu, '/academic/kelas')).toEqual(['Data Siswa /academic/siswa', '---', 'Kelas /Academic/Kelas'])
})

// The first menu has neither page, so both are appended. In the second the backup entry is moved
// to /settings/backup and the school's site is there already, so nothing is added.
test.each([
  [[{ name: 'Sekolah', path: '/settings' }], ['/settings', '/settings/backup', '/management/web-sekolah']],
  [
    [
      { name: 'Cadangan', path: '/backup' },
      { name: 'Situs', path: '/management/web-sekolah' },
    ],
    ['/settings/backup', '/management/web-sekolah'],
  ],
])('the settings always lead to backups and to the school’s pages', (menu, paths) => {
  expect(moduleEntries(menu, getModuleForPath('/settings')).map(({ path }) => path)).toEqual(paths)
})

test('the console has every page once, each below its own heading', () => {
  const entries = consoleEntries([
    {
      name: 'Sekolah',
      path: '/tenants',
      children: [
        { name: 'Cadangan', path: '/superadmin/backups' },
        { name: 'Bantuan', path: '/superadmin/support' },
      ],
    },
  ])
  // The server's menu is listed before the fixed sections, so its own /tenants and backup entries
  // win. That empties the section PLATFORM & TENANT, and its heading goes as well.
  const paths = entries.map(({ path }) => path)
  expect(paths.filter((path) => path === '/tenants')).toHaveLength(1)
  expect(paths).not.toContain('/superadmin/support')
  expect(entries.filter(({ isDivider }) => isDivider).map(({ label }) => label)).toEqual([
    'SEKOLAH',
    'MASTER PRESET GLOBAL',
    'MANAJEMEN & PENGATURAN',
  ])
})

// In turn: an exact entry beats the one above it, the entry above is marked when none is exact,
// /settings does not stand for its subpages, and a second address of the grade book leads to the
// entry that the menu names.
test.each([
  ['/kurikulum/jadwal', ['/kurikulum/jadwal']],
  ['/kurikulum/kalender', ['/kurikulum']],
  ['/settings/whatsapp', []],
  ['/rapor/nilai', ['/rapor/input-nilai']],
])('on %s the entries %j are marked', (path, marked) => {
  const entries = ['/kurikulum', '/kurikulum/jadwal', '/settings', '/rapor/input-nilai'].map((one) => ({
    id: one,
    label: one,
    path: one,
    isDivider: false,
  }))
  expect(entries.filter((entry) => isCurrentEntry(entry, entries, path)).map((entry) => entry.path)).toEqual(marked)
})
