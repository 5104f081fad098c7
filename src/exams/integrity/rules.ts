// How a student worked, as far as answers, their times and the screen's watch tell.
import { fileWord } from '@/core/fileNames'
import { percentOf } from '@/core/percent'
import { formatTenantTime } from '@/core/time'
import type { ExamParticipant, JadwalUjian } from '@/exams/rules'

/**
 * Missing, null and blank text all become '', which later checks read as unanswered or without a
 * key. Trimming and upper case make ' b' equal to 'B'.
 */
const letter = (text?: string | null) => (text ?? '').trim().toUpperCase()

export type AnswerFacts = ReturnType<typeof answerFactsOf>[number]
export type ForensicViolation = ReturnType<typeof violationsOf>[number]
export type ForensicAnalysis = ReturnType<typeof analyzeExamIntegrity>

/**
 * Puts one student's stored answers into a common form, in their stored order. Keys from the
 * question bank are looked up by question id and stand in where the answer record carries none.
 */
function answerFactsOf({ jawaban_json }: ExamParticipant, { BankSoal }: JadwalUjian) {
  const keys = new Map(BankSoal?.Soal?.map(({ id, kunci_jawaban }) => [id, kunci_jawaban]))
  return jawaban_json.map((entry, n) => {
    // With || an empty key in the record also falls through to the bank's key, which ?? would not
    // allow.
    const [answer, key] = [letter(entry.jawaban_siswa), letter(entry.kunci_jawaban || keys.get(entry.soal_id))]
    // A time that is not a number becomes undefined rather than 0, so it neither counts as timed
    // nor as rapid.
    const seconds = typeof entry.durasi_detik === 'number' ? entry.durasi_detik : undefined
    // isCorrect has three states: undefined means blank or impossible to mark, and must not be
    // read as wrong. A recorded is_benar wins over comparing letters. Rapid needs an answer and a
    // time from 0 up to, but not including, 5 seconds, so 4.9 counts and 5 does not.
    return {
      number: entry.nomor ?? n + 1,
      answer,
      key,
      isCorrect: answer ? (entry.is_benar ?? (key ? answer === key : undefined)) : undefined,
      seconds,
      opens: entry.revisit_count ?? 1,
      isRapid: !!answer && seconds !== undefined && seconds >= 0 && seconds < 5,
    }
  })
}

/** Each with the question at which it happened: as recorded, else as its text says, else by the progress made. */
function violationsOf(
  { log_pelanggaran_json: log, status }: ExamParticipant,
  answered: number,
  total: number,
  limit: number,
) {
  // A disqualified student has every violation marked fatal, whatever its position in the log.
  const isOut = status === 'DISQUALIFIED'
  return log.map(({ waktu, tipe_pelanggaran, detail, soal_nomor }, n) => {
    // Finds a number after "soal" or "nomor", so "soal no. 4" gives 4. Without a match
    // Number(undefined) is NaN, which is falsy and lets the guess take over below.
    const named = Number(/(?:soal|nomor)\s*(?:no\.?|ke-?)?\s*(\d+)/i.exec(detail)?.[1])
    // The question the student was probably on when the session ended: the one after those
    // answered, but not beyond the total. With nothing answered it is question 1.
    const last = answered ? Math.min(total, answered + 1) : 1
    // Only the last violation of a disqualified student gets that position. With 2 of 5 answered
    // it lands on 3 and earlier ones on 2; with none answered, earlier ones take their own place
    // in the log, capped at the total.
    const guessed = isOut && n === log.length - 1 ? last : Math.min(total, answered || n + 1)
    // A recorded question number of 0 counts as not recorded. Unless the student is disqualified,
    // violations are fatal from the limit on: with a limit of 3, the third and later ones.
    return {
      urutan: n + 1,
      waktuStr: waktu ? formatTenantTime(waktu) || waktu : '-',
      tipe: tipe_pelanggaran.toUpperCase(),
      detail: detail || 'Meninggalkan layar ujian / Pindah aplikasi',
      question: soal_nomor || named || guessed,
      isFatal: isOut || n + 1 >= limit,
    }
  })
}

/**
 * The figures the verdict is drawn from: pct is the share of rapid answers among those answered,
 * avg is in rounded seconds, count is the number of violations.
 */
type Figures = Record<'answered' | 'total' | 'rapid' | 'pct' | 'avg' | 'score' | 'count' | 'limit', number>

const verdict = (
  verdictType: 'success' | 'warning' | 'danger' | 'info',
  verdictTitle: string,
  verdictBadge: string,
  verdictSubtitle: string,
  descriptiveVerdict: string,
) => ({ verdictType, verdictTitle, verdictBadge, verdictSubtitle, descriptiveVerdict })

/**
 * The first matching rule wins, so the order of the branches is part of the result. Moving one
 * changes the verdict of students who meet several rules at once.
 */
function verdictOf(isDisqualified: boolean, { answered, total, rapid, pct, avg, score, count, limit }: Figures) {
  // Clamped at 0 because a student may have more answers than the bank's stated total.
  const blank = Math.max(0, total - answered)
  if (isDisqualified) {
    return verdict(
      'danger',
      'Sanksi Diskualifikasi Sistem Anti-Cheat',
      '🚨 Diskualifikasi',
      `Pelanggaran batas toleransi layar server (≥ ${limit}x). Akses sesi dihentikan otomatis secara permanen.`,
      `Sistem CBT Kelvora mendeteksi pelanggaran integritas fatal berupa perpindahan layar/aplikasi sebanyak ${count} kali (melampaui batas toleransi server: ${limit}x). Sesuai regulasi integritas asesmen, sesi ujian siswa dihentikan dan didiskualifikasi secara otomatis oleh sistem.`,
    )
  }
  // At least five answers are required, so that a few quick clicks do not make a pattern. Three
  // rapid answers of five are enough; four of four are not, and go on to the next rules.
  if (pct >= 60 && answered >= 5) {
    return verdict(
      'warning',
      'Rapid Guessing (Tebakan Kilat / Nembak)',
      '⚠️ Nembak Kilat',
      `${pct}% butir soal dijawab < 5 detik tanpa jeda membaca stimulus yang wajar.`,
      `Berdasarkan audit telemetri waktu pengerjaan, siswa terindikasi kuat melakukan Tebakan Kilat (Rapid Guessing) secara serampangan. Dari total ${answered} butir soal yang dijawab, sebanyak ${rapid} butir (${pct}%) diselesaikan dalam waktu kurang dari 5 detik dengan kecepatan rata-rata ${avg} detik/butir. Pola pengerjaan kilat ini membuktikan jawaban dipilih secara spekulatif (nembak) tanpa proses kognitif membaca stimulus soal.`,
    )
  }
  // Reached with 35 to 59% rapid answers, or with more when fewer than five were answered. Speed
  // and a high score are not enough here: there must also be a violation.
  if (pct >= 35 && score >= 85 && count) {
    return verdict(
      'danger',
      'Indikasi Bantuan Eksternal (AI / Joki / Browsing)',
      '🚨 Indikasi Curang',
      'Pengerjaan sangat cepat disertai akurasi ekstrem dan catatan riwayat keluar layar.',
      `Sistem mendeteksi anomali integritas tinggi: Siswa memperoleh skor sangat tinggi (${score}) dengan durasi pengerjaan kilat (${pct}% butir < 5s) disertai rekaman ${count} kali perpindahan layar ujian. Terindikasi kuat adanya bantuan eksternal saat mengerjakan.`,
    )
  }
  // Slow answers must come with at least 40% left blank. Of 5 questions, 3 answered leave 2 blank,
  // which equals 0.4 × 5 and qualifies.
  if (avg >= 90 && blank >= 0.4 * total) {
    return verdict(
      'info',
      'Kendala Manajemen Waktu (Kehabisan Waktu)',
      '⏳ Kehabisan Waktu',
      'Siswa menghabiskan waktu terlalu lama pada soal awal sehingga soal akhir tidak tuntas.',
      `Siswa mengalami kendala manajemen waktu pengerjaan ujian. Menghabiskan waktu rata-rata ${avg} detik pada butir-butir awal sehingga menyisakan ${blank} butir soal dalam kondisi kosong tanpa sempat dijawab sebelum batas waktu sesi berakhir.`,
    )
  }
  // Takes the students with violations whom no earlier rule matched.
  if (count) {
    return verdict(
      'warning',
      'Peringatan Ketertiban Layar (Minor)',
      '⚠️ Peringatan Layar',
      `Terdeteksi ${count} kali meninggalkan layar ujian, di bawah batas diskualifikasi.`,
      `Siswa sempat meninggalkan jendela ujian sebanyak ${count} kali, namun belum mencapai ambang batas diskualifikasi server (${limit}x). Catatan kejadian tercatat dalam log kronologi digital forensik.`,
    )
  }
  // No violation can remain at this point, which is why the text may speak of full compliance.
  return verdict(
    'success',
    'Pola Pengerjaan Wajar & Analitis',
    '✅ Wajar & Analitis',
    'Siswa membaca stimulus soal dengan waktu yang proporsional dan tertib.',
    `Siswa menunjukkan pola pengerjaan yang wajar dan berintegritas. Waktu membaca dan menjawab terdistribusi secara proporsional (rata-rata ${avg} detik per butir soal) tanpa catatan pelanggaran layar (100% kepatuhan ruang ujian).`,
  )
}

/**
 * Derives the facts per answer first, then the counts, then the violations, which need the
 * answered count, the total and the limit. The verdict comes last and its fields are spread into
 * the same result.
 */
export function analyzeExamIntegrity(peserta: ExamParticipant, jadwal: JadwalUjian) {
  const answers = answerFactsOf(peserta, jadwal)
  // Counts the answers for which the test is truthy, so a test may simply return the answer
  // letter: '' is not counted.
  const having = (test: (facts: AnswerFacts) => unknown) => answers.filter(test).length
  const [answered, rapid] = [having(({ answer }) => answer), having(({ isRapid }) => isRapid)]
  // The strict comparison with false keeps blank and unmarkable answers out of the wrong ones.
  const [right, wrong] = [having(({ isCorrect }) => isCorrect), having(({ isCorrect }) => isCorrect === false)]
  const timed = having(({ seconds }) => seconds !== undefined)
  // A missing or zero question count falls back to the number of stored answers.
  const total = jadwal.BankSoal?.jumlah_soal || answers.length
  // A missing limit and a limit of 0 both become 3.
  const limit = jadwal.setting_keamanan.max_tab_switches || 3
  const violations = violationsOf(peserta, answered, total, limit)
  const minutes = Math.round((peserta.durasi_pengerjaan_detik ?? 0) / 60)
  const totalDetik = answers.reduce((sum, { seconds = 0 }) => sum + seconds, 0)
  // The average is taken over records that have a time. Without any, the rounded minutes are
  // spread over the answered questions: 1800 seconds and 20 answers give 90. With no answers
  // either, it is 0.
  const avg = Math.round(timed ? totalDetik / timed : answered && (minutes * 60) / answered)
  const pct = percentOf(rapid, answered)
  const score = peserta.nilai_akhir ?? 0
  // If any answer could be marked, right and wrong both come from the counts made here; otherwise
  // both come from the participant's stored totals, so the two sources are not mixed. A question
  // opened three times adds 2 to the revisits.
  return {
    answers,
    violations,
    answered,
    total,
    minutes,
    totalDetik,
    rataRataDetikPerSoal: avg,
    rapidGuessCount: rapid,
    rapidGuessIndex: pct,
    totalRevisit: answers.reduce((sum, { opens }) => sum + Math.max(0, opens - 1), 0),
    totalBenar: right || wrong ? right : peserta.jumlah_benar,
    totalSalah: right || wrong ? wrong : peserta.jumlah_salah,
    hasDurationData: timed > 0,
    ...verdictOf(peserta.status === 'DISQUALIFIED', {
      answered,
      total,
      rapid,
      pct,
      avg,
      score,
      count: violations.length,
      limit,
    }),
  }
}

/**
 * A student still on STANDBY counts as present once a signature is stored; any other status is
 * enough by itself.
 */
export const isPresent = ({ status, metadata_perangkat }: ExamParticipant) =>
  status !== 'STANDBY' || !!metadata_perangkat.tanda_tangan

export const paperFileName = (kind: string, name: string, { token_ujian }: JadwalUjian) =>
  `${kind}_CBT_${fileWord(name || 'SESI_CBT')}_${token_ujian}.pdf`
