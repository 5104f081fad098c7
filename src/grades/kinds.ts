export const kinds = {
  nilai: ['nilai_update'],
  /** A student's absences, the homeroom teacher's notes and the promotion. */
  'rapor-summary': ['rapor_summary_update'],
  'rapor-settings': ['rapor_settings_update'],
  'rapor-staging': [],
  'nilai-eskul': [],
  'p5-projek': [],
  'p5-nilai': [],
} as const

declare module '@/core/cache' {
  interface Kinds {
    grades: typeof kinds
  }
}
