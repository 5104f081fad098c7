import { readPdf } from '@tests/pdf'
import { expect, test } from 'vitest'

import { buildUkkRabPdf } from './budgetPdf'
import { budgetOf, type UkkRabItem } from './rules'

test.each([5, 25, 28])('whoever signs a budget of %d lines stands whole on its page', async (count) => {
  const exam = { jurusanId: 'DKV', jurusanNama: 'Desain Komunikasi Visual', year: '2026/2027' }
  const items = Array.from({ length: count }, (_, n) => ({ id: `${n}`, nama_barang: 'Kertas', kategori: 'BAHAN' }))
  const doc = await buildUkkRabPdf({
    rab: budgetOf({ items: items as UkkRabItem[] }, exam, 36, '2027-01-04'),
    letterhead: { print_header_lines: ['SMK Contoh'] } as never,
    logos: {},
    placeAndDate: 'Garut, 4 Januari 2027',
    signedBy: ['Kepala Sekolah', 'Ketua Program Keahlian'].map((jabatan) => ({ jabatan, nama: 'Dewi', nip: '1980' })),
  })
  const { texts } = await readPdf(doc.output('blob'))
  const last = texts.at(-1)!
  expect(last.text).toBe('NIP. 1980')
  expect(last.y).toBeLessThan(285)
})
