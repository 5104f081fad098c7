/** In the order in which a day's kinds are shown. */
export const eventKinds = {
  LIBUR_NASIONAL: 'Libur Nasional',
  LIBUR_SEKOLAH: 'Libur Sekolah',
  PTS: 'Penilaian Tengah Semester (PTS)',
  PAS: 'Penilaian Akhir Semester (PAS)',
  KEGIATAN: 'Kegiatan Sekolah',
  MINGGU_EFEKTIF: 'Minggu Efektif',
  LAINNYA: 'Lainnya',
}

export type CalendarEventKind = keyof typeof eventKinds

/** Covers every day from its first to its last. */
export type CalendarEvent = {
  id: string
  judul: string
  jenis: CalendarEventKind
  tahun_pelajaran_id: string
  /** `2026-12-26` */
  tanggal_mulai: string
  tanggal_selesai: string
  keterangan: string
}

export type CalendarPreset = {
  id: string
  /** `ALL` is for every school level. */
  jenjang: string
  judul: string
  jenis: CalendarEventKind
  keterangan: string
}
