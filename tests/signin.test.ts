/*
 * Tests two ways of reading a card at sign-in. `film` draws a QR code into a small raw video that
 * Chromium plays as its camera, so the file must exist before the browser starts. The page first
 * runs without a camera and reads a barcode from an uploaded picture; after a reload it has the
 * camera and signs in from the film.
 */
import { readFileSync, writeFileSync } from 'node:fs'
import { createRequire } from 'node:module'
import { tmpdir } from 'node:os'
import { join } from 'node:path'

import { expect, inject, onTestFinished, test } from 'vitest'
import { prepareZXingModule, writeBarcode } from 'zxing-wasm/writer'

import { openBrowser } from './browser.ts'

const writer = createRequire(import.meta.url).resolve('zxing-wasm/writer/zxing_writer.wasm')
// Hands over the module's bytes from disk; this has to precede the first `writeBarcode`.
prepareZXingModule({ overrides: { wasmBinary: new Uint8Array(readFileSync(writer)).buffer } })

/** What a camera sees that a card is held to, as Chromium's stand-in for a camera takes it. */
async function film(text: string) {
  const { symbol } = await writeBarcode(text, { format: 'QRCode' })
  // Whole pixels per module: a symbol 25 modules wide gets 16 each and fills 400, a 29-module one
  // gets 13 and fills 377.
  const [width, height, scale] = [640, 480, Math.floor(400 / symbol.width)]
  const brightness = Buffer.alloc(width * height, 235)
  // Modules come row by row: with width 25, module 30 is column 5 of row 1, so its square starts
  // at x = 200, y = 56.
  symbol.data.forEach((isWhite, i) => {
    const x = 120 + (i % symbol.width) * scale
    const y = 40 + Math.floor(i / symbol.width) * scale
    if (!isWhite)
      for (let row = y; row < y + scale; row++) brightness.fill(16, row * width + x, row * width + x + scale)
  })
  // In 4:2:0 the two colour planes together take half as many bytes as the brightness; 128
  // throughout leaves the picture grey.
  const picture = ['FRAME\n', brightness, Buffer.alloc((width * height) / 2, 128)]
  const file = join(tmpdir(), `card-${process.pid}.y4m`)
  const head = `YUV4MPEG2 W${width} H${height} F10:1 Ip A1:1 C420jpeg\n`
  writeFileSync(file, Buffer.concat([head, ...picture, ...picture].map((part) => Buffer.from(part))))
  return file
}

test('a card held to the camera signs its owner in, a photo of a bare number fills the form', async () => {
  const card = await film('siswa@sekolah.test|rahasia')
  const browser = await openBrowser(
    '--use-fake-ui-for-media-stream',
    '--use-fake-device-for-media-stream',
    `--use-file-for-fake-video-capture=${card}`,
  )
  onTestFinished(() => browser.close())
  const page = await browser.newPage({ baseURL: inject('site') })

  // Without a camera there is still the photo.
  await page.addInitScript(() => {
    // Runs on every load. The flag set later outlives the reload, so the real `mediaDevices` then
    // stays.
    if (!sessionStorage.getItem('camera')) Object.defineProperty(navigator, 'mediaDevices', { value: undefined })
  })
  await page.goto('/login')
  await page.getByRole('button', { name: 'Pindai kartu' }).click()
  await page.getByText(/^Gagal membuka kamera/).waitFor()
  const { image } = await writeBarcode('0081117340', { format: 'Code128', scale: 4, addQuietZones: true })
  const photo = { name: 'kartu.png', mimeType: 'image/png', buffer: Buffer.from(await image!.arrayBuffer()) }
  await page.locator('input[type=file]').setInputFiles(photo)
  // Polled, as the picture is decoded some time after the file is set.
  await expect.poll(() => page.getByLabel('Email atau NISN/NIP').inputValue()).toBe('0081117340')

  await page.evaluate(() => sessionStorage.setItem('camera', 'on'))
  await page.reload()
  await page.getByRole('button', { name: 'Pindai kartu' }).click()
  await page.waitForURL('**/dashboard?tab=cbt')
})
