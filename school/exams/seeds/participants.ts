/*
 * Makes up who sat the seeded exams, and how. `candidatesOf` puts a session's students in a fixed
 * order, and a student's place in it selects the special cases, while `scatter` varies the rest.
 * `sitting` writes the answers one after another and hands a sitting that is over to `finished`.
 * Sessions, banks and questions have to be in the store before.
 */
import { isPresent } from '../../../src/attendance/rules.ts'
import { presenceOf } from '../../seed/history.ts'
import { scatter } from '../../seed/names.ts'
import { isFollowUp, questionsOf, type Jadwal, type Peserta, type Reader } from '../access.ts'
import { finished, waiting } from '../participants.ts'

/** The candidates: the demo students, who have today's exam before them, then who came to school, then who did not. */
export function candidatesOf(school: Reader, jadwal: Jadwal) {
  const date = jadwal.tanggal_mulai.slice(0, 10)
  const hasCome = ({ id }: { id: string }) => isPresent(presenceOf(id, date).status)
  const students = jadwal.target_kelas_ids.flatMap((kelas_id) =>
    school.find('academic/siswa', { kelas_id, status: 'AKTIF' }),
  )
  // The first two students count as present without a look at their attendance, which keeps them
  // at places 0 and 1.
  const [demo, others] = [students.slice(0, 2), students.slice(2)]
  const came = [...demo, ...others.filter(hasCome)]
  return { came, all: [...came, ...others.filter((one) => !hasCome(one))] }
}

// By their place among them.
const [GUESSER, DISQUALIFIED, LATE, ABSENT] = [2, 3, 4, 5]

/**
 * `n` counts the sessions left after the filter. Its factor 41 keeps the chances of two sessions
 * apart as long as no more than 41 candidates came.
 */
export const seedParticipants = (school: Reader): Peserta[] =>
  school
    .find('cbt/jadwal')
    .filter((jadwal) => jadwal.status !== 'DRAFT' && !isFollowUp(jadwal))
    .flatMap((jadwal, n) =>
      candidatesOf(school, jadwal).came.flatMap(({ id }, place) =>
        place === ABSENT || (place < GUESSER && jadwal.status !== 'COMPLETED')
          ? []
          : sitting(school, jadwal, id, place, n * 41 + place),
      ),
    )

function sitting(school: Reader, jadwal: Jadwal, siswaId: string, place: number, chance: number): Peserta {
  // Eighteen minutes are more than the 15 that most seeded sessions tolerate, so the late one
  // needs the dispensation set below. The others enter within the first four minutes.
  const began = Date.parse(jadwal.tanggal_mulai) + (place === LATE ? 18 * 60_000 : (scatter(chance) % 240) * 1000)
  const isOver = jadwal.status === 'COMPLETED' || place === GUESSER || place === DISQUALIFIED
  const questions = questionsOf(school, jadwal.bank_soal_id)
  // Of 20 questions the disqualified student has answered 6, and whoever is through all 20. Those
  // still writing have done between 0.2 and 0.6 of them.
  const share = place === DISQUALIFIED ? 0.3 : isOver ? 1 : 0.2 + (scatter(chance) % 5) / 10
  const skill = place === GUESSER ? 20 : place < ABSENT ? 55 : 60 + (scatter(chance * 3) % 40)
  let at = began
  const jawaban_json = questions.slice(0, Math.ceil(questions.length * share)).map(({ id, kunci_jawaban }, n) => {
    const luck = scatter(scatter(chance) + n * n * 131)
    // The longest full sitting of 20 questions takes 20 × 224 = 4480 seconds, which stays below
    // the 5400 of a 90-minute exam.
    const durasi_detik = place === GUESSER ? 1 + (luck % 2) : 25 + (luck % (isOver && share === 1 ? 200 : 50))
    at += durasi_detik * 1000
    // `skill` is a percentage. Beyond it a letter is drawn, which can still be the right one.
    const jawaban_siswa = luck % 100 < skill ? kunci_jawaban : 'ABCDE'[luck % 5]!
    return { soal_id: id, jawaban_siswa, is_ragu: luck % 17 === 0, timestamp: at, durasi_detik, revisit_count: 1 }
  })
  // Three is also the `max_tab_switches` of the seeded sessions.
  const violations = place === DISQUALIFIED ? 3 : Number(place === 9)
  const row: Peserta = {
    ...waiting(jadwal.id, siswaId),
    status: place === DISQUALIFIED ? 'DISQUALIFIED' : 'IN_PROGRESS',
    attempt_id: `${jadwal.id}-${place}`,
    paper: { id: jadwal.bank_soal_id, shuffle_questions: true, shuffle_options: true },
    waktu_mulai: new Date(began).toISOString(),
    deadline: began + jadwal.durasi_menit * 60_000,
    sisa_waktu_detik: jadwal.durasi_menit * 60 - Math.round((at - began) / 1000),
    dispensasi_terlambat: place === LATE,
    jawaban_json,
    log_pelanggaran_json: Array.from({ length: violations }, (_, n) => ({
      waktu: new Date(began + (n + 1) * 25_000).toISOString(),
      tipe_pelanggaran: 'TAB_SWITCH',
      detail: `Terdeteksi berpindah tab atau meminimalkan browser (Saat membuka Soal No. ${n + 1})`,
      soal_nomor: n + 1,
    })),
    metadata_perangkat: { userAgent: 'Mozilla/5.0 (Linux; Android 13) Mobile', pakta_integritas: true },
  }
  // `at` stands at the last answer by now, and becomes the moment of handing in.
  return isOver ? finished(school, jadwal, row, at) : row
}
