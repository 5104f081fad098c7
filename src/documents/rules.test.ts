/*
 * Checks that `isSameLetter` recognises a reprint by its day and its words, leaving out the
 * signer's name.
 */
import { expect, test } from 'vitest'

import type { SuratKeluar } from '@/office/rules'

import { isSameLetter } from './rules'

test('a letter printed again on its day keeps its number, also once the principal has signed it', () => {
  const letterTo = (tanggalPertemuan: string, principal?: { name: string; number: string }): SuratKeluar => ({
    nomor_surat: '800 / OUT / KESISWAAN / 2026',
    judul: 'Surat Panggilan Orang Tua: Bolos',
    tujuan_surat: 'Orang Tua / Wali Siswa',
    tanggal_surat: '2026-12-28',
    isi_ringkas: '',
    kategori_surat: 'Panggilan',
    dokumen: {
      jenis: 'cetak_berkas',
      isi: {
        module: 'kesiswaan',
        printType: 'letter_summons',
        eventDetails: { tanggalPertemuan },
        principal,
        filterData: {},
      },
    },
  })
  // The entry already has its number 127 while the reprint still says `OUT`, so the days are
  // compared instead of the numbers.
  const signed = { ...letterTo('2026-12-29'), nomor_surat: '800 / 127 / KESISWAAN / 2026' }
  const principal = { name: 'Dr. H. Bambang Sutrisno, M.Pd.', number: 'NIP. 196805121994031007' }
  expect(isSameLetter(signed, letterTo('2026-12-29', principal))).toBe(true)
  // Title, summary and day are equal here; only the meeting date inside `dokumen` tells the two
  // apart.
  expect(isSameLetter(signed, letterTo('2026-12-30', principal))).toBe(false)
})
