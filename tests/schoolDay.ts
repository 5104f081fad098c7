import type { Page } from 'playwright-core'
import { preview } from 'vite'
import { onTestFinished } from 'vitest'

import { go, signIn } from '../scripts/look.mjs'
import { openBrowser } from './browser.ts'
import { shiftClock, shiftScript } from './clock.mjs'

/** Of all its accounts. Long enough to be given to a new one. */
export const password = 'sandi-sekolah'

/** A practice school for this journey alone: in the shared one, others sign in as the same people. Returns its address. */
export async function openOwnSchool(SCHOOL_PASSWORD = 'rahasia') {
  Object.assign(process.env, { SCHOOL_SERVER: '', SCHOOL_FILE: ':memory:', SCHOOL_PASSWORD })
  const server = await preview({ preview: { port: 0 }, logLevel: 'warn' })
  onTestFinished(() => server.close())
  return server.resolvedUrls!.local[0]!
}

/**
 * For a journey that needs a certain hour of a school day: a practice school of its own, whose clock and browsers run
 * on from that moment. The school that the other journeys share stays as it is.
 */
export async function openSchoolAt(moment: string) {
  const browser = await openBrowser()
  const by = Date.parse(moment) - Date.now()
  const startScript = shiftScript(by)
  shiftClock(by)
  onTestFinished(() => shiftClock(-by))
  const site = await openOwnSchool(password)
  onTestFinished(() => browser.close())

  const errors: string[] = []
  const report = (problem: string) => /^(page error|error boundary|5\d\d )/.test(problem) && errors.push(problem)
  async function open(account: string | undefined, address: string, device?: 'phone') {
    const page = await signIn(browser, account, { device, site, password, startScript, report })
    // An exam is running at any hour, and calls for its proctors and candidates.
    await page.addLocatorHandler(page.getByRole('button', { name: /^Nanti Saja/ }), (later) =>
      // It may lie under a dialog that was on its way when it came.
      later.dispatchEvent('click'),
    )
    await go(page, address)
    return page
  }

  let token = ''
  /** Asks as the administrator. */
  async function ask(method: string, path: string, body?: object) {
    const answer = await fetch(new URL(`/api/${path}`, site), {
      method,
      headers: { 'content-type': 'application/json', authorization: `Bearer ${token}` },
      ...(body && { body: JSON.stringify(body) }),
    })
    const { data, message } = await answer.json()
    if (!answer.ok) throw new Error(`${path}: ${message}`)
    return data
  }
  token = (await ask('POST', 'auth/login', { email: 'admin@sekolah.test', password })).token

  /** The phone of a parent who has followed the school's link. */
  async function openAsParentOf(siswaId: string) {
    const { loginLink } = await ask('POST', `academic/siswa/${siswaId}/send-parent-access`)
    const page = await open(undefined, loginLink, 'phone')
    await page.getByRole('button', { name: 'Buka Dashboard' }).click()
    await page.getByText('Aktivitas Hari Ini').waitFor()
    return page
  }
  return { open, openAsParentOf, ask, errors }
}

/** The number that a list of figures gives under this name. */
export const figure = async (page: Page, name: string) =>
  Number(await page.locator(`dt:text-is("${name}") + dd`).first().innerText())
