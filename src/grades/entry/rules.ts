export * from './comparison'
export * from './fillStatus'
export * from './pastedSheet'
export * from './sheetPaste'
export * from './sheetRows'
export * from './shortNames'

export const ESKUL_PREDIKAT = ['Sangat Baik', 'Baik', 'Cukup', 'Kurang']

/** A club whose grades the user may see. */
export type EskulKegiatan = { id: string; nama: string; can_edit: boolean }

/** A member of a club. The predicate is empty until one is given. */
export type EskulMember = Record<
  'siswa_id' | 'nama_siswa' | 'nis' | 'nama_kelas' | 'predikat' | 'keterangan',
  string
> & {
  /** Entered the club's list after the semester: may be graded, and need not. */
  joinedLater: boolean
}
