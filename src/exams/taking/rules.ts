/*
 * Types and pure functions for a student's answers and for the texts around an exam. Nothing here
 * keeps state or changes its arguments, so the calls need no order. `AnswerRecord` is the form in
 * which the device stores an answer; `Answer` is the shorter one that merging and counting work
 * with.
 */
import type { MyExam, StartedExam, VerifiedExam } from '@/exams/rules'

/** What is known of one answer, and since when. */
export type Answer = { jawaban: string; isRagu: boolean; timestamp: number }
export type Answers = Record<string, Answer>

export type AnswerRecord = {
  id: string
  jadwal_id: string
  siswa_id: string
  soal_id: string
  jawaban_siswa: string
  is_ragu: boolean
  timestamp: number
  durasi_detik?: number
  revisit_count?: number
  is_synced: boolean
  attempt_id?: string
}

/** Of the server's answer and the device's, the later one counts. */
export function mergeAnswers(saved: NonNullable<StartedExam['jawaban_tersimpan']>, local: [soalId: string, Answer][]) {
  const answers: Answers = {}
  // An answer that comes without a time gets 0, so one that the device has dated wins over it.
  for (const { soal_id, jawaban_siswa, is_ragu, timestamp = 0 } of saved) {
    answers[soal_id] = { jawaban: jawaban_siswa ?? '', isRagu: !!is_ragu, timestamp }
  }
  for (const [id, answer] of local) {
    const known = answers[id]
    // At equal times the device's answer wins. Saved B at 100 and an empty, doubtful local one at
    // 200 give B, doubtful, at 200. A question that stands twice in `local` is compared again with
    // the result so far.
    const [earlier, later] = known && known.timestamp > answer.timestamp ? [answer, known] : [known, answer]
    // A mark set on an unanswered question takes no answer away.
    answers[id] = { ...later, jawaban: later.jawaban || earlier?.jawaban || '' }
  }
  return answers
}

export function countAnswers(answers: Answers) {
  const all = Object.values(answers)
  return { answered: all.filter(({ jawaban }) => jawaban).length, doubtful: all.filter(({ isRagu }) => isRagu).length }
}

/** `1:02:05`, `01:05` */
export function formatCountdown(seconds: number) {
  // 3725 seconds: the hours give `1:`, 3725 / 60 is floored to 62 and leaves `02`, and 3725 % 60
  // leaves `05`.
  const two = (value: number) => String(Math.floor(value) % 60).padStart(2, '0')
  return `${seconds >= 3600 ? `${Math.floor(seconds / 3600)}:` : ''}${two(seconds / 60)}:${two(seconds)}`
}

/** The session's name without its subject, which stands above it. */
export function sessionTitle({ nama_sesi = '', mapel = '' }: Omit<VerifiedExam, 'jadwal_id'>) {
  // The subject becomes part of a pattern, so characters such as brackets must be escaped to stand
  // for themselves.
  const subject = mapel?.trim().replace(/[.*+?^${}()|[\]\\]/g, '\\$&')
  // `Ujian - Fisika` with the subject `Fisika` becomes `Ujian`: the dash goes with the subject.
  const name = subject ? nama_sesi.replace(new RegExp(`\\s*[-–•]?\\s*${subject}\\s*[-–•]?\\s*`, 'gi'), ' ') : nama_sesi
  return name
    .replace(/\s+/g, ' ')
    .replace(/^\s*[-–•]|[-–•]\s*$/g, '')
    .trim()
}

export const examRoomAddress = ({ id, token_ujian }: Pick<MyExam, 'id' | 'token_ujian'>) =>
  `/cbt/ruang-ujian?jadwal_id=${encodeURIComponent(id)}${token_ujian ? `&token=${encodeURIComponent(token_ujian)}` : ''}`

export function greetingName(name?: string | null) {
  // `BUDI santoso` gives `Budi`; a missing or blank name gives `Siswa`.
  const first = name?.trim().split(' ')[0]?.toLowerCase()
  return first ? first.replace(/^\w/, (letter) => letter.toUpperCase()) : 'Siswa'
}
