/** A kind of activity whose attendance is recorded. */
export type JenisKegiatan = { id: string; nama: string; tipe: string; urutan: number; aktif: boolean }
