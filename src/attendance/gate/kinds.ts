export const kinds = {
  /** Taps at the gate, and statuses of a day that were set by hand. */
  gerbang: ['gerbang_tap_update', 'attendance_update'],
  'gerbang-not-present': [],
  'gerbang-mini-stats': [],
  'gerbang-school-day-check': [],
  'tenant-config-gate': [],
  'multi-sesi-access': [],
  'petugas-status': [],
} as const

declare module '@/core/cache' {
  interface Kinds {
    gate: typeof kinds
  }
}
