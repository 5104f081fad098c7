/**
 * Lists the kinds of the students area and adds their literal types to the cache's Kinds.
 */
export const kinds = {
  siswa: ['siswa_update'],
  'siswa-docs': [],
  'buku-induk': [],
  'correspondence-mutasi': [],
  'preview-mutasi-keluar': [],
  'preview-mutasi-masuk': [],
  'dapodik-student-comparison': [],
} as const

declare module '@/core/cache' {
  interface Kinds {
    students: typeof kinds
  }
}
