/*
 * Checks the naming rules of exams through one table of results and expected values. Each result
 * is worked out while the table is built, before the first case runs, so a function that throws
 * there stops the whole file and not just its own case.
 */
import { expect, test } from 'vitest'

import * as kinds from './rules'

/**
 * Made with today's date, so the year in the code is masked before it is compared.
 */
const { kodeBank, judul } = kinds.generateBankSoalCode({
  mapelOptions: [{ value: 'm', label: 'Matematika' }],
  targetMapelId: 'm',
  targetTingkat: 10,
  targetKegiatanKey: 'PSAS',
  targetJurusan: 'tkj, rpl',
  isShared: false,
})

// Some rows pin down defaults: a length of 0 minutes counts as 90, which carries 23:00 into the
// next day, and 00:30 UTC reads as 07:30 only while the school's clock defaults to UTC+7.
test.each<[unknown, unknown]>([
  [kodeBank.replace(/\d{4}/, 'YEAR'), 'PSAS-YEAR-MTK-X-TKJ-RPL-M'],
  [judul, 'PSAS - Matematika Tingkat X (TKJ, RPL)'],
  [kinds.deriveMapelCode('Dasar-Dasar Kejuruan TKJ'), 'DDPK-TKJ'],
  [kinds.deriveMapelCode('Pendidikan Agama Islam dan Budi Pekerti'), 'PAI'],
  [kinds.deriveMapelCode('Bahasa Indonesia (BIND-10)'), 'BIND-10'],
  [kinds.deriveMapelCode('Gambar dan Ukur Tanah'), 'GUT'],
  [kinds.formatBankSoalTitle('[Penilaian Tengah Semester] IPA Tingkat 10', 'STS-2025-IPA-X'), 'PSTS - IPA Tingkat X'],
  [kinds.detectExamKind('PAT Genap'), 'PSAT'],
  [kinds.detectExamKind('PSAS Sekolah Menengah Kejuruan se-Jawa Tengah'), 'PSAS'],
  [
    ['ASTS Ganjil', 'ASAT 2027', 'ASAJ', 'ASAS Ganjil', 'Try-Out Kelas XII'].map((name) => kinds.detectExamKind(name)),
    ['PSTS', 'PSAT', 'PSAJ', 'PSAS', 'TRYOUT'],
  ],
  [kinds.computeSessionEnd('2026-11-30T23:00', 0), '2026-12-01T00:30'],
  [kinds.formatIsoTimeWithSuffix('2026-11-30T00:30:00.000Z', 'WIB'), '07:30 WIB'],
  [kinds.getAllowedTingkatForExamKind('TERPUSAT_MASSAL', 'PSAT'), ['X', 'XI']],
  [kinds.getAllowedTingkatForExamKind('TERPUSAT_MASSAL', 'PSAT', [10, 11]), ['X', 'XI']],
  [kinds.getAllowedTingkatForExamKind('TERPUSAT_MASSAL', 'PSAJ', undefined, [10, 11, 12, 13]), ['XII', 'XIII']],
  [kinds.getCbtExamKinds('ma').map(({ key }) => key), ['PSAS', 'PSAT', 'PSTS', 'AM', 'PSLM', 'TRYOUT']],
  [['xi', 14, '', 'SEMUA'].map(kinds.parseTingkatNumber), [11, null, null, null]],
])('%j is %j', (result, wanted) => expect(result).toEqual(wanted))
