export const kinds = {
  sesi: ['sesi_status_update'],
  'sesi-attendance': [],
  'guru-attendance': ['absen_guru_update'],
  'student-card-config': [],
} as const

declare module '@/core/cache' {
  interface Kinds {
    attendance: typeof kinds
  }
}
