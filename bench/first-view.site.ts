import type { Page } from 'playwright-core'

import type { Count } from './harness/measure.ts'
import { asUser } from './samples/site.ts'

/** In milliseconds, on slow 4G and a phone four times slower than this computer, with an empty cache. */
async function timeUntil(page: Page, address: string, text: string) {
  const phone = await page.context().newCDPSession(page)
  await phone.send('Network.enable')
  await phone.send('Network.clearBrowserCache')
  await phone.send('Network.emulateNetworkConditions', {
    offline: false,
    latency: 150,
    downloadThroughput: 200_000, // bytes a second
    uploadThroughput: 90_000,
  })
  await phone.send('Emulation.setCPUThrottlingRate', { rate: 4 })
  const began = performance.now()
  await page.goto(address, { waitUntil: 'commit' })
  await page.getByText(text).first().waitFor({ timeout: 120_000 })
  return performance.now() - began
}

/** How many times as long as the login page a home takes until it can be used. */
const beside = (account: string, text: string) =>
  asUser(account, async (page) => {
    const { origin } = new URL(page.url())
    const stranger = await (await page.context().browser()!.newContext()).newPage()
    const login = await timeUntil(stranger, `${origin}/login`, 'Masuk')
    const home = await timeUntil(page, `${origin}/dashboard`, text)
    return Math.round((100 * home) / login) / 100
  })

export default [
  {
    title: "A student's home beside the login page, on a cheap phone",
    goal: 1.5,
    count: beside('siswa', 'Klasemen Kelas'),
  },
  { title: "A teacher's home beside the login page", goal: 1.5, count: beside('guru', 'Agenda Mengajar Hari Ini') },
] satisfies Count[]
