/*
 * Tests the sidebar from the outside: each test opens a trial, sends requests as one of its users
 * and looks at what comes back. Changes are made as the platform's administrator and then checked
 * through the sidebar of the user they concern. Since the answer is a nested tree, most checks
 * search its JSON text for a path or an id.
 */
import { expect, test } from 'vitest'

import { opens, pageFinder, viewerOf } from '../../src/core/viewer.ts'
import { screens } from '../../src/screens.ts'
import { openTrial } from '../engine/trial.ts'

test.each([
  ['piket', '/kesiswaan/piket', true],
  ['kaprog', '/kesiswaan/piket', true],
  ['koperasi', '/kesiswaan/piket', false],
  ['walikelas', '/attendance/rekap', true],
  ['siswa', '/sarpras/loans', true],
  ['tu', '/support', true],
  ['kepsek', '/academic/struktur-organisasi', true],
  ['guru', '/attendance/rekap', false], // without a post, its screen is closed to them
])('the menu of %s lists %s: %s', async (who, path, isListed) => {
  const answer = await openTrial().ask(who, 'GET', 'menus/sidebar')
  // The quotes are part of the search, so that a longer path which merely contains this one does
  // not count as a match.
  expect(JSON.stringify(answer).includes(`"${path}"`)).toBe(isListed)
})

test('an entry names one right, and stays open to the holders of its others when it is renamed', async () => {
  const { ask } = openTrial()
  const isShown = async () =>
    JSON.stringify(await ask('walikelas', 'GET', 'menus/sidebar')).includes('"/academic/siswa"')
  expect(await isShown()).toBe(true)
  // The right sent is the one the platform is shown, so save takes the mapping as unchanged and
  // keeps the stored list, with the further rights it may hold.
  const entry = { name: 'Murid', capability: 'academic.students.view.list' }
  await ask('superadmin@kelvora.test', 'PUT', 'menus/menu-academic-siswa', entry)
  // The pattern finds a space inside a capability, which would mean that more than one right was
  // given out.
  expect(JSON.stringify(await ask('superadmin@kelvora.test', 'GET', 'menus'))).not.toMatch(/"capability":"[^"]* /)
  expect(await isShown()).toBe(true)
})

test('every entry leads to a page, which the right that it is mapped to opens', async () => {
  const { data } = await openTrial().ask('superadmin@kelvora.test', 'GET', 'menus')
  const entries = (data as { children: { path: string; capability: string | null }[] }[]).flatMap(
    (group) => group.children,
  )
  // Without this an empty menu would pass, as no entry would be left to fail.
  expect(entries.length).toBeGreaterThan(100)
  const pageAt = pageFinder(screens)
  // A viewer with this single right, so a page that needs anything besides it shows up as closed.
  const holderOf = (right: string) => viewerOf({ id: 'x', role: { name: 'TENDIK' }, capabilities: [right] })
  const closed = entries.filter(({ path, capability }) => {
    const page = pageAt(path)
    return !page || (capability && !opens(page, holderOf(capability)))
  })
  expect(closed.map(({ path, capability }) => `${path} ${capability}`)).toEqual([])
})

test('a role that is ticked for an entry sees it, if its page opens, and no longer once it is unticked', async () => {
  const { ask, records } = openTrial()
  const platform = 'superadmin@kelvora.test'
  const { data: role } = await ask(platform, 'POST', 'users/roles', { name: 'Komite' })
  // Moves the user to the new role directly in the records, so what he sees from here on depends
  // on the ticks and rights that this role gets.
  records.put('user', { ...records.get('user', 'toolman')!, role_id: role.id })
  const tick = (menu: string, role_id: string, can_view: boolean) =>
    ask(platform, 'PUT', `menus/${menu}/permissions`, { permissions: [{ role_id, can_view }] })
  const isShown = async (who: string, menu: string) =>
    JSON.stringify(await ask(who, 'GET', 'menus/sidebar')).includes(`"${menu}"`)
  await tick('menu-academic-kelas', role.id, true)
  expect(await isShown('toolman', 'menu-academic-kelas')).toBe(true)
  // The first page asks for a right alone, the others also let in by posts.
  for (const menu of ['menu-users', 'menu-academic-guru', 'menu-academic-jurusan']) {
    // The tick is stored, but isGranted first asks whether the page opens for the viewer, and
    // hides the entry if it does not.
    await tick(menu, role.id, true)
    expect(await isShown('toolman', menu)).toBe(false)
  }

  await ask(platform, 'PUT', `users/roles/${role.id}/permissions`, {
    permissions: ['core.system.config.view', 'kesiswaan.manage'],
  })
  // None of these three was ticked for the role in this test. They appear without a tick, once the
  // role has been given its rights.
  const shown = await Promise.all(
    ['menu-settings', 'menu-attendance-petugas', 'menu-support'].map((menu) => isShown('toolman', menu)),
  )
  expect(shown).toEqual([true, true, true])

  // An explicit false differs from no tick at all: the rights of the role no longer count, only
  // those that a post brings.
  await tick('menu-cbt-bank-soal', 'role-guru', false)
  expect(await isShown('guru', 'menu-cbt-bank-soal')).toBe(false)
})

test('an entry for those on duty is shown to them alone', async () => {
  const { ask } = openTrial()
  const menu = 'menu-kesiswaan-piket'
  await ask('superadmin@kelvora.test', 'PUT', `menus/${menu}`, { requires_petugas_active: true })
  const isShown = async (who: string) => JSON.stringify(await ask(who, 'GET', 'menus/sidebar')).includes(menu)
  // The duty check comes before roles and rights, so even the administrator loses the entry.
  expect([await isShown('piket'), await isShown('admin')]).toEqual([true, false])
})

test('a junior school is offered no majors, internships or cadets', async () => {
  const menu = JSON.stringify(await openTrial().ask('admin@sekolah2.test', 'GET', 'menus/sidebar'))
  // Shows that the menu is filled, without which the check below would pass on an empty one.
  expect(menu).toContain('"/academic/kelas"')
  expect(menu).not.toMatch(/jurusan|hubin|PKL|ketarunaan/i)
})
