export const kinds = {
  sesi: ['sesi_status_update'],
  'sesi-attendance': [],
  'guru-attendance': ['absen_guru_update'],
  // What frees a day, or a class, leaves nobody absent.
  'attendance-recap': ['attendance_update', 'kalender_update', 'periode_kbm_update'],
  'permohonan-izin': ['permohonan_izin_update'],
  'attendance-staging': [],
  'attendance-staging-guard': [],
  'student-card-config': [],
} as const

declare module '@/core/cache' {
  interface Kinds {
    attendance: typeof kinds
  }
}
