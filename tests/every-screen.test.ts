// One part alone: SCREENS=/academic npm test -- every-screen
import { readFileSync } from 'node:fs'

import type { Browser, Page } from 'playwright-core'
import { expect, inject, onTestFinished, test } from 'vitest'

import { devices, go, overflowOf, settle, signIn } from '../scripts/look.mjs'
import { suitsLevel } from '../src/academic/rules.ts'
import { administratorVisits, everyVisit, tabOf, type Visit } from './addresses.ts'
import { openBrowser } from './browser.ts'

const SIDE_BY_SIDE = 4
/** Screens for one page load. The administrator's many are shared among several pages. */
const ROUND = 30
/** The seeded accounts' is too short for a registration. */
const NEW_PASSWORD = 'rahasia-baru'

const schools: [string, (site: string) => Promise<Visit[]>][] = [
  ['for somebody who may', everyVisit],
  ['in a school without any records', async (site) => administratorVisits(await registerSchool(site))],
  [
    'in a junior school with one tap a day',
    async () => administratorVisits('admin@sekolah2.test').filter(isForJuniors),
  ],
]

/** Such a school has no programmes, cadets or internships. */
const isForJuniors = ({ address }: Visit) => suitsLevel(tabOf(address) || address, 'SMP')

test.for(schools)('every screen opens on a phone, %s', { timeout: 1_800_000 }, async ([, visitsAt]) => {
  const browser = await openBrowser()
  onTestFinished(() => browser.close())
  const visits = (await visitsAt(inject('site'))).filter(({ address }) => address.includes(process.env.SCREENS ?? ''))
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

/** Gives its administrator's address. */
async function registerSchool(site: string) {
  const name = `kosong${Date.now()}`
  const email = `admin@${name}.test`
  const school = { tenant_name: 'SMK Kosong', tenant_domain: name, admin_full_name: 'Sri Handayani' }
  const body = JSON.stringify({ ...school, admin_email: email, admin_password: NEW_PASSWORD })
  await fetch(`${site}api/auth/register-tenant`, {
    method: 'POST',
    headers: { 'Content-Type': 'application/json' },
    body,
  })
  const letter = readFileSync(inject('letters'), 'utf8').split(email).at(-1)!
  await fetch(`${site}api/auth${/\/verify-email\S+/.exec(letter)![0]}`)
  return email
}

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
  const password = account?.includes('@kosong') ? NEW_PASSWORD : 'rahasia'
  const page = await signIn(browser, account, { device: 'phone', site: inject('site'), password, report })
  for (address of addresses) {
    // A boundary that has caught something may stay up, and hide the screens that follow.
    if (isBroken) {
      isBroken = false
      await page.goto(address)
      await settle(page)
    } else await go(page, address)

    if (await isRefused(page, address, account)) note('this account is turned away')
    if (await scrollsSideways(page)) note('scrolls sideways')
    const nonsense = await nonsenseOn(page)
    if (nonsense) note(`shows "${nonsense}"`)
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
const isFault = (problem: string) => /^(page error|error boundary|5\d\d )|Alamat tidak dikenal\.$/.test(problem)

/** What comes of dividing by nobody, or of a value that is not there. */
const nonsenseOn = async (page: Page) =>
  /.{0,30}(\b(NaN|undefined|null|Infinity)\b|Invalid Date|\[object Object\]).{0,30}/.exec(
    await page.innerText('body'),
  )?.[0]

/** A screen that was never shown has not been tested. */
async function isRefused(page: Page, address: string, account?: string) {
  // Some entries of a desk lead to a page of their own. Who may not enter lands on a home.
  const isLedAway = tabOf(address) && isHome(page.url()) && tabOf(page.url()) !== tabOf(address)
  const isSignedOut = account && new URL(page.url()).pathname === '/login'
  return isLedAway || isSignedOut || (await page.getByRole('heading', { name: 'Access Denied' }).count()) > 0
}

const isHome = (url: string) => new URL(url).pathname === '/dashboard'

/** What slides in from the side is too wide for a moment. */
async function scrollsSideways(page: Page) {
  const fits = () => document.documentElement.scrollWidth <= document.documentElement.clientWidth
  if (await overflowOf(page)) await page.waitForFunction(fits, null, { timeout: 5000 }).catch(() => {})
  return (await overflowOf(page)) > 0
}
