// Looks at screens of a running server: node scripts/look.mjs guru /dashboard /academic/kelas
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { fileURLToPath } from 'node:url'
import { parseArgs } from 'node:util'

import { chromium } from 'playwright-core'

import { findChromium } from './chromium.mjs'

/** @typedef {import('playwright-core').Page} Page */

const usage = `node scripts/look.mjs ACCOUNT ADDRESS... [--out FOLDER] [--only phone,dark] [--full] [--toasts]
                         [--press NAME]... [--pdf]

Saves each address on a phone and a desktop, light and dark, and prints what goes wrong on the way.
ACCOUNT is "guru" for guru@sekolah.test, a whole e-mail address, or "-" for nobody.
PORT and SCHOOL_PASSWORD are those of the server (3000, rahasia).
--full takes the page's whole length. --toasts leaves the toasts in the picture.
--press presses a button, tab or menu entry of that name first, several in their order.
--pdf saves the page as it is printed: open a paper's preview with --press.`

const { PORT = '3000', SCHOOL_PASSWORD = 'rahasia' } = process.env

export const devices = {
  phone: { viewport: { width: 360, height: 800 }, hasTouch: true },
  desktop: { viewport: { width: 1366, height: 768 } },
}

export const launch = () => chromium.launch({ executablePath: findChromium() })

export const emailOf = (account) => (account.includes('@') ? account : `${account}@sekolah.test`)

/** What each page is still waiting for. */
const underWay = new WeakMap()

/**
 * A page of its own, at the account's home. Without an account nobody is signed in, and the page is still blank.
 *
 * @param {import('playwright-core').Browser} browser
 * @param {string} [account]
 * @param {{ device?: keyof typeof devices, dark?: boolean, site?: string, password?: string,
 *   zone?: string, startScript?: string, report?: (problem: string) => void }} [options]
 */
export async function signIn(browser, account, options = {}) {
  const {
    device = 'desktop',
    zone = 'Asia/Jakarta',
    dark,
    site = `http://127.0.0.1:${PORT}`,
    password = SCHOOL_PASSWORD,
  } = options
  const context = await browser.newContext({ ...devices[device], baseURL: site, timezoneId: zone })
  context.setDefaultTimeout(120_000) // on a busy machine
  if (options.startScript) await context.addInitScript(options.startScript)
  if (dark) await context.addInitScript(() => localStorage.setItem('kelvora_theme_preference', 'dark-default'))
  const page = await context.newPage()
  watch(page, options.report ?? console.log)
  if (!account) return page

  await page.goto('/login')
  await page.getByLabel('Email atau NISN/NIP').fill(emailOf(account))
  await page.getByLabel('Kata Sandi').first().fill(password)
  const answered = page.waitForResponse('**/auth/login')
  await page.keyboard.press('Enter')
  if (!(await answered).ok()) throw new Error(`${emailOf(account)} could not sign in. Is SCHOOL_PASSWORD right?`)
  await page.waitForURL(({ pathname }) => pathname !== '/login')
  await settle(page)
  return page
}

/** @param {Page} page */
function watch(page, report) {
  const requests = new Set()
  underWay.set(page, requests)
  page.on('request', (request) => {
    // A new document never hears what the one before had asked.
    if (request.isNavigationRequest() && request.frame() === page.mainFrame()) requests.clear()
    if (request.url().startsWith('http') && !request.url().includes('/socket.io')) requests.add(request)
  })
  page.on('requestfailed', (request) => {
    const reason = request.failure()?.errorText
    if (requests.delete(request) && reason !== 'net::ERR_ABORTED') report(`no answer: ${request.url()} ${reason}`)
  })
  page.on('requestfinished', async (request) => {
    const response = await request.response().catch(() => null)
    if (requests.has(request) && response && response.status() >= 400) {
      const { message = '' } = await response.json().catch(() => ({}))
      report(`${response.status()} ${request.method()} ${new URL(request.url()).pathname} ${message}`)
    }
    requests.delete(request)
  })
  page.on('pageerror', (error) => report(`page error: ${error.message}`))
  page.on('console', (message) => {
    // React logs the bare error that a boundary has caught; in development, behind a pattern.
    const [, error] = /^(?:%o\s+%s\s+%s\s+)?(\w*Error\b.*)/.exec(message.text()) ?? []
    if (error && message.type() === 'error') report(`error boundary: ${error}`)
  })
}

/**
 * Waits until nothing is asked, loading or being drawn. A screen that never rests is taken as it is after a while.
 *
 * @param {Page} page
 */
export async function settle(page, patience = 15_000) {
  const end = Date.now() + patience
  for (let calm = 0; calm < 3 && Date.now() < end;) {
    const isLoading = await page
      .evaluate(async () => {
        await new Promise((idle) => setTimeout(() => requestIdleCallback(idle, { timeout: 1000 }), 20))
        const signs = document.querySelectorAll('[role=status] .animate-spin, [role=status][aria-label^=Memuat]')
        return [...signs].some((sign) => sign.checkVisibility())
      })
      .catch(() => true) // between two documents
    calm = isLoading || underWay.get(page).size ? 0 : calm + 1
  }
}

/**
 * Goes to an address as a link of the application would, without loading it anew.
 *
 * @param {Page} page
 * @param {string} address
 */
export async function go(page, address) {
  if (page.url() === 'about:blank') await page.goto(address)
  else {
    await page.evaluate((to) => {
      history.pushState({ idx: (history.state?.idx ?? 0) + 1 }, '', to)
      dispatchEvent(new PopStateEvent('popstate', { state: history.state }))
      scrollTo(0, 0)
    }, address)
  }
  await settle(page)
}

/**
 * Presses what bears the name; of several, what was opened last.
 *
 * @param {Page} page
 * @param {string} name
 */
async function pressOn(page, name) {
  const [first, ...others] = ['button', 'tab', 'menuitem'].map((role) => page.getByRole(role, { name }))
  const found = others.reduce((all, one) => all.or(one), first)
  await found.last().click({ timeout: 15_000 })
  await settle(page)
}

/**
 * By how many pixels the page is wider than the screen.
 *
 * @param {Page} page
 */
export const overflowOf = (page) =>
  page.evaluate(() => document.documentElement.scrollWidth - document.documentElement.clientWidth)

async function main() {
  const [text, flag] = [{ type: 'string' }, { type: 'boolean' }]
  const options = {
    out: text,
    only: text,
    full: flag,
    toasts: flag,
    press: { type: 'string', multiple: true },
    pdf: flag,
  }
  const { values, positionals } = parseArgs({ options, allowPositionals: true })
  const { out = join(tmpdir(), `look-${PORT}`), full, toasts, press = [], pdf } = values
  const only = values.only ?? (pdf ? 'desktop-light' : '')
  const [account, ...addresses] = positionals
  if (!addresses.length) return console.log(usage)

  async function lookAs(view) {
    let place = 'sign-in'
    const report = (problem) => console.log(`! ${view} ${place}: ${problem}`)
    const [device, theme] = view.split('-')
    const page = await signIn(browser, account === '-' ? undefined : account, {
      device,
      dark: theme === 'dark',
      report,
    })
    for (place of addresses) {
      await go(page, place)
      for (const name of press) await pressOn(page, name)
      if (await overflowOf(page)) report('scrolls sideways')
      const path = join(
        out,
        `${[account, place, press, view].join(' ').match(/\w+/g).join('-')}.${pdf ? 'pdf' : 'png'}`,
      )
      const style = toasts ? '' : '[data-toasts] { display: none }'
      if (pdf) await page.pdf({ path, preferCSSPageSize: true, printBackground: true })
      else await page.screenshot({ path, style, fullPage: full, animations: 'disabled' })
      console.log(path)
    }
  }
  const views = ['phone-light', 'phone-dark', 'desktop-light', 'desktop-dark']
  const browser = await launch()
  const chosen = views.filter((view) => only.split(',').every((word) => view.includes(word)))
  await Promise.all(chosen.map(lookAs)).finally(() => browser.close())
}

if (process.argv[1] === fileURLToPath(import.meta.url)) await main()
