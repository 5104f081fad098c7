/*
 * Tests how documents are cut into pages, joined again and printed, and how letterhead lines are
 * sized. Several cases send a result through the same functions a second time, since content is
 * opened and saved repeatedly and must not gain pages or wrappers. Splitting parses HTML through
 * `document`, so a DOM environment is required.
 */
import { expect, test } from 'vitest'

import { buildKopSekolah, buildSharedKopHtml } from './letterheads'
import {
  DEFAULT_PAGE_CONFIG,
  joinDocument,
  joinPagesForEditor,
  PAGE_BREAK_MARKER,
  pagesOf,
  printDocument,
  splitDocument,
} from './rules'

/**
 * Hands everything over as one page; the breaks inside it must still produce several.
 */
const throughEditor = (html: string) => pagesOf(joinPagesForEditor([{ html }])).map((page) => page.html)

test.each([
  [`<p>a</p>${PAGE_BREAK_MARKER}<p>b</p>`, ['<p>a</p>', '<p>b</p>']],
  [
    '<p>a</p><img class="mce-pagebreak"><div>b</div><div class="mce-pagebreak">x</div>c',
    ['<p>a</p>', '<div>b</div>', 'c'],
  ],
  ['<ul><li>a</li><!--pagebreak--><li>b</li></ul>', ['<ul><li>a</li></ul>', '<ul><li>b</li></ul>']],
  [` ${PAGE_BREAK_MARKER} `, []],
  ['<p onclick="x()">a<script>x()</script></p>', ['<p>a</p>']],
])('%s is cut into whole, clean pages, however often it is joined', (html, pages) => {
  expect(throughEditor(html)).toEqual(pages)
  // Here the input already contains page blocks and markers, which must not end up nested.
  expect(throughEditor(joinPagesForEditor([{ html }]))).toEqual(pages)
})

test('a table over a page start stays a table, and saving adds no pages', () => {
  const pages = splitDocument('<table><tr><td>a</td></tr><tr style="page-break-before:auto"><td>b</td></tr></table>')
  // The parser adds the table body by itself, and the row loses its style because only the page
  // break was in it.
  expect(pages).toEqual(['a', 'b'].map((text) => ({ html: `<table><tbody><tr><td>${text}</td></tr></tbody></table>` })))
  expect(splitDocument(joinDocument(splitDocument(joinDocument(pages))))).toEqual(pages)
})

test('the printout has its paper and a locked letterhead, and runs nothing of the document', () => {
  const html = `${buildSharedKopHtml({ print_header_lines: ['SMK <b>'] })}<img src=x onerror="steal()">`
  const paper = printDocument('</title><script>', [{ html }], { ...DEFAULT_PAGE_CONFIG, orientation: 'landscape' })
  // A4 is 210 by 297, so landscape swaps the two; the margins keep their sides.
  expect(paper).toContain('size: 297mm 210mm; margin: 20mm 25mm 20mm 25mm')
  expect(paper).toContain('contenteditable="false"')
  expect(paper).not.toMatch(/steal|<b>|<\/title><script>/)
})

test('plain letterhead lines take their size from their place', () => {
  const html = buildKopSekolah({ print_header_lines: ['a', 'b', 'c', 'd', 'e'] })
  expect(html.match(/[\d.]+(?=pt)/g)).toEqual(['11', '11', '9.5', '15', '15'])
})
