/*
 * Runs the shared comparison of PDF capture with bare image drawing on landscape verification
 * sheets. Generated students are first divided into pages, and each page becomes one numbered
 * sheet.
 */
import { paginateVerifikasiSheets } from '@/students/dapodik/rules'
import { VerifikasiSheet } from '@/students/dapodik/VerifikasiSheet'

import { againstBareCapture } from './samples/capture.ts'

/**
 * The 228 students go round 38 class names in turn, so each class gets six: numbers 0, 38, 76,
 * 114, 152 and 190 are all in `X AKL 0`.
 */
const students = Array.from({ length: 38 * 6 }, (_, n) => ({
  id: `${n}`,
  nama: `Muhammad Rizky ${n}`,
  nisn: '0091234567',
  rombel: `X AKL ${n % 38}`,
}))
const input = {
  students,
  npsn: '20219876',
  sekolah: {},
  documentNumber: '1',
  titimangsaCity: 'Bandung',
  titimangsaDate: '5 Januari 2026',
  signers: { operatorDapodik: {}, waliKelas: {}, kepsek: {}, includeKepsekTier: true },
}

export default againstBareCapture(
  'Capturing the verification sheets of 38 classes, with progress',
  paginateVerifikasiSheets(students, true).map((page, place) => (
    <VerifikasiSheet key={place} page={page} input={input} number={place + 1} total={38} />
  )),
  { orientation: 'landscape', scale: 2.3, quality: 0.92, tall: 'shrink' },
)
