/*
 * Turns the stored event into exam sessions, one for each room and day, and adds two follow-ups to
 * yesterday's. The day's number decides a session's status, and day and room together its
 * supervisor. The subject comes from the event's matrix and leads to the bank. Event, banks and
 * teachers therefore have to be stored first.
 */
import type { JadwalStatus } from '../../../src/exams/records.ts'
import { momentOf } from '../../engine/clock.ts'
import { scatter } from '../../seed/names.ts'
import type { Jadwal, Reader } from '../access.ts'
import { bankIdOf } from './banks.ts'
import { EVENT, examDate } from './events.ts'
import { candidatesOf } from './participants.ts'

/** The exam that the demo students can sit now, watched over by the account `pembimbing`. */
const RUNNING = 'sesi-2-xi-pplg-1'

/** Yesterday's are closed and tomorrow's wait. Today's run, but for one that is paused and one that is due. */
function statusOf(day: number, kelasId: string): JadwalStatus {
  if (day !== 2) return day < 2 ? 'COMPLETED' : 'DRAFT'
  // Looked up by the class's id; whoever is not named here falls through to `ACTIVE`.
  return ({ 'xi-akl-1': 'PAUSED', 'x-akl-2': 'DRAFT' } as const)[kelasId] ?? 'ACTIVE'
}

/**
 * Returns a teacher's id, or nothing where a room has nobody. The fixed class is tested first, so
 * it has its supervisor on all three days.
 */
function supervisorOf(day: number, kelasId: string, room: number) {
  if (kelasId === 'xi-pplg-1') return 'guru-pembimbing'
  // Tomorrow one teacher stands in two rooms, and the last rooms have nobody yet.
  if (day === 3 && room > 20) return undefined
  // Rooms count from 0. Day 2 and room 4 make `guru-028`; on day 3 the rooms 0 and 1 both get
  // `guru-036`.
  const place = day === 3 && room === 1 ? 0 : room
  return `guru-${String(day * 12 + place).padStart(3, '0')}`
}

export function seedSessions(school: Reader): Jadwal[] {
  const { days_config, room_mappings, matrix_draft } = school.get('cbt/event', EVENT)!
  // Only the first session of a day is used, although the event plans two for yesterday and
  // tomorrow.
  const regular = days_config!.flatMap(({ day_index: day, tanggal, sessions: [slot] }) =>
    room_mappings!.map(({ kelas_id, nama_kelas, tingkat, slot_ruang, nama_ruang }, room): Jadwal => {
      // Day 2 and grade 11 read `2_1_11`, which is `MTK`, and so find `bank-mtk-xi`.
      const bank = school.get('cbt/bank-soal', bankIdOf(matrix_draft![`${day}_1_${tingkat}`]!, tingkat))!
      const subject = school.get('academic/mapel', bank.mapel_id)!.nama_mapel
      const guru = school.get('academic/guru', supervisorOf(day, kelas_id, room))
      const id = `sesi-${day}-${kelas_id}`
      // The running exam began some twenty minutes ago, so a tolerance of 15 minutes would be over
      // before a demo student could enter. Hence its 120.
      return {
        id,
        bank_soal_id: bank.id,
        tahun_pelajaran_id: bank.tahun_pelajaran_id,
        semester_id: bank.semester_id,
        nama_sesi: `PSAS - ${subject} (${nama_kelas} - ${slot_ruang})`,
        token_ujian: String(100_000 + (scatter(day * 100 + room) % 900_000)),
        tanggal_mulai: momentOf(tanggal, slot!.jam_mulai),
        tanggal_selesai: momentOf(tanggal, slot!.jam_selesai),
        durasi_menit: slot!.durasi_menit,
        toleransi_terlambat_menit: id === RUNNING ? 120 : 15,
        target_kelas_ids: [kelas_id],
        status: statusOf(day, kelas_id),
        setting_keamanan: {
          event_id: EVENT,
          lock_device: true,
          block_tab_switching: true,
          max_tab_switches: 3,
          shuffle_questions: true,
          shuffle_options: true,
          show_result_instant: false,
          auto_transfer_rapor: false,
          nama_sesi_waktu: slot!.nama_sesi,
          ruang_ujian: slot_ruang,
          ruang_ujian_nama: nama_ruang,
          ...(guru && { pengawas_1_id: guru.id, pengawas_1_nama: guru.nama_guru, pengawas_1_nip: guru.nip }),
        },
      }
    }),
  )
  // `terbit` keeps a copy of the session as it was seeded. The follow-ups are made from the plain
  // rows, or they would carry the copy of another session.
  return [...regular.map((jadwal) => ({ ...jadwal, terbit: jadwal })), ...followUps(school, regular)]
}

/** One for a class of yesterday's exam, and one for several classes. */
function followUps(school: Reader, regular: Jadwal[]): Jadwal[] {
  // Days come before rooms in `regular`, so these are yesterday's first three rooms. The event
  // needs at least three.
  const [first, second, third] = regular as [Jadwal, Jadwal, Jadwal]
  const teacher = school.get('academic/guru', 'guru-guru')!
  const day = examDate(school, 2)
  // Bank, year and semester come from the first session, but its settings are replaced as a whole.
  // Places 2 to 5 of the candidates are, where enough came, the guesser, the disqualified, the
  // late and the absent one: four students for each source.
  const followUp = (id: string, nama_sesi: string, sources: Jadwal[], parent: object): Jadwal => ({
    ...first,
    id,
    nama_sesi,
    token_ujian: 'REMED1',
    tanggal_mulai: momentOf(day, '13:00'),
    tanggal_selesai: momentOf(day, '15:00'),
    durasi_menit: 60,
    toleransi_terlambat_menit: 120,
    target_kelas_ids: sources.flatMap(({ target_kelas_ids }) => target_kelas_ids),
    status: 'ACTIVE',
    setting_keamanan: {
      ...parent,
      event_id: EVENT,
      is_remedial: true,
      kktp_threshold: 75,
      target_siswa_ids: sources
        .flatMap((source) => candidatesOf(school, source).all.slice(2, 6))
        .map((siswa) => siswa.id),
      show_result_instant: true,
      ruang_ujian: 'Ruang Remedial & Susulan',
      guru_mapel_id: teacher.id,
      guru_mapel_nama: teacher.nama_guru,
      guru_mapel_nip: teacher.nip,
    },
  })
  // The shared one has two source sessions, so it names their bank as its parent instead of a
  // single session.
  return [
    followUp('sesi-remedial', `[REMEDIAL] ${first.nama_sesi}`, [first], { parent_jadwal_id: first.id }),
    followUp('sesi-remedial-bersama', '[REMEDIAL] Matematika Tingkat X', [second, third], {
      parent_bank_soal_id: first.bank_soal_id,
    }),
  ]
}
