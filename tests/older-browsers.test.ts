/*
 * Hands the sign-in a start script that deletes `URL.canParse` and four copying array methods,
 * then opens the class list and the timetable, waiting for real content on each.
 */
import { expect, inject, onTestFinished, test } from 'vitest'

import { go, signIn } from '../scripts/look.mjs'
import { openBrowser } from './browser.ts'

test('a browser without the newest functions signs in and opens a home, a register and the timetable', async () => {
  const browser = await openBrowser()
  onTestFinished(() => browser.close())
  const problems: string[] = []
  const page = await signIn(browser, 'kurikulum', {
    site: inject('site'),
    report: (problem) => problems.push(problem),
    startScript: `delete URL.canParse
      for (const name of ['toSorted', 'toReversed', 'toSpliced', 'with']) delete Array.prototype[name]`,
  })
  await page.getByRole('navigation').first().waitFor()
  await go(page, '/academic/kelas')
  await page.getByRole('row', { name: 'X AKL 1' }).waitFor()
  await go(page, '/kurikulum/jadwal')
  await page.getByPlaceholder('Pilih kelas').click()
  await page.getByRole('option', { name: 'X AKL 1' }).click()
  await page
    .getByRole('button', { name: /^SENIN jam 1/ })
    .first()
    .waitFor()
  // Problems arrive by callback while the screens load, so the list is judged only after the last
  // wait.
  expect(problems).toEqual([])
})
