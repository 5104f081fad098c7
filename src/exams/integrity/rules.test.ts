/*
 * Each case runs one made-up student through the real integrity analysis and checks the verdict or
 * the violations that come out. The helper fixes the score at 90, the question total at 5 and the
 * limit at 5, so that the timings, violation texts and status alone decide the result.
 */
import { expect, test } from 'vitest'

import type { ExamParticipant, JadwalUjian } from '@/exams/rules'

import { analyzeExamIntegrity } from './rules'

function analysis(seconds: number[], details: string[] = [], status = 'FINISHED') {
  const peserta = {
    status,
    nilai_akhir: 90,
    jawaban_json: seconds.map((durasi_detik) => ({ jawaban_siswa: 'A', durasi_detik })),
    log_pelanggaran_json: details.map((detail) => ({ tipe_pelanggaran: 'tab_switch', detail })),
  }
  const jadwal = { BankSoal: { jumlah_soal: 5 }, setting_keamanan: { max_tab_switches: 5 } }
  return analyzeExamIntegrity(peserta as ExamParticipant, jadwal as JadwalUjian)
}

// The rows sit on the thresholds: three rapid answers of five make 60%, two make 40%. With
// 90-second answers, two blanks of five reach the 40% mark and one blank does not.
test.each([
  [[1, 2, 4.9, 5, 5], [], 'Nembak Kilat'],
  [[1, 2, 5, 5, 5], [], 'Wajar'],
  [[1, 1, 1, 1], [''], 'Indikasi Curang'],
  [[90, 90, 90], [], 'Kehabisan Waktu'],
  [[90, 90, 90, 90], [''], 'Peringatan Layar'],
])('%j seconds with violations %j read "%s"', (seconds, details, badge) => {
  expect(analysis(seconds, details).verdictBadge).toContain(badge)
})

test("a disqualification cites the session's own limit, and violations find their questions", () => {
  const { verdictSubtitle, violations } = analysis([9, 9], ['keluar layar saat soal no. 4', '', ''], 'DISQUALIFIED')
  expect(verdictSubtitle).toContain('5x')
  expect(violations.map(({ question }) => question)).toEqual([4, 2, 3])
})
