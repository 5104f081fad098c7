/*
 * Opens a trial set of records, replaces one seeded exam session with an adjusted copy, and runs
 * the exam room's actions on it directly. What is returned shares those records, so `answers` sees
 * what `ask` stored.
 */
import { z } from 'zod'

import { Failure } from '@/core/request'

import { Refusal, type Call } from '../school/engine/action.ts'
import { openTrial } from '../school/engine/trial.ts'
import { paperOf } from '../school/exams/paper.ts'
import { participantOf, resetParticipant } from '../school/exams/participants.ts'
import { examRoom } from '../school/exams/taking.ts'

/** The practice school's exam addresses without HTTP between, for tests that ask them a hundred thousand times. */
export function openExamSchool(durasi_menit = 100_000) {
  const { records } = openTrial()
  const seeded = records.get('cbt/jadwal', 'sesi-2-xi-pplg-1')!
  const jadwal = {
    ...seeded,
    bank_soal_id: 'bank-k-pplg-xi',
    durasi_menit,
    setting_keamanan: { ...seeded.setting_keamanan, lock_device: false },
  }
  records.put('cbt/jadwal', jadwal)
  const siswa_id = records.find('academic/siswa', { user_id: 'siswa' })[0]!.id
  // Looked up anew at each call, so nobody holds on to a participant from before a retake.
  const sitting = () => participantOf(records, jadwal, siswa_id)
  // An action is known by the last segment of its path: `a/b/sync` would be asked as `sync`. Two
  // paths with the same ending would leave just the later one.
  const addresses = new Map(
    examRoom.actions.map(({ path, takes, run }) => [
      path.split('/').at(-1),
      { run, body: z.object(takes?.fields ?? {}) },
    ]),
  )
  return {
    jadwal,
    ask(address: string, session: string, sent: object) {
      const { run, body } = addresses.get(address)!
      try {
        return run({ records, session, id: jadwal.id, user: { siswa_id }, body: body.parse(sent) } as unknown as Call)
          .data
      } catch (error) {
        // A refusal takes the form of the client's failure, with its status. Other errors pass
        // through unchanged, so a crash is not mistaken for a refusal.
        throw error instanceof Refusal
          ? new Failure(error.message, { isRefusal: true, status: error.status, ...error.more })
          : error
      }
    },
    retake: () => resetParticipant(records, sitting(), 'retake'),
    /** What the school holds, in the letters that the student saw. */
    answers() {
      const paper = paperOf(records, jadwal, sitting())
      const given = sitting().jawaban_json.filter(({ jawaban_siswa }) => jawaban_siswa)
      return Object.fromEntries(
        given.map(({ soal_id, jawaban_siswa }) => [soal_id, paper.toShown(soal_id, jawaban_siswa)]),
      )
    },
  }
}
