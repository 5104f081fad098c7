// One part alone: SCREENS=/academic npm test -- every-screen
import type { Browser, Page } from 'playwright-core'
import { expect, inject, onTestFinished, test } from 'vitest'

import { devices, go, overflowOf, settle, signIn } from '../scripts/look.mjs'
import { everyVisit, tabOf, type Visit } from './addresses.ts'
import { openBrowser } from './browser.ts'

/** What screens ask already, and the practice school does not answer yet. Whoever answers one takes it out. */
const unanswered: string[] = []

const SIDE_BY_SIDE = 4
/** Screens for one page load. The administrator's many are shared among several pages. */
const ROUND = 30

test('every screen opens on a phone, for somebody who may', { timeout: 1_800_000 }, async () => {
  const browser = await openBrowser()
  onTestFinished(() => browser.close())
  const visits = (await everyVisit(inject('site'))).filter(({ address }) => address.includes(process.env.SCREENS ?? ''))
  expect(visits.length).toBeGreaterThan(0)

  const rounds = roundsOf(visits)
  const known = new Set(visits.map(({ address }) => address))
  const problems = new Set<string>()
  const work = async () => {
    for (let round = rounds.shift(); round; round = rounds.shift()) await walk(browser, round, known, problems)
  }
  await Promise.all(Array.from({ length: SIDE_BY_SIDE }, work))
  expect([...problems]).toEqual([])
})

type Round = { account?: string; addresses: string[] }

/** The longest first, so that all pages finish together. */
function roundsOf(visits: Visit[]) {
  const rounds: Round[] = []
  for (const account of new Set(visits.map((visit) => visit.account))) {
    const all = [...new Set(visits.filter((visit) => visit.account === account).map(({ address }) => address))]
    while (all.length) rounds.push({ account, addresses: all.splice(0, ROUND) })
  }
  return rounds.sort((a, b) => b.addresses.length - a.addresses.length)
}

async function walk(browser: Browser, { account, addresses }: Round, known: Set<string>, problems: Set<string>) {
  let address = '/login'
  let isBroken = false
  const note = (problem: string) => problems.add(`${address} as ${account ?? 'nobody'}: ${problem}`)
  const report = (problem: string) => {
    if (!isFault(problem)) return
    note(problem)
    isBroken ||= /^(page error|error boundary)/.test(problem)
  }
  const page = await signIn(browser, account, { device: 'phone', site: inject('site'), password: 'rahasia', report })
  for (address of addresses) {
    // A boundary that has caught something may stay up, and hide the screens that follow.
    if (isBroken) {
      isBroken = false
      await page.goto(address)
      await settle(page)
    } else await go(page, address)

    if (await isRefused(page, address, account)) note('this account is turned away')
    if (await scrollsSideways(page)) note('scrolls sideways')
    // The loop also visits what is added on the way.
    for (const section of await sectionsOffered(page, address)) {
      if (!known.has(section)) addresses.push(section)
      known.add(section)
    }
  }
  await page.context().close()
}

/** A desk may bring a menu of its own, which stands in no catalogue. Wide screens show it beside the desk's home. */
async function sectionsOffered(page: Page, address: string) {
  if (!/^\/dashboard\?tab=[^&]+$/.test(address)) return []
  await page.setViewportSize(devices.desktop.viewport)
  await settle(page)
  const links = page.locator(`a[href^="${address}&subtab="]`)
  const sections = await links.evaluateAll((all) => all.map((link) => link.getAttribute('href')!))
  await page.setViewportSize(devices.phone.viewport)
  return sections
}

/** A screen may be told that a record is not there or not for this person, but not that the address is unknown. */
const isFault = (problem: string) =>
  /^(page error|error boundary|5\d\d )/.test(problem) ||
  (problem.endsWith('Alamat tidak dikenal.') && !unanswered.some((path) => problem.includes(` /api${path}`)))

/** A screen that was never shown has not been tested. */
async function isRefused(page: Page, address: string, account?: string) {
  const isLedAway = tabOf(address) && tabOf(page.url()) !== tabOf(address)
  const isSignedOut = account && new URL(page.url()).pathname === '/login'
  return isLedAway || isSignedOut || (await page.getByRole('heading', { name: 'Access Denied' }).count()) > 0
}

/** What slides in from the side is too wide for a moment. */
async function scrollsSideways(page: Page) {
  const fits = () => document.documentElement.scrollWidth <= document.documentElement.clientWidth
  if (await overflowOf(page)) await page.waitForFunction(fits, null, { timeout: 5000 }).catch(() => {})
  return (await overflowOf(page)) > 0
}
