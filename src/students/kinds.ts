export const kinds = {
  siswa: ['siswa_update'],
  'siswa-docs': [],
  'dapodik-student-comparison': [],
} as const

declare module '@/core/cache' {
  interface Kinds {
    students: typeof kinds
  }
}
