import { useWrite, type Kind } from '@/core/cache'

/** What each sort of exam write makes stale. */
const changes = {
  event: ['event-ujian', 'bank-soal', 'jadwal-ujian', 'action-hub'],
  /** An event's rooms or its timetable draft. */
  planning: ['event-ujian'],
  bank: ['bank-soal'],
  questions: ['soal-ujian'],
  sessions: ['jadwal-ujian'],
  /** Publishing, plotting and deleting many sessions. */
  timetable: ['jadwal-ujian', 'event-ujian'],
  participants: ['peserta-ujian'],
  scores: ['peserta-ujian', 'nilai'],
} satisfies Record<string, Kind[]>

/** A write of `cbtApi`: `useCbtWrite('bank', cbtApi.deleteBankSoal, { done, failed })`. */
export const useCbtWrite = <Input, Answer>(
  sort: keyof typeof changes,
  write: (input: Input) => Promise<Answer>,
  texts?: Parameters<typeof useWrite<Input, Answer>>[2],
) => useWrite(write, changes[sort], texts)
