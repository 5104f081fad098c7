// One event tells of every change of events, banks, sessions and participants.
const changed = ['cbt_state_update'] as const

export const kinds = {
  'event-ujian': changed,
  'bank-soal': changed,
  'soal-ujian': changed,
  'jadwal-ujian': changed,
  'peserta-ujian': changed,
  'ujian-saya': changed,
  'pengingat-soal': changed,
} as const

declare module '@/core/cache' {
  interface Kinds {
    exams: typeof kinds
  }
}
