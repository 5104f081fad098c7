/*
 * Builds a whole schedule and reads the words back out of the finished PDF, so letterhead, signer
 * lookup and drawing are tested together.
 */
import { readPdf } from '@tests/pdf'
import { expect, test } from 'vitest'

import { resolveUkkSigners } from '@/internship/signers/resolve'

import { buildUkkSchedulePdf } from './schedulePdf'

test('the schedule has the letterhead, dates in words, and the head of programme by name', async () => {
  // The unit_id equals the exam's jurusanId; by that match the signer is found.
  const KAPROG = [
    {
      id: 'u',
      nama: 'Kaprog',
      unit_id: 'DKV',
      members: [{ id: 'm', name: 'Dewi Lestari', details: 'NIP: 1980', updated_at: '' }],
    },
  ]
  // The empty siswa_list is deliberate: it brings out the placeholder row that is expected below.
  const doc = await buildUkkSchedulePdf({
    exam: { jurusanId: 'DKV', jurusanNama: 'Desain Komunikasi Visual', year: '2026/2027' },
    school: { tenantInfo: { print_header_lines: ['PEMERINTAH PROVINSI JAWA BARAT', 'SMK CONTOH'] } },
    signers: resolveUkkSigners({ tree: { KAPROG } }, 'DKV'),
    sesiList: [{ id: 'a', nama_sesi: 'Pagi', tanggal: '2027-03-01', siswa_list: [] }],
  })
  const { all } = await readPdf(doc.output('blob'))
  for (const text of ['JAWA BARAT', '1 Maret 2027', 'Dewi Lestari', 'NIP. 1980', 'Belum ada peserta diplotkan'])
    expect(all).toContain(text)
  // The raw ISO date must not slip through beside the written one.
  expect(all).not.toContain('2027-03-01')
})
