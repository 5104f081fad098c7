/** A kind of activity whose attendance is recorded. */
export type JenisKegiatan = { id: string; nama: string; tipe: string; urutan?: number | null; aktif: boolean }

export const isLessonType = ({ tipe, nama }: JenisKegiatan) => tipe === 'KBM' || nama === 'KBM'
