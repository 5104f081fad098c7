export const kinds = {
  piket: ['izin_keluar_update'],
  'jadwal-piket': ['jadwal_piket_update'],
  'piket-notif': [],
  'guru-izin': ['guru_izin_update'],
  violation: ['pelanggaran_update'],
  achievement: ['prestasi_update'],
  'jenis-pelanggaran': ['jenis_pelanggaran_update'],
  'jenis-prestasi': ['jenis_prestasi_update'],
  /** All of counselling: its records tie into each other, so a change of one reads the others again. */
  bpbk: ['bpbk_update'],
  'jenis-kegiatan': ['jenis_kegiatan_master_update'],
  /** Attendance at activities besides lessons. */
  kegiatan: ['kegiatan_update'],
  /** The terminal's list of taps. It stands apart, so that a tap reads nothing else again. */
  'kegiatan-feed': ['kegiatan_update'],
  'anggota-eskul': ['anggota_eskul_update'],
  'nilai-ketarunaan': ['nilai_ketarunaan_update'],
} as const

declare module '@/core/cache' {
  interface Kinds {
    studentAffairs: typeof kinds
  }
}
