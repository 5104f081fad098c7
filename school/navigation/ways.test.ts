/*
 * Checks that the staff are offered no link that is closed to them. For one user the same rules
 * that the app uses yield his dashboards and the dock at each of them, and every target is then
 * tried against the pages and tabs that open for him. The test repeats this for the active staff
 * of the trial school and expects no label to be left over.
 */
import { expect, test } from 'vitest'

import type { Capability } from '../../src/core/auth.ts'
import { userHasCapability } from '../../src/core/permissions.ts'
import { opens, pageFinder, viewerOf } from '../../src/core/viewer.ts'
import { resolveEcosystem } from '../../src/core/workspaces.ts'
import type { StaffFacts } from '../../src/dashboards/staff/facts.ts'
import { openedTab, tabsOf } from '../../src/dashboards/staff/tabs.ts'
import { dashboardFactsOf, dashboardsFor } from '../../src/navigation/dashboards/rules.ts'
import { resolveHomeDashboard } from '../../src/navigation/home/rules.ts'
import type { BottomNav } from '../../src/navigation/useBottomNavState.ts'
import { workspaceDock } from '../../src/navigation/workspaceDocks.ts'
import { screens } from '../../src/screens.ts'
import { sessionUser } from '../access/people.ts'
import type { User } from '../engine/action.ts'
import { openTrial } from '../engine/trial.ts'

type Entry = { label: string; targetPath: string }

const pageAt = pageFinder(screens)

/** What the dashboards of somebody on the staff, and the phone's dock at each of them, lead to in vain. */
function closedTo(user: User) {
  const viewer = viewerOf(user)
  const facts = dashboardFactsOf(user, viewer, viewer.isAdmin, viewer.can)
  const staff = { ...viewer, ...facts } as unknown as StaffFacts
  const dashboards = dashboardsFor({ ...facts, isPengujiSidang: false }, viewer.can)
  // The dock depends on the workspace, which is resolved from path and query, so it is built anew
  // for each dashboard. A target such as /dashboard?tab=x is split into /dashboard and tab=x.
  const docks = dashboards.flatMap(({ targetPath }) => {
    const [path, query] = targetPath.split('?')
    return workspaceDock({
      activeEcosystem: resolveEcosystem(path, new URLSearchParams(query)),
      homeTab: resolveHomeDashboard(user).tab,
      options: { ...facts, hasDashboard: () => true },
      can: (code: Capability) => userHasCapability(user, code),
      dashboards: [],
    } as unknown as BottomNav)
  })
  const isClosed = (path: string) => {
    // Tabs share one path, so finding the page would not tell whether the tab opens. These targets
    // are judged by the user's own tabs instead.
    const tab = /^\/dashboard\?tab=(\w+)/.exec(path)?.[1]
    // An administrator's way back from a desk is his own first page.
    if (tab) return tab !== 'ringkasan' && !openedTab(tab, tabsOf(staff), staff)
    const page = pageAt(path)
    return !page || !opens(page, viewer)
  }
  // A dock item with children stands for them: they are checked in its place, and its own target
  // is not.
  const offered: Entry[] = [...dashboards, ...docks.flatMap((item): Entry[] => item.children ?? [item])]
  return offered.filter(({ targetPath }) => isClosed(targetPath)).map(({ label }) => `${user.id}: ${label}`)
}

test('the dashboards and docks of all staff lead only to what opens for them', () => {
  const { school, records } = openTrial()
  records.find('hubin/penempatan') // names who has interns
  const staff = records
    .find('user', { status: 'ACTIVE' })
    .filter(({ role_id }) => ['role-admin', 'role-guru', 'role-tendik'].includes(String(role_id)))
  // Keeps the test from passing because the filter found nobody.
  expect(staff.length).toBeGreaterThan(90)
  expect(staff.flatMap(({ id }) => closedTo(sessionUser(school.store, records.school, id)!))).toEqual([])
})
