/**
 * Gives each kind its update names, none for staging, and merges them into the cache's `Kinds`.
 */
export const kinds = {
  'attendance-recap': ['attendance_update'],
  'permohonan-izin': ['permohonan_izin_update'],
  'attendance-staging': [],
  'attendance-staging-guard': [],
} as const

declare module '@/core/cache' {
  interface Kinds {
    attendanceRecords: typeof kinds
  }
}
