/*
 * Checks the drawing helpers that the documents share: text clean-up, tables, pictures, signature
 * blocks and registers. Apart from the clean-up cases, each test draws into a new document, and
 * most read it back to compare pages, positions and texts. Returned positions are checked as well,
 * since callers go on drawing from them.
 */
import { readPdf } from '@tests/pdf'
import { expect, test, vi } from 'vitest'

import { drawGrid } from './grid'
import { image, openPdf, pdfText, signerForms, signers, table, text } from './writer'

// Letters such as `é` and signs such as `€` stay, others are replaced by something similar, and
// what has no counterpart is dropped while the spaces around it remain. A 0 must not vanish like
// `null`.
test.each([
  ['Muḥammad Al-Fātiḥ', 'Muhammad Al-Fatih'],
  ['KKM ≥ 75 → tuntas ✓', 'KKM >= 75 -> tuntas V'],
  ['kolom\tdua\r\nbaris dua', 'kolom dua\nbaris dua'],
  ['José “Pak É” – €5', 'José “Pak É” – €5'],
  ['hebat 👍 زيد', 'hebat  '],
  [null, ''],
  [0, '0'],
])('%j is printed as %j', (value, printed) => {
  expect(pdfText(value)).toBe(printed)
})

test('a table over several pages repeats its head, and each tells its own end', async () => {
  const doc = await openPdf()
  const rows = (count: number) => Array.from({ length: count }, (_, index) => [index + 1, 'Siti ≥'])
  const long = table(doc, { startY: 30, head: [['NO', 'NAMA']], body: rows(60) })
  doc.addPage()
  const short = table(doc, { startY: 30, head: [['NO', 'NAMA']], body: rows(2) })
  const { pages, texts } = await readPdf(doc.output('blob'))

  expect(long.page).toBe(2)
  // Head and two rows of about 7.6 each end near 52.8. The page is counted through the whole
  // document, so it is 3 after the long table's two.
  expect(short).toEqual({ endY: expect.closeTo(30 + 3 * 7.6, 0), page: 3 })
  expect(pages).toBe(3)
  expect(texts.filter((entry) => entry.text === 'NAMA').map(({ page }) => page)).toEqual([1, 2, 3])
  expect(texts.filter((entry) => entry.text === 'Siti >=')).toHaveLength(62)
})

test('a picture that cannot be read is left out, whatever it calls itself, and the document goes on', async () => {
  const png = 'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg=='
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {})
  const doc = await openPdf()
  const box = { x: 10, y: 10, width: 30, height: 10 }
  const drawn = [
    `data:image/jpeg;base64,${png}`,
    'https://sekolah.test/logo.png',
    'data:image/png;base64,AAAA',
    null,
  ].map((data) => image(doc, data, box, 'Failed to add logo'))
  expect(drawn).toEqual([true, false, false, false])
  // Two complaints for three pictures left out: `null` means that there is no logo, which is no
  // failure.
  expect(warn.mock.calls.map(([complaint]) => complaint as string)).toEqual([
    'Failed to add logo',
    'Failed to add logo',
  ])
})

test('a long name in a signature block goes on below, clear of its neighbour and its number', async () => {
  const doc = await openPdf()
  const name = 'Dra. Hj. Raden Siti Rahmawati Kusumaningrum Wijayaningrat, S.Pd., M.Pd.'
  signers(doc, 100, signerForms.parties, [
    { x: 105, role: 'Wali Kelas,', name, isPlain: true },
    { x: 160, role: 'Kepala Sekolah,', name, number: 'NIP. 1' },
  ])
  const { texts } = await readPdf(doc.output('blob'))
  // Leaves out the roles at the top of the block and keeps names and number.
  const below = texts.filter(({ y }) => y > 110)
  const edges = below.map((entry) => [entry.x, entry.x + textWidth(entry)] as const)
  // Five texts are the least when both names wrap: two lines for each and the number.
  expect(below.length).toBeGreaterThan(4)
  // 132.5 lies halfway between the centres 105 and 160; no line may cross it.
  expect(edges.every(([from, to]) => to < 132.5 || from > 132.5)).toBe(true)
  expect(below.at(-1)!.text).toBe('NIP. 1')
  expect(below.at(-1)!.y).toBeGreaterThan(below.at(-2)!.y + 3)

  function textWidth({ text: value, size, bold }: (typeof texts)[number]) {
    // The width depends on the font that is set, so each text is measured in the weight and size
    // it was printed in.
    return doc
      .setFont('helvetica', bold ? 'bold' : 'normal')
      .setFontSize(size)
      .getTextWidth(value)
  }
})

test('a register keeps every letter of a long name and goes on under its head on the next page', async () => {
  const doc = await openPdf()
  text(doc, 'Judul', 15, 20)
  const rows = Array.from({ length: 80 }, (_, index) => [
    String(index + 1),
    index ? 'SITI' : 'RADEN AJENG KARTIKA SARI DEWI PRAMESTI KUSUMANINGRAT',
  ])
  const columns = [
    { title: 'NO', width: 10 },
    { title: 'NAMA', width: 40, align: 'left' as const },
  ]
  const end = drawGrid(doc, 30, { columns, rows, until: 250 })
  const { pages, texts, all } = await readPdf(doc.output('blob'))

  expect(pages).toBe(2)
  expect(all.replace('\n', ' ')).toContain('RADEN')
  expect(texts.filter(({ page, y }) => page === 1 && y > 285)).toEqual([])
  // The last row prints its number and then its name, so the number is the last text but one.
  const last = texts.at(-2)!
  expect(last).toMatchObject({ text: '80', page: 2 })
  expect(end).toBeGreaterThan(last.y)
  const longName = texts.filter((entry) => /RADEN|KUSUMANINGRAT/.test(entry.text))
  // Joining the parts gives the full name only if no letter was cut off where it wrapped.
  expect(longName.map(({ text: part }) => part).join(' ')).toBe(rows[0]![1])
})

test('signatures that find no room below a register take its last rows along', async () => {
  const doc = await openPdf()
  const rows = Array.from({ length: 56 }, (_, index) => [String(index + 1)])
  drawGrid(doc, 30, { columns: [{ title: 'NO', width: 10 }], rows, until: 250, below: 38 })
  const { texts } = await readPdf(doc.output('blob'))
  // The 38 asked for below the register don't fit after row 56 on the first page, so rows 54 to 56
  // move on under a repeated head and the signatures don't stand alone.
  expect(texts.filter(({ page }) => page === 2).map((entry) => entry.text)).toEqual(['NO', '54', '55', '56'])
})
