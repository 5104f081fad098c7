/*
 * Sorts placement rows into the groups the monitoring cards show: by teacher for grading, by major
 * for assigning examiners. Both groupings first settle who or what a row belongs to, through
 * `teacherOf` or `majorOfRow`, so that different spellings or absent ids do not split a group. The
 * functions are pure and put the groups with most left to do first.
 */
import { groupsOf } from '@/core/groups'
import { mentions } from '@/core/search'
import { getPklExemption, percentDone, progressOf, type GradeKind, type NilaiPkl } from '@/internship/grading/rules'

/**
 * Serves as both the label on screen and the group key for rows without a teacher, so comparisons
 * elsewhere depend on this exact text.
 */
export const UNPLOTTED = 'Belum Diploting'

/** A major's head of programme, and how to reach them. */
export type KaprogEntry = Partial<
  Record<`jurusan_${'id' | 'nama' | 'singkatan'}` | `kaprog_${'nama' | 'foto' | 'phone' | 'guru_id'}`, string | null>
>

/** Who owes a row its grades: the supervisor those of the company, the examiner the others. */
export function teacherOf(row: NilaiPkl, kind: GradeKind) {
  const role = kind === 'dudi' ? 'pembimbing' : 'penguji'
  const nama = row[`${role}_nama`].trim()
  // The placeholder may also be stored as a name, in any case: " belum DIPLOTING " is treated like
  // an empty name.
  const isNamed = nama && nama.toLowerCase() !== UNPLOTTED.toLowerCase()
  return { nama: isNamed ? nama : UNPLOTTED, id: row[`${role}_id`], foto: row[`${role}_foto`] }
}

export type TeacherGroup = ReturnType<typeof teacherGroups>[number]

/** Those with most left to do come first. */
export const teacherGroups = (rows: NilaiPkl[], kind: GradeKind) =>
  groupsOf(rows, (row) => teacherOf(row, kind).nama)
    .map(([, own]) => ({ ...teacherOf(own[0]!, kind), ...progressOf(own, kind) }))
    .sort((a, b) => b.belumDinilai - a.belumDinilai || a.nama.localeCompare(b.nama))

type Major = { id: string; nama: string; singkatan?: string | null; kode?: string | null }

/**
 * An empty own value matches nothing; otherwise a row without a name would match a major whose
 * name is empty.
 */
const isSame = (own: string, other?: string | null) => !!own && own.toLowerCase() === other?.toLowerCase()

/** A row that lacks its major's id may still name it. */
export function majorOfRow({ jurusan_id, nama_jurusan, singkatan_jurusan }: NilaiPkl, majors: Major[]) {
  // A row with an id skips the search and keeps its own names. A major's `kode` is compared only
  // when it has no `singkatan`.
  const found = jurusan_id
    ? undefined
    : majors.find(
        ({ nama, singkatan, kode }) => isSame(nama_jurusan, nama) || isSame(singkatan_jurusan, singkatan || kode),
      )
  return {
    id: found?.id ?? jurusan_id,
    nama: found?.nama || nama_jurusan,
    singkatan: found?.singkatan || found?.kode || singkatan_jurusan,
  }
}

export type PlottingGroup = ReturnType<typeof plottingGroups>[number]

/** How far each major is with assigning examiners. */
export function plottingGroups(rows: NilaiPkl[], directory: KaprogEntry[], majors: Major[]) {
  // Exempt students leave before the count, so they are in neither the total nor the remainder.
  const counted = rows
    .filter((row) => !getPklExemption(row).exempted)
    .map((row) => ({ row, ...majorOfRow(row, majors) }))
  return groupsOf(counted, ({ id, singkatan, nama }) => id || singkatan || nama || 'UMUM')
    .map(([, own]) => {
      // The first row speaks for its group, so its names are the ones shown if the others spell
      // them differently.
      const { id, nama, singkatan } = own[0]!
      // `!!id` keeps a group without an id from matching a directory entry whose id is just as
      // empty. The first match wins, and `{}` lets the fallbacks below apply.
      const head = directory.find(({ jurusan_id }) => !!id && jurusan_id === id) ?? {}
      // An examiner's id or a real name is enough to count as assigned.
      const sudahDiplot = own.filter(({ row }) => row.penguji_id || teacherOf(row, 'sidang').nama !== UNPLOTTED).length
      return {
        jurusanId: id,
        jurusanNama: head.jurusan_nama || nama || 'Jurusan',
        jurusanSingkatan: head.jurusan_singkatan || singkatan || nama || 'Jurusan',
        totalSiswa: own.length,
        sudahDiplot,
        belumDiplot: own.length - sudahDiplot,
        persentase: percentDone(sudahDiplot, own.length),
        kaprogNama: head.kaprog_nama || 'Kaprog Belum Diploting',
        kaprogFoto: head.kaprog_foto,
        kaprogPhone: head.kaprog_phone?.replace(/\D/g, '') ?? '',
        kaprogGuruId: head.kaprog_guru_id,
      }
    })
    .sort((a, b) => b.belumDiplot - a.belumDiplot || a.jurusanSingkatan.localeCompare(b.jurusanSingkatan))
}

export const matchesSearch = (row: NilaiPkl, search: string) =>
  mentions(search, row.nama_siswa, row.nis, row.nama_kelas, row.mitra_nama)
