// Statuses and numbers. This file imports nothing, so that the practice school judges them by the same rules.

/** Every standing that a student can have. `PINDAH` is a transfer without a letter, `MUTASI` one with it. */
export const studentStatusLabels = {
  AKTIF: 'Aktif',
  AKTIF_PPDB: 'Aktif (PPDB)',
  CALON: 'Calon Siswa',
  TIDAK_AKTIF: 'Tidak Aktif',
  LULUS: 'Lulus',
  PINDAH: 'Pindah',
  MUTASI: 'Mutasi',
  KELUAR: 'Keluar',
  DO: 'Dikeluarkan (DO)',
  MENINGGAL: 'Meninggal Dunia',
}

export type StudentStatus = keyof typeof studentStatusLabels

export const STUDENT_STATUS_OPTIONS = Object.entries(studentStatusLabels).map(([value, label]) => ({ value, label }))

/** Whoever was promoted or kept, until the new year begins. */
export const awaitsYear = ({ status }: { status: string }) => /^(NAIK|TINGGAL)$/i.test(status)

export const isAttending = (siswa: { status: string }) => /^(AKTIF|ACTIVE)$/i.test(siswa.status) || awaitsYear(siswa)

/** Newcomers are among them. */
export const isAtSchool = ({ status }: { status: string }) =>
  isAttending({ status }) || ['AKTIF_PPDB', 'CALON'].includes(status.toUpperCase())

const gone = ['TIDAK_AKTIF', 'LULUS', 'PINDAH', 'MUTASI', 'KELUAR', 'DO', 'MENINGGAL']

/** Whether somebody sits in the class that his record names: whoever has left may still bear that of his last day. */
export const sitsInClass = ({ status }: { status: string }) => !gone.includes(status.toUpperCase())

/** Numbers that begin like this stand in until the real one is known. */
export const TEMPORARY_NIS = '1111'
export const TEMPORARY_NISN = '9999'

/** Schools write a dash where there is no number. */
export const hasRealNis = (nis: string | null | undefined) =>
  !['', '-'].includes(nis?.trim() ?? '') && !nis?.startsWith(TEMPORARY_NIS)
export const hasRealNisn = (nisn: string | null | undefined) =>
  /^\d{10}$/.test(nisn ?? '') && !nisn?.startsWith(TEMPORARY_NISN)
