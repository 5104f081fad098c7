/*
 * Reads the fields of a placement that may be stored in more than one place, and builds filtering,
 * searching and display on top of that. The scope filter, the search and `internOf` go through the
 * same small readers, so a change to one of those reaches all that use it.
 */
import { mentionsAsTyped } from '@/core/search'
import type { Penempatan, PklAttendance } from '@/internship/assessment/rules'

export type AbsensiPkl = PklAttendance

export type PlacementScope = Partial<
  Record<'tahun_pelajaran_id' | 'pembimbing_id' | 'kelas_id' | 'jurusan_id', string | undefined>
>

/**
 * `||` also passes over an empty string, not just a missing id.
 */
export const supervisorIdOf = (row: Penempatan) => row.pembimbing_id || row.Pembimbing?.id
export const classIdOf = ({ Siswa }: Penempatan) => Siswa?.Kelas?.id || Siswa?.kelas_id
export const classNameOf = ({ Siswa }: Penempatan) =>
  Siswa?.Kelas?.nama_kelas || Siswa?.Kelas?.nama || Siswa?.kelas_nama || ''
export const studentNameOf = ({ Siswa }: Penempatan) => Siswa?.nama_siswa || Siswa?.full_name || ''

/** For placements that came from a request which takes no filters. */
export function isInScope(row: Penempatan, scope: PlacementScope) {
  const own: Record<keyof PlacementScope, unknown> = {
    tahun_pelajaran_id: row.tahun_pelajaran_id,
    pembimbing_id: supervisorIdOf(row),
    kelas_id: classIdOf(row),
    jurusan_id: row.Siswa?.jurusan_id || row.Siswa?.Kelas?.jurusan_id || row.Siswa?.Jurusan?.id,
  }
  // An unset or empty filter lets any row through. A row that lacks the value fails a filter that
  // is set.
  return Object.entries(scope).every(([field, id]) => !id || own[field as keyof PlacementScope] === id)
}

export const matchesSearch = (row: Penempatan, search: string) =>
  mentionsAsTyped(
    search,
    studentNameOf(row),
    row.Siswa?.nis,
    row.Mitra?.nama,
    row.Pembimbing?.nama_guru,
    classNameOf(row),
  )

export const isLeave = (day?: AbsensiPkl | null) => day?.status === 'SAKIT' || day?.status === 'IZIN'

/**
 * Counts days with a check-in time, whatever their status.
 */
export const attendedDays = ({ AbsensiPkl: days }: Penempatan) => days.filter((day) => day.jam_masuk).length

/**
 * Lowercases first, so "budi-SANTOSO" becomes "Budi-Santoso".
 */
export const toTitleCaseWords = (text?: string | null) =>
  (text ?? '').toLowerCase().replace(/(?<=^|[\s-])\S/g, (letter) => letter.toUpperCase())

/**
 * Has to run after the title case, which turns "PT" into "Pt". The word boundaries leave longer
 * words that contain these letters alone.
 */
export const formatMitraName = (text?: string | null) =>
  toTitleCaseWords(text).replace(/\b(pt|cv|ud|bumn|smk|uptd)\b/gi, (word) => word.toUpperCase())

/** Whom a dialog is about. */
export type Intern = Record<'nama_siswa' | 'nis' | 'nama_kelas' | 'nama_mitra' | 'pembimbing_id', string>

/**
 * Missing values become empty strings, so a dialog need not handle null.
 */
export const internOf = (row: Penempatan): Intern => ({
  nama_siswa: studentNameOf(row),
  nis: row.Siswa?.nis ?? '',
  nama_kelas: classNameOf(row),
  nama_mitra: row.Mitra?.nama ?? '',
  pembimbing_id: supervisorIdOf(row) ?? '',
})
