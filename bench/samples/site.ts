import { execFileSync } from 'node:child_process'

import type { Page, Request } from 'playwright-core'
import { preview } from 'vite'

import { launch, settle, signIn } from '../../scripts/look.mjs'

const password = 'rahasia'

async function serve() {
  execFileSync(process.execPath, ['scripts/build.mjs'], { stdio: ['ignore', 'ignore', 'inherit'] })
  Object.assign(process.env, { SCHOOL_SERVER: '', SCHOOL_FILE: ':memory:', SCHOOL_PASSWORD: password })
  const server = await preview({ preview: { port: 0 }, logLevel: 'error' })
  return server.resolvedUrls!.local[0]!
}

let served: Promise<string> | undefined

/** Counts something in the built application, signed in at a practice school. */
export const asUser = (account: string, count: (page: Page) => Promise<number>) => async () => {
  const site = await (served ??= serve())
  const browser = await launch()
  try {
    return await count(await signIn(browser, account, { site, password, report: () => {} }))
  } finally {
    await browser.close()
  }
}

/** All that the page asks for during these steps and until it rests, such as `GET /api/academic/siswa?page=1`. */
export async function requestsOf(page: Page, steps: () => Promise<unknown>) {
  const asked: string[] = []
  const note = (request: Request) => asked.push(`${request.method()} ${request.url().replace(/^https?:..[^/]+/, '')}`)
  page.on('request', note)
  await steps()
  await settle(page, 120_000)
  page.off('request', note)
  return asked
}

/** How many of them are such. None would mean that the steps have missed what they were to count. */
export function howMany(asked: string[], such: RegExp) {
  const { length } = asked.filter((one) => such.test(one))
  if (!length) throw new Error(`Nothing like ${such} was asked for, only: ${asked.join(', ')}`)
  return length
}

/** Loads the application anew at an address, so that nothing is known from before. */
export const load = (page: Page, address: string) => requestsOf(page, () => page.goto(address))

export const press = (page: Page, name: string | RegExp) => page.getByRole('button', { name }).first().click()
