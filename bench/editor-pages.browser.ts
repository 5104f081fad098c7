/*
 * Times joinPagesForEditor on a text of 60 equal pages against one cleanHtml over the same text,
 * which is built once at load.
 */
import { cleanHtml } from '@/core/html'
import { joinPagesForEditor, PAGE_BREAK_MARKER } from '@/curriculum/editor/rules'

import type { Benchmark } from './harness/measure.ts'

const paragraph = `<p style="text-align:justify;">${'Kurikulum disusun bersama <b>guru</b> dan mitra. '.repeat(8)}</p>`
const row = `<tr>${'<td style="border:1px solid #94a3b8;">Matematika</td>'.repeat(7)}</tr>`
/**
 * Four paragraphs and a table of 20 by 7 cells, so the whole text holds 8,400 cells.
 */
const page = `<h2>Bab</h2>${paragraph.repeat(4)}<table><tbody>${row.repeat(20)}</tbody></table>`
const html = Array.from({ length: 60 }, () => page).join(PAGE_BREAK_MARKER)

export default {
  title: 'Cutting, cleaning and joining 60 pages',
  goal: 2,
  against: 'one bare cleaning',
  ours: () => () => joinPagesForEditor([{ html }]),
  reference: () => () => cleanHtml(html),
} satisfies Benchmark
