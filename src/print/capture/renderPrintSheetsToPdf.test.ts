/*
 * Checks which elements are taken as sheets: the first mark that finds something wins, and
 * unmarked content is taken as one sheet.
 */
import { expect, test } from 'vitest'

import { sheetsIn } from './renderPrintSheetsToPdf'

// `.page-card` is tried before the data attribute, hence `b`.
test.each([
  ['<p class="page-card">a</p><p class="print-sheet">b</p><p class="print-sheet">c</p>', ['b', 'c']],
  ['<p data-print-sheet="true">a</p><p class="page-card">b</p>', ['b']],
  ['<p>tools</p><div id="print-desk-canvas-area">a</div>', ['a']],
  ['<p>head</p><p>body</p>', ['headbody']],
  ['', []],
])('the pages of %s', (innerHTML, pages) => {
  const root = Object.assign(document.createElement('div'), { innerHTML })
  expect(sheetsIn(root).map(({ textContent }) => textContent)).toEqual(pages)
})
