// What has to be possible without a pointer. Tab is pressed until it leads to the control.
import type { Page } from 'playwright-core'
import { expect, onTestFinished, test } from 'vitest'

import { go, settle, signIn } from '../scripts/look.mjs'
import { openBrowser } from './browser.ts'
import { openOwnSchool } from './schoolDay.ts'

/**
 * Must be called inside a test, since the browser is closed by that test's finish hook. The
 * returned `press` is bound to the page, and the extra arguments go to the browser.
 */
async function openAs(account: string, ...args: string[]) {
  const browser = await openBrowser(...args)
  onTestFinished(() => browser.close())
  const page = await signIn(browser, account, { site: await openOwnSchool() })
  return { page, press: (name: RegExp) => press(page, name) }
}

/** What has the focus, as a screen reader would name it. */
const focused = (page: Page) =>
  page.evaluate(() => {
    const control = document.activeElement
    // With nothing focused the active element is the body, and its whole text is the answer.
    // Patterns therefore start with `^`, or they would match a name anywhere on the page.
    return control?.getAttribute('aria-label') ?? control?.textContent.trim() ?? ''
  })

async function press(page: Page, name: RegExp) {
  await page.getByRole('button', { name }).first().waitFor()
  // The focus is checked before the first Tab, so a control that already has it is pressed without
  // a trip round the page. After 151 Tabs the search gives up.
  for (let steps = 0; !name.test(await focused(page)); steps++) {
    if (steps > 150) throw new Error(`Tab never leads to ${name}.`)
    await page.keyboard.press('Tab')
  }
  await page.keyboard.press('Enter')
}

test('a student sits an exam in full screen, and no Tab leaves it', async () => {
  const { page, press } = await openAs('siswa')
  const violations: string[] = []
  // Listens from before the exam starts, so that a violation sent while it opens is caught too.
  page.on('request', (request) => /\/api\/.*violation/.test(request.url()) && violations.push(request.url()))
  await press(/^Kerjakan Ujian/)
  await press(/^Buka Pen/)
  await page.getByLabel(/Ketik nama Anda$/).waitFor()
  // Typing goes to whatever has the focus, so the field must have received it first.
  await expect.poll(() => page.evaluate(() => document.activeElement?.tagName)).toBe('INPUT')
  await page.keyboard.type('Muhammad Rizky')
  await page.keyboard.press('Enter')
  await press(/^Mulai Ujian/)
  await page.getByText('Soal No. 1 dari 20').waitFor()
  await expect.poll(() => page.evaluate(() => !!document.fullscreenElement)).toBe(true)

  const controls = await page.getByRole('button').count()
  for (const key of ['Tab', 'Shift+Tab']) {
    // One step more than there are buttons, forwards and then backwards, to push past either end.
    // The empty `violations` at the close shows that this was not taken for leaving.
    for (let steps = 0; steps <= controls; steps++) await page.keyboard.press(key)
  }
  await press(/^B /)
  await press(/^Lanjut/)
  await page.getByText('Soal No. 2 dari 20').waitFor()
  await press(/^B /)
  await press(/^Selesaikan Ujian/)
  await press(/^Serahkan Ujian/)
  await page.getByText('2 dari 20').waitFor()
  expect(violations).toEqual([])
})

test('a teacher opens a lesson and takes the roll, without losing the place in it', async () => {
  const { page, press } = await openAs('guru', '--use-fake-device-for-media-stream', '--use-fake-ui-for-media-stream')
  await press(/^Buka Sesi KBM/)
  await press(/^Ambil foto/)
  await press(/^Buka Sesi$/)
  await press(/^Hadir$/)
  expect(await focused(page)).toBe('Hadir')
  await settle(page)
  // The focus must outlast whatever the page redraws once the press has been dealt with.
  expect(await focused(page)).toBe('Hadir')
  await press(/^Sakit$/)
  await page.getByRole('dialog').last().getByRole('textbox').fill('Demam')
  await press(/^Simpan/)
  // Polled, because the focus returns to the button a moment after the dialog is saved.
  await expect.poll(() => focused(page)).toBe('Sakit')
  await page.keyboard.press('Escape')
  await page.getByRole('dialog').waitFor({ state: 'detached' })
  // A lost focus would sit on the body, which is in no article.
  expect(await page.evaluate(() => !!document.activeElement?.closest('article'))).toBe(true)
})

test('a decimal comma typed into an English browser is kept', async () => {
  const { page, press } = await openAs('ketuakoperasi')
  await go(page, '/cooperative/loans')
  await press(/^Ajukan Pinjaman/)
  const rate = page.getByLabel('Bunga per Bulan (%)')
  // Selects the present value so that typing replaces it.
  await rate.press('ControlOrMeta+a')
  await page.keyboard.type('1,5')
  // A dropped comma would leave 15, ten times the rate.
  expect(await rate.inputValue()).toBe('1.5')
})
