/*
 * Builds the minutes with one photo that can be drawn and one that cannot, and looks in the
 * finished PDF for an embedded image and a single placeholder.
 */
import { readPdf } from '@tests/pdf'
import { expect, test } from 'vitest'

import { buildUkkMinutesPdf } from './minutesPdf'
import type { MinutesPaper } from './minutesText'
import { blankMinutes } from './rules'

const dot =
  'data:image/png;base64,iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg=='

test('photos are printed, and only one that cannot be gets a box', async () => {
  const paper = {
    exam: { jurusanId: 'DKV', jurusanNama: 'Desain Komunikasi Visual', year: '2026/2027' },
    record: { ...blankMinutes, id: 'ba', foto_dokumentasi: [{ url: dot, caption: 'Praktik' }, 'javascript:alert(1)'] },
    letterhead: { print_header_lines: ['SMK Contoh'], website: '', email: '' },
    city: 'Garut',
    principal: { name: '', nip: '' },
  } as MinutesPaper
  const doc = await buildUkkMinutesPdf(paper, {})
  const { all } = await readPdf(doc.output('blob'))
  // A box is numbered by its photo's place, so "#2" alone means that the first photo got none.
  expect(all.match(/Dokumentasi #\d/g)).toEqual(['Dokumentasi #2'])
  expect(doc.output()).toContain('/Subtype /Image')
})
