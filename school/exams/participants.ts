// A student's sitting of a session: how it is scored, finished and reset.
import { isDeepStrictEqual } from 'node:util'

import type { ResetMode } from '../../src/exams/records.ts'
import { classIn, classOn } from '../academic/seating.ts'
import { Refusal, text } from '../engine/action.ts'
import { addDays, dayHere, today } from '../engine/clock.ts'
import type { Records } from '../engine/store.ts'
import { admittedTo, isFollowUp, isSatBy, semesterOf, type Jadwal, type Peserta, type Reader } from './access.ts'
import { questionsFor } from './paper.ts'
import { transferScores, type Announcing, type FormerScores } from './reportCards.ts'

/** When the school finishes for a student whose time is up. */
const GRACE = 10 * 60_000
/** How long it still takes what their phone holds. Only what was given in time counts. */
export const WAIT = 24 * 3_600_000

/** Nothing is stored of a student who has done nothing yet. */
export function participantOf(records: Reader, jadwal: Jadwal, siswaId: string): Peserta {
  return records.get('cbt/peserta', `${jadwal.id}_${siswaId}`) ?? waiting(jadwal.id, siswaId)
}

export const waiting = (jadwal_ujian_id: string, siswa_id: string): Peserta => ({
  id: `${jadwal_ujian_id}_${siswa_id}`,
  jadwal_ujian_id,
  siswa_id,
  status: 'STANDBY',
  jawaban_json: [],
  log_pelanggaran_json: [],
  metadata_perangkat: {},
})

const dayOf = ({ diaktifkan_pada, tanggal_mulai }: Jadwal) => dayHere(diaktifkan_pada ?? tanggal_mulai)

/** Who has changed the class since a closed exam. Whoever was absent is still owed a make-up. */
function movedSince(records: Records, jadwal: Jadwal) {
  const { target_kelas_ids: classes, setting_keamanan: settings, status } = jadwal
  if (status !== 'COMPLETED' || settings.target_siswa_ids?.length) return []
  return records.find('academic/siswa', { status: 'AKTIF' }).filter((siswa) => {
    const then = siswa.kelas_sebelumnya?.length && classOn(records, siswa, dayOf(jadwal))?.id
    return !!then && classes.includes(then) && isSatBy(records, jadwal, then)(siswa)
  })
}

/** Everybody who is admitted, and whoever was there or sat the exam before leaving the class. */
export function participantsOf(records: Records, jadwal: Jadwal) {
  const stored = records.find('cbt/peserta', { jadwal_ujian_id: jadwal.id }).map(({ siswa_id }) => siswa_id)
  const listed = [...admittedTo(records, jadwal), ...movedSince(records, jadwal)].map(({ id }) => id)
  const ids = new Set([...listed, ...stored])
  return [...ids].map((id) => settled(records, jadwal, participantOf(records, jadwal, id)))
}

/** A duration that is changed meanwhile holds for those at work, too, and for whoever is let in again. */
export function addMinutes(records: Records, { id }: Jadwal, minutes: number) {
  if (!minutes) return
  for (const peserta of records.find('cbt/peserta', { jadwal_ujian_id: id })) {
    const { attempt_id, deadline, sisa_waktu_detik: left } = peserta
    if (!attempt_id) continue
    // Their pages would go on to the old end, and what is answered there would not count.
    if (deadline && deadline > Date.now() && deadline + minutes * 60_000 < Date.now()) {
      throw new Refusal(409, 'Sebagian siswa sudah mengerjakan lebih lama dari durasi ini.')
    }
    records.put('cbt/peserta', {
      ...peserta,
      deadline: deadline && deadline + minutes * 60_000,
      sisa_waktu_detik: typeof left === 'number' ? Math.max(0, left + minutes * 60) : left,
    })
  }
}

export const secondsLeft = ({ deadline, sisa_waktu_detik }: Peserta) =>
  deadline ? Math.max(0, Math.round((deadline - Date.now()) / 1000)) : (sisa_waktu_detik ?? null)

/** The weighted share of right answers, in all and for each teaching unit. */
function scoreOf(records: Reader, jadwal: Jadwal, peserta: Peserta) {
  const given = new Map(peserta.jawaban_json.map(({ soal_id, jawaban_siswa }) => [soal_id, jawaban_siswa]))
  const questions = questionsFor(records, jadwal, peserta)
  const weight = (list: typeof questions) => list.reduce((sum, { bobot }) => sum + bobot, 0)
  const count = (list: typeof questions) => {
    const right = list.filter(({ id, kunci_jawaban }) => given.get(id) === kunci_jawaban)
    const skor = list.length ? Math.round((weight(right) / weight(list)) * 10_000) / 100 : 0
    return { benar: right.length, total_soal: list.length, skor }
  }
  const units = new Set(questions.flatMap(({ unit_pengajaran_id }) => unit_pengajaran_id || []))
  const { benar, total_soal, skor } = count(questions)
  return {
    nilai_akhir: skor,
    jumlah_benar: benar,
    jumlah_salah: total_soal - benar,
    unit_scores: [...units].map((unit_pengajaran_id) => {
      const unit = records.get('kurikulum/unit-pengajaran', unit_pengajaran_id)
      return {
        unit_pengajaran_id,
        nama_unit: text(unit?.nama_unit),
        guru_nama: text(records.get('academic/guru', unit?.guru_id)?.nama_guru),
        ...count(questions.filter((soal) => soal.unit_pengajaran_id === unit_pengajaran_id)),
      }
    }),
  }
}

/** Whoever missed the exam has sat its make-up first: another session that follows the same one. */
export function isMakeUpBefore(records: Reader, jadwal: Jadwal, sitting: Peserta, began: Peserta['waktu_mulai']) {
  const { parent_jadwal_id } = jadwal.setting_keamanan
  const other = records.get('cbt/jadwal', sitting.jadwal_ujian_id)
  const isSibling = !!parent_jadwal_id && other?.setting_keamanan.parent_jadwal_id === parent_jadwal_id
  return isSibling && other.id !== jadwal.id && !!sitting.waktu_mulai && (!began || sitting.waktu_mulai < began)
}

/** A remedial's score as its policy counts it. A make-up is a first sitting, and counts as it is. */
function afterPolicy(records: Reader, jadwal: Jadwal, { siswa_id, waktu_mulai }: Peserta, raw: number) {
  const { id, setting_keamanan: settings } = jadwal
  const { remedial_policy, parent_jadwal_id, parent_bank_soal_id, kktp_threshold } = settings
  if (!remedial_policy) return raw
  const sat = records
    .find('cbt/peserta', { siswa_id })
    .filter(({ jadwal_ujian_id, status }) => jadwal_ujian_id !== id && ['FINISHED', 'DISQUALIFIED'].includes(status))
  const followed = sat.filter(({ jadwal_ujian_id }) => {
    const other = records.get('cbt/jadwal', jadwal_ujian_id)
    if (!other) return false
    // Who repeats the year may have sat the same bank before.
    const isSameSemester = semesterOf(records, other).id === semesterOf(records, jadwal).id
    return other.id === parent_jadwal_id || (other.bank_soal_id === parent_bank_soal_id && isSameSemester)
  })
  const earlier = followed.length ? followed : sat.filter((one) => isMakeUpBefore(records, jadwal, one, waktu_mulai))
  if (!earlier.length) return raw
  const before = Math.max(...earlier.map(({ status, nilai_akhir }) => (status === 'FINISHED' && nilai_akhir) || 0))
  if (remedial_policy === 'RATA_RATA') return Math.round((before + raw) * 50) / 100
  return remedial_policy === 'NILAI_TERTINGGI' ? Math.max(before, raw) : Math.min(raw, kktp_threshold ?? 75)
}

/** After a corrected key: whoever has handed in is judged by the same one. */
export function scoreAgain(call: Announcing, bank_soal_id: string) {
  const { records } = call
  const sat = records.find('cbt/jadwal', { bank_soal_id })
  const counts = ({ setting_keamanan: { parent_jadwal_id, parent_bank_soal_id } }: Jadwal) =>
    parent_bank_soal_id === bank_soal_id || sat.some(({ id }) => id === parent_jadwal_id)
  // A remedial's score may count the first one's.
  const followUps = records.find('cbt/jadwal').filter((jadwal) => isFollowUp(jadwal) && counts(jadwal))
  for (const jadwal of new Set([...sat.filter((one) => !isFollowUp(one)), ...followUps, ...sat])) {
    const changed = records
      .find('cbt/peserta', { jadwal_ujian_id: jadwal.id })
      // Without its own copy of the questions, a sitting would be judged by what the bank has become.
      .filter(({ waktu_selesai, paper }) => waktu_selesai && paper)
      .map((peserta) => ({ peserta, now: finished(records, jadwal, peserta, Date.parse(peserta.waktu_selesai!)) }))
      .filter(({ peserta, now }) => !isDeepStrictEqual(peserta, now))
    const sittings = changed.map(({ now }) => now)
    for (const now of sittings) records.put('cbt/peserta', now)
    const former = new Map(changed.map(({ peserta }) => [peserta.siswa_id, peserta.nilai_akhir]))
    if (jadwal.status === 'COMPLETED') transferIfAutomatic(call, jadwal, sittings, former)
  }
}

/** The sitting as it stands once it is over. A disqualified student stays so. */
export function finished(records: Reader, jadwal: Jadwal, peserta: Peserta, at = Date.now()): Peserta {
  const score = scoreOf(records, jadwal, peserta)
  const began = peserta.waktu_mulai ? Date.parse(peserta.waktu_mulai) : at
  const audit = { remedial_audit: { is_remedial: true, raw_remedial_score: score.nilai_akhir } }
  return {
    ...peserta,
    ...score,
    nilai_akhir: afterPolicy(records, jadwal, peserta, score.nilai_akhir),
    status: peserta.status === 'DISQUALIFIED' ? 'DISQUALIFIED' : 'FINISHED',
    waktu_selesai: new Date(at).toISOString(),
    durasi_pengerjaan_detik: Math.min(jadwal.durasi_menit * 60, Math.max(0, Math.round((at - began) / 1000))),
    deadline: null,
    metadata_perangkat: { ...peserta.metadata_perangkat, ...(jadwal.setting_keamanan.is_remedial && audit) },
  }
}

/** Finishes for a student, from the answers that have arrived. Their own submission may still replace it. */
function finalise(records: Records, jadwal: Jadwal, peserta: Peserta, at = Date.now()) {
  const row = { ...finished(records, jadwal, peserta, Math.min(at, peserta.deadline ?? at)), finalised_at: at }
  records.put('cbt/peserta', row)
  return row
}

/** A sitting whose time ran out long ago is finished when somebody next looks at it. */
export function settled(records: Records, jadwal: Jadwal, peserta: Peserta): Peserta {
  const due = (peserta.deadline ?? Infinity) + GRACE
  return peserta.status === 'IN_PROGRESS' && due < Date.now() ? finalise(records, jadwal, peserta, due) : peserta
}

/** Closes a session for good. Whoever has begun gets a score, also while waiting to be let in again. */
export function completeSession(call: Announcing, jadwal: Jadwal) {
  const { records } = call
  records.put('cbt/jadwal', { ...jadwal, status: 'COMPLETED' })
  for (const peserta of participantsOf(records, jadwal)) {
    if (peserta.attempt_id && ['IN_PROGRESS', 'STANDBY'].includes(peserta.status)) finalise(records, jadwal, peserta)
  }
  transferIfAutomatic(call, jadwal, participantsOf(records, jadwal))
}

/** A session that nobody has closed ends with its day, or its scores would never reach the report cards. */
export function closeForgotten(call: Announcing) {
  const { records } = call
  const isAtWork = ({ status, deadline }: Peserta) => status === 'IN_PROGRESS' && Number(deadline) > Date.now()
  for (const jadwal of (['ACTIVE', 'PAUSED'] as const).flatMap((status) => records.find('cbt/jadwal', { status }))) {
    // After a power cut one goes on another day. Many are paused, though, by a teacher who means to end them.
    const since = jadwal.status === 'PAUSED' ? addDays(today(), -7) : today()
    // One that is sat again later keeps its dates.
    const days = [jadwal.tanggal_selesai, jadwal.diaktifkan_pada ?? jadwal.tanggal_mulai].map((at) => dayHere(at))
    const isPast = days.every((day) => day < since)
    if (isPast && !records.find('cbt/peserta', { jadwal_ujian_id: jadwal.id }).some(isAtWork))
      completeSession(call, jadwal)
  }
}

/** `former`: the scores that have gone over before they were corrected. */
export function transferIfAutomatic(call: Announcing, jadwal: Jadwal, sittings: Peserta[], former?: FormerScores) {
  const { auto_transfer_rapor, target_rapor_slot: slot } = jadwal.setting_keamanan
  if (auto_transfer_rapor && slot) transferScores(call, jadwal, sittings, slot, { former })
}

export function resetParticipant(records: Records, peserta: Peserta, mode: ResetMode) {
  const { jadwal_ujian_id, siswa_id, metadata_perangkat, status } = peserta
  // The signature stays: a page that is only loaded again asks for none.
  const anew = { ...waiting(jadwal_ujian_id, siswa_id), metadata_perangkat, dispensasi_terlambat: true }
  if (mode === 'retake') return records.put('cbt/peserta', { ...anew, nilai_akhir: 0 })
  const { attempt_id, paper, jawaban_json, waktu_mulai, sisa_waktu_detik } = peserta
  const log_pelanggaran_json = status === 'DISQUALIFIED' ? [] : peserta.log_pelanggaran_json
  const sat_at = peserta.is_moved ? null : (peserta.sign_in ?? peserta.sat_at)
  const kept = { attempt_id, paper, jawaban_json, waktu_mulai, sisa_waktu_detik, log_pelanggaran_json, sat_at }
  records.put('cbt/peserta', { ...anew, ...kept })
}

/** Whether somebody who has not sat a closed exam came to the class only after it. Nobody missed them there. */
export function cameLater(records: Reader, jadwal: Jadwal, { siswa_id, status }: Peserta) {
  const { target_kelas_ids: classes, setting_keamanan: settings } = jadwal
  const siswa = records.get('academic/siswa', siswa_id)
  if (!siswa || jadwal.status !== 'COMPLETED' || status !== 'STANDBY' || settings.target_siswa_ids?.length) return false
  const day = dayOf(jadwal)
  const wasElsewhere = !!siswa.kelas_sebelumnya && !classes.includes(classOn(records, siswa, day)?.id ?? '')
  return wasElsewhere || text(siswa.tanggal_masuk).slice(0, 10) > day
}

/** A participant as the session's staff see them. */
export function showParticipant(records: Reader, jadwal: Jadwal, peserta: Peserta) {
  const { attempt_id: _a, paper: _p, sign_in: _s, is_moved: _m, deadline: _d, last_sent: _l, ...rest } = peserta
  const { finalised_at: _f, sat_at: _w, ...shown } = rest
  const keys = new Map(questionsFor(records, jadwal, peserta).map(({ id, kunci_jawaban }) => [id, kunci_jawaban]))
  const siswa = records.get('academic/siswa', peserta.siswa_id)
  const kelas = siswa && classIn(records, siswa, semesterOf(records, jadwal))
  return {
    ...shown,
    jawaban_json: shown.jawaban_json.map((answer) => ({ ...answer, kunci_jawaban: keys.get(answer.soal_id) })),
    sisa_waktu_detik: secondsLeft(peserta),
    is_newcomer: cameLater(records, jadwal, peserta),
    Siswa: {
      nama_lengkap: siswa?.nama_siswa ?? '',
      nis: siswa?.nis,
      nisn: siswa?.nisn,
      Kelas: kelas ? { id: kelas.id, nama_kelas: kelas.nama_kelas } : null,
    },
  }
}
