import { readPdf } from '@tests/pdf'
import { expect, test } from 'vitest'

import { buildUkkSchedulePdf } from './schedulePdf'

test('a long address wraps and pushes the schedule down', async () => {
  const doc = await buildUkkSchedulePdf({
    exam: { jurusanId: 'DKV', jurusanNama: 'Desain Komunikasi Visual', year: '2026/2027' },
    sekolah: { alamat: 'Jalan Raya Panjang Sekali '.repeat(12) },
    sesiList: [{ id: 'a', nama_sesi: 'Pagi', tanggal: '2027-03-01', siswa_list: [] }],
  })
  const { texts, all } = await readPdf(doc.output('blob'))
  const address = texts.filter(({ text }) => text.includes('Panjang'))
  expect(address.length).toBeGreaterThan(1)
  expect(texts.find(({ text }) => text.startsWith('JADWAL'))!.y).toBeGreaterThan(address.at(-1)!.y + 10)
  expect(all).toContain('Belum ada peserta diplotkan pada sesi ini')
})
