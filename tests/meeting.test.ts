import type { Page } from 'playwright-core'
import { expect, onTestFinished, test } from 'vitest'

import { signIn } from '../scripts/look.mjs'
import { openBrowser } from './browser.ts'
import { openOwnSchool } from './schoolDay.ts'

// Sound and picture really travel here, from Chromium's simulated devices. Nothing is timed: every step waits.

declare const seen: { tracks: MediaStreamTrack[]; links: RTCPeerConnection[]; sockets: WebSocket[] }

/** Notes what a page opens, so that the journey can see it closed again, or cut it. */
function watchDevices() {
  const noted: typeof seen = { tracks: [], links: [], sockets: [] }
  const capture = navigator.mediaDevices.getUserMedia.bind(navigator.mediaDevices)
  navigator.mediaDevices.getUserMedia = async (wanted) => {
    // A small picture: four encoders share one processor with whatever else runs.
    const stream = await capture({ ...wanted, video: !!wanted?.video && { width: 160, height: 120, frameRate: 5 } })
    noted.tracks.push(...stream.getTracks())
    return stream
  }
  const noting = <Kind extends new (...given: never[]) => object>(kind: Kind, all: object[]) =>
    new Proxy(kind, { construct: (made, given: never[]) => all[all.push(new made(...given)) - 1]! })
  Object.assign(window, {
    seen: noted,
    RTCPeerConnection: noting(RTCPeerConnection, noted.links),
    WebSocket: noting(WebSocket, noted.sockets),
  })
}

/** The page's first connection finds its way, but the other side proves to have other keys than it has announced. */
function mistakeKeys() {
  const Link = RTCPeerConnection
  let taken = 0
  class Mistaken extends Link {
    override setRemoteDescription({ type, sdp }: RTCSessionDescriptionInit) {
      const other = sdp?.replace(/(a=fingerprint:\S+ )(..):(..)/g, '$1$3:$2')
      return super.setRemoteDescription({ type, sdp: taken++ ? sdp : other })
    }
  }
  Object.assign(window, { RTCPeerConnection: Mistaken })
}

const eventually = <Value>(read: () => Promise<Value>) => expect.poll(read, { timeout: 120_000, interval: 500 })

/** How the connection to each peer stands, and what has arrived over it. */
const arrivals = (page: Page) =>
  page.evaluate(() =>
    Promise.all(
      seen.links
        .filter(({ signalingState }) => signalingState !== 'closed')
        .map(async (link) => {
          const kinds = new Set<string>()
          ;(await link.getStats()).forEach(({ type, kind, bytesReceived, framesDecoded }) => {
            if (type === 'inbound-rtp' && (kind === 'video' ? framesDecoded : bytesReceived) > 0) kinds.add(kind)
          })
          return [link.connectionState, ...[...kinds].sort()].join(' ')
        }),
    ),
  )

const stillOpen = (page: Page) =>
  page.evaluate(
    () =>
      seen.tracks.filter(({ readyState }) => readyState === 'live').length +
      seen.links.filter(({ signalingState }) => signalingState !== 'closed').length,
  )

const press = (page: Page, name: string | RegExp) => page.getByRole('button', { name, exact: true }).first().click()

test('four people meet, also over a dropped connection; two of them call and leave a voice note', async () => {
  const site = await openOwnSchool()
  async function enter(account: string) {
    // A browser each: on a busy machine a simulated camera that four pages share stops for good, for all of them.
    const browser = await openBrowser(
      '--use-fake-ui-for-media-stream',
      '--use-fake-device-for-media-stream',
      '--allow-loopback-in-peer-connection',
      '--disable-features=WebRtcHideLocalIpsWithMdns',
    )
    onTestFinished(() => browser.close())
    const page = await signIn(browser, account, { site })
    if (account === 'kaprog') await page.addInitScript(mistakeKeys)
    await page.addInitScript(watchDevices)
    await page.goto('/meet?room=rapat-uji')
    return page
  }
  const pages = await Promise.all([enter('guru'), enter('walikelas'), enter('kurikulum'), enter('kaprog')])
  const [guru, walikelas, kurikulum, kaprog] = pages
  const allHear = (count: number, those: Page[]) =>
    Promise.all(
      those.map((page) => eventually(() => arrivals(page)).toEqual(Array(count).fill('connected audio video'))),
    )

  const pictures = () =>
    guru.evaluate(() => [...document.querySelectorAll('video')].filter(({ videoWidth }) => videoWidth).length)
  // Who comes first is the host.
  await press(guru, 'Gabung Rapat')
  await eventually(pictures).toBe(1)
  for (const page of [walikelas, kurikulum, kaprog]) await press(page, 'Gabung Rapat')
  await allHear(3, pages)
  await eventually(pictures).toBe(4)

  // A lost event channel comes back, and the meeting with it.
  const before = await kaprog.evaluate(() => {
    for (const socket of seen.sockets) if (socket.url.includes('socket.io')) socket.close()
    return seen.links.length
  })
  await eventually(() => kaprog.evaluate(() => seen.links.length)).toBeGreaterThanOrEqual(before + 3)
  await allHear(3, pages)

  await press(guru, /^Peserta/)
  await press(guru, 'Mute All')
  await kaprog.getByLabel('Nyalakan Mikrofon').waitFor()
  expect(await kaprog.evaluate(() => seen.tracks.some(({ kind, enabled }) => kind === 'audio' && enabled))).toBe(false)

  for (const page of [guru, kaprog]) await press(page, /^Chat/)
  await guru.getByLabel('Pesan rapat').fill('Selamat pagi')
  await press(guru, 'Kirim Pesan')
  await kaprog.getByText('Selamat pagi').waitFor()

  await press(kaprog, 'Keluar')
  await allHear(2, [guru, walikelas, kurikulum])
  for (const page of [guru, walikelas, kurikulum]) await press(page, 'Keluar')
  for (const page of pages) await eventually(() => stillOpen(page)).toBe(0)
  await Promise.all([kurikulum.close(), kaprog.close()])

  await guru.goto('/communication?thread=guru-walikelas')
  await guru.waitForFunction(() => seen.sockets.some(({ url }) => url.includes('socket.io')))
  await press(guru, /^Panggilan video/)
  await press(walikelas, 'Terima')
  await allHear(1, [guru, walikelas])
  await press(walikelas, 'Akhiri Panggilan')
  await eventually(() => stillOpen(guru)).toBe(0)

  await press(guru, 'Rekam pesan suara')
  await guru.getByText(/Merekam\.\.\. (?!00:0[01])/).waitFor()
  await press(guru, 'Kirim pesan suara')
  await eventually(() => guru.getByLabel('Putar pesan suara').count()).toBe(2)
  for (const page of [guru, walikelas]) await eventually(() => stillOpen(page)).toBe(0)
})
