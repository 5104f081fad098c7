export const kinds = {
  sekolah: ['tenant_update'],
  'academic-stats': [],
  'tahun-pelajaran': ['tahun_pelajaran_update'],
  // A year that is put to work begins with one of its semesters.
  semester: ['semester_update', 'tahun_pelajaran_update'],
  'program-keahlian': ['program_keahlian_update'],
  jurusan: ['jurusan_update', 'program_keahlian_update'],
  kelas: ['kelas_update'],
  mapel: ['mapel_update'],
  struktur: ['struktur_organisasi_update'],
  jobdesk: [],
  kalender: ['kalender_update'],
  wilayah: [],
  'jurusan-preset': [],
  'mapel-preset': [],
  'topik-preset': [],
  'kalender-preset': [],
} as const

declare module '@/core/cache' {
  interface Kinds {
    academic: typeof kinds
  }
}
