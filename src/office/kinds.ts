export const kinds = {
  'surat-keluar': ['surat_keluar_update'],
} as const

declare module '@/core/cache' {
  interface Kinds {
    office: typeof kinds
  }
}
