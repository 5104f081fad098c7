/*
 * Runs the font loader against a local server that first answers with a web page and then with
 * real fonts. The loader keeps its fetch in a module variable, so the order matters: failure,
 * retry, reuse.
 */
import { readFileSync } from 'node:fs'
import type { RequestListener } from 'node:http'

import { waitFor } from '@testing-library/react'
import { afterEach, expect, test, vi } from 'vitest'

import { registerRaporFont } from './raporFont'
import { openPdf, text } from './writer'

const asked: string[] = []
let answers = false
const serve: RequestListener = ({ url = '' }, response) => {
  asked.push(url)
  const style = url.includes('bold') ? '700Bold/Caladea_700Bold' : '400Regular/Caladea_400Regular'
  response.end(answers ? readFileSync(`node_modules/@expo-google-fonts/caladea/${style}.ttf`) : '<!doctype html>')
}
afterEach(() => void schoolHttp.off('request', serve))

test('report cards print in Times until their font can be had, which is then fetched once', async () => {
  schoolHttp.on('request', serve)
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {})
  expect(await registerRaporFont(await openPdf())).toBe('Times')
  expect(warn).toHaveBeenCalledWith('Fallback font rapor:', expect.any(Error))

  // The loader gives up at the first bad answer, perhaps before the other request is noted. A late
  // one would spoil the counts below.
  await waitFor(() => expect(asked).toHaveLength(2))

  answers = true
  // The first document fetches both styles again; the second reuses them but still has to register
  // them itself.
  for (const requests of [2, 0]) {
    const doc = await openPdf()
    asked.length = 0
    expect(await registerRaporFont(doc)).toBe('Cambria')
    expect(asked).toHaveLength(requests)
    doc.setFont('Cambria')
    text(doc, 'Nilai Akhir', 15, 20, { bold: true })
    expect(doc.getFont()).toMatchObject({ fontName: 'Cambria', fontStyle: 'bold' })
  }
})
