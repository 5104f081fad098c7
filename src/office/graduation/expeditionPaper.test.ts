/*
 * Draws the register as a PDF and reads its text back, once with no graduates and once with sixty,
 * enough to check that rows are neither lost nor repeated.
 */
import { readPdf } from '@tests/pdf'
import { expect, test } from 'vitest'

import { drawExpeditionPdf } from './expeditionPaper'

const school = { letterhead: { name: 'SMK Bahari' }, logos: {} } as Parameters<typeof drawExpeditionPdf>[2]
const penandatangan = {
  nama_sekolah: '',
  kota: 'Cirebon',
  nama_kepala_sekolah: 'Sri Handayani',
  nip_kepala_sekolah: '',
}

test.each([0, 60])('the register of %i graduates names each, and ends with its signer', async (count) => {
  // Only graduate 0 has collected. He has no `penerima_hubungan`, so the '(Siswa)' expected below
  // proves the fallback for a missing relation.
  const entries = Array.from({ length: count }, (_, n) => ({
    siswa_id: String(n),
    nama_siswa: `Lulusan ${n}`,
    kelas: 'XII AKL 1',
    status_ambil: n ? 'DI_BRANKAS' : 'DIAMBIL',
    penerima_nama: 'Ani',
  }))
  const rekap = { total_lulusan: count, total_sudah_diambil: 1, total_di_brankas: count - 1 }
  const { all } = await readPdf(await drawExpeditionPdf({ entries, rekap, penandatangan }, '', school))
  expect(all.match(/Lulusan \d+/g) ?? []).toHaveLength(count)
  for (const said of ['Semua Tahun Kelulusan', count ? '(Siswa)' : 'Belum ada data ekspedisi', 'Sri Handayani']) {
    expect(all).toContain(said)
  }
})
