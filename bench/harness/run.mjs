// Builds the benchmarks as for production, runs those that are asked for, and prints a line for each.
import { fork } from 'node:child_process'
import { readdirSync } from 'node:fs'

import { chromium } from 'playwright-core'
import { build, loadConfigFromFile, preview } from 'vite'

import { findChromium } from '../../scripts/chromium.mjs'

/** A file that takes longer waits for something that never comes. */
const LIMIT = 5 * 60_000
const unended = `not ended after ${LIMIT / 60_000} minutes`

process.env.NODE_ENV = 'production'
const wanted = process.argv[2] ?? ''
/**
 * Any part of a name will do: `internship` takes both internship.browser.tsx and
 * internship-grades.browser.tsx.
 */
const files = readdirSync('bench').filter((file) => /\.tsx?$/.test(file) && file.includes(wanted))
if (!files.length) throw new Error(`No file in bench/ is named like "${wanted}".`)

const { config } = await loadConfigFromFile({ command: 'build', mode: 'production' })
/**
 * Left out of the application's own plugins by name, so one that is renamed there would run here
 * too.
 */
const siteOnly = ['budget', 'first-paint', 'practice-school', 'real-school']
const settings = (outDir, input, more) => ({
  configFile: false,
  logLevel: 'error',
  plugins: config.plugins.flat().filter((plugin) => plugin && !siteOnly.includes(plugin.name)),
  resolve: config.resolve,
  build: { target: config.build.target, outDir: `node_modules/.bench/${outDir}`, rolldownOptions: { input }, ...more },
})

const forBrowser = files.filter((file) => file.includes('.browser.'))
const forSite = files.filter((file) => file.includes('.site.'))
const forNode = files.filter((file) => ![...forBrowser, ...forSite].includes(file))
if (forNode.length) await runInNode(forNode)
if (forBrowser.length) await runInChromium()
if (forSite.length) await runInNode(forSite) // last, for their school would weigh on the others' times
// Given no code, it ends with the 1 that `report` may have set.
process.exit() // whatever a benchmark has left running

/**
 * Builds the Node harness once and starts it anew for each file, one after the other, so that no
 * two compete for the processor.
 */
async function runInNode(some) {
  const { output } = await build(settings('node', 'bench/harness/node.ts', { ssr: true }))
  for (const file of some) {
    // In a process of its own, which can be ended whatever it does.
    const run = fork(`node_modules/.bench/node/${output[0].fileName}`, [file], {
      timeout: LIMIT,
      killSignal: 'SIGKILL',
    })
    // A message settles this first, and the exit that follows it changes nothing. An exit without
    // one is a failure, where `killed` tells the time limit from a process that ended by itself.
    const results = new Promise((resolve, reject) => {
      run.once('message', resolve)
      run.once('exit', () => reject(run.killed ? unended : 'ended without a result'))
    })
    await report(file, results)
  }
}

async function runInChromium() {
  const site = settings('browser', 'bench/harness/page.html')
  await build(site)
  // Port 0 lets the system pick a free one, which is why the address is read from `resolvedUrls`
  // below.
  const server = await preview({ ...site, preview: { host: '127.0.0.1', port: 0 } })
  const browser = await chromium.launch({ executablePath: findChromium() })
  for (const file of forBrowser) {
    const page = await browser.newPage({ viewport: { width: 1366, height: 768 } })
    const session = await page.context().newCDPSession(page)
    // Both functions are in place before the page is opened, since its scripts reach them as
    // globals through `driver`.
    await page.exposeFunction('pressKey', (key) => page.keyboard.press(key))
    await page.exposeFunction('slowDown', (rate) => session.send('Emulation.setCPUThrottlingRate', { rate }))
    await page.goto(`${server.resolvedUrls.local[0]}bench/harness/page.html`)
    // This can only reject, so the race below ends with the page's results, its first uncaught
    // error or the time limit.
    const failure = new Promise((_, reject) => {
      page.once('pageerror', reject)
      setTimeout(reject, LIMIT, unended)
    })
    await report(file, Promise.race([page.evaluate((name) => globalThis.measureFile(name), file), failure]))
    await page.close()
  }
  await browser.close()
}

/**
 * Prints a line for each result. A count is held against its goal as it is, a timing as ours
 * divided by the reference: 30 ms against 20 ms is 1.50, which meets a goal of 2. A missed goal or
 * a failure sets the exit code but throws nothing, so the files after it still run.
 */
async function report(file, results) {
  const ms = (time) => `${Number(time.toPrecision(3))} ms`
  try {
    for (const { title, goal, against, ours, reference, counted } of await results) {
      const figure = counted ?? ours / reference
      const isMet = figure <= goal
      if (!isMet) process.exitCode = 1
      const told = against
        ? `${figure.toFixed(2)} × ${against}, goal ${goal} (${ms(ours)}, ${ms(reference)})`
        : `${figure}, goal ${goal}`
      console.log(`${isMet ? 'ok    ' : 'MISSED'} ${title}: ${told}`)
    }
  } catch (error) {
    process.exitCode = 1
    console.error(`FAILED ${file}:`, error)
  }
}
